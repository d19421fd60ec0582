/*
 * Sets up the pit inspections of one project, with a flow for their acceptance and another for the
 * teams' rectification. `inspections` builds the handlers and sample rows from the settings given
 * here. The export adds `detail` for reading one inspection: it calls the built handler first,
 * then rewrites the states of those records that were made on a PC.
 */
import * as api from '@/api'
import { ordered } from '../data/problems'
import { area, defineFlow, approval, by, person, photo, projects, sent, task, type Body, type Handler } from '../kit'
import { defineRectification, inspections } from '../inspections'

const [project] = projects
const inspector = person('水清源')

defineFlow('e_foundation_inspection', {
  name: '基坑巡检',
  nodes: [task('项目经理验收', by.people('周明远')), approval('工程经理审核', by.people('赵铁柱'))],
})
defineRectification('e_rectification_task_foundation_inspection', '基坑巡检')

/**
 * `more` is spread last, so it can replace what `ordered()` gives as well as add the punishment
 * fields.
 */
const problem = (problemDescription: string, constructionSite: string, more = {}) => ({
  problemPhotoList: [photo],
  problemDescription,
  constructionSite,
  ...ordered(),
  ...more,
})
const pit = (...problemList: object[]) => ({
  ...project,
  weatherId: '01',
  weatherName: '晴',
  stopInspection: '0',
  checkPhotoList: [photo],
  problemList,
  source: '1',
})

const type = inspections({
  name: '基坑管理-巡检',
  side: () => 'safety',
  id: 'inspectionId',
  problems: 'problemList',
  flowCode: () => 'e_foundation_inspection',
  rectification: { flowCode: () => 'e_rectification_task_foundation_inspection', title: '工程管理-安全管理-基坑巡检-班组回复' },
  title: ({ createBy }) => `${createBy}的基坑巡检`,
  list: api.listAppFoundationInspection,
  detail: api.getFoundationInspection,
  save: api.saveAppFoundationInspection,
  remove: api.deleteFoundationInspection,
  documents: [api.getFoundationRectificationPDF, api.getFoundationInspectionPDF],
  rows: [
    // As a PC leaves it: nobody has said yet how the team is punished.
    { ...pit(problem('坑边堆载过近', '3#楼基坑东侧', { appPunishment: '1', whetherPunishment: '0' })), createBy: '李建军' },
    sent(pit(), inspector.nickName),
    sent(pit(problem('临边防护缺失', '2#楼基坑北侧')), inspector.nickName, 1),
    sent(pit(problem('排水沟淤堵', '1#楼基坑南侧', { appPunishment: '1', whetherPunishment: '02', punishmentAmount: 200 })), inspector.nickName, 2),
    // Made on a PC.
    sent({ ...pit(problem('基坑支护开裂', '地下室西侧')), source: '0', inspectionUserName: inspector.nickName }, inspector.nickName, 2),
  ],
})

const phases: Record<string, string> = { handle: 'audit_manager', audit: 'audit_director', over: 'finish' }
const steps: Record<string, string> = { reply: '0', review: '1', over: '2' }

/** What a PC has made tells in other words how far it is. */
const detail: Handler = (body, call) => {
  const pit = type[api.getFoundationInspection]!(body, call) as Body
  // Source '1', the default in `pit`, goes out unchanged.
  if (pit.source === '1') return pit
  const { flowStatus, teamFlowStatus, processInstanceId } = pit
  // A copy is returned, so the record keeps its own words: 'audit' goes out as 'audit_director'. A
  // flow status without a translation passes as it is, while a team status outside `steps` becomes
  // undefined.
  return { ...pit, flowStatus: phases[flowStatus] ?? flowStatus, teamFlowStatus: steps[teamFlowStatus], teamProcessInstanceId: processInstanceId }
}

export default area(type, { [api.getFoundationInspection]: detail })
