/*
 * Checks how a node becomes a row of people and how that row changes on its way to the screen.
 * `nodeRow` makes the row, `applyChoices` adds what earlier submissions named, `fillCandidates`
 * reconciles it with the people who can be chosen, and `rowView` turns it into text and flags.
 * Most cases start from `rowOf` and compare just the fields that matter to them.
 */
import { expect, test } from 'vitest'
import type { FlowNodeRow, NodeProps, NodeType, NodeUserChoice, Person } from '../types'
import { applyChoices, candidatesOf, fillCandidates, named, nodeRow, peopleIn, positionQuery, startedBy } from './people'
import { rowView, type RowContext } from './rowView'

const initiator = { userId: 'u1', nickName: '周明远', deptId: 'd1,d2', deptName: '工程部,商务部' }
/**
 * The record stands at the node "here" unless the context says otherwise, which decides the cases
 * where another node names the people. The type must be one that has a label, since `nodeRow`
 * returns an empty list for others and there would be no first row.
 */
const rowOf = (props: NodeProps, nodeType: NodeType = 'APPROVAL', context = {}): FlowNodeRow =>
  nodeRow({ id: 'n', type: nodeType, name: '审核', props }, { initiator, nodeId: 'here', ...context })[0]!
const person = (userId: string, more: Partial<Person> = {}): Person => ({ userId, nickName: `${userId}的名字`, ...more })

// With OTHER_SELECT, the row is open for choosing only if `assignedNode` contains the current
// node: "there" alone gives false, "there" and "here" give true. Several people are allowed for
// ASSIGN_LEADER without a setting, but the two SELECT types need `multiple` in their own settings
// object.
test.each<[NodeProps, string, boolean, boolean]>([
  [{ assignedType: 'ASSIGN_LEADER' }, '指定部门的领导', true, true],
  [{ assignedType: 'SELF_SELECT', selfSelect: { multiple: true } }, '自选审批人', true, true],
  [{ assignedType: 'OTHER_SELECT', assignedNode: ['there'] }, '', false, false],
  [{ assignedType: 'OTHER_SELECT', assignedNode: ['there', 'here'], otherSelect: { multiple: true } }, '', true, true],
  [{ assignedType: 'LEADER', leader: { level: 1 } }, '直接主管审批', true, false],
  [{ assignedType: 'LEADER', leader: { level: 3 } }, '第3级主管审批', true, false],
  [{ assignedType: 'ROLE', role: [{ name: '总监' }, { name: '经理' }] }, '由角色[总监,经理]审批', true, false],
  [{ assignedType: 'REFUSE' }, '流程此处将被自动驳回', false, false],
  [{}, '', false, false],
])('%o: "%s", to choose: %s, several: %s', (props, desc, isSelect, multiple) => {
  expect(rowOf(props)).toMatchObject({ name: '审批人', desc, isSelect, multiple, users: [] })
})

test('fixed people are named at once', () => {
  const assignedUser = [
    { id: 'a', name: '甲', deptId: 'd1,d2', deptName: '工程部,商务部' },
    { id: 'b', name: '乙', deptId: 'd2', deptName: '商务部' },
  ]
  // The departments "d1,d2" and "d2" are split and merged without repeats, so the row has "d1,d2"
  // and not "d1,d2,d2".
  const fixed = { isSelect: false, userId: 'a,b', nickName: '甲,乙', deptId: 'd1,d2', deptName: '工程部,商务部' }
  expect(rowOf({ assignedType: 'ASSIGN_USER', assignedUser }, 'TASK')).toMatchObject({ ...fixed, name: '办理人', desc: '指定办理人' })
  // Readers are found by what the node names, whatever its type says.
  expect(rowOf({ assignedType: 'SELF_SELECT', assignedUser, nobody: undefined }, 'CC')).toMatchObject({
    ...fixed,
    data: { assignedType: 'ASSIGN_USER', nobody: { nobodyFlag: true } },
  })
  // With no fixed users, the positions decide: the type becomes ASSIGN_LEADER, which leaves the
  // choice to the user.
  expect(rowOf({ assignedDept: [{ id: 'p' }] }, 'CC')).toMatchObject({ isSelect: true, data: { assignedType: 'ASSIGN_LEADER' } })
})

test('the initiator is a person before the start, and a name in the steps afterwards', () => {
  expect(rowOf({ assignedType: 'SELF' })).toMatchObject({ ...initiator, users: [{ ...initiator, type: 'user' }] })
  // Two starts belong to this form and the later one counts. The third entry is for another task
  // and the fourth for another table, so neither may supply the name, although both come after the
  // right one.
  const steps = [
    { tableName: 'leave', taskKey: 'root', handleBy: '旧人' },
    { tableName: 'leave', taskKey: 'root', handleBy: '新人', deptName: '工程部' },
    { tableName: 'leave', taskKey: 'n', handleBy: '审批人' },
    { tableName: 'other', taskKey: 'root', handleBy: '别人' },
  ]
  const started = { initiator: startedBy(steps, 'leave') }
  // `startedBy` returns no user id. A SELF row can therefore show the names but has no person to
  // list, and `users` stays empty.
  for (const row of [rowOf({}, 'ROOT', started), rowOf({ assignedType: 'SELF' }, 'APPROVAL', started)]) {
    expect(row).toMatchObject({ nickName: '新人', deptName: '工程部', users: [] })
  }
})

