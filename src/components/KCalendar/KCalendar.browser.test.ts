/*
 * Mounts the calendar under a parent that keeps the chosen day, so a changed value comes back in
 * as a prop. Paging to another month has to report that month and leave the day alone, while a tap
 * on a day reports the day and moves the pressed state to it.
 */
import '@/styles/base.css'
import { h, ref } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import KCalendar from './KCalendar.vue'

test('a day is chosen by a tap, and stays chosen while other months are looked at', async () => {
  const day = ref('2024-03-31')
  const [onChange, onMonth] = [vi.fn(), vi.fn()]
  const marks = { '2024-02-28': ['#327ff3', '#f89b32', '#6b6f8c'], '2024-02-29': ['#327ff3'] }
  const props = { marks, onChange, onMonth, 'onUpdate:value': (chosen: string) => (day.value = chosen) }
  render(() => h(KCalendar, { value: day.value, ...props }))
  await expect.element(page.getByRole('button', { pressed: true })).toHaveTextContent('31廿二')

  await userEvent.click(page.getByLabelText('往前'))
  expect(onMonth).toHaveBeenCalledExactlyOnceWith('2024-02')
  expect(day.value).toBe('2024-03-31')
  // In date order the last three buttons are 27, 28 and 29 February, and `marks` gives them no,
  // three and one colour.
  const days = [...document.querySelectorAll<HTMLElement>('.k-calendar-days button')]
  expect(days.map((button) => button.querySelectorAll('i').length).slice(-3)).toEqual([0, 3, 1])
  // February 2024 begins on a Thursday.
  const weekday = page.getByText('四', { exact: true }).element() as HTMLElement
  expect(days[0]!.offsetLeft).toBe(weekday.offsetLeft)

  await userEvent.click(page.getByText('29'))
  expect(onChange).toHaveBeenCalledExactlyOnceWith('2024-02-29')
  await expect.element(page.getByRole('button', { pressed: true })).toHaveTextContent('29二十')
})
