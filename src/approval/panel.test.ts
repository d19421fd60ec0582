/*
 * Runs the approval panel against fake ports and a fake clock. `open` wraps a record in reactive
 * props, runs `useApprovalPanel` in an effect scope of its own and hands back the state that the
 * panel changes in place, together with the recorded calls and toasts. A test then loads the flow
 * with `getFlow`, edits the props as a form would, moves the clock where a delay matters, and
 * compares the state, the node ids in order and the requests made. Replies made with `later` stay
 * open until the test answers them, which fixes the order in which overlapping loads end. Two
 * tests put the footer on the same state and ports to follow a choice into the submit.
 */
import { effectScope, reactive, watch } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakePorts, later } from '../../tests/fakePorts'
import { useApprovalFooter } from './footer'
import { newHandleQuery, useApprovalPanel, type PanelEvents } from './panel'
import type { FlowApi } from './ports'
import type { FlowDefinition, FlowNode, FlowRecord, PanelInputs } from './types'

// `panel.ts` takes `appPorts` from this module as the default of its last parameter. With the
// module emptied, every panel here has to be given its ports explicitly, as `open` does.
vi.mock('./ports', () => ({}))
// Timers stand still until a test advances them, while promises go on settling. So `await
// panel.getFlow()` needs no help, but the half-second delay and the `setTimeout` of the panel's
// source watcher do.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * The name equals the id, so an error message that names a node can be compared with the ids
 * directly. `children` is the node that follows this one.
 */
const approval = (id: string, props: FlowNode['props'] = {}, children?: FlowNode): FlowNode => ({ id, type: 'APPROVAL', name: id, props, children })
/**
 * A node with these props gets a row in which the user names the person. The job code comes back
 * in the parameters of `pickerFor`.
 */
const chosen: FlowNode['props'] = { assignedType: 'ASSIGN_LEADER', assignedDept: [{ id: 'p', jobCode: 'c' }] }

/** More than three days off need the director; the boss is chosen in any case. */
const leave: FlowDefinition = {
  formId: 'f',
  processDefId: 'd',
  formItems: [{ id: 'i', name: 'days', title: '天数', keyType: 'condition' }],
  process: {
    id: 'root',
    type: 'ROOT',
    name: '发起',
    children: {
      id: 'fork',
      type: 'CONDITIONS',
      name: '',
      branchs: [
        {
          id: 'long',
          type: 'CONDITION',
          name: '',
          props: { groupsType: 'AND', groups: [{ groupType: 'AND', conditions: [{ id: 'i', valueType: 'Number', compare: '>', value: [3] }] }] },
          children: approval('director'),
        },
      ],
      children: approval('boss', chosen),
    },
  },
}

/**
 * Opens a panel on `record`, by default for form `leave` with business id `b` and the flow above.
 * `answers` replaces single replies of the fake API; whatever is left over goes into the panel's
 * props.
 */
function open(record: FlowRecord, { answers, events, ...inputs }: PanelInputs & { answers?: Partial<FlowApi>; events?: PanelEvents } = {}) {
  const fakes = fakePorts({ definition: async () => leave, ...answers })
  const state = reactive(newHandleQuery())
  // `inputs` is spread last, so a key that is present with the value undefined also replaces the
  // default; the test of a first business id needs that. The proxy is deep and writes through to
  // the object passed in, which is why tests that change the record pass a copy of `handled`.
  const props = reactive<PanelInputs>({ formCode: 'leave', businessId: 'b', query: record, ...inputs })
  // The panel asks for the current scope and registers its clean-up there, so it can't be set up
  // outside one. Stopping the scope is what closing the panel amounts to.
  const scope = effectScope()
  const panel = scope.run(() => useApprovalPanel(state, props, events, fakes.ports))!
  const way = () => state.tableData.map(({ id }) => id).join(' ')
  return { ...fakes, state, props, panel, way, close: () => scope.stop() }
}
/** A record that the user handles at the boss's node. */
const handled = { processInstanceId: 'p', processParam: { nodeId: 'boss', taskId: 't', cancelVisible: true }, createById: 'u1', days: 5 }

