/*
 * Checks how long postShared keeps an answer, and for whom. The mocked post answers with the token
 * of the present user, so `data` shows whose question was asked, and the number of its calls shows
 * which answers came from the map.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sysDeptList } from '@/api'
import { store } from '@/store'
import { post } from './request'
import { postShared } from './sharedAnswers'

vi.mock('@/settings', () => ({}))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))
// Only post is replaced. signInHeaders stays real, because the key of a kept answer is built from
// it.
vi.mock('./request', async (original) => ({ ...(await original<object>()), post: vi.fn() }))

beforeEach(() => {
  vi.useFakeTimers()
  // The server tells each user something else.
  vi.mocked(post)
    .mockReset()
    .mockImplementation(async () => ({ code: 0, data: store.user.token }))
})
// The pending timers run first, while they are still fake: they empty the map, which outlives a
// single test.
afterEach(() => {
  vi.runAllTimers()
  vi.useRealTimers()
})

const people = async (body = { userFlag: 1 }) => (await postShared(sysDeptList, body)).data

test('one answer serves for a minute', async () => {
  store.user = { token: 'zhou' }
  expect(await Promise.all([people(), people()])).toEqual(['zhou', 'zhou'])
  await vi.advanceTimersByTimeAsync(59_000)
  await people()
  expect(post).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(1000)
  await people()
  expect(post).toHaveBeenCalledTimes(2)
})

test('nobody sees what another user was told, also if that comes late', async () => {
  store.user = { token: 'zhou' }
  let answer = (_: object) => {}
  vi.mocked(post).mockReturnValueOnce(new Promise((resolve) => (answer = resolve as never)))
  const former = people()
  store.user = { token: 'zhao' }
  expect(await people()).toBe('zhao')
  answer({ code: 0, data: 'zhou' })
  await former
  expect(await people()).toBe('zhao')
  // Another unit of the same user has other people.
  store.user = { token: 'zhao', unitId: 'second' }
  // UnitId is part of the key, so this is the third call, after one for each token.
  await people()
  expect(post).toHaveBeenCalledTimes(3)
})

test('after a failure or an empty answer the next one asks again', async () => {
  store.user = { token: 'zhou' }
  vi.mocked(post).mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce({ code: 0, data: [] })
  await expect(people()).rejects.toThrow('offline')
  expect(await people()).toEqual([])
  expect(await people()).toBe('zhou')
})
