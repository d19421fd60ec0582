import type { FileRecord } from '@/app'
import type { InspectionRecord } from '@/form/inspection/inspectionForm'
import type { Problem } from '@/form/inspection/problems'

export const title = '监督(监理)整改'

/** What the supervisors have told a project to put right. */
export interface Order extends InspectionRecord {
  rectificationId?: string
  deptIds?: string
  createBy?: string
  createTime?: string
  updateTime?: string
  rectificationSourceCode?: string
  rectificationSource?: string
  rectificationCode?: string
  rectificationPeriod?: string
  deliveryDate?: string
  receiptDate?: string
  appPunishment?: string
  contentList?: Problem[] | null
  /** Problems that the server knows and that were taken out again. */
  deleteContentIdList?: string[]
  reportFileList?: FileRecord[]
  fileInfoList?: FileRecord[]
  teamTaskHandledById?: string
}
