/*
 * Runs approval flows in memory: a process walks a record through its flow's tree of nodes and
 * opens tasks for the people who have to handle them. Starting a process or handling a task checks
 * the input first, then writes an entry with note, and only then opens tasks, because note empties
 * the list of opened tasks that a revocation relies on. reach and leave call one another to move
 * on: reach deals with the node arrived at, while leave looks for what follows it, climbing out of
 * a branch if need be, and ends the process as approved when nothing does. Both stop once
 * endStatus is set. settle closes the step by copying the outcome onto the record.
 */
import { departments, members, people, person, personById, withDepartments, type Person } from '../data/people'
import type { FileRecord } from '../files'
import { day, during, hoursAgo, hoursSince, ids, inItsTime, newId, now, Refusal, someOf, type Body } from '../basics'
import { dayOfStep } from './about'
import { runningBranches } from './conditions'
import type { Flow, FlowNode, Place } from './definitions'
import { holdersOf, leadersOf } from './people'

/** Someone who is named for a node. */
export interface Assignee {
  id: string
  name: string
  deptId: string
  deptName: string
  /** Where the choice was made. */
  submitNodeId?: string
}

export interface Task {
  taskId: string
  /** The user's handling of it. */
  handleId: string
  process: Process
  node: FlowNode
  handler: Assignee
  /** Others who handle the same node after this task, one after the other. */
  next: Assignee[]
  createTime: string
  /** When it was handled, or the copy read. */
  doneTime?: string
  urges: { id: string; createById: string; createBy: string; createTime: string; content: string }[]
}

/** A step that was taken. */
interface Entry {
  id: string
  /**
   * Id of the node, by which revokeStep finds its way back.
   */
  taskKey: string
  taskNodeName: string
  handleById: string
  handleBy: string
  deptName: string
  handleTime: string
  handleResult: string
  opinion: string
  fileInfoList: FileRecord[]
  isAuto: boolean
}

export interface Process {
  instanceId: string
  flow: Flow
  title: string
  businessId: string
  /** The business record itself: the conditions see its changes. */
  record: Body
  initiator: Person
  /** 0 while it runs, then how it ended: 1 approved, 2 cancelled, 3 refused. */
  endStatus: '0' | '1' | '2' | '3'
  /**
   * Handled tasks and copies stay in here beside the waiting ones; drop takes out those that
   * became void.
   */
  tasks: Task[]
  entries: Entry[]
  /** The people that were named for nodes. */
  choices: Map<string, Assignee[]>
  /** For a fork: how many of its branches are not yet through. */
  running: Map<string, number>
  /** The tasks that the last step led to. */
  opened: Task[]
  changed?: (record: Body) => void
}

/** What the approval footer sends with a record. */
export interface Params {
  action?: 'agree' | 'refuse' | 'transfer' | 'afterAdd' | 'recall'
  processUsers?: Record<string, Partial<Assignee>[]>
  targetUser?: string
  targetNode?: string
  targetListUserId?: string[]
  comment?: { text?: string }
  flowFileList?: FileRecord[]
}

/**
 * In order of starting, so the last match for a record is its latest process.
 */
export const processes: Process[] = []

/**
 * Compares object identity: a copy of a record has no processes here.
 */
export const processesOf = (record: Body) => processes.filter((each) => each.record === record)
export const forgetProcesses = (record: Body) => processesOf(record).forEach((each) => processes.splice(processes.indexOf(each), 1))

export const findProcess = (instanceId: unknown) => {
  const process = processes.find((each) => each.instanceId === instanceId)
  if (!process) throw new Refusal('流程不存在')
  return process
}

const isCopy = ({ node }: Task) => node.type === 'CC'
/**
 * Copies are left out, so an unread one neither holds up the flow nor disappears when the process
 * ends.
 */
export const waitingTasks = ({ tasks }: Process) => tasks.filter((task) => !task.doneTime && !isCopy(task))
/** The node that waits, by its name; nothing when the flow is over. */
export const waitingNode = (record: Body) => {
  const process = processesOf(record).at(-1)
  return process && waitingTasks(process)[0]?.node.name
}
/** Where a form names its task, it must be that one: the next step may be the user's as well. */
const taskOf = (process: Process, userId: string, taskId?: string) =>
  waitingTasks(process).find((task) => task.handler.id === userId && (!taskId || task.taskId === taskId))

