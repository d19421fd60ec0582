/*
 * Checks what follows from a problem's punishment and its order to rectify: the sum of fines, the
 * flag for the whole record, and which fields survive a change. `fineOf` and `orderOf` return
 * their result, while the other functions change the problems they are given, so their tests look
 * at the same objects after the call.
 */
import { expect, test } from 'vitest'
import { changeOrder, changePunished, fineOf, keepUsed, nameRectifier, orderOf, type Problem } from './problems'

const fines = (...rows: [type: string, amount: number | string | null][]): Problem[] =>
  rows.map(([whetherPunishment, punishmentAmount]) => ({ whetherPunishment, punishmentAmount }))

test.each<[Problem[], number, '0' | '1']>([
  [[], 0, '0'],
  [fines(['02', 12.5], ['04', '0.3'], ['03', 30], ['01', 5]), 12.8, '1'],
  [fines(['02', 0.1], ['02', 0.2], ['04', null]), 0.3, '1'],
  // What was typed before the kind changed.
  [fines(['03', 100]), 0, '0'],
  [fines(['02', 0]), 0, '0'],
])('the fines of %j make %d', (problems, total, order) => {
  // `toBe` forgives no rounding error: 0.1 + 0.2 has to give 0.3, not 0.30000000000000004. In the
  // second row only "02" and "04" count, 12.5 + 0.3 = 12.8, though one amount is text.
  expect(fineOf(problems)).toBe(total)
  expect(orderOf(problems, true)).toBe(order)
  // Fines order something only with the second argument, so even 12.8 gives "0" here. A single
  // problem with its own order is enough for "1".
  expect(orderOf(problems)).toBe('0')
  expect(orderOf([...problems, { whetherRectification: '1' }])).toBe('1')
})

const people = { supplierId: 's', supplierName: '泥工班组', rectificationTeamId: 'r', rectificationTeamName: '罗大锤' }
const nobody = { supplierId: '', supplierName: '', rectificationTeamId: '', rectificationTeamName: '' }

test.each<[string, Problem, Problem]>([
  ['02', { whetherRectification: '0' }, { punishmentAmount: 200, score: '', ...people }],
  ['03', { whetherRectification: '0' }, { punishmentAmount: 0, score: 5, ...people }],
  ['04', { whetherRectification: '0' }, { punishmentAmount: 200, score: 5, ...people }],
  ['01', { whetherRectification: '1' }, { punishmentAmount: 0, score: '', ...people }],
  ['01', { whetherRectification: '0' }, { punishmentAmount: 0, score: '', ...nobody }],
])('punishment %s keeps what it uses', (whetherPunishment, given, kept) => {
  // Amount, score and people all start out filled, so whatever is empty or 0 afterwards was
  // cleared by `keepUsed`.
  const problem: Problem = { ...given, ...people, whetherPunishment, punishmentAmount: 200, score: 5 }
  keepUsed(problem)
  expect(problem).toMatchObject(kept)
})

test('who needn’t put anything right isn’t named, but keeps a fine', () => {
  const problem: Problem = { ...people, whetherRectification: '0', rectificationPeriod: '2026-01-01', whetherPunishment: '02', punishmentAmount: 200 }
  changeOrder(problem)
  expect(problem).toMatchObject({ supplierId: 's', rectificationTeamId: '', rectificationPeriod: '', punishmentAmount: 200 })
})

test.each(['01', '0'])('where a team is to be punished after all, "%s" is none of the ways', (whetherPunishment) => {
  const problem: Problem = { appPunishment: '1', whetherPunishment }
  changePunished(problem)
  expect(problem.whetherPunishment).toBe('')
})

test.each<[string, Problem[], (string | undefined)[]]>([
  ['what was ordered of nobody else', [{ whetherRectification: '1' }, { whetherRectification: '1', rectificationTeamId: 'b' }, {}], ['a', 'b', undefined]],
  ['all where nothing is said', [{}, { whetherRectification: '0' }], ['a', 'a']],
])('who is named only by the record answers for %s', (_, problems, rectifiers) => {
  nameRectifier(problems, { rectificationTeamId: 'a' })
  // The id counts only beside an order: in the second case both problems must have been set to "1"
  // as well as given "a".
  expect(problems.map((problem) => (problem.whetherRectification === '1' ? problem.rectificationTeamId : undefined))).toEqual(rectifiers)
})
