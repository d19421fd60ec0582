/*
 * Drives the approval footer through its buttons and its sheet. Each test opens a footer on a
 * reactive approval state with faked ports and recorded events, taps what the view offers, and
 * then reads the sheet, the state, the toasts and the body handed to submit. An action is chosen
 * by a tap, completed in the sheet and sent by confirm, while a plain submit can skip the sheet.
 * The footer works on the very state that the test holds, so changing it between taps plays the
 * part of the panel.
 */
import { effectScope, reactive } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ButtonKey } from './core/actions'
import { fakePorts, later } from '../../tests/fakePorts'
import { useApprovalFooter, type FooterEvents } from './footer'
import { newHandleQuery } from './panel'
import type { FlowApi } from './ports'
import type { ActionKey, FlowNodeRow, FooterInputs, HandleQuery } from './types'

// The mock has no appPorts, so the footer's default for its ports can't be used here: each call
// has to pass its own.
vi.mock('./ports', () => ({}))
// Timers stand still until a test advances them. Promises, and with them Vue's nextTick, still
// settle by themselves.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const row = (id: string, more: Partial<FlowNodeRow> = {}): FlowNodeRow => ({
  id,
  title: id,
  name: '',
  nodeType: 'APPROVAL',
  isSelect: false,
  users: [],
  ...more,
})
const show = { show: true }
const atNode = { instanceId: 'p', nodeId: 'n', operationPerm: { agree: show, refuse: show, transfer: show, recall: show } }

/**
 * The first argument overrides the approval state, the second the footer's props. Answers are
 * split off from the props, because they go to the faked ports.
 */
function open(given: Partial<HandleQuery> = {}, { answers, ...inputs }: FooterInputs & { answers?: Partial<FlowApi> } = {}) {
  const fakes = fakePorts(answers)
  const state = reactive<HandleQuery>({ ...newHandleQuery(), formCode: 'leave', businessId: 'b', ...given })
  const events = { save: vi.fn(), submit: vi.fn<NonNullable<FooterEvents['submit']>>(), success: vi.fn(), successUrge: vi.fn() }
  const props = reactive<FooterInputs>({ type: 'handle', isSubmit: true, isSave: true, ...inputs })
  const footer = effectScope().run(() => useApprovalFooter(state, props, events, fakes.ports))!
  /** Taps a button, as far as it is there. */
  const press = async (key: ButtonKey) => {
    // The view is read at the moment of the tap. For a button that isn't offered, find gives
    // undefined and the footer throws on its key, so no test can tap what the user wouldn't see.
    const { bar, more } = footer.view.value
    await footer.press([...bar, ...more].find((button) => button.key === key)!)
  }
  return { ...fakes, state, events, footer, press }
}
/**
 * The body of the latest submit. It is undefined both when nothing was sent and when a record was
 * sent without a body, so tests that care also check the calls.
 */
const body = (events: ReturnType<typeof open>['events']) => events.submit.mock.lastCall?.[1]

test('a record starts its flow at once, when the form and the people are right', async () => {
  const validate = vi.fn().mockRejectedValueOnce(new Error('不能大于100')).mockResolvedValue(undefined)
  const { state, events, toasts, press } = open({ tableData: [row('boss', { isSelect: true })] }, { formDom: { validate } })
  // The first tap fails in the form and never reaches the people. The second passes the form and
  // is refused for the unnamed boss, which is why there is just one toast.
  await expect(press('submit')).rejects.toThrow('不能大于100')
  await expect(press('submit')).rejects.toThrow()
  expect(toasts).toEqual(['流程信息-boss人员不能为空'])
  expect(events.submit).not.toHaveBeenCalled()

  state.tableData[0]!.userId = 'u2'
  await press('submit')
  expect(events.submit).toHaveBeenCalledExactlyOnceWith(1, { processStartParams: expect.objectContaining({ deptId: 'd1' }) })
})

