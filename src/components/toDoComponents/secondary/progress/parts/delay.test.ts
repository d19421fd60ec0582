/*
 * Checks that delays count in whole days from the start of the planned day: 18:00 to the next day
 * is 1.
 */
import { expect, test } from 'vitest'
import { delayOf } from './delay'

test.each([
  ['2024-05-10', '2024-05-10', 2, 0],
  ['2024-05-10', '2024-05-13', 1, 3],
  ['2024-05-10', '2024-05-08', 2, 2],
  ['2024-05-10 18:00:00', '2024-05-11', 1, 1],
  [null, '2024-05-13', 2, null],
])('planned for %s and done on %s', (planned, done, nodeType, changeDay) => {
  expect(delayOf(planned, done)).toEqual({ nodeType, changeDay })
})
