import type { FileRecord, FlowFields } from '@/app'
import type { OperatedFlowEntry } from '@/approval/types'
import { hasUserId } from '@/common/records'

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
  /** Ids of stored items that were taken out. */
  closingOutputManagementDetailDeleteIds?: string[]
}

const joined = (...lists: (string | undefined)[]) => [...new Set(lists.flatMap((list) => list?.split(',') ?? []))].filter(Boolean).join()

/** Names those who see to an item: once each, also when one person is both. */
export function nameTeam(item: ClosingItem) {
  item.teamUserId = joined(item.responsibleUserId, item.teamConstructionUserId)
  item.teamUserName = joined(item.responsibleUserName, item.teamConstructionUserName)
}

/** Who says that an item is done: the responsible person and the team, each in fields of his own. */
export type Finisher = 'responsible' | 'team'

const finishedBy = {
  responsible: (item: ClosingItem) => item.responsibleUserFinishDate && item.responsibleUserOutputPhotoList?.length,
  team: (item: ClosingItem) => item.teamFinishDate && item.teamOutputPhotoList?.length,
}

/** For whom the user, who has the item before him, says that it is done: for himself, and for whoever has handed it on to him. */
export function finishersFor(item: ClosingItem, steps: readonly OperatedFlowEntry[]): Finisher[] {
  const { responsibleUserId: responsible, teamConstructionUserId: team, taskHandledById, processParam } = item
  const named = { responsible, team }
  // Who is both says it once.
  const all: Finisher[] = responsible === team ? ['responsible'] : ['responsible', 'team']
  const own = all.filter((each) => hasUserId(named[each]))
  const gone = all.filter((each) => !own.includes(each) && !hasUserId(taskHandledById, named[each]))
  const missing = gone.filter((each) => !finishedBy[each](item))
  // Whoever has had no step yet is still to come.
  const handedOn = missing.filter((each) => steps.some(({ taskKey, handleById }) => taskKey === processParam?.nodeId && handleById === named[each]))
  if (!own.length) return [handedOn, missing, gone].find((some) => some.length) ?? []
  const hasDeputy = String(taskHandledById ?? '')
    .split(',')
    .some((id) => id && id !== responsible && id !== team)
  return hasDeputy ? own : [...own, ...handedOn]
}

/** A single empty item is only there to begin with. */
export const isBlank = ({ detailList }: ClosingPlan) =>
  detailList.length === 1 && !Object.values(detailList[0]!).some((value) => (Array.isArray(value) ? value.length : value))
