/*
 * Taps bold text inside a link and checks that the address goes either to `window.open` or into a
 * toast.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { toast } from '@/platform/ui'
import RichText from './RichText.vue'

vi.mock('@/platform/ui', { spy: true })

test.each([
  ['https://www.gov.cn/zhengce', 'https://www.gov.cn/zhengce', undefined],
  ['/pages/index', undefined, '无法打开链接：/pages/index'],
])('a link to %s leaves the app where it is', async (address, opened, said) => {
  // The reset drops the calls of the case before, and null stands in for a real window.
  const open = vi.spyOn(window, 'open').mockReset().mockReturnValue(null)
  render(RichText, { props: { text: `<p>见<a href="${address}"><b>通知</b></a></p>` } })
  await page.getByText('通知').click()
  expect(open.mock.calls.map(([to]) => to)).toEqual(opened ? [opened] : [])
  // Toasts aren't cleared between the cases, so the one that expects none has to come first.
  expect(vi.mocked(toast).mock.lastCall?.[0]).toBe(said)
})