// The record stands at "here". A choice made there can be changed there; one made at "there" locks
// a SELF_SELECT row, although it was open before. An OTHER_SELECT row stays open because its
// `assignedNode` includes the current node.
test.each([
  ['here', 'SELF_SELECT', true],
  ['there', 'SELF_SELECT', false],
  ['there', 'OTHER_SELECT', true],
] as const)('people named at %s for %s: may be changed: %s', (submitNodeId, assignedType, isSelect) => {
  const row = rowOf({ assignedType, assignedNode: ['here'] })
  // The first element has no key for row "n" and is passed over; the first one that has the key
  // supplies the people. Just the first person's `submitNodeId` is compared, so the second can do
  // without it.
  const choices: NodeUserChoice[] = [
    { other: [] },
    {
      n: [
        { id: 'a', name: '甲', deptId: 'd1', submitNodeId },
        { id: 'b', name: '乙', deptId: 'd1' },
      ],
    },
  ]
  expect(applyChoices([row], choices, 'here')).toMatchObject([
    { isSelect, userId: 'a,b', nickName: '甲,乙', deptId: 'd1', users: [{ userId: 'a' }, { userId: 'b' }] },
  ])
})

test('a node that was left empty has nobody, not somebody without an id', () => {
  // The entry without an id still counts as a submission, so it locks the row because it came from
  // "there". Its empty person is then filtered out; otherwise `users` would hold one person with
  // an empty id.
  const [row] = applyChoices([rowOf({ assignedType: 'SELF_SELECT' })], [{ n: [{ id: '', submitNodeId: 'there' }] }], 'here')
  expect(row).toMatchObject({ isSelect: false, userId: '', users: [] })
})

/**
 * Builds a row with an earlier choice, keeping `userId` and `users` in step as `named` does.
 */
const chosen = (...ids: string[]) => ({ ...rowOf({ assignedType: 'ASSIGN_LEADER' }), userId: ids.join(), users: ids.map((id) => person(id)) })
// Candidates are counted by user id, so two positions of "a" make one candidate, who is filled in
// at once. With several, an earlier choice survives only as a whole: "b" alone is kept, but "b"
// with "gone" is cleared completely, including "b". No candidates clears the choice and sets the
// placeholder.
test.each([
  ['nobody any more', chosen('gone'), [], { userId: '', users: [], placeholder: '该岗位无人员，请联系人事处理' }],
  ['one', chosen('gone'), [person('a')], { userId: 'a', nickName: 'a的名字', isSelect: true, users: [{ userId: 'a', type: 'user' }] }],
  ['one with two positions', chosen(), [person('a', { deptId: 'd1' }), person('a', { deptId: 'd2' })], { userId: 'a' }],
  ['several', chosen(), [person('a'), person('b')], { userId: '', users: [] }],
  ['several, with the earlier choice', chosen('b'), [person('a'), person('b')], { userId: 'b' }],
  ['several, without one of the earlier choice', chosen('b', 'gone'), [person('a'), person('b')], { userId: '', users: [] }],
])('candidates: %s', (_name, row, people, expected) => expect(fillCandidates(row, people)).toMatchObject(expected))

// The last two give undefined for different reasons: the "there" row isn't open for choosing at
// this node, while the ROLE row is open but has no list of candidates here.
test.each<[NodeProps, ReturnType<typeof candidatesOf>]>([
  [{ assignedType: 'ASSIGN_LEADER' }, 'holders'],
  [{ assignedType: 'SELF_SELECT' }, 'everyone'],
  [{ assignedType: 'OTHER_SELECT', assignedNode: ['here'], isAssignedDeptType: true }, 'holders'],
  [{ assignedType: 'OTHER_SELECT', assignedNode: ['here'] }, 'everyone'],
  [{ assignedType: 'OTHER_SELECT', assignedNode: ['there'] }, undefined],
  [{ assignedType: 'ROLE' }, undefined],
])('%o is chosen among %s', (props, expected) => expect(candidatesOf(rowOf(props))).toBe(expected))

test('positions are asked for by their types, in the record’s project and department', () => {
  // The last position repeats its code as its id, so it adds "c1" to the codes and nothing to the
  // ids.
  const assignedDept = [
    { id: 'p1,p2', jobCode: 'c1', typeId: 't1' },
    { id: 'p2', jobCode: 'c2', typeId: 't2' },
    { id: 'c1', jobCode: 'c1', typeId: 't1' },
  ]
  const record = { projectId: 'e1', belongDeptId: 'd1' }
  // Type "0" makes one group for each type among the positions: t1 gets p1 and p2, t2 gets p2.
  // With `useDeptProp` the department is sent under the name of the record's own field.
  const own = positionQuery(rowOf({ assignedDept, assignedDeptType: '0' }), record, {
    engineeringProp: 'projectId',
    deptProp: 'belongDeptId',
    useDeptProp: true,
  })
  expect(own).toEqual({
    jobCodeMapList: [
      { typeId: 't1', jobCodes: 'c1', jobIdList: ['p1', 'p2'] },
      { typeId: 't2', jobCodes: 'c2', jobIdList: ['p2'] },
    ],
    engineeringId: 'e1',
    belongDeptId: 'd1',
  })
  // Any other type puts all positions into one group under that type, where the repeated p2 and c1
  // appear once. Without `useDeptProp` the same department is sent as `deptId`.
  const common = positionQuery(rowOf({ assignedDept, assignedDeptType: 't9' }), record, { deptProp: 'belongDeptId' })
  expect(common).toEqual({ jobCodeMapList: [{ typeId: 't9', jobCodes: 'c1,c2', jobIdList: ['p1', 'p2'] }], deptId: 'd1' })
})

