/*
 * Sets up sample records and handlers for formwork acceptances, dormitory checks and dormitory
 * checks made on a PC. `acceptances` gives the first two the shared `inspections` handlers, a
 * rectification flow and a save that answers with the detail. The PC checks go through `records`
 * in a single flow, yet share the detail path with the dormitory checks, so `checkDetail` tries
 * them first and falls back. `saveFormwork` and `savePcCheck` adjust the body before calling the
 * handler they wrap.
 */
import * as api from '@/api'
import { approval, area, by, day, defineFlow, person, photo, projects, records, sent, task, type Body, type Handler } from '../kit'
import { dictionary } from '../data/dictionaries'
import { ordered, problem } from '../data/problems'
import { answersOnly, defineRectification, inspections, outcomeOf, type InspectionType } from '../inspections'

const [project] = projects
const buildings = project!.engineeringBuildingInfoList
const officer = person('水清源')
/**
 * Spread into the formwork rows and the checks, so that flow steps assigned by the field
 * `safetyPersonId` have a person to read.
 */
const safetyOfficer = { safetyPersonId: officer.userId, safetyPersonName: officer.nickName }

/** Acceptances whose safety officer reviews what was put right; a save answers the whole record. */
function acceptances(
  name: string,
  flow: string,
  type: Pick<InspectionType, 'id' | 'problems' | 'list' | 'detail' | 'save' | 'remove' | 'documents' | 'rows' | 'changed' | 'listed'>,
) {
  // The code has to equal the one `rectification.flowCode` builds below: 'tall_template' gives
  // 'e_rectification_task_tall_template' in both places.
  defineRectification(`e_rectification_task_${flow}`, name)
  // `...type` comes first, so the settings below win over the caller's. A caller's own `listed`
  // isn't lost, because the one here calls it last and lets its fields override the record and its
  // outcome.
  const kind = inspections({
    ...type,
    name,
    side: () => 'safety',
    flowCode: () => `e_${flow}`,
    rectification: { flowCode: () => `e_rectification_task_${flow}`, title: `${name}-问题整改` },
    title: ({ createBy }) => `${createBy}的${name}`,
    reviewer: ({ safetyPersonId }) => safetyPersonId,
    listed: (record) => ({ ...record, ...outcomeOf(record[type.problems]), ...type.listed?.(record) }),
  })
  // The save runs first, as an argument of the detail call, and its result becomes the id to look
  // up. It therefore has to answer with the id of the record.
  const save: Handler = (body, call) => kind[type.detail]!({ [type.id]: kind[type.save]!(body, call) }, call)
  return { ...kind, [type.save]: save }
}

// The first two steps are assigned through a field of the record, the two approvals through fixed
// names.
defineFlow('e_tall_template', {
  name: '高大模板',
  nodes: [
    task('安全交底', by.field('safetyPersonId'), { phase: 'disclosure' }),
    task('模板验收', by.field('safetyPersonId'), { id: 'acceptance' }),
    approval('安全主管审核', by.people('郑守成', '何安平'), { phase: 'audit_safetySupervisor' }),
    approval('项目经理审批', by.people('周明远'), { phase: 'approval_projectManager' }),
  ],
  titles: { safetyPersonId: '安全员' },
})
/**
 * `templateSystem` must be spelled exactly as in the dictionary and `place` must be a valid index
 * of `buildings`, or reading the found entry throws while the module loads. `fields` comes last so
 * that `accepted` can replace the planned time and the empty problem list.
 */
const formwork = (templateSystem: string, place: number, detailPart: string, fields: Body = {}) => ({
  ...project,
  ...safetyOfficer,
  templateSystemCode: dictionary('big_template_type').find(({ dictName }) => dictName === templateSystem)!.serialNumber,
  ...{ templateSystem, acceptancePartCode: buildings[place]!.id, acceptancePart: buildings[place]!.buildingName, detailPart },
  planAcceptanceTime: day(1),
  templateContentList: [],
  whetherRectification: '0',
  punishmentAmount: 0,
  ...fields,
})
/**
 * The flag follows from the problems: `accepted(1)` has none and gets '0', while `accepted(3,
 * problem(...))` gets '1' and dates both times three days back. The same photo fills five lists,
 * from `inspectPicList` to `acceptancePicList`.
 */
