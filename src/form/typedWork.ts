import { onScopeDispose } from 'vue'
import { forgetKept, isWorkInterrupted, knownPlace, ownerOf, readKept, writeKept } from '@/common/keptWork'
import { deepCopy } from '@/common/records'
import { isSignInEnding, RequestError } from '@/common/request'
import { pages, usePage, type Query } from '@/platform/pages'
import { store } from '@/store'
import { useChanges } from './changes'
import { useFoundWork, type FindingOptions } from './foundWork'
import { provideUnsentFiles } from './unsentFiles'

/**
 * What tells the records of a page apart: a delivery may be opened by its code, and a delivery note begun from any order.
 * A notice comes with its whole record, as `query`; safety and quality have forms in common.
 */
const namesOfRecord = ['id', 'dataId', 'materialReceiveId', 'receiptNo', 'materialSetId', 'dataType', 'query', 'businessCode']
const placeOf = (route: string, query: Query) => [route, ...namesOfRecord.map((name) => query[name])].join(' ')

export const hasTypedWork = (route: string, query: Query) => Boolean(readKept(ownerOf(store.user), placeOf(route, query)))
/** For a record that has gone on from another page, while the phone had ended the form that it was begun in. */
export const forgetTypedWork = (route: string, query: Query) => forgetKept(ownerOf(store.user), placeOf(route, query))

interface Options<R, Beside> extends FindingOptions<R> {
  idKey: keyof R & string
  /** What the user fills in beside the record, such as a comment. */
  beside?: () => Beside
}

/**
 * Keeps what the user types into a form when the phone ends the app or the sign-in runs out.
 * The form says when its record is in, and when it is stored.
 */
export function useTypedWork<R extends object, Beside = undefined>(options: Options<R, Beside>) {
  const { record, idKey, isNew, stepOf, isBegun, beside, rejoin } = options
  const { entry, query } = usePage()
  const owner = ownerOf(store.user)
  const place = query.id ? knownPlace(owner, placeOf(entry.route, query)) : placeOf(entry.route, query)
  const changes = useChanges(record, beside)
  const files = provideUnsentFiles(() => record.value)

  const kept = { read: () => readKept(owner, place), forget: () => forgetKept(owner, place) }
  const found = useFoundWork<R, Beside>(options, kept, changes, files)

  /** The server has what is on the screen, though the form hasn't sent it: only what is typed from here on counts. */
  function settled() {
    changes.stored()
    mayBeStored = false
    found.settle()
    // What another form has kept of the record is still to come.
    kept.forget()
  }

  /** What is typed after a save was sent counts again, after a submit nothing does. */
  function stored(isOver: boolean) {
    isOver ? changes.end() : changes.stored()
    mayBeStored = false
    found.settle()
    forgetKept(owner, place, record.value[idKey])
  }

  /** The server may have the record, whatever the phone knows: the user may have to send the same once more. */
  let mayBeStored = false
  async function send<T>(answer: Promise<T>) {
    mayBeStored = true
    try {
      return await changes.send(answer)
    } catch (error) {
      mayBeStored = error instanceof RequestError && error.mayBeStored
      throw error
    }
  }

  // Who reads of it may go back before the sign-in page is there.
  const hasSignInEnded = () => isSignInEnding() || ownerOf(store.user) !== owner
  function write() {
    if (!changes.isOpen() || !owner) return
    // A number is the record's only once its field is left.
    ;(document.activeElement as HTMLElement | null)?.blur()
    const id = record.value[idKey]
    const page = pages.includes(entry) || hasSignInEnded() ? { route: entry.route, query: entry.query } : undefined
    // Without the page, what the next record begins with counts more.
    const isBrought = Boolean(isNew && isBegun && page)
    const unsent = files.all()
    const typedBeside = found.beside() ?? (changes.isBesideChanged() ? deepCopy(beside?.()) : undefined)
    if (!typedBeside && !unsent.length && !changes.hasAny(isBrought)) return kept.forget()
    const { sent, ...typed } = changes.fields(Boolean(rejoin || isBrought || (isNew && id && !found.canAsk)), isNew && !id)
    writeKept(place, {
      owner,
      at: Date.now(),
      id,
      step: stepOf(record.value),
      mayBeStored: mayBeStored || found.isUnsure(),
      page,
      ...typed,
      ...(mayBeStored && { sent }),
      beside: typedBeside,
      files: unsent,
      ...(isNew && { project: store.engineerInfo }),
    })
  }

  /** Who left before the form was there has not seen the work: it waits, but brings nobody back to a page that may be gone. */
  function setAside() {
    const work = kept.read()
    if (work) writeKept(place, { ...work, page: undefined })
  }

  const listeners = new AbortController()
  const { signal } = listeners
  for (const event of ['pointerdown', 'keydown']) document.addEventListener(event, changes.touch, { capture: true, signal })
  document.addEventListener('visibilitychange', () => document.visibilityState === 'hidden' && write(), { signal })
  onScopeDispose(() => {
    listeners.abort()
    // Who leaves the page is through with it; a sign-in that has ended and a notice take the page away from its user.
    // Nor has he given up what a dead spot has kept on the phone: a photo of the site is nowhere else.
    const hasUnsentFiles = changes.isOpen() && files.all().length > 0
    if (mayBeStored || isWorkInterrupted() || hasSignInEnded() || hasUnsentFiles) write()
    else if (changes.isOpen()) kept.forget()
    else setAside()
  })

  const { touch, fillIn, named } = changes
  const { notice, savedDraft, opened, takeBeside } = found
  return { notice, files, savedDraft, opened, touch, fillIn, send, takeBeside, settled, stored, named }
}
