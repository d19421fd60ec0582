/*
 * Checks the two rules for negotiating with several bidders: who wins, and which ranks are
 * cleared. Three bidders with fixed prices are built anew for each case, handed to `decide` or
 * `clearRanks`, which change them in place, and then read back as a whole.
 */
import { expect, test } from 'vitest'
import { clearRanks, decide, priceOf, type Bidder } from './negotiation'

/**
 * A list shorter than three leaves the remaining bidders with `undefined`, which stands for nobody
 * having said anything yet.
 */
const bidders = (wins: string[], ranks: (number | null)[] = []): Bidder[] =>
  ['甲', '乙', '丙'].map((supplierName, index) => ({
    supplierId: supplierName,
    supplierName,
    negotiatePrice: [980_000, 1_010_000, 995_000][index],
    negotiateRanking: ranks[index],
    isWinning: wins[index],
    validFlag: '1',
  }))

// `moves` counts only if somebody else has won already: the first winner has `false` there and
// still wins, because he is not asked about.
test.each<[about: string, before: string[], who: number, answer: string, moves: boolean, after: (string | undefined)[], price: number | undefined]>([
  ['the first winner', [], 1, '1', false, ['0', '1', '0'], 1_010_000],
  ['somebody who does not win, before anybody has won', [], 0, '0', false, ['0', undefined, undefined], undefined],
  ['somebody else who does not win', ['', '1'], 0, '0', false, ['0', '1', undefined], 1_010_000],
  ['the winner, who stays', ['0', '1', '0'], 1, '0', false, ['0', '1', '0'], 1_010_000],
  ['another winner', ['0', '1', '0'], 2, '1', true, ['0', '0', '1'], 995_000],
  ['another winner after all not', ['0', '1', ''], 2, '1', false, ['0', '1', '0'], 1_010_000],
])('%s', async (_about, before, who, answer, moves, after, price) => {
  const all = bidders(before)
  const refused: string[] = []
  await decide(all, all[who]!, answer, { moves: () => Promise.resolve(moves), refuse: (problem) => refused.push(problem) })
  expect(all.map(({ isWinning }) => isWinning)).toEqual(after)
  expect(priceOf(all)).toBe(price)
  // Only the case that takes the win from its present holder, with "0" for the bidder who had "1",
  // is refused.
  expect(refused).toEqual(before[who] === '1' ? ['至少一个中标'] : [])
})

test.each([
  ['a free rank stays', [1, 2, 3], undefined, [1, 2, 3]],
  ['a rank that is taken goes', [1, 1, 3], false, [1, null, 3]],
  ['all ranks go', [1, 1, 3], true, [null, null, null]],
])('%s', async (_about, before, all, after) => {
  const rows = bidders([], before)
  // The case with a free rank has no answer for `all`. `clearRanks` returns before it asks;
  // otherwise the missing answer would count as no and clear the second rank.
  await clearRanks(rows, rows[1]!, () => Promise.resolve(all!))
  expect(rows.map(({ negotiateRanking }) => negotiateRanking)).toEqual(after)
})
