import { agrees } from '@/approval/core/actions'
import { deepCopy } from '@/common/records'
import type { Sending } from './sending'

type Copy<R> = Record<string, unknown> & R

/**
 * What a handler enters counts once he agrees, `body: ifAgreed` in the form: otherwise the record goes out as it was loaded,
 * or refused money would read as received. Back with its initiator, it can `forget` the sums that were approved: he may ask for less now.
 */
export function ifAgreed<R extends object>(
  copy: Copy<R>,
  { loaded, handleQuery: { auditStatus, targetNode } }: Sending<R>,
  forget?: (record: R) => unknown,
): Copy<R> {
  if (agrees(auditStatus)) return copy
  // The invoices, which no handler changes, go out as their block has put them in order.
  const { status, state, processParam, obtainInvoiceWriteOffList } = copy
  const record = { ...deepCopy(loaded), status, state, processParam, obtainInvoiceWriteOffList } as Copy<R>
  if (targetNode === 'root') forget?.(record)
  return record
}

/** The same for real work: a colleague to whom the record is passed on goes on with it. */
export const unlessRefused = <R extends object>(copy: Copy<R>, sending: Sending<R>, forget?: (record: R) => unknown): Copy<R> =>
  sending.handleQuery.auditStatus === '2' ? copy : ifAgreed(copy, sending, forget)
