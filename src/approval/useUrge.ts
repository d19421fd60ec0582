/*
 * Drives the sheet for urging handlers: `open` fills it from the steps in the shared state, and
 * `send` posts what it then holds. `open` has to come first, since the pending steps are taken
 * from the sheet. After success the state is marked and the panels are told, which read their
 * steps again.
 */
import { computed, reactive } from 'vue'
import { pendingHandlers, urgedNames, urgeTasks } from './core/urge'
import type { Ports } from './ports'
import type { HandleQuery, OperatedFlowEntry } from './types'

/** Reminds those whom a record waits for. */
export function useUrge(state: HandleQuery, ports: Ports, done?: () => unknown) {
  const sheet = reactive({
    open: false,
    pending: [] as OperatedFlowEntry[],
    userIds: [] as string[],
    content: '',
  })
  const userNames = computed(() => urgedNames(sheet.pending, sheet.userIds))

  function open() {
    const pending = pendingHandlers(state.showFlowList, ports.user().userId)
    // A single waiting handler is chosen beforehand; with two, `userIds` starts empty.
    const userIds = pending.length === 1 ? [pending[0]!.handleById] : []
    Object.assign(sheet, { open: true, pending, userIds, content: '请尽快处理一下此任务' })
  }

  async function send() {
    const { pending, userIds, content } = sheet
    // `refuse` throws, so nothing is asked or sent after it.
    if (!userNames.value || !content) ports.refuse('表单字段未填完，请检查后再操作', 3000)
    if (!(await ports.confirm())) return
    await ports.api.urge({
      processInstanceId: state.instanceId,
      businessId: state.businessId,
      businessCode: state.formCode,
      nodeId: state.nodeId,
      nodeName: pending[0]?.taskNodeName ?? '',
      content,
      urgeUserTasks: urgeTasks(pending, userIds),
    })
    // Should the request reject, none of this runs and the sheet stays open with its text.
    state.urgeProcessDisabled = true
    sheet.open = false
    ports.toast('提交成功')
    ports.tellUrged()
    done?.()
  }

  return { sheet, userNames, open, send }
}
