import type { AssignedType, NodeType } from '@/approval/types'
import { forms } from '@/todo/routes'
import { Refusal, type Body } from '../basics'
import { members, person } from '../data/people'
import { flowNames } from './names'

export interface AssignedUser {
  id: string
  name: string
  avatar: string
  type: 'user'
  deptId: string
  deptName: string
}

export interface Condition {
  /** The form item that is tested. */
  id: string
  title: string
  valueType: 'Number' | 'String' | 'User'
  compare: string
  value: unknown[] | string
  /** "1": the operand is the form item whose id is the first value. */
  valueSource?: '1'
}

interface Group {
  groupType: 'AND' | 'OR'
  conditions: Condition[]
}

/** What a handler may do, by action: its own label, or nothing for an action that the node doesn't offer. */
type Actions = Partial<Record<'agree' | 'refuse' | 'transfer' | 'afterAdd' | 'recall', string | false>>

/** How a node's people are found, in the fields that the app reads. */
export interface Assignment {
  assignedType?: AssignedType
  assignedUser?: AssignedUser[]
  assignedDept?: { id: string; jobCode: string; jobName: string; typeId: string }[]
  assignedDeptType?: string
  isAssignedDeptType?: boolean
  selfSelect?: { multiple: boolean }
  otherSelect?: { multiple: boolean }
  assignedNode?: string[]
  assignedNodeName?: string
  leader?: { level: number }
  role?: { name: string }[]
  formUser?: string
  formDept?: string
}

export interface NodeProps extends Assignment {
  /** With several people: one of them is enough (OR), all have to (AND), or one after the other (NEXT). */
  mode?: 'OR' | 'AND' | 'NEXT'
  nobody?: { nobodyFlag?: boolean; handler?: 'TO_PASS' | 'TO_REFUSE' | 'TO_ADMIN' | 'TO_USER'; assignedUser?: AssignedUser[] }
  shouldAdd?: boolean
  groups?: Group[]
  groupsType?: 'AND' | 'OR'
  /** The record's `flowStatus` while the node waits. */
  phase?: string
  actions?: Actions
}

export interface FlowNode {
  id: string
  type: NodeType
  name: string
  props: NodeProps
  children?: FlowNode
  branchs?: FlowNode[]
}

interface FormItem {
  id: string
  /** The record's field. */
  name: string
  title: string
  keyType: string
}

export interface Flow {
  formCode: string
  name: string
  /** The code of its to-do items, where several flows share one. */
  listedAs?: string
  definition: { formId: string; processDefId?: string; formItems: FormItem[]; process: FlowNode }
  nodes: Map<string, FlowNode>
  /** Where a node stands that is not on the main line. */
  within: Map<string, Place>
  ways: Ways
}

/** By a fork's name: the branches that run, worked out without the app's code, so that a wrong preview shows. */
export type Ways = Record<string, (record: Body, initiator: { userId: string; deptIds: string[] }) => string | string[]>

/** A branch, and the node where it leaves the line. */
export interface Place {
  fork: FlowNode
  branch: FlowNode
}

const user = (nickName: string): AssignedUser => {
  const { userId, avatar, jobs } = person(nickName)
  return { id: userId, name: nickName, avatar, type: 'user', deptId: jobs[0]!.deptId, deptName: jobs[0]!.deptName }
}

const post = (jobName: string) => {
  const holders = members.filter((member) => member.jobName === jobName)
  if (!holders.length) throw new Error(`Nobody is ${jobName}; see data/people.ts`)
  return { id: holders.map(({ jobId }) => jobId).join(), jobCode: holders[0]!.jobCode, jobName, typeId: '0' }
}

const duties: [RegExp, string][] = [
  [/成本/, '朱核实'],
  [/负责人|总监|审批/, '魏金衡'],
  [/出纳|付款办理|收款办理|退款办理/, '陶出纳'],
  [/./, '姜会平'],
]

