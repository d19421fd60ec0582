/*
 * Taps a project's short name and reads the dialog.
 */
import { page, userEvent } from 'vitest/browser'
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { ui } from '@/platform/ui'
import ShowFullName from './ShowFullName.vue'

// In the second case the record has no full name and its short one differs from the text shown, so
// the dialog must repeat that text, not "一期".
test.each([
  ['the full name of its record', { engineeringName: '二期', engineeringFullName: '滨海花园二期总承包工程' }, '滨海花园二期总承包工程'],
  ['what it shows, where the record names another project', { engineeringName: '一期' }, '二期'],
])('a short name leads to %s', async (_, data, told) => {
  render(ShowFullName, { props: { cnt: '二期', data } })
  await userEvent.click(page.getByLabelText('工程全称'))
  expect(ui.dialog?.content).toBe(told)
})

test('without a name there is nothing to tap', () => {
  render(ShowFullName)
  expect(page.getByRole('button').elements()).toHaveLength(0)
})
