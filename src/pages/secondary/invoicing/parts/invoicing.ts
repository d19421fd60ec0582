import type { FileRecord, FlowFields, Mode } from '@/app'
import { agrees } from '@/approval/core/actions'
import { cal } from '@/common/cal'
import { numAdd } from '@/common/numbers'
import { dayjs } from '@/common/time'
import type { InvoiceAmounts } from '@/form/invoiceAmounts'
import { isEmpty } from '@/form/rules'
import type { Engineering } from '@/store'

type Text = string | null | undefined
type Amount = number | string | null | undefined

/** What invoices to a client carry. */
interface BillingFields {
  invoiceTypeId?: Text
  invoiceTypeName?: Text
  addedTaxId?: Text
  addedTax?: Text
  addedMethodId?: Text
  addedMethod?: Text
  purchaserUnitsName?: Text
  purchaserTaxpayerIdentification?: Text
  purchaserOpeningBank?: Text
  purchaserBankAccount?: Text
  purchaserAddress?: Text
}

/** The same as it is registered for a project or a contract. */
interface Billing {
  invoiceTypeId?: string
  invoiceTypeName?: string
  rateId?: string
  rateName?: string
  levyMethodId?: string
  levyMethodName?: string
  invoiceName?: string
  taxpayerIdentification?: string
  openingBank?: string
  bankAccount?: string
  address?: string
}

/** An invoice as it was issued. */
export interface Issued extends InvoiceAmounts {
  invoiceDate?: string
  invoiceCode?: string
  invoiceNumber?: string
  invoiceFileInfoList?: FileRecord[]
}

/** An issued invoice that a red one cancels. */
export interface Linked {
  invoiceManagementDetailId: string
  /** The application that it was issued for. */
  invoiceManagementId: string
  invoiceNumber: string
  invoiceCode?: string
  purchaserUnitsName?: string
  totalPriceTax?: Amount
  /** "1": another one already cancels it. */
  lock?: string
}

/** What has been invoiced and received for a contract. */
export interface Sums {
  countApplyAmount?: Amount
  countApplyAmountCompareContract?: Amount
  unReceiptAmount?: Amount
  sumReceiptAmount?: Amount
}

export interface Invoicing extends FlowFields, BillingFields, Sums {
  invoiceManagementId?: string
  endStatus?: string
  /** "1": entered after the fact, without a flow. */
  historyData?: string
  dataSource?: string
  isAfterHandleNode?: unknown
  createBy?: string
  createTime?: string
  companyId?: Text
  companyName?: Text
  engineeringId?: Text
  engineeringName?: Text
  engineeringCode?: Text
  engineeringAddress?: Text
  constructionStatus?: Text
  contractId?: Text
  contractCode?: Text
  contractAmount?: Amount
  customersCode?: Text
  collectionStageCode?: Text
  collectionStage?: Text
  isRedChongInvoice?: Text
  invoiceManagementDetails?: Linked[] | null
  invoiceManagementDetailCodes?: Text
  redChongReason?: Text
  applyAmount?: Amount
  applyAmountCompareContract?: Amount
  expectedReceiptDate?: Text
  content?: Text
  remark?: Text
  collectMember?: Text
  collectBank?: Text
  collectAccount?: Text
  isEconomicCertificates?: Text
  economicCertificatesId?: Text
  economicCertificatesCode?: Text
  economicCertificatesEndDate?: Text
  detailList?: Issued[] | null
  fileInfoList?: FileRecord[]

  // An invoice whose money hasn't come in
  invoiceManagePaymentId?: string
  invoiceDate?: string
  invoiceCode?: string
  invoiceNumber?: string
  totalPriceTax?: number
  collectionAmount?: number
  uncollectedAmount?: number
  reason?: string
}

export interface Project extends Engineering {
  id?: string
  companyId?: string
  constructionStatus?: string
  contractId?: string
  contractAmount?: Amount
  customerCode?: string
  secondaryRegistrationBilling?: Billing | null
}

export interface Contract {
  contractManagementId: string
  contractCode: string
  contractName?: string
  firstPartyName?: string
  secondPartyNameOtherName?: string
  contractAmount?: Amount
  secondaryRegistrationBilling?: Billing | null
}

// Where a record stands

