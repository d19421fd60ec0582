import { computed, nextTick, reactive, ref, shallowRef, toRaw, type Ref } from 'vue'
import type { FlowRecord, FooterInputs, HandleQuery, PanelInputs } from '@/approval/types'
import { named } from '@/approval/core/people'
import { onReturn } from '@/common/present'
import { hasUserId } from '@/common/records'
import { newHandleQuery } from '@/approval/panel'
import { isEditable } from './context'
import { useFormHost } from './host'
import { useKeptWork } from './keepWork'
import { usePage } from '@/platform/pages'
import { toast } from '@/platform/ui'
import { pendingItems } from '@/store/modal'
import { useLeaving } from './leaving'
import { isDraft as hasDraftPhase, openingOf, type Mode, type UserIds } from './modes'
import { useReading, type ReadingOptions } from './reading'
import { useRereading, type RereadingOptions } from './rereading'
import { useSending, type SendingOptions } from './sending'
import { settingOf, type Setting } from './setting'
import { useTurns } from './turns'

/** Fields that records under approval have; which of them a form needs is up to it. */
export interface FlowFields {
  flowStatus?: string
  createById?: string
  taskHandledById?: string
  processInstanceId?: string
  processParam?: FlowRecord['processParam']
  processMessagesList?: FlowRecord['processMessagesList']
}

/** What a form takes for a record's flow. */
export type Flow = Omit<FlowFields, 'createById' | 'taskHandledById'> & { createById?: UserIds; taskHandledById?: UserIds }

/** Inputs of panel and footer that the form sets by itself, or that its rows say. */
type Set = 'query' | 'type' | 'businessId' | 'formCode' | 'isSave' | 'isSubmit' | 'formDom' | 'rules' | 'checkFormRules' | 'loading' | 'loadingText'
type FormSetting<T, R> = Setting<T, [record: R, mode: Mode]>
type Settings<Inputs> = Omit<Inputs, Set> & { [K in Set]?: never }

interface FlowOptions<R extends object> {
  /** The flow code. */
  formCode: FormSetting<string | undefined, R>
  /** What the flow knows the record by, when that isn't its own id. */
  businessId?: FormSetting<string | undefined, R>
  /** Where the flow's fields are, when the record itself doesn't have them under their usual names: panel, footer, rows and `modeBy` look there. */
  flowOf?: (record: R) => Flow
  /** Whether the record is still with its initiator, where its flow doesn't say so: many are submitted without one. */
  isDraft?: (record: R) => boolean
  /** More for the approval panel; forms without an approval have none. */
  panel?: FormSetting<Settings<PanelInputs> | false, R>
  /** More for the footer; some records are only a text to whoever just reads them. */
  footer?: FormSetting<Settings<FooterInputs> | false, R>
  /** Offers 保存: while the record is edited, or where the form says. */
  saves?: FormSetting<boolean, R>
  /** Offers 提交: unless the record is only read, or where the form says. */
  submits?: FormSetting<boolean, R>
}

export interface RecordFormOptions<R extends object> extends ReadingOptions<R>, RereadingOptions<R>, FlowOptions<R>, SendingOptions<R> {
  /** `pending` while the item waits for the user: who only looks something up reads another title in some forms. */
  title: string | ((record: R, mode: Mode, pending: boolean) => string)
}

export type RecordForm<R extends object> = ReturnType<typeof useRecordForm<R>>

/** What `RecordForm` draws, as far as the form's life needs it. */
interface DrawnForm {
  /** Shows the record's flow; `then` runs when it is there. */
  showFlow(then: () => unknown, isRefresh?: boolean): unknown
  /** Checks the rows, for forms whose drafts must be complete too. */
  validate(): Promise<unknown>
}

/**
 * The life of a form over one business record: read it, find out what the user may do, let the footer ask for an action,
 * send a copy, and go on. `RecordForm` draws it. Each concern is a function of its own (reading, sending, leaving, what is kept);
 * a page that differs in one puts its own piece in place of what it finds here: `{ ...form, submit }`.
 */
