import * as api from '@/api'
import { area, day, page, pdf, person, photo, records, sent, type Body } from '../kit'
import { pending } from '../flow/todos'

const notice = (noticeType: string, noticeTitle: string, noticeContent: string, distance: number) =>
  sent(
    {
      noticeType,
      noticeTitle,
      noticeContent,
      fileId: `示例建设〔2024〕${20 + distance} 号`,
      deptName: '行政管理中心',
      publisher: '曹行简',
      publishDate: day(distance),
      createTime: `${day(distance)} 09:00:00`,
      fileStatus: '1',
      photos: [photo],
      files: [pdf],
    },
    '严文秘',
    2,
  )

const notices: Body[] = [
  notice('01', '关于开展安全生产月活动的通知', '各项目部：\n为落实安全生产责任，决定开展“安全生产月”活动，请认真组织学习。', -1),
  notice('02', '集团总部搬迁公告', '集团总部将于下月初搬迁至新址办公，请相互转告。', -3),
  notice('03', '工程款支付管理办法（修订）', '为规范工程款支付流程，现将修订后的管理办法印发给你们，请遵照执行。', -8),
  notice('04', '热烈祝贺云湖花园一期主体结构封顶', '云湖花园一期工程主体结构顺利封顶，特此祝贺！', -12),
  notice('05', '年度经营目标责任书', '内部文件，请勿外传。', -20),
]

const read = new Set<string>()
const isRead = (userId: string, { noticeId }: Body) => read.has(`${userId} ${noticeId}`)

const noticeType = records({
  list: api.getNoticeList,
  detail: api.getNoticeDetail,
  save: api.notice_addNotice,
  id: 'noticeId',
  flowCode: 'vora_notice',
  title: ({ noticeTitle }) => `通知公告审核：${noticeTitle}`,
  rows: notices,
  view: (row, { user }) => ({ id: row.noticeId, isRead: isRead(user.userId, row) ? '1' : '0' }),
})

const messages = [
  {
    businessTableName: 'vora_notice',
    businessId: notices[0].noticeId,
    content: notices[0].noticeTitle,
    createTime: `${day(-1)} 09:01:00`,
  },
  {
    businessTableName: 'conference_room_reserve',
    businessId: '1',
    content: '您有一个会议即将开始，请准时参加',
    conferenceTheme: '月度生产例会',
    startTime: `${day(1)} 14:00:00`,
    endTime: `${day(1)} 16:00:00`,
    conferenceRoomName: '总部三楼第一会议室',
    createTime: `${day(0)} 08:30:00`,
  },
].map((message, index) => ({ messageNotificationId: `7700${index}`, userId: person('周明远').userId, ...message }))

export default area(noticeType, {
  [api.getNoticeDetail]: (body, call) => {
    read.add(`${call.user.userId} ${body.noticeId}`)
    return noticeType[api.getNoticeDetail]!(body, call)
  },
  [api.message_list]: (body, { user }) =>
    page(
      messages.filter(({ userId }) => userId === user.userId),
      body,
    ),
  [api.message_read]: () => true,
  [api.getIndex]: (_body, { user }) => ({
    waitDnoTotal: pending(user.userId).length,
    unReadNoticeTotal: notices.filter((row) => !isRead(user.userId, row)).length,
    unEndConferenceRoomReserveTotal: 1,
    recentlyNotice: notices[0],
  }),
})