test('a handled record: what is asked, and what comes of it', async () => {
  // The server allows refusing, yet the record has no `refuseVisible`. The panel joins the two
  // with `&&`, so `true && undefined` leaves `refuse.show` undefined in the last assertion.
  const all = { agree: { show: true }, refuse: { show: true } }
  const { panel, state, calls, ports, way } = open(
    {
      ...handled,
      processMessagesList: [
        { formCode: 'plan', businessId: 'x', instanceId: 'q', flowStatus: 'over' },
        { formCode: 'leave', businessId: 'b', instanceId: 'p' },
      ],
    },
    {
      type: 'handle',
      answers: {
        permissions: async () => all,
        operated: async ({ formCode }) => [{ tableName: formCode, taskKey: 'root', handleBy: `${formCode}的发起人` }],
        definition: async (formCode) => (formCode === 'plan' ? { process: approval('planned', chosen) } : leave),
        choices: async () => [{ director: [{ id: 'u2', name: '沈算清' }] }],
        holders: async () => [{ userId: 'u3', nickName: '何安平' }],
      },
    },
  )
  const loading = panel.getFlow()
  await vi.advanceTimersByTimeAsync(0)
  await loading

  // Sorted, because the requests overlap and their order is not the point. Two flows are read, so
  // definition, choices and steps are asked for twice, but permissions and candidates only once.
  expect([...calls].sort()).toEqual(['choices', 'choices', 'definition', 'definition', 'holders', 'operated', 'operated', 'permissions'])
  // The finished flow goes first and the record's own last. The panel relies on that order: it
  // takes the last process off the list as its own and puts the rows of the others in front.
  expect(ports.api.definition.mock.calls).toEqual([
    ['plan', 'q'],
    ['leave', 'p'],
  ])
  expect(way()).toBe('planned root director boss')
  // `planned` has the same props as `boss`, but rows of a finished flow are fixed, hence
  // `isSelect: false`. The director's name comes from the earlier choices, and the boss is filled
  // in because there is just one candidate.
  expect(state.tableData).toMatchObject([
    { formCode: 'plan', isSelect: false },
    { formCode: 'leave', nickName: 'leave的发起人' },
    { nickName: '沈算清' },
    { nickName: '何安平', isSelect: true },
  ])
  expect(state).toMatchObject({ formCode: 'leave', businessId: 'b', instanceId: 'p', nodeId: 'boss', taskId: 't' })
  expect(state).toMatchObject({ cancelVisible: true, hiddenSubmit: false, loading: false })
  // Only rows of the record's own flow before the current node are offered, so `planned` is
  // missing although it is drawn first.
  expect(state.returnNodeList.map(({ id }) => id)).toEqual(['root', 'director'])
  // The record does not say that refusing is possible.
  expect([state.operationPerm?.agree?.show, state.operationPerm?.refuse?.show]).toEqual([true, undefined])
})

// The form still says `leave`, but instance `further` belongs to `return`, so the panel goes on
// with the code `return`. Only then does `own` pass the filter for finished flows, which drops
// entries with the current code. Had the code stayed `leave`, `own` would have been dropped and
// the way would read `further` alone.
test('a record that is in the flow of what came out of it shows each of the two once', async () => {
  const processMessagesList = [
    { formCode: 'leave', businessId: 'b', instanceId: 'own', flowStatus: 'over' },
    { formCode: 'return', businessId: 'c', instanceId: 'further', flowStatus: 'over' },
  ]
  // Names the single node after the instance asked for, so the way tells which instances were
  // read.
  const definition = async (_: string, instanceId = '') => ({ process: approval(instanceId) })
  const { panel, way } = open({ processInstanceId: 'further', processMessagesList }, { type: 'detail', answers: { definition } })
  await panel.getFlow()
  expect(way()).toBe('own further')
})

