/*
 * Checks whose turn it is in each phase of an inspection and about which of its problems, and then
 * what of a problem's photos and verdict is edited or only read. The rows of the first table share
 * one set of people and problems, which a row may replace in part, and give the expected problems
 * as their ids in list order.
 */
import { expect, test, vi } from 'vitest'
import type { Problem } from './problems'
import { rectifiedIn, turnOf, type Inspected } from './turn'

vi.mock('@/store', () => ({ store: { user: {} } }))

const ordered = (contentId: string, rectificationTeamId?: string): Problem => ({ contentId, whetherRectification: '1', rectificationTeamId })
/**
 * The last problem isn't ordered, so `c` has no turn in the reply although it names him, not even
 * where `people.reply` does. The other phases still pass it on with the rest.
 */
const problems = [ordered('a1', 'a'), ordered('b1', 'b'), ordered('a2', 'a'), { contentId: 'fine', whetherRectification: '0', rectificationTeamId: 'c' }]
const all = 'a1 b1 a2 fine'
/**
 * Without `reply`, the teams named in the problems decide. Ids come as one string joined by commas
 * or as a list.
 */
const people = { draft: 'creator', flow: 'you,handler', review: ['reviewer'], report: 'handler' }

test.each<[phase: Inspected['phase'], who: string, about: string | undefined, more?: Partial<Inspected>]>([
  ['draft', 'creator', all],
  ['draft', 'handler', undefined],
  ['flow', 'handler', all],
  ['flow', 'a', undefined],
  ['flow', 'handler', all, { onlyRecord: true }],

  // Each answers for their own problems, as long as they haven't.
  ['reply', 'a', 'a1 a2'],
  ['reply', 'b', 'b1'],
  ['reply', 'b', 'b1', { people: { reply: 'a,b' } }],
  ['reply', 'b', undefined, { people: { reply: 'a' } }],
  ['reply', 'c', undefined],
  ['reply', 'c', undefined, { people: { reply: 'c' } }],
  ['reply', 'reviewer', undefined],
  ['reply', 'deputy', all, { people: { reply: 'a', deputy: 'deputy' } }],
  // The problems of hot work name nobody.
  ['reply', 'follower', 'x', { people: { reply: 'follower' }, problems: [ordered('x')] }],
  ['reply', 'a', undefined, { problems: [ordered('x')] }],
  ['reply', 'a', undefined, { onlyRecord: true }],

  ['review', 'reviewer', all],
  ['review', 'a', undefined],
  ['review', 'a', undefined, { people: { ...people, deputy: 'a' } }],
  ['review', 'reviewer', all, { people: { review: 'you,reviewer' } }],
  ['review', 'reviewer', undefined, { onlyRecord: true }],
  ['report', 'handler', all],
  ['over', 'creator', undefined],
])('in the phase %s it is up to "%s" to act on: %s', (phase, who, about, more) => {
  // `more` is spread last, so its `people` replace the shared ones as a whole: a row that gives
  // only `reply` has no reviewer.
  const turn = turnOf({ phase, people, problems, ...more }, who)
  expect(turn.turn).toBe(about && phase)
  expect(turn.problems.map(({ contentId }) => contentId).join(' ')).toBe(about ?? '')
})

test.each([
  ['draft', {}, {}],
  ['flow', {}, {}],
  ['reply', { photos: 'edit' }, { photos: 'read' }],
  ['review', { photos: 'read', verdict: 'edit' }, { photos: 'read', verdict: 'read' }],
  ['over', { photos: 'read', verdict: 'read' }, { photos: 'read', verdict: 'read' }],
] as const)('in the phase %s a problem asks its own people for %j, and shows others %j', (phase, own, others) => {
  expect([rectifiedIn(phase, true), rectifiedIn(phase, false)]).toEqual([own, others])
})
