import { computed, ref, shallowRef } from 'vue'
import { agrees, ifAgreed, modeBy, useRecordForm, type FileRecord, type Row } from '@/app'
import { companySetting } from '@/common/companySetting'
import { inPassing, type ResponseEnvelope } from '@/common/request'
import type { Flow, RecordFormOptions } from '@/form/recordForm'
import type { RowPlace } from '@/form/rows'
import { changedFields, withChanges } from './correction'

/** Who signs a contract. */
export interface Parties {
  firstPartyName: string
  firstPartySubjectName: string
  firstPartyPhone: string
  secondPartyName: string
  secondPartySubjectName: string
  secondPartyPhone: string
}

/** A contract of the group or of a second-tier project, or a correction of one. */
export interface Contract extends Flow, Parties {
  contractManagementId: string
  /** How far sealing and archiving are, in a flow of its own that follows the review. */
  flowStatus2?: string
  currentUserId?: string | string[]
  status?: string | number
  contractTypeId: string
  contractTypeName: string
  contractClassify: string
  contractSubordinateId: string
  projectId: string
  projectName: string
  projectAddress: string
  contractCode: string
  contractName: string
  isFixedContractTemplate: string
  deptName: string
  contractScope: string
  valuationCode: string
  valuationName: string
  contractAmount: number
  contractDraftDate: string
  contractPlanSigningDate: string
  contractNumber: number
  signDate: string
  signatureFileInfoList: FileRecord[]
  remark: string
  fileInfoList: FileRecord[]

  // Of a correction: its own id, and the fields in which it differs
  contractManagementHistoryId?: string
  modifiedFieldName?: string

  // Of the group
  contractGroupId?: string
  contractGroupName?: string
  winningBidPrice?: number
  unionContractAccumulativeAmount?: number
  unionContractAccumulativeUnAmount?: number

  // Of second-tier projects
  endStatus?: string
  newFlag?: string
  historyContract?: string
  planDictName?: string
  isPlanRed?: string
  minProfitRate?: number
  createBy?: string
  createTime?: string
}

/** The rows that a tier has of its own. */
export interface TierRows {
  /** From the project to the contract's number. */
  head: readonly Row<Contract>[]
  plan?: readonly Row<Contract>[]
  end?: readonly Row<Contract>[]
}

interface Settings extends Pick<RecordFormOptions<Contract>, 'title' | 'load' | 'send' | 'mode' | 'footer'> {
  /** Of both flows, without the number at its end. */
  flowCode: string
  rows: TierRows
}

interface ContractSettings extends Settings {
  /** The company's setting whose "0" has numbers typed. */
  numberSetting: string
  hasTypedNumber?: (contract: Contract) => boolean
  /** The flows that a contract has gone through, where they aren't these two; without any there is nothing to show. */
  flowsOf?: (contract: Contract) => string[] | undefined
}

/** Refused in its review, a contract has no second flow: neither a phase of it nor anybody whose turn it is. */
const isReviewed = ({ flowStatus, flowStatus2, currentUserId }: Contract) => flowStatus === 'over' && Boolean(flowStatus2 || currentUserId?.length)
export const phaseOf = (contract: Contract) => (isReviewed(contract) ? contract.flowStatus2 : contract.flowStatus)

/** Whose turn it is. A draft is edited at a PC, whoever began it. */
export const answers = modeBy<Contract>({ initiator: () => '' })

const twoFlows = (idKey: 'contractManagementId' | 'contractManagementHistoryId', flowCode: string, flowsOf?: ContractSettings['flowsOf']) => ({
  idKey,
  flowOf: (contract: Contract): Flow => ({ ...contract, flowStatus: phaseOf(contract), taskHandledById: contract.currentUserId }),
  formCode: (contract: Contract) => `${flowCode}_${isReviewed(contract) ? 2 : 1}`,
  panel(contract: Contract) {
    const flows = flowsOf?.(contract) ?? [`${flowCode}_1`, `${flowCode}_2`]
    return flows.length > 0 && { flowListParams: flows.map((formCode) => ({ formCode, businessId: contract[idKey]! })) }
  },
})

/** Several contractors have it together. */
export const isUnion = ({ contractGroupId, contractTypeId }: Pick<Contract, 'contractGroupId' | 'contractTypeId'>) =>
  contractGroupId === '02' && contractTypeId === 'CONTRACT_TYPE_07'
export const isEstimate = ({ valuationCode }: Pick<Contract, 'valuationCode'>) => Boolean(valuationCode) && valuationCode !== '0'

const sides: Record<string, string> = { 0: '甲方合同', 1: '补充合同', 2: '乙方合同' }
/** As which party the group signs, in kinds of contracts where it may be either. */
export const sideOf = ({ contractClassify: side }: { contractClassify?: string }) => (side ? (sides[side] ?? '') : '/')

