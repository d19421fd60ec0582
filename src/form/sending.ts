import { computed, nextTick, ref, shallowRef } from 'vue'
import type { HandleQuery, ProcessBody } from '@/approval/types'
import { deepCopy } from '@/common/records'
import { fail, RequestError, SignInEnded, storing, type ResponseEnvelope } from '@/common/request'
import { holdPage, pages, usePage, type Query } from '@/platform/pages'
import { toast, ui } from '@/platform/ui'
import { hintSub, type HintOptions } from '@/store/modal'
import type { Mode } from './modes'
import type { Reading } from './reading'

/** What is being sent: a save, or a submit with the chosen action. */
export interface Sending<R> {
  submits: boolean
  mode: Mode
  /** The record as it stands on the screen; only its copy is changed and sent. */
  record: R
  /** The approval state: the action (`auditStatus`), the comment, the people. */
  handleQuery: HandleQuery
  query: Query
  /** Some of its files are still on the phone: a save says so, and stays. */
  lacksFiles: boolean
  /** A draft that is saved without a tap on 保存. */
  byItself: boolean
}

/** Within this time a second tap means the same save, however quick the answer to the first was. */
const doubleTap = 400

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
  /**
   * What a save leads to. The form stays as it is and takes the record's id from the answer; a function may take more from it,
   * and gives the record where it asks for that. Or it reads the record again, shows the one that was answered, or leaves as after a submit.
   */
  afterSave?: 'read' | 'answer' | 'leave' | ((answer: unknown, record: R) => unknown)
}

interface Events<R> {
  /** The server has stored the record. */
  stored(sending: Sending<R>): unknown
  /** Its new lines have their ids, as in what the server has. */
  named(stored: object | null | undefined): unknown
  /** Perhaps it has. */
  unanswered(): unknown
  /** The form is through: the page may leave. */
  sent(goNext: boolean, sending: Sending<R>): unknown
}

