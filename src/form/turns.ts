import { ref } from 'vue'
import { whileReplaced } from '@/common/upload'
import { leaveField } from '@/platform/keyboard'

export type Turns = ReturnType<typeof useTurns>

/** Whatever reads a form's record, replaces or sends it is a step. Each waits for the one before, so a step can't wait for another one. */
export function useTurns() {
  /** What a tap waits for, until the answer is in. A form that is "sent" only waits for its page to leave: nothing follows. */
  const busy = ref<'save' | 'submit' | 'sent'>()
  /** Nothing can be typed into a record that may be replaced, or has gone out for good. */
  const covered = ref(false)

  let last: Promise<unknown> = Promise.resolve()
  function inTurn<T>(step: () => Promise<T>) {
    const turn = last.then(() => (busy.value === 'sent' ? undefined : step()))
    last = turn.catch(() => {})
    return turn
  }

  /** For the part of a step that may replace the record: what arrives meanwhile finds its place in the next one. */
  async function covering<T>(work: () => Promise<T>) {
    // A number that is still being typed would go into the record that makes way.
    leaveField()
    covered.value = true
    try {
      return await whileReplaced(work())
    } finally {
      covered.value = false
    }
  }

  return { busy, covered, inTurn, covering }
}
