import * as api from '@/api'
import { approval, area, by, day, defineFlow, newId, photo, projects, sent, type Body, type Handler } from '../kit'
import { defineRectification, inspections, ordered } from '../inspections'

const [project] = projects
const isSafety = ({ dataType }: Body) => dataType === '0'

for (const [suffix, name] of [
  ['', '安全日常巡检'],
  ['_quality', '质量日常巡检'],
] as const) {
  defineFlow(`e_daily_inspect${suffix}`, { name, nodes: [approval('项目经理审批', by.people('周明远'))] })
  defineRectification(`e_rectification_task_inspect${suffix}`, name)
}

const patrol = (dataType: string, typeName: string, problemDescription: string, more = {}, fields = {}) => ({
  ...project,
  dataType,
  checkDate: day(),
  source: '1',
  inspectContentList: [
    {
      contentId: newId(),
      problemPhotoList: [photo],
      typeId: '01',
      typeName,
      buildingBasementId: project!.engineeringBuildingInfoList[0]!.id,
      buildingBasement: '1#楼',
      constructionSite: '三层东侧',
      problemDescription,
      whetherRectification: '0',
      appPunishment: '0',
      whetherPunishment: '01',
      ...more,
    },
  ],
  ...fields,
})
const fined = { ...ordered(), appPunishment: '1', whetherPunishment: '04', punishmentAmount: 300, score: 2 }

const rows: Body[] = [
  patrol('0', '安全防护', '楼梯口未设护栏', {}, { createBy: '李建军' }),
  sent(patrol('0', '安全防护', '洞口盖板松动', ordered(), { checkDate: day(-1) }), '李建军'),
  sent(patrol('0', '安全防护', '外架缺少踢脚板', fined), '水清源', 1),
  // Made on a PC.
  sent(patrol('0', '临时用电', '配电箱未上锁', fined, { checkDate: day(-3), source: '0' }), '水清源', 1),
  sent(patrol('1', '钢筋工程', '箍筋间距过大', fined), '窦质优', 1),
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
  fits: (record, { checkDate, dataType }) => (!checkDate || record.checkDate === checkDate) && (!dataType || record.dataType === dataType),
  list: api.listAppDailyInspect,
  detail: api.getDailyInspect,
  save: api.saveOrUpdateAppDailyInspect,
  documents: [api.getDailyInspectRectificationPDF, api.getDailyInspectPDF],
  changed: (record) => void (record.source ??= '1'),
  rows,
})

const save: Handler = (body, call) => {
  // What needs no notice is stored as a draft, to be sent with others.
  const isDraft = !body.inspectId && !body.processParam
  return type[api.saveOrUpdateAppDailyInspect]!(isDraft ? { ...body, status: 0 } : body, call)
}

/** Drafts that are sent together become one record. */
const merge: Handler = (body, call) => {
  const merged = body.inspectContentList.map(({ contentId }: Body) => contentId)
  const id = type[api.saveOrUpdateAppDailyInspect]!(body, call)
  const others = rows.filter(
    ({ inspectId, inspectContentList }) => inspectId !== id && inspectContentList.some(({ contentId }: Body) => merged.includes(contentId)),
  )
  for (const other of others) rows.splice(rows.indexOf(other), 1)
  return id
}

const detail: Handler = (body, call) => {
  const record = type[api.getDailyInspect]!(body, call) as Body
  const named: string[] = body.contentIdList ?? []
  if (!named.length) return record
  const problems = rows.flatMap(({ inspectContentList }) => inspectContentList as Body[])
  return { ...record, inspectContentList: problems.filter(({ contentId }) => named.includes(contentId)) }
}

export default area(type, {
  [api.saveOrUpdateAppDailyInspect]: save,
  [api.mergeAppDailyInspect]: merge,
  [api.getDailyInspect]: detail,
  [api.listDataTime]: ({ dataType, engineeringId }) =>
    [...new Set(rows.filter((row) => row.dataType === dataType && row.engineeringId === engineeringId).map(({ checkDate }) => checkDate))].sort(),
})
