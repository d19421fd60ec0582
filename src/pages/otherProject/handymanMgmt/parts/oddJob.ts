import { cal } from '@/common/cal'
import { hasUserId } from '@/common/records'
import type { RiskInfo } from '@/components/RiskTips/RiskTips.vue'
import type { Mode, Opening } from '@/form/modes'
import type { FlowFields } from '@/form/recordForm'
import type { FileRecord } from '@/store'

/** Somebody who has to pay, as others have done their work. */
export interface Party {
  responsiblePartyId?: string
  responsiblePartyName?: string
  substituteWorkContractId?: string
  substituteWorkContractName?: string
  substituteWorkContractCode?: string
  subcontractDeductionAmount?: number
  riskInfoList?: RiskInfo[] | null
}

/** A worker, and how long they have worked. */
export interface Registration {
  /** Empty for the company's own workers. */
  temporaryWorkerTeamId?: string
  temporaryWorkerTeamName?: string
  personId?: string
  personName?: string
  /** By the worker's clock-ins. */
  workTime?: number
  actualWorkTime?: number
}

/** Work by the hour: applied for, then registered, deducted and settled in a flow of its own. */
export interface OddJob extends FlowFields {
  id?: string
  engineeringId?: string
  engineeringName?: string
  engineeringCode?: string
  workOrderNumber?: string
  reason?: string
  employmentSite?: string
  planWorkTimeStart?: string
  planWorkTimeEnd?: string
  workPersonNumber?: number
  /** Hours times people. */
  applyTotalWorkTime?: number
  isBelongSubstituteWork?: string
  responsiblePartyName?: string
  responsiblePartyList?: Party[]
  createBy?: string
  createTime?: string
  fileInfoList?: FileRecord[]
  detailList?: Registration[]
  workPhotosFiles?: FileRecord[]
  settlementHandleDate?: string
  settlementAmount?: number
  temporaryWorkerApplyId?: string
  /** "start" also before the registration has begun. */
  registerFlowStatus?: string
  registerProcessInstanceId?: string
  /** How the last flow has ended: "2" withdrawn, "3" refused. */
  endStatus?: string | number
  /** "1" the deduction, "2" the settlement. */
  processPhase?: string
}

const isOpen = (status?: string) => !status || status === 'start'

/** Nobody registers work for an application that was refused or withdrawn. */
export const isApproved = ({ flowStatus, registerFlowStatus, registerProcessInstanceId, endStatus }: OddJob) =>
  flowStatus === 'over' && (!isOpen(registerFlowStatus) || Boolean(registerProcessInstanceId) || !['2', '3'].includes(String(endStatus)))

/** Once approved, whoever applied says who has worked. */
export const registers = (job: OddJob) => isApproved(job) && hasUserId(job.createById) && isOpen(job.registerFlowStatus)

export function modeOf(job: OddJob, { pending }: Opening): Mode {
  const { flowStatus, registerFlowStatus, createById, taskHandledById } = job
  if (!pending) return 'detail'
  if ((isOpen(flowStatus) && hasUserId(createById)) || registers(job)) return 'edit'
  const hasEnded = flowStatus === 'over' && registerFlowStatus === 'over'
  return isOpen(flowStatus) || hasEnded || !hasUserId(taskHandledById) ? 'detail' : 'handle'
}

/** Whole hours, times people; a range that is gone leaves the total. */
export function takeTotal(job: OddJob) {
  const { planWorkTimeStart: start, planWorkTimeEnd: end, workPersonNumber: people = null } = job
  if (!start || !end || people === null) return
  const hours = Math.floor(Math.abs(Date.parse(end.replace(' ', 'T')) - Date.parse(start.replace(' ', 'T'))) / 3_600_000)
  job.applyTotalWorkTime = cal.accMul(hours, people)
}
