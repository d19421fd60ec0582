import { hasUserId } from '@/common/records'
import type { ApiPath } from '@/common/request'
import type { AmountEntry, AmountRow, AmountRules, Column } from '@/components/AmountGrid/amounts'
import { toPc, type Mode } from '@/form/modes'
import type { FlowFields } from '@/form/recordForm'
import { toast } from '@/platform/ui'
import type { FileRecord } from '@/store'
import type { Route } from '@/platform/pages'
import type { Reward } from './rewards'

/** An amount of a team's declaration, with the rewards and penalties that make it up in each column. */
interface TeamAmount extends AmountRow {
  // What the server calls the last declaration's amount, and its formula.
  A?: string
  a?: string
  teamRewardPenaltyDeductionIdsE?: Partial<Reward>[]
  teamRewardPenaltyDeductionIdsF?: Partial<Reward>[]
}

/** What a site declares for a team's contract: a part of its payment, or the settlement. */
export interface Declaration extends FlowFields {
  id: string
  /** "0" before it is submitted, "1" from then on. */
  state: string | number
  /** "1" until it is prepared, "2" and "3" while its amounts are audited, then the approvals. */
  processNode?: string
  /** "0" under way, "1" archived, "2" withdrawn, "3" refused. */
  endStatus?: string
  allowedCancel?: boolean
  source?: number
  engineeringId: string
  engineeringName: string
  assignDeptId?: string
  contractId: string
  contractName: string
  contractCode: string
  supplementalContractCode: string
  contractAmount: number | null
  supplierId: string
  supplierName: string
  secondPartySubjectId: string
  secondPartySubjectName: string
  progressConfirmationBy: string
  progressConfirmationById: string
  requirementConfirmationCompleteDate: string
  progressConfirmationDate: string
  /** Set once somebody has confirmed. */
  progressConfirmationTime?: string
  /** Who still holds the confirmation: whoever approves it empties this. */
  progressConfirmationHandledBy?: string
  scheduleFiles: FileRecord[] | null
  preparedBy: string
  preparedById: string
  preparedCompleteDate: string
  preparedDate: string
  outputValueFileInfoList: FileRecord[] | null
  isSupplierOutputSeal: string
  leaderId: string
  leaderName: string
  outputSealFileList: FileRecord[] | null
  rewardPenaltyDeductionProveList: FileRecord[] | null
  rewardPenaltyDeductionIds?: string[]
  declarationDetails?: AmountEntry[] | null
  previousIssueDeclarationDetails?: AmountEntry[] | null
  /** Missing for a moment whenever the declaration is read again. */
  detailsTable: TeamAmount[]
  files?: FileRecord[]
  quantitiesInvolvedFiles?: FileRecord[]
  /** The amounts can't be changed. */
  isBeforeHandleNode?: boolean
  /** "1": prepared on a PC. */
  outputValueDetailsSetting?: string
  afterPrepared?: boolean
  afterOutputSeal?: boolean

  // Of a payment
  declareTypeCode: string
  declareTypeName: string
  selectDate?: string
  year: string
  month: string
  phase?: string | number
  startDate: string
  endDate: string

  // Of a settlement
  payables?: unknown
}

/** What a payment and a settlement differ in. */
export interface Kind {
  /** A payment belongs to a month; the settlement comes once. */
  isPayment: boolean
  title: string
  submittedTitle: string
  formCode: string
  businessType: string
  load: ApiPath & `${string}/`
  list: ApiPath
  page: Route
  /** Starts, and approves. */
  add: ApiPath
  upload: ApiPath
  approveUpload: ApiPath
  /** The amounts. */
  prepare: ApiPath
  /** The steps that only approve. */
  approvals: readonly string[]
  rules: AmountRules<TeamAmount>
  /** The row that rewards and penalties make up. */
  rewardRow: number
  texts: {
    confirmation: string
    confirmer: string
    confirmBy: string
    proof: string
    preparation: string
    amounts: string
    noProject: string
  }
}

/** Also one that has come back: it may keep its `state`. */
export const isDraft = ({ state, processNode, endStatus }: Partial<Declaration>) => String(state ?? '0') === '0' || (processNode === '0' && !Number(endStatus))
/** A payment ahead of the work has nothing to confirm. */
export const hasConfirmation = ({ declareTypeCode }: Declaration, { isPayment }: Kind) => !isPayment || declareTypeCode === '1'
export const isPreparing = ({ processNode, progressConfirmationHandledBy }: Declaration) => processNode === '1' && !progressConfirmationHandledBy
export const isPrepared = ({ processNode }: Declaration) => Number(processNode) > 1
const isAudited = ({ declarationDetails }: Declaration) => Boolean(declarationDetails?.some(({ type }) => String(type) === '2'))

/** The step that the user has to take. */
export function stepOf(declaration: Declaration, { approvals }: Kind): Mode {
  const { processNode = '', taskHandledById, createById, assignDeptId, outputValueDetailsSetting } = declaration
  if (isDraft(declaration)) {
    // A returned one goes back to its initiator, though it may still name the auditor as its handler.
    const initiator = createById || taskHandledById
    return !initiator || hasUserId(initiator) ? 'edit' : 'detail'
  }
  if (!hasUserId(taskHandledById)) return 'detail'
  if (processNode === '1') {
    if (!assignDeptId) toast('请先前往PC端-系统管理-组织管理-工程权限指派项目部')
    if (!isPreparing(declaration)) return 'confirm'
    return outputValueDetailsSetting === '1' ? toPc() : 'prepare'
  }
  if (processNode === '2' || processNode === '3') return 'audit'
  return approvals.includes(processNode) ? 'approve' : 'detail'
}

/** The column that a step fills in. */
export const columnsOf: Readonly<Partial<Record<Mode, Column>>> = { prepare: 'E', audit: 'F' }

/** The column that is read: what was audited, as soon as it is. */
export const columnRead = (declaration: Declaration): Column => (!['1', '5'].includes(declaration.processNode ?? '') && isAudited(declaration) ? 'F' : 'E')
