import type { Fields } from './lineIds'

/** A text that was typed and deleted again is nothing. */
const filled = (_: string, value: unknown) => (value === '' || value === null ? undefined : value)
export const isSame = (one: unknown, other: unknown) => JSON.stringify(one, filled) === JSON.stringify(other, filled)
/** The fields in which two records differ. */
export const differing = (one: Fields, other: Fields) =>
  [...new Set([...Object.keys(one), ...Object.keys(other)])].filter((name) => !isSame(one[name], other[name]))
export const pick = (record: Fields, names: readonly string[]) => Object.fromEntries(names.map((name) => [name, record[name] ?? null]))

/** Servers trim texts, and fill up times and numbers: with seconds, with decimals. */
const textOf = (value: unknown) =>
  String(value || '')
    .trim()
    .replace(/^(\d{4}-\d\d-\d\d.*?)(?: 00)?(?::00)*$/, '$1')
    .replace(/^(?:0|(-?\d+(?:\.\d*?[1-9])?))\.?0*$/, '$1')

/** Whether the server still has what a form had: it may tell numbers as texts, lines in another order, and more of each. */
export function stillHas(now: unknown, before: unknown): boolean {
  if (typeof before !== 'object' || before === null) return textOf(now) === textOf(before)
  if (Array.isArray(before)) {
    const lines = Array.isArray(now) ? now : []
    return lines.length === before.length && before.every((each) => lines.some((line) => stillHas(line, each)))
  }
  return Object.entries(before).every(([name, value]) => !value || stillHas((now as Fields | null | undefined)?.[name], value))
}

/** Whether the server still has these fields. */
export const hasAll = (record: Fields, fields: Fields) => Object.entries(fields).every(([name, value]) => stillHas(record[name], value))
