/*
 * Finds the request for a notice's document: the side and the Chinese name of the inspection lead
 * to a host, and the host to its paths and id key in `noticeKinds`.
 */
import type { ApiPath } from '@/common/request'
import { noticeKinds, type NoticeHost } from './kinds'
import type { Notice } from './notice'

export type Side = 'safety' | 'quality'

/** By the name that the monthly lists have for a kind of inspection. */
const hosts: Readonly<Record<Side, Readonly<Record<string, NoticeHost>>>> = {
  safety: {
    日常巡检: 'everyDay',
    举牌验收: 'liftBrand',
    '基坑管理-巡检': 'foundationTrench',
    安全培训: 'safetyTraining',
    高大模板: 'bigTemplate',
    宿舍检查: 'dormitory',
    安全交底: 'securityBot',
    动火管理: 'useFire',
  },
  quality: {
    日常巡检: 'everyDay',
    举牌验收: 'liftBrand',
    工序交接: 'workstage',
    隐蔽验收: 'hide',
    技术交底: 'technicalBot',
    质量培训: 'qualityTraining',
  },
}

// The request layer says so when a kind has no document.
const none = '' as ApiPath

/**
 * A punishment is asked for by `businessId` under the kind's own key, together with the team; a
 * rectification by `dataId`, which fire work calls `fireId`. Names that both sides have also need
 * `dataType`: 日常巡检 on the quality side sends "1", 工序交接 sends none. An unlisted name yields the
 * empty path instead of throwing.
 */
export function documentOf(type: 'rectification' | 'punishment', side: Side, notice: Notice): [path: ApiPath, body: object] {
  const { businessTypeName: name, businessId, dataId, rectificationTeamId } = notice
  const host = hosts[side][name]
  if (!host) return [none, {}]
  const kind = noticeKinds[host]
  const isOfBothSides = name in hosts.safety && name in hosts.quality
  const dataType = isOfBothSides ? { dataType: side === 'safety' ? '0' : '1' } : {}
  if (type === 'punishment') return [kind.punishmentPDF, { [kind.idKey]: businessId, rectificationTeamId, ...dataType }]
  return [kind.rectificationPDF, { [host === 'useFire' ? 'fireId' : 'dataId']: dataId, ...dataType }]
}