// Both cases skip the check of the approvers, so the unnamed boss doesn't hold them up. The form
// is still checked, and by the rules, since no formDom is given.
test.each<[string, Partial<HandleQuery>, FooterInputs]>([
  ['without a flow', { formCode: undefined }, {}],
  ['that goes past the flow', { nodeId: 'n', instanceId: 'p' }, { submitNoRulesFlow: true }],
])('a submit %s has no body', async (_name, state, inputs) => {
  const rules = { name: [{ required: true }] }
  const { events, ports, press } = open({ ...state, tableData: [row('boss', { isSelect: true })] }, { ...inputs, rules, query: { name: 'x' } })
  await press('submit')
  expect(ports.checkRules).toHaveBeenCalledWith({ name: 'x' }, rules)
  expect(events.submit).toHaveBeenCalledExactlyOnceWith(1, undefined)
})

test('a handler without offered actions may comment on the submit', async () => {
  // A node other than root makes the submit open the sheet instead of sending at once.
  const { events, footer, press } = open({ instanceId: 'p', nodeId: 'n' })
  await press('submit')
  expect(events.submit).not.toHaveBeenCalled()
  expect(footer.sheet).toMatchObject({ open: true, title: '提交', action: '' })
  await footer.confirm()
  expect(body(events)).toMatchObject({ processHandlerParams: { instanceId: 'p', action: undefined } })
})

test.each<[string, Partial<HandleQuery>, ButtonKey]>([
  ['a submit', { instanceId: 'p', nodeId: 'n' }, 'submit'],
  ['an agreement', atNode, 'agree'],
])('%s whose photo fails while its sheet is open sends nothing, and the comment stays', async (_, given, key) => {
  // The form is checked twice, at the tap and again on confirm. The first check passes and opens
  // the sheet, the second one fails.
  const validate = vi.fn().mockResolvedValueOnce(undefined).mockRejectedValueOnce(new Error('有文件没有上传'))
  const { state, events, footer, press } = open(given, { formDom: { validate } })
  await press(key)
  state.opinion = '照片见附件'
  await expect(footer.confirm()).rejects.toThrow('有文件没有上传')
  expect(events.submit).not.toHaveBeenCalled()
  // The photo stands behind the sheet.
  expect([footer.sheet.open, state.opinion]).toEqual([false, '照片见附件'])
})

test('agreeing is completed in the sheet, under the node’s own name for it', async () => {
  // The node's own name only titles the sheet. The result, and the comment proposed from it, keep
  // the action's usual label.
  const { state, events, footer, press } = open({ ...atNode, operationPerm: { agree: { show: true, alisa: '审核通过' } } })
  await press('agree')
  expect(footer.sheet).toMatchObject({ open: true, title: '审核通过' })
  expect(state).toMatchObject({ auditStatus: '1', auditResult: '同意', opinion: '同意' })
  // A proposed comment is filled in when the sheet opens, not on confirm, so an emptied one is
  // sent as an empty text.
  state.opinion = ''
  await footer.confirm()
  expect(body(events)).toMatchObject({ auditStatus: '1', processHandlerParams: { action: 'agree', comment: { text: '' } } })
})

test('a comment that the form proposes goes with the sheet: the form may have another one by the next time', async () => {
  // The form's proposal goes before the action's label. Closing clears the comment because it
  // still equals that proposal; a changed text would stay.
  const { state, footer, press } = open(atNode, { opinion: '不合格' })
  await press('agree')
  expect(state).toMatchObject({ auditResult: '同意', opinion: '不合格' })
  footer.closeSheet()
  expect(state.opinion).toBe('')
})

test('a report agrees under another code', async () => {
  const { state, footer, events, press } = open(atNode, { reportBtnShow: true })
  await press('report')
  // Reporting shares the action agree and differs only by its code and label, so the body has to
  // name agree.
  expect(state).toMatchObject({ auditStatus: '6', auditResult: '上报', opinion: '上报' })
  await footer.confirm()
  expect(body(events)).toMatchObject({ processHandlerParams: { action: 'agree' } })
})

test('refusing needs a comment but no filled-in form', async () => {
  // This form never validates. Refusing gets through because only agreeing and a plain submit run
  // the check, both at the tap and on confirm.
  const formDom = { validate: vi.fn().mockRejectedValue(new Error('name')) }
  const { state, events, footer, toasts, press } = open(atNode, { formDom })
  await press('refuse')
  state.opinion = ''
  await expect(footer.confirm()).rejects.toThrow()
  // The missing comment is found before anything is sent, so the sheet stays open for it. Only a
  // failed send closes it.
  expect([toasts, footer.sheet.open]).toEqual([['处理意见不能为空'], true])
  state.opinion = '金额有误'
  await footer.confirm()
  expect(body(events)).toMatchObject({ processHandlerParams: { action: 'refuse', comment: { text: '金额有误' } } })
})

