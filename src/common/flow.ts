import * as api from '@/api'
import { hintSub } from '@/store/modal'
import { post } from './request'

/** Moves a running flow by what the footer has put together. */
export const workFlow = { subFlowCurr: (params: object) => post(api.transferTask_sub, params) }

export interface FlowReference {
  processInstanceId: string
  currentUserId: string
  businessCode: string
  businessId: string
}

/**
 * Takes a running flow back to the node before, once the user has confirmed; `true` when that was done.
 * `busy` hears when the withdrawal starts and when it has failed: after a success the page leaves.
 */
export async function backProcess(flow: FlowReference, busy?: (running: boolean) => void) {
  const { processInstanceId, currentUserId, businessCode, businessId } = flow
  const { data: nodes } = await post<{ taskId: string }[] | undefined>(api.getFlow_curr, { processInstanceId, currentUserId })
  if (!nodes?.length || !(await hintSub())) return false
  busy?.(true)
  try {
    await post(api.task_getPreOneIncomeNode, { taskId: nodes[0]!.taskId, businessCode, businessId, processInstanceId, opinion: '撤回' })
    return true
  } catch (error) {
    busy?.(false)
    throw error
  }
}
