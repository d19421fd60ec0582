/*
 * Checks the date logic behind the wheels without drawing anything. A stored value goes through
 * `shownDate` to become text and through `startOf` to become wheel numbers; `turnWheels` fits
 * those numbers to the limits, `writeWheels` turns them back into text, and `datesMeant` finds out
 * whether another year may be meant. Where the result depends on the present, the tables pass it
 * in, so the real date has no say.
 */
import { expect, test } from 'vitest'
import { datesMeant, shownDate, startOf, turnWheels, writeWheels, type DateType, type WheelLimits } from './dates'

test.each<[string | null | undefined, DateType, string]>([
  ['2024-05-06 08:30:00', 'date', '2024-05-06'],
  ['2024-05-06 08:30:00', 'datetime', '2024-05-06 08:30'],
  ['2024-05-06', 'month', '2024-05'],
  ['2024', 'year', '2024'],
  ['08:30:00', 'time', '08:30'],
  ['请选择', 'date', ''],
  [null, 'date', ''],
])('%s shows as a %s: %s', (value, type, text) => expect(shownDate(value, type)).toBe(text))

// Without a value the wheels start at 08:30 before noon and at 12:00 from noon on; the first two
// rows stand on either side of that border. A start beyond a limit is replaced by the limit as a
// whole: 2026-12-28 with a first day of 2027-01-04 gives [2027, 1, 4], not a mix of both dates.
test.each<[string, string | undefined, WheelLimits, number[]]>([
  ['2024-05-06T11:59', undefined, { type: 'datetime' }, [2024, 5, 6, 8, 30]],
  ['2024-05-06T12:00', undefined, { type: 'datetime' }, [2024, 5, 6, 12, 0]],
  ['2024-05-06T12:00', '2023-01-02 07:15', { type: 'datetime' }, [2023, 1, 2, 7, 15]],
  ['2024-05-06T12:00', '07:15', { type: 'time' }, [7, 15]],
  ['2024-05-06T07:00', undefined, { type: 'time', max: '17:00' }, [8, 30]],
  ['2027-01-04T12:00', '2026-12-28', { type: 'date', min: '2027-01-04' }, [2027, 1, 4]],
  ['2027-01-04T12:00', undefined, { type: 'date', max: '2026-12-20' }, [2026, 12, 20]],
])('at %s with the value %s the wheels of %j start at %j', (now, value, limits, start) => expect(startOf(value, limits, new Date(now))).toEqual(start))

// Each wheel takes the highest number on offer that isn't above where it stood, or else the lowest
// on offer. Day 31 in February 2024 falls to 29, and minute 45 in steps of 30 falls to 30. With a
// first day of 2024-05-06, day 1 rises to 6 in May but stays 1 in June, since the month wheel no
// longer stands at the limit.
test.each<[string, number[], WheelLimits, string]>([
  ['the last day of a shorter month', [2024, 2, 31], { type: 'date' }, '2024-02-29'],
  ['not before the first day', [2024, 5, 1], { type: 'date', min: '2024-05-06' }, '2024-05-06'],
  ['a day that only the first month lacks', [2024, 6, 1], { type: 'date', min: '2024-05-06' }, '2024-06-01'],
  ['the whole of the last day', [2024, 5, 6, 23, 59], { type: 'datetime', max: '2024-05-06' }, '2024-05-06 23:59'],
  ['not after the last minute', [2024, 5, 6, 17, 45], { type: 'datetime', max: '2024-05-06 17:30' }, '2024-05-06 17:30'],
  ['a half hour', [2024, 5, 6, 8, 45], { type: 'datetime', minuteStep: 30 }, '2024-05-06 08:30'],
  ['a birthday', [1958, 12, 31], { type: 'date' }, '1958-12-31'],
  ['a time within limits', [7, 0], { type: 'time', min: '08:30', max: '17:00' }, '08:30'],
  ['a month', [2024, 12], { type: 'month', max: '2024-05-06' }, '2024-05'],
])('wheels stand at %s', (_, stand, limits, text) => {
  const { columns, values } = turnWheels(stand, limits)
  expect(writeWheels(values, limits.type)).toBe(text)
  // Each wheel must stand at a number that its own column offers.
  expect(columns.map((column, place) => column.some(({ value }) => value === values[place]))).not.toContain(false)
})

// The other year is proposed only if it lies between 60 days back and 100 days ahead, or 60 ahead
// for months. From 2026-12-10 to 2027-03-15 is about 95 days, so both years are offered; from
// 2027-03-15 back to 2026-12-10 is just as far, but beyond the 60, so the chosen date stands
// alone. Two dates come in order of time.
test.each<[string, string | undefined, string, WheelLimits, string[]]>([
  ['2026-12-31', undefined, '2026-01-05', { type: 'date' }, ['2026-01-05', '2027-01-05']],
  ['2027-01-02', undefined, '2027-12-28', { type: 'date' }, ['2026-12-28', '2027-12-28']],
  ['2027-01-02', '2027-01-05 10:00', '2027-12-28 08:30', { type: 'datetime' }, ['2026-12-28 08:30', '2027-12-28 08:30']],
  ['2027-01-02', undefined, '2027-12', { type: 'month' }, ['2026-12', '2027-12']],
  ['2026-12-10', undefined, '2026-03-15', { type: 'date' }, ['2026-03-15', '2027-03-15']],
  ['2027-03-15', undefined, '2027-12-10', { type: 'date' }, ['2027-12-10']],
  ['2026-12-10', undefined, '2026-03', { type: 'month' }, ['2026-03']],
  // The year was turned, or stood elsewhere.
  ['2026-12-31', undefined, '2027-01-05', { type: 'date' }, ['2027-01-05']],
  ['2027-01-02', '2026-12-30', '2026-12-28', { type: 'date' }, ['2026-12-28']],
  ['2026-12-31', '2026-03-01', '2026-01-05', { type: 'date' }, ['2026-01-05']],
  ['2026-07-15', '2027-07-20', '2027-08-01', { type: 'date' }, ['2027-08-01']],
  ['2026-07-15', undefined, '2026-01-01', { type: 'date' }, ['2026-01-01']],
  // A limit rules the other one out.
  ['2027-01-02', undefined, '2027-12-31', { type: 'date', min: '2027-01-01' }, ['2027-12-31']],
  ['2026-12-31', undefined, '2026-01-05', { type: 'date', max: '2026-12-31' }, ['2026-01-05']],
  ['2027-01-02', undefined, '2027', { type: 'year' }, ['2027']],
  ['2027-01-02', undefined, '17:30', { type: 'time' }, ['17:30']],
])('on %s, wheels that began at %s and stand at %s within %j mean %j', (today, value, chosen, limits, dates) => {
  const now = new Date(`${today}T09:00`)
  // `startOf` serves here to split the chosen text into wheel numbers. That works only for dates
  // within the limits, as others would be moved to the limit.
  expect(datesMeant(startOf(chosen, limits, now), startOf(value, limits, now), limits, now)).toEqual(dates)
})
