/*
 * Checks when a changed head or profit sends an approved project into a new flow, and which rates
 * are recorded with it. The cases vary copies of `loaded`, an approved project as it came from the
 * server.
 */
import { expect, test } from 'vitest'
import { differs, ofHead, settle, startsAnew, type Profits } from './profit'

const loaded: Profits = {
  flowStatus: 'over',
  endStatus: '1',
  principalId: 'a',
  guaranteedProfit: 8,
  tempProfit: '8',
  originGuaranteedProfit: 7,
  tempOriginalProfit: 6,
  firstAfterProfit: 8,
  firstBeforeProfit: 5,
}

// Rates are compared as numbers, so 8 equals the loaded '8'. An undefined agreed rate counts as 0,
// since the field itself is there.
test.each<[string, Partial<Profits>, boolean]>([
  ['nothing has changed', { tempProfit: 8 }, false],
  ['another profit', { tempProfit: 9 }, true],
  ['another head with the same profit', { principalId: 'b' }, true],
  ['another profit that is locked', { tempProfit: 9, profitLock: 1 }, false],
  ['another profit where the head has agreed to none', { tempProfit: 9, originGuaranteedProfit: undefined }, true],
  ['another profit of a project that was refused', { tempProfit: 9, endStatus: '3' }, false],
  ['another profit of a draft', { tempProfit: 9, flowStatus: 'start' }, false],
])('a new flow for %s: %s', (_, change, starts) => {
  expect(startsAnew({ ...loaded, ...change }, loaded)).toBe(starts)
})

test('where the server knows nothing of what heads agree to, no change begins a flow', () => {
  // The key has to be gone, not just undefined: only a missing field makes the rate NaN, and with
  // it every comparison false.
  const { originGuaranteedProfit: _, ...project } = loaded
  expect(startsAnew({ ...project, tempProfit: 9 }, loaded)).toBe(false)
})

test('who only reads sees whether the profit is what the head has agreed to', () => {
  // When reading, the present 8 is compared with the agreed 7 instead of the loaded 8.
  expect([differs(loaded, loaded), differs(loaded, loaded, true)]).toEqual([false, true])
})

test('a change tells from where to where, and nothing once it is taken back', () => {
  const project = { ...loaded, tempProfit: 9, tempGuaranteedProfit: 9, tempOriginalProfit: 5 }
  // With the same head the change starts from the loaded 6. Taken back to 8, the project shows the
  // last approved change again, from 5 to 8.
  settle(project, loaded)
  expect(project).toMatchObject({ tempGuaranteedProfit: 9, tempOriginalProfit: 6 })
  project.tempProfit = 8
  settle(project, loaded)
  expect(project).toMatchObject({ tempGuaranteedProfit: 8, tempOriginalProfit: 5 })
})

test('another head brings his profit, but what was approved stays until the change is', () => {
  const head = { headId: 'b', headName: '乙', minProfitRate: 9.5 }
  expect({ ...loaded, ...ofHead(loaded, head) }).toMatchObject({ principalId: 'b', guaranteedProfit: 8, tempProfit: 9.5, originGuaranteedProfit: 9.5 })
  expect(ofHead({}, head)).toMatchObject({ guaranteedProfit: 9.5 })
})

test('the same head leaves the profit that was typed, unless the project is approved', () => {
  const head = { headId: 'a', headName: '甲', minProfitRate: 9.5 }
  expect(ofHead({ ...loaded, flowStatus: 'start' }, head)).toEqual({})
  expect(ofHead(loaded, head)).toMatchObject({ tempProfit: 9.5 })
})
