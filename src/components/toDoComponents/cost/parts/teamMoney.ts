import { contractRow, openContractByCode, parseTime, projectRow, toPc, type FileRecord, type FlowFields, type Row } from '@/app'
import type { OperatedFlowEntry } from '@/approval/types'
import { numAdd } from '@/common/numbers'
import { hasUserId } from '@/common/records'
import type { ModeRule } from '@/form/modes'

/** What a team gets or pays beside its work. */
export interface TeamMoney extends FlowFields {
  id: string
  /** "1" once it is submitted. */
  state: string
  processNode?: string
  /** "0" while it is under way, "1" once it is through. */
  endStatus: string
  engineeringName: string
  engineeringCode: string
  contractCode: string
  supplierName: string
  createBy?: string
  createTime?: string
  files: FileRecord[]
  /** Steps of an earlier flow. */
  flowList?: OperatedFlowEntry[]
  flows?: OperatedFlowEntry[] | null
}

export const moneyRule: ModeRule<TeamMoney> = ({ state, processNode, endStatus, createById, taskHandledById }, { pending }) => {
  if (!pending) return 'detail'
  // One that has come back may keep its `state`.
  if (['0', 'start'].includes(processNode || state) && hasUserId(createById)) return toPc()
  return state === '1' && endStatus === '0' && hasUserId(taskHandledById) ? 'handle' : 'detail'
}

export const fileRows: Row<TeamMoney>[] = [{ label: '附件列表', field: 'files', control: 'files' }]

/** What is kept of a team's settlement until its work has proved good, and what it now asks for of that. */
export interface Retention extends TeamMoney {
  supplementalContractCode: string
  contractName: string
  qualityGuaranteeDeposit: number
  cumulativeApprovalGuaranteeDeposit: number
  phase: string
  finallyOnePhase: string
  applyGuaranteeDeposit: number
  applyDeductionAmount: number
  approvalGuaranteeDeposit: number | null
  approvalDeductionAmount: number | null
  cause: string
}

export const retentionRows: Row<Retention>[] = [
  projectRow,
  { label: '工程编号', field: 'engineeringCode' },
  { ...contractRow, tap: openContractByCode },
  { label: '补充合同编号', field: 'supplementalContractCode' },
  { label: '合同名称', field: 'contractName' },
  { label: '班组/分包单位', field: 'supplierName' },
  { label: '结算质保金(元)', field: 'qualityGuaranteeDeposit', money: true },
  { label: '累计审批质保金(元)', field: 'cumulativeApprovalGuaranteeDeposit', money: true },
  {
    label: '剩余未审批质保金(元)',
    field: 'qualityGuaranteeDeposit',
    money: true,
    text: ({ qualityGuaranteeDeposit, cumulativeApprovalGuaranteeDeposit }) => numAdd(qualityGuaranteeDeposit, -(cumulativeApprovalGuaranteeDeposit || 0)),
  },
  { label: '申请人', field: 'createBy' },
  { label: '申请日期', field: 'createTime', text: ({ createTime }) => parseTime(createTime, '{y}-{m}-{d}') },
]

const isThrough = ({ endStatus }: Retention) => endStatus === '1'
export const applicationRows: Row<Retention>[] = [
  { label: '期数', field: 'phase' },
  { label: '是否为最后一期', field: 'finallyOnePhase', text: ({ finallyOnePhase }) => (finallyOnePhase === '1' ? '是' : '否') },
  { label: '本期申请质保金(元)', field: 'applyGuaranteeDeposit', money: true },
  { label: '本期申请扣款金额(元)', field: 'applyDeductionAmount', money: true },
  { label: '本期审批质保金(元)', field: 'approvalGuaranteeDeposit', money: true, shown: isThrough },
  { label: '本期审批扣款金额(元)', field: 'approvalDeductionAmount', money: true, shown: isThrough },
  { label: '支付事由', field: 'cause' },
]

export interface RewardLine {
  id: string
  constructionSite: string
  description: string
  amount: number
  /** Kind of penalty. */
  type: string
  score: number
  deductType: string
  files: FileRecord[]
}

/** A reward, a penalty or a deduction. */
export interface Reward extends TeamMoney {
  /** The kind's name. */
  type: string
  /** "1" reward, "2" penalty, "3" deduction, "4" subsidy. */
  typeCode: string
  number: string
  cause: string
  amount: number
  rewardPenaltyDeductionDetails: RewardLine[] | null
}