const terms: readonly Row<Contract>[] = [
  { label: '合同名称', field: 'contractName', look: 'bold' },
  { label: '是否为固定模版合同', field: 'isFixedContractTemplate', text: (contract) => (contract.isFixedContractTemplate === '1' ? '是' : '否') },
  { label: '所属部门', field: 'deptName' },
  { label: '承包项目', field: 'contractScope' },
  { label: '甲方名称', field: 'firstPartyName' },
  { label: '甲方签约代表', field: 'firstPartySubjectName' },
  { label: '甲方联系电话', field: 'firstPartyPhone' },
  { label: '乙方名称', field: 'secondPartyName' },
  { label: '乙方签约代表', field: 'secondPartySubjectName' },
  { label: '乙方联系电话', field: 'secondPartyPhone' },
  { label: '计价方式', field: 'valuationName' },
  {
    label: (contract) => (isUnion(contract) ? '本单位合同预估总价(元)' : isEstimate(contract) ? '合同预估总价(元)' : '合同总价(元)'),
    field: 'contractAmount',
    money: true,
    look: 'bold',
  },
  { label: '合同草拟日期', field: 'contractDraftDate' },
  { label: '计划签约日期', field: 'contractPlanSigningDate' },
  { label: '合同份数', field: 'contractNumber' },
]
const typedNumber: Row<Contract> = { label: '合同编号', field: 'contractCode', control: 'input', editable: true, required: true }

/** Filled in by whoever archives the contract; only agreeing needs it. */
const archived = {
  shown: ({ flowStatus2 }: Contract) => flowStatus2 === 'archive' || flowStatus2 === 'over',
  editable: (_: Contract, { mode, phase }: RowPlace) => mode === 'handle' && phase === 'archive',
  required: (_: Contract, { action }: RowPlace) => agrees(action),
}
const signing: Row<Contract> = { label: '实际签订日期', field: 'signDate', control: 'date', clearable: false, ...archived }
const scans: Row<Contract> = { label: '甲乙方签章版扫描件', field: 'signatureFileInfoList', control: 'files', empty: '请到附件列表查看', ...archived }
const notes: readonly Row<Contract>[] = [
  { label: '备注', field: 'remark' },
  { label: '附件列表', field: 'fileInfoList', control: 'files' },
]

/** A contract under approval. Whoever seals it types its number, where the company doesn't leave that to the server. */
export function useContract({
  flowCode,
  flowsOf,
  numberSetting: exSettingsCode,
  hasTypedNumber = () => true,
  rows: { head, plan = [], end = [] },
  ...options
}: ContractSettings) {
  const isNumberTyped = ref(false)
  const form = useRecordForm<Contract>({
    ...twoFlows('contractManagementId', flowCode, flowsOf),
    async opened(contract, mode) {
      isNumberTyped.value = false
      if (mode !== 'handle' || phaseOf(contract) !== 'seal' || !hasTypedNumber(contract)) return
      // Who seals it without knowing may leave it without a number, and nobody is asked for one later.
      isNumberTyped.value = (await companySetting(exSettingsCode)) === '0'
    },
    body: ifAgreed,
    ...options,
  })
  const rows = computed(() => [
    ...head.filter(({ field }) => field !== 'contractCode' || !isNumberTyped.value),
    ...terms,
    ...(isNumberTyped.value ? [typedNumber] : []),
    ...plan,
    signing,
    scans,
    ...end,
    ...notes,
  ])
  return { form, rows }
}

/** A correction under approval. While it is archived, it is compared with the contract as that is now. */
export function useCorrection({
  flowCode,
  loadContract,
  ignored,
  rows: { head, plan = [], end = [] },
  ...options
}: Settings & { loadContract: (id: string) => Promise<ResponseEnvelope<Contract>>; ignored?: readonly string[] }) {
  const contract = shallowRef<Contract>()
  const changes = (correction: Contract) => (contract.value ? changedFields(correction, contract.value, ignored) : (correction.modifiedFieldName ?? ''))
  const form = useRecordForm<Contract>({
    ...twoFlows('contractManagementHistoryId', flowCode),
    async opened(correction, mode) {
      contract.value = undefined
      if (mode !== 'handle' || phaseOf(correction) !== 'archive') return
      // It opens all the same, with the changes that the server knows.
      contract.value = (await inPassing(() => loadContract(correction.contractManagementId)))?.data
    },
    body(copy, sending) {
      const correction = ifAgreed(copy, sending)
      return { ...correction, modifiedFieldName: changes(correction) }
    },
    ...options,
  })
  const rows = withChanges([...head, ...terms, ...plan, signing, { ...scans, editable: false }, ...end, ...notes], changes)
  return { form, rows }
}
