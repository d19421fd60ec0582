import { computed, getCurrentScope, nextTick, onScopeDispose, ref, shallowRef, watch } from 'vue'
import type { FileRecord } from '@/store'
import { asFixed } from './core/people'
import { returnTargets } from './core/returns'
import { rowView } from './core/rowView'
import { isDetail } from './core/values'
import { appPorts, type Ports } from './ports'
import { processReader, type Process } from './processReader'
import type { GetFlowParams, HandleQuery, OperatedFlowEntry, OperationPerm, PanelInputs, Person } from './types'
import { useSteps } from './useSteps'
import { onRenewWay, useWay, type WayEvents } from './useWay'

export interface PanelEvents extends Pick<WayEvents, 'conditionChange'> {
  /** The steps that the server knows. */
  flowList?(steps: OperatedFlowEntry[]): void
}

export const newHandleQuery = (): HandleQuery => ({ tableData: [], showFlowList: [], returnNodeList: [], formItemData: {}, loading: false })

function reset(state: HandleQuery) {
  for (const field of Object.keys(state)) Reflect.deleteProperty(state, field)
  Object.assign(state, newHandleQuery())
}

const givenFlags = ['cancelVisible', 'revokeVisible', 'urgeProcessVisible', 'urgeProcessDisabled'] as const

/** Whether a handler may refuse depends on the record as well. */
const withRefusal = (permissions: OperationPerm, refuseVisible?: boolean): OperationPerm => ({
  ...permissions,
  refuse: { ...permissions.refuse, show: permissions.refuse?.show && refuseVisible },
})

/**
 * Shows how a form's record goes through its flow, and lets the user name the people that it needs there.
 * The form owns `state`, a reactive object that is changed in place; `inputs` are the panel's props.
 */
