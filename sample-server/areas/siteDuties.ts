/*
 * Serves the duties of a site's safety officer: a daily report, a late part of the schedule and
 * the attendance of a casual job. While the module loads, duty() registers a one-step flow for
 * each and starts its process with a record kept here. The handlers read and change those same
 * objects, so what one call saves the next one reads. The progress and attendance pages finish
 * their process through end(), which finds it by the record.
 */
import * as api from '@/api'
import { processesOf, handleTask, startProcess } from '../flow/engine'
import { hasReceived } from '../told'
import { area, by, day, defineFlow, flowOf, newId, person, photo, projects, Refusal, task, type Body } from '../kit'
import { rows as jobs } from './oddJobs'

const handler = '水清源'
const { engineeringName, engineeringFullName, engineeringCode } = projects[0]!
const project = { engineeringName, engineeringFullName, engineeringCode }

/** Something that waits for the site's safety officer until its own page ends it. */
function duty(formCode: string, name: string, businessId: string, record: Body) {
  defineFlow(formCode, { name, nodes: [task(name, by.people(handler))] })
  startProcess({ flow: flowOf(formCode), title: `${name}：${engineeringName}`, businessId, record, initiator: person('李建军') })
}
const end = (record: Body, user: ReturnType<typeof person>) => handleTask(processesOf(record)[0]!, user, {})

const kinds = {
  ...{ e_daily_inspect: '安全日常巡检', e_foundation_inspection: '基坑巡检', e_fire_work: '动火作业', e_tall_template: '高支模验收' },
  ...{ e_raising: '安全举牌验收', e_inspect_log: '安全日志', e_safety_disclosure: '安全技术交底', e_safety_train: '安全教育培训' },
  ...{ e_daily_inspect_quality: '质量日常巡检', e_raising_quality: '质量举牌验收', e_inspect_log_quality: '质量日志' },
  ...{ e_quality_process: '工序验收', e_quality_hidden: '隐蔽工程验收', e_quality_train: '质量教育培训' },
}
const report: Body = {
  id: newId(),
  ...project,
  reportDate: day(),
  userName: handler,
  jobName: '安全员',
  contentList: Object.entries(kinds).map(([contentCode, contentName]) => ({ contentId: newId(), contentCode, contentName, completionStatus: '0' })),
}
duty('e_daily_report', '每日一报', report.id, report)
/**
 * Merges what was sent into the entry with the same `contentId`, for update and rollback alike.
 * The id has to be one made above: without a match Object.assign gets undefined as its target and
 * throws.
 */
const setWork = (sent: Body) =>
  void Object.assign(
    report.contentList.find(({ contentId }: Body) => contentId === sent.contentId),
    sent,
  )

const late: Body = {
  infoId: newId(),
  ...project,
  ...{ topTaskName: '1#楼', taskNodeName: '主体结构', childrenTaskName: '3层', endTime: day(-2), finishDate: '', lagReason: '', fileInfoList: [] },
}
duty('e_progress_info_over_time', '进度滞后', late.infoId, late)

const statusNames: Readonly<Record<string, string>> = { '0': '待确认', '1': '已通过', '2': '已拒绝' }
const signIn = (name: string, signTypeName: string, time: string, photos: number) => ({
  id: newId(),
  realPersonId: person(name).personId,
  realPersonName: name,
  teamName: { 罗大锤: '泥工班组', 郝铁筋: '钢筋班组' }[name],
  signTypeName,
  signTime: `${day(-1)} ${time}`,
  signPhotoList: Array.from({ length: photos }, () => photo),
  signStatus: '0',
})
const job = jobs.find(({ flowStatus }) => flowStatus === 'over')!
const attendance = [signIn('罗大锤', '上班', '08:02:11', 2), signIn('郝铁筋', '上班', '08:05:40', 1), signIn('罗大锤', '下班', '17:31:06', 0)]
/**
 * Stays empty: it is just the handle by which end() finds the process, while the page's data come
 * from `job` and `attendance`.
 */
const confirmation: Body = {}
duty('e_temporary_worker_management_apply_wait', '零工派工确认', job.id, confirmation)

/**
 * The daily report works out `completionStatus` at each read. Paths under /dailyReport/ don't
 * count, as the bodies for setWork carry a `contentId` too and would mark the work as done by
 * themselves.
 */
export default area({
  [api.dailyReport_getDataInfo]: () => ({
    ...report,
    // A piece of work counts as done once the app has sent a record with its `contentId`.
    contentList: report.contentList.map((work: Body) => ({
      ...work,
      ...(hasReceived((body, path) => body?.contentId === work.contentId && !path.startsWith('/dailyReport/')) && { completionStatus: '1' }),
    })),
  }),
  [api.dailyReport_updateContentData]: setWork,
  [api.dailyReport_rollbackContentData]: setWork,

  [api.eScheduleProgressTotal_progressInfo]: () => late,
  [api.scheduleImageProgressAcceptance_saveOrUpdateWaitingData](body, { user }) {
    // Checked before anything is written, so a refused call leaves `late` and its process as they
    // were.
    if (body.businessId !== late.infoId) throw new Refusal('进度不存在')
    Object.assign(late, body)
    end(late, user)
  },

  [api.temporaryWorkerAttendanceRecord_getListByApplyId]: () => ({
    ...job,
    temporaryWorkerAttendanceRecordCorrectDTOList: attendance.map((row) => ({ ...row, signStatusName: statusNames[row.signStatus] })),
  }),
  [api.temporaryWorkerAttendanceRecord_correctAttendanceBatch]({ temporaryWorkerAttendanceRecordCorrectDTOList: sent }) {
    // Goes through the stored rows, not the sent ones: each stored id must be among those sent, or
    // find() gives undefined and this throws. Just the status is taken over, and the process goes
    // on waiting until the call below.
    for (const row of attendance) row.signStatus = sent.find(({ id }: Body) => id === row.id).signStatus
  },
  [api.temporaryWorkerAttendanceRecord_endApplyWaitingProcessThing]: (_body, { user }) => end(confirmation, user),
})
