/*
 * Checks what `buildParams` makes of a flow state and a record, and the messages of the checks
 * that name what is still missing. `row` and `fromField` make flow nodes, and `build` adds them to
 * a minimal state for the form `leave`. Without an `instanceId` the result is the body that starts
 * a process; with one it is a handler's step beside the rest of the state. Where required people
 * are missing, it is a text instead of a body.
 */
import { expect, test } from 'vitest'
import type { FlowNodeRow, HandleQuery, HandlerParams, NodeProps, NodeType } from '../types'
import { newActionTable } from './actions'
import { buildParams } from './bodies'
import { missingApprover, missingDetail, missingValue } from './checks'

/**
 * Nodes are selected and belong to `leave` unless a test says otherwise; `buildParams` skips nodes
 * that aren't selected. The title matters too, as it comes back as `nodeName` and in messages.
 */
const row = (id: string, data: NodeProps, more: Partial<FlowNodeRow> = {}): FlowNodeRow => ({
  id,
  title: `${id}审批`,
  name: '',
  nodeType: 'APPROVAL',
  data,
  isSelect: true,
  users: [],
  formCode: 'leave',
  ...more,
})
/**
 * `nobodyFlag` excuses an empty field for an approval but not for a `TASK`, which is the default
 * type here.
 */
const fromField = (formUser: string, nodeType: NodeType = 'TASK', nobodyFlag?: boolean) =>
  row(`by_${formUser}`, { assignedType: 'FORM_USER', formUser, nobody: { nobodyFlag } }, { nodeType })
const person = { userId: 'u2', nickName: '沈算清', avatar: 'a.png', deptId: 'd2', deptName: '商务部' }

/**
 * The spaces around " days " are deliberate: the value must still be found under the record's
 * `days`. Items whose `keyType` includes `formUser` are left out of the plain values and get their
 * people's entries instead.
 */
const formItems = [
  { id: 'i1', name: ' days ', title: '天数', keyType: 'condition' },
  { id: 'i2', name: 'kind', title: '类型', keyType: 'condition' },
  { id: 'i3', name: 'remark', title: '备注' },
  { id: 'i4', name: 'leader', title: '负责人', keyType: 'condition,formUser' },
  { id: 'i5', name: 'helper', title: '协助人', keyType: 'formUser' },
]
const build = (state: Partial<HandleQuery> = {}, record = {}) =>
  buildParams(
    { tableData: [], showFlowList: [], returnNodeList: [], formItemData: {}, loading: false, formCode: 'leave', flowData: { formItems }, ...state },
    record,
    'd1',
    newActionTable(),
  )

test('a start sends the record’s values, and the texts that chose the way in their place', () => {
  // `days` is 0 and is still sent, while the empty `remark` is dropped. `kind` holds two texts,
  // but the matched list for i2 replaces it, so "病假" alone goes out.
  const body = build({ formItemData: { i2: ['病假'], i3: [] } }, { days: 0, kind: '病假,事假', remark: '' })
  expect(body).toEqual({ processStartParams: { deptId: 'd1', formData: { i1: 0, i2: '病假' }, processUsers: {}, otherNodeUsers: {} } })
})

test('people are sent for the nodes that were chosen, with an empty entry for nobody', () => {
  // Without a `nodeId`, the submitting node is the first row of the same form. `earlier` has
  // another form code, so `start` is taken, although it isn't selected. `engine` has a type that
  // needs no named people and `fixed` isn't selected, so neither gets an entry.
  const tableData = [
    row('earlier', {}, { formCode: 'other', isSelect: false }),
    row('start', {}, { nodeType: 'ROOT', isSelect: false }),
    row('boss', { assignedType: 'ASSIGN_LEADER' }, { users: [person] }),
    row('later', { assignedType: 'OTHER_SELECT' }, { users: [person] }),
    row('none', { assignedType: 'OTHER_SELECT' }),
    row('engine', { assignedType: 'ROLE' }, { users: [person] }),
    row('fixed', { assignedType: 'SELF_SELECT' }, { users: [person], isSelect: false }),
  ]
  const chosen = { id: 'u2', name: '沈算清', avatar: 'a.png', type: 'user', deptId: 'd2', deptName: '商务部', submitNodeId: 'start' }
  const nobody = { id: '', name: '', avatar: '', type: 'user', deptId: '', deptName: '', submitNodeId: 'start' }
  expect(build({ tableData })).toMatchObject({
    processStartParams: {
      processUsers: {
        boss: [{ ...chosen, nodeName: 'boss审批' }],
        later: [{ ...chosen, nodeName: 'later审批' }],
        none: [{ ...nobody, nodeName: 'none审批' }],
      },
      otherNodeUsers: { later: ['u2'], none: [] },
    },
  })
  // `toMatchObject` tolerates extra keys, so the count is what proves that `engine` and `fixed`
  // were left out.
  expect(Object.keys((build({ tableData }) as { processStartParams: { processUsers: object } }).processStartParams.processUsers)).toHaveLength(3)
})

