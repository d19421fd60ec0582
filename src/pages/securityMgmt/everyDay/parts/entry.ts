import { assign, store, type FileRecord, type Query } from '@/app'
import { isRectified, phaseOf } from '@/form/inspection/phase'
import { isPunished, type Problem } from '@/form/inspection/problems'
import { takeBroughtPhotos, takeReportItem } from '@/form/inspection/brought'
import type { Patrol } from '../../parts/patrol'

/** What the assistant has made out of a talk. */
type Recognised = Pick<Problem, 'problemDescription'> & { problemPhotoList?: FileRecord[] }

/** A new patrol: the kind of problem and the photos that the user came with. */
export function startWith({ dataType }: Query): Partial<Patrol> {
  const { typeItem } = store
  const recognised = store.AIContent.everyDay as Recognised | undefined
  store.AIContent = { ...store.AIContent, everyDay: undefined }

  const problem: Problem = {
    // The last choice stays in the store, and may be from the other side.
    ...(typeItem.dataType === dataType && { typeId: typeItem.serialNumber, typeName: typeItem.dictName }),
    problemDescription: recognised?.problemDescription,
    problemPhotoList: recognised ? recognised.problemPhotoList : takeBroughtPhotos(),
  }
  return { dataType, contentId: takeReportItem(), inspectContentList: [problem], fileInfoList: [], imageFileInfoList: [] }
}

/** Puts a loaded patrol in order: what one problem leaves open, the others take over from the first. */
export function recall(patrol: Patrol) {
  const [first] = patrol.inspectContentList ?? []
  const phase = phaseOf(patrol)
  // Whoever puts something right may see only their own problems, which say nothing about the patrol.
  if (!patrol.inspectId || !first || isRectified(phase)) return
  const { rectificationPeriod, rectificationTeamName, rectificationTeamId, supplierName, supplierId, whetherPunishment, score } = first
  assign(patrol, { rectificationPeriod, rectificationTeamName, rectificationTeamId, supplierName, supplierId, whetherPunishment, score })
  patrol.appPunishment = patrol.inspectContentList.some(isPunished) ? '1' : '0'
  if (phase === 'flow') return
  patrol.whetherPunishment = ''
  patrol.contentId ||= takeReportItem()
}

/** What the notice page is opened with, where something follows from a new patrol. */
export function noticeOf(patrol: Patrol) {
  const orders = patrol.whetherRectification === '1'
  const punishes = patrol.appPunishment === '1'
  if (!orders && !punishes) return undefined
  // The notice asks how: "not punished" would stand there as an answer, though the user has just said otherwise.
  const undecided = (problem: Problem) => (problem.appPunishment === '1' && !isPunished(problem) ? { ...problem, whetherPunishment: '' } : problem)
  const query = { ...patrol, inspectContentList: patrol.inspectContentList.map(undecided) }
  return { source: '0', RPType: !punishes ? '0' : !orders ? '1' : '2', query: JSON.stringify(query) }
}