const allowed = { agree: { show: true } }
test.each<[keyof FlowApi, unknown]>([
  ['operated', [{ tableName: 'leave', taskKey: 'root', handleBy: '林工' }]],
  ['definition', leave],
  ['permissions', allowed],
  ['choices', []],
])('a handled record asks for everything at once, and can be sent when the last answer is in: %s', async (late, answer) => {
  const slow = later()
  // The late request stands last in `answers`, so in the permissions case it replaces the quick
  // reply before it.
  const { panel, state, calls, way } = open({ ...handled }, { type: 'handle', answers: { permissions: async () => allowed, [late]: () => slow.promise } })
  const loading = panel.getFlow()
  await vi.advanceTimersByTimeAsync(0)
  // One reply is still open, and all four requests are out nevertheless: none of them waits for
  // another's answer. Candidates are not asked for yet, because that happens once the way is
  // shown.
  expect([...calls].sort()).toEqual(['choices', 'definition', 'operated', 'permissions'])
  expect([state.hiddenSubmit, state.operationPerm, way()]).toEqual([true, undefined, ''])
  slow.answer(answer)
  await loading
  expect([state.hiddenSubmit, state.operationPerm?.agree, way()]).toEqual([false, { show: true }, 'root director boss'])
})

test('a new record starts with the user', async () => {
  const { panel, state, calls, way } = open({ days: 1 })
  await panel.getFlow({ handleQuery: { ownField: 7 } })
  expect(calls).toEqual(['operated', 'definition', 'holders'])
  expect(way()).toBe('root boss')
  // Array lengths are compared too, so the empty object demands a second row without saying
  // anything about it. `ownField` shows that `handleQuery` is copied into the state and survives
  // the load.
  expect(state).toMatchObject({ ownField: 7, operationPerm: undefined, tableData: [{ nickName: '周明远' }, {}] })
})

test('half a second after changes that matter, the way is chosen anew, once', async () => {
  const { panel, props, calls, way } = open({ days: 1, remark: '' })
  await panel.getFlow()
  // Emptied in place, since the fakes go on pushing into this same array.
  calls.length = 0

  props.query!.remark = '家中有事'
  await vi.advanceTimersByTimeAsync(1000)
  expect(calls).toEqual([])

  props.query!.days = 4
  await vi.advanceTimersByTimeAsync(300)
  props.query!.days = 5
  // This is 499 ms after the first change and 199 ms after the second. One more millisecond brings
  // the new way, so the half second counts from the first change and a later one does not restart
  // it. The longer wait below shows that the second change causes no renewal of its own.
  await vi.advanceTimersByTimeAsync(199)
  expect([way(), calls]).toEqual(['root boss', []])
  await vi.advanceTimersByTimeAsync(1)
  expect(way()).toBe('root director boss')
  await vi.advanceTimersByTimeAsync(2000)
  expect(calls).toEqual(['holders'])
})

test('the number typed last decides about the way before the record goes out', async () => {
  // `leave` is shared by the tests, so it is copied before a node of it is changed.
  const definition = structuredClone(leave)
  definition.process!.children!.branchs![0]!.children!.props = chosen
  const holders = async () => [{ userId: 'b', nickName: '乙' }]
  const { panel, props, state, ports, toasts } = open({ days: 1 }, { answers: { definition: async () => definition, holders } })
  const submit = vi.fn()
  // The footer gets the very same reactive record and state as the panel. Without that, a number
  // changed during `press` would not reach the way that the footer submits.
  const footer = effectScope().run(() => useApprovalFooter(state, reactive({ query: props.query, isSubmit: true }), { submit }, ports))!
  await panel.getFlow()
  const nodes = () => Object.keys(submit.mock.lastCall?.[1].processStartParams.processUsers)

  // An iPhone leaves the field focused when a button is tapped.
  ports.endTyping.mockImplementationOnce(() => void (props.query!.days = 2))
  // The field gives up its last number while `press` is already running. The clock is never
  // advanced in this test, so the footer can't be relying on the half-second delay: the way has to
  // be renewed at once. With 2 days it stays `root boss`; with 9 below it gains the director, for
  // whom two candidates are left and nobody is named.
  await footer.press(footer.view.value.bar[0]!)
  expect(nodes()).toEqual(['boss'])

  ports.api.holders.mockResolvedValue([
    { userId: 'b', nickName: '乙' },
    { userId: 'c', nickName: '丙' },
  ])
  ports.endTyping.mockImplementationOnce(() => void (props.query!.days = 9))
  await expect(footer.press(footer.view.value.bar[0]!)).rejects.toThrow('流程信息-director人员不能为空')
  expect([submit.mock.calls.length, toasts.length]).toEqual([1, 1])
})

