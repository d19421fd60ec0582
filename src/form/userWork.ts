import { halfHour } from '@/common/present'
import { textOf, textsOf, type Fields, type Texts } from './recordTexts'
import { differ, hasGoneOn, keptOf, typedIn, workIn, type FormState } from './workRules'

export interface WorkOptions<R> {
  idKey: keyof R & string
  /** The form makes new records. */
  isNew: boolean
  stepOf: (record: R) => string
  /** What of a record tells that somebody has changed it. */
  told?: (record: R) => object
  /** All that the user fills in, in the record and beside it. */
  fields: () => Fields
}

/** Tells what of a form is its user's work, by the three versions of each field; see "What the user can rely on" in docs/architecture.md. */
export function useUserWork<R extends object>({ idKey, isNew, stepOf, told = (record) => record, fields }: WorkOptions<R>) {
  /** Nothing while there is no record to fill in, and once the form is through. `untouched` is missing until its user's first tap or input. */
  let form: (Pick<FormState, 'isUnanswered' | 'sent'> & Partial<Pick<FormState, 'untouched'>>) | undefined
  /** Also of a record that its user can only read. Unknown since a save: the server may have filled in more. */
  let server: Texts | undefined
  let touchedAt = 0

  function now(): FormState {
    const all = fields()
    const { [idKey]: id, ...others } = all
    return {
      isUnanswered: false,
      ...form,
      server,
      isNew: isNew && !id,
      step: stepOf(all as R),
      fields: others,
      untouched: form?.untouched ?? textsOf(others),
    }
  }
  const answered = (record: R) => ({ step: stepOf(record), server: textsOf(told(record)) })

  /** Notes fields that the form itself has filled in late: that is not the user's work. */
  function propose(...names: string[]) {
    for (const name of names) if (form?.untouched) form.untouched[name] = textOf(fields()[name])
  }

  return {
    now,
    isOpen: () => Boolean(form),
    /** Takes what the server has. Until the form shows it, nothing is its user's work. */
    read(record: R) {
      form = undefined
      server = isNew && !record[idKey] ? undefined : answered(record).server
    },
    /** The form is there. What came back into it is work already: `replaced` stood in its fields before. */
    begin(replaced?: Texts, isUnanswered = false) {
      form = { untouched: replaced && { ...now().untouched, ...replaced }, isUnanswered }
    },
    end: () => void (form = undefined),
    touch(isSeen: boolean) {
      if (isSeen) touchedAt = Date.now()
      if (form) form.untouched = now().untouched
    },
    noteSending(isUnanswered: boolean, sent?: Texts) {
      if (form) Object.assign(form, { isUnanswered, sent })
    },
    stored(sent: Texts) {
      form = { untouched: sent, isUnanswered: false }
      server = undefined
    },
    /** Has his work count whatever the server has by now. */
    insist(record: R) {
      if (form) form.sent = undefined
      server = answered(record).server
    },

    propose,
    /** The same for fields in which he may have typed meanwhile: those stay his work. */
    fillIn(fill: () => unknown) {
      const typed = typedIn(now())
      fill()
      propose(...typedIn(now()).filter((name) => !typed.includes(name)))
    },
    hasWork: () => workIn(now()).length > 0,
    hasTyped: () => typedIn(now()).length > 0,
    isUnanswered: () => now().isUnanswered,
    /** Whether nobody has touched the form for half an hour, nor entered anything before. The comment and the people for a draft's flow don't count. */
    isLeftAlone: () => Date.now() - touchedAt >= halfHour && workIn(now()).every((name) => name === 'handleQuery' && !now().step),
    /** Whether somebody, or a send without an answer, has changed what the user is about to send. */
    hasGoneOn: (record: R) => hasGoneOn(keptOf(now()), answered(record)),
    /** Whether the server's record is as it was last read. Since a save nobody knows. */
    isCurrent(record: R) {
      const { step, server: present } = answered(record)
      if (step !== now().step) return false
      return server && !differ(server, present) && !differ(present, server)
    },
  }
}
