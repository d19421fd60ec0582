import { dayjs, parseTime } from '@/common/time'

/** The working hours of an attendance group, as they hold for some time. */
export interface Configuration {
  attendanceGroupConfigureId?: string
  attendanceGroupName?: string
  /** The time in which they hold. */
  startTime?: string
  endTime?: string
  morningWorkingTime: string
  morningOffTime: string
  afternoonWorkingTime: string
  afternoonOffTime: string
  lunchBreakStartTime: string
  lunchBreakEndTime: string
  /** Overtime on a working day begins here. */
  workingOvertimeStartTime: string
  /** "1" when the lunch break of a holiday counts as overtime. */
  isLunchBreakCountOvertime: string
  /** Which holidays the group has. */
  holidayRangeType?: string
  clockTimesDays: string | number
  replacementCardTimesMonths: string | number
}

export const usualHours: Configuration = {
  replacementCardTimesMonths: '3',
  clockTimesDays: '4',
  morningWorkingTime: '08:30',
  morningOffTime: '12:00',
  afternoonWorkingTime: '13:30',
  afternoonOffTime: '18:00',
  lunchBreakStartTime: '12:00',
  lunchBreakEndTime: '13:30',
  workingOvertimeStartTime: '18:00',
  isLunchBreakCountOvertime: '1',
}

const times = [
  'morningWorkingTime',
  'morningOffTime',
  'afternoonWorkingTime',
  'afternoonOffTime',
  'lunchBreakStartTime',
  'lunchBreakEndTime',
  'workingOvertimeStartTime',
] as const

/** Writes the times as the half hours are written: "8:30:00" is "08:30". */
export function withPlainTimes(configuration: Configuration): Configuration {
  const plain = (time: string | null) =>
    (time ?? '')
      .split(':')
      .slice(0, 2)
      .join(':')
      .padStart(time ? 5 : 0, '0')
  return { ...configuration, ...Object.fromEntries(times.map((field) => [field, plain(configuration[field])])) }
}

/**
 * The first day that can still be applied for. Up to the deadline, a day of the month, the month before is open too;
 * in a month without that day it stays so to its end.
 */
export function earliestDay(deadline: string | number | null | undefined, today = new Date()) {
  if (!Number(deadline)) return undefined
  const now = dayjs(today)
  return (now.date() > Number(deadline) ? now : now.subtract(1, 'month')).startOf('month').format('YYYY-MM-DD')
}

const lunchStart = (hours: Configuration) => hours.lunchBreakStartTime || hours.morningOffTime
const lunchEnd = (hours: Configuration) => hours.lunchBreakEndTime || hours.afternoonWorkingTime

/** When people are at work, as the choice of a half hour takes it. */
export const workingSlots = (hours: Configuration) => [`${hours.morningWorkingTime} - ${lunchStart(hours)}`, `${lunchEnd(hours)} - ${hours.afternoonOffTime}`]

export interface Range {
  sDate?: string | null
  sTime?: string | null
  eDate?: string | null
  eTime?: string | null
}

/** When overtime can begin and end. On a working day it lies on one side of the work, and what was chosen first says on which. */
export function overtimeSlots(hours: Configuration, isHoliday: boolean, { sTime, eTime }: Range) {
  if (isHoliday) {
    const all = hours.isLunchBreakCountOvertime === '1' ? ['00:00 - 24:00'] : [`00:00 - ${lunchStart(hours)}`, `${lunchEnd(hours)} - 24:00`]
    return { start: all, end: all }
  }
  const { morningWorkingTime: work, workingOvertimeStartTime: evening } = hours
  const both = [`00:00 - ${work}`, `${evening} - 24:00`]
  const start = !eTime ? both : eTime <= work ? [`00:00 - ${eTime}`] : eTime >= evening ? [`${evening} - ${eTime}`] : both
  const end = !sTime ? both : sTime <= work ? [`${sTime} - ${work}`] : sTime >= evening ? [`${sTime} - 24:00`] : both
  return { start, end }
}

/** "24:00" is the midnight at the end of its day. */
const moment = (date: string, time: string) => dayjs(`${date} ${time === '24:00' ? '00:00' : time}`).add(time === '24:00' ? 1 : 0, 'day')

export const isComplete = (range: Range): range is Record<keyof Range, string> => Boolean(range.sDate && range.sTime && range.eDate && range.eTime)

/** The end isn't after the start. */
export const isReversed = (range: Range) => isComplete(range) && !moment(range.sDate, range.sTime).isBefore(moment(range.eDate, range.eTime))

/** A time as it is stored. The server knows no 24:00. */
export const storedTime = (date?: string | null, time?: string | null) => (date && time ? `${date} ${time === '24:00' ? '23:59' : time}` : null)

/** A stored time, its day and its half hour. */
export function readTime(stored: string | null | undefined) {
  const time = parseTime(stored, '{y}-{m}-{d} {h}:{i}')
  if (!time) return undefined
  const [date = '', hour = ''] = time.split(' ')
  return { time, date, hour: hour === '23:59' ? '24:00' : hour }
}

/** Why days that fall under several working hours can't be applied for at once. */
export function severalGroups(rows: readonly Configuration[], { sDate, eDate }: Range) {
  const day = (time?: string) => parseTime(time, '{y}-{m}-{d}') ?? ''
  const names = [...new Set(rows.map(({ attendanceGroupName = '' }) => attendanceGroupName))]
  const parts = names.map((name) => {
    const own = rows.filter(({ attendanceGroupName = '' }) => attendanceGroupName === name)
    const periods = own.map(({ startTime, endTime }, index) => `${index + 1}、${day(startTime)}~${day(endTime)} ${name}`)
    return [own.length > 1 ? `以下时间段《${name}》考勤组配置改变,请分开提交！` : '', ...periods].join('')
  })
  return [names.length > 1 ? `${sDate}~${eDate}涉及到${names.length}个考勤组，无法提交？` : '', ...parts].join('')
}
