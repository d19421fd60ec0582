/*
 * Answers questions about a running process and passes the handlers' actions on to the engine.
 * Most requests name a process instance, which `findProcess` resolves; `steps` searches by form
 * and record instead and serves two requests that differ only in a field name. The processes and
 * their tasks belong to the engine, so no state is kept here, and an action that is not allowed
 * ends in a Refusal.
 */
import * as api from '@/api'
import { area, Refusal } from '../kit'
import { flowOf } from '../flow/definitions'
import { cancelProcess, findProcess, handleTask, processes, revokeStep, namedPeople, urge, waitingTasks, type Params, type Process } from '../flow/engine'

/** The steps of a record's processes, with those that wait at the end. */
function steps(formCode: string, businessId: string) {
  // A process counts when its form has this code or is listed under it, and when it belongs to the
  // record. Past entries carry nextMark '0' and waiting tasks '1'; no match gives an empty list.
  return processes
    .filter(({ flow, ...process }) => [flow.formCode, flow.listedAs].includes(formCode) && process.businessId === businessId)
    .flatMap((process) => [
      ...process.entries.map((entry) => ({ ...entry, flowId: entry.id, tableName: formCode, nextMark: '0' })),
      ...waitingTasks(process).map(({ taskId, node, handler, urges }) => ({
        id: taskId,
        flowId: taskId,
        tableName: formCode,
        taskKey: node.id,
        taskNodeName: node.name,
        currentTaskId: taskId,
        handleById: handler.id,
        handleBy: handler.name,
        deptName: handler.deptName,
        nextMark: '1',
        urgeProcesses: urges,
      })),
    ])
}

const labels = { agree: '同意', refuse: '拒绝', transfer: '转交', afterAdd: '加签', recall: '退回' }

/** What a node lets its handler do. */
function operationPerm(process: Process, nodeId: string) {
  const node = process.flow.nodes.get(nodeId)
  if (!node) throw new Refusal(`流程没有节点 ${nodeId}`)
  const { type, props } = node
  const entries = Object.entries(labels).map(([action, label]) => {
    // False hides the action and a text replaces the standard label. Without either, 'agree' reads
    // 提交 on a TASK node and 同意 elsewhere. A ROOT node shows no action, whatever it sets.
    const own = props.actions?.[action as keyof typeof labels]
    const alisa = own || (action === 'agree' && type === 'TASK' ? '提交' : label)
    return [action, { show: own !== false && type !== 'ROOT', hidden: false, alisa }]
  })
  return Object.fromEntries(entries)
}

/** The footer's codes of the actions, as older forms send them. */
const actionCodes: Record<string, Params['action']> = { '1': 'agree', '6': 'agree', '-1': 'refuse', '2': 'transfer', '5': 'afterAdd', '0': 'recall' }

export default area({
  // With an instance id the definition comes from that process, otherwise from the form code
  // alone.
  [api.flowDetail]: ({ formCode, instanceId }) => (instanceId ? findProcess(instanceId).flow : flowOf(formCode)).definition,
  [api.flowProgress]: ({ instanceId, nodeId }) => ({ operationPerm: operationPerm(findProcess(instanceId), nodeId) }),
  [api.getAllUserTaskVariable]: ({ instanceId }) => namedPeople(findProcess(instanceId)).map(([nodeId, people]) => ({ [nodeId]: people })),
  [api.listOperateFlow]: ({ formCode, businessId }) => steps(formCode, businessId),
  [api.listByBusinessIdAndTableName]: ({ tableName, businessId }) => steps(tableName, businessId),

  [api.process_task_cancel]: ({ processInstanceId }, { user }) => {
    const process = findProcess(processInstanceId)
    // Checked before the engine is called, so a refused request leaves the process as it was.
    if (process.initiator.userId !== user.userId) throw new Refusal('只有发起人可以撤销')
    cancelProcess(process, user)
  },
  [api.process_task_revoke]: ({ processInstanceId }, { user }) => revokeStep(findProcess(processInstanceId), user),
  [api.processUrgeProcess]: ({ processInstanceId, urgeUserTasks, content }, { user }) =>
    urge(
      findProcess(processInstanceId),
      user,
      urgeUserTasks.map(({ taskId }: { taskId: string }) => taskId),
      content,
    ),

  [api.getFlow_curr]: ({ processInstanceId }) =>
    waitingTasks(findProcess(processInstanceId)).map(({ taskId, node }) => ({ taskId, taskKey: node.id, taskNodeName: node.name })),
  [api.task_getPreOneIncomeNode]: ({ processInstanceId, opinion }, { user }) => revokeStep(findProcess(processInstanceId), user, opinion),
  [api.transferTask_sub]: ({ processInstanceId, processHandlerParams, taskId, auditStatus, opinion, userId, targetNode }, { user }) => {
    const instanceId = processHandlerParams?.instanceId ?? processInstanceId
    // Either the instance id or the id of one of its tasks is enough to find the process.
    const process = processes.find((each) => each.instanceId === instanceId || each.tasks.some((task) => task.taskId === taskId))
    if (!process) throw new Refusal('流程不存在')
    // Newer forms send what they would send with their record.
    const params = processHandlerParams ?? { action: actionCodes[auditStatus], comment: { text: opinion }, targetUser: userId, targetNode }
    handleTask(process, user, params, { taskId })
  },
})
