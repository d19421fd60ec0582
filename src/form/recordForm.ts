import { computed, nextTick, onScopeDispose, reactive, ref, shallowRef, watch, type Ref } from 'vue'
import type { FlowRecord, FooterInputs, HandleQuery, PanelInputs, ProcessBody } from '@/approval/types'
import { newHandleQuery } from '@/approval/panel'
import { back } from '@/common/back'
import { deepCopy } from '@/common/records'
import { RequestError, type ResponseEnvelope } from '@/common/request'
import { usePage, type Query } from '@/platform/pages'
import { toast } from '@/platform/ui'
import { hintSub, type HintOptions } from '@/store/modal'
import { handleNext } from '@/todo/navigator'
import { useFormHost } from './host'
import { openingOf, type Mode, type ModeRule } from './modes'

/** Fields that records under approval have; which of them a form needs is up to it. */
export interface FlowFields {
  flowStatus?: string
  createById?: string
  taskHandledById?: string
  processInstanceId?: string
  processParam?: FlowRecord['processParam']
  processMessagesList?: FlowRecord['processMessagesList']
}

/** What is being sent: a save, or a submit with the chosen action. */
export interface Sending<R> {
  submits: boolean
  mode: Mode
  /** The record as it stands on the screen; only its copy is changed and sent. */
  record: R
  /** The approval state: the action (`auditStatus`), the comment, the people. */
  handleQuery: HandleQuery
  query: Query
}

type Told<T, R> = T | ((record: R, mode: Mode) => T)

export interface RecordFormOptions<R extends object> {
  title: Told<string, R>
  /** The flow code. */
  formCode: Told<string | undefined, R>
  /** The record's own id. */
  idKey: keyof R & string
  /** What the flow knows the record by, when that isn't its own id. */
  businessId?: Told<string | undefined, R>
  /** Asks for the record; a form without it only makes new ones. */
  load?: (query: Query) => Promise<ResponseEnvelope<R>>
  /** A new record, where the page is opened without an id. */
  create?: (query: Query) => Partial<R> | Promise<Partial<R>>
  /** Puts a loaded record in order before anything looks at it. */
  prepare?: (record: R, query: Query) => unknown
  mode: ModeRule<R>
  /** Whether the page is opened for a new record; otherwise where there is no id. */
  isNew?: (query: Query) => boolean
  /** Offers 保存 while the record is edited. */
  saves?: boolean
  /** What keeps the record from being sent, as the user is told. */
  check?: (sending: Sending<R>) => string | undefined | void
  /** Asked before a submit, in place of the warning that nothing can be changed afterwards. */
  question?: HintOptions
  /** Field that tells a submit (1) from a save (0); the records of some forms have none. */
  statusKey?: 'status' | 'state' | false
  /** Changes the copy that is sent, or returns another body. */
  body?: (copy: Record<string, unknown> & R, sending: Sending<R>) => object | void
  /** Sends the body; a reply that is an id becomes the record's. Without it nothing is ever sent. */
  send?: (body: object, sending: Sending<R>) => Promise<ResponseEnvelope>
  /** After a submit, in place of going on to the next item or back to the list. */
  done?: (goNext: boolean, sending: Sending<R>) => unknown
  /** More for the approval panel and the footer. */
  panel?: Told<PanelInputs, R>
  footer?: Told<FooterInputs, R>
  /** Forms without an approval have no panel. */
  hasPanel?: Told<boolean, R>
  /** Some records are only a text to whoever just reads them. */
  hasFooter?: Told<boolean, R>
}

export type RecordForm<R extends object> = ReturnType<typeof useRecordForm<R>>

/**
 * The life of a form over one business record: load it, find out what the user may do,
 * let the footer ask for an action, send a copy, and go on. `RecordForm` draws it.
 */
