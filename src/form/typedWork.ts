import { onScopeDispose, ref, type Ref } from 'vue'
import { forgetKept, isWorkInterrupted, knownPlace, openKeptFiles, ownerOf, readKept, writeKept, type KeptFile, type KeptWork } from '@/common/keptWork'
import { deepCopy } from '@/common/records'
import { isSignInEnding, RequestError, SignInEnded, type ResponseEnvelope } from '@/common/request'
import { pages, usePage, type Query } from '@/platform/pages'
import { keep, store } from '@/store'
import { useChanges } from './changes'
import { hasAll } from './compare'
import { allLines, idTextsOf, nameLines, type Fields } from './lineIds'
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

const outdated = '记录已有更新，上次未保存的内容没有恢复'

interface Options<R, Beside> {
  record: Ref<R>
  idKey: keyof R & string
  /** A new record belongs to the project in the header, which comes back with it. */
  isNew: boolean
  /** Asks for a record that the server has. */
  load?: (query: Query) => Promise<ResponseEnvelope<R>>
  /** How far a record has come in its flow: what was typed for one step is nothing for the next. */
  stepOf: (record: R) => string
  /** A new record begins with what the user has brought along, such as a photo: that is his work as well. */
  isBegun?: boolean
  /** What the user fills in beside the record, such as a comment. */
  beside?: () => Beside
  /**
   * Brings the record as it was typed together with what the server has by now; `false`, when nothing of the work is left.
   * Without it a new record takes its work back always, a stored one while the server still has what the user had changed.
   */
  rejoin?: (typed: R) => Promise<boolean>
}

/**
 * Keeps what the user types into a form when the phone ends the app or the sign-in runs out.
 * The form says when its record is in, and when it is stored.
 */
export function useTypedWork<R extends object, Beside = undefined>({ record, idKey, isNew, load, stepOf, isBegun, beside, rejoin }: Options<R, Beside>) {
  const { entry, query } = usePage()
  const owner = ownerOf(store.user)
  const place = query.id ? knownPlace(owner, placeOf(entry.route, query)) : placeOf(entry.route, query)
  const changes = useChanges(record, beside)
  const files = provideUnsentFiles(() => record.value)

  /** What the user reads when the form is there again. */
  const notice = ref('')
  /** What stood beside the record that was found again, until the form has taken it. */
  let found: Beside | undefined

  /** A draft can be asked for anew, unless it began with what the server never had. */
  const canAsk = load && !rejoin && !isBegun
  /** The draft that a new record was saved as. Somebody may have gone on with it elsewhere: then the next one begins anew. */
  async function savedDraft(): Promise<R | undefined> {
    const work = readKept(owner, place)
    if (!work?.id || !canAsk) return
    const draft = await load({ ...query, id: String(work.id) }).then(
      ({ data }) => (Array.isArray(data) ? undefined : data),
      (error: unknown) => {
        // Refused again after its user had left, it is gone: no new record could be made otherwise.
        if (error instanceof SignInEnded || !(error instanceof RequestError && error.answer) || work.page) throw error
      },
    )
    if (draft && stepOf(draft) === work.step) return draft
    if (!draft || !hasAll(draft as Fields, work.fields)) notice.value = outdated
    forgetKept(owner, place)
  }

  /** `isRead`: the record can only be read by now, and must not show what the server doesn't have. */
  async function opened(isRead = false) {
    const work = readKept(owner, place)
    // Whatever ends the form meanwhile leaves the work where it is.
    changes.end()
    const isLeft = work && rejoin && (await rejoin(work.fields as R))
    const there = work ? await openKeptFiles(work) : []
    changes.opened()
    const isAnew = isNew && !(canAsk && work?.id)
    const isSent = Boolean(work?.sent && changes.isAsOpened(work.sent))
    const isThere = work && work.step === stepOf(record.value) && (isSent || changes.isAsOpened(work.before))
    if (work && !isRead && (isLeft ?? (isAnew || isThere))) {
      // The server has taken in its new lines, and would store them once more.
      if (isSent) nameLines(work.fields, record.value as Fields, new Set(allLines(work.before).flatMap(idTextsOf)))
      return giveBack(work, there)
    }
    // Where only the answer was lost, the server has it all.
    if (work && !changes.isAsOpened(work.fields)) notice.value = outdated
    if (work) forgetKept(owner, place)
    // What comes in late is not typed.
    if (isRead) changes.end()
  }

  function giveBack(work: KeptWork, there: readonly KeptFile[]) {
    isUnsure = Boolean(isNew && !work.id && work.mayBeStored)
    notice.value = isUnsure ? '已恢复上次的内容，可能已保存或提交，请先到列表查看' : '已恢复上次未保存的内容'
    if (isNew && work.project?.engineeringId) keep('engineerInfo', work.project)
    changes.touch()
    const fields = record.value as Fields
    // What a new record was opened for, such as the item of a report, its page may not know a second time.
    if (isNew) for (const [name, value] of Object.entries(work.before)) fields[name] ??= value
    Object.assign(fields, work.fields)
    found = work.beside as Beside
    const placed = files.giveBack(there)
    const lost = (work.files?.length ?? 0) - placed
    if (placed) notice.value += `，有${placed}个文件上次未上传成功`
    if (lost) notice.value += `，有${lost}个文件没能恢复，请重新添加`
  }

  /** Once there is a place for it. */
  function takeBeside() {
    const taken = found
    found = undefined
    if (!taken) changes.settleBeside()
    return taken
  }

  /** The server has what is on the screen, though the form hasn't sent it: only what is typed from here on counts. */
  function settled() {
    changes.stored()
    mayBeStored = isUnsure = false
    notice.value = ''
    // What another form has kept of the record is still to come.
    forgetKept(owner, place)
  }

  /** What is typed after a save was sent counts again, after a submit nothing does. */
  function stored(isOver: boolean) {
    isOver ? changes.end() : changes.stored()
    mayBeStored = isUnsure = false
    notice.value = ''
    forgetKept(owner, place, record.value[idKey])
  }

  /** The server may have the record, whatever the phone knows: the user may have to send the same once more. */
  let mayBeStored = false
  /** The same of what was found again, until it is sent. Who leaves it has looked. */
  let isUnsure = false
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
    const typedBeside = found ?? (changes.isBesideChanged() ? deepCopy(beside?.()) : undefined)
    if (!typedBeside && !unsent.length && !changes.hasAny(isBrought)) return forgetKept(owner, place)
    const { sent, ...typed } = changes.fields(Boolean(rejoin || isBrought || (isNew && id && !canAsk)), isNew && !id)
    writeKept(place, {
      owner,
      at: Date.now(),
      id,
      step: stepOf(record.value),
      mayBeStored: mayBeStored || isUnsure,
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
    const work = readKept(owner, place)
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
    else if (changes.isOpen()) forgetKept(owner, place)
    else setAside()
  })

  const { touch, fillIn, named } = changes
  return { notice, files, savedDraft, opened, touch, fillIn, send, takeBeside, settled, stored, named }
}