/** Sends a copy of the record, one at a time. A failed send leaves the record as it was. */
export function useSending<R extends object>(
  { record, mode, state, isStored, noteNew, catchUp, take, read }: Reading<R>,
  handleQuery: HandleQuery,
  idKey: keyof R & string,
  options: SendingOptions<R>,
  events: Events<R>,
) {
  const { entry, query } = usePage()
  /** What is on its way, until the answer is in or, after a submit, until the page has left. */
  const underWay = shallowRef<Sending<R>>()
  /** What is still being checked, for which the server may be asked: further taps mean the same. */
  const checked = shallowRef<Sending<R>>()
  /** What the user waits for since the first tap. */
  const busy = computed(() => {
    const waitsFor = checked.value ?? underWay.value
    return waitsFor && (waitsFor.submits ? 'submit' : 'save')
  })
  /** What comes back takes the place of what is on the screen: nothing can be typed meanwhile. */
  const covered = ref(false)
  let running: Promise<void> | undefined
  /** The flow may have begun: a save would change what others have before them. */
  let isSubmitUnanswered = false
  const { afterSave, statusKey = 'status' } = options

  const leaves = ({ submits, lacksFiles }: Sending<R>) => submits || (afterSave === 'leave' && !lacksFiles)

  async function question(sending: Sending<R>) {
    const { question } = options
    const asked = typeof question === 'function' ? await question(sending) : question
    return asked === false ? { goNext: false } : hintSub(asked)
  }

  async function submit(status: 0 | 1, processParam?: ProcessBody, lacksFiles = false, byItself = false) {
    if (underWay.value || (checked.value && !byItself) || state.value !== 'done') return
    const sending: Sending<R> = { submits: status === 1, mode: mode.value, record: record.value, handleQuery, query, lacksFiles, byItself }
    checked.value ??= sending
    let problem: Awaited<ReturnType<NonNullable<typeof options.check>>>
    try {
      problem = await options.check?.(sending)
    } finally {
      if (checked.value === sending) checked.value = undefined
    }
    // Whoever has gone back while the check asked the server would find the question on the next page.
    if (problem === heldBack || !pages.includes(entry)) return
    if (problem) fail(problem, 3000)
    const choice = sending.submits ? await question(sending) : { goNext: false }
    // A draft may have gone out under the open question.
    await running?.catch(() => {})
    if (!choice || underWay.value) return
    const tappedAt = Date.now()
    await (running = holdPage(post(sending, processParam)).then(() => settle(sending, tappedAt)))
    if (leaves(sending)) events.sent(choice.goNext, sending)
  }

  async function post(sending: Sending<R>, processParam?: ProcessBody) {
    underWay.value = sending
    // A file that is still on the phone would go with its line.
    covered.value = !sending.submits && !sending.lacksFiles && (afterSave === 'read' || afterSave === 'answer')
    try {
      if (await catchUp(isSubmitUnanswered)) fail('记录已提交，请到列表查看', 3000)
      isSubmitUnanswered = false
      const copy = deepCopy(record.value) as Record<string, unknown> & R
      // The step that the record was loaded with has nothing to say about this submit.
      Object.assign(copy, statusKey && { [statusKey]: Number(sending.submits) }, (sending.submits || processParam) && { processParam })
      const takeIds = noteNew()
      const data = await store(options.body?.(copy, sending) ?? copy, sending)
      const isRecord = takeId(data)
      const asked = !sending.submits && typeof afterSave === 'function' ? await afterSave(data, record.value) : undefined
      tellSent(sending)
      events.stored(sending)
      if (leaves(sending)) return
      // Without any word of the record, what was typed is all there is of it.
      const taking = covered.value && isStored.value && (afterSave === 'answer' && isRecord ? take(Promise.resolve(data as R)) : read())
      if (taking) await taking.catch(tellNothing(sending))
      // Nobody has to wait for that.
      else void takeIds?.(asked ?? data).then(events.named, tellNothing(sending))
    } catch (error) {
      underWay.value = undefined
      throw error
    } finally {
      covered.value = false
    }
  }

  async function store(body: object, sending: Sending<R>) {
    function unanswered() {
      isSubmitUnanswered ||= sending.submits
      events.unanswered()
    }
    return (await storing(options.send!(body, sending), { isSave: !sending.submits, unanswered })).data
  }

  /** For what fails after a save that the user has been told of: nobody has asked for it, and the next save tries it again. */
  function tellNothing(sending: Sending<R>) {
    const told = Date.now()
    return (error: unknown) => {
      if (!(error instanceof RequestError) || error instanceof SignInEnded) throw error
      ui.toast = undefined
      if (Date.now() < told + 1000) tellSent(sending)
    }
  }

  function tellSent({ submits, lacksFiles, byItself }: Sending<R>) {
    if (lacksFiles) toast('保存成功，但有文件没有上传', { duration: 3000 })
    // A message that the user is reading matters more than a save nobody asked for.
    else if (!byItself || !ui.toast) toast(submits ? (options.sentText ?? '提交成功') : '保存成功', { icon: 'success', duration: 1000 })
  }

  /** The form is free again, unless the page leaves. */
  async function settle(sending: Sending<R>, tappedAt: number) {
    if (leaves(sending)) return
    if (!sending.byItself) await new Promise((resolve) => setTimeout(resolve, tappedAt + doubleTap - Date.now()))
    underWay.value = undefined
  }

  /** Says whether the answer has the record with it. */
  function takeId(answer: unknown) {
    const isObject = typeof answer === 'object' && answer !== null
    const id = isObject ? Reflect.get(answer, idKey) : answer
    // Some servers answer a word such as "操作成功".
    const isId = (typeof id === 'string' && /^[\w-]+$/.test(id)) || (typeof id === 'number' && id > 0)
    if (isId) Object.assign(record.value, { [idKey]: id })
    return isObject && isId
  }

  let waiting: Promise<void> | undefined
  /**
   * Saves the draft without a tap on 保存, such as after a photo. While something is on its way it waits for that;
   * several become one, and a submit makes them needless.
   */
  function saveDraft() {
    return (waiting ??= (async () => {
      await nextTick()
      await running?.catch(() => {})
      waiting = undefined
      await submit(0, undefined, false, true)
    })())
  }

  return { busy, covered, submit, saveDraft }
}
