/*
 * Checks the arithmetic behind the owner's payments and settlements without a page. One part edits
 * single rows of a table and looks at what follows from them, another places stored entries in the
 * columns of the steps and turns the columns back into entries, and the last does the same sums
 * for a member's share.
 */
import { expect, test } from 'vitest'
import type { Amount } from '@/common/cal'
import { complete, entriesOf, follow, newTable, placeOwn, type AmountRules } from '@/components/AmountGrid/amounts'
import { progressRules, settlementRules } from './ownerAmounts'
import { followShare, type OwnerShare } from './ownerShares'

/**
 * Amounts by the index of their row in the table.
 */
type Figures = Record<number, Amount>

// In the settlement, rows 7 and 8 add up to 120.15; 80% of it is 96.12, and less 10 and 5 that
// leaves 81.12. A row typed over keeps its value and only what depends on it follows: 90 stays
// although row 7 says 100, and half of it is 45. 1% of 0.5 is 0.005 and is rounded up to 0.01.
test.each<[string, AmountRules, Figures, number[], Figures]>([
  ['a settlement', settlementRules, { 7: 100.1, 8: 20.05, 10: 80, 12: 10, 13: 5 }, [7, 13], { 9: 120.15, 11: 96.12, 14: 81.12 }],
  ['a payment', progressRules, { 0: 1, 7: 100, 8: 20, 10: 50, 12: 5, 13: 5 }, [7, 10], { 9: 120, 11: 60, 14: 50, 15: 101, 17: 120, 18: 60, 21: 50 }],
  ['half a cent', settlementRules, { 7: 0.5, 10: 1 }, [7], { 11: 0.01 }],
  ['a total typed over', progressRules, { 7: 100, 9: 90, 10: 50 }, [9], { 9: 90, 11: 45, 14: 45, 17: 90 }],
  ['what is due typed over', progressRules, { 11: 45, 14: 44 }, [14], { 14: 44, 21: 44 }],
])('what follows in %s', (_, rules, typed, edited, expected) => {
  const table = newTable(rules.rows)
  for (const [row, figure] of Object.entries(typed)) table[Number(row)]!.C = figure
  for (const row of edited) follow(rules, table, 'C', row)
  // Only the rows named in a case are compared.
  expect(Object.fromEntries(table.map((row, index) => [index, row.C]))).toMatchObject(expected)
})

test('each step starts from the figures before it, and stores its own beside them', () => {
  const stored = [
    { id: 'own', category: '1', type: '3', fine: 7 },
    { category: '1', type: '1', fine: 5 },
    { category: '1', type: '2', fine: 6, productiveValue: 100, paymentProportion: 50 },
  ]
  const table = newTable(progressRules.rows)
  placeOwn(progressRules, table, stored, ['E', 'F'])
  // E has a stored entry of its own, with 7. F has none and starts from the 6 of type 2, not from
  // the 7 beside it.
  expect(['C', 'D', 'E', 'F'].map((column) => table[12]![column as 'C'])).toEqual([5, 6, 7, 6])
  complete(progressRules, table, 'F')
  // 50% of 100 is 50, less the fine of 6 is 44; the empty row 13 takes nothing off.
  expect(table.map(({ F }) => F).slice(9, 15)).toEqual([100, 50, 50, 6, '', 44])

  const entries = entriesOf(progressRules, table, ['E', 'F'], stored)
  // The id comes along only where an entry of the same category and type is stored; the others are
  // new and have none.
  expect(entries.map(({ id, category, type, fine }) => [id, category, type, fine])).toEqual([
    ['own', '1', '3', 7],
    [undefined, '2', '3', ''],
    [undefined, '1', '4', 6],
    [undefined, '2', '4', 6],
  ])
  // A settlement has a single entry per column, and its type is a number where a payment's is
  // text.
  expect(entriesOf(settlementRules, newTable(settlementRules.rows), ['D'], [])).toMatchObject([{ category: '1', type: 2, fine: '' }])

  // After it has come back.
  const declared = entriesOf(progressRules, table, ['C'], stored).filter(({ category }) => category === '1')
  // The declared fine of 5 also replaces the 6 and 7 stored for the later types, while the stored
  // id stays with its entry.
  expect(declared.map(({ id, type, fine }) => [id, type, fine])).toEqual([
    [undefined, '1', 5],
    [undefined, '2', 5],
    ['own', '3', 5],
  ])
})

const share = (amounts: Record<string, Amount>) => ({ architectureUnitName: '', contractGroupName: '', ...amounts }) as OwnerShare

// 100 + 20 = 120, half of it is 60, less the fine of 10 is 50. With the 50 from before that makes
// 100, which is 25% of 400. Without a contract amount there is nothing to divide by, and the rate
// is empty.
test.each<[string, Record<string, Amount>, string, Record<string, Amount>]>([
  [
    'with what it had before',
    {
      currentProductiveValue: 100,
      currentConfirmVisa: 20,
      currentPaymentRate: 50,
      currentFine: 10,
      old_accumulativeBeforeCurrentActualProceeds: 50,
      unitContractAmount: 400,
    },
    'ProductiveValue',
    {
      currentProductiveValueSubtotal: 120,
      currentReceivables: 60,
      currentActualProceeds: 50,
      accumulativeBeforeCurrentActualProceeds: 100,
      accumulativeBeforeCurrentActualProceedsRate: 25,
    },
  ],
  ['without a contract amount', { currentActualProceeds: 8 }, 'ActualProceeds', { currentActualProceeds: 8, accumulativeBeforeCurrentActualProceedsRate: '' }],
])('a member’s share, %s', (_, amounts, edited, expected) => {
  const member = share(amounts)
  // Changes the member in place; the edited field is named without its prefix `current`.
  followShare('current', member, edited)
  expect(member).toMatchObject(expected)
})
