/*
 * Checks with tables of records when one goes on in its rectification flow, what its card says,
 * and whether it may be deleted.
 */
import { expect, test, vi } from 'vitest'
import { goesOn, isRemovable, statusOf } from './safetySteps'

// Stands in for the module that knows the signed-in user: "me" is the user, any other id is not.
vi.mock('@/common/records', () => ({ hasUserId: (id: string) => id === 'me' }))

test.each([
  ['over', 'd', '0', 0, false],
  ['over', 'd', '0', 0.5, true],
  ['over', 'd', '1', 0, true],
  // The server may leave the fines out.
  ['over', 'd', '0', undefined, false],
  // A fine alone, of which nobody has to answer.
  ['over', undefined, '0', 50, false],
  ['audit', 'd', '1', 50, false],
  ['review', 'd', '1', 0, true],
])('a record at "%s" with task %s, order %s and fines of %d goes on: %s', (flowStatus, dataId, whetherRectification, punishmentAmount, expected) => {
  expect(goesOn({ flowStatus, dataId, whetherRectification, punishmentAmount })).toBe(expected)
})

// Rows without a third entry expect that the record can't be deleted.
test.each([
  [{ status: '0', flowStatus: 'start' }, '待提交', true],
  [{ status: '0' }, '待提交', true],
  // Sent back.
  [{ status: '1', flowStatus: 'start' }, '待提交', true],
  // Somebody has saved on the way.
  [{ status: '0', flowStatus: 'handle' }, '待验收'],
  [{ status: '1', flowStatus: 'disclosure' }, '待验收'],
  [{ status: '1', flowStatus: 'audit_safetySupervisor' }, '待审核'],
  [{ status: '1', flowStatus: 'approval' }, '待审批'],
  [{ status: '1', flowStatus: 'reply' }, '待整改'],
  [{ status: '1', flowStatus: 'over', endStatus: '1' }, '已审批'],
  [{ flowStatus: 'audit' }, '待审核'],
  [{ status: '1', flowStatus: 'over', endStatus: '2' }, '已撤销'],
  [{ status: '1', flowStatus: 'over', endStatus: '3' }, '已拒绝'],
])('%j reads %s, and its creator may delete it: %s', (fields, text, removable = false) => {
  // The user is the creator in each row, so the step alone decides about deleting.
  const row = { ...fields, createById: 'me' }
  expect([statusOf(row).text, isRemovable(row)]).toEqual([text, removable])
})
