/*
 * Describes a record about a contract with the owner and the rows that show it. `isJointVenture`
 * decides for each row whether it appears: a joint venture sees its bid price and the totals
 * signed and unsigned, a single contractor the contract itself.
 */
import { contractRow, openContractByCode, projectRow, type Row } from '@/app'
import { isJointVenture, type JointVenture } from './shares'

/** A record about a contract with the owner, which several contractors may have together. */
export interface SharedContract extends JointVenture {
  engineeringName: string
  engineeringCode: string
  /**
   * Shown for joint ventures only, like the two totals that follow; the contract's own fields are
   * for a single contractor.
   */
  winningBidPrice: number
  unionContractAccumulativeAmount: number
  unionContractAccumulativeUnAmount: number
  contractCode: string
  supplementalContractCode: string
  contractName: string
  contractAmount: number
}

/**
 * The exact opposite of `isJointVenture`, so of two rows with these conditions one is shown and
 * never both.
 */
const isSingle = (record: JointVenture) => !isJointVenture(record)

/**
 * The code is the same field under two labels.
 */
export const projectRows = [
  projectRow,
  { label: '工程(联合体)编号', field: 'engineeringCode', shown: isJointVenture },
  { label: '工程编号', field: 'engineeringCode', shown: isSingle },
] as const satisfies readonly Row<SharedContract>[]

/** The contract, or what a joint venture has of them. */
export const contractRows = [
  { label: '中标价(元)', field: 'winningBidPrice', money: true, shown: isJointVenture },
  { label: '累计已签约合同价(元)', field: 'unionContractAccumulativeAmount', money: true, shown: isJointVenture },
  { label: '剩余未签约合同价(元)', field: 'unionContractAccumulativeUnAmount', money: true, shown: isJointVenture },
  { ...contractRow, tap: openContractByCode, shown: isSingle },
  { label: '补充合同编号', field: 'supplementalContractCode', shown: isSingle },
  { label: '合同名称', field: 'contractName', shown: isSingle },
  { label: '合同总价（元）', field: 'contractAmount', money: true, shown: isSingle },
] as const satisfies readonly Row<SharedContract>[]
