import * as api from '@/api'
import { post } from '@/common/request'
import { openDialog } from '@/platform/ui'
import { storageBody, type Payment, type WithWriteOffs, type WriteOff } from './writeOffs'

function takeIds(rows: WriteOff[], stored: readonly WriteOff[]) {
  for (const row of rows) {
    row.obtainInvoiceWriteOffId ??= stored.find(({ obtainInvoiceId }) => obtainInvoiceId === row.obtainInvoiceId)?.obtainInvoiceWriteOffId
  }
}

/**
 * Stores the invoices of a record that has just been saved; forms call it while they are still busy.
 * The record is safe by then, so a failure repeats only this. `stored` asks for the rows that the server has of it.
 */
export async function storeInvoices(record: WithWriteOffs, payment: Payment, stored: () => Promise<WriteOff[] | null | undefined>) {
  const body = storageBody(record, payment)
  for (let isAgain = false; body; isAgain = true) {
    try {
      // Perhaps only the answer was lost. Without the ids that they have by then, the rows would be written off twice.
      if (isAgain) takeIds(body.obtainInvoiceWriteOffList, (await stored()) ?? [])
      const { data } = await post<WriteOff[] | undefined>(api.obtainInvoiceWriteOff_associatedInvoice, body)
      record.obtainInvoiceWriteOffList = data ?? []
      return
    } catch {
      const content = '单据已保存，只有关联发票没有保存成功。'
      if (!(await openDialog({ title: '关联发票未保存', content, confirmText: '重试', cancelText: '放弃关联' }))) return
    }
  }
}
