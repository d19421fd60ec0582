import type { KeptForm } from '@/common/interruptedForms'
import { filesIn, unsentIn } from '@/common/unsentFiles'
import { hasLines, mayBe, textsOf, type Fields, type Texts } from './recordTexts'

/*
 * What of a form is its user's unsaved work, and what becomes of that when the form is opened again.
 * The promise stands in docs/architecture.md; what lies outside of that gets no code.
 */

/** A form as it stands. */
export interface FormState extends Pick<KeptForm, 'step' | 'isUnanswered' | 'sent'> {
  /** The server has none of it yet. */
  isNew: boolean
  fields: Fields
  /** What the fields would say without the user's work. */
  untouched: Texts
  /** What the server has in them; unknown since a save, as it may have filled in more. */
  server?: Texts
}

/** The text of an empty field. */
export const nothing = 'null'
const textIn = (texts: Texts, name: string) => texts[name] ?? nothing

/** The fields that the user has filled in or changed. */
export function typedIn({ fields, untouched }: Pick<FormState, 'fields' | 'untouched'>) {
  const texts = textsOf(fields)
  return Object.keys(texts).filter((name) => textIn(texts, name) !== textIn(untouched, name))
}

/** The fields that hold work. */
export function workIn(form: FormState) {
  const typed = typedIn(form)
  // Photos count without a touch: the camera may have ended the app, or another page has brought them.
  const files = form.isNew ? filesIn : unsentIn
  return Object.keys(form.fields).filter((name) => typed.includes(name) || files(form.fields[name]).length > 0)
}

/** What is kept: all of a new record, but of a stored one only what the user has changed. Somebody else may change the rest. */
export function keptOf(form: FormState): Pick<KeptForm, 'step' | 'fields' | 'before' | 'isUnanswered' | 'sent'> {
  const { isNew, step, fields, untouched, server, isUnanswered, sent } = form
  if (isNew) return { step, fields, before: {}, isUnanswered }
  const names = workIn(form)
  // Lines that were saved have ids by now: without them they would be stored once more. Everything else may have been filled in.
  const saved = (name: string) => (hasLines([fields[name]]) ? textIn(untouched, name) : undefined)
  const before = (name: string) => (server ? textIn(server, name) : saved(name))
  return {
    step,
    fields: Object.fromEntries(names.map((name) => [name, fields[name] ?? null])),
    // After a send without an answer all fields are noted: a change in any of them tells that the send has arrived.
    before: { ...Object.fromEntries(names.map((name) => [name, before(name)])), ...(isUnanswered && !sent && server) },
    isUnanswered,
    ...(sent && { sent: Object.fromEntries(names.map((name) => [name, textIn(sent, name)])) }),
  }
}

export const differ = (before: Texts, now: Texts = {}, sent?: Texts) =>
  Object.entries(before).some(([name, text]) => text !== undefined && text !== textIn(now, name) && !(sent && mayBe(textIn(now, name), textIn(sent, name))))

/** Whether the server's record is no longer the one that the work was done on. */
export const hasGoneOn = ({ step, before, sent }: Pick<KeptForm, 'step' | 'before' | 'sent'>, now: Pick<FormState, 'step' | 'server'>) =>
  step !== now.step || differ(before, now.server, sent)

/** What the user reads, by what becomes of his work. */
export const notices = {
  fits: '已恢复上次未保存的内容',
  doubtful: '已恢复上次的内容，可能已保存或提交，请先到列表查看',
  outdated: '记录已有更新，上次未保存的内容没有恢复',
  unclear: '记录已有更新，请核对',
  /** Only the answer was lost. */
  stored: '',
}

/** What becomes of kept work in the form that was opened for it; `isRead` when nothing can be sent from there. */
export function outcomeOf(kept: KeptForm, form: FormState, isRead: boolean): keyof typeof notices {
  if (form.isNew && !kept.id) return kept.isUnanswered ? 'doubtful' : 'fits'
  if (!form.isNew && !isRead && !hasGoneOn(kept, form)) return 'fits'
  if (!differ(textsOf(kept.fields), form.server)) return 'stored'
  return kept.isUnanswered ? 'unclear' : 'outdated'
}