test('a closed sheet takes the action back; what was typed for it stays', async () => {
  const { state, events, footer, press } = open({ ...atNode, userId: 'old' })
  await press('refuse')
  state.opinion = '金额有误'
  // The comment differs from the proposed one and so outlives the closing, while the status is
  // reset.
  footer.closeSheet()
  expect(state.auditStatus).toBe('')

  // Without permitted actions the footer offers the plain submit again. It must carry neither the
  // refusal's status nor its comment: the sheet has another title, and comments are kept by title.
  state.operationPerm = {}
  await press('submit')
  await footer.confirm()
  expect(body(events)).toMatchObject({ auditStatus: '', opinion: '', processHandlerParams: { action: undefined } })

  state.operationPerm = atNode.operationPerm
  await press('refuse')
  state.opinion = '金额有误'
  footer.closeSheet()
  await press('refuse')
  expect(state.opinion).toBe('金额有误')
  // Going to another sheet stores the refusal's comment and, as none is stored for agreeing,
  // proposes the usual one. The next refuse brings the stored one back.
  await press('agree')
  expect(state.opinion).toBe('同意')
  footer.closeSheet()
  await press('refuse')
  expect(state.opinion).toBe('金额有误')
})

test('a failed send takes the action back', async () => {
  const { state, events, footer, press } = open(atNode)
  events.submit.mockRejectedValue(new Error('offline'))
  await press('transfer')
  state.opinion = '请处理'
  footer.transferTo([{ userId: 'u2', nickName: '沈算清' }])
  await expect(footer.confirm()).rejects.toThrow('offline')
  // The body was built before the send failed, so it still names u2, although the state has lost
  // its userId by then.
  expect(body(events)).toMatchObject({ processHandlerParams: { targetUser: 'u2' } })
  expect(footer.sheet.open).toBe(false)
  expect(state).toMatchObject({ auditStatus: '', userId: undefined, opinion: '请处理' })
})

test('a record returns to some of those who had the node together', async () => {
  const users = [
    { userId: 'a', nickName: '甲' },
    { userId: 'b', nickName: '乙' },
  ]
  // Only the first node asks for people: its mode is AND and it has several users. OR, or a single
  // user, makes the node itself enough.
  const returnNodeList = [row('all', { mode: 'AND', users }), row('any', { mode: 'OR', users }), row('one', { mode: 'AND', users: [users[0]!] })]
  const { state, events, footer, toasts, press } = open({ ...atNode, returnNodeList })
  await press('recall')
  state.opinion = '请修改'
  // With three nodes on offer none is chosen beforehand, so the node is asked for first and the
  // people only once a shared node is chosen.
  await expect(footer.confirm()).rejects.toThrow()
  footer.returnTo('all')
  expect(footer.sheet.candidates).toEqual([
    { id: 'a', name: '甲' },
    { id: 'b', name: '乙' },
  ])
  await expect(footer.confirm()).rejects.toThrow()
  expect(toasts).toEqual(['退回节点不能为空', '被退回人不能为空'])

  footer.returnToPeople(['b'])
  await footer.confirm()
  expect(body(events)).toMatchObject({ targetListUserNames: '乙', processHandlerParams: { targetNode: 'all', targetListUserId: ['b'] } })

  // A successful send leaves the sheet open and the action chosen, so the loop can confirm again.
  // Each returnTo also empties the people picked for the node before.
  for (const node of ['any', 'one']) {
    footer.returnTo(node)
    await footer.confirm()
    expect(body(events)).toMatchObject({ processHandlerParams: { action: 'recall', targetNode: node } })
    expect(body(events)).not.toHaveProperty('processHandlerParams.targetListUserId')
  }
})

test('where a record can only return to one step, nobody is asked to which', async () => {
  // The only node is chosen as the sheet opens, so this test confirms without calling returnTo.
  const { state, events, footer, press } = open({ ...atNode, returnNodeList: [row('root')] })
  await press('recall')
  state.opinion = '请修改'
  await footer.confirm()
  expect(body(events)).toMatchObject({ processHandlerParams: { action: 'recall', targetNode: 'root' } })
})

