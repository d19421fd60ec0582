/*
 * Drives the push handling from the phone's side. `startPush` hands its two handlers to the mocked
 * push service, which keeps them in `phone`; the tests then call them as if a message had come or
 * been tapped. What follows is read from the store, the `storage` map, the calls of the mocks and
 * the open pages. The map isn't emptied between tests, so a test that depends on an earlier value
 * sets it first.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { setBadge } from '@/platform/badge'
import { openPage, pages, restartAt, usePageSource, type Route } from '@/platform/pages'
import { showNotification, type PushMessage } from '@/platform/push'
import { ui } from '@/platform/ui'
import { keep, store, type User } from '@/store'
import { loginOut } from './loginOut'
import { startPush } from './push'

/**
 * Made with `vi.hoisted` because the mock factories run before the imports, when an ordinary
 * constant wouldn't exist yet.
 */
const phone = vi.hoisted(() => ({
  receive: (_: PushMessage) => {},
  tap: (_: PushMessage) => {},
  tellId: (_: string | undefined) => {},
}))
vi.mock('@/platform/push', () => ({
  onPushReceived: (run: typeof phone.receive) => (phone.receive = run),
  onPushClicked: (run: typeof phone.tap) => (phone.tap = run),
  // Stays pending until a test calls `tellId`, which reaches only the latest start: each call
  // replaces the one before.
  pushClientId: () => new Promise((resolve) => (phone.tellId = resolve)),
  showNotification: vi.fn(),
}))
vi.mock('@/platform/badge', () => ({ setBadge: vi.fn() }))
vi.mock('./loginOut', () => ({ loginOut: vi.fn() }))
const storage = vi.hoisted(() => new Map<string, unknown>())
vi.mock('@/platform/storage', () => ({
  readStorage: (key: string) => storage.get(key),
  writeStorage: (key: string, value: unknown) => storage.set(key, value),
}))

usePageSource({ isPage: () => true, component: () => ({}), window: () => ({}) })
const routes = () => pages.map(({ route }) => route)

// `startPush` needs no await here: it registers both handlers before it first waits, and the id
// that it waits for comes in one test only.
beforeEach(() => {
  vi.clearAllMocks()
  keep('user', { token: 't', userId: '1' })
  restartAt('/pages/index/index')
  void startPush({ platform: 'android' })
})

test('an id of its own serves the phone until the push service tells one', async () => {
  keep('systemInfo', {})
  void startPush({ platform: 'android' })
  const made = storage.get('systemInfo')
  expect(made).toEqual({ platform: 'android', cid: expect.stringMatching(/^[\da-f-]{36}$/) })
  // A second start keeps the id already made, because the stored `systemInfo` is spread over the
  // fresh UUID. Only the service's own id, told below, replaces it.
  const started = startPush({ platform: 'android' })
  expect(storage.get('systemInfo')).toEqual(made)
  phone.tellId('c-1')
  await started
  expect(storage.get('systemInfo')).toEqual({ platform: 'android', cid: 'c-1' })
})

// The content inside the payload wins over that of the message. A missing `taskCount` becomes NaN
// and then 0, which clears the badge.
test.each<[string, PushMessage, { badge: number; content?: string; shows: boolean }]>([
  ['a record', { payload: { taskCount: '5', content: '新待办' }, content: '其他' }, { badge: 5, content: '新待办', shows: true }],
  ['the text of a record', { payload: '{"taskCount":5}', content: '新待办' }, { badge: 5, content: '新待办', shows: true }],
  ['no count', { payload: { id: '7' }, content: '通知' }, { badge: 0, content: '通知', shows: true }],
  ['no payload', { payload: undefined, content: '通知' }, { badge: 0, content: '通知', shows: true }],
  ['a message that the phone has shown', { payload: { taskCount: 2 }, content: '通知', shown: true }, { badge: 2, content: '通知', shows: false }],
])('received: %s', (_, message, { badge, content, shows }) => {
  phone.receive({ title: '待办', ...message })
  expect(setBadge).toHaveBeenCalledExactlyOnceWith(badge)
  expect(store.waitDnoTotal).toBe(badge)
  expect(storage.get('payloadInfo')).toMatchObject({ content, receiverId: '1' })
  expect(vi.mocked(showNotification).mock.calls).toEqual(shows ? [[{ title: '待办', content, payload: store.payloadInfo }]] : [])
  expect(loginOut).not.toHaveBeenCalled()
})

// '5' is valid JSON but no object, so it is dropped like the broken text, before anything is kept.
test('a payload that nobody can read changes nothing', () => {
  keep('payloadInfo', { id: 'kept' })
  for (const payload of ['{broken', '', '5']) {
    phone.receive({ payload, content: '通知' })
    phone.tap({ payload, content: '通知' })
  }
  expect(store.payloadInfo).toEqual({ id: 'kept' })
  expect(setBadge).not.toHaveBeenCalled()
  expect(showNotification).not.toHaveBeenCalled()
  expect(routes()).toEqual(['pages/index/index'])
})

