import * as api from '@/api'
import { post } from '@/common/request'
import { openDialog } from '@/platform/ui'
import { storageBody, type Payment, type WithWriteOffs, type WriteOff } from './writeOffs'

/**
 * Stores the invoices of a record that has just been saved; forms call it while they are still busy.
 * The record is safe by then, so a failure repeats only this.
 */
export async function storeInvoices(record: WithWriteOffs, payment: Payment) {
  const body = storageBody(record, payment)
  while (body) {
    try {
      const { data } = await post<WriteOff[] | null>(api.obtainInvoiceWriteOff_associatedInvoice, body)
      record.obtainInvoiceWriteOffList = data ?? []
      return
    } catch {
      const content = '单据已保存，只有关联发票没有保存成功。'
      if (!(await openDialog({ title: '关联发票未保存', content, confirmText: '重试', cancelText: '放弃关联' }))) return
    }
  }
}
