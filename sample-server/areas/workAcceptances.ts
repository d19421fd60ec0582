/*
 * Builds the endpoints, approval flows and sample records for two kinds of work acceptance on
 * site. workAcceptances takes one description of a kind, lets inspections make the general
 * handlers from it, and replaces the detail and save handlers with wrappers around them. The
 * sample rows come from hidden and handover, which both start from planned; found supplies the
 * fields of an acceptance that turned up a problem. These helpers are constants, so they have to
 * stand above the export that calls them while the module loads.
 */
import * as api from '@/api'
import { approval, area, by, day, defineFlow, person, photo, projects, sent, task, type Body, type Handler } from '../kit'
import { ordered, problem } from '../data/problems'
import { defineRectification, inspections } from '../inspections'

const [project] = projects
const buildings = project!.engineeringBuildingInfoList

type Kind = Parameters<typeof inspections>[0]

/** Work that the construction worker accepts on the spot. */
function workAcceptances(flow: string, type: Omit<Kind, 'side' | 'problems' | 'flowCode' | 'rectification' | 'listed'>, form: string) {
  // The same code is put together again in rectification.flowCode below, so both must change
  // together. For quality_hidden it is e_rectification_task_quality_hidden, while the acceptance
  // itself runs under e_quality_hidden, which is defined further down.
  defineRectification(`e_rectification_task_${flow}`, form)
  const acceptances = inspections({
    ...type,
    side: () => 'quality',
    problems: 'problemList',
    flowCode: () => `e_${flow}`,
    rectification: { flowCode: () => `e_rectification_task_${flow}`, title: `工程管理-质量管理-${form}-班组回复` },
    title: ({ createBy }) => `${createBy}的${form}`,
    planned: ({ constructionWorkerName }) => constructionWorkerName,
    // Hidden work has planAcceptanceDate and acceptanceContent, a handover has sourcePlanDate and
    // itemProject. The list has one column for each pair, hence the fallbacks.
    listed: ({ place, planAcceptanceDate, sourcePlanDate, acceptanceContent, itemProject }) => ({
      place,
      planAcceptanceDate: planAcceptanceDate ?? sourcePlanDate,
      typeName: acceptanceContent ?? itemProject,
    }),
  })

  // Adds the handler's id under a second name once the flow is over. It does so on a copy, so the
  // object that the wrapped handler returned keeps its fields.
  const detail: Handler = (body, call) => {
    const record = acceptances[type.detail]!(body, call) as Body
    return record.flowStatus === 'over' ? { ...record, teamTaskHandledById: record.taskHandledById } : record
  }
  const save: Handler = (body, call) => {
    const id = acceptances[type.save]!(body, call)
    // Works only after the wrapped save has run, as a new record has no id before. The row must be
    // in type.rows by then, or setting a field on it would throw. Fields that were not sent keep
    // their old value, but an empty list is truthy and replaces it.
    const record = type.rows!.find((row) => row[type.id] === id)!
    // What a rectification's own record doesn't keep.
    for (const field of ['replyFileInfoList', 'reviewFileInfoList']) if (body[field]) record[field] = body[field]
    return id
  }
  // The wrappers come last, so that they win over the handlers of the same paths.
  return { ...acceptances, [type.detail]: detail, [type.save]: save }
}

/**
 * The fields are spread last and so replace the defaults: the problemList from found takes the
 * place of the empty one here.
 */
const planned = (place: number, address: string, fields: Body) => ({
  ...project,
  placeId: buildings[place]!.id,
  place: buildings[place]!.buildingName,
  address,
  constructionWorkerId: person('李建军').userId,
  constructionWorkerName: '李建军',
  source: 1,
  fileInfoList: [photo],
  problemList: [],
  ...fields,
})
/** Accepted on the planned day, with a problem. */
const found = (ago: number, problemDescription: string, constructionSite: string, foreman: string) => ({
  ...{ planAcceptanceDate: day(-ago), sourcePlanDate: day(-ago), actualAcceptanceDate: day(-ago), checkPhotoList: [photo] },
  problemList: [problem(problemDescription, { ...ordered(foreman), constructionSite })],
})

