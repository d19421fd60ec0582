/*
 * Runs the quantity checks of the store on plain lines, without a page. Both checks change the
 * line they get and return nothing, so the cases read back the quantity, the rest in stock and the
 * text of the toast. A refused quantity has become null.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ui } from '@/platform/ui'
import { checkAsked, checkGiven, picking, type StockLine } from './stock'

vi.mock('@/settings', () => ({}))
vi.mock('@/store', () => ({ store: {} }))
// The toast outlives a case. Left as it was, a refusal would be found again by the next case,
// which may expect none.
beforeEach(() => void (ui.toast = undefined))

test.each([
  ['all of the stock', { materialsEquipmentLibraryId: 'm', inventoryQuantity: 10 }, 10, undefined],
  ['more', { materialsEquipmentLibraryId: 'm', inventoryQuantity: 10 }, 10.0001, '申请领用数量不能大于总库存数量'],
  ['nothing', { materialsEquipmentLibraryId: 'm', inventoryQuantity: 10 }, null, '申请领用数量不能小于等于0'],
  ['some of no material yet', {}, 99, undefined],
])('asking for %s', (_, stock, quantity, told) => {
  const line: StockLine = { ...stock, applyPickingQuantity: quantity }
  checkAsked(line, picking.asked)
  expect([line.applyPickingQuantity, ui.toast?.text]).toEqual([told ? null : quantity, told])
})

// Plain subtraction makes 3.3000000000000007 of 13.4 less 10.1, which would fail here.
test.each([
  [1, 0.3, 0.7, undefined],
  [13.4, 10.1, 3.3, undefined],
  [10, 10, 0, undefined],
  [10, 12, null, '领料数量不能大于总库存数量'],
  [10, 0, null, '领料数量不能小于等于0'],
])('of %d, %d are handed out: %j remain', (inventoryQuantity, quantity, remaining, told) => {
  // Starts with a remainder of 5, so that null proves it was overwritten.
  const line: StockLine = { inventoryQuantity, pickingQuantity: quantity, remainingInventoryQuantity: 5 }
  checkGiven(line, picking.given, [line])
  expect([line.pickingQuantity, line.remainingInventoryQuantity, ui.toast?.text]).toEqual([told ? null : quantity, remaining, told])
})

test('what goes to two buildings is taken from the same stock', () => {
  // Alone, 5 would pass. Together 6 + 5 = 11 exceeds 10, while 6 + 4 leaves 0 for both.
  const lines = [6, 5].map((pickingQuantity): StockLine => ({ materialsEquipmentLibraryId: 'm', engineeringId: 'p', inventoryQuantity: 10, pickingQuantity }))
  checkGiven(lines[1]!, picking.given, lines)
  expect(ui.toast?.text).toBe('领料数量不能大于总库存数量')
  lines[1]!.pickingQuantity = 4
  checkGiven(lines[1]!, picking.given, lines)
  expect(lines).toMatchObject([6, 4].map((pickingQuantity) => ({ pickingQuantity, remainingInventoryQuantity: 0 })))
})
