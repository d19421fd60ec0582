/*
 * Clicks the arrows and the picker of KQuickDate and compares what it emits. A value is text that
 * is as long as its type needs, from '2024' for a year to '2024-03-01' for a day.
 */
import { page, userEvent } from 'vitest/browser'
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import KQuickDate from './KQuickDate.vue'

test.each([
  ['month', '2024-01', '往前', '2023-12'],
  ['day', '2024-03-01', '往前', '2024-02-29'],
  ['year', '2024', '往后', '2025'],
] as const)('a step of a %s from %s', async (type, value, arrow, expected) => {
  const stepper = render(KQuickDate, { props: { type, value } })
  await userEvent.click(page.getByLabelText(arrow))
  // Both events come once, with the same value. A day back from 2024-03-01 is 2024-02-29, as 2024
  // is a leap year.
  expect([stepper.emitted('update:value'), stepper.emitted('change')]).toEqual([[[expected]], [[expected]]])
})

test('the arrows and the picker stay within the bounds', async () => {
  const stepper = render(KQuickDate, { props: { type: 'month', value: '2024-05', start: '2024-04', end: '2024-05' } })
  await expect.element(page.getByLabelText('往后')).toBeDisabled()
  await userEvent.click(page.getByText('2024年05月'))
  // With bounds from 2024-04 to 2024-05 the picker offers one year and two months.
  expect([...document.querySelectorAll('.van-picker-column__item')].map((item) => item.textContent)).toEqual(['2024年', '04月', '05月'])
  await userEvent.click(page.getByText('04月', { exact: true }))
  await userEvent.click(page.getByText('确定'))
  await expect.poll(() => stepper.emitted('change')).toEqual([['2024-04']])
})

test('without a date there is one to choose', async () => {
  render(KQuickDate, { props: { value: '' } })
  await expect.element(page.getByText('请选择')).toBeVisible()
})
