import type { FlowFields, Row } from '@/app'

/** Whom an invoice is made out to, and how. */
export interface Invoicee {
  invoiceTypeName: string
  addedTax: string
  addedMethod: string
  invoiceName: string
  identificationNumber: string
  bank: string
  accountOpeningAnAccount: string
  address: string
  remark: string
}
export const invoiceeRows = [
  { label: '增值税发票类型', field: 'invoiceTypeName' },
  { label: '增值税税率', field: 'addedTax' },
  { label: '增值税征税方法', field: 'addedMethod' },
  { label: '开票名称', field: 'invoiceName' },
  { label: '纳税人识别编号', field: 'identificationNumber' },
  { label: '开户行', field: 'bank' },
  { label: '开户账号', field: 'accountOpeningAnAccount' },
  { label: '地址', field: 'address' },
  { label: '备注', field: 'remark' },
] as const satisfies Row<Invoicee>[]

/**
 * Whether an invoice that was applied for is to be issued, which is a flow of its own.
 * A refused application is over as well, in its own flow.
 */
export const isGranted = ({ flowStatus = '', processInstanceId, processMessagesList: flows }: FlowFields, applying: string) =>
  ['handle', 'confirm', 'over'].includes(flowStatus) &&
  !(flowStatus === 'over' && flows?.some(({ formCode, instanceId }) => formCode === applying && instanceId === processInstanceId))
