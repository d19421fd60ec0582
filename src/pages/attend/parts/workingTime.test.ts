/*
 * Checks the rules of days and times at their edges: the deadline, the midnight that ends a day,
 * the slots for work and overtime, and the message about several groups. Where slots are counted,
 * they are first spread into half hours, both ends included.
 */
import { expect, test } from 'vitest'
import { slotsIn } from '@/components/SelectTime/slots'
import {
  earliestDay,
  isReversed,
  overtimeSlots,
  readTime,
  severalGroups,
  storedTime,
  usualHours,
  withPlainTimes,
  workingSlots,
  type Configuration,
} from './workingTime'

// The deadline day itself still opens the month before: with 5, March 5 gives February and March 6
// gives March. April has no 31st, so March stays open to its end. An empty deadline sets no limit.
test.each([
  [5, '2024-03-05', '2024-02-01'],
  ['5', '2024-03-06', '2024-03-01'],
  [31, '2024-04-30', '2024-03-01'],
  [31, '2024-03-31', '2024-02-01'],
  [28, '2024-01-02', '2023-12-01'],
  ['', '2024-03-06', undefined],
])('with the deadline %j, on %s the first open day is %s', (deadline, today, first) => {
  // With an hour the text is read as local time; a bare date would be read as UTC and could fall
  // on another day.
  expect(earliestDay(deadline, new Date(`${today}T23:00`))).toBe(first)
})

const range = (sDate: string, sTime: string, eDate: string, eTime: string) => ({ sDate, sTime, eDate, eTime })

// 24:00 is the same moment as 00:00 of the next day, and an equal start and end count as reversed.
// An incomplete range never does.
test.each([
  [range('2024-05-06', '08:30', '2024-05-06', '08:30'), true],
  [range('2024-05-06', '20:00', '2024-05-06', '24:00'), false],
  [range('2024-05-06', '24:00', '2024-05-07', '00:00'), true],
  [range('2024-05-07', '08:30', '2024-05-06', '24:00'), true],
  [range('2024-05-06', '08:30', '2024-05-06', ''), false],
])('%j is reversed: %s', (given, answer) => {
  expect(isReversed(given)).toBe(answer)
})

test('the end of the day is stored as its last minute, and read again', () => {
  expect(storedTime('2024-05-06', '24:00')).toBe('2024-05-06 23:59')
  expect(readTime('2024-05-06 23:59:00')).toEqual({ time: '2024-05-06 23:59', date: '2024-05-06', hour: '24:00' })
  expect(storedTime('2024-05-06', null)).toBeNull()
})

test('people work around their lunch break, or between morning and afternoon', () => {
  // 08:30 to 12:00 gives 8 half hours and 13:30 to 18:00 gives 10.
  expect(slotsIn(workingSlots(usualHours))).toHaveLength(18)
  // Without lunch times the end of the morning and the start of the afternoon stand in. A null
  // time becomes an empty text, which isn't padded, so that the fallback works.
  const hours = withPlainTimes({ ...usualHours, morningWorkingTime: '8:00:00', lunchBreakStartTime: '', lunchBreakEndTime: null as never })
  expect(workingSlots(hours)).toEqual(['08:00 - 12:00', '13:30 - 18:00'])
})

const early = '00:00 - 08:30'
const late = '18:00 - 24:00'
// The end limits the starts and the start limits the ends. An end at 08:00 lies before work, so
// overtime can only start from 00:00 to 08:00.
test.each([
  ['', '', [early, late], [early, late]],
  ['19:00', '', [early, late], ['19:00 - 24:00']],
  ['07:00', '', [early, late], ['07:00 - 08:30']],
  ['', '08:00', ['00:00 - 08:00'], [early, late]],
  ['', '21:00', ['18:00 - 21:00'], [early, late]],
])('overtime from %j to %j on a working day', (sTime, eTime, start, end) => {
  expect(overtimeSlots(usualHours, false, { sTime, eTime })).toEqual({ start, end })
})

test('on a holiday only the lunch break may be left out', () => {
  // From 00:00 to 24:00 there are 48 half hours, and both ends count.
  expect(slotsIn(overtimeSlots(usualHours, true, {}).start)).toHaveLength(49)
  const slots = slotsIn(overtimeSlots({ ...usualHours, isLunchBreakCountOvertime: '0' }, true, {}).end)
  // 12:30 lies inside the break from 12:00 to 13:30, while 13:30 opens the second slot.
  expect(slots).not.toContain('12:30')
  expect(slots).toContain('13:30')
})

test('days of several groups or hours are told one by one', () => {
  const row = (attendanceGroupName: string, startTime: string, endTime: string): Configuration => ({ ...usualHours, attendanceGroupName, startTime, endTime })
  const [winter, summer, office] = [
    row('工地', '2024-01-01 00:00:00', '2024-04-30 23:59:59'),
    row('工地', '2024-05-01 00:00:00', '2024-05-31 23:59:59'),
    row('机关', '2024-06-01 00:00:00', '2024-12-31 23:59:59'),
  ]
  const days = { sDate: '2024-04-29', eDate: '2024-06-02' }
  const change = '以下时间段《工地》考勤组配置改变,请分开提交！1、2024-01-01~2024-04-30 工地2、2024-05-01~2024-05-31 工地'
  expect(severalGroups([winter, summer], days)).toBe(change)
  // Rows are gathered by group in the order the names first appear, so summer joins winter
  // although office stands between them. Numbers start again in each group, and one with a single
  // period gets no heading about a change.
  expect(severalGroups([winter, office, summer], days)).toBe(`2024-04-29~2024-06-02涉及到2个考勤组，无法提交？${change}1、2024-06-01~2024-12-31 机关`)
})
