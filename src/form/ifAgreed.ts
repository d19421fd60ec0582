import { agrees } from '@/approval/core/actions'
import { deepCopy } from '@/common/records'
import type { Sending } from './recordForm'

/**
 * What a handler enters counts once he agrees, `body: ifAgreed` in the form: otherwise the record goes out as it was loaded,
 * or refused money would read as received. Back with its initiator, it can `forget` the sums that were approved: he may ask for less now.
 */
export function ifAgreed<R extends object>(
  copy: Record<string, unknown> & R,
  { loaded, handleQuery: { auditStatus, targetNode } }: Sending<R>,
  forget?: (record: R) => unknown,
): R {
  if (agrees(auditStatus)) return copy
  // The invoices, which no handler changes, go out as their block has put them in order.
  const { status, state, processParam, obtainInvoiceWriteOffList } = copy
  const record = { ...deepCopy(loaded), status, state, processParam, obtainInvoiceWriteOffList }
  if (targetNode === 'root') forget?.(record)
  return record
}

/** The same where nothing is proposed: a colleague to whom he passes the record on finds what the handler has chosen. */
export const unlessRefused = <R extends object>(copy: Record<string, unknown> & R, sending: Sending<R>): R =>
  sending.handleQuery.auditStatus === '2' ? copy : ifAgreed(copy, sending)
