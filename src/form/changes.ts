import { toRaw, type Ref } from 'vue'
import { deepCopy } from '@/common/records'
import { differing, isSame, pick, stillHas } from './compare'
import { nameLines, type Fields } from './lineIds'

/**
 * What the user has changed in a record, and beside it: all that is no longer as the form has filled it in by itself,
 * or as the server has stored it.
 */
export function useChanges<Beside>(record: Ref<object>, beside?: () => Beside) {
  // Without Vue's proxies a copy takes a tenth of the time.
  const copyBeside = () => deepCopy(toRaw(beside?.()))
  const snapshot = () => ({ record: deepCopy(toRaw(record.value)) as Fields, beside: copyBeside() })
  type Snapshot = ReturnType<typeof snapshot>

  /** Nothing while there is no record. */
  let untouched: Snapshot | undefined
  /** Before the form filled itself in: the next time the record is opened, it is compared with this. */
  let asOpened: Fields = {}
  let isTouched = false
  /** What the user has changed while the record was on its way, as it was sent. */
  let sent: Partial<Snapshot> = {}

  const begin = () => void (asOpened = (untouched = snapshot()).record)

  return {
    /** The record is in. The form may go on filling it in until the first touch. */
    opened() {
      begin()
      isTouched = false
    },
    touch() {
      if (untouched && !isTouched) untouched = snapshot()
      isTouched = true
    },
    /** Whom the form has named beside the record by itself is not the user's work. */
    settleBeside: () => void (untouched && (untouched.beside = copyBeside())),
    async send<T>(answer: Promise<T>) {
      const before = snapshot()
      const result = await answer
      sent = { record: pick(before.record, differing(before.record, record.value as Fields)), beside: before.beside }
      return result
    },
    /** The server has it all, except for what was changed after it was sent. */
    stored() {
      begin()
      Object.assign(untouched!.record, sent.record)
      if ('beside' in sent) untouched!.beside = sent.beside
      sent = {}
    },
    /** Ids that the server has given to new lines are nobody's work. */
    named: (stored: object | null | undefined) => void (untouched && stored && nameLines(untouched.record, stored as Fields)),
    end: () => void (untouched = undefined),

    isOpen: () => Boolean(untouched),
    isAsOpened: (fields: Fields) => Object.entries(fields).every(([name, value]) => stillHas(asOpened[name], value)),
    /** The changed fields, or `all`, and what they were before. */
    fields(all: boolean) {
      const now = snapshot().record
      const names = differing(all ? {} : untouched!.record, now)
      return { fields: pick(now, names), before: pick(asOpened, names) }
    },
    isBesideChanged: () => !isSame(untouched!.beside, beside?.()),
  }
}
