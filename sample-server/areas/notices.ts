/*
 * Serves notices, which go through an approval before they count as published, and the phone's
 * messages and counters built from them. Messages aren't stored: each request puts them together
 * from the published notices and the user's open meetings. Who has read what is kept apart from
 * the notices, as it differs by user, and opening a notice's detail is what marks it.
 */
import dayjs from 'dayjs'
import * as api from '@/api'
import { paperNumber } from '../data/calendar'
import type { Person } from '../data/people'
import { area, day, now, page, paper, photo, records, sent, workday, type Body } from '../kit'
import { pending } from '../flow/todos'
import { meetingsOf } from './meetingRooms'

/**
 * Published and created on the same day, so the paper number, the publish date and the sort time
 * agree.
 */
const notice = (noticeType: string, noticeTitle: string, noticeContent: string, distance: number) => {
  const publishDate = workday(distance)
  return sent(
    {
      noticeType,
      noticeTitle,
      noticeContent,
      fileId: paperNumber('示例建设', publishDate),
      deptName: '行政管理中心',
      publisher: '曹行简',
      publishDate,
      createTime: `${publishDate} 09:00:00`,
      fileStatus: '1',
      photos: [photo],
      files: [paper(noticeTitle)],
    },
    '严文秘',
    2,
  )
}

/**
 * Written from the latest to the oldest, an order that the index page relies on.
 */
const notices: Body[] = [
  notice('01', `关于开展${Number(day().slice(5, 7))}月安全生产检查的通知`, '各项目部：\n为落实安全生产责任，定于本月开展安全生产检查，请认真组织自查。', -1),
  notice('02', '集团总部搬迁公告', '集团总部将于下月初搬迁至新址办公，请相互转告。', -6),
  notice('03', '工程款支付管理办法（修订）', '为规范工程款支付流程，现将修订后的管理办法印发给你们，请遵照执行。', -11),
  notice('04', '热烈祝贺云湖花园一期获评市级标化工地', '云湖花园一期工程获评市级安全文明施工标准化工地，特此祝贺！', -16),
  notice('05', '年度经营目标责任书', '内部文件，请勿外传。', -24),
]

/**
 * Holds user and notice id as one text, so reading is remembered for each user separately.
 */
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
  // Repeats the notice id as id, and tells whether the user who asks has read it, so the same
  // notice can differ between two users.
  view: (row, { user }) => ({ id: row.noticeId, isRead: isRead(user.userId, row) ? '1' : '0' }),
})

/**
 * Keeps the order of the stored notices.
 */
const published = () => notices.filter(({ endStatus }) => endStatus === '1')

/** On the morning before. */
const remindedAt = (startTime: string) => `${dayjs(startTime).subtract(1, 'day').format('YYYY-MM-DD')} 08:30:00`

/** What the phone tells somebody of, the latest first: notices, and meetings to come. */
function messagesOf(user: Person) {
  // Both kinds get the same fields, so they can be sorted together. A meeting on the 10th counts
  // from the reminder at 08:30 on the 9th; until that has passed, the time of its booking is used.
  const messages = [
    ...published().map(({ noticeId, noticeTitle, createTime }) => ({
      businessTableName: 'vora_notice',
      businessId: noticeId,
      content: noticeTitle,
      createTime,
    })),
    ...meetingsOf(user).map(({ id, conferenceTheme, startTime, endTime, conferenceRoomName, createTime }) => ({
      businessTableName: 'conference_room_reserve',
      businessId: id,
      content: '您有一个会议即将开始，请准时参加',
      ...{ conferenceTheme, startTime, endTime, conferenceRoomName },
      createTime: [remindedAt(startTime), createTime].find((time) => time < now()),
    })),
  ]
  // The message id is derived from the business id, so it stays the same from one request to the
  // next.
  return messages
    .map((message) => ({ messageNotificationId: `77${message.businessId}`, userId: user.userId, ...message }))
    .sort((one, other) => other.createTime.localeCompare(one.createTime))
}

export default area(noticeType, {
  [api.getNoticeDetail]: (body, call) => {
    // Marked before the record is fetched, so that a view made for this answer already finds it
    // read.
    read.add(`${call.user.userId} ${body.noticeId}`)
    return noticeType[api.getNoticeDetail]!(body, call)
  },
  [api.message_list]: (body, { user }) => page(messagesOf(user), body),
  [api.message_read]: () => true,
  // Counts from the same sources as the lists, so badge and list agree. With nothing published,
  // the recent notice is undefined.
  [api.getIndex]: (_body, { user }) => ({
    waitDnoTotal: pending(user.userId).length,
    unReadNoticeTotal: published().filter((row) => !isRead(user.userId, row)).length,
    unEndConferenceRoomReserveTotal: meetingsOf(user).length,
    recentlyNotice: published()[0],
  }),
})
