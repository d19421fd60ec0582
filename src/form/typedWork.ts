import { onScopeDispose } from 'vue'
import { isWorkInterrupted, ownerOf } from '@/common/keptWork'
import { deepCopy } from '@/common/records'
import { isSignInEnding } from '@/common/request'
import { pages, usePage } from '@/platform/pages'
import { store } from '@/store'
import { useChanges } from './changes'
import { useFoundWork, type FindingOptions } from './foundWork'
import { joinOpenForms } from './openForms'
import { provideOpenSheets } from './openSheets'
import { provideUnsentFiles } from './unsentFiles'
import { useWorkPlace } from './workPlace'

interface Options<R, Beside> extends FindingOptions<R> {
  /** What the user fills in beside the record, such as a comment. */
  beside?: () => Beside
  /** Gives the form another record, or its own as it is now, when that has gone on elsewhere. */
  beginAnew: () => unknown
}

/** Lists may have a record's id under another name than its form, such as `inspectId`. */
const idsIn = (row: object, key: string): unknown[] =>
  key in row ? [Reflect.get(row, key)] : Object.entries(row).flatMap(([name, value]) => (/id$/i.test(name) ? [value] : []))

/**
 * Keeps what the user types into a form when the phone ends the app or the sign-in runs out.
 * The form says when its record is in, and when it is stored.
 */
export function useTypedWork<R extends object, Beside = undefined>(options: Options<R, Beside>) {
  const { record, idKey, isNew, stepOf, isBegun, beside, rejoin, beginAnew } = options
  const { entry } = usePage()
  const place = useWorkPlace(options)
  // What the server has of it is asked for each time.
  if (rejoin) place.know()
  const changes = useChanges(record, beside)
  const files = provideUnsentFiles(() => record.value)
  const sheets = provideOpenSheets(() => record.value)
  const found = useFoundWork<R, Beside>(options, place, changes, files, sheets)

  const sameRecord = joinOpenForms({
    page: entry.key,
    record: place.ofRecord,
    isIn: (row) => Boolean(place.id()) && idsIn(row, idKey).some((id) => String(id) === String(place.id())),
    isOpen: changes.isOpen,
    write,
    beginAnew() {
      changes.end()
      sheets.giveBack()
      if (pages.includes(entry)) beginAnew()
    },
  })
  /** What a form above has kept is not for this one to forget. */
  const forget = () => void (sameRecord.isCovered() || place.forget())

  /** `isRead`: the record can only be read by now, and must not show what the server doesn't have. */
  async function opened(isRead: boolean) {
    place.noteKind()
    // Who just looks it up leaves alone what he was typing into it.
    if (isRead && place.read()?.step === stepOf(record.value)) return
    // One form has the work, and it is the one on top.
    sameRecord.below().forEach((form) => form.write())
    if (await found.opened(isRead)) sameRecord.below().forEach((form) => form.beginAnew())
  }

  /** The server has what is on the screen, though the form hasn't sent it: only what is typed from here on counts. */
  function settled() {
    changes.stored()
    found.settle()
    forget()
    place.know()
    place.noteKind()
  }

  /** What is typed after a save was sent counts again, after a submit nothing does. */
  function stored(isOver: boolean) {
    const kept = place.read()
    settled()
    if (isOver) changes.end()
    // A notice has taken the page away before the answer came: what that leaves out is nowhere else.
    else if (kept && !pages.includes(entry) && (kept.files?.length || kept.sheets?.length || changes.hasAny(false))) place.write({ ...kept, id: place.id() })
    sameRecord.below().forEach((form) => form.beginAnew())
  }

  // Who reads of it may go back before the sign-in page is there.
  const hasSignInEnded = () => isSignInEnding() || ownerOf(store.user) !== place.owner
  function write() {
    if (!changes.isOpen() || !place.owner || sameRecord.isCovered()) return
    // A number is the record's only once its field is left.
    ;(document.activeElement as HTMLElement | null)?.blur()
    const id = place.id()
    const page = pages.includes(entry) || hasSignInEnded() ? { route: entry.route, query: entry.query } : undefined
    // Without the page, what the next record begins with counts more.
    const isBrought = Boolean(!id && isNew && isBegun && page)
    /** Such as out of a scanned delivery, which its page may not know a second time. */
    const isMadeOfOther = !id && Boolean(record.value[idKey])
    const unsent = files.all()
    const unconfirmed = sheets.all()
    const typedBeside = found.beside() ?? (changes.isBesideChanged() ? deepCopy(beside?.()) : undefined)
    if (!typedBeside && !unsent.length && !unconfirmed.length && !changes.hasAny(isBrought)) return place.forget()
    const typed = changes.fields(Boolean(rejoin) || isBrought || isMadeOfOther, isNew && !record.value[idKey])
    place.write({
      owner: place.owner,
      at: Date.now(),
      id,
      step: stepOf(record.value),
      mayBeStored: changes.mayBeStored() || found.isUnsure(),
      form: page || isWorkInterrupted() ? place.form : undefined,
      page,
      ...typed,
      beside: typedBeside,
      files: unsent,
      sheets: unconfirmed,
      ...(isNew && { project: store.engineerInfo }),
    })
  }

  const listeners = new AbortController()
  const { signal } = listeners
  for (const event of ['pointerdown', 'keydown', 'input']) document.addEventListener(event, changes.touch, { capture: true, signal })
  document.addEventListener('visibilitychange', () => document.visibilityState === 'hidden' && write(), { signal })
  onScopeDispose(() => {
    listeners.abort()
    // Who leaves the page is through with it; a sign-in that has ended and a notice take the page away from its user.
    const isTaken = isWorkInterrupted() || hasSignInEnded()
    const isOpen = changes.isOpen()
    // Nor has he given up what a dead spot has kept on the phone: a photo of the site is nowhere else.
    if (isOpen && (isTaken || changes.mayBeStored() || files.all().length)) {
      write()
      // What they still have is older.
      sameRecord.below().forEach((form) => form.beginAnew())
    }
    // Before the form was there nobody has seen the work.
    else if (!isTaken) isOpen ? forget() : place.setAside()
    sameRecord.leave()
  })

  const { touch, fillIn, send, named, noteUnanswered } = changes
  const { notice, savedDraft, takeBeside } = found
  return { notice, files, savedDraft, opened, touch, fillIn, send, takeBeside, settled, stored, named, noteUnanswered }
}
