import { matches, now, Refusal, type Body } from '../basics'
import { processes, type Task } from './engine'

const isCopy = ({ node }: Task) => node.type === 'CC'

const tasksOf = (userId: string) => processes.flatMap(({ tasks }) => tasks).filter(({ handler }) => handler.id === userId)

/** The latest first, as the to-do centre has them. */
const newestFirst = (tasks: Task[]) => tasks.sort((a, b) => b.createTime.localeCompare(a.createTime) || b.taskId.localeCompare(a.taskId))

export const pending = (userId: string) => newestFirst(tasksOf(userId).filter(({ isDone }) => !isDone))
const handled = (userId: string) => newestFirst(tasksOf(userId).filter(({ isDone }) => isDone))

export function todoRow(task: Task) {
  const { taskId, handleId, process, node, deadline, createTime, urges } = task
  const { flow, title, businessId, record } = process
  return {
    id: taskId,
    handleId,
    businessId,
    businessCode: flow.listedAs ?? flow.formCode,
    type: isCopy(task) ? '3' : '1',
    title,
    transactionName: isCopy(task) ? `${flow.name}-抄送` : `${flow.name}-${node.name}`,
    deadline,
    createTime,
    urgeTime: urges.at(-1)?.createTime,
    redLight: !task.isDone && deadline < now() ? '1' : '0',
    isShowAgree: node.props.quickAgree ? 0 : 1,
    flowStatus: record.flowStatus,
    teamFlowStatus: record.teamFlowStatus,
    taskHandledById: record.taskHandledById,
    rectificationTeamId: record.rectificationTeamId,
  }
}

/** The rows of a tab that the search finds. */
export const listTodos = (userId: string, { type, vagueSearch }: Body) =>
  (Number(type) === 2 ? handled(userId) : pending(userId)).map(todoRow).filter((row) => matches(row, vagueSearch, ['title']))

export function findTask(wanted: { taskId?: string; handleId?: string }) {
  const task = processes.flatMap(({ tasks }) => tasks).find(({ taskId, handleId }) => taskId === wanted.taskId || handleId === wanted.handleId)
  if (!task) throw new Refusal('待办不存在')
  return task
}

/** Carbon copies are done when they have been read. */
export const readCopies = (tasks: Task[]) => tasks.filter(isCopy).forEach((task) => (task.isDone = true))
