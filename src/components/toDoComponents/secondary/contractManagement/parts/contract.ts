/*
 * Describes the contract page: its rows in three tiers, and the mode in which a contract opens.
 * Small tests on the type and the main or supplementary class decide both which rows appear and
 * whether a number is typed.
 */
import { openPage, toPc, type Row } from '@/app'
import type { ModeRule } from '@/form/modes'
import { answers, phaseOf, type Contract, type TierRows } from '../../../parts/contract'

/**
 * Anything other than "0", a missing value included, counts as supplementary.
 */
const isMain = ({ contractClassify }: Contract) => contractClassify === '0'
/** With the owner of the project. */
const isFirst = ({ contractTypeId }: Contract) => /_0[12]$/.test(contractTypeId)
/** Guarantees the group a profit. */
const isGrade = ({ contractTypeId }: Contract) => contractTypeId === 'CONTRACT_TYPE_03'

/** The server numbers the main contract with the owner. */
export const hasTypedNumber = (contract: Contract) => !(isFirst(contract) && isMain(contract))

/**
 * The end status comes first, so an ended contract is only read even if its phase still says
 * start. `String` accepts a status of 0 as well as "0".
 */
export const modeOf: ModeRule<Contract> = (contract, opening) => {
  if (/^[1-4]$/.test(contract.endStatus ?? '')) return 'detail'
  return phaseOf(contract) === 'start' || String(contract.status) === '0' ? toPc() : answers(contract, opening)
}

const head: Row<Contract>[] = [
  {
    label: '工程名称',
    field: 'projectName',
    mark: 'contract',
    tap: {
      when: ({ projectId, contractManagementHistoryId }) => Boolean(projectId) && !contractManagementHistoryId,
      run: ({ projectId: id }) => openPage('/pages/secondary/engineering/add', { id, type: 'detail' }),
    },
  },
  { label: '合同类型', field: 'contractTypeName' },
  { label: '合同分类', field: 'contractClassify', text: (contract) => (isMain(contract) ? '主合同' : '补充合同') },
  { label: '工程地址', field: 'projectAddress' },
  { label: '从属主合同编号', field: 'contractSubordinateId' },
  { label: '合同编号', field: 'contractCode', look: 'bold' },
]
const plan: Row<Contract>[] = [
  {
    label: '业财计划分类',
    field: 'planDictName',
    // Without the first check, a main contract that has no type yet would show this row, since
    // `isFirst` is false for it.
    shown: (contract) => Boolean(contract.contractTypeId) && !isFirst(contract) && isMain(contract),
    look: ({ isPlanRed }) => (isPlanRed === '1' ? 'red' : undefined),
  },
]
const end: Row<Contract>[] = [
  { label: '保底利润(%)', field: 'minProfitRate', shown: isGrade },
  { label: '发起人', field: 'createBy' },
  { label: '发起日期', field: 'createTime', control: 'date' },
]
export const rows: TierRows = { head, plan, end }
