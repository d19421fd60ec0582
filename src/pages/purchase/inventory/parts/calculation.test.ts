import { expect, test, vi } from 'vitest'
import { changedLines, layOver, type Line } from './calculation'

vi.mock('@/app', () => ({}))
vi.mock('../../parts/stockList', () => ({}))

test('a count goes to its own line, and to none where the line has no id', () => {
  const sheet: Line[] = [{ name: '钢管' }, { name: '扣件' }, { calculationListingId: '3', name: '安全网' }]
  expect(layOver(sheet, [{ name: '钢管', calculationQuantity: 5 }])).toEqual(sheet)
  const counted = { ...sheet[2]!, calculationQuantity: 5 }
  expect(layOver(sheet, [counted])).toEqual([sheet[0], sheet[1], counted])
  expect(changedLines(layOver(sheet, [counted]), sheet)).toEqual([counted])
})