export function useRecordForm<R extends object>(options: RecordFormOptions<R>) {
  const { idKey } = options
  const { entry, query, visible } = usePage()
  const { pending } = openingOf(query)
  const host = useFormHost()
  const handleQuery = reactive(newHandleQuery())
  const drawn = shallowRef<DrawnForm>()
  /** Makes new records. */
  const isNew = Boolean(options.create) && (options.isNew?.(query) ?? !query.id)

  const savesIn = (record: R, mode: Mode) => (options.saves === true ? isEditable(mode) : settingOf(options.saves ?? false, record, mode))
  const submitsIn = (record: R, mode: Mode) => settingOf(options.submits ?? mode !== 'detail', record, mode)
  /** Whether nothing of the record can be sent in this mode. */
  const isRead = (record: R, mode: Mode) => mode === 'detail' && !savesIn(record, mode) && !submitsIn(record, mode)

  const flowOf = (record: R) => (options.flowOf ? options.flowOf(record) : (record as Flow))

  const isDraft = (record: R) => (options.isDraft ? options.isDraft(record) : hasDraftPhase(flowOf(record)))
  const stepIn = (record: R) => (isDraft(record) ? '' : stepOf(flowOf(record)))
  const record = ref({}) as Ref<R>
  /** Comment and people that came back, until their panel is there. */
  let broughtBack: Chosen | undefined
  const kept = useKeptWork<R>({
    idKey,
    isNew,
    stepOf: stepIn,
    told: options.told,
    fields: () => ({ ...toRaw(record.value), handleQuery: broughtBack ?? chosenIn(handleQuery) }),
    fill({ handleQuery, ...fields }) {
      options.join?.(fields as R, record.value)
      Object.assign(record.value, fields)
      broughtBack = handleQuery as Chosen | undefined
    },
    // A start page may also begin with the one record that a project has.
    waitsAtSite: options.create ? isNew && Boolean(options.ofProject) : Boolean(host),
    sharedBy: options.shared && (() => options.shared!.by(record.value)),
  })
  const reading = useReading<R>(record, kept, { isNew, isRead, flowOf }, options)
  const { mode, state } = reading
  const leaving = useLeaving()
  const { leave, leaveBy, tellStored, tellOutdated } = leaving
  if (host) {
    const { hasWork, forget, yieldTo } = kept
    host.form = { id: () => record.value[idKey], hasWork, forget, yieldTo }
  }

  /** Takes a record, and shows its flow. */
  async function take(answer: Promise<R | undefined> | R | undefined, stays?: Mode) {
    const former = state.value === 'done' ? { step: stepIn(record.value), ...chosenIn(handleQuery) } : undefined
    await reading.take(answer, stays)
    if (state.value !== 'done') return
    // The comment and the people chosen for the flow stay, until the record goes on to another step.
    const chosen = stays || former?.step === stepIn(record.value) ? former : undefined
    // A colleague was quicker, or the user himself at a PC: the item would stand among those that wait for him.
    // What a list of records opens in the same way has no item.
    const isItem = pending && pendingItems.get(entry)?.row.handleId
    if (isItem && mode.value === 'detail' && !hasUserId(flowOf(record.value).taskHandledById)) {
      tellOutdated()
      // What was sent back to him waits at a PC, and says so.
      if (!stays && !isDraft(record.value)) toast('该待办已处理或已撤回', { waits: true })
    }
    await nextTick()
    const projectNow = () => Reflect.get(record.value, (panel.value && panel.value.engineeringProp) || 'engineeringId') as unknown
    const project = projectNow()
    drawn.value?.showFlow(() => {
      giveBack(handleQuery, broughtBack ?? chosen, projectNow() === project)
      if (!broughtBack) kept.propose('handleQuery')
      broughtBack = undefined
    }, !stays)
  }
  const turns = useTurns()
  const { busy, covered, inTurn } = turns
  async function load() {
    await inTurn(() => {
      state.value = 'loading'
      mode.value = 'detail'
      return take(reading.ask())
    })
  }
  void load()

  const rereading = useRereading<R>({ ...reading, take }, kept, turns, { shared: options.shared, isDraft })
  const { submit, saveDraft } = useSending<R>({ ...reading, take }, kept, turns, rereading, leaving, handleQuery, options)

  // A colleague may have gone on with it, or its user at a PC, and what was opened in the evening proposes yesterday's date.
  onReturn(rereading.renew, visible)

  const settled = <T>(setting: FormSetting<T, R>) => settingOf(setting, record.value, mode.value)
  /** Whether rows can be edited, as in "add" and "edit". */
  const editable = computed(() => isEditable(mode.value))
  const formCode = computed(() => settled(options.formCode))
  const panel = computed(() => settled(options.panel ?? {}))
  const footer = computed(() => (options.send ? settled(options.footer ?? {}) : false))
  const saves = computed(() => savesIn(record.value, mode.value))
  const submits = computed(() => submitsIn(record.value, mode.value) && (!panel.value || editable.value || Boolean(formCode.value)))

  return {
    record,
    mode,
    state,
    handleQuery,
    drawn,
    load,
    /** Goes on after a page has sent its record in another way, and has the list below reload. */
    leave(goNext: boolean) {
      tellStored()
      leave(goNext)
    },
    withdrawn(goNext: boolean) {
      busy.value = 'sent'
      tellStored()
      leaveBy(() => leave(goNext))
    },
    busy,
    covered,
    submit,
    saveDraft,
    refresh: rereading.refresh,
    /** Runs a step of the page's own, such as one that enters what it has asked the server: a submit goes out after it. */
    inTurn,
    /** What the user reads above the form that was found again. */
    notice: kept.notice,
    /** There is kept work that isn't in the form, such as while its record can't be read. */
    isAside: kept.isAside,
    /** The projects for which he has begun another one. */
    elsewhere: kept.own.elsewhere,
    /**
     * For a page whose record another page sends, when no answer came there: if the user
     * doesn't find it in the list, the form comes back as it was.
     */
    noteUnanswered: kept.noteUnanswered,
    /** For what a page fills in late by itself. */
    propose: kept.propose,
    fillIn: kept.fillIn,
    hasTyped: kept.hasTyped,
    /** For a page that hands its record on as it leaves: there is nothing left to keep of it. */
    forget: kept.forget,
    editable,
    title: computed(() => (typeof options.title === 'function' ? options.title(record.value, mode.value, pending) : options.title)),
    formCode,
    businessId: computed(() => (options.businessId ? settled(options.businessId) : (record.value[idKey] as string | undefined))),
    flowRecord: computed(() => flowOf(record.value) as FlowRecord),
    panel,
    footer,
    saves,
    submits,
  }
}

/** How far a record has come. A draft has no step, whether it was sent back or never sent. */
const stepOf = ({ flowStatus, processParam }: Flow) => [flowStatus, processParam?.taskId].filter(Boolean).join(' ') || 'sent'

/** What the user has filled in for the flow: the comment, and the people named. */
const chosenIn = ({ opinion = '', auditResult, files, tableData }: HandleQuery) => ({
  // What the approval sheet proposes by itself is nobody's work.
  opinion: opinion === auditResult ? '' : opinion,
  files,
  people: tableData.filter(({ isSelect, userId }) => isSelect && userId).map(({ id, users }) => ({ id, users })),
})

type Chosen = ReturnType<typeof chosenIn>

/** While the flow was loading the user may have changed the project: another one has approvers of its own. */
function giveBack(state: HandleQuery, work: Chosen | undefined, isSameProject: boolean) {
  if (!work) return
  Object.assign(state, { opinion: work.opinion, files: work.files })
  if (!isSameProject) return
  for (const row of state.tableData) {
    const chosen = work.people.find(({ id }) => id === row.id)
    if (chosen && row.isSelect) Object.assign(row, named(chosen.users))
  }
}
