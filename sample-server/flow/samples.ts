import { person } from '../data/people'
import { urge, waitingTasks } from './engine'
import { pending } from './todos'

/** Some of what waits for the manager can be agreed to without opening it, and one item has been urged. */
export function fillTodos() {
  const [first, ...others] = pending(person('周明远').userId).filter(({ node }) => node.type === 'APPROVAL')
  for (const { node } of [first!, ...others.slice(0, 2)]) node.props.quickAgree = true
  urge(
    first!.process,
    first!.process.initiator,
    waitingTasks(first!.process).map(({ taskId }) => taskId),
    '请尽快处理一下此任务',
  )
}
