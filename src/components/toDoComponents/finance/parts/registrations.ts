import type { FileRecord } from '@/app'

/** A payment that was made. */
export interface Registration {
  payAmount: number | null
  applyDate: string
  stockId: string
  stockAccountName: string
  stockBankAccounts: string
  bank: string
  payFileInfoList: FileRecord[] | null
  /** "1" when nothing is left to be paid. */
  endPay: string
  /** The server has closed it, unless this is empty or "0". */
  status: number | string | null
  paymentType: string
}

export const isStored = ({ status }: Registration) => Boolean(status) && String(status) !== '0'

const isNothing = (value: unknown) => value === '' || value === null || (Array.isArray(value) && !value.length)
/** What the payments say: a field that was filled in and emptied again says nothing. */
export const textOfRows = (rows: readonly Registration[] | null) => JSON.stringify(rows ?? [], (key, value) => (key && isNothing(value) ? undefined : value))

/** How far the payments have come since they were loaded, which decides what can be done with the application. */
export function stateOf(rows: readonly Registration[], loaded: string) {
  if (textOfRows(rows) === loaded) return 'unchanged'
  return rows.some(({ endPay }) => endPay === '1') ? 'settled' : 'open'
}

/** Only one payment is the last. */
export function settle(rows: readonly Registration[], last: Registration) {
  if (last.endPay === '1') for (const row of rows) if (row !== last) row.endPay = '0'
}

/** The payments as they are sent: those that are stored as the server has them by now, which may be more than the user has seen. */
export function withOthers(rows: readonly Registration[], now: readonly Registration[]) {
  const own = rows.filter((row) => !isStored(row))
  const all = [...now.filter(isStored), ...own]
  for (const row of own) settle(all, row)
  return all
}
