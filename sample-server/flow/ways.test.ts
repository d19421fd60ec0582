/*
 * Runs each fork of a flow through `runningBranches` and `previewedBranches` with the same record
 * and initiator, and expects both to give the same branch names. A case holds a flow code, a
 * record, the initiator's departments and the way through the forks. The areas are imported
 * without names, just for what loading them does.
 */
import { expect, test } from 'vitest'
import { department, person } from '../data/people'
import '../areas/approvals'
import '../areas/reimbursement'
import { previewedBranches, runningBranches } from './conditions'
import { flowOf } from './definitions'

const engineering = department('工程管理中心').deptId
const names = (branches: { name: string }[]) => branches.map(({ name }) => name)

// Amounts come as numbers and as strings, on both sides of a limit: 10_000 still takes 其他,
// '10000.01' takes 一万元以上.
test.each([
  ['demonstration', { amount: 9, budget: '8.5', kind: 'both', days: 3 }, [], ['超出预算', '涉及材料', '涉及人事', '工程中心或 3 至 7 天', '正常']],
  ['demonstration', { amount: '50000', budget: '50000', kind: 'person' }, [engineering], ['大额', '涉及人事', '工程中心或 3 至 7 天', '正常']],
  ['demonstration', { amount: 49999.99, kind: 'void', days: 7.5 }, [], ['其他', '其他', '作废']],
  ['general_approval_type_16', { hasDealById: 1 }, [], ['移交']],
  ['general_approval_type_16', { hasDealById: '0' }, [], ['不移交']],
  ['f_reimbursement_bill', { totalAmount: 10_000 }, [], ['其他']],
  ['f_reimbursement_bill', { totalAmount: '10000.01' }, [], ['一万元以上']],
])('%s, %o: the app foresees the way that the server takes', (code, record, deptIds, way) => {
  const flow = flowOf(code)
  const about = { flow, record, initiator: { userId: person('李建军').userId, deptIds } }
  const forks = [...flow.nodes.values()].filter(({ name }) => flow.ways[name])
  expect(forks.flatMap((fork) => names(runningBranches(fork, about)))).toEqual(way)
  expect(forks.flatMap((fork) => names(previewedBranches(fork, about)))).toEqual(way)
})
