/*
 * Runs every mode rule against small records and checks both the mode it returns and whether the
 * user was told something. The fixtures below are combined by spreading, where the later fields
 * win, so a row shows only what sets it apart.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openingOf, type ModeRule } from '@/form/modes'
import * as modes from './modes'

/**
 * Vitest moves `vi.mock` above the imports, so the mock function has to be hoisted too, or the
 * factory would use it before it exists.
 */
const { toast } = vi.hoisted(() => ({ toast: vi.fn() }))
vi.mock('@/platform/ui', () => ({ toast }))
// The signed-in user is "me". Whole ids in a comma-separated list are compared, and null counts as
// an empty list.
vi.mock('@/common/records', () => ({ hasUserId: (ids?: string | null) => (ids ?? '').split(',').includes('me') }))
// The mock is shared by all rows, and each row counts calls from zero.
beforeEach(() => toast.mockClear())

type Rule = keyof typeof modes
const pending = { type: 'handle', handleType: '待处理' }
const read = { type: 'detail', handleType: '已处理' }

const draft = { flowStatus: 'start', createById: 'me' }
const running = { flowStatus: 'audit', createById: 'you', taskHandledById: 'you,me' }
/**
 * Only `handleById` names the user. A rule that ignores this field, such as `receiptMode`, must
 * answer "detail" here.
 */
const paying = { flowStatus: 'handle', createById: 'you', taskHandledById: 'you', handleById: 'me' }
/**
 * The handlers stay the same, so only the phase can make the difference from `running`.
 */
const over = { ...running, flowStatus: 'over' }
const history = { ...over, createById: 'me', historyData: '1', endStatus: '0' }
/**
 * Numbers here and strings in some rows: the rule has to take both.
 */
const pushed = { isPush: 1, startUserId: 'me', status: 1, endStatus: 0 }

// The columns are rule, record, query, expected mode, and "toast" if a message is due. For
// example, `history` with `running` spread over it keeps its history marks but is created by "you"
// and under way, so `certificateMode` gives "handle"; with an empty phase it counts as at the
// start, and somebody else's draft gives "detail".
test.each<[Rule, object, typeof pending, string, 'toast'?]>([
  ['approvalMode', running, pending, 'handle'],
  ['approvalMode', running, read, 'detail'],
  ['approvalMode', { ...running, taskHandledById: 'you' }, pending, 'detail'],
  ['approvalMode', over, pending, 'detail'],
  ['approvalMode', draft, pending, 'detail', 'toast'],
  ['approvalMode', { createById: 'me' }, pending, 'detail', 'toast'],
  ['approvalMode', draft, read, 'detail'],

  ['receiptMode', { ...paying, collectionTransactId: 'me' }, pending, 'handle'],
  ['receiptMode', paying, pending, 'detail'],
  ['receiptMode', draft, pending, 'detail', 'toast'],

  ['refundMode', paying, pending, 'handle'],
  ['refundMode', { ...paying, flowStatus: '' }, pending, 'handle'],
  ['refundMode', { ...paying, flowStatus: 'over' }, pending, 'detail'],
  ['refundMode', paying, read, 'detail'],

  ['otherPayMode', { ...running, flowStatus: '' }, pending, 'handle'],
  ['otherPayMode', { createById: 'me' }, pending, 'detail'],
  ['otherPayMode', draft, pending, 'detail', 'toast'],

  ['accountingMode', paying, pending, 'handle'],
  ['accountingMode', { ...paying, flowStatus: '' }, pending, 'detail'],
  ['accountingMode', { status: '1', multiCreateUserId: 'you,me' }, pending, 'detail', 'toast'],
  ['accountingMode', { status: '1', multiCreateUserId: 'me', createById: 'you' }, pending, 'detail'],

  ['paymentMode', paying, pending, 'handle'],
  ['paymentMode', { ...over, ...pushed }, read, 'handle'],
  ['paymentMode', { ...over, ...pushed, endStatus: '1' }, read, 'detail'],
  ['paymentMode', { ...pushed, flowStatus: 'start', status: '0' }, pending, 'detail', 'toast'],
  ['paymentMode', { ...pushed, flowStatus: 'start' }, pending, 'handle'],
  ['paymentMode', { ...over, ...pushed, isPush: 0 }, pending, 'detail'],

  ['taxMode', { ...running, taskHandledById: 'you' }, pending, 'handle'],
  ['taxMode', running, read, 'detail'],
  ['taxMode', history, pending, 'detail', 'toast'],
  ['taxMode', {}, read, 'detail', 'toast'],

  ['certificateMode', running, pending, 'handle'],
  ['certificateMode', draft, pending, 'detail', 'toast'],
  ['certificateMode', history, pending, 'detail', 'toast'],
  ['certificateMode', { ...history, ...running }, pending, 'handle'],
  ['certificateMode', { ...history, ...running, flowStatus: '' }, pending, 'detail'],
  ['certificateStepMode', draft, pending, 'edit'],
  ['certificateStepMode', { createById: 'me' }, pending, 'edit'],
  ['certificateStepMode', draft, read, 'detail'],
  ['certificateStepMode', running, pending, 'handle'],

  ['profitMode', over, pending, 'detail', 'toast'],
  ['profitMode', over, read, 'detail'],
  ['profitMode', running, pending, 'handle'],

  ['inspectionMode', draft, pending, 'edit'],
  ['inspectionMode', { ...draft, createById: 'you' }, pending, 'handle'],
  ['inspectionMode', over, pending, 'handle'],
  ['inspectionMode', draft, read, 'detail'],

  ['reportMode', {}, { ...pending, type: 'add' }, 'edit'],
  ['reportMode', {}, read, 'detail'],
])('%s: %j, opened by %j', (name, record, query, mode, told) => {
  expect((modes[name] as ModeRule<object>)(record, openingOf(query, record))).toBe(mode)
  // Being sent to a PC also yields "detail", so only the toast tells it from plain reading. Rows
  // without "toast" prove the silence.
  expect(toast).toHaveBeenCalledTimes(told ? 1 : 0)
})
