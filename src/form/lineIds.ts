export type Fields = Record<string, unknown>

/** The lines of a list. Files are none: they have their ids from the upload. */
export const linesOf = (value: unknown) =>
  Array.isArray(value) ? value.filter((each): each is Fields => typeof each === 'object' && each !== null && !('fileId' in each)) : []
export const allLines = (record: object): Fields[] => Object.values(record).flatMap((value) => linesOf(value).flatMap((line) => [line, ...allLines(line)]))

const isIdName = (name: string) => /(^i|I)d$/.test(name)
/** What tells the stored lines of a list apart. Its name is up to the server. */
export const idsOf = (stored: Fields[]) =>
  Object.keys(stored[0] ?? {}).filter(
    (name) => isIdName(name) && stored.every((line) => line[name]) && new Set(stored.map((line) => line[name])).size === stored.length,
  )

const idText = (name: string, id: unknown) => `${name} ${id}`
/** All ids in a line, to know it again by. */
export const idTextsOf = (line: Fields) => Object.entries(line).flatMap(([name, id]) => (id && isIdName(name) ? idText(name, id) : []))

/** A number may come back as a text, and what was left empty as nothing. */
const textOf = (value: unknown) => (typeof value === 'object' && value !== null ? JSON.stringify(value) : String(value ?? ''))
const textsOf = (line: Fields) => Object.entries(line).map(([name, value]) => [name, textOf(value)] as const)

/**
 * The stored line of each line that was sent: by its ids, or for a new one by what is in it, as some servers tell the latest first.
 * What was there before is no new one's: where a save has not arrived, the lines that it was to remove still are.
 */
function pairs(lines: Fields[], stored: Fields[], ids: string[], before: ReadonlySet<string>) {
  const found = new Map<Fields, Fields>()
  const left = new Set(stored)
  const take = (line: Fields, row: Fields | undefined) => row && !found.has(line) && left.delete(row) && found.set(line, row)

  const idsIn = (line: Fields) => ids.filter((name) => line[name])
  // A new line may name the same material as a stored one, which has an id of its own as well.
  for (const line of [...lines].sort((one, other) => idsIn(other).length - idsIn(one).length)) {
    const own = idsIn(line)
    take(
      line,
      [...left].find((row) => own.some((name) => textOf(line[name]) === textOf(row[name]))),
    )
  }

  const isOld = (row: Fields) => ids.length > 0 && ids.every((name) => before.has(idText(name, row[name])))
  const rows = [...left].filter((row) => !isOld(row)).map((row) => ({ row, texts: new Map(textsOf(row)) }))
  const possible = lines
    .filter((line) => !found.has(line))
    .flatMap((line) => {
      const filled = textsOf(line).filter(([, text]) => text)
      return rows.map(({ row, texts }) => ({ line, row, likeness: filled.filter(([name, text]) => text === texts.get(name)).length }))
    })
  // The most alike first: where the server has left a line out, the others keep theirs.
  for (const { line, row } of possible.sort((one, other) => other.likeness - one.likeness)) take(line, row)
  return found
}

/**
 * Gives the new lines of a record the ids under which the server has stored them. Tells which ids those are;
 * nothing for a line that it should have and doesn't. `before` has the ids of earlier lines, as `idTextsOf` tells them.
 */
export function nameLines(record: Fields, stored: Fields, before: ReadonlySet<string> = new Set()): Map<Fields, Fields> {
  const named = new Map<Fields, Fields>()
  for (const [list, value] of Object.entries(record)) {
    const lines = linesOf(value)
    const rows = linesOf(stored[list])
    const ids = idsOf(rows)
    const found = pairs(lines, rows, ids, before)
    for (const line of lines) {
      const row = found.get(line)
      if (!row) continue
      const missing = Object.fromEntries(ids.filter((name) => !line[name]).map((name) => [name, row[name]]))
      named.set(line, missing)
      Object.assign(line, missing)
      nameLines(line, row, before).forEach((ids, inner) => named.set(inner, ids))
    }
  }
  return named
}
