/*
 * Measures KTab in a real layout, which is why the base styles are loaded. Three tabs come out
 * equally wide; with six, the one that `value` names is scrolled into full view.
 */
import '@/styles/base.css'
import { page, userEvent } from 'vitest/browser'
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import KTab from './KTab.vue'

const names = ['合同审批', '补充协议一', '补充协议二', '合同登记', '变更登记（第十二次）', '终止']
const tabs = (count: number) => names.slice(0, count).map((label, value) => ({ label, value }))
const widths = () => [...document.querySelectorAll<HTMLElement>('[role=tab]')].map((tab) => tab.offsetWidth)

test('few tabs share the width, many are scrolled to and never cut off', async () => {
  const { rerender } = render(KTab, { props: { data: tabs(3), value: 0 } })
  expect(new Set(widths()).size).toBe(1)

  await rerender({ data: tabs(6), value: 5 })
  await expect.element(page.getByText('终止')).toBeInViewport({ ratio: 1 })
  const long = page.getByText(names[4]!)
  await userEvent.click(long)
  // Hours would go to another machine than the one that is marked.
  await expect.element(page.getByRole('tab', { selected: true })).toHaveTextContent('终止')
  // The tap alone left the mark where it was: it moves when the parent passes the new `value`.
  await rerender({ value: 4 })
  await expect.element(long).toBeInViewport({ ratio: 1 })
  // A label that is cut off would make scrollWidth larger than clientWidth.
  for (const tab of document.querySelectorAll('[role=tab]')) expect(tab.scrollWidth).toBe(tab.clientWidth)
})
