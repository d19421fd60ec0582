import type { Row } from '@/app'
import type { Contract } from './contract'

/** The flow's own fields, and lists, which have no value to compare. */
const neverCompared = [
  ...['modifiedFieldName', 'clearanceFileInfoList', 'createById', 'createTime', 'endStatus', 'fileInfoList', 'flowStatus', 'flowStatus2'],
  ...['handleNodeId', 'historyContract', 'processInstanceId', 'processInstanceId1', 'processInstanceId2', 'processMessagesList', 'processParam'],
  ...['riskInfoList', 'signatureFileInfoList', 'status'],
]

/** Names the fields that a correction changes. What it leaves empty stays as it was. */
export const changedFields = (correction: object, contract: object, ignored: readonly string[] = []) =>
  Object.entries(correction)
    .filter(([name, value]) => ![...neverCompared, ...ignored].includes(name) && (value ?? '') !== '' && value !== Reflect.get(contract, name))
    .map(([name]) => name)
    .join()

/** The rows whose changes are marked. A name is shown, but it is what it stands for that has changed. */
const marked: { [Field in keyof Contract]?: string } = {
  projectName: 'projectId',
  deptName: 'deptId',
  planDictName: 'planDictCode',
}
for (const field of [
  ...(['projectAddress', 'contractCode', 'contractName', 'isFixedContractTemplate', 'contractScope', 'firstPartySubjectName', 'firstPartyPhone'] as const),
  ...(['secondPartySubjectName', 'secondPartyPhone', 'valuationName', 'contractDraftDate', 'contractPlanSigningDate', 'contractNumber'] as const),
  ...(['signDate', 'minProfitRate', 'remark'] as const),
])
  marked[field] = field

/** Shows in red what a correction changes. */
export const withChanges = (rows: readonly Row<Contract>[], changesOf: (correction: Contract) => string): Row<Contract>[] =>
  rows.map((row) => {
    const field = marked[row.field as keyof Contract]
    if (!field) return row
    return { ...row, look: (correction) => (changesOf(correction).split(',').includes(field) ? 'bold red' : undefined) } as Row<Contract>
  })
