/*
 * Serves the daily safety and quality patrols of a project, built on the shared `inspections`. A
 * patrol's `dataType` decides its side, its flows and the dictionary of its problem types. Saving,
 * merging and reading are wrapped here: they call the handlers of `type` and add what drafts need.
 * These wrappers and `type` work on the same `rows` array, so it has to be changed in place and
 * not replaced.
 */
import * as api from '@/api'
import { dictionary } from '../data/dictionaries'
import { ordered } from '../data/problems'
import { approval, area, by, day, defineFlow, madeOn, newId, photo, projects, sent, type Body, type Handler } from '../kit'
import { defineRectification, inspections } from '../inspections'

const [project] = projects
/**
 * A `dataType` other than '0' counts as quality.
 */
const isSafety = ({ dataType }: Body) => dataType === '0'

// The suffixes must be the ones that `flowCode` builds further down, or a patrol would name a flow
// that isn't defined.
for (const [suffix, name] of [
  ['', '安全日常巡检'],
  ['_quality', '质量日常巡检'],
] as const) {
  defineFlow(`e_daily_inspect${suffix}`, { name, nodes: [approval('项目经理审批', by.people('周明远'))] })
  defineRectification(`e_rectification_task_inspect${suffix}`, name)
}

/**
 * `more` overrides fields of the single problem, and `fields` those of the record around it.
 */
const patrol = (
  dataType: string,
  typeName: string,
  [place, constructionSite]: [place: number, site: string],
  problemDescription: string,
  more = {},
  fields: Body = {},
) => {
  // The rows below use places 0 to 3, so the project needs at least four buildings.
  const { id: buildingBasementId, buildingName: buildingBasement } = project!.engineeringBuildingInfoList[place]!
  // A `typeName` that is missing from the dictionary of its side throws here, while the module
  // loads. A given `checkDate` also moves the time of creation to 10:20 on that day, so that the
  // two agree.
  return {
    ...project,
    dataType,
    checkDate: day(),
    source: '1',
    inspectContentList: [
      {
        contentId: newId(),
        problemPhotoList: [photo],
        typeId: dictionary(dataType === '0' ? 'problem_type' : 'quality_type').find(({ dictName }) => dictName === typeName)!.serialNumber,
        typeName,
        ...{ buildingBasementId, buildingBasement, constructionSite },
        problemDescription,
        whetherRectification: '0',
        appPunishment: '0',
        whetherPunishment: '01',
        ...more,
      },
    ],
    ...fields,
    ...(fields.checkDate && madeOn(fields.checkDate, '10:20:00')),
  }
}
const fined = (foreman?: string) => ({ ...ordered(foreman), appPunishment: '1', whetherPunishment: '04', punishmentAmount: 300, score: 2 })
/**
 * Builds on the same order as `fined`, but with a deadline of yesterday and a photo of the result.
 */
const putRight = { ...ordered(), rectificationPeriod: day(-1), rectificationPhotoList: [photo] }

/**
 * The first patrol isn't sent and stays a draft, which is why it names its creator itself.
 */
const rows: Body[] = [
  patrol('0', '安全防护', [0, '三层楼梯间'], '楼梯口未设护栏', {}, { createBy: '李建军' }),
  sent(patrol('0', '安全防护', [0, '三层东侧'], '外架缺少踢脚板', fined()), '水清源', 1),
  sent(patrol('1', '钢筋工程', [0, '三层梁板'], '箍筋间距过大', fined('郝铁筋')), '窦质优', 1),
  sent(patrol('0', '安全防护', [1, '二层电梯厅'], '洞口盖板松动', ordered(), { checkDate: day(-1) }), '李建军'),
  sent(patrol('0', '文明施工', [3, '入口坡道'], '材料堆放占用消防通道', putRight, { checkDate: day(-2) }), '水清源', 1),
  sent(patrol('1', '砌体工程', [3, '设备用房'], '灰缝砂浆不饱满', putRight, { checkDate: day(-2) }), '窦质优', 1),
  // Made on a PC.
  sent(patrol('0', '临时用电', [2, '一层配电间'], '配电箱未上锁', fined('常通电'), { checkDate: day(-3), source: '0' }), '水清源', 1),
  sent(patrol('0', '脚手架', [1, '北侧外架'], '剪刀撑未连续设置', { ...putRight, reviewOpinions: '0' }, { checkDate: day(-4) }), '水清源', 1),
]

