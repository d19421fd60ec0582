/*
 * Takes a casual job through two flows in turn on one record: first the application, then the
 * registration of the work done. The record's flowStatus stays "over" once the application is
 * approved, and that is the sign by which the flow, the title and the detail switch to the
 * registration. The registration's own progress goes into separate register fields. The hook named
 * changed keeps all of these in step with the latest process.
 */
import * as api from '@/api'
import { approval, area, branch, by, day, defineFlow, flowOf, newId, oneOf, page, projects, records, sent, task, when, type Body, type Handler } from '../kit'
import { teamMembers } from '../data/projects'
import { processesOf, waitingTasks } from '../flow/engine'
import { awaitFirstStep, noteFirstStep } from '../flow/firstStep'

const [first, second] = projects
const apply = 'e_temporary_worker_management_apply'
const register = 'e_temporary_worker_management_register'

// A single approval; when it succeeds, the registration becomes due.
defineFlow(apply, { name: '零代杂工申请', nodes: [approval('项目经理审批', by.people('周明远'))] })
// Substitute work passes an extra deduction step, and both ways meet again at the settlement. The
// ids deduct and settle are read in changed, so they have to be renamed in both places.
defineFlow(register, {
  name: '零代杂工登记',
  begins: '登记人',
  nodes: [
    approval('项目经理审核', by.people('周明远')),
    oneOf(
      '是否代工',
      branch('代工', [when('isBelongSubstituteWork', '=', '1')], task('代工扣款办理', by.people('韩预珍'), { id: 'deduct' })),
      branch('自用工', []),
    ),
    task('结算办理', by.people('姜会平'), { id: 'settle' }),
  ],
  ways: { 是否代工: ({ isBelongSubstituteWork }) => (isBelongSubstituteWork === '1' ? '代工' : '自用工') },
})

/** Whoever has applied for the work registers it. */
const registration = `${register}_wait`
// Has no steps of its own; it only stands for the wait until somebody starts the registration.
defineFlow(registration, { name: '零代杂工登记', nodes: [] })

/**
 * Fields in more replace the defaults, even with undefined, which is how a draft with blank hours
 * is made.
 */
const job = (project: Body, reason: string, employmentSite: string, more: Body = {}) => ({
  engineeringId: project.engineeringId,
  engineeringName: project.engineeringName,
  engineeringCode: project.engineeringCode,
  reason,
  employmentSite,
  planWorkTimeStart: `${day(1)} 08:00:00`,
  planWorkTimeEnd: `${day(1)} 17:00:00`,
  workPersonNumber: 2,
  applyTotalWorkTime: 18,
  isBelongSubstituteWork: '0',
  detailList: [],
  ...more,
})

/** Approved the day before, and worked on yesterday. */
const done = { createTime: `${day(-2)} 14:20:00`, planWorkTimeStart: `${day(-1)} 08:00:00`, planWorkTimeEnd: `${day(-1)} 17:00:00` }

/** Once approved, a job goes through a second flow, which has a status of its own. */
function changed(record: Body) {
  // The last process is the current one: the application at first, later the registration.
  const process = processesOf(record).at(-1)
  // Set once and then kept. With four rows present it gives YG-005.
  record.workOrderNumber ??= `YG-${String(rows.length + 1).padStart(3, '0')}`
  record.temporaryWorkerApplyId = record.id
  for (const line of [...(record.detailList ?? []), ...(record.responsiblePartyList ?? [])]) line.id ||= newId()
  // Before the registration starts, only an approved application needs work; a running or rejected
  // one stays as it is.
  if (process?.flow.formCode !== register) {
    if (record.flowStatus !== 'over' || record.endStatus !== '1') return
    // The application is done but the job isn't, so the end mark is taken back. The next save then
    // doesn't pass the check above again and asks for the registration only once.
    record.endStatus = '0'
    return awaitFirstStep(record, { flow: flowOf(registration), title: `${record.createBy}的零代杂工登记`, businessId: record.id }, record.createById)
  }
  noteFirstStep(record)
  // Undefined when no step waits any more, which below means that the registration is finished.
  const node = waitingTasks(process)[0]?.node
  // Put back to "over" after each step of the second flow, or the record would count as an
  // application again.
  record.flowStatus = 'over'
  record.registerProcessInstanceId = process.instanceId
  // Finished gives "over", a wait at the root "start", and any other step its own phase.
  record.registerFlowStatus = !node ? 'over' : node.type === 'ROOT' ? 'start' : node.props.phase
  // "1" during the deduction, "2" at the settlement and after the end, and nothing during the
  // earlier steps.
  record.processPhase = node?.id === 'deduct' ? '1' : !node || node.id === 'settle' ? '2' : undefined
}

/** Those that were approved are what workers clock in for. */
export const rows: Body[] = [
  job(first!, '修补样板间墙面', '1#楼 302 室', {
    createBy: '李建军',
    planWorkTimeEnd: `${day(1)} 17:30:00`,
    workPersonNumber: undefined,
    applyTotalWorkTime: undefined,
  }),
  sent(job(first!, '清理3#楼地下室积水', '3#楼地下室', done), '周明远', 1),
  sent(job(first!, '搬运外架钢管', '材料堆场', done), '李建军', 1),
  sent(job(second!, '围挡修补', '北侧围挡', done), '苏大力', 1),
]

const details = [api.temporaryWorkerManagementApply_getInfo, api.temporaryWorkerManagementRegister_getInfo] as const
const type = records({
  detail: [...details],
  save: {
    [api.temporaryWorkerManagementApply_addOrEdit]: ['发起人', '项目经理审批'],
    [api.temporaryWorkerManagementRegister_register]: ['登记人', '项目经理审核', '代工扣款办理', '结算办理'],
  },
  remove: api.temporaryWorkerManagementApply_deleteData,
  // Asked of the record as it stands: a new job starts the application, an approved one the
  // registration.
  flowCode: ({ flowStatus }) => (flowStatus === 'over' ? register : apply),
  title: ({ createBy, flowStatus }) => `${createBy}的零代杂工${flowStatus === 'over' ? '登记' : '申请'}`,
  changed,
  rows,
})
/**
 * Serves both detail endpoints, as application and registration are the same record.
 */
const detail: Handler = (body, call) => {
  const stored = type[details[0]]!(body, call) as Body
  // The app sends it as text.
  const record: Body = { ...stored, isBelongSubstituteWork: Number(stored.isBelongSubstituteWork) }
  // Nobody has submitted the registration yet.
  return record.flowStatus === 'over' && !record.registerProcessInstanceId ? { ...record, processInstanceId: '', processParam: {} } : record
}

export default area(type, {
  [details[0]]: detail,
  [details[1]]: detail,
  [api.temporaryWorkerManagementApply_getList]: ({ engineeringId, ...body }) =>
    page(
      rows.filter((row) => row.engineeringId === engineeringId),
      body,
    ),
  // Needs both the project and the supplier to match, and hands out just the id and name.
  [api.listRealNamePerson]: ({ engineeringId, architectureUnitId }) =>
    teamMembers
      .filter((member) => member.engineeringId === engineeringId && member.supplierId === architectureUnitId)
      .map(({ id, nickName }) => ({ personId: id, nickName })),
  // A fixed number of hours, whatever the body asks.
  [api.temporaryWorkerAttendanceRecord_calculateSignTime]: () => 8.5,
})
