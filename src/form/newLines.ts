import { toRaw } from 'vue'
import { deepCopy } from '@/common/records'
import { allLines, linesOf, nameLines, type Fields } from './lineIds'

/**
 * Has the new lines of a saved record take over their ids, while all else stays as it is on the screen.
 * Sent once more without them, they would be stored twice.
 */
export function useNewLines() {
  /** Lines that have been saved from here, and have their ids if the server gives them any. */
  const known = new WeakSet<object>()
  /** What the last save had to leave undone. */
  let overdue: (() => Promise<unknown>) | undefined

  /**
   * Notes what a save is about to send. It gives what takes the ids over once that is stored:
   * from the answer, or else from the record that is asked for.
   */
  function noteNew(record: object, ask: () => Promise<object | null | undefined>) {
    if (allLines(record).every((line) => known.has(toRaw(line)))) return
    const copies = new Map<unknown, unknown>()
    const sent = deepCopy(record, copies) as Fields
    const lists = Object.keys(sent).filter((name) => linesOf(sent[name]).length)
    const tells = (answer: unknown): answer is Fields =>
      typeof answer === 'object' && answer !== null && lists.every((name) => Array.isArray(Reflect.get(answer, name)))
    return async function takeIds(answer?: unknown) {
      overdue = takeIds
      const stored = tells(answer) ? answer : await ask()
      overdue = undefined
      const named = nameLines(sent, (stored ?? {}) as Fields)
      for (const [line, copy] of copies as Map<Fields, Fields>) {
        const ids = named.get(copy)
        if (!ids) continue
        // What the user has chosen meanwhile counts more.
        for (const [name, id] of Object.entries(ids)) line[name] ||= id
        known.add(toRaw(line))
      }
      return stored
    }
  }

  return { noteNew, takeOverdue: async () => overdue?.() }
}
