/*
 * Pins down how times are read, written and counted, with fixed moments or a fake clock, so that
 * the day of the run doesn't matter.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { addWords, currentTime, fun_date, getDayAll, parseTime, timeFormat } from './time'

afterEach(() => void vi.useRealTimers())

const noon = new Date(2024, 2, 5, 12, 0, 9)

// Ten digits are read as seconds, thirteen as milliseconds. An unreadable time gives 0 for each
// number, a falsy one null. Only the last letter in braces counts, so "{yyyy}" equals "{y}".
test.each([
  ['2024-03-05T08:09:10.123', undefined, '2024-03-05 08:09:10'],
  ['2024-03-05 08:09:10', '{a} {h}:{i}', '二 08:09'],
  ['2024-03-05', '{yyyy}年{m}月{d}日', '2024年03月05日'],
  ['2024-03', '{y}-{m}', '2024-03'],
  [noon, '{h}:{i}:{s}', '12:00:09'],
  [noon.getTime(), undefined, '2024-03-05 12:00:09'],
  [String(noon.getTime()), undefined, '2024-03-05 12:00:09'],
  [noon.getTime() / 1000, undefined, '2024-03-05 12:00:09'],
  ['soon', '{y}-{m}-{d}', '0-0-0'],
  [0, undefined, null],
  ['', undefined, null],
  [undefined, undefined, null],
])('parseTime(%s, %s) is %s', (time, pattern, expected) => expect(parseTime(time, pattern)).toBe(expected))

// Sixty days back from 29 February: 29 lead to 31 January, 31 more to 31 December.
test('days around today, at any hour', () => {
  vi.useFakeTimers({ now: new Date(2024, 1, 29, 23, 59) })
  expect([currentTime(), fun_date(1), fun_date(-60)]).toEqual(['2024-02-29', '2024-03-01', '2023-12-31'])
})

test('every day of a range', () => {
  expect(getDayAll('2024-02-28', '2024-03-01')).toEqual(['2024-02-28', '2024-02-29', '2024-03-01'])
  expect(getDayAll('2024-02-28', '2024-02-28')).toEqual(['2024-02-28'])
  expect(getDayAll('2024-03-01', '2024-02-28')).toEqual([])
})

test('padding and short patterns', () => {
  expect([addWords(9), addWords(10)]).toEqual(['09', 10])
  expect(timeFormat('2024-03-05 08:09:10', 'yyyy/M/dd hh:m q')).toBe('2024/3/05 08:9 1')
  expect(timeFormat('2024-12-05', 'yy-MM qq')).toBe('24-12 04')
})
