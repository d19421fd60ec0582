/*
 * Checks how a plan's start date is chosen, how a due date is counted from it, and how the library
 * and the plan's ticked items become one list.
 */
import { expect, test } from 'vitest'
import { mergeItems, startOf } from './planItems'

// Only a limit that parses to a number other than zero moves the date: "30天" gives 30, and March
// 1st plus 30 days is March 31st. Zero and what parses to NaN keep the earlier date.
test.each([
  { timeLimit: '30天', due: '2024-03-31' },
  { timeLimit: 3, due: '2024-03-04' },
  { timeLimit: 0, due: 'as before' },
  { timeLimit: '', due: 'as before' },
  { timeLimit: null, due: 'as before' },
  { timeLimit: '按合同', due: 'as before' },
])('a limit of $timeLimit from March 1st ends $due', ({ timeLimit, due }) => {
  const [item] = mergeItems([{ standardLibraryId: '1', timeLimit, completionTime: 'as before' }], [], '2024-03-01 00:00:00')
  expect(item!.completionTime).toBe(due)
})

test('the plan begins with its category, or else on the day that was set', () => {
  const calculateDate = '2024-05-01'
  expect(startOf({ calculateDate })).toBe(calculateDate)
  // The category wins as soon as there is one; the set day counts only without any.
  expect(startOf({ calculateDate, purchasePlanCategoryVo: { commencementDate: '2024-06-01' } })).toBe('2024-06-01')
})

test('what a plan has stands in its place in the library, and what the library has lost comes last', () => {
  const library = ['1', '2', '3'].map((standardLibraryId) => ({ standardLibraryId, project: `新${standardLibraryId}` }))
  const ticked = [
    { project: '自己加的', checked: true },
    { referenceId: '9', project: '旧9', checked: true },
    { referenceId: '2', project: '旧2', deptUserId: 'u1', checked: true },
  ]
  const items = mergeItems(library, ticked)
  // Library order comes first, then the leftovers in their ticked order. The item without an id
  // matches nothing in the library, so it counts as a leftover too.
  expect(items.map(({ referenceId, project, checked }) => [referenceId, project, checked])).toEqual([
    ['1', '新1', false],
    ['2', '旧2', true],
    ['3', '新3', false],
    [undefined, '自己加的', true],
    ['9', '旧9', true],
  ])
  expect(items[1]!.deptUserId).toBe('u1')
  expect(items.some((item) => 'standardLibraryId' in item)).toBe(false)
})