/** Who handles a node: people by name, the holders of posts, or those in a field of the record. */
export const by = {
  people: (...names: string[]): Assignment => ({ assignedType: 'ASSIGN_USER', assignedUser: names.map(user) }),
  /** The holders of posts; who submits picks among them. */
  posts: (...names: string[]): Assignment => ({ assignedType: 'ASSIGN_LEADER', assignedDept: names.map(post), assignedDeptType: '0' }),
  /** A step about money, by its name: nobody pays what he has approved. */
  finance: (step: string): Assignment => by.people(duties.find(([named]) => named.test(step))![1]),
  initiator: { assignedType: 'SELF' } as Assignment,
  choice: (multiple = false): Assignment => ({ assignedType: 'SELF_SELECT', selfSelect: { multiple } }),
  /** Whom the handler of another node picks, from everybody or from the holders of posts. */
  choiceAt: (node: string, nodeName: string, ...posts: string[]): Assignment => ({
    assignedType: 'OTHER_SELECT',
    otherSelect: { multiple: true },
    assignedNode: [node],
    assignedNodeName: nodeName,
    ...(posts.length && { isAssignedDeptType: true, assignedDept: posts.map(post), assignedDeptType: '0' }),
  }),
  leader: (level = 1): Assignment => ({ assignedType: 'LEADER', leader: { level } }),
  allLeaders: { assignedType: 'LEADER_TOP' } as Assignment,
  role: (...names: string[]): Assignment => ({ assignedType: 'ROLE', role: names.map((name) => ({ name })) }),
  field: (field: string): Assignment => ({ assignedType: 'FORM_USER', formUser: itemId(field) }),
  departmentField: (field: string): Assignment => ({ assignedType: 'FORM_DEPT', formDept: itemId(field) }),
  nobody: { assignedType: 'REFUSE' } as Assignment,
}

const itemId = (field: string) => `item_${field}`

type More = Omit<NodeProps, keyof Assignment> & { id?: string }
const node = (type: NodeType, name: string, { id = '', ...props }: More & Assignment = {}, more?: Partial<FlowNode>): FlowNode => ({
  id,
  type,
  name,
  props,
  ...more,
})

export const approval = (name: string, people: Assignment, more?: More) => node('APPROVAL', name, { phase: 'audit', ...people, ...more })
export const task = (name: string, people: Assignment, more?: More) => node('TASK', name, { phase: 'handle', ...people, ...more })
export const copy = (name: string, people: Assignment, more?: More) => node('CC', name, { ...people, ...more })
export const step = (type: 'DELAY' | 'TRIGGER' | 'EMPTY', name = '') => node(type, name)

/** A condition on a field of the record. Several operands are a list. */
export function when(field: string, compare: string, operands: unknown, valueType?: Condition['valueType']): Condition {
  const value = Array.isArray(operands) ? operands : [operands]
  const type = typeof value[0] === 'number' ? 'Number' : 'String'
  return { id: itemId(field), title: field, valueType: valueType ?? type, compare, value }
}
/** Compares two fields of the record, as numbers. */
export const whenField = (field: string, compare: string, other: string): Condition => ({
  ...when(field, compare, itemId(other), 'Number'),
  valueSource: '1',
})
/** Holds for processes of these people, or of someone in these departments. */
export const whenBy = (...initiators: { type: 'user' | 'dept'; id: string }[]) => when('', '=', initiators, 'User')

/** One way of a fork. All its conditions must hold, unless they come in `groups`. Without conditions it is taken when no other way is. */
export function branch(name: string, conditions: Condition[] | Pick<NodeProps, 'groups' | 'groupsType'>, ...nodes: FlowNode[]) {
  const all: NodeProps = { groups: Array.isArray(conditions) && conditions.length ? [{ groupType: 'AND', conditions }] : [], groupsType: 'AND' }
  return node('EMPTY', name, Array.isArray(conditions) ? all : conditions, { children: chain(nodes) })
}

