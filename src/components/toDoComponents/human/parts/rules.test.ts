/*
 * Tests the plain rules behind the personnel forms without a page: how answers to deductions
 * spread, how a pay range is joined and split, and how handlers are replaced.
 */
import { expect, test, vi } from 'vitest'
import { answerDeduction, type Deduction } from './appeal'
import { joinRange, splitRange, type PayRange } from './payRange'
import { handedOver } from './trainingPlan'

// Vitest runs these calls before the imports, so payRange gets this silent toast and the real
// interface isn't loaded.
vi.mock('@/platform/ui', () => ({ toast: vi.fn() }))
vi.mock('@/store', () => ({ store: { user: {} } }))

test('the first deduction answers for all, the others for themselves', () => {
  const appeal = { itemList: [{}, {}, {}] as Deduction[], sysErrFlag: '' }
  // The first value is that of the whole appeal, followed by those of the deductions.
  const answers = () => [appeal.sysErrFlag, ...appeal.itemList.map(({ sysErrFlag }) => sysErrFlag)].join()
  answerDeduction(appeal, 0, '1')
  expect(answers()).toBe('1,1,1,1')
  answerDeduction(appeal, 1, '0')
  expect(answers()).toBe('1,1,0,1')
  answerDeduction(appeal, 0, '0')
  expect(answers()).toBe('0,0,0,0')
})

// From 8000 to 5000 is upside down, so the amount changed last becomes null and the text empty.
// Two zeros are a valid range.
test.each([
  [5000, 8000, 'salaryEnd', '5000-8000', 8000],
  [0, 0, 'salaryEnd', '0-0', 0],
  [8000, 5000, 'salaryEnd', '', null],
  [5000, null, 'salaryStart', '', null],
] as const)('a pay from %s to %s', (salaryStart, salaryEnd, changed, salary, end) => {
  const range: PayRange = { salary: 'before', salaryStart, salaryEnd }
  joinRange(range, changed)
  expect(range).toEqual({ salary, salaryStart, salaryEnd: end })
})

// A single amount has no end, so the text is emptied until both are entered.
test.each([
  ['5000-8000', '5000', '8000', '5000-8000'],
  ['5000', '5000', undefined, ''],
])('a stored pay of %s is opened', (stored, salaryStart, salaryEnd, salary) => {
  const range: PayRange = { salary: stored }
  splitRange(range)
  expect(range).toEqual({ salary, salaryStart, salaryEnd })
})

test.each([
  ['a,b', 'a', 'c', 'b,c'],
  ['a', 'a', 'c', 'c'],
  [null, 'a', 'c', 'c'],
])('%s, handed over by %s to %s', (present, from, to, after) => expect(handedOver(present, from, to)).toBe(after))
