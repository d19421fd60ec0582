import type {
  AssignedType,
  FlowNode,
  FlowNodeRow,
  FlowRecord,
  JobUserQuery,
  NodeProps,
  NodeType,
  NodeUserChoice,
  OperatedFlowEntry,
  OrgNode,
  PanelInputs,
  Person,
} from '../types'
import { distinct, distinctBy, listOf } from './values'

export interface PeopleContext {
  /** Who started the process. Of a running one only the names are known. */
  initiator: Partial<Person>
  /** Where the record stands. */
  nodeId?: string
}

const joined = (texts: (string | undefined)[]) => texts.filter(Boolean).join()

/** People, and the fields in which a row or the state names them. */
export const named = (users: Person[]) => ({
  users,
  userId: joined(users.map(({ userId }) => userId)),
  nickName: joined(users.map(({ nickName }) => nickName)),
  deptId: distinct(users.flatMap(({ deptId }) => listOf(deptId))).join(),
  deptName: distinct(users.flatMap(({ deptName }) => listOf(deptName))).join(),
})

/** Who started a running process: its last start, since it may have come back. */
export function startedBy(entries: readonly OperatedFlowEntry[], formCode: string): Partial<Person> {
  const start = entries.findLast(({ tableName, taskKey }) => tableName === formCode && taskKey === 'root')
  return { nickName: start?.handleBy, deptName: start?.deptName }
}

// Rows

const labels: Partial<Record<NodeType, string>> = { ROOT: '发起人', APPROVAL: '审批人', TASK: '办理人', CC: '抄送人' }

const descriptions: Partial<Record<AssignedType, (work: string, props: NodeProps) => string>> = {
  ASSIGN_USER: (work) => `指定${work}人`,
  ASSIGN_LEADER: () => '指定部门的领导',
  SELF: (work) => `发起人自己${work}`,
  SELF_SELECT: (work) => `自选${work}人`,
  LEADER_TOP: (work) => `连续多级主管${work}`,
  LEADER: (work, { leader: { level = 1 } = {} }) => (level === 1 ? `直接主管${work}` : `第${level}级主管${work}`),
  ROLE: (work, { role = [] }) => `由角色[${role.map(({ name }) => name).join()}]${work}`,
  FORM_USER: (work) => `由表单字段内人员${work}`,
  FORM_DEPT: (work) => `由表单部门内主管${work}`,
  REFUSE: () => '流程此处将被自动驳回',
}

const namedReaders: AssignedType[] = ['ASSIGN_LEADER', 'SELF_SELECT', 'FORM_USER']
const namedHandlers: AssignedType[] = [...namedReaders, 'LEADER_TOP', 'LEADER', 'ROLE', 'FORM_DEPT']

/** The row of a node; nodes without people have none. */
export function nodeRow(node: FlowNode, { initiator, nodeId = '' }: PeopleContext): FlowNodeRow[] {
  const { id, name: title, type: nodeType, props = {} } = node
  const name = labels[nodeType]
  if (!name) return []
  const row = { id, title, name, nodeType, isSelect: false, users: [] }
  if (nodeType === 'ROOT') return [{ ...row, nickName: initiator.nickName, deptName: initiator.deptName }]

  const isCopy = nodeType === 'CC'
  const data = isCopy ? readerProps(props) : props
  const work = nodeType === 'TASK' ? '办理' : '审批'
  return [
    {
      ...row,
      data,
      mode: data.mode,
      multiple: isCopy || isMultiple(data),
      isSelect: isNamed(data, isCopy ? namedReaders : namedHandlers, nodeId),
      desc: isCopy ? (data.shouldAdd ? '可添加抄送人' : '') : (descriptions[data.assignedType!]?.(work, data) ?? ''),
      ...knownPeople(data, initiator),
    },
  ]
}

/** Whether the user names the people. */
const isNamed = ({ assignedType, assignedNode }: NodeProps, types: AssignedType[], nodeId: string) =>
  assignedType === 'OTHER_SELECT' ? Boolean(assignedNode?.includes(nodeId)) : types.some((type) => type === assignedType)

/** Readers are found in the order of people, positions, then the node's own way, and may always be missing. */
const readerProps = (props: NodeProps): NodeProps => ({
  ...props,
  nobody: props.nobody ?? { nobodyFlag: true },
  assignedType: props.assignedUser?.length ? 'ASSIGN_USER' : props.assignedDept?.length ? 'ASSIGN_LEADER' : props.assignedType,
})

