/*
 * Shrinks the viewport the way a keyboard would, and measures where the fields and a scrolled text
 * come to lie. No test takes back the listeners of `keepFieldInSight`, so those of the first test
 * still run in the second.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { keepFieldInSight } from './keyboard'

afterEach(() => page.viewport(390, 844))

test('the field that is typed in stands well above the keyboard, also the next one', async () => {
  document.body.innerHTML = `<div style="height: 100vh; overflow: auto">${'<input style="display: block; height: 44px; margin-bottom: 20px">'.repeat(30)}</div>`
  const fields = document.querySelectorAll('input')
  keepFieldInSight()
  fields[12]!.focus()
  await page.viewport(390, 480)
  // A centred field leaves a little over 200 of the 480 pixels below it. Field 15 lies about 200
  // pixels under field 12, so it passes only once it has been centred itself.
  const room = (index: number) => innerHeight - fields[index]!.getBoundingClientRect().bottom
  await vi.waitFor(() => expect(room(12)).toBeGreaterThan(150))
  fields[15]!.focus()
  await vi.waitFor(() => expect(room(15)).toBeGreaterThan(150))
})

test('the end of a long text stays in sight while a line of suggestions comes and goes', async () => {
  document.body.innerHTML = `<div style="height: 100vh; overflow: auto"><textarea style="height: 900px"></textarea></div>`
  keepFieldInSight()
  const scroller = document.body.firstElementChild!
  document.querySelector('textarea')!.focus()
  // 480 is less than 80 % of 844, so this counts as a keyboard. The text is higher than half of
  // that, so it must not be centred.
  await page.viewport(390, 480)
  // Scrolling stops at the end, so the next line reads the real end and not 9999.
  scroller.scrollTop = 9999
  const end = scroller.scrollTop
  const resized = new Promise((resolve) => addEventListener('resize', resolve, { once: true }))
  await page.viewport(390, 440)
  await resized
  expect(scroller.scrollTop).toBe(end)
})
