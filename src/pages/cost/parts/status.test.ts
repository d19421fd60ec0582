/*
 * Runs statusOf twice for each case, once as an employee and once as someone from outside, and
 * compares the two texts. A case names just the fields that matter to it. Its outside text may be
 * left out, and then both readers must get the same one.
 */
import { expect, test, vi } from 'vitest'
import { statusOf, type Listed } from './status'

vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))

test.each<[Partial<Listed>, string | undefined, (string | undefined)?]>([
  [{ state: '0', processNode: '1' }, '待提交'],
  [{ state: 0, endStatus: '0', processNode: '1' }, '待提交'],
  [{ endStatus: '0', processNode: '0' }, '待提交'],
  [{ endStatus: '2', processNode: '0' }, '已撤销'],
  [{ endStatus: '3', processNode: '1' }, '已拒绝'],
  [{ endStatus: '0', processNode: '1' }, '待进度确认', '进度确认中'],
  [{ endStatus: '0', processNode: '1', progressConfirmationTime: '2024-05-06', progressConfirmationHandledBy: '7' }, '待进度确认', '进度确认中'],
  [{ endStatus: '0', processNode: '1', progressConfirmationTime: '2024-05-06', progressConfirmationHandledBy: '' }, '待编制', '审批中'],
  [{ endStatus: '0', processNode: '1', declareTypeCode: '0' }, '待编制', '审批中'],
  [{ endStatus: '0', processNode: '2' }, '待审批', '审批中'],
  [{ endStatus: '0', processNode: '4' }, undefined],
  [{ endStatus: '1', processNode: '99' }, '已归档'],
])('%o reads %s, to people from outside %s', (declaration, employee, outside = employee) => {
  // The state is '1' unless a case brings its own, because the spread comes last.
  const row = { state: '1', ...declaration }
  expect([statusOf(row, true)?.text, statusOf(row, false)?.text]).toEqual([employee, outside])
})
