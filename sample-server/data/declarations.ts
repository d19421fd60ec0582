import { newId, type Body } from '../basics'

const stored = new WeakMap<object, Body[]>()

/** A step sends its own amounts; those of the other steps stay. */
export function keepAmounts(record: Body) {
  const sent: Body[] = record.declarationDetails ?? []
  const isSame = (one: Body, other: Body) => `${one.category} ${one.type}` === `${other.category} ${other.type}`
  // None at all: the declaration begins anew.
  if (record.declarationDetails && !sent.length) stored.delete(record)
  const others = (stored.get(record) ?? []).filter((known) => !sent.some((entry) => isSame(entry, known)))
  const entries = [...others, ...sent.map((entry) => ({ ...entry, id: entry.id ?? newId(), type: String(entry.type) }))]
  stored.set(record, entries)
  record.declarationDetails = entries
  delete record.detailsTable
}

/** The amounts of the contract's last declaration before this one: first its own, then the sums. Without one, there is what it had before. */
export function lastAmounts(rows: Body[], record: Body, opening: Body[] = []) {
  const ofContract = rows.filter(({ contractId, declarationDetails }) => contractId === record.contractId && declarationDetails?.length)
  const earlier = ofContract.filter((row) => row !== record && Number(row.phase) < Number(record.phase ?? Infinity))
  const last = earlier.sort((a, b) => Number(a.phase) - Number(b.phase)).at(-1)
  return [...(last?.declarationDetails ?? opening)].sort((a, b) => a.category.localeCompare(b.category))
}
