import { toRaw, type Ref } from 'vue'
import { deepCopy } from '@/common/records'
import { RequestError } from '@/common/request'
import { differing, hasAll, isSame, pick } from './compare'
import { nameLines, type Fields } from './lineIds'

/**
 * What the user has changed in a record, and beside it: all that is no longer as the form has filled it in by itself,
 * or as the server has stored it.
 */
export function useChanges<R extends object, Beside>(record: Ref<R>, beside?: () => Beside) {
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
  /** As it was last sent, while no answer has come: the server may have it, whatever the phone knows. */
  let unanswered: Fields | undefined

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
    /** For what the form fills in by itself, however late. */
    fillIn(fields: Partial<R>) {
      Object.assign(record.value, fields)
      if (untouched) Object.assign(untouched.record, deepCopy(toRaw(fields)))
    },
    /** Whom the form has named beside the record by itself is not the user's work. */
    settleBeside: () => void (untouched && (untouched.beside = copyBeside())),
    async send<T>(answer: Promise<T>) {
      const before = snapshot()
      const earlier = unanswered
      unanswered = before.record
      try {
        const result = await answer
        sent = { record: pick(before.record, differing(before.record, record.value as Fields)), beside: before.beside }
        return result
      } catch (error) {
        // What was refused leaves open what has become of the one before.
        if (!(error instanceof RequestError && error.mayBeStored)) unanswered = earlier
        throw error
      }
    },
    /** It was sent from another page, and no answer came there. */
    noteUnanswered: () => void (unanswered = snapshot().record),
    /** The server has it all, except for what was changed after it was sent. */
    stored() {
      begin()
      Object.assign(untouched!.record, sent.record)
      if ('beside' in sent) untouched!.beside = sent.beside
      sent = {}
      unanswered = undefined
    },
    /** Ids that the server has given to new lines are nobody's work. */
    named: (stored: object | null | undefined) => void (untouched && stored && nameLines(untouched.record, stored as Fields)),
    end: () => void (untouched = undefined),

    isOpen: () => Boolean(untouched),
    mayBeStored: () => Boolean(unanswered),
    isAsOpened: (fields: Fields) => hasAll(asOpened, fields),
    hasAny: (isWhole: boolean) => differing(isWhole ? {} : untouched!.record, toRaw(record.value) as Fields).length > 0,
    /** The changed fields, or all of a record that `isWhole`, what they were before, and as they were sent; `begins` asks for all that it began with. */
    fields(isWhole: boolean, begins: boolean) {
      const now = snapshot().record
      const changed = differing(untouched!.record, now)
      return { fields: isWhole ? now : pick(now, changed), before: begins ? asOpened : pick(asOpened, changed), sent: unanswered && pick(unanswered, changed) }
    },
    isBesideChanged: () => !isSame(untouched!.beside, beside?.()),
  }
}

export type Changes<R extends object> = ReturnType<typeof useChanges<R, unknown>>