export const isRed = ({ isRedChongInvoice }: Invoicing) => isRedChongInvoice === '1'
/** Its creator completes it without a flow. */
export const isOpenHistory = ({ historyData, endStatus }: Invoicing) => historyData === '1' && endStatus === '0'
export const showsIssued = ({ flowStatus = '' }: Invoicing) => ['receivableHandle', 'over'].includes(flowStatus)
const isIssuing = ({ flowStatus }: Invoicing) => flowStatus === 'receivableHandle'

/** Whether the server's sums lack the record's own invoices. */
export const addsIssued = (invoicing: Invoicing, mode: Mode) => mode !== 'detail' && (isIssuing(invoicing) || isOpenHistory(invoicing))
/** Whether the invoices are being entered. */
export const entersIssued = (invoicing: Invoicing, mode: Mode) => addsIssued(invoicing, mode) && showsIssued(invoicing)

// What company, project and contract bring along. What belonged to the former ones goes.

const billingOf = (billing?: Billing | null): Required<BillingFields> => ({
  invoiceTypeId: billing?.invoiceTypeId ?? null,
  invoiceTypeName: billing?.invoiceTypeName ?? null,
  addedTaxId: billing?.rateId ?? null,
  addedTax: billing?.rateName ?? null,
  addedMethodId: billing?.levyMethodId ?? null,
  addedMethod: billing?.levyMethodName ?? null,
  purchaserUnitsName: billing?.invoiceName ?? null,
  purchaserTaxpayerIdentification: billing?.taxpayerIdentification ?? null,
  purchaserOpeningBank: billing?.openingBank ?? null,
  purchaserBankAccount: billing?.bankAccount ?? null,
  purchaserAddress: billing?.address ?? null,
})
const billingIn = (invoicing: Invoicing): BillingFields =>
  Object.fromEntries(Object.keys(billingOf()).map((field) => [field, invoicing[field as keyof BillingFields]]))

const noLinked = { invoiceManagementDetails: null, invoiceManagementDetailCodes: null }
export const noCertificate = { economicCertificatesId: null, economicCertificatesCode: null, economicCertificatesEndDate: null }
const noAccount = { collectMember: null, collectBank: null, collectAccount: null }

export function ofCompany(companyId: Text, companyName: Text): Partial<Invoicing> {
  const { companyId: _, companyName: __, customersCode, ...project } = ofProject({}, {})
  return { companyId, companyName, ...project, ...noAccount }
}

/** The project in the header, with its company. One without a contract can't be invoiced. */
export function ofProject(project: Project, former: Invoicing): Partial<Invoicing> {
  const bound: Project = project.contractCode ? project : {}
  return {
    companyId: project.companyId ?? null,
    companyName: project.companyName ?? null,
    engineeringId: bound.engineeringId ?? null,
    engineeringName: bound.engineeringName ?? null,
    engineeringCode: bound.engineeringCode ?? null,
    engineeringAddress: bound.engineeringAddress ?? null,
    constructionStatus: bound.constructionStatus ?? null,
    customersCode: bound.customerCode ?? null,
    contractId: bound.contractId ?? null,
    contractCode: bound.contractCode ?? null,
    contractAmount: bound.contractCode ? bound.contractAmount || 0 : null,
    ...billingOf(bound.secondaryRegistrationBilling),
    ...((former.companyId ?? null) !== (project.companyId ?? null) && noAccount),
    ...((former.contractId ?? null) !== (bound.contractId ?? null) && { ...noLinked, ...noCertificate, ...noSums }),
  }
}

/** A project that was chosen in the form: what is typed about the client stays unless the project knows better. */
export function ofChosenProject(project: Project, former: Invoicing): Partial<Invoicing> {
  return { ...ofProject(project, former), ...(!project.secondaryRegistrationBilling && billingIn(former)) }
}

