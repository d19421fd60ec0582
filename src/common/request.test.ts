/*
 * Drives post, get and their helpers through a stubbed fetch and checks both the outcome and what
 * was sent. The tests of calls first say through `answer` or `send` how the server behaves, then
 * look at the envelope or RequestError, the toast, the loadings or the headers. The store, the
 * toast, the network state and the recorded calls are shared, so they are set anew before each
 * test. Timers are fake because a sign-in ends only two seconds after the answer that refuses it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as api from '@/api'
import { isOnline } from '@/platform/network'
import { loadings, ui } from '@/platform/ui'
import { store } from '@/store'
import { get, onSignInEnded, orWithout, pathWithId, post, storing } from './request'

vi.mock('@/settings', () => ({ Domain: 'https://server', baseUrl: 'https://server/base' }))
vi.mock('@/platform/network', () => ({ isOnline: vi.fn() }))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))

const send = vi.fn<typeof fetch>()
const endSignIn = vi.fn()
// Registered once for all tests: request.ts holds the callback in a module variable, and clearing
// the mocks forgets the calls but not the registration.
onSignInEnded(endSignIn)
/**
 * Makes a new Response for each call, since a body can be read only once. Strings go out unquoted,
 * so that HTML arrives as text that isn't JSON.
 */
const answer = (body: unknown) => send.mockImplementation(async () => new Response(typeof body === 'string' ? body : JSON.stringify(body)))
/**
 * Has to equal the sentence in request.ts letter for letter: checkSignIn compares the message with
 * it, even when the code is 0.
 */
const ended = '用户认证失败，请重新登录！'

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', send)
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.clearAllMocks()
  vi.mocked(isOnline).mockReturnValue(true)
  Object.assign(store, { user: { token: 't', unitId: '5' }, unitBelongType: '1' })
  ui.toast = undefined
})
afterEach(() => void vi.useRealTimers())

test('a success gives the whole envelope', async () => {
  const envelope = { code: 0, data: [1], total: 25 }
  answer(envelope)
  expect(await post(api.WAITING_LIST, { page: 1 })).toEqual(envelope)
  expect(send).toHaveBeenCalledWith('https://server/base/app/waitingProcessThing/appGetList', expect.objectContaining({ method: 'POST', body: '{"page":1}' }))
  // queryString drops the undefined field and escapes the "&", which would otherwise begin a
  // second field.
  await get(api.getNoticeList, { name: 'a&b', none: undefined })
  expect(send).toHaveBeenLastCalledWith(expect.stringMatching(/\?name=a%26b$/), expect.objectContaining({ method: 'GET', body: undefined }))
})

test('what a server says is null is left out, so that defaults hold', async () => {
  answer({ code: 0, data: [{ nickName: null, jobs: [{ name: null }, null], age: 0, title: '' }] })
  const { data } = await post<{ nickName?: string }[]>(api.WAITING_LIST)
  expect(data).toStrictEqual([{ nickName: undefined, jobs: [{ name: undefined }, undefined], age: 0, title: '' }])
})

test.each([
  ['a message', { code: 500, msg: 'x' }, 'x'],
  ['none', { code: 500 }, '请求失败'],
  ['a page of HTML', '<html>502</html>', '请求失败'],
  ['nothing', '', '请求失败'],
])('a failure with %s is told', async (_, body, text) => {
  answer(body)
  await expect(post(api.WAITING_LIST)).rejects.toMatchObject({ name: 'RequestError', msg: text, answer: body })
  expect(ui.toast?.text).toBe(text)
  vi.runAllTimers()
  expect(endSignIn).not.toHaveBeenCalled()
})

test('without a network nothing is sent; a broken connection ends the wait', async () => {
  vi.mocked(isOnline).mockReturnValue(false)
  await expect(post(api.WAITING_LIST, {}, true)).rejects.toMatchObject({ msg: '您的设备没有联网' })
  expect(send).not.toHaveBeenCalled()

  vi.mocked(isOnline).mockReturnValue(true)
  send.mockRejectedValue(new TypeError('Failed to fetch'))
  // Not awaited yet: the call runs as far as fetch at once, so its loading can already be counted.
  // `finally` takes it away when fetch fails.
  const request = post(api.WAITING_LIST, {}, true)
  expect(loadings).toHaveLength(1)
  await expect(request).rejects.toMatchObject({ msg: '请求失败' })
  expect(loadings).toEqual([])
})