export function useRecordForm<R extends object>(options: RecordFormOptions<R>) {
  const { query, visible } = usePage()
  const host = useFormHost()

  const record = ref({}) as Ref<R>
  /** Nothing can be changed or sent before the record is in. */
  const mode = ref<Mode>('detail')
  const state = ref<'loading' | 'done' | 'error'>('loading')
  const handleQuery = reactive(newHandleQuery())
  const busy = ref(false)
  /** The drawn form, while there is one. */
  const parts = shallowRef<{ showFlow(): unknown }>()

  const told = <T>(value: Told<T, R>) => (typeof value === 'function' ? (value as (record: R, mode: Mode) => T)(record.value, mode.value) : value)

  const isNew = Boolean(options.create) && (options.isNew?.(query) ?? !query.id)

  let latest = 0
  async function load() {
    const request = ++latest
    state.value = 'loading'
    mode.value = 'detail'
    try {
      const loaded = isNew ? ((await options.create!(query)) as R) : (await options.load!(query)).data
      if (request !== latest) return
      record.value = loaded
      // On the reactive record, so that what it sets later is seen.
      await options.prepare?.(record.value, query)
      mode.value = host?.mode ?? (isNew ? 'add' : options.mode(record.value, openingOf(query)))
      state.value = 'done'
    } catch (error) {
      if (request === latest) state.value = 'error'
      throw error
    }
    await nextTick()
    parts.value?.showFlow()
  }
  void load()

  let leaving: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(leaving))
  /** Leads on from the form. Under another page it waits for the user to come back; a host does it at once. */
  const next = shallowRef<() => unknown>()
  watch(
    () => (host?.done || visible.value) && next.value,
    (goOn) => {
      if (!goOn) return
      next.value = undefined
      goOn()
    },
  )

  async function submit(status: 0 | 1, processParam?: ProcessBody) {
    if (busy.value || state.value !== 'done') return
    const sending: Sending<R> = { submits: status === 1, mode: mode.value, record: record.value, handleQuery, query }
    const problem = options.check?.(sending)
    if (problem) {
      toast(problem, { duration: 3000 })
      throw new RequestError(problem)
    }
    const choice = sending.submits ? await hintSub(options.question) : { goNext: false }
    if (!choice) return

    const copy = deepCopy(record.value) as Record<string, unknown> & R
    const { statusKey = 'status' } = options
    Object.assign(copy, statusKey && { [statusKey]: status }, processParam && { processParam })
    busy.value = true
    try {
      const { data } = await options.send!(options.body?.(copy, sending) ?? copy, sending)
      if (typeof data === 'string' || typeof data === 'number') Object.assign(record.value, { [options.idKey]: data })
    } catch (error) {
      busy.value = false
      throw error
    }
    toast(sending.submits ? '提交成功' : '保存成功', { icon: 'success', duration: 1000 })
    if (!sending.submits) {
      busy.value = false
      // The list behind shows the record.
      if (host?.saved) host.saved()
      else if (query.id && !host) back(true, false)
      return
    }
    // Busy until the page has left.
    const { done } = options
    leaving = setTimeout(() => (done ? (next.value = () => done(choice.goNext, sending)) : leave(choice.goNext)), 1000)
  }

  const leave = (goNext: boolean) => void (next.value = host?.done ?? (() => (goNext ? handleNext() : back(true))))

  return {
    options,
    record,
    mode,
    state,
    busy,
    handleQuery,
    parts,
    load,
    submit,
    leave,
    /** Whether rows can be edited, as in "add" and "edit". */
    editable: computed(() => ['add', 'edit'].includes(mode.value)),
    title: computed(() => told(options.title)),
    formCode: computed(() => told(options.formCode)),
    businessId: computed(() => (options.businessId ? told(options.businessId) : (record.value[options.idKey] as string | undefined))),
    panel: computed(() => told(options.panel ?? {})),
    footer: computed(() => told(options.footer ?? {})),
    hasPanel: computed(() => told(options.hasPanel ?? true)),
    hasFooter: computed(() => told(options.hasFooter ?? true)),
  }
}
