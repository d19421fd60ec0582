import type { FileRecord } from '@/app'

/** A moment of the work of odd-job workers, who were applied for. */
export interface Dispatch {
  id: string
  /** "1" to "6": start and end of the periods; "7": under way. */
  signType: string
  signTypeName: string
  /** When the button was pressed. */
  signTime: string
  signPhotoList: FileRecord[]
  engineeringId?: string
  temporaryWorkerApplyId: string
  createTime: string
  signStatus?: string
  // Of the application.
  reason: string
  employmentSite: string
  confirmUserName: string
}

/** An application for odd-job workers. */
export interface LabourApplication {
  id: string
  reason: string
  employmentSite: string
  planWorkTimeStart?: string
  planWorkTimeEnd?: string
  createBy: string
}