test('people from a field of the form are sent once each, as its value too', () => {
  const users = [
    { id: 'u3', isCheck: '1', submitNodeId: 'n' },
    { id: 'u2', isCheck: '1' },
  ]
  // "u3,u2,u3" becomes u3 and u2: the repeat goes and the first order stays. A known `nodeId` is
  // used as `submitNodeId` directly.
  expect(build({ nodeId: 'n', tableData: [fromField('i4')] }, { leader: 'u3,u2,u3' })).toMatchObject({
    processStartParams: { processUsers: { by_i4: users }, formData: { i4: users } },
  })
})

// The second task has `nobodyFlag` set and is reported all the same. A field that matches no form
// item shows as "/".
test.each([
  ['two tasks without people', [fromField('i4'), fromField('i5', 'TASK', true)], '负责人不能为空、协助人不能为空'],
  ['an unknown field', [fromField('gone')], '/不能为空'],
  ['an approval that needs somebody', [fromField('i4', 'APPROVAL')], '负责人不能为空'],
])('%s: nothing is sent', (_name, tableData, message) => expect(build({ tableData })).toBe(message))

// An empty status and "6" go on to the next node, so its people are required. Refusing,
// transferring and returning pass without them, and the node then gets no entry at all, not even
// an empty one.
test.each([
  ['', '负责人不能为空'],
  ['6', '负责人不能为空'],
  ['-1', { processUsers: {}, formData: {} }],
  ['2', { processUsers: {}, formData: {} }],
  ['0', { processUsers: {}, formData: {} }],
] as const)('the action "%s" without whoever would come next: %o', (auditStatus, expected) => {
  const body = build({ instanceId: 'p', auditStatus, tableData: [fromField('i4')] })
  // A text has no `processHandlerParams`, so the fallback to an empty object keeps the
  // destructuring from throwing; the next line then compares the text itself.
  const { processUsers, formData } = (body as { processHandlerParams?: HandlerParams }).processHandlerParams ?? {}
  expect(typeof body === 'string' ? body : { processUsers, formData }).toEqual(expected)
})

test('an approval may go without people where its node says so', () => {
  expect(build({ tableData: [fromField('i4', 'APPROVAL', true)] })).toMatchObject({ processStartParams: { processUsers: { by_i4: [{ id: '' }] } } })
})

