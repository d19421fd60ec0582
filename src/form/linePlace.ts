import { toRaw } from 'vue'
import type { LinePlace } from '@/common/keptWork'
import { idsOf, linesOf, type Fields } from './lineIds'

const at = (record: unknown, path: string[]) => path.reduce<unknown>((value, key) => (value as Fields | null | undefined)?.[key], record)
const siblingsAt = (record: object, path: string[]) => linesOf(at(record, path.slice(0, -1)))

function pathTo(line: object, record: unknown): string[] | undefined {
  if (typeof record !== 'object' || record === null) return undefined
  if (toRaw(record) === toRaw(line)) return []
  for (const [key, value] of Object.entries(record)) {
    const path = pathTo(line, value)
    if (path) return [key, ...path]
  }
}

/** The place of a line in a record, or of anything else that a card is about. */
export function placeOf(line: object, record: object): LinePlace | undefined {
  const path = pathTo(line, record)
  const names = path && idsOf(siblingsAt(record, path))
  return path && { path, ids: Object.fromEntries(names!.map((name) => [name, Reflect.get(line, name)])) }
}

/** The line that had the place; nothing, when it is gone. */
export function lineAt({ path, ids }: LinePlace, record: object) {
  const there = at(record, path) as Fields | undefined
  const names = Object.keys(ids)
  // New lines have no ids, and come back as they stood.
  if (!names.length) return there
  // All of them: in a list of one, that of its team tells it apart as well, and the next line may have the same.
  const isIt = (line: Fields | undefined) => names.every((name) => String(line?.[name]) === String(ids[name]))
  return isIt(there) ? there : siblingsAt(record, path).find(isIt)
}