const accepted = (ago: number, ...problems: Body[]) => ({
  planAcceptanceTime: day(-ago),
  actualAcceptanceTime: day(-ago),
  ...Object.fromEntries(['inspect', 'disclosure', 'line', 'review', 'acceptance'].map((kind) => [`${kind}PicList`, [photo]])),
  templateContentList: problems,
  whetherRectification: problems.length ? '1' : '0',
})
const formworks = acceptances('高大模板', 'tall_template', {
  id: 'templateId',
  problems: 'templateContentList',
  list: [api.templateAppTemplateList, api.templateAppRectificationList, api.templateAppPunishmentList],
  detail: api.getTemplateInfo,
  save: api.saveOrUpdateTemplate,
  remove: api.tallTemplate_deleteData,
  documents: [api.templateRectificationPDF, api.templatePunishmentPDF],
  rows: [
    formwork('铝合金模板', 0, '三层楼板', { createBy: '李建军' }),
    sent(formwork('扣件式钢管支撑', 1, '二层大厅'), '李建军', 1),
    sent(formwork('盘扣式钢管支撑', 3, '地下一层车道', accepted(0, problem('立杆间距过大', ordered('安木林')))), '李建军', 2),
    sent(formwork('盘扣式钢管支撑', 0, '二层门厅', accepted(1)), '李建军', 4),
    sent(formwork('扣件式钢管支撑', 2, '一层门厅', accepted(3, problem('扫地杆缺失'))), '李建军', 4),
  ],
})
/** The record says that it was sent back, until it goes on. */
const saveFormwork: Handler = (body, call) => {
  // A save without process parameters leaves `action` undefined; the spread below then adds
  // nothing and `flowRemark` stays as the body has it.
  const action = body.processParam?.processHandlerParams
  // A recall sets 'back' and any other action clears the remark. The body is copied, not changed.
  return formworks[api.saveOrUpdateTemplate]!({ ...body, ...(action && { flowRemark: action.action === 'recall' ? 'back' : '' }) }, call)
}

defineFlow('e_dormitory_inspect', {
  name: '宿舍检查',
  nodes: [
    task('安全员验收', by.people(officer.nickName)),
    approval('安全主管审核', by.people('郑守成')),
    approval('项目经理审批', by.people('周明远'), { phase: 'approval' }),
  ],
})
const room = (floorNum: string, roomNum: string, description: string) => problem(description, { floorNum, roomNum })
const check = (ago: number, ...dormitoryContentList: Body[]) => ({
  ...project,
  ...safetyOfficer,
  inspectTime: day(-ago),
  picFileList: [photo],
  dormitoryContentList,
  source: '1',
  whetherRectification: '1',
  punishmentAmount: 0,
})
/**
 * `changed` fills in the officer on the record itself, and only where no reviewer is set; `void`
 * makes it return undefined.
 */
const dormitories = acceptances('宿舍检查', 'dormitory_inspect', {
  id: 'inspectId',
  problems: 'dormitoryContentList',
  list: [api.dormitoryAppInspectList, api.dormitoryAppRectificationList, api.dormitoryAppPunishmentList],
  detail: api.getInspectInfo,
  save: api.saveOrUpdateInspect,
  remove: api.dormitoryInspect_deleteData,
  documents: [api.dormitoryRectificationPDF, api.dormitoryPunishmentPDF],
  // The form doesn't ask for the reviewer.
  changed: (check) => void (check.safetyPersonId || Object.assign(check, safetyOfficer)),
  // Floor '1栋' and room '203' become '1栋-203'; several rooms are joined by '、'. A record without
  // the list gives undefined instead of failing.
  listed: ({ dormitoryContentList }) => ({ roomNums: dormitoryContentList?.map(({ floorNum, roomNum }: Body) => `${floorNum}-${roomNum}`).join('、') }),
  rows: [
    { ...check(0, room('1栋', '203', '使用电热毯')), createBy: '李建军' },
    sent(check(0, room('2栋', '105', '私拉电线'))),
    sent(check(1, room('1栋', '301', '床铺堆放易燃物')), '李建军', 2),
    sent(check(3, room('3栋', '112', '灭火器过期')), '李建军', 3),
  ],
})

