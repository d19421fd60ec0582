import dayjs from 'dayjs'
import { newId } from '../basics'
import { people, person } from '../data/people'
import { approval, by, copy, defineFlow, flowOf, isDefined } from './definitions'
import { agreeForSample, startProcess, urge, waitingTasks } from './engine'
import { flowNames } from './names'
import { pending } from './todos'

const manager = person('周明远')

/** An item of a flow whose records nobody has made yet: only the to-do centre knows it. */
function start(formCode: string, index: number) {
  const initiator = people[(index * 7 + 5) % people.length]!
  const title = `${initiator.nickName}提交的${flowNames[formCode]}`
  const record = { id: newId(), title, status: 1, createBy: initiator.nickName, createById: initiator.userId }
  return startProcess({ flow: flowOf(formCode), title, businessId: record.id, record, initiator, choose: () => [] })
}

const date = (hours: number) => dayjs().subtract(hours, 'hour').format('YYYY-MM-DD HH:mm:ss')

/** Fills the manager's lists from the flow codes that no record type uses. */
export function fillTodos(known: Set<string>) {
  const [read, quick, ...codes] = Object.keys(flowNames).filter((code) => !known.has(code) && !isDefined(code))
  if (!read || !quick) return
  const reader = copy('抄送工程总监', by.people('周明远'))
  defineFlow(read, { name: flowNames[read]!, nodes: [reader, approval('总经理审批', by.people('林国栋'))] })
  const [first, second] = ['赵铁柱', '周明远'].map((name) => approval(`${name}审批`, by.people(name), { quickAgree: true }))
  defineFlow(quick, { name: flowNames[quick]!, nodes: [first!, second!] })

  for (let index = 0; index < 3; index++) start(read, index)
  for (let index = 0; index < 2; index++) agreeForSample(start(quick, index))
  for (let index = 0; index < 6; index++) {
    const process = start(codes[index % codes.length] ?? quick, index)
    agreeForSample(process)
    agreeForSample(process)
  }
  for (let index = 0; pending(manager.userId).length < 26; index++) agreeForSample(start([quick, ...codes][index % (codes.length + 1)]!, index))

  pending(manager.userId).forEach((task, index) => {
    task.createTime = date(index * 5 + 1)
    task.deadline = date(index * 5 - 72)
  })
  const urged = pending(manager.userId).find(({ node }) => node.type !== 'CC')!
  urge(
    urged.process,
    urged.process.initiator,
    waitingTasks(urged.process).map(({ taskId }) => taskId),
    '请尽快处理一下此任务',
  )
}
