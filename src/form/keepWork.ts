import { computed, onScopeDispose, ref, watch } from 'vue'
import { givesUpEntry, leaveIfSure } from '@/common/back'
import { turnToProject } from '@/common/currentProject'
import { fileType } from '@/common/files'
import { arePagesTaken, forgetKept, moveKept, openKeptFiles, ownerOf, readKept, takeKept, writeKept } from '@/common/interruptedForms'
import { halfHour } from '@/common/present'
import { deepCopy } from '@/common/records'
import { isRefusal, isSignInEnding, RequestError } from '@/common/request'
import { localOf, sentOnly, unsentIn } from '@/common/unsentFiles'
import { saveToAlbum } from '@/platform/files'
import { leaveField } from '@/platform/keyboard'
import { onBackPress, pageBelow, pages, queryText, usePage } from '@/platform/pages'
import { store, type FileRecord } from '@/store'
import { filesIn, mayBe, moveUnsent, textOf, textsOf, type Fields, type Texts } from './recordTexts'
import { differ, hasGoneOn, keptOf, nothing, notices, outcomeOf, typedIn, workIn, type FormState } from './unsavedWork'

/** What a form's work is told by; see "What the user can rely on" in docs/architecture.md. */
interface Basis {
  /** What the fields said without the user. Until his first tap or input the form may go on filling itself in. */
  untouched?: Texts
  /** What the server has in them, once it has said so. */
  server?: Texts
  /** Saved from here, and not read again since. */
  isSaved?: boolean
  /** No answer came to the last save or submit. */
  isUnanswered: boolean
  /** What that has sent, of a record that others work on too. */
  sent?: Texts
}

/** A record, and what the server has in it: unknown, where another page has handed the record over. */
export interface Answer<R> {
  record: R
  server?: Texts
}

/** 恢复 stands in the place of 取消, so that a back press, or another question in place of this one, loses nothing. */
const givesUp = { content: '上次的内容可能还未提交，是否放弃？', confirmText: '放弃', confirmColor: '#646566', cancelText: '恢复', cancelColor: '#1672f6' }

interface Options<R> {
  idKey: keyof R & string
  /** The form makes new records. */
  isNew: boolean
  stepOf: (record: R) => string
  /** All that the user fills in, in the record and beside it. */
  fields: () => Fields
  /** Puts kept fields back into the form. */
  fill: (fields: Fields) => void
  /** The record belongs to a project. */
  isOfProject: boolean
  /** Others work on the record too: the id that its kept work goes by, whichever way has led to it. */
  sharedBy?: () => unknown
}

export type KeptWork<R extends object> = ReturnType<typeof useKeptWork<R>>

