/*
 * Checks which branches of a fork run for a record and an initiator. The table tries one condition
 * at a time through `isMet`, and the last test lets several branches of one fork run together.
 */
import { expect, test } from 'vitest'
import { runningBranches } from './conditions'
import { branch, defineFlow, eachOf, flowOf, oneOf, when, whenBy, whenField, type Condition } from './definitions'

/**
 * Puts the condition on the first of two branches; 'rest' has none, so it runs only when the
 * condition fails. The flow has to be defined first, because `defineFlow` lists the form items
 * through which a condition finds its field.
 */
function isMet(condition: Condition, record: object) {
  const fork = oneOf('fork', branch('met', [condition]), branch('rest', []))
  defineFlow('conditions', { name: 'conditions', nodes: [fork] })
  const about = { flow: flowOf('conditions'), record, initiator: { userId: 'u1', deptIds: ['d1', 'd2'] } }
  return runningBranches(fork, about)[0]!.name === 'met'
}

// In the ranges, A includes its end and B leaves it out: over [1, 5], 'B' rejects 1 and 'AB'
// accepts it. An empty or absent field doesn't count as 0.
test.each([
  [when('n', 'B', [1, 5]), { n: 1 }, false],
  [when('n', 'B', [1, 5]), { n: 3 }, true],
  [when('n', 'AB', [1, 5]), { n: 1 }, true],
  [when('n', 'BA', [1, 5]), { n: 5 }, true],
  [when('n', 'ABA', [1, 5]), { n: 6 }, false],
  [when('n', '=', 5), { n: '5.0' }, true],
  [when('n', '<', 1), { n: 0 }, true],
  [when('n', '<', 1), { n: '' }, false],
  [when('n', '<', 1), {}, false],
  [{ ...when('n', 'IN', 5), value: '5,15' }, { n: 5 }, true],
  [{ ...when('n', 'IN', 5), value: '5,15' }, { n: 1 }, false],
  [whenField('n', '>', 'limit'), { n: 10, limit: '9.5' }, true],
  [whenField('n', '>', 'limit'), { n: 10 }, false],
  [when('t', '=', 'B'), { t: 'A,B' }, true],
  [when('t', '=', ['A', 'B']), { t: 'B' }, false],
  [when('t', 'IN', ['A', 'B']), { t: ['C', 'B'] }, true],
  [when('t', 'LIKE', 'B'), { t: 'B' }, false],
  [whenBy({ type: 'dept', id: 'd2' }), {}, true],
  [whenBy({ type: 'user', id: 'd2' }), {}, false],
])('%o of %o: %s', (condition, record, expected) => expect(isMet(condition, record)).toBe(expected))

test('an inclusive fork runs every branch that fits, and the rest only without any', () => {
  // 2 is below 10 and in the list, so both outer branches run; 11 fits neither.
  const fork = eachOf('fork', branch('small', [when('n', '<', 10)]), branch('rest', []), branch('even', [when('n', 'IN', [2, 4])]))
  defineFlow('inclusive', { name: 'inclusive', nodes: [fork] })
  const names = (n: number) =>
    runningBranches(fork, { flow: flowOf('inclusive'), record: { n }, initiator: { userId: '', deptIds: [] } }).map(({ name }) => name)
  expect(names(2)).toEqual(['small', 'even'])
  expect(names(11)).toEqual(['rest'])
})
