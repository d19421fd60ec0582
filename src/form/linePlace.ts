import { toRaw } from 'vue'
import type { LinePlace } from '@/common/keptWork'
import { idTextsOf, linesOf, type Fields } from './lineIds'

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
  if (!path) return undefined
  const siblings = siblingsAt(record, path)
  const others = new Set(siblings.filter((other) => toRaw(other) !== toRaw(line)).flatMap(idTextsOf))
  return { path, ids: siblings.length ? idTextsOf(line as Fields).filter((id) => !others.has(id)) : [] }
}

/** Whether a place is that of one line only: where a new one without an id stood, there may be another by now. */
export const isSure = ({ path, ids }: LinePlace) => !path.length || ids.length > 0

/** The line that had the place; nothing, when it is gone. */
export function lineAt({ path, ids }: LinePlace, record: object) {
  const there = at(record, path) as Fields | undefined
  // New lines have no ids, and come back as they stood.
  if (!ids.length) return there
  // All of them: in a list of one, that of its team tells it apart as well, and the next line may have the same.
  const isIt = (line: Fields) => ids.every((id) => idTextsOf(line).includes(id))
  return there && isIt(there) ? there : siblingsAt(record, path).find(isIt)
}
