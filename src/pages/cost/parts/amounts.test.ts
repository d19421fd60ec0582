/*
 * Checks the figures of a team's declaration: what follows from typed amounts in the payment and
 * settlement tables, what rewards add up to, and how stored entries become a table and entries
 * again. Figures are addressed by row index within a column. Column D holds what was audited
 * before, E what is prepared and F what is audited now. The later tests go through `amountsFor` to
 * build the table and `filledIn` to read it back.
 */
import { expect, test, vi } from 'vitest'
import type { Amount } from '@/common/cal'
import { follow, newTable, type Column } from '@/components/AmountGrid/amounts'
import type { Declaration } from './declaration'
import { progress } from './progress'
import { rewardTotal } from './rewards'
import { settlement } from './settlement'
import { amountsFor, filledIn } from './teamAmounts'

vi.mock('@/platform/ui', () => ({ toast: vi.fn() }))
vi.mock('@/common/records', () => ({ hasUserId: () => true }))

type Figures = Record<number, Amount>
/**
 * Keyed by row index, so that a case can name just the rows that matter to it.
 */
const columnOf = (table: Partial<Record<Column, Amount>>[], column: Column) => Object.fromEntries(table.map((row, index) => [index, row[column]]))

// Each case gives the audited figures, the typed ones, the rows edited in turn and the outcome. In
// the first, 33.33 % of 10000.55 is 3333.183…, kept as 3333.18, which leaves 6667.37. In the
// fourth, the payable of 50 stays though row 2 says 7, and 10 + 50 makes 60.00.
test.each<[string, typeof progress, Figures, Figures, number[], Figures]>([
  ['cuts to cents', progress, {}, { 0: 10000.55, 1: 33.33 }, [0], { 2: '3333.18', 8: '3333.18', 9: '10000.55', 16: '6667.37' }],
  ['adds to what was audited', progress, { 9: 100.1, 15: '5' }, { 0: 0.2, 1: 100 }, [0], { 9: '100.30', 15: '5.20', 16: '0.00' }],
  ['takes the deduction off', progress, {}, { 2: '0.00', 5: 0, 6: 100, 7: 0 }, [6], { 8: '-100.00', 13: '100.00', 15: '-100.00', 10: '' }],
  ['goes on from a payable typed over', progress, { 15: 10 }, { 2: 7, 8: 50 }, [8], { 2: 7, 8: 50, 10: '', 15: '60.00' }],
  [
    'settles what is left',
    settlement,
    { 10: 600, 14: 100, 15: 20 },
    { 4: 1000, 5: 95, 7: 200, 8: 90, 2: 50, 3: -30 },
    [2, 3, 7, 4],
    { 6: '950.00', 9: '180.00', 10: '150.00', 11: '-10.00', 12: '970.00', 13: '70.00', 0: 400 },
  ],
])('%s', (_, { rules }, audited, typed, edited, expected) => {
  const table = newTable(rules.rows)
  for (const [row, figure] of Object.entries(audited)) table[Number(row)]!.D = figure
  for (const [row, figure] of Object.entries(typed)) table[Number(row)]!.E = figure
  // All figures are in place before the first call, and only the rows listed here set off a
  // calculation, in the order given.
  for (const row of edited) follow(rules, table, 'E', row)
  expect(columnOf(table, 'E')).toMatchObject(expected)
})

test.each([
  [[], 0],
  [[['奖励', 500], ['罚款', 200], ['补贴', 100]], 400], // prettier-ignore
  [[['奖励', 100], ['扣款', 30.5], ['补贴', '']], 69.5], // prettier-ignore
] as [[string, Amount][], number][])('%j come to %d', (rewards, total) => {
  // Rewards and subsidies add, fines and deductions subtract: 500 - 200 + 100 = 400. A blank
  // amount counts as nothing, so 100 - 30.5 leaves 69.5.
  expect(rewardTotal(rewards.map(([type, amount]) => ({ type, amount })))).toBe(total)
})

const declared = (fields: object) => ({ id: '1', state: '1', processNode: '1', ...fields }) as Declaration

test('a first declaration opens with what follows from nothing, and one that comes back with what was typed', () => {
  const previousIssueDeclarationDetails = [{ category: '2', type: '2', productiveValue: 600, deductAgencyFee: 100, rewardsFines: 20 }]
  const fresh = amountsFor(declared({ previousIssueDeclarationDetails }), settlement, 'prepare')
  // With nothing declared yet, the 600 audited last time already shows as -600, while the
  // percentage stays blank for the user to type.
  expect(columnOf(fresh, 'E')).toMatchObject({ 0: -600, 1: '', 6: '0.00', 9: '0.00', 10: '100.00', 11: '20.00', 12: '-80.00', 13: '0.00' })

  const declarationDetails = [{ category: '1', type: '1', productiveValue: 1000, paymentProportion: 80, calculationPayables: 790, payables: 0 }]
  const returned = amountsFor(declared({ declarationDetails }), progress, 'prepare')
  // 80 % of 1000 would be 800, but the stored 790 stands, and so does the payable of 0. Only the
  // rows without a stored figure are worked out.
  expect(columnOf(returned, 'E')).toMatchObject({ 0: 1000, 2: 790, 8: 0, 9: '1000.00', 10: '790.00' })
})

test('an audit starts from what was prepared, and is stored beside it', () => {
  const links = [{ rewardPenaltyDeductionId: 'r', rewardPenaltyDeductionDetailId: 'line', type: '1' }]
  const declarationDetails = [
    { id: 'e1', category: '1', type: '1', productiveValue: 1000, rewardsFines: 5, teamRewardPenaltyDeductionIds: links },
    { category: '2', type: '1', productiveValue: 1000, teamRewardPenaltyDeductionIds: links },
  ]
  // Audited since.
  const previousIssueDeclarationDetails = [{ category: '2', type: '2', productiveValue: 500 }]
  const declaration = declared({ processNode: '2', declarationDetails, previousIssueDeclarationDetails })
  // `filledIn` takes its figures from the declaration, so the table has to be attached first.
  declaration.detailsTable = amountsFor(declaration, progress, 'audit')
  // The prepared 1000 is the starting value, and with the 500 audited before it makes 1500.00.
  expect(columnOf(declaration.detailsTable, 'F')).toMatchObject({ 0: 1000, 1: 0, 7: 5, 9: '1500.00' })

  const about = { businessId: '1', businessType: '1' }
  // The entries were prepared as type 1 and go out as type 2, their links too, so the audit
  // doesn't replace the preparation.
  expect(filledIn(declaration, progress, 'audit')).toEqual([
    expect.objectContaining({
      ...{ ...about, category: '1', type: 2, productiveValue: 1000, qualityGuaranteeDeposit: '', unpaid: '' },
      teamRewardPenaltyDeductionIds: [{ ...links[0], ...about, type: 2 }],
    }),
    expect.objectContaining({ ...about, category: '2', type: 2, paymentProportion: '' }),
  ])
  // Confirming has no column of its own, so there is nothing to store.
  expect(filledIn(declaration, progress, 'confirm')).toEqual([])

  // Audited once more, each entry may hold the links of both steps.
  const both = [...links, { ...links[0], type: '2' }]
  declaration.declarationDetails = ['1', '2'].map((type) => ({ category: '1', type, teamRewardPenaltyDeductionIds: both }))
  declaration.detailsTable = amountsFor(declaration, progress, 'audit')
  // Of the two links to the same line only one may remain, or the reward would be linked twice.
  expect(filledIn(declaration, progress, 'audit')[0]!.teamRewardPenaltyDeductionIds).toHaveLength(1)
})