/** Checks made on a PC: from the order to the review they are one flow, which the app knows by `dataId`. */
const foreman = person('罗大锤')
/**
 * The id is built from the description, so two PC checks need different descriptions. `source`
 * overrides the '1' that `check` sets, and `rectificationTeamId` is the field by which the reply
 * step is assigned.
 */
const pcCheck = (description: string) => ({
  ...check(0, room('4栋', '208', description)),
  inspectId: `pc${description}`,
  source: '0',
  rectificationTeamId: foreman.userId,
})
/**
 * Keyed by `dataId`, where the dormitory checks use `inspectId`. The node id 'reply' is the target
 * `savePcCheck` names when it sends a check back, so the two must stay alike.
 */
const pcChecks = records({
  id: 'dataId',
  detail: api.getInspectInfo,
  save: api.dormitorySaveOrUpdateAppData,
  flowCode: 'e_dormitory_inspect_pc',
  flow: {
    name: '宿舍检查整改',
    listedAs: 'e_rectification_task',
    nodes: [
      task('安全主管交办', by.people('郑守成'), { phase: 'disclosure' }),
      approval('安全主管审核', by.people('何安平'), { phase: 'audit_safetySupervisor' }),
      approval('项目经理审批', by.people('周明远'), { phase: 'approval_projectManager' }),
      task('问题整改', by.field('rectificationTeamId'), { id: 'reply', phase: 'reply', actions: answersOnly }),
      task('整改复核', by.field('safetyPersonId'), { phase: 'review' }),
    ],
    titles: { rectificationTeamId: '整改人', safetyPersonId: '安全员' },
  },
  title: () => '宿舍检查-问题整改',
  rows: [sent({ ...pcCheck('宿舍内存放液化气'), safetyPersonId: '', safetyPersonName: '' }), sent(pcCheck('疏散通道堵塞'), '李建军', 3)],
})
/** What was put right badly goes back to whoever has answered, though the reviewer submits it. */
const savePcCheck: Handler = (body, call) => {
  const params = body.processParam?.processHandlerParams
  // One problem with opinion '1' is enough to send back the whole check. The parameters are
  // changed in place; as they belong to `body`, the save below sees the recall.
  if (body.flowStatus === 'review' && params && body.dormitoryContentList.some(({ reviewOpinions }: Body) => reviewOpinions === '1'))
    Object.assign(params, { action: 'recall', targetNode: 'reply' })
  return pcChecks[api.dormitorySaveOrUpdateAppData]!(body, call)
}
const checkDetail: Handler = (body, call) => {
  // A missing `dataId` becomes an empty string and is then looked up as 'none'. The fallback
  // depends on a failed lookup throwing.
  const id = String(body.dataId ?? '')
  try {
    const found = pcChecks[api.getInspectInfo]!({ dataId: id || 'none' }, call) as Body
    // This detail reports the end of the flow as 'finish' instead of 'over', and repeats the
    // process id under the name for rectification.
    return { ...found, flowStatus: found.flowStatus === 'over' ? 'finish' : found.flowStatus, rectificationTaskInstanceId: found.processInstanceId }
  } catch {
    // Gets the untouched body, so an `inspectId` in it still counts.
    return dormitories[api.getInspectInfo]!(body, call)
  }
}

export default area(formworks, { [api.saveOrUpdateTemplate]: saveFormwork }, dormitories, pcChecks, {
  [api.getInspectInfo]: checkDetail,
  [api.dormitorySaveOrUpdateAppData]: savePcCheck,
})
