import { agrees } from '@/approval/core/actions'
import { deepCopy } from '@/common/records'
import type { Sending } from './recordForm'

/**
 * What a handler enters counts once he agrees, `{ ...ifAgreed<Receipt>() }` in the form: otherwise the record goes out as it was loaded,
 * or refused money would read as received. Back with its initiator, it loses the sums that were `approved`: he may ask for less now.
 */
export function ifAgreed<R extends object>(...approved: (keyof R)[]) {
  let loaded: R
  return {
    prepare: (record: R) => void (loaded = deepCopy(record)),
    body(copy: Record<string, unknown> & R, { handleQuery: { auditStatus, targetNode } }: Sending<R>): R {
      if (agrees(auditStatus)) return copy
      const { status, state, processParam } = copy
      const none = targetNode === 'root' ? approved.map((field) => [field, null]) : []
      return { ...loaded, ...Object.fromEntries(none), status, state, processParam }
    },
  }
}
