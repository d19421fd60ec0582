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
  /** What the item said when it was last sent without an id: the answer that has the id may be lost. */
  sentAs?: string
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
   * What the server had when the record was last compared with it, and what each item said.
   * It stands in the record to come back with it when the sign-in had run out, whatever project is the current one by then.
   */
  stored?: { planId?: string; items: Record<string, string> }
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

/** All that a user can say of an item. */
export const wordsOf = (item: ClosingItem) =>
  JSON.stringify(
    [
      ...[item.outputContent, item.outputLocation, item.deadline?.slice(0, 10)],
      ...[item.responsibleUserId, item.teamConstructionUserId, item.inspectionUserId],
      ...(item.problemPhotoList ?? []).map(({ fileId }) => fileId),
      // A stored text may have lost its last blank, and an id may come back as a number.
    ].map((word) => String(word ?? '').trim()),
  )

const idOf = ({ closingOutputManagementDetailId: id }: ClosingItem) => String(id ?? '')

/** Whether an item was sent, and its id never came. */
export const isUnanswered = (item: ClosingItem) => Boolean(!idOf(item) && item.sentAs)

export const storedOf = (plan?: ClosingPlan | null) => ({
  planId: plan?.closingOutputManagementId,
  items: Object.fromEntries((plan?.detailList ?? []).filter(idOf).map((item) => [idOf(item), wordsOf(item)])),
})

export const removedFrom = ({ stored, detailList }: ClosingPlan) =>
  Object.keys(stored?.items ?? {}).filter((id) => !detailList.some((item) => idOf(item) === id))

/** A single empty item is only there to begin with. */
export const isBlank = ({ detailList }: ClosingPlan) => detailList.length === 1 && wordsOf(detailList[0]!) === wordsOf({} as ClosingItem)

/**
 * Brings a plan on the screen together with what the server has by now: others prepare the same one, and what was sent
 * without an answer may have arrived. What the user has typed stays. Says whether the user should look at it again.
 */
export function catchUp(plan: ClosingPlan, draft: ClosingPlan | null | undefined, listed: readonly ClosingItem[] = []) {
  const before = { ...plan.stored?.items }
  const stored = storedOf(draft)
  const theirs = draft?.detailList ?? []

  const unclaimed = [...theirs, ...listed].filter((item) => !(idOf(item) in before))
  for (const item of plan.detailList.filter(isUnanswered)) {
    const same = unclaimed.find((other) => wordsOf(other) === item.sentAs && !plan.detailList.some((own) => idOf(own) === idOf(other)))
    if (!same) continue
    item.closingOutputManagementDetailId = idOf(same)
    before[idOf(same)] = wordsOf(same)
  }

  // An item that has its flow is no longer prepared, and one that is gone must not come back.
  const isGone = (item: ClosingItem) => Boolean(idOf(item)) && !(idOf(item) in stored.items)
  let isOther = plan.detailList.some(isGone)
  // An empty one that was added stays: its photo may still be on the phone.
  const items = isBlank(plan) && theirs.length ? [] : plan.detailList.filter((item) => !isGone(item))
  for (const item of theirs) {
    const own = items.find((each) => idOf(each) === idOf(item))
    const [was, is] = [before[idOf(item)], wordsOf(item)]
    if (was === is || (own ? wordsOf(own) === is : was !== undefined)) continue
    if (!own) items.push(item)
    else if (wordsOf(own) === was) Object.assign(own, item)
    isOther = true
  }
  Object.assign(plan, { detailList: items, stored })
  return isOther
}