test('saving checks nothing, and waits for the form', async () => {
  const waiting = open({}, { saveDisabled: true })
  await waiting.press('save')
  expect([waiting.events.save.mock.calls, waiting.toasts]).toEqual([[], ['页面有逻辑未处理完，请稍等']])
  // The form would reject, but save never asks it.
  const { events, press } = open({}, { formDom: { validate: () => Promise.reject(new Error('不能为空')) } })
  await press('save')
  expect(events.save).toHaveBeenCalledExactlyOnceWith(0)
})

// With 'agree' only agreeing and a plain submit need attachments, so a refusal goes through; with
// true each action needs them. The refusal's proposed comment is enough, which leaves the
// attachments as the only thing missing.
test.each([
  ['agree', 'agree', 0],
  ['refuse', 'agree', 1],
  ['refuse', true, 0],
] as const)('to %s without attachments, where they are asked for with %s, sends %i', async (key, isFiles, times) => {
  const { footer, events, toasts, press } = open(atNode, { isFiles })
  await press(key)
  await footer.confirm().catch(() => {})
  expect([events.submit.mock.calls.length, toasts]).toEqual([times, times ? [] : ['附件不能为空']])
})

test('a form offers other actions than usual, of those that the node permits', () => {
  const labels = (actions?: ActionKey[]) => open(atNode, { actions }).footer.view.value
  const keys = ({ bar, more }: ReturnType<typeof labels>) => [...more, ...bar].map(({ key }) => key)
  // The node doesn't permit afterAdd, so asking for it adds no button.
  expect(keys(labels(['transfer', 'afterAdd']))).toEqual(['transfer'])
  // A node without actions has the form's own buttons.
  expect(keys(labels([]))).toEqual(['save', 'submit'])
})

test('the body can be built for another record; one without its people is refused', () => {
  // The node's formUser points to this item by its id, and the item's name is the record's field
  // that holds the person.
  const formItems = [{ id: 'i', name: 'leader', title: '负责人', keyType: 'formUser' }]
  const tableData = [row('boss', { isSelect: true, nodeType: 'TASK', data: { assignedType: 'FORM_USER', formUser: 'i' } })]
  const { footer, toasts } = open({ tableData, flowData: { formItems } }, { query: { leader: 'u1' } })
  // The record passed in counts, not the footer's own query: u2 is named, not u1.
  expect(footer.getParams({ leader: 'u2' })).toMatchObject({ processStartParams: { formData: { i: [{ id: 'u2' }] } } })
  expect(() => footer.getParams({})).toThrow()
  expect(toasts).toEqual(['负责人不能为空'])
})

test.each([
  ['cancel', '撤销成功'],
  ['revoke', '撤回成功'],
] as const)('after a %s the form is busy until its page leaves', async (key, message) => {
  const { state, events, ports, toasts, press } = open({ instanceId: 'p', cancelVisible: true, revokeVisible: true })
  // The answer is held back so that the time between request and reply can be looked at.
  const reply = later<void>()
  ports.api[key].mockReturnValueOnce(reply.promise)
  const pressed = press(key)
  await vi.advanceTimersByTimeAsync(0)
  expect([state.loading, toasts]).toEqual([true, []])
  reply.answer()
  await pressed
  expect(ports.api[key]).toHaveBeenCalledWith({ processInstanceId: 'p', businessId: 'b', businessCode: 'leave' })
  // Loading stays true after the success too, so nothing can be tapped twice before the page has
  // gone.
  expect([state.loading, toasts, events.success.mock.calls]).toEqual([true, [message], [[true]]])
})

test('a withdrawal that fails, or that the user thinks better of, leaves the form as it was', async () => {
  const { state, events, ports, calls, press } = open({ cancelVisible: true })
  // A confirm that resolves to undefined counts as a no: no request goes out.
  ports.confirm.mockResolvedValueOnce(undefined)
  await press('cancel')
  expect(calls).toEqual([])
  ports.api.cancel.mockRejectedValueOnce(new Error('offline'))
  await expect(press('cancel')).rejects.toThrow('offline')
  expect([state.loading, events.success.mock.calls]).toEqual([false, []])
})

