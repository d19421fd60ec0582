import { hasUserId } from '@/common/records'
import { isDraft, modeBy, toPc, type ModeRule, type UserIds } from '@/form/modes'
import type { FlowFields } from '@/form/recordForm'

// Records of second-tier projects are made on a PC. The phone shows them, and their handlers answer.
const drafts = 'pc, told to the initiator'
const named = (...ids: (UserIds | false)[]) => ids.flat().filter(Boolean).join()

export const approvalMode = modeBy<FlowFields>({ drafts })

/** Beside the usual handlers the record names those of its last step. */
export interface Handled extends FlowFields {
  handleById?: string
}
const byHandlers = { drafts, handler: ({ taskHandledById, handleById }: Handled) => named(taskHandledById, handleById) } as const

export const receiptMode = modeBy<FlowFields & { collectionTransactId?: string }>({
  drafts,
  handler: ({ taskHandledById, collectionTransactId }) => named(taskHandledById, collectionTransactId),
})

/** Whoever is named pays, whatever the phase. A list that is out of date still offers what is over. */
export const refundMode: ModeRule<Handled> = (refund, opening) =>
  modeBy<Handled>(byHandlers)(refund, { ...opening, flow: { flowStatus: refund.flowStatus === 'over' ? 'over' : 'handle' } })

/** A payment without a phase is under way. */
export const otherPayMode: ModeRule<FlowFields> = (pay, opening) => approvalMode(pay, { ...opening, flow: { ...pay, flowStatus: pay.flowStatus || 'handle' } })

export interface Accounted extends Handled {
  status?: string | number
  multiCreateUserId?: string
}
/** Some records of the accounts are drawn up by the system, for several people to complete. */
const accountingRule = modeBy<Accounted>({
  ...byHandlers,
  initiator: ({ createById, status, multiCreateUserId }) => createById || (String(status) === '1' ? multiCreateUserId : ''),
})
/** Without a phase nothing is under way yet. */
export const accountingMode: ModeRule<Accounted> = (accounting, opening) =>
  accountingRule(accounting, { ...opening, flow: { ...accounting, flowStatus: accounting.flowStatus || 'start' } })

export interface Pushed extends Handled {
  isPush?: string | number
  startUserId?: string
  status?: string | number
  endStatus?: string | number
}
const initiatorsOf = ({ createById, isPush, status, startUserId }: Pushed) => named(createById, String(isPush) === '1' && String(status) === '0' && startUserId)
const paymentRule = modeBy<Pushed>({ ...byHandlers, initiator: initiatorsOf })
/** A payment that was pushed to somebody is his until it ends, from whatever list he opens it. */
export const paymentMode: ModeRule<Pushed> = (payment, opening) => {
  const isHis = String(payment.isPush) === '1' && String(payment.endStatus) === '0' && hasUserId(payment.startUserId)
  const isOwnDraft = opening.pending && isDraft(payment) && hasUserId(initiatorsOf(payment))
  return isHis && !isOwnDraft ? 'handle' : paymentRule(payment, opening)
}

export interface WithHistory extends FlowFields {
  /** "1": from before there was a flow. */
  historyData?: string
  endStatus?: string
}
const isOpenHistory = ({ endStatus, historyData }: WithHistory) => endStatus === '0' && historyData === '1'

export const taxMode: ModeRule<WithHistory> = (tax, { pending }) => {
  const isWithInitiator = tax.flowStatus === 'start' || isOpenHistory(tax)
  if (!tax.flowStatus || (pending && isWithInitiator && hasUserId(tax.createById))) return toPc()
  return pending ? 'handle' : 'detail'
}

/** An unfinished one from before there was a flow is still its initiator's. One that is under way all the same can be handled by who holds it. */
const withHistory =
  (rule: ModeRule<FlowFields>): ModeRule<WithHistory> =>
  (record, opening) => {
    const isAtStart = isOpenHistory(record) && (!record.flowStatus || hasUserId(record.createById))
    return rule(record, isAtStart ? { ...opening, flow: { ...record, flowStatus: 'start' } } : opening)
  }
export const certificateMode = withHistory(approvalMode)
/** What is done about a certificate later is filled in on the phone. */
export const certificateStepMode = withHistory(modeBy())

/** A profit whose flow is over is changed on a PC. */
export const profitMode: ModeRule<FlowFields> = (profit, opening) => (profit.flowStatus === 'over' && opening.pending ? toPc() : approvalMode(profit, opening))

/** The record names nobody whose turn it is. */
export const inspectionMode: ModeRule<FlowFields> = ({ flowStatus, createById }, { pending }) => {
  if (!pending) return 'detail'
  return flowStatus === 'start' && hasUserId(createById) ? 'edit' : 'handle'
}

/** A report, which has no flow. */
export const reportMode: ModeRule<object> = (_, { pending }) => (pending ? 'edit' : 'detail')
