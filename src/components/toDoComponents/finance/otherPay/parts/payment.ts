import type { FileRecord, FlowFields, Row } from '@/app'
import type { RowPlace } from '@/form/rows'

/** What the bookkeeper and the cashier enter, for a payment as a whole or for one of its lines. */
export interface Handled {
  costAttribution: string
  /** "0" is a project's, "1" the company's. */
  costAttributionCode: string
  costSubjects: string
  costSubjectsCode: string
  costSubjectName: string
  paymentMethod: string
  /** "1" by bank, "2" in cash, "3" both. */
  paymentMethodCode: string
  stockId: string
  stockAccountName: string
  stockBankAccounts: string
  bank: string
  personalAccountStatus: string
}

/** A line of a payment: a tax, a wage, a project that pays, a material. */
export interface Line extends Handled {
  engineeringName: string
  payUnitName: string
  linkedInvoice: string
  saleQuota: number
  deductAmount: number
  preFee: number
  preQuota: number
  applyQuota: number
  fundSource: string
  feeType: string
  wagesRemark: string
  actualQuota: number | null
  accountName: string
  accountTypeName: string
  bankAccounts: string
  accountsBank: string
  checkingInFileInfoList: FileRecord[]
  wageFileInfoList: FileRecord[]

  issuedBankName: string
  issuedAmount: number

  projectOrDeptName: string
  applyAmount: number
  remark: string

  materialName: string
  materialUnit: string
  materialSpecification: string
  materialModel: string
  applyCount: number
  price: number
  totalPrice: number
  supplierName: string
  quotePrice: number
  purchaseCount: number
  totalQuotePrice: number
  fileInfoList: FileRecord[]
}
export type ListField = 'payTaxationList' | 'engineeringPayerInfoList' | 'otherPayInfoDetails' | 'otherPayCostInfos' | 'innerMaterialList'

/** A payment outside purchasing and team work, of one of twenty kinds. */
export interface Payment extends FlowFields, Handled, Record<ListField, Line[] | null> {
  otherPayInfoId: string
  payTypeCode: string
  payType: string
  /** The step of the approval, as a number or a text. */
  processPhase: number | string | null
  nextStepPersonId: string
  /** "1" for a record that came from elsewhere, without a flow. */
  isImport: string
  costHandleVisible: boolean

  payTitle: string
  otherPayBill: string
  payUnitId: string
  payUnitName: string
  applyAmount: number
  createBy: string
  deptName: string
  createTime: string
  remark: string
  fileInfoList: FileRecord[]
  engineeringName: string
  contractId: string
  contractCode: string
  applyMonth: string
  peopleNum: number
  actualApplyAmount: number | null
  prepay: string
  linkedInvoice: string
  saleQuota: number
  deductAmount: number
  paymentStatus: string
  preFee: number
  preQuota: number
  buildSituation: string
  secondHead: string
  invoicingSituation: string
  receiveProjectQuota: number
  deductCost: number
  manageFee: number
  shouldPay: number
  invoiceType: string
  taxPointType: string
  lowerRate: string
  accountName: string
  accountTypeName: string
  bankAccounts: string
  accountsBank: string
  billSituation: string
  payDesc: string
  isContract: string
  isSuspensePay: string
  suspensePayTypeName: string
  collectionUnitName: string
  collectionBy: string
  contractAmount: number
  cumulativePay: number
  unCumulativePay: number

  payDate: string
  paidReplacementOrderStatus: string
  bankStockAccountName: string
  bankStockBankAccounts: string
  bankPaymentAmount: number | null
  cashStockAccountName: string
  cashPaymentAmount: number | null
}

export type PaymentRow = Row<Payment, Payment>

export const isLine = (handled: Payment | Line): handled is Line => !('payTypeCode' in handled)

export const stepOf = ({ processPhase }: Payment) => Number(processPhase) || 0

/** The signed-in user fills in what the step is about. */
export const isHandling = (_: unknown, { mode, phase }: RowPlace) => mode === 'handle' && phase === 'handle'

/** Filled in at one step of the approval, and read from then on. */
export const at = (step: number) => ({
  shown: (_: unknown, { form }: RowPlace<Payment>) => stepOf(form) >= step,
  editable: (_: unknown, place: RowPlace<Payment>) => isHandling(_, place) && stepOf(place.form) === step,
  required: true,
})

/** The subject that the cost accountants have booked it under, which others see once that is through. */
export const costSubject = {
  label: '成本科目',
  field: 'costSubjectName',
  shown: (_: unknown, { form: { costHandleVisible, flowStatus } }: RowPlace<Payment>) => Boolean(costHandleVisible) || flowStatus === 'over',
} as const