const assignee = (someone: Person): Assignee => {
  const { userId: id, nickName: name, deptId, deptName } = withDepartments(someone)
  return { id, name, deptId, deptName }
}

interface Start {
  flow: Flow
  title: string
  businessId: string
  record: Body
  initiator: Person
  params?: Params
  /** Names people for a node that needs them and has none. The app has to do so itself. */
  choose?: (node: FlowNode) => Assignee[]
  /** Hears each change of the record. */
  changed?: (record: Body) => void
}

export const startProcess = (start: Start) => inItsTime(() => begin(start))

function begin({ params = {}, choose, ...about }: Start) {
  const { flow, initiator } = about
  if (!flow.definition.processDefId) throw new Refusal('流程未发布，发布后才能提交！')
  const process: Process = {
    ...about,
    instanceId: newId(),
    endStatus: '0',
    tasks: [],
    entries: [],
    choices: new Map(),
    running: new Map(),
    opened: [],
  }
  const root = flow.definition.process
  // Comes before the push: when people are missing this throws, and no half-started process stays
  // in the list.
  takeChoices(process, root, params, choose)
  processes.push(process)
  note(process, root, { ...params, by: assignee(initiator), result: '发起' })
  // Starting counts as the root's own step, so the walk goes on behind it. The root gets a task
  // only when the flow comes back to it.
  leave(process, root)
  settle(process)
  return process
}

/** What a handler does with the task: agree, unless the parameters say otherwise. */
export function handleTask(process: Process, user: Person, params: Params, { taskId, choose }: { taskId?: string; choose?: Start['choose'] } = {}) {
  const task = taskOf(process, user.userId, taskId)
  if (!task) throw new Refusal('该待办已被处理')
  const { node, handler } = task
  // Resolved before anything changes, so an unknown id refuses the whole step.
  const targets = ids(params.targetUser).map((id) => assignee(personById(id) ?? noPerson(id)))
  const done = (result: string) => note(process, node, { ...params, by: handler, result })
  switch (params.action) {
    case 'refuse':
      done('拒绝')
      // Has to precede end, which drops whatever still waits: without a doneTime this task would
      // vanish from what the user has handled. The same holds for goTo below.
      task.doneTime = now()
      end(process, '3')
      break
    case 'transfer':
      if (!targets.length) throw new Refusal('转交人不能为空')
      done('转交')
      task.doneTime = now()
      // Each target gets a task of his own with the same queue behind him. Transferring to A and B
      // while C is next opens [A, C] and [B, C]; unless the mode is AND, the first to agree
      // removes the other, and C is asked once.
      targets.forEach((target) => open(process, node, [target, ...task.next]))
      break
    case 'recall': {
      const { targetNode = '', targetListUserId = [] } = params
      const target = process.flow.nodes.get(targetNode)
      if (!target) throw new Refusal('退回节点不能为空')
      done('退回')
      task.doneTime = now()
      goTo(process, target, targetListUserId.length ? handlersOf(process, target).filter(({ id }) => targetListUserId.includes(id)) : undefined)
      break
    }
    default:
      // Runs before the entry is written, so a refusal for missing people leaves the task open and
      // the history unchanged.
      takeChoices(process, node, params, choose)
      done(params.action === 'afterAdd' ? '加签' : node.type === 'ROOT' ? '重新提交' : node.type === 'TASK' ? '提交' : '同意')
      // Added people go ahead of those already queued: with C next and A and B added, the queue
      // becomes A, B, C, and pass opens it for A.
      task.next.unshift(...(params.action === 'afterAdd' ? targets : []))
      pass(process, task)
  }
  settle(process)
}

/** For sample rows: whoever has the first open task agrees, some hours after the step before, and not before the day on which the record says he did. */
export function agreeForSample(process: Process) {
  const [task] = waitingTasks(process)
  if (!task) return
  const { record } = process
  const field = dayOfStep(task.node.name)
  const since = Math.min(hoursSince(process.entries.at(-1)!.handleTime), record[field] ? hoursSince(record[field]) : Infinity)
  // Places the step between the previous one and now. With 4 hours gone by and a draw of 3, half
  // the span caps the draw at 2, so the step happens 2 hours ago and still follows the one before.
  during(hoursAgo(since - Math.min(someOf(6), since / 2)), () => {
    if (record[field]) record[field] = day()
    // An empty choice keeps takeChoices from refusing; handlersOf then falls back on what the node
    // provides for having nobody.
    handleTask(process, personById(task.handler.id)!, {}, { taskId: task.taskId, choose: () => [] })
  })
}

