import { nextTick, ref } from 'vue'
import type { HandleQuery, ProcessBody } from '@/approval/types'
import { deepCopy } from '@/common/records'
import { endTyping } from '@/common/refusedEntry'
import { fail, quietly, RequestError, SignInEnded, storing, type ResponseEnvelope } from '@/common/request'
import { currentTime } from '@/common/time'
import { isUnderWay, lacksFile, unsentIn } from '@/common/unsentFiles'
import { lacksFiles, whileReplaced } from '@/common/upload'
import { holdPage, pages, usePage, type Query } from '@/platform/pages'
import { openDialog, toast, ui } from '@/platform/ui'
import type { FileRecord } from '@/store'
import { hintSub, type HintOptions } from '@/store/modal'
import type { Answer, KeptWork } from './keepWork'
import type { Mode } from './modes'
import type { Reading, ReadingOptions } from './reading'
import { hasLines, sayEmptied, type Fields, type Texts } from './recordTexts'

/** What is being sent: a save, or a submit with the chosen action. */
export interface Sending<R> {
  submits: boolean
  mode: Mode
  /** The record as it stands on the screen; only its copy is changed and sent. */
  record: R
  /** The record as it was loaded, with nothing that was entered or proposed since. */
  loaded: R
  /** The approval state: the action (`auditStatus`), the comment, the people. */
  handleQuery: HandleQuery
  query: Query
  /** Some of its files couldn't be sent: a save says so, and stays. */
  lacksFiles: boolean
  /** A draft that is saved without a tap on 保存. */
  byItself: boolean
}

/** Within this time a second tap means the same save, however quick the answer to the first was. */
const doubleTap = 400

/** Such as a clock-in whose photo was given up, or a refusal by somebody whose own photo has failed. */
const withoutFiles = { title: '确认提交吗？', content: '照片没有上传，提交后无法补传。', isNextRow: true }
/** A new record whose last send got no answer: without an id only its user can find out whether it is there. */
const maybeTwice = { content: '上次可能已保存或提交，请先到列表查看，以免重复。' }

/** A check's answer where nothing is to be sent, and nothing to be said. */
export const heldBack = Symbol('held back')

type MaybeLater<T> = T | Promise<T>

export interface SendingOptions<R extends object> {
  /** What keeps the record from being sent, as the user is told; or `heldBack`, when the page has seen to that itself. */
  check?: (sending: Sending<R>) => MaybeLater<string | false | undefined | void | typeof heldBack>
  /** Asked before a submit, in place of the warning that nothing can be changed afterwards; `false` asks nothing. */
  question?: HintOptions | false | ((sending: Sending<R>) => MaybeLater<HintOptions | false | undefined>)
  /** Field that tells a submit (1) from a save (0); the records of some forms have none. */
  statusKey?: 'status' | 'state' | false
  /** Changes the copy that is sent, or returns another body. What the flow may ask for belongs into the record itself. */
  body?: (copy: Record<string, unknown> & R, sending: Sending<R>) => object | void
  /** What the user reads after a submit. */
  sentText?: string
  /** Sends the body. Without it nothing is ever sent. */
  send?: (body: object, sending: Sending<R>) => Promise<ResponseEnvelope>
  /** A save leaves the page like a submit. Otherwise the form stays, with what the server has. */
  leavesAfterSave?: boolean
}

interface Events<R> {
  /** Hears the sending itself. */
  send(answer: Promise<void>, body: object): Promise<void>
  /** The server has stored the record: a save, or what it was submitted for. */
  stored(isSubmitted: boolean): unknown
  /** Whether a record is still with its initiator. */
  isDraft(record: R): boolean
  /** The form is through: the page may leave. */
  sent(goNext: boolean, sending: Sending<R>): unknown
}

