import { toRaw } from 'vue'
import { deepCopy } from '@/common/records'
import { RequestError } from '@/common/request'
import { allLines, idsOf, linesOf, nameLines, type Fields } from './lineIds'

/**
 * Has the new lines of a saved record take over their ids, while all else stays as it is on the screen.
 * Sent once more without them, they would be stored twice.
 */
export function useNewLines() {
  /** Lines that came from the server, or have been saved from here: they have their ids, if it gives them any. */
  const known = new WeakSet<object>()
  const know = (stored: object) => allLines(stored).forEach((line) => known.add(toRaw(line)))
  /** What takes over the ids of the last save, until it has. */
  let overdue: (() => Promise<unknown>) | undefined

  /**
   * Notes what a save is about to send. It gives what takes the ids over once that is stored:
   * from the answer, or else from the record that is asked for.
   */
  function noteNew(record: object, ask: () => Promise<object | null | undefined>) {
    const lines = allLines(record)
    if (lines.every((line) => known.has(toRaw(line)))) return
    const copies = new Map<unknown, unknown>()
    const sent = deepCopy(record, copies) as Fields
    const lists = Object.keys(sent).filter((name) => linesOf(sent[name]).length)
    // Some servers answer what they were sent, without the ids.
    const tells = (answer: unknown): answer is Fields =>
      typeof answer === 'object' && answer !== null && lists.every((name) => idsOf(linesOf(Reflect.get(answer, name))).length)
    return async function takeIds(answer?: unknown) {
      overdue = takeIds
      const stored = tells(answer) ? answer : await ask()
      // The next save may have left its own meanwhile.
      if (overdue === takeIds) overdue = undefined
      const named = nameLines(sent, (stored ?? {}) as Fields)
      for (const line of lines) {
        const ids = named.get(copies.get(line) as Fields)
        if (!ids) continue
        // What the user has chosen meanwhile counts more.
        for (const [name, id] of Object.entries(ids)) line[name] ||= id
        known.add(toRaw(line))
      }
      return stored
    }
  }

  /** Before the next save. Without a network that wouldn't arrive either; no other failure may keep it back. */
  async function takeOverdue() {
    try {
      await overdue?.()
    } catch (error) {
      if (error instanceof RequestError && !error.answer) throw error
    }
  }

  return { know, noteNew, takeOverdue }
}