test('everybody in an organisation is found, people of positions last', () => {
  // The position's person stands before the child's here, so the expected order shows that child
  // organisations are searched first.
  const tree = [
    { userSimpleInfoVoList: [person('a')], sysJobList: [{ userSimpleInfoVoList: [person('c')] }], childrenList: [{ userSimpleInfoVoList: [person('b')] }] },
  ]
  expect(peopleIn(tree).map(({ userId }) => userId)).toEqual(['a', 'b', 'c'])
})

const open: RowContext = { detail: false, anonymous: false }
const formItems = [{ id: 'i', name: 'leaderId', title: '负责人' }]
/**
 * `formUser` holds the id of the form item, whereas the record stores the value under the item's
 * name: "i" leads to `leaderId`.
 */
const inForm = rowOf({ assignedType: 'FORM_USER', formUser: 'i' })
const mayBeEmpty = { nobodyFlag: true, handler: 'TO_USER' as const }
// A form row shows names only while its people are the ones the record names now; with "b" in the
// row and "a" in the record, or "a,b" against "a", it falls back to naming the field. A substitute
// for missing people makes an approval optional, but a TASK stays required and gets no tip.
test.each<[string, FlowNodeRow, Partial<RowContext>, Partial<ReturnType<typeof rowView>>]>([
  ['to choose', rowOf({ assignedType: 'SELF_SELECT' }), {}, { text: '请选择', required: true, warning: true, choosable: true }],
  ['to choose, for a refusal', rowOf({ assignedType: 'SELF_SELECT' }), { auditStatus: '-1' }, { text: '请选择', required: false, warning: false }],
  ['chosen', fillCandidates(chosen(), [person('a')]), {}, { text: 'a的名字', required: true, warning: false, choosable: true }],
  ['without candidates', fillCandidates(chosen(), []), {}, { text: '该岗位无人员，请联系人事处理', warning: true }],
  ['to look at', rowOf({ assignedType: 'SELF_SELECT' }), { detail: true }, { text: '/', required: false, choosable: false }],
  ['named elsewhere', rowOf({ assignedType: 'OTHER_SELECT', assignedNodeName: '总监' }), {}, { text: '由（总监）节点指定', warning: true, choosable: false }],
  ['named somewhere', rowOf({ assignedType: 'OTHER_SELECT' }), {}, { text: '由其他节点指定' }],
  ['from the form', inForm, { formItems }, { text: '表单（负责人）内的人员', warning: true, choosable: false, required: false }],
  ['from the form, which names him', inForm, { formItems, record: { leaderId: 'a' } }, { text: '表单（负责人）内的人员', warning: false }],
  [
    'from the form, which names another than before',
    { ...inForm, ...named([person('b')]) },
    { formItems, record: { leaderId: 'a' } },
    { text: '表单（负责人）内的人员' },
  ],
  [
    'from the form, which names fewer than before',
    { ...inForm, ...named([person('a'), person('b')]) },
    { formItems, record: { leaderId: 'a' } },
    { text: '表单（负责人）内的人员' },
  ],
  ['from the form, which still names him', { ...inForm, ...named([person('a')]) }, { formItems, record: { leaderId: 'a' } }, { text: 'a的名字' }],
  ['anonymous', rowOf({}, 'ROOT'), { anonymous: true }, { text: '***' }],
  ['by an anonymous initiator', rowOf({ assignedType: 'SELF' }), { anonymous: true }, { text: '***' }],
  ['by others', rowOf({ assignedType: 'ASSIGN_USER', assignedUser: [{ id: 'a', name: '甲' }] }), { anonymous: true }, { text: '甲' }],
  ['left to an unnamed substitute', rowOf({ assignedType: 'SELF_SELECT', nobody: mayBeEmpty }), {}, { required: false, tip: '(为空时将转交到指定人员)' }],
  ['left to a substitute', rowOf({ nobody: { ...mayBeEmpty, assignedUser: [{ id: 'a', name: '甲' }] } }), {}, { tip: '(为空时将转交到甲)' }],
  ['work that somebody must do', rowOf({ assignedType: 'SELF_SELECT', nobody: mayBeEmpty }, 'TASK'), {}, { required: true, tip: '' }],
])('a row %s', (_name, row, context, expected) => expect(rowView(row, { ...open, ...context })).toMatchObject(expected))
