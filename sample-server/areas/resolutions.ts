/*
 * Serves sample records for two flows, team events and the tasks that a meeting has decided on.
 * The helpers build the records around dates counted in workdays, sent takes them with the name of
 * a person, and records ties them to their endpoints and flow. An event can be overridden in any
 * field, while a resolution varies in its text and in the people who have to carry it out.
 */
import * as api from '@/api'
import { season } from '../data/calendar'
import { approval, area, by, paper, person, records, sent, task, workday } from '../kit'

/**
 * Both times are put behind the same date, so an event starts and ends on one day.
 */
const event = (topic: string, date: string, [from, to]: string[], more: object = {}) => ({
  topic,
  constructionType: '户外拓展',
  address: '杭州市临安区青山湖绿道',
  organizationDept: '行政管理中心',
  participateDept: '工程管理中心、商务管理中心、云湖花园项目部',
  principal: '曹行简',
  planStartDate: `${date} ${from}:00`,
  planEndDate: `${date} ${to}:00`,
  remark: '',
  fileInfoList: [paper(`${topic}方案`)],
  participateNum: null,
  summary: '',
  photoList: [],
  ...more,
})

/**
 * Worked out once, as the date and the number of the minutes both contain it.
 */
const meetingDate = workday(-4)
/**
 * Every name has to be known to person, which gives the id, and gets an entry of its own with
 * nothing done yet. The names used below are the two who handle the task in the flow.
 */
const resolution = (decisionItems: string, ...names: string[]) => ({
  meetingMinutesId: '660000000000000001',
  meetingMinutes: {
    meetingMinutesId: '660000000000000001',
    meetingType: '项目会议',
    meetingTypeCode: '4',
    bussProjectName: '云湖花园一期',
    meetingTheme: '月度生产协调会',
    meetingDate,
    meetingStartTime: '14:00',
    meetingEndTime: '16:30',
    minutesNumber: `HY-${meetingDate.replaceAll('-', '')}-01`,
    meetingPlace: '项目部会议室',
    directUserName: '周明远',
    meetingRecordUserName: '章资料',
    attendeeUserName: '周明远,李建军,水清源,窦质优,章资料',
    remark: '',
    meetingContent: '本月主体结构施工至 12 层，钢筋进场滞后 3 天，现场临时用电有两处问题未整改。',
  },
  decisionItems,
  deadlineDate: workday(3),
  inspectUserName: '周明远',
  meetingMinutesContentUserList: names.map((name) => ({ dutyUserId: person(name).userId, dutyUserName: name, completeDesc: '', fileInfoList: [] })),
})

export default area(
  records({
    detail: api.teamConstruction_getDataInfo,
    save: api.teamConstruction_saveOrUpdateData,
    id: 'constructionId',
    flowCode: 'vora_team_construction',
    title: ({ topic }) => `团建：${topic}`,
    flow: { name: '团建管理', nodes: [approval('部门负责人审批', by.people('周明远')), task('活动登记', by.people('周明远'))] },
    rows: [
      sent(event(`${season}健步走`, workday(-2), ['08:30', '17:00'], { createTime: `${workday(-9)} 10:40:00` }), '严文秘', 1),
      sent(event('青年员工座谈会', workday(8), ['14:00', '16:00'], { constructionType: '座谈', address: '总部三楼第一会议室' }), '严文秘'),
    ],
  }),
  records({
    detail: api.meetingMinutesContent_getInfo,
    save: api.meetingMinutesContent_handTask,
    id: 'meetingMinutesContentId',
    flowCode: 'meeting_minutes_content',
    title: ({ decisionItems }) => `会议决议：${decisionItems}`,
    flow: {
      name: '会议纪要',
      nodes: [task('任务办理', by.people('周明远', '李建军'), { mode: 'AND' }), approval('任务检查', by.people('周明远'))],
    },
    view: ({ taskHandledById }) => ({ nextStepPersonId: taskHandledById }),
    rows: [sent(resolution('一周内完成临时用电整改并报监理复查', '周明远', '李建军'), '章资料')],
  }),
)
