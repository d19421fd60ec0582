/*
 * Checks how a return takes over the lent row and how the remainder follows from its quantities.
 */
import { expect, test } from 'vitest'
import { checkReturn, withLent, type Return } from './return'

test('a lent row that says less than the return empties nothing', () => {
  const record = { engineeringName: '云湖花园一期', createBy: '李建军', createById: '1', name: '' }
  const lent = { engineeringName: null, createBy: '', createById: '2', name: '钢管', borrowQuantity: 0 }
  expect(withLent({ ...record, inventoryReturnBorrowDetail: lent } as unknown as Return)).toEqual({ ...record, name: '钢管', borrowQuantity: 0 })
})

// 10 − 3.5 leaves 6.5. Without a lent quantity the remainder is null, not −3.5, and no problem is
// reported.
test.each([
  [10, 3.5, 6.5],
  // Nothing has been chosen yet.
  [undefined, 3.5, null],
])('of %j lent, %d come back: %j remain', (noReturnPickingQuantity, returnPickingQuantity, remaining) => {
  const record = { noReturnPickingQuantity, returnPickingQuantity } as Return
  expect(checkReturn(record)).toBeUndefined()
  expect(record.remainingNoReturnPickingQuantity).toBe(remaining)
})