export function useApprovalPanel(state: HandleQuery, inputs: PanelInputs, events: PanelEvents = {}, ports: Ports = appPorts) {
  const scope = getCurrentScope()!
  reset(state)
  onScopeDispose(() => reset(state))

  const visible = ref(false)
  /** The flow, or what the user may do in it, could not be read: calls for another try. */
  const retry = shallowRef<() => unknown>()
  const reader = processReader(inputs, ports)
  const steps = useSteps(state, inputs, ports, events.flowList)
  const way = useWay(state, inputs, ports, { conditionChange: events.conditionChange, outdated: () => void getFlow() })

  /** What makes the form's record another one. */
  const sourceNow = (businessId = inputs.businessId || null) => {
    const { processInstanceId, processParam } = inputs.query ?? {}
    return JSON.stringify([inputs.formCode, businessId, processInstanceId, processParam?.nodeId])
  }
  let source = ''
  /** Whether it has become another one. A draft that now has its id hasn't: the people named for it stay. */
  const isAnother = () => visible.value && source !== sourceNow() && source !== sourceNow(null)
  // A form that calls `getFlow` itself when it gets another record comes first.
  watch(
    () => sourceNow(),
    () => setTimeout(() => scope.active && isAnother() && void getFlow()),
  )
  let loads = 0
  let latest: Promise<unknown> | undefined

  /**
   * Loads the flow or, when it is here already, only chooses the way anew. Forms call it once their record is in.
   * Whoever waits for a call that was overtaken gets what the latest one brings.
   */
  async function getFlow(params: GetFlowParams = {}, done?: (state: HandleQuery) => void) {
    await nextTick()
    if (!scope.active) return
    const known = way.process.value
    const formCode = params.formCode || inputs.formCode || known?.formCode
    if (!formCode) return ports.toast('缺少formCode！')
    Object.assign(state, params.handleQuery, { loading: true })
    latest = known && !asksForAnother(known, params) ? way.show(known) : load({ ...params, formCode })
    await settled()
    if (!scope.active) return
    state.loading = false
    done?.(state)
  }

  async function settled() {
    for (let awaited; awaited !== latest;) await (awaited = latest)
  }

  onRenewWay(state, async () => {
    // The change may have made the form ask for another flow.
    await nextTick()
    await (way.isOutdated() || isAnother() ? getFlow() : settled())
  })

  const asksForAnother = (known: Process, params: GetFlowParams) =>
    params.isRefresh ||
    source !== sourceNow() ||
    (['formCode', 'instanceId', 'nodeId'] as const).some((key) => params[key] !== undefined && params[key] !== known[key])

  async function load(params: GetFlowParams & { formCode: string }) {
    const request = ++loads
    const isCurrent = () => request === loads && scope.active
    const { processInstanceId, processParam, processMessagesList } = inputs.query ?? {}
    retry.value = undefined
    const { formCode } = params
    const instanceId = params.instanceId || processInstanceId || ''
    const nodeId = params.nodeId || processParam?.nodeId
    const businessId = params.businessId || inputs.businessId
    source = sourceNow()
    way.process.value = undefined
    visible.value = true
    // Until the flow is known, a submit would go past it.
    state.hiddenSubmit = true
    for (const flag of givenFlags) if (processParam?.[flag]) state[flag] = true

    const taken = steps.load({ ...params, businessId })
    const linked = processMessagesList ?? []
    const current = linked.find((each) => each.instanceId === instanceId)
    // What came out of a record has a flow of its own, in which the record is then: its form still names the first.
    const code = (linked.some((each) => each.formCode === formCode) && current?.formCode) || formCode
    const finished = linked.filter((each) => each !== current && each.formCode !== code && each.flowStatus === 'over')
    const processes = await reader.readAll([...finished, { formCode: code, instanceId, nodeId }], taken, params.noInstanceIdCreateByIdShow)
    await taken
    if (!isCurrent()) return

    const own = processes.pop()
    Object.assign(state, {
      formCode,
      businessId,
      instanceId,
      nodeId,
      taskId: processParam?.taskId,
      processTabName: inputs.processTabName || '流程信息',
      flowData: own?.definition,
      tableData: [...asFixed(processes.flatMap((linked) => linked?.rows ?? [])), ...(own?.rows ?? [])],
      returnNodeList: own && nodeId ? targets(own, nodeId, params) : [],
      operationPerm: own?.permissions ? withRefusal(own.permissions, processParam?.refuseVisible) : undefined,
      // Without the node's actions a handler would be left with a plain submit, which counts as agreeing.
      hiddenSubmit: !own?.definition.processDefId || own.permissions === null,
    } satisfies Partial<HandleQuery>)
    if (!own || own.permissions === null) retry.value = () => getFlow({ ...params, isRefresh: true })
    if (!own) return ports.toast('获取流程信息失败，请联系管理员处理！')
    if (!own.definition.processDefId) ports.toast('流程未发布，发布后才能提交！')
    await way.show(own)
  }

  /**
   * Takes the picker's answer. A load that is under way replaces the rows, and then the form gives back whom it knew before.
   * So it is written once more after that: not after another load, nor for another project, which has approvers of its own.
   */
  async function choose(id: string, people: Person[]) {
    const [load, place] = [latest, String(way.place())]
    way.choose(id, people)
    await settled()
    if (load === latest && place === String(way.place())) way.choose(id, people)
  }

  function targets({ rows, formCode }: Process, nodeId: string, params: GetFlowParams) {
    const ownSteps = state.showFlowList.filter(({ tableName }) => tableName === formCode)
    const { targets, errors } = returnTargets(rows, ownSteps, nodeId, {
      ignore: params.recallNodesIgnore ?? inputs.recallNodesIgnore,
      ranges: params.recallNodesIdRange ?? inputs.recallNodesIdRange,
    })
    errors.forEach((error) => ports.toast(error))
    return targets
  }

  const rows = computed(() => {
    const { auditStatus, flowData } = state
    const context = { detail: isDetail(inputs), anonymous: Boolean(inputs.rootAnonymity), auditStatus, formItems: flowData?.formItems, record: inputs.query }
    return state.tableData.map((row) => rowView(row, context))
  })

  const retired = (name: string, advice: string) => () => ports.toast(`已无${name}方法，${advice}！！！`)
  return {
    visible,
    retry,
    /** What to draw, in order. */
    rows,
    pickerFor: way.pickerFor,
    choose,
    // Forms call these by name.
    getFlow,
    getFileList: (files: FileRecord[]) => void (state.files = files),
    getFlowNodeOnAdd: retired('getFlowNodeOnAdd', '请更换为getFlow方法'),
    getFlowCurr: retired('getFlowCurr', '请更换为getFlow方法'),
    subFlowCurr: retired('subFlowCurr', '请更改'),
  }
}