const noPerson = (id: string): never => {
  throw new Refusal(`人员不存在：${id}`)
}

/** The initiator gives up. */
export function cancelProcess(process: Process, user: Person, opinion = '') {
  if (process.endStatus !== '0') throw new Refusal('流程已结束，不能撤销')
  note(process, process.flow.definition.process, { by: assignee(user), result: '撤销', comment: { text: opinion } })
  end(process, '2')
  settle(process)
}

/**
 * Automatic entries don't count: a node that passed by itself after somebody's step must not keep
 * him from revoking it.
 */
const lastStep = ({ entries }: Process) => entries.findLast(({ isAuto }) => !isAuto)
/**
 * Whoever has a waiting task in the process can't revoke, even if the last step was his.
 */
const isRevocable = (process: Process, userId: string) => process.endStatus === '0' && lastStep(process)?.handleById === userId && !taskOf(process, userId)

/** Who took the last step takes it back, as long as nobody has gone on. */
export function revokeStep(process: Process, user: Person, opinion = '') {
  if (!isRevocable(process, user.userId)) throw new Refusal('下一节点已处理，不能撤回')
  const node = process.flow.nodes.get(lastStep(process)!.taskKey)!
  // Must come before note, which empties opened. Copies that the step sent out are withdrawn too.
  drop(process, process.opened)
  note(process, node, { by: assignee(user), result: '撤回', comment: { text: opinion } })
  // Where colleagues still wait at the same node, only the user's own task is reopened; goTo would
  // drop theirs as well.
  if (waitingTasks(process).some((task) => task.node === node)) open(process, node, [assignee(user)])
  else goTo(process, node, [assignee(user)])
  settle(process)
}

export function urge(process: Process, user: Person, taskIds: string[], content: string) {
  const urged = waitingTasks(process).filter(({ taskId }) => taskIds.includes(taskId))
  if (!urged.length) throw new Refusal('没有可催办的待办')
  for (const { urges } of urged) urges.push({ id: newId(), createById: user.userId, createBy: user.nickName, createTime: now(), content })
}

/** Whom somebody chose for a node, or the record names. */
export function namedPeople(process: Process): [string, Assignee[]][] {
  // Tests for an entry, not for its length: a node with an empty choice is already listed from
  // choices.
  const inRecord = [...process.flow.nodes.values()].filter(({ id, props }) => props.assignedType === 'FORM_USER' && !process.choices.has(id))
  return [...process.choices, ...inRecord.map((node): [string, Assignee[]] => [node.id, assigneesOf(process, node)])]
}

/** What a record tells the user about its processes. */
export function flowOfRecord(record: Body, user: Person) {
  const linked = processesOf(record)
  const latest = linked.at(-1)
  if (!latest) return {}
  return {
    processParam: processParam(latest, user),
    processMessagesList: linked.map(({ flow, businessId, instanceId, endStatus }) => ({
      formCode: flow.formCode,
      businessId,
      instanceId,
      flowStatus: endStatus === '0' ? 'handle' : 'over',
      version: `${flow.name}（第 1 版）`,
    })),
  }
}

/** The signed-in user's part in a process. */
function processParam(process: Process, { userId }: Person) {
  const task = taskOf(process, userId)
  const isRunning = process.endStatus === '0'
  // The user's own tasks can't be urged by himself. The button is disabled once all of these carry
  // an urge of his, and a newly opened task enables it again.
  const others = waitingTasks(process).filter(({ handler }) => handler.id !== userId)
  const tookPart = process.entries.some(({ handleById }) => handleById === userId)
  return {
    nodeId: task?.node.id,
    taskId: task?.taskId,
    cancelVisible: isRunning && process.initiator.userId === userId,
    revokeVisible: isRevocable(process, userId),
    urgeProcessVisible: tookPart && others.length > 0,
    urgeProcessDisabled: others.length > 0 && others.every(({ urges }) => urges.some(({ createById }) => createById === userId)),
    refuseVisible: true,
  }
}

