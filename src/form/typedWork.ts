import { onScopeDispose, ref, type Ref } from 'vue'
import { forgetKept, isWorkInterrupted, openKeptFiles, ownerOf, readKept, writeKept } from '@/common/keptWork'
import { deepCopy } from '@/common/records'
import { pages, usePage, type Query } from '@/platform/pages'
import { keep, store } from '@/store'
import { useChanges } from './changes'
import { provideUnsentFiles } from './unsentFiles'

/**
 * What tells the records of a page apart: a delivery may be opened by its code, and a delivery note begun from any order.
 * A notice comes with its whole record, as `query`; safety and quality have forms in common.
 */
const namesOfRecord = ['id', 'dataId', 'businessCode', 'materialReceiveId', 'receiptNo', 'materialSetId', 'dataType', 'query']
const placeOf = (route: string, query: Query) => [route, ...namesOfRecord.map((name) => query[name])].join(' ')

export const hasTypedWork = (route: string, query: Query) => Boolean(readKept(ownerOf(store.user), placeOf(route, query)))
/** For a record that has gone on from another page, while the phone had ended the form that it was begun in. */
export const forgetTypedWork = (route: string, query: Query) => forgetKept(ownerOf(store.user), placeOf(route, query))

interface Options<R, Beside> {
  record: Ref<R>
  idKey: keyof R & string
  /** A new record belongs to the project in the header, which comes back with it. */
  isNew: boolean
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
export function useTypedWork<R extends object, Beside = undefined>({ record, idKey, isNew, isBegun, beside, rejoin }: Options<R, Beside>) {
  const { entry, query } = usePage()
  const owner = ownerOf(store.user)
  const place = placeOf(entry.route, query)
  const changes = useChanges(record, beside)
  const files = provideUnsentFiles(() => record.value)

  /** What the user reads when the form is there again. */
  const notice = ref('')
  /** What stood beside the record that was found again, until the form has taken it. */
  let found: Beside | undefined

  /** `isRead`: the record can only be read by now, and must not show what the server doesn't have. */
  async function opened(isRead = false) {
    const work = readKept(owner, place)
    // Whatever ends the form meanwhile leaves the work where it is.
    changes.end()
    const isLeft = work && rejoin && (await rejoin(work.fields as R))
    const there = work ? await openKeptFiles(work) : []
    changes.opened()
    if (!work) return
    if (isRead || !(isLeft ?? (isNew || changes.isAsOpened(work.before)))) {
      // Where only the answer was lost, the server has it all.
      if (!changes.isAsOpened(work.fields)) notice.value = '记录已有更新，上次未保存的内容没有恢复'
      return forgetKept(owner, place)
    }
    notice.value = '已恢复上次未保存的内容'
    if (isNew && work.project?.engineeringId) keep('engineerInfo', work.project)
    changes.touch()
    Object.assign(record.value, work.fields)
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
    notice.value = ''
    // What another form has kept of the record is still to come.
    forgetKept(owner, place)
  }

  /** What is typed after a save was sent counts again, after a submit nothing does. */
  function stored(isOver: boolean) {
    isOver ? changes.end() : changes.stored()
    notice.value = ''
    forgetKept(owner, place, record.value[idKey])
  }

  const hasSignInEnded = () => ownerOf(store.user) !== owner
  function write() {
    if (!changes.isOpen() || !owner) return
    // A number is the record's only once its field is left.
    ;(document.activeElement as HTMLElement | null)?.blur()
    const page = pages.includes(entry) || hasSignInEnded() ? { route: entry.route, query: entry.query } : undefined
    // Without the page, what the next record begins with counts more.
    const isBrought = Boolean(isNew && isBegun && page)
    const unsent = files.all()
    if (!Object.keys(changes.fields(isBrought).fields).length && !changes.isBesideChanged() && !unsent.length) return forgetKept(owner, place)
    // The next new record knows nothing of a draft that was saved here: its changes alone would be half a record, and a second one.
    const isWhole = Boolean(rejoin || (isNew && record.value[idKey]))
    writeKept(place, {
      owner,
      at: Date.now(),
      id: record.value[idKey],
      page,
      ...changes.fields(isBrought || isWhole),
      beside: deepCopy(beside?.()),
      files: unsent,
      ...(isNew && { project: store.engineerInfo }),
    })
  }

  /** Who left before the form was there has not seen the work: it waits, but brings nobody back to a page that may be gone. */
  function setAside() {
    const work = readKept(owner, place)
    if (work) writeKept(place, { ...work, page: undefined })
  }

  let isUnanswered = false
  /** A send without an answer: the user may have to send the same once more. */
  const unanswered = () => void (isUnanswered = true)

  const listeners = new AbortController()
  const { signal } = listeners
  for (const event of ['pointerdown', 'keydown']) document.addEventListener(event, changes.touch, { capture: true, signal })
  document.addEventListener('visibilitychange', () => document.visibilityState === 'hidden' && write(), { signal })
  onScopeDispose(() => {
    listeners.abort()
    // Who leaves the page is through with it; a sign-in that has ended and a notice take the page away from its user.
    // Nor has he given up what a dead spot has kept on the phone: a photo of the site is nowhere else.
    const hasUnsentFiles = changes.isOpen() && files.all().length > 0
    if (isUnanswered || isWorkInterrupted() || hasSignInEnded() || hasUnsentFiles) write()
    else if (changes.isOpen()) forgetKept(owner, place)
    else setAside()
  })

  const { touch, send, named } = changes
  return { notice, files, opened, touch, send, takeBeside, settled, stored, named, unanswered }
}
