import { beforeEach, expect, test, vi } from 'vitest'
import type { LoginUnit, User } from '@/store'
import { useSignIn } from './signIn'

/**
 * vi.mock is lifted above the imports, so the functions its factories use have to be created in
 * vi.hoisted.
 */
const { post, openDialog, startSession, restartAt, toast } = vi.hoisted(() => ({
  post: vi.fn(),
  openDialog: vi.fn(),
  startSession: vi.fn(),
  restartAt: vi.fn(),
  toast: vi.fn(),
}))
vi.mock('@/common/request', () => ({ post }))
vi.mock('@/common/currentProject', () => ({ returnToKept: () => undefined }))
vi.mock('@/platform/pages', () => ({ restartAt }))
vi.mock('@/platform/storage', () => ({ writeStorage: vi.fn() }))
// `loading` hands the promise straight through, so results and rejections reach signIn unchanged.
vi.mock('@/platform/ui', () => ({ toast, openDialog, loading: (work: unknown) => work }))
vi.mock('@/store', () => ({ store: { systemInfo: { cid: 'phone' } } }))
vi.mock('./session', () => ({ startSession, mustChangePassword: (left?: number) => left === 0 }))

const own: LoginUnit = { value: '1', label: 'own', unitBelongType: '1' }
const supplier: LoginUnit = { value: '2', label: 'supplier', unitBelongType: '2' }
const closed: LoginUnit = { value: '3', label: 'closed', disabled: true }

let elsewhere = false
let user: User
const send = vi.fn(async () => ({ code: 0, data: user }))

function withUnits(...units: LoginUnit[]) {
  post.mockImplementation(async (path: string) => ({ code: 0, data: path === '/listLoginUnitList' ? units : elsewhere }))
  return useSignIn(send)
}

beforeEach(() => {
  vi.clearAllMocks()
  // The next page opens after a delay of 500 ms, which runAllTimers skips.
  vi.useFakeTimers()
  elsewhere = false
  user = { token: 't' }
})

test('the only unit is taken at once, and the requests name its kind', async () => {
  const { signIn, busy } = withUnits(supplier)
  await signIn({ userName: 'a', password: 'b' })
  // The last post is the check for another phone, and its fourth argument holds the headers.
  expect(post.mock.lastCall?.[3]).toMatchObject({ Authorization: '', Source: '4' })
  expect(send).toHaveBeenCalledWith(expect.objectContaining({ userName: 'a', unitId: '2', cid: 'phone', platform: 'ios', isHc: false }), { Source: '4' })
  expect(startSession).toHaveBeenCalledWith(user, '2', [supplier])
  // The page is still there: another tap must not sign in once more.
  expect(busy.value).toBe(true)
  vi.runAllTimers()
  expect(restartAt).toHaveBeenCalledWith('/pages/index/index')
})

test('with a weak password and no sign-in left the password page opens', async () => {
  user.weakPassword = 0
  await withUnits(own).signIn({ userName: 'a' })
  vi.runAllTimers()
  expect(restartAt).toHaveBeenCalledWith('/pages/passWord/passWord')
})

test('who keeps the other phone signed in may choose another unit, or none, and nothing has changed', async () => {
  const { signIn, choice, busy } = withUnits(own, closed)
  elsewhere = true
  openDialog.mockResolvedValue(false)
  const signingIn = signIn({ userName: 'a' })
  await vi.waitFor(() => expect(choice.value?.units).toEqual([own, closed]))
  const first = choice.value
  first!.answer(own)
  // Declining the dialog runs settle again, which offers the units in a new choice object;
  // comparing with the first one proves that the question was asked twice.
  await vi.waitFor(() => expect(choice.value).not.toBe(first))
  await vi.waitFor(() => expect(choice.value).toBeDefined())
  choice.value!.answer(undefined)
  await signingIn
  expect([busy.value, send.mock.calls.length, startSession.mock.calls.length]).toEqual([false, 0, 0])
})

test.each([
  ['no unit at all', []],
  ['only units that this road does not lead to', [supplier]],
])('%s: told so', async (_, units) => {
  // The supplier is filtered out here, which leaves an empty list just as in the first row.
  await withUnits(...units).signIn({ userName: 'a' }, (unit) => unit.unitBelongType !== '2')
  expect(toast).toHaveBeenCalledWith('无企业！')
})

test('a refused sign-in leaves the session as it was and can be tried again', async () => {
  const { signIn, busy } = withUnits(own)
  send.mockRejectedValueOnce(new Error('wrong password'))
  await expect(signIn({ userName: 'a' })).rejects.toThrow('wrong password')
  expect([busy.value, startSession.mock.calls.length]).toEqual([false, 0])
})