test('an action that leads to somebody who has to be named stays chosen until he is', async () => {
  const definition = structuredClone(leave)
  definition.process!.children!.branchs![0]!.children!.props = chosen
  // Without these props the boss needs no naming, so the director alone can hold up the submit.
  delete definition.process!.children!.children!.props
  const holders = async () => ['b', 'c'].map((userId) => ({ userId, nickName: userId }))
  const { panel, props, state, ports } = open({ ...handled, days: 1 }, { type: 'handle', answers: { definition: async () => definition, holders } })
  const submit = vi.fn()
  const footer = effectScope().run(() => useApprovalFooter(state, reactive({ query: props.query, type: 'handle' }), { submit }, ports))!
  await panel.getFlow()
  // Plays a form whose record depends on the chosen action: reporting makes it 9 days and brings
  // in the director, anything else 1 day. The synchronous flush changes the record before the code
  // after the write to `auditStatus` runs.
  watch(
    () => state.auditStatus,
    (action) => (props.query!.days = action === '6' ? 9 : 1),
    { flush: 'sync' },
  )
  const press = (key: 'report' | 'agree') => footer.press({ key, label: '', disabled: false })

  await press('report')
  await expect(footer.confirm()).rejects.toThrow('流程信息-director人员不能为空')
  // The sheet closes so that the user can get at the panel, but the action stays `6`. Going back
  // to another action would set the days to 1 and take away the very row in which the director has
  // to be named.
  expect([footer.sheet.open, state.auditStatus, panel.rows.value.find(({ id }) => id === 'director')?.choosable]).toEqual([false, '6', true])

  // Who thinks better of it isn't asked for the director.
  await press('agree')
  expect([footer.sheet.open, state.auditStatus]).toEqual([true, '1'])
  footer.closeSheet()

  await press('report')
  await expect(footer.confirm()).rejects.toThrow()
  panel.choose('director', [{ userId: 'b', nickName: 'b' }])
  await press('report')
  await footer.confirm()
  expect(submit.mock.lastCall?.[1]).toMatchObject({ auditStatus: '6', processHandlerParams: { processUsers: { director: [{ id: 'b' }] } } })
})

test.each([
  ['a new record', {}, true],
  ['one that a later node handles', handled, false],
])('who has to be named at the start is named in %s: %#', async (_name, record, isAsked) => {
  // The witness is named at the root. A new record is there, so its row can be chosen; `handled`
  // is at the boss's node, where it can't.
  const process = approval('witness', { assignedType: 'OTHER_SELECT', assignedNode: ['root'] })
  const { panel } = open(record, { type: 'handle', answers: { definition: async () => ({ process }) } })
  await panel.getFlow()
  expect(panel.rows.value.map(({ choosable }) => choosable)).toEqual([isAsked])
})

// The panel compares form code, business id, instance and node with those of the last load. Going
// from `b` to `b2` makes another record. Going from no business id to `b` is a draft being saved:
// the source without an id still matches, so nothing is loaded and the people named stay.
test.each<[string, string | undefined, (inputs: PanelInputs) => void, number]>([
  ['another instance', 'b', ({ query }) => (query!.processInstanceId = undefined), 1],
  ['another business id', 'b', (inputs) => (inputs.businessId = 'b2'), 1],
  ['its first business id', undefined, (inputs) => (inputs.businessId = 'b'), 0],
])('a record with %s loads its flow anew by itself: %#', async (_name, businessId, change, loads) => {
  const { panel, props, calls } = open({ ...handled }, { businessId })
  await panel.getFlow()
  calls.length = 0
  change(props)
  await vi.advanceTimersByTimeAsync(10)
  expect(calls.filter((call) => call === 'definition')).toHaveLength(loads)
})

