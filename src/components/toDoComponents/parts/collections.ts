import type { Row } from '@/app'

// What collections of both tiers list: the bills they were paid with, and the invoices they are written off against.

export interface Bill {
  drawBillTypeName: string
  billNumber: string
  drawBillBy: string
  drawBillDate: string
  billExpireDate: string
  billAmount: number
}
/** All but the amount, which only the first tier writes as money. */
export const billRows: readonly Row<Bill>[] = [
  { label: '出票类型', field: 'drawBillTypeName' },
  { label: '票据号', field: 'billNumber' },
  { label: '出票人', field: 'drawBillBy' },
  { label: '出票日期', field: 'drawBillDate' },
  { label: '票据到期日', field: 'billExpireDate' },
]

export interface CollectedInvoice {
  linkedInvoice: string
  invoiceAmount: number
  cancelledAmount: number
  cancelAmount: number
  unCancelAmount: number
}
export const invoiceRows: readonly Row<CollectedInvoice>[] = [
  { label: '关联发票', field: 'linkedInvoice' },
  { label: '发票金额(元)', field: 'invoiceAmount', money: true },
  { label: '已核销金额(元)', field: 'cancelledAmount', money: true },
  { label: '本次核销金额(元)', field: 'cancelAmount', money: true },
  { label: '未核销金额(元)', field: 'unCancelAmount', money: true },
]
