/*
 * Opens the privacy policy and checks that a title in its contents scrolls to the matching
 * section, that the page does not overflow sideways, and that a web address is handed to openLink.
 */
import { page } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { openLink } from '@/platform/links'
import { showPage } from '../../../../tests/screen'

vi.mock('@/platform/links', () => ({ openLink: vi.fn() }))

test('the contents of the privacy policy lead to its sections, addresses out of the app', async () => {
  showPage('/pages/login/components/privacyPolicy')
  const title = '4. 您的权利'
  await page.getByRole('button', { name: title }).click()
  const top = () => page.getByRole('heading', { name: title }).element().getBoundingClientRect().top
  const frame = document.querySelector('.k-view-content')!
  // Scrolling may take a while, so the heading's position is polled until it lies within the
  // frame.
  await vi.waitFor(() => expect(top()).toBeLessThan(frame.getBoundingClientRect().bottom))
  expect(top()).toBeGreaterThanOrEqual(frame.getBoundingClientRect().top)

  // A table of six columns, on a phone.
  expect(frame.scrollWidth).toBe(frame.clientWidth)
  await page.getByRole('link', { name: 'https://github.com/zxing/zxing' }).click()
  expect(openLink).toHaveBeenCalledWith('https://github.com/zxing/zxing')
})
