import { store, type FileRecord, type FlowFields } from '@/app'
import { newActionTable } from '@/approval/core/actions'
import { buildParams } from '@/approval/core/bodies'
import { newHandleQuery } from '@/approval/panel'
import type { AuditStatus, OperatedFlowEntry } from '@/approval/types'

export interface Opinion extends FlowFields {
  suggestionBoxId: string
  createBy: string
  phone: string
  belongDeptId: string
  belongDeptName: string
  suggestion: string
  /** "0" or "1", like `isScanCode`. */
  isAnonymous: string
  isScanCode: string
  problemPhotoList: FileRecord[]
  fileInfoList: FileRecord[]
  operationFlowList: OperatedFlowEntry[]

  // The answer to an opinion that came through a scanned code
  auditStatus: AuditStatus
  userId: string
  userName: string
  opinion: string
  files: FileRecord[]
}

/** That answer as the flow takes it: what the footer would send for the same action. */
export function answerToFlow(record: Opinion) {
  const { auditStatus, userId, opinion, files, processInstanceId, processParam } = record
  const state = { ...newHandleQuery(), auditStatus, userId, opinion, files, instanceId: processInstanceId, taskId: processParam?.taskId }
  return buildParams(state, { ...record }, store.user.userInfo?.deptId, newActionTable())
}
