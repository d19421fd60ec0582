/*
 * Makes up a month of clock times for a person from fixed rules on the day of the month, so the
 * same date gives the same pattern again. monthRecord filters the applications, has dayRecord
 * build each day and then adds up the flags found there. missedClock runs the same month without
 * applications to find a gap that a make-up card can fill. The field names are joined from the
 * words in clocks and modes, so a changed word there renames fields of the records.
 */
import dayjs from 'dayjs'
import type { Body } from '../basics'
import { hoursOn } from './attendance'
import { isRestDay } from './calendar'
import type { Person } from './people'

type Kind = 'goOuts' | 'trips' | 'overtimes' | 'leaves'
type Applications = Record<Kind | 'replacements', Body[]>

/** The clocks of a day, by the words that their fields are made of. */
const clocks = [
  { type: 'on_am', part: 'Working', half: 'Am', due: 'morningWorkingTime', missing: 'isWorkAm' },
  { type: 'off_am', part: 'After', half: 'Am', due: 'morningOffTime', missing: 'isOutWorkAm' },
  { type: 'on_pm', part: 'Working', half: 'Pm', due: 'afternoonWorkingTime', missing: 'isWorkPm' },
  { type: 'off_pm', part: 'After', half: 'Pm', due: 'afternoonOffTime', missing: 'isOutWorkPm' },
] as const

const modes = [
  ['leaves', 'leaveMode', 'isLeave'],
  ['trips', 'businessMode', 'isBusinessTrip'],
  ['goOuts', 'goOutMode', 'isOut'],
] as const

/** What somebody's clocks of a month come to. Approved applications cover what is missing. */
export function monthRecord(someone: Person, month: string, applications: Applications) {
  const own = (kind: keyof Applications) => applications[kind].filter((row) => row.personId === someone.personId)
  const approved = (kind: keyof Applications) => own(kind).filter(({ auditStatus }) => auditStatus === '2')
  // Cards of status 1 are kept too, as a day shows its card before the approval.
  const cards = own('replacements').filter(({ auditStatus }) => ['1', '2'].includes(auditStatus))
  // An application counts in full in the month it starts in: one from 30 April to 2 May adds all
  // its hours to April and none to May.
  const hoursIn = (kind: Kind) => approved(kind).reduce((sum, row) => sum + (row.startTime.startsWith(month) ? Number(row.duration) : 0), 0)
  const days = Array.from({ length: dayjs(month).daysInMonth() }, (_, index) =>
    dayRecord(
      someone,
      dayjs(month)
        .date(index + 1)
        .format('YYYY-MM-DD'),
      approved,
      cards,
    ),
  )
  // Counts flags, not days: a day with two missing clocks adds two. A day with two make-up cards
  // adds one, since they share the flag isReplacementCard.
  const count = (...fields: string[]) => days.reduce((sum, record) => sum + fields.filter((field) => record[field]).length, 0)
  return {
    lateNumber: count('isLateAm', 'isLatePm'),
    earlyNumber: count('isEarlyAm', 'isEarlyPm'),
    missingCardsNumber: count(...clocks.map(({ missing }) => missing)),
    replacementCardNumber: count('isReplacementCard'),
    absenteeismDay: count('isAbsenteeismAm', 'isAbsenteeismPm') / 2,
    leaveHour: hoursIn('leaves'),
    businessHour: hoursIn('trips'),
    outHour: hoursIn('goOuts'),
    overtimeHours: hoursIn('overtimes'),
    attendancePersonRecordVoList: days,
  }
}

/** The last clock that somebody has missed, as a make-up card names it. */
export function missedClock(someone: Person) {
  const nothing = { goOuts: [], trips: [], overtimes: [], leaves: [], replacements: [] }
  for (const month of [dayjs(), dayjs().subtract(1, 'month')]) {
    // Goes from the latest day back, this month before the last one. Reversing in place does no
    // harm, because the list was made for this call.
    for (const record of monthRecord(someone, month.format('YYYY-MM'), nothing).attendancePersonRecordVoList.reverse()) {
      // Takes the first gap in the order of clocks: on the 13th both on_am and off_pm are missing,
      // and on_am is returned. Today is passed over, and without any gap the result is undefined.
      const missed = clocks.find(({ missing }) => record[missing])
      if (missed && record.recordDate < dayjs().format('YYYY-MM-DD')) return { replacementCardTime: record.recordDate, replacementCardType: missed.type }
    }
  }
}

