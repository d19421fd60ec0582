import { assign } from '@/common/assign'
import { cal, type Amount } from '@/common/cal'
import type { FileRecord } from '@/store'

/** A received invoice that a payment is written off against, wholly or in part. */
export interface WriteOff {
  /** Once the server has the row. */
  obtainInvoiceWriteOffId?: string
  obtainInvoiceId: string
  invoiceNumber: string
  totalPriceTax: Amount
  thisWriteOffAmount: Amount
  /** What all payments have written off, this one included. */
  alreadyWriteOffAmount: Amount
  /** What the other payments have written off. */
  oldAlreadyWriteOffAmount: Amount
  unWriteOffAmount: Amount
  /** A photo names the record that it belongs to: the invoice, or this row. */
  invoicePhoto?: (FileRecord & { businessId?: string | null })[] | null
  /** The invoice came with photos of its own. */
  hasInvoicePhoto?: boolean
}

/** What the block keeps in the record of its form. */
export interface WithWriteOffs {
  obtainInvoiceWriteOffList?: WriteOff[] | null
  /** Rows that the server still has and the user has removed. */
  delObtainInvoiceWriteOffIds?: string[] | null
}

const audit = ['createTime', 'createBy', 'createById', 'updateTime', 'updateById', 'updateBy', 'deptId', 'deptName']

/** Puts rows from the server into the form in which they go back. */
export function tidy(rows: readonly WriteOff[]) {
  for (const row of rows) {
    if ((row.oldAlreadyWriteOffAmount ?? '') === '') row.oldAlreadyWriteOffAmount = cal.accSub(row.alreadyWriteOffAmount, row.thisWriteOffAmount)
    for (const field of audit) Reflect.deleteProperty(row, field)
  }
}

/** The row of an invoice that has just been chosen. */
export function rowOf(invoice: WriteOff) {
  const row: WriteOff = {
    ...invoice,
    oldAlreadyWriteOffAmount: invoice.alreadyWriteOffAmount ?? 0,
    hasInvoicePhoto: Boolean(invoice.invoicePhoto?.length),
  }
  tidy([row])
  return assign(row, amountsOf(row))
}

/** The row of an invoice that is chosen again. Its figures still count the stored row that the user has removed: that one comes back. */
export function returned(record: WithWriteOffs, { obtainInvoiceId }: WriteOff, stored: readonly WriteOff[]) {
  const removed = record.delObtainInvoiceWriteOffIds ?? []
  const row = stored.find((each) => each.obtainInvoiceId === obtainInvoiceId && removed.includes(each.obtainInvoiceWriteOffId!))
  if (row) record.delObtainInvoiceWriteOffIds = removed.filter((id) => id !== row.obtainInvoiceWriteOffId)
  return row
}

/** The amounts of a row after an entry. One that the invoice doesn't have left is taken back. */
export function amountsOf({ totalPriceTax, thisWriteOffAmount, oldAlreadyWriteOffAmount: others }: WriteOff) {
  const isTooMuch = Boolean(totalPriceTax) && cal.accAdd(thisWriteOffAmount, others) > Number(totalPriceTax)
  const entered = isTooMuch ? null : thisWriteOffAmount
  const alreadyWriteOffAmount = cal.accAdd(entered, others)
  return { thisWriteOffAmount: entered, alreadyWriteOffAmount, unWriteOffAmount: cal.accSub(totalPriceTax, alreadyWriteOffAmount) }
}

/** Photos that belong to the invoice itself are only shown. */
export const ownsPhotos = ({ obtainInvoiceWriteOffId: id, invoicePhoto, hasInvoicePhoto }: WriteOff) =>
  id ? (invoicePhoto ?? []).every(({ businessId }) => !businessId || businessId === id) : !hasInvoicePhoto

/** Keeps the given rows of a record, and notes which the server has to forget. */
export function keepRows(record: WithWriteOffs, rows: WriteOff[]) {
  const gone = (record.obtainInvoiceWriteOffList ?? []).filter((row) => !rows.includes(row))
  const ids = gone.flatMap(({ obtainInvoiceWriteOffId: id }) => id ?? [])
  record.delObtainInvoiceWriteOffIds = [...new Set([...(record.delObtainInvoiceWriteOffIds ?? []), ...ids])]
  record.obtainInvoiceWriteOffList = rows
}

/** What a form says about its payment when it has the invoices stored. */
export interface Payment {
  /** The flow code. */
  businessCode: string
  businessId: unknown
  status: 0 | 1
  /** The unit that pays: invoices are made out to it. */
  purchaserUnitsName?: string
  /** Kind of payment, such as "4" 费用报销. */
  sourceType?: string
  sourceTypeName?: string
  [more: string]: unknown
}

/** Fields of the record that go along, where it has them. */
const about = ['engineeringId', 'engineeringCode', 'engineeringName', 'contractCode', 'contractId', 'costAttributionCode', 'costAttribution']

/** What is sent to store a record's rows; nothing when there is nothing to store. */
export function storageBody(record: WithWriteOffs, payment: Payment) {
  const { obtainInvoiceWriteOffList, delObtainInvoiceWriteOffIds } = record
  const rows = (obtainInvoiceWriteOffList ?? []).filter(({ obtainInvoiceId }) => obtainInvoiceId)
  if (!rows.length && !delObtainInvoiceWriteOffIds?.length) return undefined
  return {
    ...Object.fromEntries(about.map((field) => [field, Reflect.get(record, field) ?? null])),
    projectCode: Reflect.get(record, 'engineeringCode') ?? null,
    ...payment,
    obtainInvoiceWriteOffList: rows.map((row) => ({ ...row, invoicePhoto: ownsPhotos(row) ? row.invoicePhoto : [] })),
    delObtainInvoiceWriteOffIds: delObtainInvoiceWriteOffIds ?? [],
  }
}
