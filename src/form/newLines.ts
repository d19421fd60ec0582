import { toRaw } from 'vue'
import { deepCopy } from '@/common/records'
import { allLines, idsOf, idTextsOf, linesOf, nameLines, type Fields } from './lineIds'

/**
 * Has the new lines of a saved record take over their ids, while all else stays as it is on the screen.
 * Sent once more without them, they would be stored twice.
 */
export function useNewLines() {
  /** Lines that came from the server, or have been saved from here: they have their ids, if it gives them any. */
  const known = new WeakSet<object>()
  /** Also those of lines that have been removed since. No new line may get them. */
  const knownIds = new Set<string>()
  const noteIds = (stored: object) => allLines(stored).forEach((line) => idTextsOf(line).forEach((id) => knownIds.add(id)))
  /** What takes over the ids of the last send, until it has: the server may have stored it without an answer. */
  let overdue: ((answer?: unknown) => Promise<unknown>) | undefined

  /** For a record as the server has it. */
  function know(stored: object) {
    overdue = undefined
    for (const line of allLines(stored)) known.add(toRaw(line))
    noteIds(stored)
  }

  /**
   * Notes what is about to be sent. It gives what takes the ids over once that is stored:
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
    async function takeIds(answer?: unknown) {
      const stored = tells(answer) ? answer : await ask()
      // The next save may have left its own meanwhile.
      if (overdue === takeIds) overdue = undefined
      if (!stored) return
      const named = nameLines(sent, stored as Fields, knownIds)
      for (const line of lines) {
        const ids = named.get(copies.get(line) as Fields)
        if (!ids) continue
        // What the user has chosen meanwhile counts more.
        for (const [name, id] of Object.entries(ids)) line[name] ||= id
        known.add(toRaw(line))
      }
      noteIds(stored)
      return stored
    }
    overdue = takeIds
    return takeIds
  }

  /** Before the next send: from what the server is known to have, or else it is asked. */
  const takeOverdue = async (stored?: object | null) => void (await overdue?.(stored))

  return { know, noteNew, takeOverdue }
}
