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

/** What a name in a row stands for, and rows that no correction is about. */
const standsFor: Record<string, string> = { projectName: 'projectId', deptName: 'deptId', planDictName: 'planDictCode' }
const neverMarked = [
  ...['contractTypeName', 'contractClassify', 'contractSubordinateId', 'firstPartyName', 'secondPartyName', 'contractAmount', 'createBy'],
  ...['winningBidPrice', 'unionContractAccumulativeAmount', 'unionContractAccumulativeUnAmount'],
]

/** Shows in red what a correction changes. */
export const withChanges = (rows: readonly Row<Contract>[], changesOf: (correction: Contract) => string) =>
  rows.map((row) => {
    if (neverMarked.includes(row.field)) return row
    const look = typeof row.look === 'string' ? row.look : undefined
    const isChanged = (correction: Contract) =>
      changesOf(correction)
        .split(',')
        .includes(standsFor[row.field] ?? row.field)
    return { ...row, look: (correction: Contract) => (isChanged(correction) ? 'bold red' : look) } as Row<Contract>
  })
