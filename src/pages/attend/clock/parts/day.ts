import { dayjs } from '@/common/time'
import { cardTypes } from '../../parts/cardTypes'

/** What the server says of a day. Which clock was missed, made too late or covered by an application is its judgement. */
export interface DayRecord {
  recordDate?: string
  /** Set when the day isn't normal. */
  attendanceState?: string | null
  /** 2 or 4 clocks a day. */
  clockTimes?: number | string
  isOvertime?: unknown
  /** Such as "2024-05-06 18:00:00~2024-05-06 20:00:00", several joined by commas. */
  overtimeSlot?: string | null
  [field: string]: unknown
}

/** The server names the fields of a clock by whether work begins or ends with it, and by the half of the day. */
function clock(type: string, due: string, part: 'Working' | 'After', half: 'Am' | 'Pm') {
  const end = part === 'After' ? 'Out' : ''
  return {
    type,
    title: cardTypes.find(({ value }) => value === type)!.label,
    due,
    actual: `act${part}Time${half}`,
    way: `act${part}${half}ClockType`,
    // The tags of a card, in their order.
    faults: {
      ...(end ? { 早退: `isEarly${half}` } : { 迟到: `isLate${half}` }),
      缺卡: `is${end}Work${half}`,
      外出缺卡: `isOutSide${end}Work${half}`,
      出差缺卡: `isBusinessTrips${end}Work${half}`,
      旷工: `isAbsenteeism${half}`,
    } as Readonly<Record<string, string>>,
    covered: {
      请假: `leaveMode${part}Time${half}Msg`,
      加班: 'isOvertime',
      出差: `businessMode${part}Time${half}Msg`,
      外出: `goOutMode${part}Time${half}Msg`,
      补卡: `isReplacementCard${part}${half}`,
    } as Readonly<Record<string, string>>,
  }
}

const clocks = [
  clock('on_am', 'morningWorkingTime', 'Working', 'Am'),
  clock('off_am', 'morningOffTime', 'After', 'Am'),
  clock('on_pm', 'afternoonWorkingTime', 'Working', 'Pm'),
  clock('off_pm', 'afternoonOffTime', 'After', 'Pm'),
]

const isAnySet = (record: DayRecord, fields: readonly string[]) => fields.some((field) => record[field])
const hasClocks = (record: DayRecord) => isAnySet(record, ['workingTimeAm', 'afterTimeAm', 'workingTimePm', 'afterTimePm'])
const hasBegun = (day: string, now: Date) => !dayjs(day).isAfter(now)
const faults = clocks.flatMap((clock) => Object.values(clock.faults))
const applications = ['isReplacementCard', 'isLeave', 'isBusinessTrip', 'isOut', 'isOvertime']

/** The marks of a day in the calendar: their colours, and what they say. */
export const marks = [
  { colour: '#327FF3', text: '全天考勤正常' },
  { colour: '#F89B32', text: '当天存在异常：迟到、早退、缺卡、旷工' },
  { colour: '#6B6F8C', text: '当天提交过：请假、加班、出差、外出、补卡申请' },
] as const

/** The colours of a day, by the server's flags as they are: a clock may be missing before its time has come. */
export function marksOf(record: DayRecord, isRestDay: boolean, now = new Date()) {
  const isNormal = isRestDay ? hasClocks(record) : hasBegun(record.recordDate!, now) && !record.attendanceState
  const shown = [isNormal, isAnySet(record, faults), isAnySet(record, applications)]
  return marks.filter((_, index) => shown[index]).map(({ colour }) => colour)
}

export interface Card {
  type: string
  title: string
  time: string
  faults: string[]
  covered: string[]
  /** It can be applied for. */
  isMissing: boolean
}

/** The cards of a day, as far as there can be any. */
export function cardsOf(record: DayRecord, day: string, isRestDay: boolean, now = new Date()): Card[] {
  if (isRestDay ? !hasClocks(record) : !hasBegun(day, now)) return []
  const isPast = (field: string) => dayjs(now).isAfter(momentOf(record, day, field))
  const isLong = Number(record.clockTimes) === 4

  return clocks
    .filter(({ type }) => isLong || type === 'on_am' || type === 'off_pm')
    .map(({ type, title, due, actual, way, faults, covered }) => {
      const isMorning = type.endsWith('am')
      const isHalfOver = isPast(isMorning ? 'morningOffTime' : 'afternoonOffTime') || Boolean(record[isMorning ? 'afterTimeAm' : 'afterTimePm'])
      const waits: Record<string, boolean> = { 缺卡: !isPast(due), 旷工: !isHalfOver }
      const shownFaults = Object.keys(faults).filter((tag) => record[faults[tag]!] && !waits[tag])
      const dueTime = momentOf(record, day, due)
      return {
        type,
        title: `${title}${String(record[way]) === '2' ? '(外勤打卡)' : ''} ${dueTime.isValid() ? dueTime.format('HH:mm') : '...'}`,
        time: String(record[actual] || (dueTime.isAfter(now) ? '未到打卡时间' : '未打卡')),
        faults: shownFaults,
        covered: Object.keys(covered).filter((tag) => record[covered[tag]!] && (tag !== '加班' || isOvertime(record, day, type))),
        isMissing: shownFaults.includes('缺卡'),
      }
    })
}

/** The day at the time that a field holds. */
const momentOf = (record: DayRecord, day: string, field: string, usual?: string) => dayjs(`${day} ${record[field] || usual}`)

/** Whether overtime belongs to a card: it spans the card's time, or lies in the part of the day that the card opens or ends. */
function isOvertime(record: DayRecord, day: string, type: string) {
  if (!record.overtimeSlot) return false
  const isLong = Number(record.clockTimes) === 4
  const at = (field: string, usual?: string) => momentOf(record, day, field, usual).valueOf()
  const due = at(clocks.find((clock) => clock.type === type)!.due)
  const lunch = { start: at('lunchBreakStartTime', '12:00:00'), end: at('lunchBreakEndTime', '12:00:00') }

  return record.overtimeSlot.split(',').some((slot) => {
    const [start = NaN, end = NaN] = slot.split('~').map((time) => dayjs(time.trim()).valueOf())
    if (start <= due && due <= end) return true
    const isLater = start >= due && end >= due
    switch (type) {
      case 'on_am': {
        const until = isLong ? at('morningOffTime') : lunch.start
        return (start <= due && end <= due) || (due <= start && start < until) || (due <= end && end < until)
      }
      case 'off_am':
        return isLong && isLater && end < at('afternoonWorkingTime')
      case 'on_pm':
        return isLong && isLater && end < at('afternoonOffTime')
      default:
        return isLater || (!isLong && [start, end].some((time) => lunch.end < time && time <= due))
    }
  })
}
