import * as api from '@/api'
import { approval, area, by, day, defineFlow, person, photo, projects, sent, task, type Body, type Handler } from '../kit'
import { problem } from '../data/problems'
import { defineRectification, inspections } from '../inspections'

const [project] = projects
const building = project!.engineeringBuildingInfoList[1]!

type Kind = Parameters<typeof inspections>[0]

/** Work that the construction worker accepts on the spot. */
function workAcceptances(flow: string, type: Omit<Kind, 'side' | 'problems' | 'flowCode' | 'rectification' | 'listed'>, form: string) {
  defineRectification(`e_rectification_task_${flow}`, form)
  const acceptances = inspections({
    ...type,
    side: () => 'quality',
    problems: 'problemList',
    flowCode: () => `e_${flow}`,
    rectification: { flowCode: () => `e_rectification_task_${flow}`, title: `工程管理-质量管理-${form}-班组回复` },
    title: ({ createBy }) => `${createBy}的${form}`,
    planned: ({ constructionWorkerName }) => constructionWorkerName,
    listed: ({ place, planAcceptanceDate, sourcePlanDate }) => ({ place, planAcceptanceDate: planAcceptanceDate ?? sourcePlanDate }),
  })

  const detail: Handler = (body, call) => {
    const record = acceptances[type.detail]!(body, call) as Body
    return record.flowStatus === 'over' ? { ...record, teamTaskHandledById: record.taskHandledById } : record
  }
  const save: Handler = (body, call) => {
    const id = acceptances[type.save]!(body, call)
    const record = type.rows!.find((row) => row[type.id] === id)!
    // What a rectification's own record doesn't keep.
    for (const field of ['replyFileInfoList', 'reviewFileInfoList']) if (body[field]) record[field] = body[field]
    return id
  }
  return { ...acceptances, [type.detail]: detail, [type.save]: save }
}

const planned = (fields: Body) => ({
  ...project,
  placeId: building.id,
  place: building.buildingName,
  address: '三层 ①～⑤ 轴',
  constructionWorkerId: person('李建军').userId,
  constructionWorkerName: '李建军',
  source: 1,
  fileInfoList: [photo],
  problemList: [],
  ...fields,
})
const site = { constructionSite: '三层东侧' }
const accepted = { actualAcceptanceDate: day(), checkPhotoList: [photo] }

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

const hidden = (acceptanceContent: string, fields = {}) =>
  planned({
    acceptanceContent,
    constructionTeamId: person('罗大锤').userId,
    constructionTeamName: '罗大锤',
    supplierId: '77520000000000000',
    supplierName: '杭州众诚劳务有限公司',
    planAcceptanceDate: day(1),
    ...fields,
  })
const handover = (itemProject: string, fields = {}) =>
  planned({ itemProject, sourceTeamId: person('郝铁筋').userId, sourceTeamName: '郝铁筋', sourcePlanDate: day(1), ...fields })
const takenOver = { ...accepted, targetTeamId: person('安木林').userId, targetTeamName: '安木林' }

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
        { ...hidden('防水层'), createBy: '窦质优' },
        sent(hidden('基础钢筋'), '窦质优'),
        sent(hidden('预埋套管', { ...accepted, problemList: [problem('套管未做防锈处理', site)] }), '窦质优', 1),
        sent(hidden('墙体拉结筋', { ...accepted, problemList: [problem('拉结筋间距过大', site)] }), '窦质优', 2),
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
        { ...handover('模板安装'), createBy: '窦质优' },
        sent(handover('钢筋绑扎'), '窦质优', 1),
        sent(handover('砌体工程', { ...takenOver, problemList: [problem('灰缝不饱满', site)] }), '窦质优', 2),
        sent(handover('外墙抹灰', { ...takenOver, problemList: [problem('基层未清理', site)] }), '窦质优', 4),
      ],
    },
    '工序交接验收',
  ),
)