const fork =
  (type: NodeType, branchType: NodeType) =>
  (name: string, ...branchs: FlowNode[]) =>
    node(type, name, {}, { branchs: branchs.map((each) => ({ ...each, type: branchType })) })

/** The first branch that fits, every branch that fits, or all of them side by side. */
export const oneOf = fork('CONDITIONS', 'CONDITION')
export const eachOf = fork('INCLUSIVES', 'INCLUSIVE')
export const allOf = fork('CONCURRENTS', 'CONCURRENT')

const chain = (nodes: FlowNode[]) => nodes.reduceRight<FlowNode | undefined>((children, each) => ({ ...each, children }), undefined)

export interface FlowSettings {
  /** What the flow is about, such as 请假申请. */
  name: string
  nodes: FlowNode[]
  ways?: Ways
  /** Labels of the record's fields. */
  titles?: Record<string, string>
  /** Whether it may be started; a flow that isn't is only shown. */
  published?: boolean
  listedAs?: string
  /** What its first step is called, where it goes on with a record. */
  begins?: string
}

const flows = new Map<string, Flow>()

/** Sets how the records of a flow code are approved. A code of the app without a definition has the plain one. */
export function defineFlow(formCode: string, { name, nodes, ways = {}, titles = {}, published = true, listedAs, begins = '发起人' }: FlowSettings) {
  const process = { ...node('ROOT', begins, { id: 'root' }), children: chain(nodes) }
  const flow: Flow = {
    formCode,
    name,
    listedAs,
    definition: { formId: `form_${formCode}`, ...(published && { processDefId: `${formCode}:1` }), formItems: [], process },
    nodes: new Map(),
    within: new Map(),
    ways,
  }
  const roles = new Map<string, Set<string>>(Object.keys(titles).map((field) => [itemId(field), new Set()]))
  const note = (item: unknown, role?: string) => {
    if (!item) return
    const keys = roles.get(String(item)) ?? new Set()
    roles.set(String(item), role ? keys.add(role) : keys)
  }

  const index = (each: FlowNode | undefined, place?: Place): void => {
    if (!each) return
    each.id ||= `node_${flow.nodes.size}`
    if (flow.nodes.has(each.id)) throw new Error(`${formCode}: two nodes are called ${each.id}`)
    flow.nodes.set(each.id, each)
    if (place) flow.within.set(each.id, place)
    note(each.props.formUser, 'formUser')
    note(each.props.formDept)
    for (const { id, valueType, valueSource, value } of each.props.groups?.flatMap(({ conditions }) => conditions) ?? []) {
      if (valueType !== 'User') note(id, 'condition')
      if (valueSource) note(value[0], 'condition')
    }
    each.branchs?.forEach((branch) => index(branch, { fork: each, branch }))
    index(each.children, place)
  }
  index(process)
  for (const [id, keys] of roles) {
    const field = id.slice(itemId('').length)
    flow.definition.formItems.push({ id, name: field, title: titles[field] ?? field, keyType: [...keys].join() })
  }
  flows.set(formCode, flow)
}

export const isDefined = (formCode: string) => flows.has(formCode)

export function flowOf(formCode: string) {
  if (!formCode) throw new Refusal('缺少流程编码')
  if (flows.has(formCode)) return flows.get(formCode)!
  // A misspelt one would show the wrong approvers. Some have an ending of their own, such as the number of their kind.
  if (!Object.keys(forms).some((known) => formCode.startsWith(known))) throw new Refusal(`没有这个流程编码：${formCode}`)
  defineFlow(formCode, plain(formCode))
  return flows.get(formCode)!
}

const plain = (formCode: string): FlowSettings => ({
  name: flowNames[formCode] ?? '业务审批',
  nodes: [approval('部门负责人审批', by.people('赵铁柱')), approval('总监审批', by.people('周明远'))],
})