const isMultiple = ({ assignedType, selfSelect, otherSelect }: NodeProps) =>
  assignedType === 'ASSIGN_LEADER' ||
  Boolean((assignedType === 'SELF_SELECT' && selfSelect?.multiple) || (assignedType === 'OTHER_SELECT' && otherSelect?.multiple))

function knownPeople({ assignedType, assignedUser = [] }: NodeProps, { userId, nickName = '', deptId, deptName }: Partial<Person>) {
  if (assignedType === 'ASSIGN_USER') return named(assignedUser.map(({ id, name, ...more }) => ({ ...more, userId: id, nickName: name })))
  if (assignedType !== 'SELF') return {}
  return userId ? named([{ userId, nickName, deptId, deptName, type: 'user' }]) : { nickName, deptName }
}

// Choices

/** Shows whom earlier submissions named. Only the node that named them may change that. */
export const applyChoices = (rows: FlowNodeRow[], choices: readonly NodeUserChoice[], nodeId?: string) =>
  rows.map((row) => {
    const chosen = choices.find((choice) => row.id in choice)?.[row.id] ?? []
    if (!chosen.length) return row
    const isSelect = chosen[0]!.submitNodeId === nodeId || (row.isSelect && row.data?.assignedType === 'OTHER_SELECT')
    // A node that was left empty has an entry without an id.
    const people = chosen.filter(({ id }) => id).map((person) => ({ ...person, userId: person.id, nickName: person.name ?? '' }))
    return { ...row, isSelect, ...named(people) }
  })

export const asFixed = (rows: FlowNodeRow[]) => rows.map((row) => ({ ...row, isSelect: false }))

/** Among whom a row's people are chosen; the flow engine finds the others by itself. */
export function candidatesOf({ isSelect, data }: FlowNodeRow): 'holders' | 'everyone' | undefined {
  if (!isSelect) return
  switch (data?.assignedType) {
    case 'ASSIGN_LEADER':
      return 'holders'
    case 'SELF_SELECT':
      return 'everyone'
    case 'OTHER_SELECT':
      return data.isAssignedDeptType ? 'holders' : 'everyone'
  }
}

/** Asks for the holders of a node's positions in the record's project or department. */
export function positionQuery({ data = {} }: FlowNodeRow, record: FlowRecord, inputs: PanelInputs): JobUserQuery {
  const { assignedDept = [], assignedDeptType } = data
  const { engineeringProp = 'engineeringId', deptProp = '', useDeptProp } = inputs
  const hasOwnTypes = assignedDeptType === '0'
  const types = hasOwnTypes ? distinct(assignedDept.map(({ typeId }) => typeId)) : [assignedDeptType]
  return {
    jobCodeMapList: types.map((typeId) => {
      const positions = assignedDept.filter((position) => !hasOwnTypes || position.typeId === typeId)
      return {
        // A position that only has a code carries it as its id, too.
        jobIdList: distinct(positions.flatMap(({ id, jobCode }) => (id === jobCode ? [] : listOf(id)))),
        jobCodes: joined(distinct(positions.map(({ jobCode }) => jobCode))),
        typeId,
      }
    }),
    engineeringId: record[engineeringProp] || undefined,
    [useDeptProp && deptProp ? deptProp : 'deptId']: record[deptProp] || undefined,
  }
}

/** Names the only candidate at once, and forgets an earlier choice that has left the candidates. */
export function fillCandidates(row: FlowNodeRow, people: readonly Person[]): FlowNodeRow {
  // Who holds two positions is listed twice.
  const candidates = distinctBy(people, ({ userId }) => userId)
  if (!candidates.length) return { ...row, ...named([]), placeholder: '该岗位无人员，请联系人事处理' }
  if (candidates.length === 1) return { ...row, ...named([{ ...candidates[0]!, type: 'user' }]) }
  const isCurrent = row.users.every(({ userId }) => candidates.some((candidate) => candidate.userId === userId))
  return isCurrent ? row : { ...row, ...named([]) }
}

/** Everybody in an organisation. */
export const peopleIn = (nodes: readonly OrgNode[] = []): Person[] =>
  nodes.flatMap(({ userSimpleInfoVoList = [], childrenList, sysJobList }) => [...userSimpleInfoVoList, ...peopleIn(childrenList), ...peopleIn(sysJobList)])