const worker = by.field('constructionWorkerId')
defineFlow('e_quality_hidden', {
  name: '隐蔽验收',
  nodes: [task('隐蔽验收', worker), approval('项目经理审核', by.people('周明远'))],
  titles: { constructionWorkerId: '施工员' },
})
defineFlow('e_quality_process', {
  name: '工序交接验收',
  nodes: [
    task('班组报验', by.people('罗大锤', '郝铁筋'), { phase: 'submit' }),
    task('交接验收', worker),
    approval('工程经理审核', by.people('赵铁柱'), { phase: 'audit_director' }),
    approval('项目经理审批', by.people('周明远'), { phase: 'approval_manager' }),
  ],
  titles: { constructionWorkerId: '施工员' },
})

/**
 * What ordered calls the rectification team is the construction team here. The given fields come
 * after the date, so found(2, …) moves the plan from tomorrow to two days ago.
 */
const hidden = (acceptanceContent: string, place: number, address: string, foreman: string, fields = {}) => {
  const { supplierId, supplierName, rectificationTeamId: constructionTeamId } = ordered(foreman)
  const team = { supplierId, supplierName, constructionTeamId, constructionTeamName: foreman }
  return planned(place, address, { acceptanceContent, planAcceptanceDate: day(1), ...team, ...fields })
}
/**
 * Without a second name the target team's fields are absent rather than empty.
 */
const handover = (itemProject: string, place: number, address: string, [from, to]: [from: string, to?: string], fields = {}) => ({
  ...planned(place, address, { itemProject, sourceTeamId: person(from).userId, sourceTeamName: from, sourcePlanDate: day(1) }),
  ...(to && { targetTeamId: person(to).userId, targetTeamName: to }),
  ...fields,
})

export default area(
  workAcceptances(
    'quality_hidden',
    {
      name: '隐蔽验收',
      id: 'hiddenId',
      list: api.listAppQualityHidden,
      detail: api.getQualityHidden,
      save: api.saveOrUpdateQualityHidden,
      remove: api.deleteQualityHidden,
      documents: [api.getQualityHiddenRectificationPDF, api.getQualityHiddenPDF],
      rows: [
        { ...hidden('底板防水层', 3, '①～⑤ 轴', '罗大锤'), createBy: '窦质优' },
        sent(hidden('基础钢筋', 1, '承台 ①～⑤ 轴', '郝铁筋'), '窦质优'),
        sent(hidden('预埋套管', 3, '外墙 Ⓐ 轴', '常通电', found(0, '套管未做防锈处理', '外墙东侧', '常通电')), '窦质优', 1),
        sent(hidden('墙体拉结筋', 0, '二层 ①～⑤ 轴', '罗大锤', found(2, '拉结筋间距过大', '二层东侧', '罗大锤')), '窦质优', 2),
      ],
    },
    '隐蔽验收',
  ),
  workAcceptances(
    'quality_process',
    {
      name: '工序交接',
      id: 'processId',
      list: api.listAppQualityProcess,
      detail: api.getQualityProcess,
      save: api.saveOrUpdateQualityProcess,
      remove: api.deleteQualityProcess,
      documents: [api.getQualityRectificationPDF, api.getQualityProcessPDF],
      rows: [
        { ...handover('模板安装', 0, '三层 ①～⑤ 轴', ['安木林']), createBy: '窦质优' },
        sent(handover('钢筋绑扎', 1, '二层 ①～⑤ 轴', ['郝铁筋']), '窦质优', 1),
        sent(handover('砌体工程', 3, '设备用房', ['罗大锤', '常通电'], found(0, '灰缝不饱满', '风机房', '罗大锤')), '窦质优', 2),
        sent(handover('内墙抹灰', 3, '坡道两侧', ['罗大锤', '安木林'], found(3, '基层未清理', '坡道北侧', '罗大锤')), '窦质优', 4),
      ],
    },
    '工序交接验收',
  ),
)