/** Keeps whom the handler named, and insists on those that the nodes ahead need. */
function takeChoices(process: Process, at: FlowNode, { processUsers = {} }: Params, choose: Start['choose'] = insist) {
  // Works on a copy that is stored at the end, so a refusal halfway leaves the earlier choices as
  // they were.
  const choices = new Map(process.choices)
  for (const [nodeId, chosen] of Object.entries(processUsers)) {
    // Entries without an id are skipped. Non-empty values that the form sent win over those looked
    // up for the person, for example another department.
    const named = chosen.filter(({ id }) => id).map((each) => ({ ...assignee(personById(each.id) ?? noPerson(each.id!)), ...filled(each) }))
    choices.set(nodeId, named)
  }
  // Looks only at nodes that the record leads to as it stands now; branches that don't apply
  // demand nobody.
  for (const node of ahead(process, at)) if (!choices.get(node.id)?.length && isToChoose(node, at)) choices.set(node.id, choose(node))
  process.choices = choices
}

/**
 * Drops empty values, which would otherwise overwrite the looked-up ones when spread.
 */
const filled = (each: object) => Object.fromEntries(Object.entries(each).filter(([, value]) => value))
const insist = ({ name }: FlowNode): never => {
  throw new Refusal(`${name}人员不能为空`)
}

function isToChoose({ type, props: { assignedType, assignedNode, nobody } }: FlowNode, at: FlowNode) {
  // A node with nobodyFlag has its own answer to having no handler, so nobody needs to be asked.
  if ((type !== 'APPROVAL' && type !== 'TASK') || nobody?.nobodyFlag) return false
  // With OTHER_SELECT the choice falls to the nodes listed in assignedNode; at other steps the gap
  // is no reason to refuse.
  return assignedType === 'SELF_SELECT' || assignedType === 'ASSIGN_LEADER' || (assignedType === 'OTHER_SELECT' && assignedNode!.includes(at.id))
}

/** Whether the handler has to name somebody for what follows. */
export const asksForPeople = ({ process, node }: Task) =>
  [...ahead(process, node)].some((each) => !process.choices.get(each.id)?.length && isToChoose(each, node))

/** The nodes that the record leads to from here. */
function* ahead(process: Process, from: FlowNode) {
  // Follows one line to its end. At a fork it goes into the running branches, then on behind the
  // fork; the fork itself is not yielded.
  function* line(first: FlowNode | undefined): Generator<FlowNode> {
    for (let node = first; node; node = node.children) {
      if (node.branchs) for (const branch of branchesOf(process, node)) yield* line(branch.children)
      else yield node
    }
  }
  // After the rest of its own line, climbs to the surrounding fork and continues behind that. From
  // N1 in a branch N1, N2 of a fork followed by N3, this yields N2, then N3, and nothing from the
  // sibling branches.
  for (let at: FlowNode | undefined = from; at; at = process.flow.within.get(at.id)?.fork) yield* line(at.children)
}

const branchesOf = ({ flow, record, initiator }: Process, fork: FlowNode) =>
  runningBranches(fork, { flow, record, initiator: { userId: initiator.userId, deptIds: initiator.jobs.map(({ deptId }) => deptId) } })

function reach(process: Process, node: FlowNode, named?: Assignee[]) {
  // An earlier branch of the same fork may have ended the process, for instance by an automatic
  // refusal.
  if (process.endStatus !== '0') return
  if (node.branchs) {
    const branches = branchesOf(process, node)
    if (!branches.length) return leave(process, node)
    // Set before the branches are entered, since an empty one is through at once and counts down.
    // With two branches, the first empty, it goes from 2 to 1, and the second one's end brings it
    // to 0.
    process.running.set(node.id, branches.length)
    return branches.forEach((branch) => leave(process, branch))
  }
  if (node.type === 'CC') {
    // Copies don't wait: after opening them the walk goes straight on to leave below.
    assigneesOf(process, node).forEach((reader) => open(process, node, [reader]))
  } else if (node.type === 'ROOT') {
    return open(process, node, [assignee(process.initiator)])
  } else if (node.type === 'APPROVAL' || node.type === 'TASK') {
    // A given list replaces the node's own handlers, even when it is empty; the node is then
    // passed over.
    const handlers = named ?? handlersOf(process, node)
    // In NEXT mode there is one task, with the others queued behind it; otherwise all handlers get
    // their tasks at once.
    if (node.props.mode === 'NEXT' && handlers.length) return open(process, node, handlers)
    if (handlers.length) return handlers.forEach((handler) => open(process, node, [handler]))
  }
  // Also reached when handlersOf found nobody. If it refused the process on that account, leave
  // returns without doing anything.
  leave(process, node)
}

