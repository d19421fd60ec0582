import { expect, test, vi } from 'vitest'
import { goesOn, statusOf } from './safetySteps'

vi.mock('@/common/records', () => ({}))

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

test.each([
  [{ status: '0', flowStatus: 'start' }, '待提交'],
  [{ status: '1', flowStatus: 'disclosure' }, '待验收'],
  [{ status: '1', flowStatus: 'audit_safetySupervisor' }, '待审核'],
  [{ status: '1', flowStatus: 'approval' }, '待审批'],
  [{ status: '1', flowStatus: 'reply' }, '待整改'],
  [{ status: '1', flowStatus: 'over', endStatus: '1' }, '已审批'],
  [{ status: null, flowStatus: 'audit' }, '待审核'],
  [{ status: 0, flowStatus: 'handle' }, '待提交'],
  [{ status: '1', flowStatus: 'over', endStatus: '2' }, '已撤销'],
  [{ status: '1', flowStatus: 'over', endStatus: '3' }, '已拒绝'],
])('%j reads %s', (row, text) => {
  expect(statusOf(row).text).toBe(text)
})