test('a sign-in on another phone ends this one without a word to the server', () => {
  const users: User[] = []
  // Notes the user at the moment of signing out. The token has to be gone by then, as `loginOut`
  // tells the server only while there is one. `toEqual` passes over the token that is left as
  // undefined.
  vi.mocked(loginOut).mockImplementationOnce(async () => void users.push(store.user))
  phone.receive({ payload: { isExclusiveLogin: true, content: '已在其他设备登录' } })
  // Whose project is to be proposed again is still known.
  expect(users).toEqual([{ userId: '1' }])
  expect(storage.get('user')).toEqual({ userId: '1' })
  // The sign-in page tells the reason.
  expect(storage.get('isExclusiveLogin')).toBe(true)
  expect(store.payloadInfo.content).toBe('已在其他设备登录')
})

// The flag is compared as a text, since plain truthiness would take 'false' and '0' for a yes and
// sign the user out.
test.each([
  [true, true],
  ['true', true],
  [1, true],
  ['1', true],
  ['false', false],
  ['0', false],
  ['', false],
  [null, false],
])('a sign-in on another phone, told as %j', (isExclusiveLogin, ends) => {
  phone.receive({ payload: { isExclusiveLogin } })
  expect(loginOut).toHaveBeenCalledTimes(ends ? 1 : 0)
  expect(storage.get('isExclusiveLogin')).toBe(ends)
})

// These users have no `userId`, so the receiver and the user are both undefined and pass as the
// same account. In the to-do centre the page is replaced, not stacked a second time.
test.each<[string, User, Route[], object, string[]]>([
  ['on the home page', { token: 't' }, ['/pages/index/index'], {}, ['pages/index/index', 'components/toDo/toDo']],
  ['on a form', { token: 't' }, ['/pages/index/index', '/pages/car/add'], {}, ['pages/index/index', 'pages/car/add', 'components/toDo/toDo']],
  ['in the to-do centre', { token: 't' }, ['/pages/index/index', '/components/toDo/toDo'], {}, ['pages/index/index', 'components/toDo/toDo']],
  ['signed out', {}, ['/pages/login/login'], {}, ['pages/login/login']],
  ['where the password must be changed', { token: 't', weakPassword: 0 }, ['/pages/passWord/passWord'], {}, ['pages/passWord/passWord']],
  ['about a sign-in on a PC', { token: 't' }, ['/pages/index/index', '/pages/car/add'], { isPcRemoteLogin: true }, ['pages/index/index']],
  ['about none', { token: 't' }, ['/pages/index/index'], { isPcRemoteLogin: 'false', isExclusiveLogin: '0' }, ['pages/index/index', 'components/toDo/toDo']],
])('a tap %s', (_, user, open, payload, expected) => {
  // The timers must be faked before the tap: a notice about a sign-in elsewhere goes to the home
  // page only after 200 ms.
  vi.useFakeTimers()
  keep('user', user)
  restartAt(open[0]!)
  for (const route of open.slice(1)) openPage(route)
  phone.tap({ payload: { id: '7', ...payload } })
  vi.advanceTimersByTime(200)
  vi.useRealTimers()
  expect(routes()).toEqual(expected)
  // The item is kept for the to-do centre, which opens it also after a new sign-in.
  expect(store.payloadInfo.id).toBe('7')
  if (!user.token) expect(setBadge).toHaveBeenCalledWith(0)
})

// The to-do centre opened first lies right above the home page, so it doesn't count as a notice's.
// At the third tap those of notices are at places 3 and 5; places 3 and 4 close, which takes item
// 2 away. Each later tap does the same to the item before it.
test('however many notices are followed, only the last item stays above the one that the first has led away from', () => {
  openPage('/components/toDo/toDo')
  for (const id of ['1', '2', '3', '4', '5']) {
    openPage('/pages/car/add', { id })
    phone.tap({ payload: { id } })
  }
  expect(pages.flatMap(({ query }) => query.id ?? [])).toEqual(['1', '5'])
  expect(routes().slice(2)).toEqual(['pages/car/add', 'components/toDo/toDo', 'pages/car/add', 'components/toDo/toDo'])

  // Item 5 now counts as being sent. It lies between the first and last centre of a notice, so the
  // next tap closes nothing and item 6 is added to the pile.
  pages.at(-2)!.held++
  openPage('/pages/car/add', { id: '6' })
  phone.tap({ payload: { id: '7' } })
  expect(pages.flatMap(({ query }) => query.id ?? [])).toEqual(['1', '5', '6'])
})

test('a tap on the notice of another account leads nowhere, and says why', () => {
  phone.receive({ payload: { id: '7' }, content: '新待办' })
  // The notification carries `receiverId` '1' from when it was received. On the tap that value
  // overrides the id of the user now signed in, which is how the two accounts are told apart.
  const [[notice]] = vi.mocked(showNotification).mock.calls as [[PushMessage]]
  keep('user', { token: 't', userId: '2' })
  phone.tap(notice)
  expect(routes()).toEqual(['pages/index/index'])
  expect(store.payloadInfo).toEqual({})
  expect(ui.toast?.text).toBe('这是其他账号的通知')
})
