/*
 * Checks the number of slots and both ends.
 */
import { expect, test } from 'vitest'
import { slotsIn } from './slots'

// Both ends count: 18 slots up to 08:30 and 13 from 18:00 make 31.
test.each([
  [[], 49, '00:00', '24:00'],
  [['00:00 - 24:00'], 49, '00:00', '24:00'],
  [['00:00 - 08:30', '18:00-24:00'], 31, '00:00', '24:00'],
  [['08:31 - 09:59'], 2, '09:00', '09:30'],
])('%j leaves %i slots', (ranges, count, first, last) => {
  const slots = slotsIn(ranges)
  expect([slots.length, slots[0], slots.at(-1)]).toEqual([count, first, last])
})
