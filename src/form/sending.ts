import { nextTick } from 'vue'
import type { HandleQuery, ProcessBody } from '@/approval/types'
import { deepCopy } from '@/common/records'
import { endTyping } from '@/common/refusedEntry'
import { fail, isRefusal, RequestError, SignInEnded, storing, type ResponseEnvelope } from '@/common/request'
import { hasStuckFile, isUnderWay, unsentIn } from '@/common/unsentFiles'
import { lacksFiles } from '@/common/upload'
import { holdPage, pages, usePage, type Query } from '@/platform/pages'
import { openDialog, toast, ui } from '@/platform/ui'
import { hintSub, type HintOptions } from '@/store/modal'
import { useFormHost } from './host'
import type { KeptWork } from './keepWork'
import type { Leaving } from './leaving'
import type { Mode } from './modes'
import type { Reading, ReadingOptions } from './reading'
import { hasLines, sayEmptied, type Fields } from './recordTexts'
import type { Rereading, RereadingOptions } from './rereading'
import type { Turns } from './turns'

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
  /** After a submit, in place of going on to the next item or back to the list. */
  done?: (goNext: boolean, sending: Sending<R>) => unknown
}

/** Sends a copy of the record. A failed send leaves the record as it was. */
export function useSending<R extends object>(
  { record, mode, state, isStored, known, loaded, ask, take }: Reading<R>,
  kept: KeptWork<R>,
  { busy, covered, inTurn, covering }: Turns,
  { lookFirst }: Rereading,
  { leave, leaveBy, tellStored, tellOutdated }: Leaving,
  handleQuery: HandleQuery,
  options: SendingOptions<R> & Pick<ReadingOptions<R>, 'idKey'> & Pick<RereadingOptions<R>, 'shared' | 'told'>,
) {
  const { entry, query } = usePage()
  const host = useFormHost()
  const { idKey, leavesAfterSave = false, statusKey = 'status' } = options
  const leaves = ({ submits, lacksFiles }: Sending<R>) => submits || (leavesAfterSave && !lacksFiles)

  /** For a tap on 保存 or 提交. Another one means the same until the answer is in. */
  async function submit(status: 0 | 1, processParam?: ProcessBody) {
    if (busy.value || state.value !== 'done') return
    const submits = status === 1
    const tappedAt = performance.now()
    busy.value = submits ? 'submit' : 'save'
    try {
      await inTurn(() => send(submits, false, processParam))
      await new Promise((resolve) => setTimeout(resolve, tappedAt + doubleTap - performance.now()))
    } catch (error) {
      // 提交 is the last tap: whoever has put the phone away since would miss the message, and take his record for sent.
      if (submits && document.hidden && error instanceof RequestError)
        void openDialog({ title: '提交遇到问题', content: error.msg, confirmText: '知道了', cancelText: '' })
      throw error
    } finally {
      endWait()
    }
  }
  /** What is sent goes on waiting, for its page to leave. */
  const endWait = () => void (busy.value !== 'sent' && (busy.value = undefined))

  let nextDraft: Promise<void> | undefined
  /** Saves the draft without a tap on 保存, such as after a photo. Several become one. Files on their way come with the next save. */
  function saveDraft() {
    return (nextDraft ??= inTurn(async () => {
      await nextTick()
      nextDraft = undefined
      // Takes along what is being typed: the record that comes back would replace it.
      endTyping()
      await send(false, true)
    }))
  }

  async function send(submits: boolean, byItself: boolean, processParam?: ProcessBody) {
    if (state.value !== 'done') return
    // Before the check, which may hand the record on by itself. A draft that saves itself waits for the next tap.
    const isDoubtful = kept.isUnanswered() && !isStored.value
    if (isDoubtful && byItself) return
    const title = submits ? '确认提交吗？' : '确认保存吗？'
    const answer = isDoubtful && (await confirm({ ...maybeTwice, title, isNextRow: submits }))
    if (isDoubtful && !answer) return
    await lookFirst()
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
    if (!(await isReady(sending))) return
    // The check may have sent files that were still on the phone.
    sending.lacksFiles = hasStuckFile(record.value)
    const onTheWay = unsentIn([record.value, handleQuery.files]).filter(isUnderWay)
    // Who was asked first hadn't given up a file yet.
    const choice = (!sending.lacksFiles && answer) || (submits ? await question(sending) : { goNext: false })
    if (!choice) return
    // Nothing is left to ask: its user may put the phone away while his files arrive.
    if (submits && (await lacksFiles(onTheWay))) fail('有文件没有上传', 3000)
    const post = () => sendCopy(sending, processParam)
    await (leaves(sending) || hasLines(record.value) ? covering(post) : post())
    if (!leaves(sending)) return
    busy.value = 'sent'
    // The phone may be put away before the page has left.
    kept.forget()
    leaveBy(() => (options.done ? options.done(choice.goNext, sending) : leave(choice.goNext)))
  }

  /** Who is asked waits for nothing. */
  async function confirm(question?: HintOptions) {
    const waited = busy.value
    busy.value = undefined
    const answer = await hintSub(question)
    busy.value = waited
    return answer
  }

  async function isReady(sending: Sending<R>) {
    const problem = await options.check?.(sending)
    // The user may have gone back while the check asked the server: the question would come up on the page below.
    if (problem === heldBack || !pages.includes(entry)) return false
    if (problem) fail(problem, 3000)
    // A save goes without what fails.
    if (!sending.submits && !sending.byItself) await lacksFiles(record.value, false)
    return true
  }

  async function question(sending: Sending<R>) {
    const { question } = options
    const asked = typeof question === 'function' ? await question(sending) : question
    // The user may have gone back while the page found out what to ask.
    if (!pages.includes(entry)) return
    if (asked === false) return { goNext: false }
    return confirm(sending.lacksFiles ? withoutFiles : asked)
  }

  async function sendCopy(sending: Sending<R>, processParam?: ProcessBody) {
    const { submits } = sending
    const sent = record.value
    const fields = { ...sent } as Fields
    const copy = deepCopy(sent) as Record<string, unknown> & R
    sayEmptied(copy, known.get(sent))
    // Also without a value: by the `processParam` that the record was loaded with, the server would take a save for a step.
    Object.assign(copy, statusKey && { [statusKey]: Number(submits) }, { processParam })
    // Whoever hears of the answer finds the record with its id.
    const body = options.body?.(copy, sending) ?? copy
    const answer = options.send!(body, sending).then(({ data }) => takeId(data))
    await holdPage(storing(announce(answer, body), { word: submits ? '提交' : '保存' }))
    known.set(sent, fields)
    tellSent(sending)
    tellStored(submits)
    if (covered.value && !leaves(sending) && isStored.value) await showStored(sending)
  }

  /** Tells whoever has to know that the record is on its way. */
  function announce(answer: Promise<void>, body: object) {
    // Who writes on after a lost answer hasn't been overtaken by his own save. New lines have ids by then, and would be stored twice.
    const saved = busy.value === 'submit' || hasLines(record.value) ? undefined : body
    const watched = kept.send(answer, options.shared ? options.told?.(body as R) : saved)
    host?.sends(watched)
    // Of what never left the phone the list knows all, and offline it would only fail to load.
    watched.catch((error: RequestError) => (isRefusal(error) || error.mayBeStored) && tellOutdated())
    return watched
  }

  /** New lines have ids now: sent without them once more, they would be stored twice. */
  async function showStored(sending: Sending<R>) {
    try {
      const found = await ask()
      // If the server can't show the record, what was typed stays on the screen.
      if (found) await take(found, mode.value === 'add' ? 'edit' : mode.value)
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

  return { submit, saveDraft }
}
