import type { FileRecord, FlowFields } from '@/app'
import { assign } from '@/common/assign'
import { cal, type Amount } from '@/common/cal'
import { numAdd } from '@/common/numbers'
import type { WithWriteOffs } from '@/components/InvoiceBlock/writeOffs'
import { money, namesOf, renamed, tripAmounts, tripOf, type CostNames, type Trip, type TripDraft } from './trips'

/** What was paid, with the receipts for it. */
export interface Expense {
  content: string
  amount: Amount
  fileNum: Amount
  /** Chosen by the bookkeeper. */
  subjects?: string
  subjectsCode?: string
}

/** Money that the claimant had in advance, and that the bill is set off against. */
export interface Loan {
  loanBillId: string
  loanCode: string
  loanTime: string
  loanReason: string
  loanAmount: Amount
  unrefundAmount: Amount
  /** The same; the server reads both. */
  unRefundAmount: Amount
}

export interface Bill extends FlowFields, WithWriteOffs, CostNames {
  reimBillId: string
  status: number
  endStatus: string
  createBy: string
  createTime: string

  reimTitle: string
  billNum: string
  /** "0" for a project, "1" for the group. */
  costAttributionCode: string
  costAttribution: string
  attributionProjectId: string
  attributionProjectName: string
  projectName: string
  projectNum: string
  engineeringType: string
  engineeringTypeCode: string
  payAccountId: string
  payAccountName: string
  deptId: string
  deptName: string
  billTypeCode: 'simple' | 'businessTrip'
  billType: string
  expenseType: string
  expenseTypeName: string
  /** The server has it in three parts. */
  dataDate: string
  dataYear: string
  dataMonth: string
  dataDay: string
  trafficReason: string
  remark: string

  /** Only the list of the bill's type counts. */
  reimDetailList: Expense[]
  reimBusinessTripList: Trip[]
  reimLoanList: Loan[]
  fileInfoList: FileRecord[]
  totalAmount: Amount
  totalUnrefundAmount: Amount
  /** What the company still pays or, below zero, gets back. */
  diffAmount: Amount
  residueUnrefundAmount: Amount

  receiptAccountName: string
  receiptAccount: string
  receiptAccountBank: string

  // What the steps of the approval add
  auditTotalAmount: Amount
  approvalRemark: string
  stockId: string
  accountName: string
  bank: string
  bankAccounts: string
  balanceMoney: Amount
  handleState: number | null
  confirmFileList: FileRecord[]
  confirmText: string
  /** The steps taken so far, if they come with the bill. */
  flowList: { flowId: string }[] | null
}

export const isTravel = ({ billTypeCode }: Pick<Bill, 'billTypeCode'>) => billTypeCode === 'businessTrip'
export const itemsOf = (bill: Bill): (Expense | Trip)[] => (isTravel(bill) ? bill.reimBusinessTripList : bill.reimDetailList)

/** Sums of the trips that the bill has besides its total. */
const columns = [...tripAmounts, 'fileNum'] as const

/** All sums of a bill. They follow from its items and its loans, so they are taken over after every change of those. */
export function totalsOf(bill: Pick<Bill, 'billTypeCode' | 'reimDetailList' | 'reimBusinessTripList' | 'reimLoanList'>) {
  const trips = isTravel(bill) ? bill.reimBusinessTripList : []
  const sums = columns.map((field) => [`${field}Total`, money(numAdd(...trips.map((trip) => trip[field])), null)])
  const days = numAdd(...trips.map(({ dayNum }) => dayNum))

  const paid = isTravel(bill) ? trips.flatMap((trip) => tripAmounts.map((field) => trip[field])) : bill.reimDetailList.map(({ amount }) => amount)
  const total = numAdd(...paid)
  const owed = numAdd(...bill.reimLoanList.map(({ unrefundAmount }) => unrefundAmount))
  return {
    ...Object.fromEntries(sums),
    dayNumTotal: days || null,
    totalAmount: money(total, 0),
    totalUnrefundAmount: owed,
    diffAmount: total > 0 ? cal.accSub(total, owed) : 0,
  }
}

/** Puts an edited trip into its bill, as a new one behind the others. The costs that the first trip names are those of all. */
export function putTrip(bill: Bill, index: number, draft: TripDraft) {
  const trips = index ? [...bill.reimBusinessTripList] : bill.reimBusinessTripList.map((trip) => renamed(trip, draft.otherCosts))
  trips[index] = tripOf(draft)
  assign(bill, { reimBusinessTripList: trips }, !index && namesOf(draft.otherCosts))
}

export const count = (bill: Bill) => Object.assign(bill, totalsOf(bill))

/** The cashier pays what was approved, not what was asked for. */
export const approve = (bill: Bill, auditTotalAmount: Amount) =>
  assign(bill, { auditTotalAmount, diffAmount: cal.accSub(auditTotalAmount, bill.totalUnrefundAmount) })
