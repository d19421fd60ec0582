/*
 * Checks that findFile gives up after ten seconds; the second file queues behind the first, but
 * its own clock starts with the call.
 */
import { expect, test, vi } from 'vitest'
import { findFile } from './unsentContents'

vi.mock('@/platform/files', () => ({}))
vi.mock('idb-keyval', () => ({ createStore: () => {}, get: () => new Promise(() => {}) }))

test('a form that had unsent files opens though the phone never gives them back', async () => {
  vi.useFakeTimers()
  const files = ['a', 'b'].map(findFile)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await Promise.all(files)).toEqual([undefined, undefined])
  vi.useRealTimers()
})
