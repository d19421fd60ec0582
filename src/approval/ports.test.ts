/*
 * Holds the ports to what the approval code relies on: missing data arrives as an empty list or
 * object, the user as one flat record, and a refusal both shows its text and throws. `get` and
 * `post` are faked, while the store and the toast are the real, shared ones.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { get, post } from '@/common/request'
import { ui } from '@/platform/ui'
import { store } from '@/store'
import { appPorts } from './ports'
import { readTimeline } from './timeline'

vi.mock('@/settings', () => ({}))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))
// The rest of the module stays real, as `refuse` throws through its `fail`.
vi.mock('@/common/request', async (original) => ({ ...(await original<object>()), get: vi.fn(), post: vi.fn() }))
// `mockReset` returns the mock, a function, which Vitest would run as a cleanup if it weren't for
// `void`.
beforeEach(() => void vi.mocked(get).mockReset())

test('an answer without data is an empty one', async () => {
  vi.mocked(get).mockResolvedValue({ code: 0, data: undefined })
  expect([await appPorts.api.choices('p'), await appPorts.api.permissions('p', 'n')]).toEqual([[], {}])
  vi.mocked(post).mockResolvedValue({ code: 0, data: [{ userSimpleInfoVoList: [{ userId: 'a' }] }] })
  expect(await appPorts.api.everyone()).toEqual([{ userId: 'a' }])
})

test('the user comes with the departments of the profile', () => {
  store.user = { userId: 'u', nickName: '周明远', userInfo: { deptId: 'd1', deptIdList: ['d1', 'd2'] } }
  expect(appPorts.user()).toEqual({ userId: 'u', nickName: '周明远', deptId: 'd1', deptIds: ['d1', 'd2'] })
  store.user = {}
  expect(appPorts.user().deptIds).toEqual([])
})

test('a refusal is told and ends what was going on', () => {
  expect(() => appPorts.refuse('人员不能为空')).toThrow('人员不能为空')
  expect(ui.toast?.text).toBe('人员不能为空')
})

test.each([
  [{ businessId: '' }, {}, ''],
  [{ businessId: 'a' }, {}, 'a'],
  [{ businessId: 'a' }, { businessId: 'b' }, 'a b'],
])('the timeline of %o and %o', async (first, second, expected) => {
  // The answer echoes the id that was asked for, so "a b" proves both requests and their order.
  vi.mocked(get).mockImplementation(async (_path, query) => ({ code: 0, data: [{ taskKey: Reflect.get(query!, 'businessId') }] }) as never)
  expect((await readTimeline(first, second)).map(({ taskKey }) => taskKey).join(' ')).toBe(expected)
})
