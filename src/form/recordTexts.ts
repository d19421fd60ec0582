import { toRaw } from 'vue'
import { isFile, unsentIn } from '@/common/unsentFiles'
import type { FileRecord } from '@/store'

export type Fields = Record<string, unknown>
/** What the fields of a record say. */
export type Texts = Record<string, string | undefined>

/**
 * Makes equal what only looks different: an empty text or list is as if it weren't there, a number may
 * come back as a text, a file may get another address each time.
 */
function plain(_: string, value: unknown) {
  if (typeof value === 'number') return String(value)
  if (typeof value === 'string') return value.trim() || undefined
  if (Array.isArray(value) && !value.length) return undefined
  return isFile(value) ? value.fileId : (value ?? undefined)
}

export const textOf = (value: unknown) => JSON.stringify(value, plain) ?? 'null'
export const textsOf = (record: object): Texts => Object.fromEntries(Object.entries(toRaw(record)).map(([name, value]) => [name, textOf(value)]))

const isObject = (value: unknown): value is Fields => typeof value === 'object' && value !== null
const agree = (one: unknown, other: unknown): boolean => {
  if (!isObject(one) || !isObject(other)) return one === other || Number(one) === Number(other)
  return (!Array.isArray(one) || one.length === other.length) && Object.keys(one).every((name) => !(name in other) || agree(one[name], other[name]))
}
/** Whether a field may be what was sent, though the server has given its lines ids, and has left out what only the app knows. */
export const mayBe = (text: string, sent: string) => agree(JSON.parse(text), JSON.parse(sent))

/** Tells the server of texts and numbers that are gone. A field that the record doesn't have at all is left to it. */
export function sayEmptied(record: Fields, known: Fields = {}) {
  for (const [name, value] of Object.entries(record)) {
    if (value !== undefined) continue
    if (typeof known[name] === 'string') record[name] = ''
    if (typeof known[name] === 'number') record[name] = null
  }
}

const linesIn = (value: unknown) =>
  Array.isArray(value) ? value.filter((each): each is Fields => typeof each === 'object' && each !== null && !isFile(each)) : []
/** Whether the server gives parts of the record ids of their own. */
export const hasLines = (record: object) => Object.values(record).some((value) => linesIn(value).length > 0)

const idsOf = (line: Fields) => Object.keys(line).filter((name) => /(^i|I)d$/.test(name) && line[name])
/** Texts that come back from the server as they were sent: it fills up dates and numbers. */
const wordsOf = (line: Fields) => Object.keys(line).filter((name) => typeof line[name] === 'string' && /[^\d\s:./-]/.test(line[name]))

/** The same line in a record that was read again: by its ids or, if it was new, by its texts. */
function sameLine(line: Fields, rows: readonly Fields[]) {
  // A new line may have nothing but a photo: each row would fit.
  if (!idsOf(line).length && !wordsOf(line).length) return
  const alike = (names: readonly string[], among: readonly Fields[]) => among.filter((row) => names.every((name) => textOf(row[name]) === textOf(line[name])))
  const byIds = alike(idsOf(line), rows)
  const found = byIds.length === 1 ? byIds : alike(wordsOf(line), byIds)
  return found.length === 1 ? found[0] : undefined
}

/** Each line with its row. If as many are left on both sides, they stand in the same order. */
function rowsOf(lines: readonly Fields[], rows: readonly Fields[]) {
  const told = lines.map((line) => sameLine(line, rows))
  const left = rows.filter((row) => !told.includes(row))
  const isEven = left.length === told.filter((row) => !row).length
  return new Map(lines.map((line, place) => [line, told[place] ?? (isEven ? left.shift() : undefined)]))
}

/** Moves the unsent files of a record to the same places in it as it was read again. Gives those that have none any more. */
export function moveUnsent(from: object, to: Fields): FileRecord[] {
  return Object.entries(from).flatMap(([name, value]) => {
    const files = unsentIn(value)
    if (!files.length) return []
    const lines = linesIn(value)
    if (lines.length) return [...rowsOf(lines, linesIn(to[name]))].flatMap(([line, row]) => (row ? moveUnsent(line, row) : unsentIn(line)))
    if (!Array.isArray(value)) return to[name] ? moveUnsent(value as object, to[name] as Fields) : files
    to[name] = [...((to[name] as FileRecord[] | null) ?? []), ...files]
    return []
  })
}
