/*
 * Opens the unit selector over a list of 124 units, once to search and once to see where it opens.
 * The list has kg next to KGF, and 吨 at both ends, so a name alone doesn't always tell which unit
 * is meant.
 */
import { h, ref } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import UnitSelector from './UnitSelector.vue'

/**
 * The index serves as code: the first 吨 has 0, kg has 1, and the last 吨 has 123.
 */
const names = ['吨', 'kg', 'KGF', ...Array.from({ length: 120 }, (_, index) => `单位${index}`), '吨']
const materialUnitList = names.map((dictName, index) => ({ dictName, serialNumber: `${index}` }))

test('a unit is found in either case, and brings its code', async () => {
  const value = ref('')
  const change = vi.fn()
  render(() => h(UnitSelector<string>, { materialUnitList, value: value.value, 'onUpdate:value': (name) => (value.value = name), onChange: change }))
  await userEvent.click(page.getByText('请选择'))
  // Blanks around the text and its case don't count, so KGF is found beside kg.
  await userEvent.fill(page.getByPlaceholder('请输入'), ' Kg ')
  await expect.element(page.getByRole('button', { name: 'KGF' })).toBeVisible()
  await userEvent.click(page.getByRole('button', { name: 'kg', exact: true }))
  expect(value.value).toBe('kg')
  expect(change).toHaveBeenCalledExactlyOnceWith({ materialUnit: 'kg', materialUnitCode: '1' })

  // The next opening starts with all of them.
  await userEvent.click(page.getByText('kg'))
  await expect.element(page.getByRole('button', { name: '单位0' })).toBeVisible()
})

test('a long list opens on the chosen unit, which its code tells', async () => {
  render(() => h(UnitSelector<string>, { materialUnitList, value: '吨', materialUnitCode: '123' }))
  await userEvent.click(page.getByText('吨'))
  // Code 123 means the last 吨; its neighbour 单位119 in view proves that the list didn't open on the
  // first.
  await expect.element(page.getByRole('button', { pressed: true })).toBeInViewport()
  await expect.element(page.getByRole('button', { name: '单位119' })).toBeInViewport()
})
