import { agrees } from '@/approval/core/actions'
import { deepCopy } from '@/common/records'
import type { Sending } from './recordForm'

/**
 * What a handler enters counts once he agrees, `{ ...ifAgreed<Receipt>() }` in the form: otherwise the record goes out as it was loaded,
 * or refused money would read as received. Back with its initiator, it can `forget` the sums that were approved: he may ask for less now.
 */
export function ifAgreed<R extends object>(forget?: (record: R) => unknown) {
  let loaded: R
  return {
    prepare: (record: R) => void (loaded = deepCopy(record)),
    body(copy: Record<string, unknown> & R, { handleQuery: { auditStatus, targetNode } }: Sending<R>): R {
      if (agrees(auditStatus)) return copy
      // The invoices, which no handler changes, go out as their block has put them in order.
      const { status, state, processParam, obtainInvoiceWriteOffList } = copy
      const record = { ...deepCopy(loaded), status, state, processParam, obtainInvoiceWriteOffList }
      if (targetNode === 'root') forget?.(record)
      return record
    },
  }
}
