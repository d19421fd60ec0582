import dayjs from 'dayjs'
import { isRestDay } from './calendar'
import type { Person } from './people'

/** The working hours of an attendance group, and the days on which they hold for somebody. */
export interface Hours {
  attendanceGroupConfigureId: string
  attendanceGroupName: string
  startTime: string
  endTime: string
  morningWorkingTime: string
  morningOffTime: string
  afternoonWorkingTime: string
  afternoonOffTime: string
  lunchBreakStartTime: string
  lunchBreakEndTime: string
  workingOvertimeStartTime: string
  isLunchBreakCountOvertime: string
  holidayRangeType: string
  clockTimesDays: string
  replacementCardTimesMonths: string
}

const thisYear = dayjs().year()
const group = (id: number, attendanceGroupName: string, more: Partial<Hours> = {}): Hours => ({
  attendanceGroupConfigureId: `77900000000000000${id}`,
  attendanceGroupName,
  startTime: `${thisYear - 5}-01-01 00:00:00`,
  endTime: `${thisYear + 5}-12-31 23:59:59`,
  morningWorkingTime: '08:30:00',
  morningOffTime: '12:00:00',
  afternoonWorkingTime: '13:30:00',
  afternoonOffTime: '18:00:00',
  lunchBreakStartTime: '12:00:00',
  lunchBreakEndTime: '13:30:00',
  workingOvertimeStartTime: '18:00:00',
  isLunchBreakCountOvertime: '1',
  holidayRangeType: '0',
  clockTimesDays: '4',
  replacementCardTimesMonths: '3',
  ...more,
})

/** The hours change in the middle of each month, so that a range over it can be tried on any day. */
const middle = dayjs().date(15).format('YYYY-MM-DD')
const until = { endTime: `${middle} 23:59:59` }
const from = { startTime: `${dayjs(middle).add(1, 'day').format('YYYY-MM-DD')} 00:00:00` }

const site = group(1, '项目部考勤组')
const office = group(2, '机关考勤组', { clockTimesDays: '2', holidayRangeType: '1', isLunchBreakCountOvertime: '0' })
const others: Readonly<Record<string, Hours[]>> = {
  周明远: [office],
  // New hours within a group, a move to another group, and nobody's.
  赵铁柱: [group(3, '工程中心考勤组', until), group(4, '工程中心考勤组', { ...from, morningWorkingTime: '08:00:00' })],
  何安平: [group(5, '机关考勤组', until), group(6, '项目部考勤组', from)],
  鲍编程: [],
}

export const hoursOf = ({ nickName }: Person) => others[nickName] ?? [site]
export const hoursOn = (someone: Person, date: string) => hoursIn(someone, date, date)[0] ?? site
export const hoursIn = (someone: Person, start: string, end: string) =>
  hoursOf(someone).filter(({ startTime, endTime }) => startTime.slice(0, 10) <= end && endTime.slice(0, 10) >= start)
export const hoursById = (id: unknown) =>
  [site, office, ...Object.values(others).flat()].find(({ attendanceGroupConfigureId }) => attendanceGroupConfigureId === id) ?? site

/** A time as hours of its day; "24:00" is the last. */
const hour = (time: string) => Number(time.slice(0, 2)) + Number(time.slice(3, 5)) / 60

/** The hours between two times, "2024-05-06 08:30:00", that lie within the working hours. */
export function workedHours(start: string, end: string, hours: Hours) {
  const [first, last] = [start.slice(0, 10), end.slice(0, 10)]
  const spans = [
    [hour(hours.morningWorkingTime), hour(hours.lunchBreakStartTime || hours.morningOffTime)],
    [hour(hours.lunchBreakEndTime || hours.afternoonWorkingTime), hour(hours.afternoonOffTime)],
  ] as const
  let sum = 0
  for (let day = dayjs(first); !day.isAfter(last); day = day.add(1, 'day')) {
    const date = day.format('YYYY-MM-DD')
    if (isRestDay(date)) continue
    const from = date === first ? hour(start.slice(11)) : 0
    const to = date === last ? hour(end.slice(11)) : 24
    for (const [opens, closes] of spans) sum += Math.max(0, Math.min(closes, to) - Math.max(opens, from))
  }
  return Math.round(sum * 100) / 100
}

/** All hours between two times. */
export const allHours = (start: string, end: string) =>
  (dayjs(end.slice(0, 10)).diff(start.slice(0, 10), 'day') * 24 * 100 + Math.round((hour(end.slice(11)) - hour(start.slice(11))) * 100)) / 100
