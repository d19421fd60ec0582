import { computed, onScopeDispose, ref } from 'vue'
import { chooseForEntry, givesUpEntry } from '@/common/back'
import { fileType } from '@/common/files'
import {
  arePagesTaken,
  forgetKept,
  leadNoMoreTo,
  moveKept,
  openKeptFiles,
  ownerOf,
  readKept,
  takeKept,
  writeKept,
  type KeptForm,
} from '@/common/interruptedForms'
import { deepCopy } from '@/common/records'
import { isRefusal, isSignInEnding, RequestError } from '@/common/request'
import { filesIn, localOf, sentOnly, unsentIn } from '@/common/unsentFiles'
import { saveToAlbum } from '@/platform/files'
import { leaveField } from '@/platform/keyboard'
import { onBackPress, pageBelow, pages, queryText, usePage } from '@/platform/pages'
import { store, type FileRecord } from '@/store'
import { useOwnProject } from './ownProject'
import { moveUnsent, textOf, textsOf, type Fields, type Texts } from './recordTexts'
import { hasGoneOn, keptOf, notices, outcomeOf } from './workRules'
import { useUserWork, type WorkOptions } from './userWork'

/** 恢复 stands in the place of 取消, so that a back press, or another question in place of this one, loses nothing. */
const givesUp = { content: '上次的内容可能还未提交，是否放弃？', confirmText: '放弃', confirmColor: '#646566', cancelText: '恢复', cancelColor: '#1672f6' }

interface Options<R> extends WorkOptions<R> {
  /** Puts kept fields back into the form. */
  fill: (fields: Fields) => void
  /** What is begun here is of a project, and waits there. */
  waitsAtSite: boolean
  /** Others work on the record too: the id that its kept work goes by, whichever way has led to it. */
  sharedBy?: () => unknown
}

export type KeptWork<R extends object> = ReturnType<typeof useKeptWork<R>>

