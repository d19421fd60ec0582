import { expect, test, vi } from 'vitest'
import { firstPage } from './launch'

vi.mock('@/account/session', () => ({ mustChangePassword: (left?: number) => left === 0 }))
vi.mock('@/common/loginOut', () => ({}))
vi.mock('@/common/push', () => ({}))
vi.mock('@/common/request', () => ({}))
vi.mock('@/platform/pages', () => ({}))
vi.mock('@/platform/storage', () => ({}))
vi.mock('@/platform/system', () => ({}))
vi.mock('@/store', () => ({}))
vi.mock('./pageSource', () => ({}))

const home = { route: '/pages/index/index' }
const login = { route: '/pages/login/login' }

test.each([
  [{}, undefined, login],
  [{ token: '' }, '{"type":"todo"}', login],
  [{ token: 't' }, undefined, home],
  [{ token: 't' }, 'abc', home],
  [{ token: 't' }, 'null', home],
  [{ token: 't' }, '{"type":"toString"}', home],
  [{ token: 't' }, '{"type":"todo"}', { route: '/components/toDo/toDo' }],
  [{ token: 't' }, '{"type":"meets"}', { route: '/pages/meeting/preRecording/index' }],
  [{ token: 't' }, '{"type":"scanCode"}', { ...home, query: { openScanCode: 'true' } }],
  [{ token: 't' }, '{"type":"receiptNo"}', { ...home, query: { openReceiptNo: 'true' } }],
  [{ token: 't', weakPassword: 0 }, '{"type":"todo"}', { route: '/pages/passWord/passWord' }],
])('%j with %s opens %j', (user, launchText, page) => {
  expect(firstPage(user, launchText)).toEqual(page)
})
