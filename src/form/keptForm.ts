import { computed, onScopeDispose, ref, toRaw, type Ref } from 'vue'
import { fileType } from '@/common/files'
import { arePagesTaken, forgetKept, openKeptFiles, ownerOf, readKept, writeKept } from '@/common/keptForms'
import { deepCopy } from '@/common/records'
import { isRefusal, isSignInEnding, RequestError } from '@/common/request'
import { localOf, unsentIn } from '@/common/unsentFiles'
import { saveToAlbum } from '@/platform/files'
import { pages, usePage } from '@/platform/pages'
import { openDialog } from '@/platform/ui'
import { keep, store, type Engineering, type FileRecord } from '@/store'
import { filesIn, hasLines, textOf, textsOf, type Fields, type Texts } from './recordTexts'

const outdated = '记录已有更新，上次未保存的内容没有恢复'
/** Asked so that a back press, or another question in its place, loses nothing. */
const givesUp = { content: '上次的内容可能还未提交，是否放弃？', confirmText: '放弃', confirmColor: '#646566', cancelText: '恢复', cancelColor: '#1672f6' }

interface Options<R> {
  record: Ref<R>
  idKey: keyof R & string
  /** The form makes new records. */
  isNew: boolean
  /** How far a record has come in its flow: what was typed for one step is nothing for the next. */
  stepOf: (record: R) => string
  /** What the user fills in beside the record. */
  beside: () => unknown
}

export type Kept<R extends object> = ReturnType<typeof useKeptForm<R>>

/**
 * What a form gives back when it was taken away from its user. The promise stands in docs/architecture.md;
 * what lies outside of that gets no code.
 */
