/*
 * Opens the finance pages that stand behind a record, for reading only, and defines the date rows
 * of a tax prepayment.
 */
import { openPage, toast, type FlowFields, type Row } from '@/app'

const finance = '/components/toDoComponents/secondary/finance'

/**
 * Fixes page and title once and returns the function that takes the id. A null, missing or empty
 * id opens nothing and shows a toast instead, with `none` as its text if given.
 */
const opener = (page: 'projectFinanceCal' | 'projectLoans' | 'transAdd', title: string) => (id?: string | null, none?: string) =>
  id ? openPage(`${finance}/${page}`, { id, type: 'detail', title }) : toast(none ?? '暂无详情信息！')
export const openAccounting = opener('projectFinanceCal', '项目财务核算')
export const openLoan = opener('projectLoans', '项目借款')
export const openReceipt = opener('transAdd', '收往来款')

/** Shows the records behind an amount. */
export const openDetails = (detailType: 'collection' | 'invoice' | 'prepaidTaxes', ids: string) =>
  openPage(`${finance}/components/tabsDetail`, { ids, detailType })

export interface Prepayment extends FlowFields {
  prePaymentDate?: string
  prePaymentOwningDate?: string
}
export const prepayment: Row<Prepayment>[] = [
  { label: '预缴日期', field: 'prePaymentDate', control: 'date', required: true },
  { label: '预缴税款所属期', field: 'prePaymentOwningDate', control: 'date', type: 'month', required: true },
]