const timeOut = () => Promise.reject(new DOMException('', 'TimeoutError'))
// Only an answer with `code` or `msg` counts as the server's own. The 502 in JSON has neither, so
// the post may have been stored, as after a timeout. A 4xx status such as 413 means that the
// request was turned away. A GET is never marked as stored, so `storing` passes its error on
// unchanged.
test.each([
  ['no answer', timeOut, true],
  ['a gateway that gave up', () => new Response('<html>', { status: 504 }), true],
  ['a gateway that answers in JSON', () => Response.json({ status: 502, error: 'Bad Gateway' }, { status: 502 }), true],
  ['a gateway that lets nothing so large pass', () => new Response('<html>', { status: 413 }), false],
  ['a refusal by the server', () => Response.json({ code: 500 }), false],
] as const)('after %s a save may have been stored, a reading can be repeated', async (_, respond, mayBeStored) => {
  send.mockImplementation(async () => respond())
  const text = mayBeStored ? '可能已提交，请先到列表查看' : '请求失败'
  await expect(storing(post(api.WAITING_LIST))).rejects.toMatchObject({ msg: text, mayBeStored })
  expect(ui.toast?.text).toBe(text)
  await expect(storing(get(api.getNoticeList))).rejects.toMatchObject({ msg: '请求失败', mayBeStored: false })
})

// orWithout swallows a failure that carries an answer, even a page of HTML. A timeout leaves
// `answer` undefined and a 401 throws SignInEnded; both are thrown on.
test.each([
  ['a refusal', false, () => Response.json({ code: 500, msg: '没有权限' })],
  ['a page of HTML', false, () => new Response('<html>', { status: 502 })],
  ['no answer', true, timeOut],
  ['the end of the sign-in', true, () => Response.json({ code: 401 })],
] as const)('after %s to what it asks on the side, a form is held up: %s', async (_, holds, respond) => {
  send.mockImplementation(async () => respond())
  const asking = orWithout(get(api.getNoticeList))
  await (holds ? expect(asking).rejects.toThrow() : expect(asking).resolves.toBeUndefined())
})

// Fields that the user lacks make no header, and Source is 4 only for a unit of kind 2. The
// caller's headers are spread last: in the third row his Source 1 replaces the 4.
test.each([
  [{ token: 't', applyId: '1', unitId: '2', productId: '3' }, '2', {}, { Authorization: 'Bearer t', ApplyId: '1', UnitId: '2', ProductId: '3', Source: '4' }],
  [{}, '1', {}, { Source: '1' }],
  [{ token: 't' }, '2', { Authorization: '', Source: '1' }, { Authorization: '', Source: '1' }],
])('headers of %j in a unit of kind %s, with %j of the caller', async (user, unitBelongType, own, headers) => {
  Object.assign(store, { user, unitBelongType })
  answer({ code: 0 })
  await post(api.WAITING_LIST, {}, false, own)
  expect(send.mock.lastCall![1]!.headers).toEqual({ 'Content-Type': 'application/json', Domain: 'https://server', ...headers })
})

test.each([
  [api.WAITING_LIST, { code: 401, msg: 'x' }, 1],
  [api.WAITING_LIST, { code: 0, msg: ended }, 1],
  [api.login, { code: 401, msg: 'x' }, 0],
  [api.loginOut, { code: 0, msg: ended }, 0],
] as const)('%s with %j ends the sign-in %i times, when the message has been read', async (path, body, times) => {
  answer(body)
  // Only the last row gives 0 here and resolves. The login with 401 still fails by its code,
  // though the sign-in paths skip checkSignIn and so start no timer.
  const isFailure = times || body.code
  await (isFailure ? expect(post(path)).rejects.toMatchObject({ msg: body.msg }) : post(path))
  // With the 100 below this makes the 2000 ms that checkSignIn waits.
  vi.advanceTimersByTime(1900)
  expect(endSignIn).not.toHaveBeenCalled()
  vi.advanceTimersByTime(100)
  expect(endSignIn).toHaveBeenCalledTimes(times)
})

test('a sign-in that is gone or replaced by then is not ended again', async () => {
  answer({ code: 401 })
  await expect(post(api.WAITING_LIST)).rejects.toThrow(ended)
  store.user = { token: 'new' }
  vi.runAllTimers()

  // The token "new" is read before the call first waits, so its answer belongs to a former sign-in
  // once the user is replaced. The last post goes out without a token and has nothing to end.
  const late = post(api.WAITING_LIST)
  store.user = {}
  await expect(late).rejects.toThrow()
  await expect(post(api.WAITING_LIST)).rejects.toThrow()
  vi.runAllTimers()
  expect(endSignIn).not.toHaveBeenCalled()
})

test('an id cannot lead to another path', () => {
  expect(pathWithId(api.customer_detail, 'a/../b?c')).toBe('/customer/getInfo/a%2F..%2Fb%3Fc')
  // encodeURIComponent leaves dots as they are, so "." and ".." would still act as steps in the
  // path.
  for (const id of [undefined, '', '.', '..']) expect(() => pathWithId(api.customer_detail, id)).toThrow()
})