export function useKeptForm<R extends object>({ record, idKey, isNew, stepOf, beside }: Options<R>) {
  const { entry, query } = usePage()
  const owner = ownerOf(store.user)
  const key = `${owner} ${entry.route} ${JSON.stringify([entry.query, query])}`

  /** The user's own project, while the header has that of what is to come back: the record is read and made for it. */
  let formerProject: Engineering | undefined
  const project = query.id ? undefined : readKept(key)?.project
  if (project?.engineeringId && project.engineeringId !== store.engineerInfo.engineeringId) {
    if (store.engineerInfo.engineeringId && !store.isProjectProposed) formerProject = store.engineerInfo
    keep('engineerInfo', project)
  }
  function giveProjectBack() {
    if (formerProject) keep('engineerInfo', formerProject)
    formerProject = undefined
  }

  const messages = ref<string[]>([])
  /** What the server has, as far as it has said so. */
  let answered: Texts = {}
  /** What the form showed before the user first touched it; nothing while there is no form. */
  let untouched: Texts | undefined
  let isTouched = false
  /** Fields that came back, and are still to be stored. */
  let restored: string[] = []
  let besideBefore = ''
  let besideKept: unknown
  let isUnanswered = false

  const isWhole = () => isNew && !record.value[idKey]
  function changed() {
    const now = textsOf(record.value)
    const isTyped = (name: string) => isTouched && now[name] !== untouched![name]
    return Object.keys({ ...untouched, ...now }).filter((name) => restored.includes(name) || isTyped(name) || unsentIn(Reflect.get(record.value, name)).length)
  }
  const isOther = (before: Texts, found: Texts) => Object.entries(before).some(([name, text]) => text !== undefined && text !== (found[name] ?? 'null'))
  /** New lines have no place in what the server was never asked for. The rest it may have filled in by itself. */
  const hadNone = (name: string) => (hasLines([Reflect.get(record.value, name)]) ? 'null' : undefined)
  /** What the server had where the user has changed something. After a send without an answer any field may tell that it has arrived. */
  const before = (): Texts => ({
    ...Object.fromEntries(changed().map((name) => [name, name in answered ? answered[name] : hadNone(name)])),
    ...(isUnanswered && answered),
  })

  async function toAlbum(files: readonly FileRecord[]) {
    const photos = files.map(localOf).filter(({ name }) => fileType(name) === 1)
    const saved = (await Promise.allSettled(photos.map(saveToAlbum))).filter(({ status }) => status === 'fulfilled').length
    if (saved) messages.value.push(`有${saved}张照片已存入手机相册`)
    if (saved < files.length) messages.value.push(`有${files.length - saved}个文件没能恢复，请重新添加`)
  }

  /** A new record that was saved goes on as the draft that it is, unless that has gone on without it. */
  async function draft(read: (id: unknown) => Promise<R | undefined>): Promise<R | undefined> {
    const kept = readKept(key)
    if (!kept?.id) return
    const found = await read(kept.id).catch(async (error) => {
      // It may be gone. Its page has to open again, and only the user knows.
      if (signal.aborted || !isRefusal(error) || !(await openDialog(givesUp))) throw error
      return undefined
    })
    return found && stepOf(found) === kept.step ? found : undefined
  }

  /** Looks for what the form held. Gives what lays it over the record: before the form fills itself in, and once more after that. */
  async function find(isRead: boolean): Promise<() => void> {
    const kept = readKept(key)
    if (!kept) return () => {}
    const { form, lost } = await openKeptFiles(kept)
    if (signal.aborted) return () => {}
    const { id, step, fields, beside, isUnanswered: isUnsure } = form
    if (lost) messages.value.push(`有${lost}个文件没能恢复，请重新添加`)
    const files = unsentIn([fields, beside])

    const goesOn = isWhole() ? !id : !isRead && step === stepOf(record.value) && !isOther(form.before, answered)
    if (!goesOn) {
      forgetKept(key)
      giveProjectBack()
      // Where only the answer was lost, the server has it all.
      if ((beside && !isUnsure) || files.length || isOther(textsOf(fields), answered)) messages.value.push(isUnsure ? '记录已有更新，请核对' : outdated)
      void toAlbum(files)
      return () => {}
    }
    const known = filesIn(fields).map(({ fileId }) => fileId)
    const brought = isWhole() ? filesIn(record.value).filter(({ fileId }) => !known.includes(fileId)) : []
    const isDoubtful = isUnsure && isWhole()
    // Who has found it in the list must get rid of it here.
    if ((isDoubtful || brought.length) && (await openDialog(givesUp))) {
      forgetKept(key)
      giveProjectBack()
      return () => {}
    }
    void toAlbum(unsentIn(brought))
    isUnanswered = isUnsure
    if (formerProject) messages.value.push(`工程已切换为${store.engineerInfo.engineeringName}`)
    messages.value.push(isDoubtful ? '已恢复上次的内容，可能已保存或提交，请先到列表查看' : '已恢复上次未保存的内容')
    if (files.length) messages.value.push(`有${files.length}个文件上次未上传成功`)
    restored = Object.keys(fields)
    besideKept = beside
    return () => void Object.assign(record.value, deepCopy(fields))
  }

  /** The form is there. It may go on filling itself in until the first touch: what changes from there on is the user's work. */
  function begin() {
    untouched = textsOf(record.value)
    isTouched = false
    besideBefore = textOf(beside())
    formerProject = undefined
  }
  function touch() {
    if (untouched && !isTouched) untouched = textsOf(record.value)
    isTouched = true
  }

  /** Once there is a place for what stood beside the record. Whom the form has named there by itself is nobody's work. */
  function takeBeside() {
    const taken = besideKept
    besideKept = undefined
    if (!taken) besideBefore = textOf(beside())
    return taken
  }

  /** Watches over a send: until its answer is in, the server may have it. */
  async function send<T>(answer: Promise<T>) {
    const sent = textsOf(record.value)
    const earlier = isUnanswered
    isUnanswered = true
    try {
      const result = await answer
      // What is typed meanwhile is not stored with it.
      if (untouched) untouched = sent
      return result
    } catch (error) {
      // What was refused leaves open what has become of the one before.
      if (!(error instanceof RequestError && error.mayBeStored)) isUnanswered = earlier
      throw error
    }
  }
  function stored(isOver: boolean) {
    messages.value = []
    restored = []
    isUnanswered = false
    besideBefore = textOf(beside())
    // With lines it is read again.
    if (!hasLines(record.value)) answered = {}
    if (untouched) untouched[idKey] = textOf(record.value[idKey])
    if (isOver) untouched = undefined
    // Photos that the page had when a notice took it away are nowhere else.
    if (pages.includes(entry) || !unsentIn(readKept(key)).length) forgetKept(key)
  }

  // Who reads that it has ended may go back before the sign-in page is there.
  const hasSignInEnded = () => isSignInEnding() || ownerOf(store.user) !== owner
  function write() {
    if (!untouched || !owner) return
    // A number is the record's only once its field is left.
    ;(document.activeElement as HTMLElement | null)?.blur()
    const names = changed()
    const typed = besideKept ?? (textOf(beside()) === besideBefore ? undefined : beside())
    if (!names.length && !typed && !(isWhole() && filesIn(record.value).length)) return forgetKept(key)
    writeKept(key, {
      owner,
      at: Date.now(),
      page: pages.includes(entry) || hasSignInEnded() ? { route: entry.route, query: entry.query } : undefined,
      id: isNew ? record.value[idKey] : undefined,
      step: stepOf(record.value),
      fields: isWhole() ? (toRaw(record.value) as Fields) : Object.fromEntries(names.map((name) => [name, Reflect.get(record.value, name) ?? null])),
      before: isWhole() ? {} : before(),
      beside: typed,
      project: store.engineerInfo,
      isUnanswered,
    })
  }

  const listeners = new AbortController()
  const { signal } = listeners
  for (const event of ['pointerdown', 'keydown', 'input']) document.addEventListener(event, touch, { capture: true, signal })
  document.addEventListener('visibilitychange', () => document.visibilityState === 'hidden' && write(), { signal })
  onScopeDispose(() => {
    listeners.abort()
    const isTaken = arePagesTaken() || hasSignInEnded()
    if (untouched) {
      const isKept = isTaken || isUnanswered || unsentIn([record.value, beside()]).length
      isKept ? write() : forgetKept(key)
    } else if (!isTaken) {
      giveProjectBack()
      // Nobody has seen it yet. It waits on its page, which may be broken: no start leads back there.
      const kept = readKept(key)
      if (kept) writeKept(key, { ...kept, page: undefined })
    }
  })

  return {
    // After a failed load the next one says it again.
    notice: computed(() => [...new Set(messages.value)].join('，')),
    draft,
    isWaiting: () => Boolean(readKept(key)),
    find,
    begin,
    takeBeside,
    send,
    stored,
    toAlbum,
    /** The record is replaced: nothing is kept before the form shows the next one. */
    replace(texts: Texts) {
      untouched = undefined
      answered = texts
      isUnanswered = false
    },
    /** Whether somebody, or a send without an answer, has changed what the user is about to send. */
    hasGoneOn: (found: R) => stepOf(found) !== stepOf(record.value) || isOther(before(), textsOf(found)),
    isUnanswered: () => isUnanswered,
    /** The record was sent from another page, and no answer came there. */
    noteUnanswered: () => void (isUnanswered = true),
    /** There is nothing here that the server doesn't have. */
    isStored: () => Boolean(record.value[idKey]) && Boolean(untouched) && !changed().length,
  }
}
