export type Fields = Record<string, unknown>

/** The lines of a list. Files are none: they have their ids from the upload. */
export const linesOf = (value: unknown) =>
  Array.isArray(value) ? value.filter((each): each is Fields => typeof each === 'object' && each !== null && !('fileId' in each)) : []
export const allLines = (record: object): Fields[] => Object.values(record).flatMap((value) => linesOf(value).flatMap((line) => [line, ...allLines(line)]))

/** What tells the stored lines of a list apart. Its name is up to the server. */
const idsOf = (stored: Fields[]) =>
  Object.keys(stored[0] ?? {}).filter(
    (name) => /(^i|I)d$/.test(name) && stored.every((line) => line[name]) && new Set(stored.map((line) => line[name])).size === stored.length,
  )

/** The stored line of each line that was sent: by its id, or for a new one by what is in it, as some servers tell the latest first. */
function pairs(lines: Fields[], stored: Fields[], ids: string[]) {
  const found = new Map<Fields, Fields>()
  const left = new Set(stored)
  const take = (line: Fields, row: Fields | undefined) => row && left.delete(row) && found.set(line, row)
  for (const line of lines)
    take(
      line,
      stored.find((row) => ids.some((name) => line[name] && String(line[name]) === String(row[name]))),
    )
  const likeness = (line: Fields, row: Fields) => Object.keys(line).filter((name) => JSON.stringify(line[name]) === JSON.stringify(row[name])).length
  for (const line of lines) {
    if (!found.has(line)) take(line, [...left].sort((one, other) => likeness(line, other) - likeness(line, one))[0])
  }
  return found
}

/** Gives the new lines of a record the ids under which the server has stored them, and tells which ids those are. */
export function nameLines(record: Fields, stored: Fields): Map<Fields, Fields> {
  const named = new Map<Fields, Fields>()
  for (const [list, value] of Object.entries(record)) {
    const rows = linesOf(stored[list])
    const ids = idsOf(rows)
    for (const [line, row] of pairs(linesOf(value), rows, ids)) {
      const missing = Object.fromEntries(ids.filter((name) => !line[name]).map((name) => [name, row[name]]))
      named.set(line, missing)
      Object.assign(line, missing)
      nameLines(line, row).forEach((ids, inner) => named.set(inner, ids))
    }
  }
  return named
}
