/*
 * Checks which pages a start opens by calling firstPages with a user, the launch text and forms
 * that were ended. No page is drawn and nothing is stored: many of the modules that launch.ts
 * needs for the rest of a start are replaced by empty ones, so just the choice itself runs.
 */
import { expect, test, vi } from 'vitest'
import { firstPages } from './launch'

// With 0 left the password must be changed; a user without that number goes on as usual.
vi.mock('@/account/session', () => ({ mustChangePassword: (left?: number) => left === 0 }))
vi.mock('@/common/interruptedForms', () => ({}))
vi.mock('@/common/loginOut', () => ({}))
vi.mock('@/common/push', () => ({}))
vi.mock('@/common/request', () => ({}))
vi.mock('@/platform/pages', () => ({}))
vi.mock('@/platform/rescuedPhoto', () => ({}))
vi.mock('@/platform/storage', () => ({}))
vi.mock('@/platform/system', () => ({}))
vi.mock('@/store', () => ({}))
vi.mock('./pageSource', () => ({}))

const home = { route: '/pages/index/index', query: {} } as const
const login = { route: '/pages/login/login', query: {} }

// Text that isn't JSON, JSON null and a type without a shortcut all fall back to home. The type
// toString would be found in a plain object, but not in the Map.
test.each([
  [{}, undefined, login],
  [{ token: '' }, '{"type":"todo"}', login],
  [{ token: 't' }, undefined, home],
  [{ token: 't' }, 'abc', home],
  [{ token: 't' }, 'null', home],
  [{ token: 't' }, '{"type":"toString"}', home],
  [{ token: 't' }, '{"type":"todo"}', { route: '/components/toDo/toDo', query: {} }],
  [{ token: 't' }, '{"type":"meets"}', { route: '/pages/meeting/preRecording/index', query: {} }],
  [{ token: 't' }, '{"type":"scanCode"}', { ...home, query: { openScanCode: 'true' } }],
  [{ token: 't' }, '{"type":"receiptNo"}', { ...home, query: { openReceiptNo: 'true' } }],
  [{ token: 't', weakPassword: 0 }, '{"type":"todo"}', { route: '/pages/passWord/passWord', query: {} }],
])('%j with %s opens %j', (user, launchText, page) => {
  expect(firstPages(user, launchText)).toEqual([page])
})

test('a form that the phone has ended goes before the shortcut, and never before the sign-in', () => {
  const form = { route: '/pages/car/index', query: { id: '1' } } as const
  const shortcut = '{"type":"scanCode"}'
  // Home lies under the form, so that going back from the form leads there.
  expect(firstPages({ token: 't' }, shortcut, form)).toEqual([home, form])
  expect(firstPages({}, shortcut, form)).toEqual([login])
  // What was interrupted can be the home page itself.
  expect(firstPages({ token: 't' }, shortcut, home)).toEqual([home])
})
