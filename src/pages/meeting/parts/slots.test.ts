/*
 * Checks the half-hour arithmetic behind room booking with plain values, needing neither a page
 * nor a server. Booked times become slots and hours, taps change a run of slots, and a finished
 * run becomes a time again. The current time is handed in as text, so no result depends on the
 * clock.
 */
import { expect, test } from 'vitest'
import { hoursOf, isOver, slots, slotsOf, spanOf, tapSlot, timeOf } from './slots'

const span = (start: string, end: string) => ({ startTime: `2026-05-06 ${start}`, endTime: `2026-05-06 ${end}` })

test('a day has 32 half hours', () => {
  expect([slots.length, timeOf(slots[0]!), timeOf(slots.at(-1)!)]).toEqual([32, '07:00', '22:30'])
})

// Seconds are cut off, and minutes other than 00 count as the half hour. So 09:15 to 10:15 is read
// as 9.5 to 10.5, which takes 9.5 and 10 and lasts one hour.
test.each([
  ['09:00:01', '10:00:00', [9, 9.5], 1],
  ['09:00', '10:30', [9, 9.5, 10], 1.5],
  ['09:15', '10:15', [9.5, 10], 1],
  ['22:30', '23:00', [22.5], 0.5],
])('%s to %s', (start, end, taken, hours) => {
  expect([slotsOf(span(start, end)), hoursOf(span(start, end))]).toEqual([taken, hours])
})

test('a booking without a start or an end takes nothing, and leaves the others alone', () => {
  const bookings = [span('09:00', '10:00'), { startTime: '2026-05-06 12:00' }, { endTime: '2026-05-06 12:00' }]
  expect(bookings.flatMap(slotsOf)).toEqual([9, 9.5])
})

// A slot is over once its end is reached: 9 ends at 09:30, so 09:30 itself already counts. Date
// and time are compared together as text, which is why late on the day before nothing is over.
test.each([
  [9, '2026-05-06 09:10', false],
  [9, '2026-05-06 09:30', true],
  [22.5, '2026-05-06 22:59', false],
  [22.5, '2026-05-07 00:00', true],
  [7, '2026-05-05 23:30', false],
])('%d at %s', (slot, now, over) => {
  expect(isOver(slot, '2026-05-06', now)).toBe(over)
})

const noon = [10, 10.5]
const two = [10, 15]
// Each row holds the run, the tapped slot, the bookings and the next run. In a run of four,
// tapping the third slot finds place 2, which is not below 4 / 2, so that slot and those behind it
// go.
test.each([
  ['begins', [], 9, [], [9]],
  ['grows to the slot', [9], 11, [], [9, 9.5, 10, 10.5, 11]],
  ['grows to the front', [11], 9.5, [], [9.5, 10, 10.5, 11]],
  ['begins anew behind a booking', [9], 11, noon, [11]],
  ['begins anew before a booking', [12], 9, noon, [9]],
  ['grows beside a booking', [11], 12, noon, [11, 11.5, 12]],
  ['grows between two bookings', [11], 12, two, [11, 11.5, 12]],
  // Neither end of the new run touches the first or the last booking of the day.
  ['does not cover a booking in the middle', [11], 14, [10, 12.5, 15], [14]],
  ['minds bookings in any order', [9], 11, [15, 10], [11]],
  ['shrinks from the front', [9, 9.5, 10, 10.5], 9.5, [], [10, 10.5]],
  ['shrinks from the end', [9, 9.5, 10, 10.5], 10.5, [], [9, 9.5, 10]],
  ['shrinks from the end at its middle', [9, 9.5, 10, 10.5], 10, [], [9, 9.5]],
  ['ends with its only slot', [9], 9, [], []],
])('a run %s', (_, run, slot, booked, next) => {
  expect(tapSlot(run, slot, booked)).toEqual(next)
})

test('a run reaches to the end of its last half hour', () => {
  expect(spanOf([22, 22.5], '2026-05-06')).toEqual(span('22:00', '23:00'))
})
