/*
 * Checks how much of a total the members have together and what is left, including missing
 * figures, texts and rounding.
 */
import { expect, test } from 'vitest'
import { shareOut } from './shares'

type Figure = number | string | null | undefined

// Sums are rounded to the cent: 0.1, 0.1 and 0.1001 count as 0.3 and leave nothing.
test.each<[string, Figure, Figure[], number, number]>([
  ['all of it', 0.3, [0.1, 0.2], 0.3, 0],
  ['a rest', 100, [60, 39.99], 99.99, 0.01],
  ['more than there is', 100, [60, 50.5], 110.5, -10.5],
  ['figures as texts', '1000.10', ['600.05', '400.05'], 1000.1, 0],
  ['missing figures', 100, [100, null, undefined, ''], 100, 0],
  ['no total yet', null, [10], 10, -10],
  ['what is below a cent', 0.3, [0.1, 0.1, 0.1001], 0.3, 0],
])('%s', (_, total, shares, allocated, left) => {
  // `days` has no total, so it must not turn up in the result.
  const members = shares.map((amount) => ({ amount, days: 3 }))
  expect(shareOut(members, { amount: total })).toEqual([{ field: 'amount', allocated, left }])
})
