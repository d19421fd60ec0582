import { cal } from '@/common/cal'
import type { FileRecord } from '@/store'

/** A received invoice that a payment is written off against, wholly or in part. */
export interface WriteOff {
  invoiceNumber: string
  totalPriceTax: number
  thisWriteOffAmount: number
  /** By all payments, this one included. */
  alreadyWriteOffAmount: number
  /** By the others. */
  oldAlreadyWriteOffAmount: number
  unWriteOffAmount: number
  invoicePhoto: FileRecord[]
}

export interface WithWriteOffs {
  obtainInvoiceWriteOffList?: WriteOff[] | null
}

const audit = ['createTime', 'createBy', 'createById', 'updateTime', 'updateById', 'updateBy', 'deptId', 'deptName']

/** Puts the loaded rows into the form in which they go back with their record. */
export function tidyWriteOffs({ obtainInvoiceWriteOffList }: WithWriteOffs) {
  for (const row of obtainInvoiceWriteOffList ?? []) {
    row.oldAlreadyWriteOffAmount ??= cal.accSub(row.alreadyWriteOffAmount, row.thisWriteOffAmount)
    for (const field of audit) Reflect.deleteProperty(row, field)
  }
}
