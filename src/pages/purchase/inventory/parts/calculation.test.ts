/*
 * Checks the pure functions of a stock count on plain objects, without a page or server. One test
 * lays counts over a sheet and finds the changed lines, the other puts new stock into a line
 * already counted.
 */
import { expect, test, vi } from 'vitest'
import { changedLines, kindOf, layOver, takeStock, type Line } from './calculation'

// Only tagOf needs the stock list, and no test calls it, so an empty module will do.
vi.mock('../../parts/stockList', () => ({}))

test('a count goes to its own line, and to none where the line has no id', () => {
  const sheet: Line[] = [{ name: '钢管' }, { name: '扣件' }, { calculationListingId: '3', name: '安全网' }]
  // Two missing ids are equal too, so comparing them alone would put the 5 into a wrong line.
  expect(layOver(sheet, [{ name: '钢管', calculationQuantity: 5 }])).toEqual(sheet)
  const counted = { ...sheet[2]!, calculationQuantity: 5 }
  expect(layOver(sheet, [counted])).toEqual([sheet[0], sheet[1], counted])
  expect(changedLines(layOver(sheet, [counted]), sheet)).toEqual([counted])
})

test.each([
  ['the same material with a new stock', 'pipe', { inventoryQuantity: 8, calculationQuantity: 7, varianceQuantity: -1, fileInfoList: [{}] }],
  ['another material, which is still to be counted', 'net', { calculationQuantity: null, varianceQuantity: null, fileInfoList: [] }],
])('a line of a sheet that came back gets %s', (_, materialsEquipmentLibraryId, expected) => {
  const photo = { fileId: 'p', fileUrl: '' }
  const line: Line = { materialsEquipmentLibraryId: 'pipe', inventoryQuantity: 10, calculationQuantity: 7, varianceQuantity: -3, fileInfoList: [photo] }
  // The kept count is compared anew: 7 - 8 = -1 replaces the old -3.
  takeStock(line, { materialsEquipmentLibraryId, inventoryQuantity: 8 }, kindOf({ calculationType: '1' }))
  expect(line).toMatchObject(expected)
})
