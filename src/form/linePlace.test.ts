/*
 * Takes the place of a line or other object in one copy of a record and looks it up in a second
 * copy. Both come from the same factory but share no objects, so a match rests on path and ids
 * alone.
 */
import { reactive } from 'vue'
import { expect, test } from 'vitest'
import { isSure, lineAt, placeOf } from './linePlace'

const record = () =>
  reactive({
    id: '1',
    score: { fine: 5 },
    problems: [
      { problemId: 7, teamId: 'a' },
      { problemId: 8, teamId: 'a' },
    ],
    added: [{}, { text: 'b' }],
  })

test.each([
  ['the record itself', (r: ReturnType<typeof record>) => r, (r: ReturnType<typeof record>) => r],
  ['what stands beside the lists', (r) => r.score, (r) => r.score],
  ['a stored line', (r) => r.problems[1]!, (r) => r.problems[1]],
  ['a new line, which has no id', (r) => r.added[1]!, (r) => r.added[1]],
])('%s is found again in another copy', (_, line, expected) => {
  const before = record()
  const now = record()
  expect(lineAt(placeOf(line(before), before)!, now)).toBe(expected(now))
})

test('a stored line keeps its place beside a new one, whose own is unsure', () => {
  const before = record()
  before.problems.push({} as never)
  // Both stored lines have team `a`, so that id is dropped and the second keeps only `problemId
  // 8`. The added line has no id at all, which makes it unsure.
  const [, stored, added] = before.problems.map((problem) => placeOf(problem, before)!)
  const now = record()
  now.problems.shift()
  expect([lineAt(stored!, now), isSure(stored!), isSure(added!)]).toEqual([now.problems[0], true, false])
})

test('a stored line is found by its id where another one has gone, and not where it has gone itself', () => {
  const before = record()
  const places = before.problems.map((problem) => placeOf(problem, before)!)
  const now = record()
  now.problems.shift()
  expect(places.map((place) => lineAt(place, now))).toEqual([undefined, now.problems[0]])
  // The only line has a team of its own, which the next one may share.
  const alone = { problems: before.problems.slice(0, 1) }
  expect(lineAt(placeOf(alone.problems[0]!, alone)!, now)).toBeUndefined()
})
