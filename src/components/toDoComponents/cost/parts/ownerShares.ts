import { cal, type Amount } from '@/common/cal'
import { percentOf, type AmountRow } from '@/components/AmountGrid/amounts'
import type { Member } from './shares'

/** A member's share of what the owner confirms. The fields begin with "settlement" or "current". */
export interface OwnerShare extends Member {
  unitContractAmount: Amount
  /** With this declaration, and without it as the form keeps it. */
  accumulativeBeforeCurrentActualProceeds?: Amount
  old_accumulativeBeforeCurrentActualProceeds?: Amount
  accumulativeBeforeCurrentActualProceedsRate?: Amount
  [amount: string]: Amount
}

/** The amounts that are shared out, with their row in the declaration. */
const shared = { ProductiveValue: 7, ConfirmVisa: 8, ProductiveValueSubtotal: 9, Receivables: 11, Fine: 12, AgencyCollection: 13, ActualProceeds: 14 }

export const ownerTotals = (of: string, table: readonly AmountRow[]) =>
  Object.fromEntries(Object.entries(shared).map(([amount, row]) => [of + amount, table[row]!.F]))

/** Recomputes what follows from an amount of a member. */
export function followShare(of: 'settlement' | 'current', share: OwnerShare, edited: string) {
  const at = (amount: string) => Number(share[of + amount] || 0)
  const set = (amount: string, value: number) => void (share[of + amount] = cal.getFloat(value))
  const level = ['ProductiveValue', 'ConfirmVisa'].includes(edited) ? 0 : ['ProductiveValueSubtotal', 'PaymentRate'].includes(edited) ? 1 : 2
  if (level < 1) set('ProductiveValueSubtotal', cal.accAdd(at('ProductiveValue'), at('ConfirmVisa')))
  if (level < 2) set('Receivables', percentOf(at('ProductiveValueSubtotal'), at('PaymentRate')))
  if (edited !== 'ActualProceeds') set('ActualProceeds', cal.accSub(at('Receivables'), cal.accAdd(at('Fine'), at('AgencyCollection'))))
  if (of === 'settlement') return
  const total = cal.getFloat(cal.accAdd(share.old_accumulativeBeforeCurrentActualProceeds, at('ActualProceeds')))
  share.accumulativeBeforeCurrentActualProceeds = total
  // Without a contract amount there is nothing to compare with.
  const rate = Number(share.unitContractAmount) ? cal.getFloat(cal.accDiv(cal.accMul(total, 100), share.unitContractAmount)) : ''
  share.accumulativeBeforeCurrentActualProceedsRate = rate
}
