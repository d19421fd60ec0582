/*
 * Signs out with the server, the badge and the storage replaced, and checks what is gone at which
 * moment. The user and the stored keys go first, while the page and its project stay; the login
 * page and the emptied project follow by 600 ms. The fake clock lets the tests stop between the
 * two.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { setBadge } from '@/platform/badge'
import { pages, restartAt, usePageSource } from '@/platform/pages'
import { keep, store } from '@/store'
import { loginOut } from './loginOut'
import { post } from './request'

vi.mock('@/settings', () => ({}))
vi.mock('./request', async (original) => ({ ...(await original<object>()), post: vi.fn() }))
vi.mock('@/platform/badge', () => ({ setBadge: vi.fn() }))
/**
 * Hoisted because the mock factories run before the rest of the module. It isn't emptied between
 * tests.
 */
const storage = vi.hoisted(() => new Map<string, unknown>())
vi.mock('@/platform/storage', () => ({
  readStorage: (key: string) => storage.get(key),
  writeStorage: (key: string, value: unknown) => storage.set(key, value),
  removeStorage: (key: string) => storage.delete(key),
}))

usePageSource({ isPage: () => true, component: () => ({}), window: () => ({}) })

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers()
  restartAt('/pages/index/index')
  keep('engineerInfo', { engineeringId: '7' })
  keep('btnPermissions', ['app:car'])
})

test('who has signed in on another phone finds his project here again, and the server isn’t told', async () => {
  keep('user', { userId: '1', unitId: '2' })
  const done = loginOut(false)
  // Read before any time passes: the project must be noted as soon as loginOut is called.
  expect(storage.get('leftProjects')).toEqual({ '1/2': ['7'] })
  expect(post).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(600)
  await done
})

test.each([
  ['the server agrees', { token: 't', userId: '1' }, () => Promise.resolve({ code: 0, data: null }), 1],
  ['it cannot be reached', { token: 't', userId: '1' }, () => Promise.reject(new Error('offline')), 1],
  ['nobody is known', {}, () => Promise.resolve({ code: 0, data: null }), 0],
])('the sign-in ends on the phone when %s', async (_, user, answer, requests) => {
  keep('user', user)
  vi.mocked(post).mockImplementation(answer as typeof post)
  // Two sign-outs at once must share one request, and a request that fails must not stop them.
  const done = Promise.all([loginOut(), loginOut()])
  await vi.advanceTimersByTimeAsync(500)
  // The form on the screen still keeps what was typed, for its project.
  expect([store.user, store.engineerInfo.engineeringId]).toEqual([{}, '7'])
  // The whole set is compared, so any other key left behind fails the test.
  expect(new Set(storage.keys())).toEqual(new Set(['btnPermissions', 'isExclusiveLogin']))
  expect(setBadge).toHaveBeenCalledWith(0)
  expect(pages[0]!.route).toBe('pages/index/index')

  await vi.advanceTimersByTimeAsync(100)
  await done
  expect(pages.map(({ route }) => route)).toEqual(['pages/login/login'])
  expect(store.engineerInfo).toEqual({})
  expect(post).toHaveBeenCalledTimes(requests)
})
