/*
 * Drives the date pickers as a finger would and looks at the value that reaches the parent. The
 * tests share one `value`, so each sets it before it calls `draw`; the range picker keeps a ref of
 * its own. Wheels are turned by made-up touch events or by clicks on their items, and 确定 then has
 * to hand over where they end up.
 */
import { h, ref } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { ui } from '@/platform/ui'
import KDateRange from '../KDateRange/KDateRange.vue'
import KDate from './KDate.vue'

const value = ref('')
const draw = (props: object = {}) => render(() => h(KDate<string>, { ...props, value: value.value, 'onUpdate:value': (now) => (value.value = now) }))

/** A quick flick upwards, after which the wheel turns on by itself. */
function flick(wheel: Element) {
  // On `touchend` the finger has left the screen, so it is listed only among the changed touches.
  const touch = (type: string, clientY: number) => {
    const at = new Touch({ identifier: 1, target: wheel, clientX: 20, clientY })
    wheel.dispatchEvent(new TouchEvent(type, { touches: type === 'touchend' ? [] : [at], changedTouches: [at], bubbles: true, cancelable: true }))
  }
  touch('touchstart', 200)
  touch('touchmove', 140)
  touch('touchend', 140)
}

test('a date is taken from wheels that still turn', async () => {
  value.value = '2024-05-06'
  draw()
  await userEvent.click(page.getByText('2024-05-06'))
  await expect.element(page.getByText('确定')).toBeVisible()
  flick(document.querySelectorAll('.van-picker-column')[1]!)
  await userEvent.click(page.getByText('确定'))
  // How far the wheel runs on isn't fixed, so any month after May will do, but year and day must
  // not have moved.
  await expect.poll(() => value.value).toMatch(/^2024-(0[6-9]|1\d)-06$/)
})

test('a form that has been open for a while proposes the present time', async () => {
  value.value = ''
  let now = '2024-05-06 07:31'
  // Both limits are functions that read `now` when they are called. A picker that kept their first
  // answer would propose 07:31 instead of 15:42.
  draw({ type: 'datetime', start: () => now, max: () => now })
  now = '2024-05-06 15:42'
  await userEvent.click(page.getByText('请选择'))
  await userEvent.click(page.getByText('确定'))
  await expect.poll(() => value.value).toBe(now)
})

test('a start that is moved past the end asks for a new end', async () => {
  const range = ref(['2024-05-06', '2024-05-07'])
  render(() => h(KDateRange<string[]>, { value: range.value, 'onUpdate:value': (now) => (range.value = now) }))
  await userEvent.click(page.getByText('2024-05-06'))
  await expect.element(page.getByText('确定')).toBeVisible()
  flick(document.querySelectorAll('.van-picker-column')[1]!)
  await userEvent.click(page.getByText('确定'))
  // The earliest start the flick can lead to is 6 June, which is past the old end of 7 May.
  await expect.poll(() => range.value).toEqual([expect.stringMatching(/^2024-(0[6-9]|1\d)-06$/), ''])
})

test('a cleared date is an empty text', async () => {
  value.value = '2024-05-06'
  draw({ clearable: true })
  await userEvent.click(page.getByLabelText('清除'))
  expect(value.value).toBe('')
  await expect.element(page.getByText('请选择')).toBeVisible()
})

test('who turns month and day to January on 31 December says of which year', async () => {
  value.value = ''
  // Only `Date` is faked, so timers and with them the polling go on as usual. Month 11 is
  // December.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true, now: new Date(2026, 11, 31, 9) })
  draw()
  await userEvent.click(page.getByText('请选择'))
  await expect.element(page.getByText('确定')).toBeVisible()
  // The wheels begin at 2026-12-31 and the year isn't touched, so they now stand at 2026-01-05.
  // The same day of 2027 is only days away, which is why the question comes up.
  for (const turned of ['01月', '05日']) (page.getByText(turned).element() as HTMLElement).click()
  // The first round leaves the question unanswered: nothing is chosen, and the picker has to stay
  // open for the next 确定. The second round answers with index 1, the later of the two dates.
  for (const [answer, chosen] of [
    [undefined, ''],
    [1, '2027-01-05'],
  ] as const) {
    await userEvent.click(page.getByText('确定'))
    await expect.poll(() => ui.actions).toMatchObject({ title: '是哪一年？', actions: ['2026-01-05', '2027-01-05'] })
    ui.actions!.answer(answer)
    await expect.poll(() => value.value).toBe(chosen)
  }
  vi.useRealTimers()
})
