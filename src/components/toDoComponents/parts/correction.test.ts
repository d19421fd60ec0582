/*
 * Checks which names changedFields lists, with one correction that holds a case for each reason to
 * leave a field out.
 */
import { expect, test } from 'vitest'
import { changedFields } from './correction'

test('a correction changes what it fills in with another value', () => {
  const contract = { contractName: '旧名称', contractNumber: 4, remark: '留底', signDate: '2024-05-06', contractScope: '全部' }
  const correction = {
    contractManagementHistoryId: '1',
    contractName: '新名称',
    contractNumber: '4',
    remark: '',
    deptName: null,
    signDate: '2024-05-06',
    status: '1',
    contactType: '2',
  }
  // Values are compared strictly, so the text '4' counts as a change of the number 4.
  expect(changedFields(correction, contract, ['contactType'])).toBe('contractManagementHistoryId,contractName,contractNumber')
  expect(changedFields(contract, contract)).toBe('')
})
