/*
 * Checks the rules for plans without a page: how a plan opens, in which order its acceptances are
 * sent and which counts a reviewer is shown. Messages are replaced by a spy, so that being sent to
 * a PC can be counted.
 */
import { expect, test, vi } from 'vitest'
import { openingOf } from '@/form/modes'
import { handledPlan, planMode, proposeCounts, type Plan } from './plan'

/**
 * `vi.mock` is moved above the imports, so the spy has to be hoisted as well to exist when the
 * factory runs.
 */
const { toast } = vi.hoisted(() => ({ toast: vi.fn() }))
vi.mock('@/platform/ui', () => ({ toast }))
vi.mock('@/common/records', () => ({}))

/**
 * The state is "1" throughout, so only the step can make a plan count as unwritten.
 */
const plan = (planCategoryCode: string, processNode: string, more: object = {}) =>
  ({ flowStatus: 'audit', ...more, engineeringPlanCategory: { planCategoryCode, processNode, state: '1' } }) as Plan

test.each([
  ['3', '1', 'detail', true],
  // Sent back to whoever drew it up.
  ['3', '0', 'detail', true],
  ['3', '2', 'handle'],
  ['3', '3', 'handle'],
  ['3', '4', 'detail'],
  // Quick plans are drawn up here.
  ['1', '', 'edit'],
  ['6', '0', 'edit'],
  ['6', '2', 'handle'],
  ['6', '2', 'edit', false, 'start'],
])('a plan of category %s at step %s opens as %s', (code, node, mode, told = false, flowStatus = 'audit') => {
  // The cases share one spy; without this, calls from earlier ones would be counted.
  toast.mockClear()
  expect(planMode(plan(code, node, { flowStatus }), openingOf({ handleType: '待处理' }))).toBe(mode)
  expect(toast).toHaveBeenCalledTimes(Number(told))
  expect(planMode(plan(code, node, { flowStatus }), openingOf({ handleType: '已处理' }))).toBe('detail')
})

test('acceptances are sent as they stand on the screen: by what is accepted', () => {
  const rows = ['浇筑前', '隐蔽前', '浇筑前'].map((acceptanceRequirements, place) => ({ acceptanceRequirements, place }))
  const { engineeringQualitySafetyPlan: sent } = handledPlan(plan('4', '2', { engineeringQualitySafetyPlan: rows }))
  // Rows 0 and 2 have the same requirement and move together, to where the first of them stood.
  expect(sent!.map(({ place }) => place)).toEqual([0, 2, 1])
})

// At step 2 the empty counts 0 and null become 18 and 2, while 5 stays despite its proposal of 9.
// At step 3 nothing is proposed, and null becomes 0.
test.each([
  ['first', '2', [18, 2, 5]],
  ['second', '3', [0, 0, 5]],
])('the %s reviewer of a plan reads how often to accept', (_, processNode, shown) => {
  const rows = [0, null, 5].map((acceptanceNumber, place) => ({ acceptanceNumber, acceptanceInit: [18, 2, 9][place] }))
  const reviewed = plan('3', processNode, { engineeringQualitySafetyPlan: rows })
  proposeCounts(reviewed)
  expect(reviewed.engineeringQualitySafetyPlan!.map(({ acceptanceNumber }) => acceptanceNumber)).toEqual(shown)
})