test('the form is busy while the way is chosen anew, and overtaken candidates are dropped', async () => {
  const { panel, props, state, ports } = open({ days: 1, engineeringId: 'e1' })
  await panel.getFlow()
  const [first, second] = [later<[]>(), later<[]>()]
  ports.api.holders.mockReturnValueOnce(first.promise).mockReturnValueOnce(second.promise)
  props.query!.engineeringId = 'e2'
  await vi.advanceTimersByTimeAsync(500)
  props.query!.engineeringId = 'e3'
  await vi.advanceTimersByTimeAsync(500)
  second.answer([{ userId: 'b', nickName: '乙' }] as never)
  await vi.advanceTimersByTimeAsync(0)
  // The first request is still open here. Only the latest one keeps the form busy, and the answer
  // that comes in afterwards must not replace its candidate.
  expect(state.loading).toBe(false)
  first.answer([{ userId: 'a', nickName: '甲' }] as never)
  await vi.advanceTimersByTimeAsync(0)
  expect(state.tableData.at(-1)).toMatchObject({ nickName: '乙' })
})

test('a reply that a newer load has overtaken is dropped; both callers hear of the newer', async () => {
  const slow = later<FlowDefinition>()
  const { panel, state, ports } = open({})
  ports.api.definition.mockReturnValueOnce(slow.promise)
  const heard: unknown[] = []
  const old = panel.getFlow({ instanceId: 'old' }, ({ instanceId }) => heard.push(instanceId))
  // `getFlow` waits for `nextTick` before it touches the state, so the flags are set only after
  // the pending promises have run.
  await vi.advanceTimersByTimeAsync(0)
  expect([state.loading, state.hiddenSubmit]).toEqual([true, true])
  await panel.getFlow({ instanceId: 'new' }, ({ instanceId }) => heard.push(instanceId))
  slow.answer({ process: approval('late') })
  await old
  // The first call wakes when its own reply arrives, sees that a newer load has taken its place
  // and waits for that one before calling back. Its late definition is thrown away, because its
  // request number is no longer the current one.
  expect(heard).toEqual(['new', 'new'])
  expect(state).toMatchObject({ instanceId: 'new', loading: false, hiddenSubmit: false })
})

test.each<[string, (inputs: PanelInputs) => void, object, boolean]>([
  ['nothing new', () => {}, {}, false],
  ['the same instance', () => {}, { instanceId: 'p', nodeId: 'boss', formCode: 'leave' }, false],
  ['another instance', () => {}, { instanceId: 'p2' }, true],
  ['a refresh', () => {}, { isRefresh: true }, true],
  ['another record', (inputs) => (inputs.query = { ...handled, processInstanceId: 'p2' }), {}, true],
  ['a record that has been saved', (inputs) => (inputs.businessId = 'b2'), {}, true],
])('with %s, a second call loads again: %#', async (_name, change, params, loads) => {
  const { panel, props, calls } = open({ ...handled })
  await panel.getFlow()
  calls.length = 0
  // The clock is not advanced after this, so the panel's own watcher can't start a load. One that
  // is counted comes from the explicit call below.
  change(props)
  await panel.getFlow(params)
  expect(calls.includes('definition')).toBe(loads)
})

