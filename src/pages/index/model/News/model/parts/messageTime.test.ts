/*
 * Checks how the time of a message reads at a given moment, above all at the edges of a week and
 * of a year.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { messageTime } from './messageTime'

afterEach(() => void vi.useRealTimers())

/**
 * Its week runs from Monday 05-06 to Sunday 05-12, so 05-05 and 05-13 read as dates.
 */
const wednesday = '2024-05-08 10:00'
const sunday = '2024-05-12 23:00'

test.each([
  [wednesday, '2024-05-08 09:05:59', '星期三 09:05'],
  [wednesday, '2024-05-06 00:00:00', '星期一 00:00'],
  [wednesday, '2024-05-05 23:59:59', '05-05 23:59'],
  [wednesday, '2024-05-12 23:59:59', '星期日 23:59'],
  // A clock that is ahead.
  [wednesday, '2024-05-13 00:00:00', '05-13 00:00'],
  [wednesday, '2023-12-31 08:00:00', '2023-12-31 08:00'],
  [sunday, '2024-05-12 08:00:00', '星期日 08:00'],
  [sunday, '2024-05-06 08:00:00', '星期一 08:00'],
  // This week began in the last year.
  ['2025-01-01 10:00', '2024-12-30 08:00:00', '星期一 08:00'],
  [wednesday, undefined, ''],
])('at %s, %s reads %s', (now, createTime, expected) => {
  // messageTime asks the clock itself, so the clock has to be set first.
  vi.useFakeTimers({ now: new Date(now) })
  expect(messageTime(createTime)).toBe(expected)
})
