import { nextTick } from 'vue'
import { currentTime, openPage, type FileRecord, type Query } from '@/app'
import type { InspectionRecord } from '@/form/inspection/inspectionForm'
import { phaseOf } from '@/form/inspection/phase'
import { forgetKept, interruptWith, keptOn } from '@/common/interruptedForms'
import { isOrdered, isPunished, type Problem } from '@/form/inspection/problems'

/** A daily patrol, of safety or of quality. Its form and its notice page share the record. */
export interface Patrol extends InspectionRecord {
  inspectId?: string
  /** "0" safety, "1" quality. */
  dataType?: string
  /** Empty or "1" while the patrol's own flow runs; then it is in that of its rectification. */
  instanceStatus?: string
  /** Who reviews what was put right. */
  professionalId?: string
  reportId?: string
  /** The day that the patrol belongs to. */
  checkDate?: string
  status?: string | number
  appPunishment?: string
  inspectContentList: Problem[]
  fileInfoList?: FileRecord[]
  imageFileInfoList?: FileRecord[]
  // What problems take over that don't say it themselves.
  whetherPunishment?: string
  score?: number | string | null
  rectificationPeriod?: string
  rectificationTeamName?: string
  supplierId?: string
  supplierName?: string
}

declare module '@/platform/pages' {
  interface PageOperations {
    /** Takes the problems of a new patrol as they stand on its notice page, when the user goes back from there. */
    takeProblems(problems: Problem[]): unknown
  }
}

export const isSafety = ({ dataType }: Patrol) => dataType === '0'

export const flowCodeOf = (patrol: Patrol) => {
  const isOwn = ['', '1'].includes(patrol.instanceStatus ?? '')
  return `${isOwn ? 'e_daily_inspect' : 'e_rectification_task_inspect'}${isSafety(patrol) ? '' : '_quality'}`
}

const listIn = (text: string | undefined) => (text ? (JSON.parse(text) as string[]) : undefined)

/** What a record is asked for by. Its own id and that of a rectification come under the same name from the to-do centre. */
export function patrolQuery({ businessCode = '', id, dataId, dataType, contentIdList }: Query) {
  const ids = businessCode.startsWith('e_daily_inspect')
    ? { inspectId: id }
    : businessCode.startsWith('e_rectification_task_inspect')
      ? { dataId: id }
      : dataId
        ? { dataId }
        : { inspectId: id }
  return { contentIdList: listIn(contentIdList), ...ids, dataType }
}

/** Whether somebody approves the patrol, which changes nothing in it. */
export const isApproved = (patrol: Patrol) => phaseOf(patrol) === 'flow'

const fill = (problem: Problem, missing: Partial<Problem>): Problem => ({
  ...problem,
  ...Object.fromEntries(Object.entries(missing).filter(([field]) => !problem[field as keyof Problem])),
})

/** What a problem leaves open it has from its patrol. Where nothing follows from it, nobody is named. */
function filledIn(problem: Problem, patrol: Patrol) {
  const { whetherRectification, rectificationPeriod, rectificationTeamName, rectificationTeamId, supplierId, supplierName } = patrol
  const decided = fill(problem, { whetherRectification, appPunishment: '0', whetherPunishment: '01' })
  if (isOrdered(decided)) return fill(decided, { rectificationPeriod, rectificationTeamName, rectificationTeamId, supplierId, supplierName })
  return isPunished(decided) ? fill(decided, { supplierId, supplierName }) : decided
}

/** Fills in what the problems left open, and says on which day a patrol was made. */
export function completed<P extends Patrol>(patrol: P, reportId?: string): P {
  const isDraft = phaseOf(patrol) === 'draft'
  // Whoever has taken a fine back may still change his mind: until it is sent, the choice stays in view.
  const inspectContentList = patrol.inspectContentList.map((problem) =>
    filledIn(isDraft && problem.whetherPunishment === '01' ? { ...problem, appPunishment: '0' } : problem, patrol),
  )
  // How a new patrol punishes is asked on the notice page.
  const punishes = patrol.inspectContentList.some((problem) => isPunished(problem) || (problem.appPunishment === '1' && !problem.whetherPunishment))
  return {
    ...patrol,
    // An approver doesn't move it to another day.
    ...(isDraft && { checkDate: currentTime(), reportId, appPunishment: punishes ? '1' : '0' }),
    statusFlag: patrol.flowStatus ? '1' : '0',
    inspectContentList,
  }
}

/** Where a new patrol leads to. Nothing of it stays below, from where it could be sent again. What else was being filled in there is kept. */
export function showPatrols({ dataType }: Patrol, { begunAt }: Query) {
  void interruptWith('/pages/index/index')
  openPage('/pages/securityMgmt/everyDay/index', { dataType })
  // The form may keep the patrol once more as it closes, so this waits until it has.
  void nextTick(() => {
    const isSent = (query: Query) => query.source === '0' && query.dataType === dataType && query.begunAt === begunAt
    for (const { key, query } of keptOn('pages/securityMgmt/everyDay/add')) if (isSent(query)) forgetKept(key)
  })
}
