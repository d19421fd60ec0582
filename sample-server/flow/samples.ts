import { person } from '../data/people'
import { urge, waitingTasks } from './engine'
import { pending } from './todos'

/** One of the latest items of the manager has been urged. */
export function fillTodos() {
  const { process } = pending(person('周明远').userId)[9]!
  urge(
    process,
    process.initiator,
    waitingTasks(process).map(({ taskId }) => taskId),
    '请尽快处理一下此任务',
  )
}
