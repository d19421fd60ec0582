/*
 * Gathers what trainings of safety and of quality share, and what sets them apart. Both use one
 * record type, and the table gives for each side the API calls, the flow, the page and the name of
 * the list that holds its problems. Two helpers work on a single problem: one tells whether a
 * field still lacks a value, the other takes back a score that is too high.
 */
import * as api from '@/api'
import type { InspectionRecord } from '@/form/inspection/inspectionForm'
import { emptyFigures, isFined, losesPoints, startAnew, type Problem } from '@/form/inspection/problems'
import { toast } from '@/platform/ui'
import type { FileRecord } from '@/store'

/** Somebody trains the people of a site, and notes the problems found on the way. */
export interface Training extends InspectionRecord {
  trainId?: string
  deptIds?: string
  trainTopic?: string
  trainPlace?: string
  trainBy?: string
  trainById?: string
  planTrainTime?: string
  trainPersonNames?: string
  trainPersonIds?: string
  fileInfoList?: FileRecord[]
  actualTrainTime?: string
  actualParticipateNum?: string | number | null
  picFileList?: FileRecord[]
  reportFileList?: FileRecord[]
  trainContentList?: Problem[]
  qualityTrainContentList?: Problem[]
}

/** In what trainings of safety and of quality differ. */
export const sides = {
  safety: {
    title: '安全培训',
    problems: 'trainContentList',
    dataType: '0',
    flow: 'safety_train',
    /** What a change of 是否处罚 does to the figures. */
    unpunish: startAnew,
    detail: api.safetyTrain_getTrainInfo,
    save: api.safetyTrain_saveOrUpdateTrain,
    list: api.safetyTrain_appDataList,
    remove: api.safetyTrain_deleteData,
    notices: 'safetyTraining',
    page: '/pages/securityMgmt/securityTru/add',
  },
  quality: {
    title: '质量培训',
    problems: 'qualityTrainContentList',
    dataType: '1',
    flow: 'quality_train',
    unpunish: emptyFigures,
    detail: api.qualityTrain_getTrainInfo,
    save: api.qualityTrain_saveOrUpdateTrain,
    list: api.qualityTrain_appDataList,
    remove: api.qualityTrain_deleteData,
    notices: 'qualityTraining',
    page: '/pages/qualityMgmt/securityTru/add',
  },
} as const
export type Side = keyof typeof sides

/** A fine or points of 0 are none. */
export const isMissing = (problem: Problem, field: keyof Problem) => {
  const value = problem[field]
  // Where a fine or a loss of points applies, the figure is read as a number: "0" would pass as
  // filled in below, being a text that isn't empty.
  if ((field === 'punishmentAmount' && isFined(problem)) || (field === 'score' && losesPoints(problem))) return !Number(value)
  return !value || (Array.isArray(value) && !value.length)
}

export function limitScore(problem: Problem) {
  // null counts as 0 and stays, as does 100; 101 is cleared.
  if (Number(problem.score) <= 100) return
  toast('扣分分值不能超过100')
  problem.score = null
}
