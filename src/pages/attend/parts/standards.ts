import type { FileRecord, Job } from '@/store'

/** A standard that people's work is assessed by. */
export interface Standard {
  workStandardId: string
  /** What it belongs to. */
  subitemName: string
  workDescription: string
  score: number | string | null
  /** See `categories`. */
  workStandardCategory: string | number
  workStandardType?: string
  /** 1 for a starred one. */
  isCollect?: number | string
  /** Those who answer for it. */
  workDutyJobName?: string
  fileInfoList?: FileRecord[] | null
}

interface Category {
  name: string
  /** What stands before the score. */
  score: string
  examinationType: string
  examinationTypeName: string
}

const daily = { examinationType: '0', examinationTypeName: '日常工作' }
const categories: Readonly<Record<string, Category>> = {
  '0': { name: '减分项', score: '减分项', ...daily },
  '1': { name: '加分项', score: '加分项', ...daily },
  '2': { name: 'Ⅰ类', score: 'I 类', examinationType: '1', examinationTypeName: '红线问题-Ⅰ类' },
  '3': { name: 'Ⅱ类', score: 'II 类', examinationType: '2', examinationTypeName: '红线问题-Ⅱ类' },
}

/** Categories come as numbers and as texts. */
export const categoryOf = ({ workStandardCategory }: Pick<Standard, 'workStandardCategory'>) => categories[String(workStandardCategory)] ?? categories['0']!
export const isBonus = ({ workStandardCategory }: Pick<Standard, 'workStandardCategory'>) => String(workStandardCategory) === '1'
export const isRedLine = ({ workStandardCategory }: Pick<Standard, 'workStandardCategory'>) => ['2', '3'].includes(String(workStandardCategory))

/** The categories of work standards, or of red lines. */
export const categoriesOf = (isRedLines: boolean) => (isRedLines ? ['2', '3'] : ['0', '1']).map((code) => ({ code, name: categories[code]!.name }))

/** The first of each key, in their order. */
const firstOfEach = <T>(rows: readonly T[], keyOf: (row: T) => unknown) =>
  rows.filter((row, index) => rows.findIndex((other) => keyOf(other) === keyOf(row)) === index)

export const departmentsOf = (jobs: readonly Job[]) => firstOfEach(jobs, ({ deptId }) => deptId)
/** The jobs that somebody has in a department; in all of them without one. */
export const jobsIn = (jobs: readonly Job[], deptId?: string) =>
  firstOfEach(
    jobs.filter((job) => !deptId || job.deptId === deptId),
    ({ jobId }) => jobId,
  )

/** Whom the library has assessed, and by which standard, on its way to the form. */
export interface HandOver {
  user: { userId: string; nickName: string }
  deptId: string
  jobIds: string[]
  /** All posts of the person. */
  jobs: Job[]
  standard: Standard
}

/** The order of a group after one of it has been starred or not: a new star leads, a lost one ends up behind those that stay. */
export function starredFirst(standards: readonly Standard[], changed: Standard) {
  const others = standards.filter((each) => each !== changed)
  const isStarred = ({ isCollect }: Standard) => Number(isCollect) === 1
  const place = isStarred(changed) ? 0 : others.filter(isStarred).length
  return [...others.slice(0, place), changed, ...others.slice(place)]
}
