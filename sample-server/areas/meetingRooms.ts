/*
 * Keeps the meeting rooms and their bookings in memory. The records helper supplies the basic
 * handlers for bookings; saving is wrapped here to refuse overlapping times first and to restore
 * the order afterwards. Whether a meeting is ahead, running or over is not stored but worked out
 * from the clock at each reading. Other areas learn of somebody's open meetings through
 * meetingsOf.
 */
import * as api from '@/api'
import type { Person } from '../data/people'
import { area, day, newId, now, page, person, projects, records, Refusal, type Body, type Handler } from '../kit'

/**
 * The first project gets a room with a long name and directions, the others a short one each.
 */
const [first, ...others] = projects as [(typeof projects)[0]]
const rooms = [
  ['总部三楼第一会议室', '集团总部三楼东侧，可容纳 40 人'],
  ['总部三楼第二会议室', '集团总部三楼西侧，可容纳 12 人'],
  ['总部五楼视频会议室', '集团总部五楼，接各项目部视频'],
  ['第一工程公司洽谈室', '第一工程公司二楼'],
  ['第二工程公司洽谈室', '第二工程公司三楼'],
  [`${first.engineeringName}项目部生产协调及监理例会专用大会议室（临建二层）`, `${first.engineeringAddress}项目部临建办公区二层，从北侧 3 号门进入后右转`],
  ...others.map(({ assignDeptName, engineeringAddress }) => [`${assignDeptName}会议室`, engineeringAddress]),
  ['集团培训中心多功能厅', '集团总部二楼，可容纳 120 人'],
].map(([name, position]) => ({ id: newId(), name, position, status: '0', state: '1' }))

/**
 * The room is an index into rooms and also a digit of the creation minute, so it has to stay below
 * 10. Bookings ahead were made two days ago, past ones two days before they took place: a distance
 * of -3 gives -5. Fields in more replace the defaults.
 */
const booking = (room: number, distance: number, from: string, to: string, conferenceTheme: string, createBy = '周明远', more: object = {}) => ({
  conferenceRoomId: rooms[room]!.id,
  conferenceRoomName: rooms[room]!.name,
  startTime: `${day(distance)} ${from}:01`,
  endTime: `${day(distance)} ${to}:00`,
  conferenceType: '例会',
  conferenceTypeCode: '01',
  conferenceHostName: createBy,
  conferenceTheme,
  conferee: '李建军,何安平',
  confereeId: `${person('李建军').userId},${person('何安平').userId}`,
  files: [],
  createBy,
  createTime: `${day(Math.min(distance, 0) - 2)} 10:1${room}:25`,
  ...more,
})

const bookings: Body[] = [
  booking(0, 1, '14:00', '16:00', '月度生产例会', '周明远', { id: '1' }),
  booking(0, 1, '09:00', '10:30', '安全专题会'),
  booking(0, 0, '08:00', '09:30', '经营分析会', '林国栋'),
  booking(1, 0, '07:00', '23:00', '投标文件集中编制', '戚经纬', { conferee: '谢标书', confereeId: person('谢标书').userId }),
  booking(2, 2, '13:00', '15:00', '深基坑专项施工方案专家论证会暨周边管线保护协调会', '李建军'),
  booking(5, -3, '18:00', '19:30', '夜间施工协调会', '李建军'),
]

/**
 * The times share one format with the largest unit first, so comparing them as text compares them
 * as times. At the very end time a meeting already counts as over.
 */
const state = ({ startTime, endTime }: Body) => (now() < startTime ? '0' : now() < endTime ? '1' : '2')

/** Someone's bookings, a room's on some days, or those of the day of which a room record carries the times. */
function isAskedFor(row: Body, { userId, conferenceRoomId, startDate, endDate, id, startTime }: Body) {
  const date = row.startTime.slice(0, 10)
  // The order of the checks decides: a user id wins over a room id, and both over the room record.
  if (userId) return isInvited(row, userId)
  // Both the first and the last day count.
  if (conferenceRoomId) return row.conferenceRoomId === conferenceRoomId && startDate <= date && date <= endDate
  return row.conferenceRoomId === id && date === startTime?.slice(0, 10)
}

const types = records({
  list: api.getReserveList,
  detail: api.getReserveDetail,
  save: api.addOrEditReserve,
  remove: api.removeReserve,
  filter: isAskedFor,
  // Worked out when read, as it changes with time though nobody edits the booking.
  view: (row) => ({ state: state(row) }),
  rows: bookings,
})

/** The latest first, in the order of their times. */
const arrange = () => void bookings.sort((one, other) => other.startTime.localeCompare(one.startTime))
arrange()

/**
 * Whoever made the booking counts as invited too, even when not listed among the conferees.
 */
const isInvited = ({ createById, confereeId }: Body, userId: string) => [createById, ...confereeId.split(',')].includes(userId)
/** The meetings of somebody that aren't over. */
export const meetingsOf = ({ userId }: Person) => bookings.filter((row) => isInvited(row, userId) && state(row) !== '2')

const save: Handler = (body, call) => {
  const { id, conferenceRoomId, startTime, endTime } = body
  // Two spans overlap when each starts before the other ends. A booking until 16:00:00 leaves room
  // for one from 16:00:01. The booking being edited is skipped, or it would clash with itself.
  const taken = bookings.find((each) => each.id !== id && each.conferenceRoomId === conferenceRoomId && each.startTime < endTime && startTime < each.endTime)
  if (taken) throw new Refusal(`该时间段已被${taken.createBy}预订，请重新选择`)
  // Runs only once the room is known to be free, so a refused booking changes nothing.
  const saved = types[api.addOrEditReserve]!(body, call)
  arrange()
  return saved
}

export default area(types, {
  [api.addOrEditReserve]: save,
  [api.getConferenceRoomList]: (body) => page(rooms, body),
  [api.conferenceRoom_get]: (_body, { id }) => rooms.find((room) => room.id === id),
})