const cancelObj = { isCancel: true, preBusinessCode: 'plan', preBusinessId: 'x', method: 'getList' }
const request = { preBusinessId: 'x', preBusinessCode: 'plan', businessCode: 'leave', businessId: 'b' }
/**
 * Only the rules that come back differ between these tests; the cancel button and the record
 * before this one stay the same.
 */
const underRules = (rules: object) => open({ cancelVisible: true }, { cancelObj, answers: { cancelRules: async () => rules } })

test('a flow from another record is cancelled by that record’s rules', async () => {
  // Without allowCancel the other permissions don't matter.
  const forbidden = underRules({ allowApprove: '1' })
  await expect(forbidden.press('cancel')).rejects.toThrow('该流程不允许撤销，请联系管理员！')
  expect(forbidden.state.loading).toBe(false)

  // The approval goes before the reason: with both set, the cancel page opens and no request is
  // sent from here. Its isProcess is 1, against 0 for a direct request.
  const approved = underRules({ allowCancel: '1', allowApprove: '1', allowCause: '1' })
  await approved.press('cancel')
  expect(approved.ports.openCancelPage).toHaveBeenCalledWith({ ...request, isProcess: '1', type: 'add', method: 'getList' })
  expect(approved.calls).toEqual(['cancelRules'])

  const free = underRules({ allowCancel: '1' })
  await free.press('cancel')
  expect(free.ports.api.requestCancel).toHaveBeenCalledWith({ ...request, isProcess: '0' })
})

test('a cancellation may need a reason', async () => {
  const { footer, ports, events, press } = underRules({ allowCancel: '1', allowCause: '1' })
  const { reasonSheet, sendReason } = footer.withdrawal
  await press('cancel')
  expect(reasonSheet).toMatchObject({ open: true, reason: '' })
  await expect(sendReason()).rejects.toThrow('请填写撤销原因')

  reasonSheet.reason = '计划有变'
  // A failed request must keep the sheet and the typed reason, so that the user can simply send
  // again.
  ports.api.requestCancel.mockRejectedValueOnce(new Error('offline'))
  await expect(sendReason()).rejects.toThrow('offline')
  expect(reasonSheet).toMatchObject({ open: true, reason: '计划有变' })

  await sendReason()
  expect(ports.api.requestCancel).toHaveBeenLastCalledWith({ ...request, reason: '计划有变', isProcess: '0', status: '1' })
  expect(reasonSheet.open).toBe(false)
  expect(events.success).toHaveBeenCalledExactlyOnceWith(true)
})

test('the only one who is waited for is urged with two taps', async () => {
  // Both entries wait, but the user's own is left out. One person remains and is chosen already,
  // so the first tap opens the sheet and the second sends.
  const showFlowList = [
    { nextMark: '1', handleById: 'me', currentTaskId: 't1' },
    { nextMark: '1', handleById: 'u2', handleBy: '沈算清', currentTaskId: 't2', taskNodeName: '商务审批' },
  ]
  const { state, footer, ports, events, toasts, press } = open({ instanceId: 'p', nodeId: 'n', urgeProcessVisible: true, revokeVisible: true, showFlowList })
  const urged = vi.fn()
  ports.onUrged(urged)
  await press('urge')
  expect(footer.urge.userNames.value).toBe('沈算清')
  footer.urge.sheet.content = ''
  await expect(footer.urge.send()).rejects.toThrow()
  footer.urge.sheet.content = '请尽快'
  await footer.urge.send()
  // The node's name and the task come from the entry that is waited for, the other ids from the
  // approval state.
  expect(ports.api.urge).toHaveBeenCalledExactlyOnceWith({
    processInstanceId: 'p',
    businessId: 'b',
    businessCode: 'leave',
    nodeId: 'n',
    nodeName: '商务审批',
    content: '请尽快',
    urgeUserTasks: [{ userId: 'u2', taskId: 't2' }],
  })
  expect([state.urgeProcessDisabled, footer.urge.sheet.open, toasts.at(-1)]).toEqual([true, false, '提交成功'])
  // An urge is told in two ways, to those who listen through the ports and to the form by its
  // event, once each.
  expect([urged, events.successUrge].map((heard) => heard.mock.calls.length)).toEqual([1, 1])
  // The greyed button does nothing.
  await press('urge')
  expect(footer.urge.sheet.open).toBe(false)
})
