/*
 * Gives records the endpoints, sample rows and hooks with which meeting minutes are listed, read,
 * saved and deleted. The three rows cover a project, a company and a group meeting, the last of
 * them already ended. Their decisions are built by one helper that also looks up the people in
 * charge.
 */
import * as api from '@/api'
import { nextQuarter } from '../data/calendar'
import { area, now, person, projects, records, workday } from '../kit'

/** Registered in the morning, and changed since. */
const noted = (distance: number, time: string) => ({ createTime: `${workday(distance)} 08:40:00`, updateTime: `${workday(distance)} ${time}:00` })

/**
 * The text of a decision doubles as its id, so texts within a meeting have to differ. Several
 * names may be given with commas: '李建军,水清源' becomes two user ids, joined in the same order. What
 * is in more comes last and so replaces defaults, as the empty deadline of the second decision
 * does.
 */
const item = (decisionItems: string, dutyUserName: string, more: object = {}) => ({
  preMeetingMinutesContentId: decisionItems,
  meetingContent: '',
  decisionItems,
  deadlineDate: workday(7),
  dutyUserName,
  dutyUserId: dutyUserName
    .split(',')
    .map((name) => person(name).userId)
    .join(),
  inspectUserName: '周明远',
  inspectUserId: person('周明远').userId,
  ...more,
})

export default area(
  records({
    list: api.preMeetingMinutes_getAppList,
    detail: api.preMeetingMinutes_getInfo,
    save: api.preMeetingMinutes_addOrEdit,
    remove: api.preMeetingMinutes_deletePreMeetingMinutes,
    id: 'preMeetingMinutesId',
    reply: 'record',
    // Derived from the list itself, so it can't disagree with it: the first sample has two
    // decisions and shows 2.
    view: ({ preMeetingMinutesContentList }) => ({ contentTotal: preMeetingMinutesContentList.length }),
    // Minutes that already have an end status keep it; only a missing one becomes '0'. The update
    // time is replaced on every call.
    changed(record) {
      record.endStatus ??= '0'
      record.updateTime = now()
    },
    rows: [
      {
        meetingTypeCode: '4',
        meetingType: '项目会议',
        bussProjectId: projects[0]!.assignDeptId,
        bussProjectName: `${projects[0]!.engineeringName}项目部`,
        endStatus: '0',
        ...noted(-1, '17:20'),
        preMeetingMinutesContentList: [
          item('三号楼外架连墙件缺失，本周内补齐并报监理复验', '李建军,水清源', { meetingContent: '安全' }),
          item('二次结构样板间验收', '窦质优', { meetingContent: '质量', deadlineDate: '' }),
        ],
      },
      {
        meetingTypeCode: '2',
        meetingType: '公司会议',
        createBy: '李建军',
        endStatus: '0',
        ...noted(-4, '10:05'),
        preMeetingMinutesContentList: [item('统一现场考勤口径', '施仁和')],
      },
      {
        meetingTypeCode: '1',
        meetingType: '集团会议',
        endStatus: '1',
        ...noted(-20, '15:30'),
        remark: '随总裁办公会材料一并印发',
        preMeetingMinutesContentList: [item(`明确各公司${nextQuarter}回款目标`, '魏金衡')],
      },
    ],
  }),
)