test('a step is sent beside the state, without what only the app needs', () => {
  const file = { fileId: 'f', fileUrl: '/f.jpg', fileType: 'JPG', fileOriginalName: '现场.JPG' }
  const sheet = { ...file, fileId: 's', fileType: 'xlsx' }
  // `ownField` stands for state that a form adds itself: whatever isn't on the list of left-out
  // fields must travel beside the parameters.
  const state: Partial<HandleQuery> & { ownField: number } = {
    instanceId: 'p',
    nodeId: 'n',
    businessId: 'b',
    showFlowList: [{}],
    cancelVisible: true,
    auditStatus: '6',
    opinion: '上报',
    files: [file, sheet],
    ownField: 7,
    userId: 'u9',
  }
  const { processHandlerParams, ...beside } = build(state) as Record<string, unknown>
  // Status "6" is sent as `agree`, because its table row carries that `prop`. `userId` is u9 but
  // gives no `targetUser`, which is reserved for "2" and "5"; `toEqual` ignores the undefined key.
  // "JPG" counts as an image whatever its case, "xlsx" doesn't.
  expect(processHandlerParams).toEqual({
    deptId: 'd1',
    formData: {},
    processUsers: {},
    otherNodeUsers: {},
    instanceId: 'p',
    action: 'agree',
    comment: {
      text: '上报',
      attachments: [
        { id: 'f', name: '现场.JPG', isImage: true, url: '/f.jpg' },
        { id: 's', name: '现场.JPG', isImage: false, url: '/f.jpg' },
      ],
    },
    flowFileList: [file, sheet],
  })
  // `showFlowList`, `cancelVisible` and the ids are gone from here, while `userId` stays even
  // though this action doesn't use it.
  expect(beside).toEqual({ tableData: [], loading: false, auditStatus: '6', opinion: '上报', files: [file, sheet], ownField: 7, userId: 'u9' })
})

test.each([
  [
    { auditStatus: '2', userId: 'u2' },
    { action: 'transfer', targetUser: 'u2' },
  ],
  [
    { auditStatus: '0', targetNode: 'root', targetListUserId: ['u2'] },
    { action: 'recall', targetNode: 'root', targetListUserId: ['u2'] },
  ],
  [{ auditStatus: '' }, { action: undefined, targetUser: undefined, targetNode: undefined }],
] as const)('%o is sent as %o', (state, expected) => {
  expect(build({ instanceId: 'p', ...(state as Partial<HandleQuery>) })).toMatchObject({ processHandlerParams: expected })
})

test('the first node without people is told', () => {
  const state = (...tableData: FlowNodeRow[]) => ({ tableData, processTabName: '' }) as unknown as HandleQuery
  const optional = row('c', { assignedType: 'SELF_SELECT', nobody: { nobodyFlag: true } })
  const engine = row('d', { assignedType: 'SELF' }, { isSelect: false })
  // Each row passes for a different reason: its people come from a field, it may be empty, it
  // isn't selected, or it already has a `userId`.
  expect(missingApprover(state(fromField('i4'), optional, engine, row('a', {}, { userId: 'u' })))).toBeUndefined()
  // Both `b` and `e` lack people, and the first in table order is named. The empty tab name falls
  // back to "流程信息".
  expect(missingApprover(state(optional, row('b', { assignedType: 'ROLE' }), row('e', {})))).toBe('流程信息-b审批人员不能为空')
})

// An action's target is checked before its opinion, and files last. Agreeing and a plain submit
// need no opinion; an empty file list counts as no files.
test.each([
  ['transfer', { opinion: '请处理' }, {}, '转交人不能为空'],
  ['recall', { opinion: '退回' }, {}, '退回节点不能为空'],
  ['recall', { opinion: '退回', targetNode: 'n' }, { returnedTo: true }, '被退回人不能为空'],
  ['recall', { opinion: '退回', targetNode: 'n' }, {}, undefined],
  ['refuse', {}, {}, '处理意见不能为空'],
  ['agree', {}, {}, undefined],
  ['', {}, {}, undefined],
  ['', { files: [] }, { files: true }, '附件不能为空'],
] as const)('"%s" with %o, %o: %s', (action, state, needs, message) => {
  expect(missingDetail(state as unknown as HandleQuery, action, { returnedTo: false, ...needs })).toBe(message)
})

// A price of 0 counts as missing here, unlike in the form values of a body. Rows are numbered from
// 1, so the second row gives "第2价格不能为空".
test.each([
  [{ objectQuery: { name: 'a', people: [] } }, '人员不能为空'],
  [{ objectQuery: { name: 'a', people: ['u'] }, arrayQuery: [{ price: 1 }, { price: 0 }] }, '第2价格不能为空'],
  [{ objectQuery: { name: 'a', people: ['u'] }, arrayQuery: [{ price: 1 }] }, undefined],
])('required values of %o', (values, message) => {
  expect(missingValue({ objectRules: { name: '名称', people: '人员' }, arrayRules: { price: '价格' }, arrayTip: '第', ...values })).toBe(message)
})
