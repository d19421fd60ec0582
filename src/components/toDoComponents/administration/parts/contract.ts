/*
 * Decides how a contract is described in the head rows exported as `rows`. `isOwn` splits off the
 * group's own contracts: they hide the project row and take their class from `sideOf`, while the
 * others are classed in `classOf`. The price rows appear only where `isUnion` holds.
 */
import { contractRow, type Row } from '@/app'
import { isUnion, sideOf, type Contract, type TierRows } from '../../parts/contract'

/** Contracts of the group itself, which name no project and are told by who has the work done. */
const isOwn = ({ contractGroupId, contractTypeId }: Contract) => contractGroupId === '01' && /TYPE_0[12356]$/.test(contractTypeId)

function classOf(contract: Contract) {
  const { contractClassify, contractGroupId = '', contractTypeId } = contract
  if (isOwn(contract)) return sideOf(contract)
  // Own contracts have left by now, so '0' can be read as a main contract here; a missing
  // classification counts as supplementary too.
  if (contractClassify !== '0') return '补充合同'
  // For example, CONTRACT_TYPE_04 in group '02' gives 主合同, but in group '04' it does so only if
  // `isUnion` holds.
  const isWithOwner = isUnion(contract) || (['02', '03'].includes(contractGroupId) && contractTypeId === 'CONTRACT_TYPE_04')
  return isWithOwner ? '主合同' : '供应商合同'
}

const head: Row<Contract>[] = [
  { label: '工程名称', field: 'projectName', mark: 'project', shown: (contract) => !isOwn(contract) },
  { label: '合同类型', field: 'contractTypeName', text: ({ contractGroupName, contractTypeName }) => `${contractGroupName ?? ''}/${contractTypeName ?? ''}` },
  { label: '合同分类', field: 'contractClassify', text: classOf },
  { label: '从属主合同编号', field: 'contractSubordinateId' },
  { label: '工程地址', field: 'projectAddress' },
  { label: '中标价(元)', field: 'winningBidPrice', money: true, shown: isUnion },
  { label: '累计已签约合同价(元)', field: 'unionContractAccumulativeAmount', money: true, shown: isUnion },
  { label: '剩余未签约合同价(元)', field: 'unionContractAccumulativeUnAmount', money: true, shown: isUnion },
  { ...contractRow, look: 'bold' },
]
export const rows: TierRows = { head }
