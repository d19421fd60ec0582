/*
 * Describes the tables in which a project declares amounts to the owner: their rows, the formulas
 * between the rows and the types under which columns C to F are placed and sent. The settlement
 * has rows 0 to 14, a progress payment also rows 15 to 21. Formulas and the code around them find
 * a row by its index, so a row that is inserted or moved shifts every index after it. The
 * placeholders count from 1: "=8+9" means rows 7 and 8.
 */
import { cal } from '@/common/cal'
import { numAdd } from '@/common/numbers'
import { percentOf, rowsFrom, type AmountRow, type AmountRules, type Formula } from '@/components/AmountGrid/amounts'

// What a project declares to the owner. Each step has figures of its own: the project, the company, the supervisor and the owner.

/** An amount with a bill of quantities has its items on the PC. */
export interface OwnerAmount extends AmountRow {
  isHaveDetail?: boolean
}

/** What has been left out is a visa too, and what was withheld is given back. Their keyboard needs the minus. */
export const mayBeNegative = (amount: string) => /^(confirmVisa|agencyCollection)$/i.test(amount)

/**
 * Both tables calculate their middle block with these. For example 800 and 200 make 1000 in row 9,
 * a proportion of 80 gives 800 in row 11, and less a fine of 50 and 30 withheld, row 14 is 720.
 * `after` also names rows that count only through another result: row 11 reads 9 and 10, but has
 * to follow 7 and 8 too.
 */
const declared: readonly Formula[] = [
  { row: 9, after: [7, 8], value: (now) => numAdd(now(7), now(8)) },
  { row: 11, after: rowsFrom(7, 10), value: (now) => percentOf(now(9), now(10)) },
  { row: 14, after: rowsFrom(7, 13), value: (now) => numAdd(now(11), -now(12), -now(13)) },
]
/** Rows 15 to 21 add these to rows 0 to 6. */
const added = [7, 8, 9, 11, 12, 13, 14]

/**
 * The first seven rows come from the last declaration and have no formula here, so their subtotals
 * are taken as they are. The types are numbers, in `progressRules` they are texts.
 */
export const settlementRules: AmountRules<OwnerAmount> = {
  types: { C: 1, D: 2, E: 3, F: 4 },
  shorten: cal.getFloat,
  formulas: declared,
  rows: [
    { category: 0, B: '最后一期确认产值（不含签证）', prop: 'productiveValueTotal' },
    { category: 0, B: '最后一期已确认签证', prop: 'confirmVisa' },
    { category: 0, B: '产值小计', prop: 'productiveValue' },
    { category: 0, B: '最后一期计算应收款', prop: 'receivables' },
    { category: 0, B: '累计至最后一期罚款', prop: 'fine' },
    { category: 0, B: '累计至最后一期代扣代收款', prop: 'agencyCollection' },
    { category: 0, B: '累计至最后一期应收款', prop: 'actualProceeds' },
    { category: 1, B: '结算产值（不含签证）', b: 'A1', prop: 'productiveValueTotal' },
    { category: 1, B: '结算确认签证', b: 'A2', prop: 'confirmVisa' },
    { category: 1, B: '结算总价', b: 'A = A1 + A2', prop: 'productiveValue', placeholder: '=8+9' },
    { category: 1, B: '支付比例（%）', b: 'n', prop: 'paymentProportion' },
    { category: 1, B: '结算计算应收款', b: 'A3 = A * n / 100', prop: 'receivables' },
    { category: 1, B: '结算罚款', b: 'A4', prop: 'fine' },
    { category: 1, B: '结算代扣代收款', b: 'A5', prop: 'agencyCollection' },
    { category: 1, B: '结算应收款', b: 'A0 = A3 - A4 - A5', prop: 'actualProceeds', placeholder: '=12-13-14' },
  ],
}

/**
 * A first progress payment has no earlier declaration to fill rows 0 to 6. With zeros in each
 * column the sums up to the current period can still be formed.
 */
const zero = { C: '0.00', D: '0.00', E: '0.00', F: '0.00' }

/**
 * The last seven formulas pair row `index` with `added[index]`: for index 3, row 18 is row 3 plus
 * row 11. Row 10 is left out of `added` because a proportion can't be summed. They stand after
 * `declared`, whose results in rows 9, 11 and 14 they read.
 */
export const progressRules: AmountRules<OwnerAmount> = {
  types: { C: '1', D: '2', E: '3', F: '4' },
  shorten: cal.getFloat,
  formulas: [...declared, ...added.map((row, index): Formula => ({ row: 15 + index, after: rowsFrom(7, 14), value: (now) => numAdd(now(index), now(row)) }))],
  rows: [
    { category: 0, B: '累计至上期确认产值（不含签证）', b: 'A1', prop: 'productiveValueTotal', ...zero },
    { category: 0, B: '累计至上期已确认签证', b: 'A2', prop: 'confirmVisa', ...zero },
    { category: 0, B: '累计至上期产值小计', b: 'A', prop: 'productiveValue', ...zero },
    { category: 0, B: '累计至上期计算应收款', b: 'A3', prop: 'receivables', ...zero },
    { category: 0, B: '累计至上期罚款', b: 'A4', prop: 'fine', ...zero },
    { category: 0, B: '累计至上期代扣代收款', b: 'A5', prop: 'agencyCollection', ...zero },
    { category: 0, B: '累计至上期应收款', b: 'A0', prop: 'actualProceeds', ...zero },
    { category: 1, B: '本期产值（不含签证）', b: 'B1', prop: 'productiveValueTotal' },
    { category: 1, B: '本期确认签证', b: 'B2', prop: 'confirmVisa' },
    { category: 1, B: '本期产值小计', b: 'B = B1 + B2', prop: 'productiveValue', placeholder: '=8+9' },
    { category: 1, B: '支付比例（%）', b: 'n', prop: 'paymentProportion' },
    { category: 1, B: '本期计算应收款', b: 'B3 = B * n / 100', prop: 'receivables' },
    { category: 1, B: '本期罚款', b: 'B4', prop: 'fine' },
    { category: 1, B: '本期代扣代收款', b: 'B5', prop: 'agencyCollection' },
    { category: 1, B: '本期应收款', b: 'B0 = B3 - B4 - B5', prop: 'actualProceeds', placeholder: '=12-13-14' },
    { category: 2, B: '累计至本期确认产值（不含签证）', b: 'C1 = A1 + B1', prop: 'productiveValueTotal', placeholder: '=1+8' },
    { category: 2, B: '累计至本期已确认签证', b: 'C2 = A2 +B2', prop: 'confirmVisa', placeholder: '=2+9' },
    { category: 2, B: '累计至本期产值小计', b: 'C = A + B', prop: 'productiveValue', placeholder: '=3+10' },
    { category: 2, B: '累计至本期计算应收款', b: 'C3 = A3 + B3', prop: 'receivables', placeholder: '=4+12' },
    { category: 2, B: '累计至本期罚款', b: 'C4 = A4 + B4', prop: 'fine', placeholder: '=5+13' },
    { category: 2, B: '累计至本期代扣代收款', b: 'C5 = A5 + B5', prop: 'agencyCollection', placeholder: '=6+14' },
    { category: 2, B: '累计至本期应收款', b: 'C0 = A0 + B0', prop: 'actualProceeds', placeholder: '=7+15' },
  ],
}