/** Keeps a form's unsaved work while the form is taken away from its user, and gives it back. What that is, `unsavedWork.ts` decides. */
export function useKeptWork<R extends object>({ idKey, isNew, stepOf, fields, fill, isOfProject, sharedBy }: Options<R>) {
  const { entry, query, visible } = usePage()
  const owner = ownerOf(store.user)
  const idQuery = () => queryText({ id: (sharedBy!() ?? query.id) as string | undefined })
  const key = () => `${owner} ${entry.route} ${JSON.stringify(sharedBy ? [idQuery(), idQuery()] : [entry.query, query])}`

  /** Its time can't be had again. */
  const isClockIn = Boolean(query.clockedAt)
  // A new record that was kept goes on with the project that it was begun for, which becomes the current one.
  const begun = query.id || !isOfProject ? undefined : readKept(key())
  const { engineerInfo: present, engineerType: presentType } = store
  const isElsewhere = Boolean(begun?.project.engineeringId) && begun!.project.engineeringId !== present.engineeringId
  if (isElsewhere) turnToProject(begun!.project, begun!.projectType)

  /** Whoever gives it up stands with his new photo on the site that he came with. */
  async function isGivenUp() {
    const isSure = await givesUpEntry(givesUp)
    if (isSure && isElsewhere && present.engineeringId) turnToProject(present, presentType)
    return isSure
  }

  /** The project that the form is filled in for. Its user may look at another one in the list, or on a page above. */
  let place = { project: store.engineerInfo, type: store.engineerType }
  const isHere = () => place.project.engineeringId === store.engineerInfo.engineeringId
  const endReturn = watch(visible, (now) => now && !isHere() && turnToProject(place.project, place.type))
  /**
   * Whether a record that `follows` the header goes to the project that has just been chosen there: until it is begun,
   * and after that only where its user chooses at the form itself.
   */
  function moves(follows: boolean) {
    if (isHere()) return false
    const isOutOfSight = follows && isOfProject && !visible.value && place.project.engineeringId
    if (isOutOfSight && (!now().isNew || hasWork())) return false
    place = { project: store.engineerInfo, type: store.engineerType }
    return follows
  }

  const messages = ref<string[]>([])
  /** Nothing while there is no record to fill in, and once the form is through. */
  let basis: Basis | undefined
  /** What the server had in the record, also in one that its user can only read; unknown since a save. */
  let lastRead: Texts | undefined

  function now(): FormState {
    const all = fields()
    const { [idKey]: id, ...others } = all
    return { isUnanswered: false, ...basis, isNew: isNew && !id, step: stepOf(all as R), fields: others, untouched: basis?.untouched ?? textsOf(others) }
  }
  const hasWork = () => workIn(now()).length > 0
  let touchedAt = 0
  function touch() {
    if (visible.value) touchedAt = Date.now()
    if (basis) basis.untouched = now().untouched
  }

  function propose(...names: string[]) {
    for (const name of names) if (basis?.untouched) basis.untouched[name] = textOf(fields()[name])
  }

  async function toAlbum(files: readonly FileRecord[]) {
    const photos = files.map(localOf).filter(({ name }) => fileType(name) === 1)
    const saved = (await Promise.allSettled(photos.map(saveToAlbum))).filter(({ status }) => status === 'fulfilled').length
    if (saved) messages.value.push(`有${saved}张照片已存入手机相册`)
    if (saved < files.length) messages.value.push(`有${files.length - saved}个文件没能恢复，请重新添加`)
  }

  /** The draft of a new record that had been saved before the form was taken away; nothing if it has gone on in its flow since. */
  async function draft(read: (id: unknown) => Promise<Answer<R> | undefined>): Promise<Answer<R> | undefined> {
    const kept = readKept(key())
    if (!kept?.id) return
    const found = await read(kept.id).catch(async (error) => {
      // The draft may have been deleted. The user decides whether to give up what was kept: otherwise the page could never open again.
      if (signal.aborted || !isRefusal(error) || !(await isGivenUp())) throw error
      return undefined
    })
    return found && stepOf(found.record) === kept.step ? found : undefined
  }

  /** A record's work belongs to the record, whichever way has led to it. A form out of sight would take it from the one that its user sees. */
  function takeOver(server: Texts | undefined) {
    const id = fields()[idKey]
    if (isNew || !id || sharedBy || !visible.value) return
    pageBelow()?.operations.yieldDraft?.(id, key())
    if (!readKept(key())) takeKept(key(), id, (kept) => !hasGoneOn(kept, { ...now(), server }))
  }

  /** Looks for kept work. It is laid over the record before the form fills itself in, and once more after that. */
  async function find(server: Texts | undefined, isRead: boolean) {
    if (!isRead) takeOver(server)
    const given = readKept(key())
    if (!given) return
    const { form: kept, lost } = await openKeptFiles(given)
    if (signal.aborted) return
    if (lost) messages.value.push(`有${lost}个文件没能恢复，请重新添加`)
    const form = { ...now(), server }
    const outcome = outcomeOf(kept, form, isRead)
    const files = unsentIn(kept.fields)
    if (outcome !== 'fits' && outcome !== 'doubtful') {
      forgetKept(key())
      // Typed figures are outdated, photos aren't: they are nobody else's.
      const joins = sharedBy && !isRead && files.length > 0
      messages.value.push(notices[joins ? 'unclear' : outcome])
      if (!joins) return void toAlbum(files)
      const joined = { ...fields(), handleQuery: undefined }
      void toAlbum(moveUnsent(kept.fields, joined))
      return void fill(joined)
    }
    const known = filesIn(kept.fields).map(({ fileId }) => fileId)
    const brought = form.isNew ? filesIn(form.fields).filter(({ fileId }) => !known.includes(fileId)) : []
    // A user who has found the record in the list gets rid of the kept copy here.
    if ((outcome === 'doubtful' || brought.length) && (await isGivenUp())) {
      messages.value = []
      return void forgetKept(key())
    }
    void toAlbum(unsentIn(brought))
    messages.value.push(notices[outcome], isElsewhere ? `工程：${store.engineerInfo.engineeringName}` : '')
    const failed = files.filter(({ unsent }) => unsent === 'failed').length
    if (failed) messages.value.push(`有${failed}个文件上次未上传成功`)
    return {
      replaced: Object.fromEntries(Object.keys(kept.fields).map((name) => [name, textOf(form.fields[name])])),
      // Of a record that others work on too, this reading has told.
      isUnanswered: kept.isUnanswered && !sharedBy,
      layOver: () => fill(deepCopy(kept.fields)),
    }
  }

  /** The server has what was sent or, when another way than a save has brought it there, what the form holds. */
  function stored(sent?: Texts) {
    // What the server has is unknown again: it may have filled in more.
    basis = { untouched: sent ?? textsOf(now().fields), isSaved: Boolean(sent), isUnanswered: false }
    lastRead = undefined
    messages.value = []
    // Out of its user's sight, what he has typed since the tap is nowhere else, and neither is a photo that has failed.
    document.hidden || !pages.includes(entry) ? write() : forgetKept(key())
  }

  /** Watches over a send: until its answer is in, the server may have it. Where others work on the record too, `tells` is what they could change of it. */
  async function send<T>(answer: Promise<T>, tells?: object) {
    const sent = textsOf(now().fields)
    const { isUnanswered: earlier, sent: sentEarlier } = now()
    noteUnanswered(true, tells && textsOf(JSON.parse(JSON.stringify(tells, sentOnly)) as object))
    try {
      const result = await answer
      stored(sent)
      return result
    } catch (error) {
      // A refusal answers this send. What has become of an earlier one without an answer stays open.
      if (!(error instanceof RequestError && error.mayBeStored)) noteUnanswered(earlier, sentEarlier)
      throw error
    }
  }
  function noteUnanswered(isUnanswered: boolean, sent?: Texts) {
    if (basis) Object.assign(basis, { isUnanswered, sent })
    // What was kept when the phone was put away, with its photos still going up, had not been sent.
    if (document.hidden) write()
  }

  // The user is told of the end of the sign-in before the sign-in page comes. If he goes back in between, that discards nothing.
  const hasSignInEnded = () => isSignInEnding() || ownerOf(store.user) !== owner
  function write() {
    if (!basis) return
    leaveField()
    const form = now()
    if (!isClockIn && !workIn(form).length) return forgetKept(key())
    writeKept(key(), {
      ...keptOf(form),
      owner,
      at: Date.now(),
      waits: isClockIn,
      page: pages.includes(entry) || hasSignInEnded() ? { route: entry.route, query: { ...entry.query, ...(sharedBy && idQuery()) } } : undefined,
      id: fields()[idKey],
      project: place.project,
      projectType: place.type,
    })
  }

  /** What outlives the way back: a clock-in waits until it is sent or deleted, also once its photo is in. */
  const outlivesBack = () => isClockIn || hasSignInEnded() || Boolean(basis?.isUnanswered) || unsentIn(fields()).length > 0
  onBackPress((leave) => {
    leaveField()
    if (!basis || outlivesBack() || !typedIn(now()).length) return false
    void leaveIfSure(leave)
    return true
  })

  const listeners = new AbortController()
  const { signal } = listeners
  // Scrolling changes nothing in the form, so it doesn't count as a touch.
  for (const event of ['click', 'input']) document.addEventListener(event, touch, { capture: true, signal })
  document.addEventListener('visibilitychange', write, { signal })
  onScopeDispose(() => {
    listeners.abort()
    const isTaken = arePagesTaken() || hasSignInEnded()
    if (basis) return isTaken || outlivesBack() ? write() : forgetKept(key())
    // Who goes back before the form is there hasn't seen his work. But its record may be gone: no start leads back to it.
    const kept = readKept(key())
    if (kept && !isTaken) writeKept(key(), { ...kept, page: undefined })
  })

  return {
    // The same message may come twice, from a load that failed and from the next one.
    notice: computed(() => [...new Set(messages.value)].filter(Boolean).join('，')),
    draft,
    moves,
    isWaiting: () => Boolean(readKept(key())),
    find,
    send,
    stored,
    toAlbum,
    /** The form is through, or its record is replaced: nothing is kept before it shows the next one. */
    end(server?: Texts) {
      if (basis) messages.value = []
      basis = undefined
      lastRead = server
    },
    /** The record has gone on, and its form with it. */
    forget() {
      forgetKept(key())
      basis = undefined
      endReturn()
    },
    /** Another form of the record goes on with what was typed here. */
    yieldTo(other: string) {
      write()
      moveKept(key(), other)
      basis = undefined
      endReturn()
    },
    /** The form is there, with the work that came back. */
    begin(server: Texts | undefined, found: Awaited<ReturnType<typeof find>>) {
      basis = { server, untouched: found && { ...now().untouched, ...found.replaced }, isUnanswered: Boolean(found?.isUnanswered) }
      // A file on its way arrives without a tap, and would be nobody's work.
      if (unsentIn(fields()).length) touch()
    },
    /** Notes fields that the form itself has filled in late: that is not the user's work. */
    propose,
    /** The same for fields in which he may have typed meanwhile: those stay his work. */
    fillIn(fill: () => unknown) {
      const typed = typedIn(now())
      fill()
      propose(...typedIn(now()).filter((name) => !typed.includes(name)))
    },
    /** Whether somebody, or a send without an answer, has changed what the user is about to send. */
    hasGoneOn: ({ record, server }: Answer<R>) => hasGoneOn(keptOf(now()), { step: stepOf(record), server }),
    isUnanswered: () => now().isUnanswered,
    /** The record was sent from another page, and no answer came there. */
    noteUnanswered: () => noteUnanswered(true),
    /** There is nothing here that the server doesn't have. */
    isAllStored: () => Boolean(fields()[idKey]) && !hasWork(),
    hasWork,
    /** Whether nobody has touched the form for half an hour, nor entered anything before. The comment and the people for a draft's flow don't count. */
    isLeftAlone: () => Date.now() - touchedAt >= halfHour && workIn(now()).every((name) => name === 'handleQuery' && !now().step),
    hasTyped: () => Boolean(basis) && typedIn(now()).length > 0,
    /** Whether the server's record is as it was last read. */
    isCurrent: ({ record, server = {} }: Answer<R>) =>
      Boolean(lastRead) && stepOf(record) === now().step && !differ(lastRead!, server) && !differ(server, lastRead),
    /** Whether it still is what was saved from here. The server may have filled in more, which a send leaves alone. */
    isAsSaved: ({ record, server = {} }: Answer<R>) =>
      Boolean(basis?.isSaved) &&
      stepOf(record) === now().step &&
      Object.entries(now().untouched).every(([name, text = nothing]) => text === nothing || !server[name] || mayBe(server[name], text)),
    /** Puts the work aside for a moment, in which the record is read again; with what the server has by now it comes back in any case. */
    putAside(server?: Texts) {
      if (basis && server) Object.assign(basis, { server, sent: undefined })
      write()
    },
  }
}
