import { cal, type FileRecord, type FlowFields } from '@/app'
import { categoryOf, type Standard } from '../../parts/standards'

/** Points that somebody loses or gains by a standard. */
export interface Assessment {
  /** "0" deducts, "1" adds. */
  logType: string
  logTypeName: string
  workStandardId?: string
  examinationIndexDescription: string
  examinationIndexId?: string
  examinationType: string
  examinationTypeName: string
  score?: number | string | null
  examinationReasonDemerit: string
  fileInfoList?: FileRecord[]
  examinationDutyJobId?: string
  examinationDutyJobName?: string
  /** Who shares the responsibility, and who may be chosen for it. */
  examinationDutyUserId?: string
  examinationDutyUserName?: string
  examinationDutyUser?: string
}

/** How somebody did in a month. */
export interface Review extends FlowFields {
  performanceReviewId: string
  examinationCandidateUser: string
  examinationCandidateUserName: string
  examinationCandidateUserDeptId: string
  examinationCandidateUserDept: string
  examinationCandidateUserJobIdList: string[]
  examinationCandidateUserJobId: string
  examinationCandidateUserJobCode: string
  examinationCandidateUserJobName: string
  examinationDate: string
  createBy: string
  createByDeptId: string
  createByDeptName: string
  subTime: string
  subScore: number | null
  addScore: number | null
  performanceExaminationLogSubScoreList: Assessment[]
  performanceExaminationLogAddScoreList: Assessment[]
  createTime?: string
  updateTime?: string
}

/** The two lists of a review. */
export const lists = {
  Sub: {
    field: 'performanceExaminationLogSubScoreList',
    total: 'subScore',
    name: '巡检考核',
    kind: { logType: '0', logTypeName: '巡检考核记录' },
    texts: { item: '考核信息{n}', reason: '扣分原因', score: '扣分值' },
  },
  Add: {
    field: 'performanceExaminationLogAddScoreList',
    total: 'addScore',
    name: '加分项',
    kind: { logType: '1', logTypeName: '加分项记录' },
    texts: { item: '加分信息{n}', reason: '加分原因', score: '加分值' },
  },
} as const
export type ListName = keyof typeof lists

export const blankRow = (list: ListName): Assessment => ({
  examinationDutyJobId: '',
  examinationDutyJobName: '',
  examinationIndexDescription: '',
  examinationIndexId: '',
  examinationReasonDemerit: '',
  examinationType: '',
  examinationTypeName: '',
  ...lists[list].kind,
  ...(list === 'Sub' && { examinationDutyUserName: '' }),
})

/**
 * What was assessed belongs to the person with these jobs, seen by this department: of a deduction only the photos stay.
 * One without a standard is nobody's yet, and stays whole.
 */
export function noAssessments(deductions: readonly Assessment[] = []) {
  const left = deductions.flatMap((row) => {
    if (!row.examinationIndexDescription) return row
    return row.fileInfoList?.length ? { ...blankRow('Sub'), fileInfoList: row.fileInfoList } : []
  })
  return {
    performanceExaminationLogSubScoreList: left.length ? left : [blankRow('Sub')],
    performanceExaminationLogAddScoreList: [],
    subScore: null,
    addScore: null,
  }
}

/** A row for a standard, from what the server knows about it and the person. */
export function assessedRow(answer: Partial<Assessment>, standard: Standard, list: ListName): Assessment {
  const { examinationType, examinationTypeName } = categoryOf(standard)
  return {
    ...answer,
    workStandardId: standard.workStandardId,
    examinationIndexDescription: standard.workDescription,
    score: standard.score,
    examinationType,
    examinationTypeName,
    examinationReasonDemerit: '',
    ...lists[list].kind,
    ...(list === 'Sub' && { examinationDutyUser: answer.examinationDutyUserId }),
  }
}

export const totalOf = (rows: readonly Assessment[]) => rows.reduce((sum, { score }) => cal.accAdd(sum, score), 0)