/** Sends a copy of the record, one at a time. A failed send leaves the record as it was. */
export function useSending<R extends object>(
  { record, mode, state, isStored, known, loaded, ask, take }: Reading<R>,
  kept: KeptWork<R>,
  handleQuery: HandleQuery,
  idKey: keyof R & string,
  options: SendingOptions<R> & Pick<ReadingOptions<R>, 'shared'>,
  events: Events<R>,
) {
  const { entry, query } = usePage()
  /** What the user waits for, from the first tap until the answer is in. What is "sent" only waits for its page to leave. */
  const busy = ref<'save' | 'submit' | 'sent'>()
  /** Nothing can be typed during a send after which the form leaves or shows the record as it is read again: it would be lost. */
  const covered = ref(false)
  const { leavesAfterSave = false, statusKey = 'status', shared } = options
  const leaves = ({ submits, lacksFiles }: Sending<R>) => submits || (leavesAfterSave && !lacksFiles)

  async function during<T>(sending: Sending<R>, work: () => Promise<T>) {
    busy.value = sending.submits ? 'submit' : 'save'
    try {
      return await work()
    } catch (error) {
      // 提交 is the last tap: whoever has put the phone away since would miss the message, and take his record for sent.
      if (sending.submits && document.hidden && error instanceof RequestError)
        void openDialog({ title: '提交遇到问题', content: error.msg, confirmText: '知道了', cancelText: '' })
      throw error
    } finally {
      busy.value = undefined
      covered.value = false
    }
  }

  let running: Promise<unknown> = Promise.resolve()
  /** What has begun without a tap: a draft that saves itself, or another reading. */
  let draft: Promise<unknown> = Promise.resolve()
  async function submit(status: 0 | 1, processParam?: ProcessBody, byItself = false) {
    // It may have begun after the tap.
    if (!byItself) await draft.catch(() => {})
    if (busy.value || state.value !== 'done') return
    const submits = status === 1
    const sending: Sending<R> = {
      submits,
      mode: mode.value,
      record: record.value,
      loaded: loaded.value!,
      handleQuery,
      query,
      lacksFiles: false,
      byItself,
    }
    // Before the check, which may hand the record on by itself. A draft that saves itself waits for the next tap.
    const isDoubtful = kept.isUnanswered() && !isStored.value
    if (isDoubtful && byItself) return
    const answer = isDoubtful && (await hintSub({ ...maybeTwice, title: submits ? '确认提交吗？' : '确认保存吗？', isNextRow: submits }))
    if (isDoubtful && !answer) return
    const ready = during(sending, () => isReady(sending))
    // A draft that others work on too waits for the look at the server as well.
    if (shared) running = ready
    if (!(await ready)) return
    // The check may have sent files that were still on the phone.
    sending.lacksFiles = lacksFile(record.value)
    const onTheWay = unsentIn([record.value, handleQuery.files]).filter(isUnderWay)
    // Who was asked first hadn't given up a file yet.
    const choice = (!sending.lacksFiles && answer) || (submits ? await question(sending) : { goNext: false })
    // While the question was open, a draft may have begun to save itself.
    await running.catch(() => {})
    if (!choice || busy.value) return
    // Nothing is left to ask: its user may put the phone away.
    if (submits) await during(sending, () => arrive(onTheWay))
    await (running = whileReplaced(during(sending, () => post(sending, processParam))))
    if (!leaves(sending)) return
    busy.value = 'sent'
    events.sent(choice.goNext, sending)
  }

  async function isReady(sending: Sending<R>) {
    await seeNews()
    await lookFirst()
    // What others have changed comes as another record.
    Object.assign(sending, { mode: mode.value, record: record.value, loaded: loaded.value })
    const problem = await options.check?.(sending)
    // The user may have gone back while the check asked the server: the question would come up on the page below.
    if (problem === heldBack || !pages.includes(entry)) return false
    if (problem) fail(problem, 3000)
    // A save goes without what fails.
    if (!sending.submits && !sending.byItself) await lacksFiles(record.value, false)
    return true
  }

  /** Waits for the files that were on their way when the user was asked. */
  async function arrive(files: readonly FileRecord[]) {
    if (await lacksFiles(files)) fail('有文件没有上传', 3000)
  }

  /** What is read for a user who comes back. Where he was quicker, he sees it before he sends the record. */
  let news: Promise<Answer<R> | undefined> | undefined
  async function seeNews() {
    const found = await news?.catch(() => undefined)
    news = undefined
    if (!found || kept.isCurrent(found) || kept.isAsSaved(found)) return
    await catchUp(found)
    fail('记录已有更新，请核对', 3000)
  }

  /** After a send without an answer, or where others work on the record too: if it has changed since, it is shown, and nothing is sent. */
  async function lookFirst() {
    if (!(shared || kept.isUnanswered()) || !isStored.value) return
    covered.value = true
    const found = await ask()
    if (!found || !kept.hasGoneOn(found) || (await shared?.insists(found.record))) {
      if (shared && found) await catchUp(found, found.server)
      return void (covered.value = false)
    }
    const isSubmitted = events.isDraft(record.value) && !events.isDraft(found.record)
    await take(Promise.resolve(found))
    fail(isSubmitted ? '记录已提交，请到列表查看' : '记录已有更新，请核对', 3000)
  }

  /** Takes over what others have changed, under the work of its user. */
  async function catchUp(found: Answer<R> | undefined, has?: Texts) {
    if (found && kept.isCurrent(found)) return
    kept.putAside(has)
    await whileReplaced(take(Promise.resolve(found), undefined, true))
  }

  /** Reads the record again for a page that is seen again. Until then nothing is typed there: it may have changed on a page above. */
  async function refresh() {
    news = undefined
    covered.value = true
    await running.catch(() => {})
    covered.value = state.value === 'done'
    if (!covered.value) return
    try {
      await (draft = running = ask().then((found) => catchUp(found)))
    } catch (error) {
      kept.putAside()
      state.value = 'error'
      throw error
    } finally {
      covered.value = false
    }
  }

  let day = currentTime()
  /** Reads the record again for a user who comes back to it. Once he touches it, it stays as he sees it: a photo on its way would miss its line. */
  async function renew() {
    const isIdle = () => isStored.value && state.value === 'done' && !busy.value && kept.isLeftAlone()
    if (!isIdle()) return
    const found = await (news = quietly(ask))
    if (!found || !isIdle()) return
    news = undefined
    const isSame = kept.isCurrent(found)
    // On another day it proposes that.
    if (isSame && day === currentTime()) return
    day = currentTime()
    covered.value = true
    await (draft = running = take(Promise.resolve(found), isSame ? mode.value : undefined)).finally(() => (covered.value = false))
  }

  async function question(sending: Sending<R>) {
    const { question } = options
    const asked = typeof question === 'function' ? await question(sending) : question
    // The user may have gone back while the page found out what to ask.
    if (!pages.includes(entry)) return
    if (asked === false) return { goNext: false }
    return hintSub(sending.lacksFiles ? withoutFiles : asked)
  }

  async function post(sending: Sending<R>, processParam?: ProcessBody) {
    const sentAt = performance.now()
    const { submits, byItself } = sending
    const reads = !leaves(sending) && hasLines(record.value)
    covered.value = reads || leaves(sending)
    const sent = record.value
    const fields = { ...sent } as Fields
    const copy = deepCopy(sent) as Record<string, unknown> & R
    sayEmptied(copy, known.get(sent))
    // Also without a value: by the `processParam` that the record was loaded with, the server would take a save for a step.
    Object.assign(copy, statusKey && { [statusKey]: Number(submits) }, { processParam })
    // Whoever hears of the answer finds the record with its id.
    const body = options.body?.(copy, sending) ?? copy
    const answer = options.send!(body, sending).then(({ data }) => takeId(data))
    await holdPage(storing(events.send(answer, body), { word: submits ? '提交' : '保存' }))
    known.set(sent, fields)
    tellSent(sending)
    events.stored(submits)
    if (reads && isStored.value) await showStored(sending)
    if (!leaves(sending) && !byItself) await new Promise((resolve) => setTimeout(resolve, sentAt + doubleTap - performance.now()))
  }

  /** New lines have ids now: sent without them once more, they would be stored twice. */
  async function showStored(sending: Sending<R>) {
    try {
      const found = await ask()
      // If the server can't show the record, what was typed stays on the screen.
      if (found) await take(Promise.resolve(found), mode.value === 'add' ? 'edit' : mode.value)
    } catch (error) {
      if (error instanceof SignInEnded) throw error
      state.value = 'error'
      // The work is stored, and the user hasn't asked for the record to be read: he is told of the save, not of this failure.
      tellSent(sending)
    }
  }

  function tellSent({ submits, lacksFiles, byItself }: Sending<R>) {
    if (lacksFiles) toast(`${submits ? '提交' : '保存'}成功，但有文件没有上传`, { duration: 3000 })
    // A message that the user is reading matters more than a save nobody asked for.
    else if (!byItself || !ui.toast) toast(submits ? (options.sentText ?? '提交成功') : '保存成功', { icon: 'success', duration: 1000 })
  }

  function takeId(answer: unknown) {
    const id = typeof answer === 'object' && answer !== null ? Reflect.get(answer, idKey) : answer
    // Some servers answer a word such as "操作成功".
    const isId = (typeof id === 'string' && /^[\w-]+$/.test(id)) || (typeof id === 'number' && id > 0)
    if (isId) Object.assign(record.value, { [idKey]: id })
  }

  let nextDraft: Promise<void> | undefined
  /**
   * Saves the draft without a tap on 保存, such as after a photo. While it is being sent already it waits for that; several become
   * one, and a submit makes them needless. Files on their way come with the next save.
   */
  function saveDraft() {
    return (nextDraft ??= (async () => {
      await nextTick()
      await running.catch(() => {})
      nextDraft = undefined
      // Takes along what is being typed: the record that comes back would replace it.
      endTyping()
      await (draft = submit(0, undefined, true))
    })())
  }

  return { busy, covered, submit, saveDraft, refresh, renew }
}