const type = inspections({
  name: '日常巡检',
  side: (record) => (isSafety(record) ? 'safety' : 'quality'),
  id: 'inspectId',
  problems: 'inspectContentList',
  flowCode: (record) => `e_daily_inspect${isSafety(record) ? '' : '_quality'}`,
  rectification: {
    flowCode: (record) => `e_rectification_task_inspect${isSafety(record) ? '' : '_quality'}`,
    title: '日常巡检-问题整改',
  },
  title: ({ createBy, dataType }) => `${createBy}的${dataType === '0' ? '安全' : '质量'}日常巡检`,
  // A filter that is left out lets each patrol through; two given filters must both match.
  fits: (record, { checkDate, dataType }) => (!checkDate || record.checkDate === checkDate) && (!dataType || record.dataType === dataType),
  list: api.listAppDailyInspect,
  detail: api.getDailyInspect,
  save: api.saveOrUpdateAppDailyInspect,
  documents: [api.getDailyInspectRectificationPDF, api.getDailyInspectPDF],
  // Its card has no state of its own while it waits for approval.
  listed: ({ flowStatus }) => (flowStatus === 'audit' ? { dataStatus: '待审批' } : {}),
  // Fills in a missing source and leaves the '0' of the patrol made on a PC as it is.
  changed: (record) => void (record.source ??= '1'),
  rows,
})

const save: Handler = (body, call) => {
  // What needs no notice is stored as a draft, to be sent with others.
  const isDraft = !body.inspectId && !body.processParam
  // Status 0 replaces whatever status the body had. A patrol with an id, or with `processParam`,
  // is passed on unchanged.
  return type[api.saveOrUpdateAppDailyInspect]!(isDraft ? { ...body, status: 0 } : body, call)
}

/** Drafts that are sent together become one record. */
const merge: Handler = (body, call) => {
  // Problems keep their `contentId` when drafts are put together, and that is how the drafts are
  // found again.
  const merged = body.inspectContentList.map(({ contentId }: Body) => contentId)
  // Saving comes first because its id is needed below: the merged record holds the same problems
  // and would otherwise be removed with its drafts.
  const id = type[api.saveOrUpdateAppDailyInspect]!(body, call)
  // One shared problem is enough for a whole draft to go.
  const others = rows.filter(
    ({ inspectId, inspectContentList }) => inspectId !== id && inspectContentList.some(({ contentId }: Body) => merged.includes(contentId)),
  )
  // `others` is an array of its own, so taking rows out doesn't upset the loop.
  for (const other of others) rows.splice(rows.indexOf(other), 1)
  return id
}

const detail: Handler = (body, call) => {
  const record = type[api.getDailyInspect]!(body, call) as Body
  const named: string[] = body.contentIdList ?? []
  // Without named problems the record is returned as stored.
  if (!named.length) return record
  // The named problems are gathered from all patrols, not just this one, so several drafts can be
  // shown as one before they are merged. With problems a and b in two drafts, naming both lists
  // both.
  const problems = rows.flatMap(({ inspectContentList }) => inspectContentList as Body[])
  return { ...record, inspectContentList: problems.filter(({ contentId }) => named.includes(contentId)) }
}

export default area(type, {
  [api.saveOrUpdateAppDailyInspect]: save,
  [api.mergeAppDailyInspect]: merge,
  [api.getDailyInspect]: detail,
  // Two patrols on one day give one date. The dates are sorted as text.
  [api.listDataTime]: ({ dataType, engineeringId }) =>
    [...new Set(rows.filter((row) => row.dataType === dataType && row.engineeringId === engineeringId).map(({ checkDate }) => checkDate))].sort(),
})
