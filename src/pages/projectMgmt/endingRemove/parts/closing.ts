import type { FileRecord, FlowFields } from '@/app'

/** Something that still has to be done before a project is closed. */
export interface ClosingItem extends FlowFields {
  closingOutputManagementDetailId?: string
  problemPhotoList: FileRecord[] | null
  outputLocation: string
  outputContent: string
  deadline: string
  responsibleUserId: string
  responsibleUserName: string
  teamConstructionUserId: string
  teamConstructionUserName: string
  supplierId: string
  supplierName: string
  supplierType?: string
  supplierTypeCode?: string
  constructionTeamId: string
  inspectionUserId: string
  inspectionUserName: string
  /** The responsible person and the team's, who see to it together. */
  teamUserId: string
  teamUserName: string
  responsibleUserFinishDate: string
  responsibleUserOutputPhotoList: FileRecord[] | null
  responsibleUserFinishRemark: string
  teamFinishDate: string
  teamOutputPhotoList: FileRecord[] | null
  teamFinishRemark: string
  engineeringId: string
  engineeringName: string
  engineeringCode: string
}

/** All of them, as they are prepared. */
export interface ClosingPlan extends FlowFields {
  closingOutputManagementId: string
  engineeringId: string
  engineeringName: string
  engineeringCode: string
  processCreateUserName: string
  updateDate: string
  remark: string
  detailList: ClosingItem[]
  /**
   * What the server had when the plan was read: items that are missing later have been removed.
   * It stands in the record to come back with it when the sign-in had run out, whatever project is the current one by then.
   */
  stored?: { planId?: string; itemIds: string[] }
}

const joined = (...lists: (string | undefined)[]) => [...new Set(lists.flatMap((list) => list?.split(',') ?? []))].filter(Boolean).join()

/** Names those who see to an item: once each, also when one person is both. */
export function nameTeam(item: ClosingItem) {
  item.teamUserId = joined(item.responsibleUserId, item.teamConstructionUserId)
  item.teamUserName = joined(item.responsibleUserName, item.teamConstructionUserName)
}
