/*
 * Checks how a day's record turns into calendar colours and into cards, with the present passed in
 * so that no result depends on the real clock. The cases vary two base records, one with four
 * clocks and one with two, and are judged at 20:00 on that day unless they say otherwise.
 */
import { expect, test } from 'vitest'
import { cardsOf, marksOf, type DayRecord } from './day'

/**
 * In the order in which marksOf returns them, whatever the order of the flags in a record.
 */
const [normal, faulty, applied] = ['#327FF3', '#F89B32', '#6B6F8C']
const date = '2024-05-06'
const long: DayRecord = {
  recordDate: date,
  clockTimes: 4,
  morningWorkingTime: '08:30',
  morningOffTime: '12:00',
  afternoonWorkingTime: '13:30',
  afternoonOffTime: '18:00',
  lunchBreakStartTime: '12:00:00',
  lunchBreakEndTime: '13:30:00',
}
const short = { ...long, clockTimes: 2 }
const at = (time: string) => new Date(`${date}T${time}`)
const evening = at('20:00')

// The calendar takes the flags as they are: a clock due at 08:30 is already marked at 07:00,
// whereas its card would still wait. A rest day is normal only once a clock has been made.
test.each<[string, DayRecord, boolean, Date, string[]]>([
  ['a normal day', long, false, evening, [normal]],
  ['a day to come', long, false, new Date('2024-05-05T20:00'), []],
  ['a clock missing before its time', { ...long, attendanceState: '1', isWorkAm: '1' }, false, at('07:00'), [faulty]],
  ['a normal day with leave and a late start', { ...long, isLatePm: 1, isLeave: 1 }, false, evening, [normal, faulty, applied]],
  ['a rest day', long, true, evening, []],
  ['a rest day with work', { ...long, afterTimePm: '17:00' }, true, evening, [normal]],
])('%s is marked', (_, record, isRestDay, now, colours) => {
  expect(marksOf(record, isRestDay, now)).toEqual(colours)
})

const titles = (record: DayRecord, isRestDay = false, now = evening) => cardsOf(record, date, isRestDay, now).map(({ title }) => title)

// An empty record has no clockTimes, which counts as two clocks, and its missing due times give an
// invalid date, shown as dots.
test('a day has the cards of its group, once it has begun', () => {
  expect(titles(long)).toEqual(['上午上班卡 08:30', '上午下班卡 12:00', '下午上班卡 13:30', '下午下班卡 18:00'])
  expect(titles({ ...short, actAfterPmClockType: '2' })).toEqual(['上午上班卡 08:30', '下午下班卡(外勤打卡) 18:00'])
  expect(titles({})).toEqual(['上午上班卡 ...', '下午下班卡 ...'])
  expect(titles(long, false, new Date('2024-05-05T20:00'))).toEqual([])
  expect(titles(long, true)).toEqual([])
  expect(titles({ ...long, workingTimeAm: '09:00' }, true)).toHaveLength(4)
})

// A missing clock counts after its due time, 08:30, but absence only when the half day is over:
// past 12:00, or as soon as its closing clock exists, here 08:50.
test('a fault counts when its time has come', () => {
  const record = { ...long, isWorkAm: '1', isAbsenteeismAm: '1' }
  const first = (now: Date, more = {}) => cardsOf({ ...record, ...more }, date, false, now)[0]!
  expect(first(at('08:00'))).toMatchObject({ time: '未到打卡时间', faults: [], isMissing: false })
  expect(first(at('09:00'))).toMatchObject({ time: '未打卡', faults: ['缺卡'], isMissing: true })
  expect(first(at('09:00'), { afterTimeAm: '08:50' }).faults).toEqual(['缺卡', '旷工'])
  expect(first(at('12:01')).faults).toEqual(['缺卡', '旷工'])
})

test.each([
  ['18:00~20:00', long, ['off_pm']],
  ['06:00~08:00', long, ['on_am']],
  ['12:10~13:00', long, ['off_am']],
  ['13:40~17:00', long, ['on_pm']],
  ['07:00~19:00', long, ['on_am', 'off_am', 'on_pm', 'off_pm']],
  ['09:00~11:00', short, ['on_am']],
  ['14:00~17:00', short, ['off_pm']],
  ['06:00~07:00,19:00~21:00', short, ['on_am', 'off_pm']],
])('overtime of %s belongs to the cards', (slots, record, types) => {
  // Puts the date before both times, so that "18:00~20:00" becomes "2024-05-06 18:00:00~2024-05-06
  // 20:00:00", the form that the record holds.
  const overtimeSlot = slots.replace(/\d\d:\d\d/g, `${date} $&:00`)
  const cards = cardsOf({ ...record, isOvertime: '1', overtimeSlot }, date, false, evening)
  expect(cards.filter(({ covered }) => covered.includes('加班')).map(({ type }) => type)).toEqual(types)
})
