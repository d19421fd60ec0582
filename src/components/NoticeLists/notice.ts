import type { QueryInput, Route } from '@/platform/pages'
import type { FileRecord } from '@/store'
import type { CardStatus } from '@/form/flowTag'
import type { CardLine } from '../KCard/cardLayout'
import { noticeKinds, type NoticeHost, type NoticeKind } from './kinds'

/** A rectification or a punishment as lists have it. */
export interface Notice {
  businessTypeName: string
  /** The flow code of the kind of inspection. */
  businessTypeCode: string
  /** The inspection's own id, and that of what one person has to put right. */
  businessId: string
  dataId?: string
  inspectId?: string
  /** "1": filled in with the app. */
  source?: string
  flowTitle?: string
  flowStatus?: string
  teamFlowStatus?: string
  /** "2" withdrawn, "3" refused. */
  endStatus?: string
  createById?: string
  rectificationTeamId?: string
  rectificationTeamName?: string
  supplierId?: string
  supplierName?: string
  rectificationPeriod?: string
  createTime: string
  dataNum?: string
  problemDescriptionList?: string[] | null
  fileInfoList?: FileRecord[] | null
  // Of each problem.
  punishmentAmountList?: (number | null)[] | null
  scoreList?: (number | null)[] | null
  /** "1": paid. */
  scanStatus?: string
  contentIds?: string
}

type Texts = readonly (string | null)[] | null | undefined
// Older records may hold a problem without a description.
const numbered = (texts: Texts) => (texts ?? []).map((text, index) => `${index + 1}、${text ?? ''}`)

/** The problems on a card: each in a line of its own, or all in one. */
export const problemLines = (texts: Texts) => numbered(texts).map((text, index) => ({ label: index ? undefined : '问题描述', valueFun: () => text }))
/** Whom a record's consequences concern, as its list names them: "整改对象:", "处罚对象:" or "整改或处罚对象:". */
export const concerned = ({
  rectificationName = '',
}: {
  rectificationName?: string
}): CardLine<{ rectificationTeamName?: string; supplierName?: string }>[] => [
  { label: '整改对象', valueProp: 'rectificationTeamName', showFun: () => rectificationName.includes('整改') },
  { label: '处罚对象', valueProp: 'supplierName', showFun: () => rectificationName.includes('处罚') },
]
export const problemLine: CardLine<Notice> = { label: '问题描述', valueFun: ({ problemDescriptionList }) => numbered(problemDescriptionList).join('；') }

/** Some lists have numbers for how far a rectification is. */
export const numberedStatuses: Readonly<Record<string, CardStatus>> = {
  0: { text: '待整改', className: 'refuse' },
  1: { text: '待复核', className: 'refuse' },
  2: { text: '待上报', className: 'refuse' },
  3: { text: '已归档', className: 'cancel' },
}

/** What a list of notices is asked for by, besides project and month. */
export const noticesOf = (kind: NoticeKind, type: '1' | '2', dataType?: string) => (kind.tasks ? { isFilter: '1' } : { dataType, type })

/** How far a rectification is; hot work tells it in its own flow. */
export function rectificationStatus({ endStatus, flowStatus, teamFlowStatus }: Notice, isHotWork = false): CardStatus {
  const known = numberedStatuses[flowStatus ?? '']
  if (known) return known
  if (endStatus === '2') return { text: '已撤销', className: 'cancel' }
  if (endStatus === '3') return { text: '已拒绝', className: 'refuse' }
  const status = (isHotWork ? flowStatus : teamFlowStatus) || 'start'
  if (status === 'start' || status === 'reply') return { text: '待整改', className: 'refuse' }
  return status === 'review' ? { text: '待复核', className: 'refuse' } : { text: '已归档', className: 'success' }
}

/**
 * The page that a tap on a rectification opens. Some flows have a page of their own, whichever list they stand in, so the first rule
 * that fits counts. Whether it is the user's turn, the page finds out from the record: the list may be old.
 */
export function formOf(notice: Notice, kind: NoticeKind): { route: Route; query: QueryInput } {
  const { businessTypeCode, businessTypeName, businessId, inspectId: id, dataId } = notice
  const to = (route: Route, query: QueryInput) => ({ route, query: { type: 'handle', ...query, isRecord: false } })
  const source = '1'

  if (kind.tasks) return { route: kind.form, query: { id: dataId, type: kind.tasks, current: '1' } }
  if (businessTypeCode === 'e_fire_work') return to('/pages/securityMgmt/useFire/add', { id: businessId })
  if (businessTypeCode === 'tallTemplate') return to('/pages/securityMgmt/bigTemplate/add', { id: businessId, dataId })
  if (['安全交底', '技术交底'].includes(businessTypeName)) return to(kind.form, { source, id: businessId, dataId })
  const isOfApp = kind.opens === 'by source' && notice.source === '1'
  return to(isOfApp ? '/pages/securityMgmt/everyDay/add' : kind.form, { source, id, dataId })
}

/** The inspection that a punishment comes from, by its flow. */
const hostsByCode: Readonly<Record<string, NoticeHost>> = {
  e_daily_inspect: 'everyDay',
  e_daily_inspect_quality: 'everyDay',
  e_safety_disclosure: 'securityBot',
  e_quality_disclosure: 'technicalBot',
  e_dormitory_inspect: 'dormitory',
  e_tall_template: 'bigTemplate',
  e_raising: 'liftBrand',
  e_raising_quality: 'liftBrand',
  e_foundation_inspection: 'foundationTrench',
  e_rectification_task_foundation_inspection: 'foundationTrench',
}
export function punishmentQuery({ businessTypeCode, businessId, dataId, inspectId, rectificationTeamId, supplierId }: Notice, kind: NoticeKind) {
  if (kind.tasks) return { parentId: businessId, rectificationTeamId, dataId: kind.tasks === 'handle' ? dataId : undefined }
  if (businessTypeCode === 'e_fire_work') return { fireId: businessId }
  const host = hostsByCode[businessTypeCode]
  if (host) return { [noticeKinds[host].idKey]: businessId, rectificationTeamId }
  if (dataId) return { dataId }
  if (inspectId && kind.form === '/pages/securityMgmt/foundationTrench/add') return { inspectionId: inspectId, rectificationTeamId: supplierId }
  return inspectId && kind.form === '/pages/securityMgmt/liftBrand/add' ? { raisingId: inspectId } : {}
}
