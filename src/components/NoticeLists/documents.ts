import * as api from '@/api'
import type { ApiPath } from '@/common/request'
import type { Notice } from './notice'

export type Side = 'safety' | 'quality'

interface Document {
  /** Document of what has to be put right, and what it is asked for by. */
  rectification: ApiPath
  dataKey?: string
  /** Document of a punishment. */
  punishment: ApiPath
  idKey: string
  /** Both sides have such inspections. */
  isShared?: boolean
}

const patrol: Document = { rectification: api.getDailyInspectRectificationPDF, punishment: api.getDailyInspectPDF, idKey: 'inspectId', isShared: true }
const raising: Document = { rectification: api.getRaisingRectificationPDF, punishment: api.getRaisingPDF, idKey: 'raisingId', isShared: true }

/** By the name that the monthly lists have for a kind of inspection. */
const documents: Readonly<Record<Side, Readonly<Record<string, Document>>>> = {
  safety: {
    日常巡检: patrol,
    举牌验收: raising,
    '基坑管理-巡检': { rectification: api.getFoundationRectificationPDF, punishment: api.getFoundationInspectionPDF, idKey: 'inspectionId' },
    安全培训: { rectification: api.safetyTrain_getRectificationPDF, punishment: api.safetyTrain_getPunishmentPDF, idKey: 'parentId' },
    高大模板: { rectification: api.templateRectificationPDF, punishment: api.templatePunishmentPDF, idKey: 'templateId' },
    宿舍检查: { rectification: api.dormitoryRectificationPDF, punishment: api.dormitoryPunishmentPDF, idKey: 'parentId' },
    安全交底: { rectification: api.safetyDisclosure_getRectificationPDF, punishment: api.safetyDisclosure_getPunishmentPDF, idKey: 'parentId' },
    动火管理: { rectification: api.getRectificationPDF, dataKey: 'fireId', punishment: api.getPunishmentPDF, idKey: 'fireId' },
  },
  quality: {
    日常巡检: patrol,
    举牌验收: raising,
    工序交接: { rectification: api.getQualityRectificationPDF, punishment: api.getQualityProcessPDF, idKey: 'processId' },
    隐蔽验收: { rectification: api.getQualityHiddenRectificationPDF, punishment: api.getQualityHiddenPDF, idKey: 'hiddenId' },
    技术交底: { rectification: api.qualityDisclosure_getRectificationPDF, punishment: api.qualityDisclosure_getPunishmentPDF, idKey: 'parentId' },
    质量培训: { rectification: api.qualityTrain_getRectificationPDF, punishment: api.qualityTrain_getPunishmentPDF, idKey: 'parentId' },
  },
}

// The request layer says so when a kind has no document.
const none = '' as ApiPath

export function documentOf(kind: 'rectification' | 'punishment', side: Side, notice: Notice): [path: ApiPath, body: object] {
  const { businessTypeName, businessId, dataId, rectificationTeamId } = notice
  const found = documents[side][businessTypeName]
  if (!found) return [none, {}]
  const dataType = found.isShared ? { dataType: side === 'safety' ? '0' : '1' } : {}
  const ids = kind === 'rectification' ? { [found.dataKey ?? 'dataId']: dataId } : { [found.idKey]: businessId, rectificationTeamId }
  return [found[kind], { ...ids, ...dataType }]
}