const failure = async () => {
  throw new Error('offline')
}
const unpublished = async () => ({ ...leave, processDefId: '' })
// Definition and earlier choices are needed to build the way, so losing either leaves no rows, a
// message and another try. Without permissions the way is drawn but submitting stays hidden, as a
// plain submit would count as agreeing. Steps and candidates may fail without holding up the
// record. For an unpublished flow another try is not offered.
test.each<[string, Partial<FlowApi>, object, string[]]>([
  ['no definition', { definition: failure }, { canRetry: true, hiddenSubmit: true, way: '' }, ['获取流程信息失败，请联系管理员处理！']],
  ['an empty definition', { definition: async () => ({}) }, { canRetry: true, hiddenSubmit: true, way: '' }, ['获取流程信息失败，请联系管理员处理！']],
  ['no earlier choices', { choices: failure }, { canRetry: true, hiddenSubmit: true, way: '' }, ['获取流程信息失败，请联系管理员处理！']],
  ['no permissions', { permissions: failure }, { canRetry: true, hiddenSubmit: true, way: 'root director boss' }, []],
  ['no steps and no candidates', { operated: failure, holders: failure }, { canRetry: false, hiddenSubmit: false, way: 'root director boss' }, []],
  ['an unpublished flow', { definition: unpublished }, { canRetry: false, hiddenSubmit: true, way: 'root director boss' }, ['流程未发布，发布后才能提交！']],
])('with %s', async (_name, answers, expected, messages) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { panel, state, toasts, way } = open({ ...handled }, { type: 'handle', answers })
  await panel.getFlow()
  expect({ canRetry: Boolean(panel.retry.value), hiddenSubmit: state.hiddenSubmit, way: way() }).toEqual(expected)
  expect(state).toMatchObject({ loading: false, formCode: 'leave' })
  expect(toasts).toEqual(messages)
})

test('a flow that could not be read is read at another try, and the record can be sent', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const definition = vi.fn(async () => leave).mockImplementationOnce(failure)
  const { panel, state } = open({ ...handled }, { type: 'handle', answers: { definition } })
  await panel.getFlow({ recallNodesIgnore: [] })
  // The retry repeats the call with the parameters of the failed one. Each load clears `retry` at
  // its start, so it is undefined again after a success.
  await panel.retry.value!()
  expect([panel.retry.value, state.hiddenSubmit, state.returnNodeList.length > 0]).toEqual([undefined, false, true])
})

test.each([
  ['stays when that ends', 'e1', 'a'],
  ['goes when the project has changed', 'e2', 'former'],
])('who is named while the flow is loaded again %s', async (_name, engineeringId, expected) => {
  const holders = async () => ['a', 'b'].map((userId) => ({ userId, nickName: userId }))
  const { panel, props, state, ports } = open({ days: 1, engineeringId: 'e1' }, { answers: { holders } })
  await panel.getFlow()
  const slow = later<FlowDefinition>()
  ports.api.definition.mockReturnValueOnce(slow.promise)
  // A form gives back whom it knew before a save.
  const loading = panel.getFlow({ isRefresh: true }, ({ tableData }) => (tableData.at(-1)!.userId = 'former'))
  await vi.advanceTimersByTimeAsync(0)
  // Not awaited: `choose` resolves only when the load has ended, and that waits for the answer
  // given below. It writes the choice at once and again after the load, by which time the form's
  // callback has put `former` in the new row. The second write is left out if the project has
  // changed meanwhile, so `former` remains for `e2`.
  void panel.choose('boss', [{ userId: 'a', nickName: 'a' }])
  props.query!.engineeringId = engineeringId
  slow.answer(leave)
  await loading
  await vi.advanceTimersByTimeAsync(1000)
  expect(state.tableData.at(-1)!.userId).toBe(expected)
})

test('who only looks is asked for nobody, and a change changes nothing', async () => {
  const { panel, props, calls, state } = open({ ...handled }, { type: 'detail' })
  await panel.getFlow()
  props.query!.days = 1
  await vi.advanceTimersByTimeAsync(1000)
  expect(calls).not.toContain('holders')
  expect(calls.filter((call) => call === 'definition')).toHaveLength(1)
  expect(state.tableData.some(({ isSelect }) => isSelect)).toBe(false)
})

