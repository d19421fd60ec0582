/*
 * Checks the small helpers for records: finding a user among ids, copying, labels, differences
 * between choices, UUIDs and the delayed call. The signed-in user and the flag of `throttle` are
 * shared by the whole module, so tests set the one and let the other run out.
 */
import { reactive } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import { store } from '@/store'
import { addDel, deepCopy, formatOptions, getUuid, hasUserId, throttle } from './records'

vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))
afterEach(() => void vi.useRealTimers())

test.each([
  ['12,34', '34', true],
  ['12,34', '3', false],
  [['12', '34'], '34', true],
  [[34], '34', false],
  ['', '', false],
  [undefined, '34', false],
  [{ 34: true }, '34', false],
])('hasUserId(%o, %o) is %o', (ids, userId, expected) => expect(hasUserId(ids, userId)).toBe(expected))

// The list does contain undefined; only the check that there is a user at all keeps the answer
// false.
test('the user is the one signed in; nobody signed in is nobody', () => {
  store.user = { userId: 'u1' }
  expect(hasUserId('u0,u1')).toBe(true)
  store.user = {}
  expect(hasUserId([undefined])).toBe(false)
})

// The record holds itself and one row twice. Each copy is noted before its fields are copied,
// which ends the loop and keeps both rows one object.
test('a deep copy has nothing in common with the record but its shape', () => {
  const row = { photos: [{ fileId: '1' }], since: new Date(5), pattern: /a/gi }
  const record: Record<string, unknown> = reactive({ rows: [row, row], check: () => true })
  record.self = record

  const copy = deepCopy(record) as { rows: (typeof row)[]; self: unknown; check: unknown }
  expect(copy.rows[0]).toEqual(row)
  expect(copy.rows[0]).toBe(copy.rows[1])
  expect(copy.self).toBe(copy)
  expect(copy.check).toBe(record.check)

  copy.rows[0]!.photos.push({ fileId: '2' })
  copy.rows[0]!.since.setTime(6)
  expect([row.photos.length, row.since.getTime()]).toEqual([1, 5])
})

// Of two options with the same id the later one wins. The number 7 matches no text '7', and 0
// counts as no choice.
test('labels of choices', () => {
  const levels = [
    { id: '7', label: '中专' },
    { id: '7', label: '中专（新）' },
  ]
  expect(['7', '', 0, 7].map((value) => formatOptions(value, levels))).toEqual(['中专（新）', '/', '/', undefined])
  expect(formatOptions('a', [{ code: 'a', name: 'A' }], 'code', 'name')).toBe('A')
})

// Entries are compared by identity, and repeated ones count once.
test('what a new choice adds and takes away', () => {
  const [a, b, c] = [{ id: 'a' }, { id: 'b' }, { id: 'c' }]
  expect(addDel([a, b, a], [b, c, c], 'id')).toEqual({ idDeleteList: ['a'], idList: ['c'] })
  expect(addDel([a, b], [b, c], 'id', true)).toEqual({ idDeleteList: [a], idList: [c] })
})

test('UUIDs are of version 4 and differ', () => {
  const ids = Array.from({ length: 50 }, getUuid)
  for (const id of ids) expect(id).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/)
  expect(new Set(ids).size).toBe(50)
})

// The second call falls at 499 ms and is dropped. The third comes just after the first has run at
// 500 ms, so it starts a new wait.
test('of a burst the first call runs, at its end, and the next burst again', () => {
  vi.useFakeTimers()
  const run = vi.fn()
  throttle(run, 500, ['first'])
  vi.advanceTimersByTime(499)
  throttle(run, 500, ['second'])
  expect(run).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  throttle(run, 500, ['third'])
  vi.advanceTimersByTime(500)
  expect(run.mock.calls).toEqual([['first'], ['third']])
})