/** Keeps a form's unsaved work while the form is taken away from its user, and gives it back. */
export function useKeptWork<R extends object>(options: Options<R>) {
  const { idKey, isNew, stepOf, fields, fill, waitsAtSite, sharedBy } = options
  const { entry, query, visible } = usePage()
  const owner = ownerOf(store.user)
  const idQuery = () => queryText({ id: (sharedBy!() ?? query.id) as string | undefined })
  const own = useOwnProject(waitsAtSite, (...site) => {
    const queries = sharedBy ? [idQuery(), idQuery()] : [entry.query, query]
    return `${owner} ${entry.route} ${JSON.stringify([...queries, ...site])}`
  })
  const { key } = own

  /** Its time can't be had again. */
  const isClockIn = Boolean(query.clockedAt)

  const work = useUserWork(options)
  const { now, propose, fillIn, hasWork, hasTyped, isLeftAlone, isCurrent } = work
  const messages = ref<string[]>([])
  /** Kept work isn't in the form: it is looked for once the record is there. */
  let isAside = true
  const hasAside = () => isAside && Boolean(readKept(key()))

  const tellLost = (count: number) => count > 0 && messages.value.push(`有${count}个文件没能恢复，请重新添加`)
  async function toAlbum(files: readonly FileRecord[]) {
    const photos = files.map(localOf).filter(({ name }) => fileType(name) === 1)
    const saved = (await Promise.allSettled(photos.map(saveToAlbum))).filter(({ status }) => status === 'fulfilled').length
    if (saved) messages.value.push(`有${saved}张照片已存入手机相册`)
    tellLost(files.length - saved)
  }

  /** The draft of a new record that had been saved before the form was taken away; nothing if it has gone on in its flow since. */
  async function draft(read: (id: unknown) => Promise<R | undefined>) {
    const kept = readKept(key())
    if (!kept?.id) return
    const found = await read(kept.id).catch(async (error) => {
      // The draft may have been deleted. The user decides whether to give up what was kept: otherwise the page could never open again.
      if (signal.aborted || !isRefusal(error) || !(await givesUpEntry(givesUp))) throw error
      return undefined
    })
    return found && stepOf(found) === kept.step ? found : undefined
  }

  /** A record's work belongs to the record, whichever way has led to it. A form out of sight would take it from the one that its user sees. */
  function takeOver() {
    const id = fields()[idKey]
    if (isNew || !id || sharedBy || !visible.value) return
    pageBelow()?.operations.yieldDraft?.(id, key())
    if (!readKept(key())) takeKept(key(), id, (kept) => !hasGoneOn(kept, now()))
  }

  /** Somebody has gone on with the record. Typed figures are outdated, photos aren't: they are nobody else's. */
  function leaveOut(kept: KeptForm, outcome: keyof typeof notices, isRead: boolean) {
    forgetKept(key())
    const files = unsentIn(kept.fields)
    const joins = sharedBy && !isRead && files.length > 0
    messages.value.push(notices[joins ? 'unclear' : outcome])
    if (!joins) return void toAlbum(files)
    const joined = { ...fields(), handleQuery: undefined }
    void toAlbum(moveUnsent(kept.fields, joined))
    fill(joined)
  }

  /** Looks for kept work. It is laid over the record before the form fills itself in, and once more after that. */
  async function find(isRead: boolean) {
    if (!isAside) return
    if (!isRead) takeOver()
    const given = readKept(key())
    if (!given) return
    const { form: kept, lost } = await openKeptFiles(given)
    if (signal.aborted) return
    tellLost(lost)
    const form = now()
    const outcome = outcomeOf(kept, form, isRead)
    if (outcome !== 'fits' && outcome !== 'doubtful') return void leaveOut(kept, outcome, isRead)
    const known = filesIn(kept.fields).map(({ fileId }) => fileId)
    const brought = form.isNew ? filesIn(form.fields).filter(({ fileId }) => !known.includes(fileId)) : []
    // A user who has found the record in the list gets rid of the kept copy here.
    if ((outcome === 'doubtful' || brought.length) && (await givesUpEntry(givesUp))) {
      messages.value = []
      return void forgetKept(key())
    }
    void toAlbum(unsentIn(brought))
    messages.value.push(notices[outcome])
    const failed = unsentIn(kept.fields).filter(({ unsent }) => unsent === 'failed').length
    if (failed) messages.value.push(`有${failed}个文件上次未上传成功`)
    return {
      replaced: Object.fromEntries(Object.keys(kept.fields).map((name) => [name, textOf(form.fields[name])])),
      // Of a record that others work on too, this reading has told.
      isUnanswered: kept.isUnanswered && !sharedBy,
      layOver: () => fill(deepCopy(kept.fields)),
    }
  }

  function stored(sent: Texts) {
    work.stored(sent)
    messages.value = []
    // Out of its user's sight, what he has typed since the tap is nowhere else, and neither is a photo that has failed.
    document.hidden || isAside || !pages.includes(entry) ? write() : forgetKept(key())
  }

  /** Watches over a send: until its answer is in, the server may have it. Where others work on the record too, `tells` is what they could change of it. */
  async function send<T>(answer: Promise<T>, tells?: object) {
    const before = now()
    const sent = textsOf(before.fields)
    noteUnanswered(true, tells && textsOf(JSON.parse(JSON.stringify(tells, sentOnly)) as object))
    try {
      const result = await answer
      stored(sent)
      return result
    } catch (error) {
      // A refusal answers this send. What has become of an earlier one without an answer stays open.
      if (!(error instanceof RequestError && error.mayBeStored)) noteUnanswered(before.isUnanswered, before.sent)
      throw error
    }
  }
  function noteUnanswered(isUnanswered: boolean, sent?: Texts) {
    work.noteSending(isUnanswered, sent)
    // What was kept when the phone was put away, with its photos still going up, had not been sent.
    if (document.hidden) write()
  }

  // The user is told of the end of the sign-in before the sign-in page comes. If he goes back in between, that discards nothing.
  const hasSignInEnded = () => isSignInEnding() || ownerOf(store.user) !== owner
  function write() {
    if (!work.isOpen()) return
    leaveField()
    if (!isClockIn && !hasWork()) return forgetKept(key())
    writeKept(key(), {
      ...keptOf(now()),
      owner,
      at: Date.now(),
      lasts: isClockIn,
      page: pages.includes(entry) || hasSignInEnded() ? { route: entry.route, query: { ...entry.query, ...(sharedBy && idQuery()) } } : undefined,
      id: fields()[idKey],
      ...own.get(),
    })
  }

  /** Takes the work out of the form. */
  function putAside() {
    write()
    isAside = true
  }

  /** The record has gone on, and its form with it. */
  function forget() {
    forgetKept(key())
    work.end()
    own.end()
  }

  /** What outlives the way back, beside what its user has put aside: a clock-in waits until it is sent or deleted, also once its photo is in. */
  const outlivesBack = () => isAside || isClockIn || hasSignInEnded() || work.isUnanswered() || unsentIn(fields()).length > 0
  async function leaveIfSure(leave: () => unknown) {
    const choice = await chooseForEntry()
    if (choice === 'keep') putAside()
    if (choice) leave()
  }
  onBackPress((leave) => {
    leaveField()
    if (outlivesBack() || !hasTyped()) return false
    void leaveIfSure(leave)
    return true
  })

  const listeners = new AbortController()
  const { signal } = listeners
  // Scrolling changes nothing in the form, so it doesn't count as a touch.
  for (const event of ['click', 'input']) document.addEventListener(event, () => work.touch(visible.value), { capture: true, signal })
  document.addEventListener('visibilitychange', write, { signal })
  onScopeDispose(() => {
    listeners.abort()
    const isTaken = arePagesTaken() || hasSignInEnded()
    if (work.isOpen()) isTaken || outlivesBack() ? write() : forgetKept(key())
    // Its user has gone back, or on to another project.
    if (!isTaken) leadNoMoreTo(({ route }) => route === entry.route)
  })

  return {
    propose,
    fillIn,
    hasWork,
    hasTyped,
    isUnanswered: work.isUnanswered,
    isLeftAlone,
    isCurrent,
    hasGoneOn: work.hasGoneOn,
    insist: work.insist,
    // The same message may come twice, from a load that failed and from the next one.
    notice: computed(() => [...new Set(messages.value)].filter(Boolean).join('，')),
    own,
    draft,
    /** There is kept work that isn't in the form. */
    isAside: hasAside,
    find,
    send,
    toAlbum,
    /** Another record takes the form's place: nothing is kept before that is shown. */
    turnTo(record: R) {
      if (work.isOpen()) messages.value = []
      work.read(record)
    },
    forget,
    /** Another form of the record goes on with what was typed here. */
    yieldTo(other: string) {
      write()
      moveKept(key(), other)
      forget()
    },
    /** The form is there, with the work that came back. */
    begin(found: Awaited<ReturnType<typeof find>>) {
      isAside = false
      own.look()
      work.begin(found?.replaced, found?.isUnanswered)
      // A file on its way arrives without a tap, and would be nobody's work.
      if (unsentIn(fields()).length) work.touch(visible.value)
    },
    /** The record was sent from another page, and no answer came there. */
    noteUnanswered: () => noteUnanswered(true),
    putAside,
  }
}