function dayRecord(someone: Person, date: string, approved: (kind: Kind) => Body[], cards: Body[]): Body {
  // Looked up for each day, because somebody's hours can change within the month.
  const hours = hoursOn(someone, date)
  const number = dayjs(date).date()
  const at = (time: string) => `${date} ${time.slice(0, 5)}`
  const record: Body = { ...hours, recordDate: date, clockTimes: Number(hours.clockTimesDays) }
  // Compared as text. The due time has no seconds, so 08:30 already sorts before 08:30:00 and is
  // over in that very minute.
  const isOver = (due: string) => at(due) < dayjs().format('YYYY-MM-DD HH:mm:ss')
  // The app writes the times of an application without seconds.
  const covers = (row: Body, time: string) => row.startTime.slice(0, 16) <= at(time) && row.endTime.slice(0, 16) >= at(time)

  // Must run before the clocks are filled in below, which read these messages to see what is
  // covered. Standing before the rest day check, it marks trips and leave on days off as well.
  for (const [kind, mode, flag] of modes) {
    const own = approved(kind).filter((row) => row.startTime.slice(0, 10) <= date && row.endTime.slice(0, 10) >= date)
    if (own.length) record[flag] = '1'
    for (const { part, half, due } of clocks) if (own.some((row) => covers(row, hours[due]))) record[`${mode}${part}Time${half}Msg`] = '已批准'
  }
  // Belongs to the day it starts on, even if it ends after midnight.
  const overtime = approved('overtimes').filter(({ startTime }) => startTime.startsWith(date))
  if (overtime.length) Object.assign(record, { isOvertime: '1', overtimeSlot: overtime.map((row) => `${row.startTime}~${row.endTime}`).join() })
  if (isRestDay(date)) return record

  for (const { type, part, half, due, missing } of clocks) {
    // With two clocks a day only the first and the last are due. Clocks still to come are left
    // out, so future days stay empty.
    if ((Number(hours.clockTimesDays) !== 4 && (type === 'off_am' || type === 'on_pm')) || !isOver(hours[due])) continue
    const isCovered = modes.some(([, mode]) => record[`${mode}${part}Time${half}Msg`])
    const card = cards.find((row) => row.replacementCardTime === date && row.replacementCardType === type)
    if (card) Object.assign(record, { [`isReplacementCard${part}${half}`]: '1', isReplacementCard: '1' })
    // Misses the evening clock on the 3rd, 8th, 13th and so on, and the morning one on the 5th,
    // 13th, 21st and 29th.
    const isMissing = (number % 5 === 3 && type === 'off_pm') || (number % 8 === 5 && type === 'on_am')
    if (isCovered) continue
    // It stays missing until the card is approved.
    if (isMissing && card?.auditStatus !== '2') record[missing] = '1'
    // An approved card clears the flag, but no clock time is made up for it.
    if (isMissing) continue
    const isLate = number % 9 === 4 && type === 'on_am'
    if (isLate) record.isLateAm = '1'
    // With 08:30 due, a late clock is at 08:47 and a usual one at 08:24; leaving at 18:00 is
    // clocked at 18:04.
    const time = dayjs(at(hours[due])).add(isLate ? 17 : part === 'After' ? 4 : -6, 'minute')
    record[`${part.toLowerCase()}Time${half}`] = time.format('HH:mm:ss')
    record[`act${part}Time${half}`] = time.format('HH:mm:ss')
    record[`act${part}${half}ClockType`] = number % 6 === 2 && type === 'on_pm' ? '2' : '1'
  }
  if (clocks.some(({ missing }) => record[missing]) || record.isLateAm) record.attendanceState = '1'
  return record
}