export function ofContract(contract: Contract, former: Invoicing): Partial<Invoicing> {
  const { contractManagementId: contractId, contractCode, contractAmount, secondaryRegistrationBilling } = contract
  const isSame = former.contractId === contractId
  const chosen = { contractId, contractCode, contractAmount, ...(!isSame && noLinked) }
  // Chosen again, the same contract changes nothing, unless the invoice still lacks its client. A red one needs none.
  if (isOpenHistory(former) || (isSame && (former.purchaserUnitsName || isRed(former)))) return chosen
  // Whether the invoice is a red one is asked again.
  return { ...chosen, ...billingOf(secondaryRegistrationBilling), ...noSums, isRedChongInvoice: '' }
}
const noSums = { countApplyAmount: null, countApplyAmountCompareContract: null, unReceiptAmount: null, sumReceiptAmount: null }

/** The answer to whether the invoice is a red one. */
export function ofRedChoice(isRedChongInvoice: Text): Partial<Invoicing> {
  const asked = { ...noLinked, redChongReason: null }
  if (isRedChongInvoice !== '1') return { ...asked, expectedReceiptDate: dayjs().add(1, 'month').date(15).format('YYYY-MM-DD') }
  return { ...asked, ...billingOf(), ...noSums, applyAmount: null, expectedReceiptDate: null, content: null, remark: null }
}

/** What a copy takes from its source, beside the project that both are for. */
export function ofSource(source: Invoicing, hasProject: boolean): Partial<Invoicing> {
  const { companyId, companyName, collectionStage, collectionStageCode, isRedChongInvoice, content } = source
  const chosen = { collectionStage, collectionStageCode, isRedChongInvoice }
  if (!hasProject) return { ...ofCompany(companyId, companyName), ...chosen }
  return { ...chosen, content, ...billingIn(source), ...ofRedChoice(isRedChongInvoice) }
}

/** The levy method that goes with a rate. */
export const levyMethods: Readonly<Record<string, string>> = { '03': '02', '01': '01' }

// Amounts

/** The share of the contract, in percent; nothing where the contract has no amount. */
const shareOf = (amount: Amount, contractAmount: Amount) => (Number(contractAmount) ? cal.getFloat(100 * cal.accDiv(amount, contractAmount)) : undefined)

export const applied = ({ applyAmount, contractAmount }: Invoicing) => (isEmpty(applyAmount) ? null : (shareOf(applyAmount, contractAmount) ?? ''))

const totalOf = (invoices: readonly { totalPriceTax?: Amount }[] = []) => cal.getFloat(numAdd(...invoices.map(({ totalPriceTax }) => totalPriceTax)))

/** What the server knows of the contract and, while they are entered, the invoices on top of it. */
export function sumsWith(known: Sums, contractAmount: Amount, entered?: readonly Issued[] | null): Sums {
  const { countApplyAmount, countApplyAmountCompareContract, unReceiptAmount, sumReceiptAmount } = known
  const sums = {
    countApplyAmount: countApplyAmount || 0,
    countApplyAmountCompareContract: countApplyAmountCompareContract || 0,
    unReceiptAmount: unReceiptAmount || 0,
    sumReceiptAmount: sumReceiptAmount || 0,
  }
  if (!entered) return sums
  const invoiced = cal.accAdd(totalOf(entered), countApplyAmount)
  return {
    ...sums,
    countApplyAmount: invoiced,
    countApplyAmountCompareContract: shareOf(invoiced, contractAmount) ?? '/',
    unReceiptAmount: cal.accSub(invoiced, sumReceiptAmount),
  }
}

/** What keeps the invoices from being sent. */
export function issuedProblem(invoicing: Invoicing, mode: Mode, action?: string) {
  const { detailList, invoiceManagementDetails: linked } = invoicing
  if (!entersIssued(invoicing, mode) || !agrees(action)) return
  if (isIssuing(invoicing) && !detailList?.length) return '至少有一条发票信息！'
  if (isRed(invoicing) && linked?.length && cal.accAdd(totalOf(linked), totalOf(detailList ?? []))) return '仅支持全额红冲，红冲金额需要与关联发票金额相抵消！'
}

/** Whoever refuses at the last step sends none of the invoices that he may have begun. */
export const dropsIssued = (invoicing: Invoicing, action?: string) => isIssuing(invoicing) && !agrees(action) && action !== '2'

/** A new invoice at the rate that was applied for, such as "9%". */
export function newIssued({ addedTax }: Invoicing): Issued {
  const rate = parseFloat(addedTax ?? '')
  return Number.isNaN(rate) ? {} : { tax: rate }
}