function leave(process: Process, { id, children }: FlowNode): void {
  if (process.endStatus !== '0') return
  if (children) return reach(process, children)
  // No place means the outermost line has ended, which is approval.
  const place = process.flow.within.get(id)
  if (!place) return end(process, '1')
  const left = process.running.get(place.fork.id)! - 1
  process.running.set(place.fork.id, left)
  // The last branch to finish leaves the fork and so goes on behind it. Calling reach here would
  // start the branches again.
  if (!left) leave(process, place.fork)
}

/** A task is done; the node is through when nobody else has to handle it. */
function pass(process: Process, task: Task) {
  const { node, next } = task
  const others = waitingTasks(process).filter((each) => each !== task && each.node === node)
  task.doneTime = now()
  // Outside AND one agreement is enough, so tasks of others at this node become void.
  if (node.props.mode !== 'AND') drop(process, others)
  if (next.length) return open(process, node, next)
  // In AND mode with three handlers, the first and second agreement find others waiting and stop
  // here; the third moves on.
  if (node.props.mode !== 'AND' || !others.length) leave(process, node)
}

/** Back to a node of the same line. What runs in branches beside it goes on. */
function goTo(process: Process, target: FlowNode, handlers?: Assignee[]) {
  const places = placesOf(process.flow, target)
  // Waiting tasks in a sibling branch of a fork around the target, with the branch they count for.
  // If the target lies in no fork there are none, and everything waiting is dropped.
  const beside = waitingTasks(process).flatMap((task) => {
    const place = placesOf(process.flow, task.node).find(({ fork, branch }) => places.some((each) => each.fork === fork && each.branch !== branch))
    return place ? [{ task, place }] : []
  })
  drop(
    process,
    waitingTasks(process).filter((task) => !beside.some((each) => each.task === task)),
  )
  for (const { fork } of places) {
    const branches = new Set(beside.flatMap(({ place }) => (place.fork === fork ? [place.branch] : [])))
    // One for the target's own branch, plus one for each sibling still busy: two tasks in B and
    // one in C make 3. Going back from behind a fork finds 0 here; left so, leave would count to
    // -1 and the fork would not be left again.
    process.running.set(fork.id, branches.size + 1)
  }
  reach(process, target, handlers)
}

/** The branches around a node, from the inside out. */
function placesOf({ within }: Flow, node: FlowNode) {
  const places: Place[] = []
  for (let place = within.get(node.id); place; place = within.get(place.fork.id)) places.push(place)
  return places
}

function end(process: Process, endStatus: Process['endStatus']) {
  process.endStatus = endStatus
  // Removes tasks of others still waiting; handled ones and copies remain for the to-do lists.
  drop(process, waitingTasks(process))
}

const drop = (process: Process, dropped: Task[]) => void (process.tasks = process.tasks.filter((task) => !dropped.includes(task)))

/**
 * Needs at least one person. [A, B, C] makes a task for A with B and C queued; pass hands that
 * queue back to this function.
 */
function open(process: Process, node: FlowNode, [handler, ...next]: Assignee[]) {
  const task: Task = {
    taskId: newId(),
    handleId: newId(),
    process,
    node,
    handler: handler!,
    next,
    createTime: now(),
    urges: [],
  }
  process.tasks.push(task)
  process.opened.push(task)
}

interface Step extends Pick<Params, 'comment' | 'flowFileList'> {
  by?: Assignee
  result: string
}

function note(process: Process, node: FlowNode, { by, result, comment, flowFileList = [] }: Step) {
  // Only a person's step starts a new list. An automatic entry falls within such a step: if one
  // branch has just opened a task and the next passes by itself, that task must stay revocable.
  if (by) process.opened = []
  process.entries.push({
    id: newId(),
    taskKey: node.id,
    taskNodeName: node.name,
    handleById: by?.id ?? '',
    handleBy: by?.name ?? '系统',
    deptName: by?.deptName ?? '',
    handleTime: now(),
    handleResult: result,
    opinion: comment?.text ?? '',
    fileInfoList: flowFileList,
    isAuto: !by,
  })
}