test('conditions on the initiator ask for the initiator’s departments, not the user’s', async () => {
  const groups = [{ conditions: [{ id: '', valueType: 'User' as const, value: [{ type: 'dept', id: 'd9' }] }] }]
  const process: FlowNode = {
    id: 'fork',
    type: 'INCLUSIVES',
    name: '',
    branchs: [{ id: 'x', type: 'INCLUSIVE', name: '', props: { groupsType: 'AND', groups }, children: approval('ninth') }],
  }
  const answers: Partial<FlowApi> = {
    definition: async () => ({ process }),
    // Only the initiator `u1` has departments here. Asking for anybody else gives an empty list,
    // the condition on `d9` fails, and the way would not contain `ninth`.
    departments: async ([userId]) => (userId === 'u1' ? [{ userId, nickName: '', deptId: 'd8,d9' }] : []),
  }
  const { panel, way } = open({ ...handled }, { type: 'handle', answers })
  await panel.getFlow()
  expect(way()).toBe('ninth')
})

test('before the start, the form may say who the initiator is', async () => {
  const answers: Partial<FlowApi> = { departments: async (ids) => ids.map((userId) => ({ userId, nickName: `${userId}的名字`, deptId: 'd1' })) }
  const { panel, state } = open(
    { createById: 'u1', driverId: 'u7,u8' },
    { type: 'handle', answers, noInstanceIdCreateByIdShow: { leave: { prop: 'driverId' } } },
  )
  await panel.getFlow()
  // For form `leave` the inputs name `driverId` as the field to read, so it wins over
  // `createById`: `u7,u8` is taken apart into two people and their names are joined again.
  expect(state.tableData[0]).toMatchObject({ nickName: 'u7的名字,u8的名字', deptName: '' })
})

test('chosen people stay until the way is chosen anew, and go to no other node', async () => {
  const answers: Partial<FlowApi> = {
    holders: async () => [
      { userId: 'a', nickName: '甲' },
      { userId: 'b', nickName: '乙' },
    ],
  }
  const { panel, state, props } = open({ days: 1 }, { answers })
  await panel.getFlow()
  expect(panel.pickerFor('boss')).toMatchObject({ isDept: true, multiple: true, params: { jobCodeMapList: [{ jobCodes: 'c' }] } })
  panel.choose('boss', [{ userId: 'b', nickName: '乙', type: 'user' }])
  // With one day the director is not on the way, so this choice finds no row. It must neither land
  // on the boss nor turn up when 9 days bring the director in.
  panel.choose('director', [{ userId: 'a', nickName: '甲' }])
  expect(panel.rows.value.map(({ text }) => text)).toEqual(['周明远', '乙'])
  props.query!.days = 9
  await vi.advanceTimersByTimeAsync(500)
  expect(state.tableData.map(({ nickName }) => nickName ?? '')).toEqual(['周明远', '', ''])
})

test('the one named at the last submit does not come back in place of another who was chosen since, or of nobody', async () => {
  const definition = structuredClone(leave)
  definition.process!.children!.branchs![0]!.children!.props = chosen
  const former = [{ id: 'a', name: '甲', submitNodeId: 'root' }]
  const answers: Partial<FlowApi> = {
    definition: async () => definition,
    choices: async () => [{ director: former, boss: former }],
    holders: async () => ['a', 'b'].map((userId) => ({ userId, nickName: userId })),
  }
  const { panel, state, props } = open({ processInstanceId: 'p', processParam: { nodeId: 'root' }, days: 5 }, { type: 'edit', answers })
  // Lists node and user id of the rows that can be chosen, which leaves out the root.
  const named = () => state.tableData.flatMap(({ id, isSelect, userId }) => (isSelect ? `${id} ${userId}` : []))
  const type = async (days: number) => {
    props.query!.days = days
    await vi.advanceTimersByTimeAsync(500)
  }
  await panel.getFlow()
  expect(named()).toEqual(['director a', 'boss a'])
  void panel.choose('director', [{ userId: 'b', nickName: '乙' }])
  void panel.choose('boss', [{ userId: 'b', nickName: '乙' }])
  // On the way from 5 to 17 it says 1 for a moment.
  await type(1)
  expect(named()).toEqual(['boss b'])
  // An empty choice counts as a choice. When the way is chosen anew, the boss stays without a
  // person instead of getting `a` from the last submit, while the director gets back `b`, who was
  // chosen before he left the way.
  void panel.choose('boss', [])
  await type(17)
  expect(named()).toEqual(['director b', 'boss '])
})

