import type { FlowFields } from '@/form/recordForm'
import type { FileRecord } from '@/store'

/** What was done on a site on one day. */
export interface SiteLog extends FlowFields {
  logId?: string
  /** "0" safety, "1" quality. */
  dataType: string
  engineeringId?: string
  engineeringName?: string
  engineeringCode?: string
  engineeringAddress?: string
  engineeringType?: string
  deptIds?: string
  deptName?: string
  constructionDate: string
  week?: string
  weatherId?: string
  weatherName?: string
  /** Whoever keeps the log. */
  securityName?: string
  securityId?: string
  projectDirectorName?: string
  reviewDate?: string
  imageFileInfoList?: FileRecord[]
  fileInfoList?: FileRecord[]
  remark?: string
  /** The item of the daily report that the log answers. */
  contentId?: string
}

export const sides = {
  safety: { title: '安全日志', keeper: '安全员', dataType: '0', page: '/pages/securityMgmt/securityLog/handle' },
  quality: { title: '施工日志', keeper: '施工员', dataType: '1', page: '/pages/qualityMgmt/securityLog/handle' },
} as const
export type Side = keyof typeof sides
