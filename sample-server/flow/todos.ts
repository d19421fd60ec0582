import { day, during, matches, now, Refusal, type Body } from '../basics'
import { dueDay, subjectOf } from './about'
import { asksForPeople, processes, type Task } from './engine'

const isCopy = ({ node }: Task) => node.type === 'CC'

const tasksOf = (userId: string) => processes.flatMap(({ tasks }) => tasks).filter(({ handler }) => handler.id === userId)

/** What has come or was handled last stands first. */
const newestFirst = (tasks: Task[]) => {
  const time = ({ doneTime, createTime }: Task) => doneTime ?? createTime
  return tasks.sort((a, b) => time(b).localeCompare(time(a)) || b.taskId.localeCompare(a.taskId))
}

export const pending = (userId: string) => newestFirst(tasksOf(userId).filter(({ doneTime }) => !doneTime))
const handled = (userId: string) => newestFirst(tasksOf(userId).filter(({ doneTime }) => doneTime))

/** The record's own day, or else the third one from when the task came. */
const deadlineOf = ({ process: { record }, createTime }: Task) => `${dueDay(record, createTime) ?? during(createTime, () => day(3))} 18:00`

/** The app knows some forms by the whole title. There the step says what it is about. */
function wordsOf({ process: { flow, title, record }, node }: Task) {
  const step = flow.name.endsWith(node.name) ? flow.name : `${flow.name}-${node.name}`
  const subject = subjectOf(record)
  if (flow.listedAs === 'e_rectification_task') return { title, step: subject ? `${step}：${subject}` : step }
  return { title: title.includes('：') || title.includes(subject) ? title : `${title}：${subject}`, step }
}

/** Their forms ask whoever approves for amounts or a verdict. */
const asksForMore =
  /^(c_|e_engineering_plan_category[34]|p_material_expense_claim|p_calculation|f_loan_bill|f_reimbursement_bill|f_proceeds_first_proceed|e_inspection_rectification_charge)/

/** Whether the list offers to agree without opening the form: only where that asks for nothing. */
function isQuick(task: Task) {
  const { type, props } = task.node
  const isPlain = type === 'APPROVAL' && props.phase === 'audit' && props.actions?.agree !== false
  return isPlain && !task.doneTime && !asksForMore.test(task.process.flow.formCode) && !asksForPeople(task)
}

export function todoRow(task: Task) {
  const { taskId, handleId, process, createTime, doneTime, urges } = task
  const { flow, businessId, record } = process
  const deadline = deadlineOf(task)
  const { title, step } = wordsOf(task)
  return {
    id: taskId,
    handleId,
    businessId,
    businessCode: flow.listedAs ?? flow.formCode,
    type: isCopy(task) ? '3' : '1',
    title,
    transactionName: isCopy(task) ? `${flow.name}-抄送` : step,
    deadline,
    createTime,
    urgeTime: urges.at(-1)?.createTime,
    redLight: !doneTime && deadline < now() ? '1' : '0',
    isShowAgree: isQuick(task) ? 0 : 1,
    flowStatus: record.flowStatus,
    teamFlowStatus: record.teamFlowStatus,
    taskHandledById: record.taskHandledById,
    rectificationTeamId: record.rectificationTeamId,
  }
}

/** The rows of a tab that the search finds. */
export const listTodos = (userId: string, { type, vagueSearch }: Body) =>
  (Number(type) === 2 ? handled(userId) : pending(userId)).map(todoRow).filter((row) => matches(row, vagueSearch, ['title', 'transactionName']))

export function findTask(wanted: { taskId?: string; handleId?: string }) {
  const task = processes.flatMap(({ tasks }) => tasks).find(({ taskId, handleId }) => taskId === wanted.taskId || handleId === wanted.handleId)
  if (!task) throw new Refusal('待办不存在')
  return task
}

/** Carbon copies are done when they have been read. */
export const readCopies = (tasks: Task[]) => tasks.filter(isCopy).forEach((task) => (task.doneTime = now()))
