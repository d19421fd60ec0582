import { cal } from '@/common/cal'
import type { FileRecord } from '@/store'

/** A problem that an inspection has found, and what follows from it. Each kind of inspection uses some of the fields. */
export interface Problem {
  contentId?: string
  problemId?: string
  problemPhotoList?: FileRecord[] | null
  typeId?: string
  typeName?: string
  inspectTypeId?: string
  inspectTypeName?: string
  buildingBasementId?: string
  buildingBasement?: string
  floorNum?: string
  roomNum?: string
  constructionSite?: string
  problemDescription?: string
  /** "1": it has to be put right. */
  whetherRectification?: string
  rectificationPeriod?: string
  /** "1": the team is punished; `whetherPunishment` says how. */
  appPunishment?: string
  /** "01" not at all, "02" by a fine, "03" by points, "04" by both. */
  whetherPunishment?: string
  punishmentAmount?: number | string | null
  score?: number | string | null
  // The team that is to blame. Several are joined by commas.
  supplierId?: string
  supplierName?: string
  supplierLeaderId?: string
  supplierLeaderName?: string
  contractCode?: string
  // Who puts it right.
  rectificationTeamId?: string
  rectificationTeamName?: string
  rectificationPhotoList?: FileRecord[] | null
  /** "0" passed, "1" failed. */
  reviewOpinions?: string
}

export const isOrdered = ({ whetherRectification }: Problem) => whetherRectification === '1'
export const isFined = ({ whetherPunishment }: Problem) => whetherPunishment === '02' || whetherPunishment === '04'
export const losesPoints = ({ whetherPunishment }: Problem) => whetherPunishment === '03' || whetherPunishment === '04'
export const isPunished = (problem: Problem) => isFined(problem) || losesPoints(problem)

export const fineOf = (problems: readonly Problem[]) =>
  problems.filter(isFined).reduce((sum, { punishmentAmount }) => cal.accAdd(sum, Number(punishmentAmount) || 0), 0)

/** Whether a record's problems order a rectification. To some kinds of inspection a fine is one too. */
export const orderOf = (problems: readonly Problem[], fineCounts = false) =>
  problems.some((problem) => isOrdered(problem) || (fineCounts && isFined(problem) && Number(problem.punishmentAmount) > 0)) ? '1' : '0'

const noTeam = { supplierId: '', supplierName: '', supplierLeaderId: '', supplierLeaderName: '', contractCode: '' }
const noRectifier = { rectificationTeamId: '', rectificationTeamName: '' }

/** At its review. */
export const hasFailed = ({ reviewOpinions }: Problem) => reviewOpinions === '1'
/**
 * What a reviewer is proposed to say. To agree to a review that something has failed doesn't mean that it is right, and whoever has put
 * several right reads only here which of them has failed.
 */
export const opinionOn = (failed: readonly Pick<Problem, 'problemDescription'>[]) =>
  failed.length ? `不合格：${failed.map(({ problemDescription }) => problemDescription).join('；')}` : undefined

/** Takes from a problem what belongs to a project: its buildings and its people. */
export const leaveProject = (problem: Problem) => void Object.assign(problem, noTeam, noRectifier, { buildingBasementId: '', buildingBasement: '' })

/** Where nothing follows from a problem, nobody is named. */
function forgetPeople(problem: Problem) {
  if (!isOrdered(problem) && !isPunished(problem)) Object.assign(problem, noTeam, noRectifier)
}

/**
 * Entered at a PC, only the record itself may name who puts its problems right: he answers for what was ordered or, where no problem
 * says so, for all.
 */
export function nameRectifier(problems: readonly Problem[], { rectificationTeamId, rectificationTeamName }: Problem) {
  if (!rectificationTeamId) return
  const ordered = problems.filter(isOrdered)
  for (const problem of ordered.length ? ordered : problems) {
    problem.whetherRectification = '1'
    if (problem.rectificationTeamId) continue
    problem.rectificationTeamId = rectificationTeamId
    problem.rectificationTeamName ||= rectificationTeamName
  }
}

/** The choice whether a problem has to be put right: whoever was named for it is asked for anew. */
export function changeOrder(problem: Problem) {
  Object.assign(problem, noRectifier, !isOrdered(problem) && { rectificationPeriod: '' })
  forgetPeople(problem)
}

/** The choice whether the team is punished. */
export function changePunished(problem: Problem) {
  if (problem.appPunishment === '0') Object.assign(problem, { whetherPunishment: '01', punishmentAmount: '', score: '' })
  // The user still has to say how the team is punished.
  else if (!isPunished(problem)) problem.whetherPunishment = ''
}

// What a new kind of punishment does to the figures of the former one.

/** Keeps the figures that the new kind uses. */
export function keepUsed(problem: Problem) {
  if (!isFined(problem)) problem.punishmentAmount = 0
  if (!losesPoints(problem)) problem.score = ''
  forgetPeople(problem)
}
/** Empties both, so that the user has to enter them anew. */
export const emptyFigures = (problem: Problem) => void Object.assign(problem, { punishmentAmount: null, score: null })
/** Sets both to 0. */
export const startAnew = (problem: Problem) => void Object.assign(problem, { punishmentAmount: 0, score: 0 })