test('an urge shows the new steps, also where the form keeps the list', async () => {
  // The form puts the steps it hears of into its own props. A list given that way is normally
  // shown without asking the server, as the table of steps below has it, so an urge and a refresh
  // have to ask in spite of it: three requests in all.
  const flowList = vi.fn((steps) => (props.flowList = steps))
  const { panel, props, state, ports } = open({}, { events: { flowList } })
  ports.api.operated.mockResolvedValueOnce([{ taskKey: 'root' }]).mockResolvedValueOnce([{ taskKey: 'root', urgeProcesses: [] }])
  await panel.getFlow()
  ports.tellUrged()
  await vi.advanceTimersByTimeAsync(0)
  expect(state.showFlowList).toEqual([{ taskKey: 'root', urgeProcesses: [] }])
  await panel.getFlow({ isRefresh: true })
  expect(ports.api.operated).toHaveBeenCalledTimes(3)
  expect(flowList).toHaveBeenCalledTimes(3)
})

// The last two columns are the form codes asked for and the number of steps shown. Each request is
// answered with one step, so two flows give two, while a flow listed twice under the same code and
// business id is asked for once.
test.each<[string, PanelInputs, FlowRecord, string[], number]>([
  ['of an anonymous initiator', { rootAnonymity: true, flowList: [{ taskKey: 'own' }] }, {}, [], 1],
  ['that the record has with it', { flowList: [{ taskKey: 'own' }] }, {}, [], 1],
  [
    'of several flows',
    {
      flowListParams: [
        { formCode: 'x', businessId: '1' },
        { formCode: 'y', businessId: '2' },
      ],
    },
    {},
    ['x', 'y'],
    2,
  ],
  [
    'of a flow that ran twice',
    {},
    {
      processMessagesList: [
        { formCode: 'leave', businessId: 'b' },
        { formCode: 'leave', businessId: 'b' },
      ],
    },
    ['leave'],
    1,
  ],
  ['of a record without an id', { businessId: '' }, {}, [], 0],
])('steps %s', async (_name, inputs, record, asked, shown) => {
  const { panel, ports, state } = open(record, { ...inputs, answers: { operated: async () => [{}] } })
  await panel.getFlow()
  expect(ports.api.operated.mock.calls.map(([{ formCode }]) => formCode)).toEqual(asked)
  expect(state.showFlowList).toHaveLength(shown)
})

test('a closed panel leaves an empty state, whatever still arrives', async () => {
  const slow = later<FlowDefinition>()
  const { panel, state, close } = open({}, { answers: { definition: () => slow.promise } })
  const done = vi.fn()
  const loading = panel.getFlow({}, done)
  await vi.advanceTimersByTimeAsync(0)
  // Closing resets the state, and the load that is still open finds its scope inactive when the
  // reply comes. It then writes nothing, and `getFlow` returns before its callback.
  close()
  slow.answer(leave)
  await loading
  expect(state).toEqual(newHandleQuery())
  expect(done).not.toHaveBeenCalled()
})

test('without a flow code nothing is loaded, and retired operations say so', async () => {
  const { panel, calls, toasts } = open({}, { formCode: '' })
  await panel.getFlow()
  // Retired operations still exist as functions, so a form that calls one gets a message instead
  // of an exception. `visible` is turned on by a load, so it is still false here.
  panel.subFlowCurr()
  expect([calls, panel.visible.value]).toEqual([[], false])
  expect(toasts).toEqual(['缺少formCode！', '已无subFlowCurr方法，请更改！！！'])
})
