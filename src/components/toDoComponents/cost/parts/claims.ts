import { agrees, amountField, assign, ifAgreed, toThousands, unlessRefused, type FileRecord, type Row } from '@/app'
import { isEmpty } from '@/form/rules'
import type { Mode } from '@/form/modes'
import type { Sending } from '@/form/sending'
import { setOpinion } from './opinion'
import type { JointVenture, Member } from './shares'
import type { SteppedRecord } from './steps'

type Figure = number | null

/** A share in what the supervisor has audited and the owner has confirmed. */
export interface ClaimShare extends Member {
  supervisorAuditAmount: Figure
  supervisorAuditConstructionPeriod: Figure
  firstAuditAmount: Figure
  firstAuditConstructionPeriod: Figure
}

/** What a project asks of the owner, in money and days: a claim, a visa, a change. */
export interface Claim extends SteppedRecord, JointVenture {
  engineeringName: string
  engineeringCode: string
  professionTypeName: string
  preparedBy: string
  createBy: string
  createTime: string
  files: FileRecord[]
  preparedCompleteDate?: string
  preparedDate: string
  companyConfirmAmount: Figure
  companyConfirmConstructionPeriod: Figure
  supervisorConfirmAmount: Figure
  supervisorConfirmConstructionPeriod: Figure
  firstPartyConfirmAmount: Figure
  firstPartyConfirmConstructionPeriod: Figure
  unionDetailList: ClaimShare[] | null
}

export const amount = { ...amountField, required: true } as const
export const days = { control: 'number', precision: 0, required: true } as const

export const approvedRows = [
  { label: '审批申报金额(元)', field: 'companyConfirmAmount', ...amount },
  { label: '审批申报工期(d)', field: 'companyConfirmConstructionPeriod', ...days },
] as const satisfies readonly Row<Claim>[]

/** What supervisor and owner make of it. */
export const handledRows = [
  { label: '监理审核(元)', field: 'supervisorConfirmAmount', ...amount },
  { label: '审核工期(d)', field: 'supervisorConfirmConstructionPeriod', ...days },
  { label: '甲方确认(元)', field: 'firstPartyConfirmAmount', ...amount },
  { label: '确认工期(d)', field: 'firstPartyConfirmConstructionPeriod', ...days },
] as const satisfies readonly Row<Claim>[]

/** In the fields of members. */
export const placeholder = '请输入, 若无请填0'
export const memberContractRow = { label: '合同名称', field: 'contractGroupName', placeholder: '自动带出' } as const
export const shareRows = [
  memberContractRow,
  { label: '监理审核(元)', field: 'supervisorAuditAmount', ...amount, placeholder },
  { label: '审核工期(d)', field: 'supervisorAuditConstructionPeriod', ...days, placeholder },
  { label: '甲方确认(元)', field: 'firstAuditAmount', ...amount, placeholder },
  { label: '确认工期(d)', field: 'firstAuditConstructionPeriod', ...days, placeholder },
] as const satisfies readonly Row<ClaimShare>[]
export const claimTotals = ({ supervisorConfirmAmount, firstPartyConfirmAmount }: Claim) => ({
  supervisorAuditAmount: supervisorConfirmAmount,
  firstAuditAmount: firstPartyConfirmAmount,
})

/** Offers the company's auditor what was asked for. */
export function proposeApproved(claim: Claim, mode: Mode, askedAmount: Figure, askedDays: Figure) {
  if (mode !== 'audit') return
  const { companyConfirmAmount, companyConfirmConstructionPeriod } = claim
  if (isEmpty(companyConfirmAmount)) claim.companyConfirmAmount = askedAmount
  if (isEmpty(companyConfirmConstructionPeriod)) claim.companyConfirmConstructionPeriod = askedDays
}

/** Who agrees for the company agrees to its figures: the comment tells them. */
export function tellApproved(copy: Record<string, unknown> & Claim, sending: Sending<Claim>) {
  const { mode, handleQuery } = sending
  if (mode === 'prepare') {
    // What is declared anew after it has come back hasn't been approved, whatever was before.
    assign(copy, { companyConfirmAmount: null, companyConfirmConstructionPeriod: null })
    return unlessRefused(copy, sending)
  }
  if (mode !== 'audit' || !agrees(handleQuery.auditStatus)) return ifAgreed(copy, sending)
  const { companyConfirmAmount, companyConfirmConstructionPeriod } = copy
  const figures = [
    isEmpty(companyConfirmAmount) ? '' : `审批金额(元)：${toThousands(companyConfirmAmount)}；`,
    isEmpty(companyConfirmConstructionPeriod) ? '' : `审批工期(d)：${companyConfirmConstructionPeriod}；`,
  ]
  // Comments of this step have always been laid out like this.
  const text = [...figures, handleQuery.opinion ?? ''].map((part) => `\n${'\t'.repeat(8)}${part}`).join('') + `\n${'\t'.repeat(7)}`
  setOpinion(copy, text)
}