/** Those who handle a node: its people, or whom it names for want of them. */
function handlersOf(process: Process, node: FlowNode): Assignee[] {
  const { assignedType, nobody } = node.props
  // More than a lookup from here on: without people this may write an entry or end the process.
  // namedPeople therefore calls assigneesOf.
  const found = assigneesOf(process, node)
  if (found.length) return found
  if (assignedType === 'REFUSE' || nobody?.handler === 'TO_REFUSE') {
    note(process, node, { result: '自动驳回' })
    end(process, '3')
    return []
  }
  if (nobody?.handler === 'TO_USER') return nobody.assignedUser ?? []
  if (nobody?.handler === 'TO_PASS' || (nobody?.nobodyFlag && !nobody.handler)) {
    note(process, node, { result: '自动通过' })
    return []
  }
  // With no rule for the gap, a fixed person steps in, so the flow doesn't pass the node
  // unhandled.
  return [assignee(person('周明远'))]
}

function assigneesOf({ flow, record, initiator, choices }: Process, { id, props }: FlowNode): Assignee[] {
  const chosen = choices.get(id)
  // A choice beats the node's own assignment; an empty one counts as none.
  if (chosen?.length) return chosen
  // The node names a form item by id; the item's name is the record's field that holds the user or
  // department ids.
  const field = (item?: string) => ids(record[flow.definition.formItems.find((each) => each.id === item)?.name ?? ''])
  switch (props.assignedType) {
    case 'ASSIGN_USER':
      return props.assignedUser!
    case 'ASSIGN_LEADER': {
      const jobCodeMapList = [{ jobCodes: props.assignedDept!.map(({ jobCode }) => jobCode).join() }]
      const holders = holdersOf({ jobCodeMapList, engineeringId: record.engineeringId, deptId: record.deptId })
      return holders.map(({ userId }) => assignee(personById(userId)!))
    }
    case 'SELF':
      return [assignee(initiator)]
    case 'LEADER':
      // Exactly one leader: level 2 takes the element at index 1. A level beyond the end gives
      // nobody, and handlersOf decides.
      return leadersOf(initiator)
        .slice(props.leader!.level - 1, props.leader!.level)
        .map(assignee)
    case 'LEADER_TOP':
      return leadersOf(initiator).map(assignee)
    case 'ROLE':
      return people.filter(({ jobs }) => jobs.some(({ jobName }) => props.role!.some(({ name }) => name === jobName))).map(assignee)
    case 'FORM_USER':
      // A person named twice gets one task, and unknown ids are skipped instead of refused.
      return [...new Set(field(props.formUser))].flatMap((userId) => personById(userId) ?? []).map(assignee)
    case 'FORM_DEPT': {
      const [deptId] = field(props.formDept)
      // The first listed member stands for the department.
      const lead = members.find((member) => member.deptId === deptId)
      return departments.some((each) => each.deptId === deptId) && lead ? [assignee(personById(lead.userId)!)] : []
    }
    default:
      return []
  }
}

/** The record says how its process stands. Older forms read the same under other names. */
function settle(process: Process) {
  const { record, instanceId, endStatus } = process
  const waiting = waitingTasks(process)
  // With parallel branches several nodes may wait; the first waiting task decides the status.
  const node = waiting[0]?.node
  const flowStatus = !node ? 'over' : node.type === 'ROOT' ? 'start' : node.props.phase
  // Joined by commas, so handlers 7 and 9 give "7,9".
  const taskHandledById = waiting.map(({ handler }) => handler.id).join()
  Object.assign(record, {
    processInstanceId: instanceId,
    flowStatus,
    processNode: flowStatus,
    endStatus,
    endState: endStatus,
    taskHandledById,
    currentUserId: taskHandledById,
    taskHandledBy: waiting.map(({ handler }) => handler.name).join(),
  })
  // Must stay last: the listener reads the new endStatus and may start another process on the same
  // record, whose own settle then has the final word on these fields.
  process.changed?.(record)
}
