/*
 * Holds the decimal arithmetic to exact results: awkward fractions, odd input, and the three ways
 * to shorten a number. toBe takes NaN as equal to NaN, which some rows need.
 */
import { expect, test } from 'vitest'
import { cal, type Amount } from './cal'

const { accAdd, accSub, accMul, accDiv, getFloat, toFixedReg } = cal
type Operation = (a?: Amount, b?: Amount) => number

// 19.9 by 100 is reckoned as 199 * 100 / 10 = 1990; 0.69 by 10 as 69 / 10 = 6.9, then moved two
// places to 0.069.
test.each<[Operation, Amount, Amount, number]>([
  [accAdd, 0.1, 0.2, 0.3],
  [accAdd, -0.1, 0.3, 0.2],
  [accAdd, '1.1', '2.2', 3.3],
  [accAdd, 1e-7, 1, 1.0000001],
  [accSub, 0.3, 0.1, 0.2],
  [accSub, 1.1, 0.3, 0.8],
  [accMul, 19.9, 100, 1990],
  [accMul, 0.07, 100, 7],
  [accMul, 1.5e-7, 2, 3e-7],
  [accDiv, 0.69, 10, 0.069],
  [accDiv, 0.3, 0.1, 3],
  [accDiv, 1, 3, 0.3333333333333333],
  // The digits no longer fit: the plain result is nearer.
  [accMul, 1e15 + 0.5, 1000, (1e15 + 0.5) * 1000],
])('%o of %s and %s gives %s', (operation, a, b, expected) => {
  expect(operation(a, b)).toBe(expected)
})

// A text becomes NaN, which a sum and a quotient replace by 0, while a product passes it on.
test.each<[string, number, number]>([
  ['nothing and nothing', accAdd(), 0],
  ['an empty part of a difference', accSub(5, ''), 5],
  ['a text in a sum', accAdd('abc', 1), 1],
  ['a text in a product', accMul('abc', 1), NaN],
  ['an empty factor', accMul('', 7), 0],
  ['a text divided', accDiv('abc', 2), 0],
  ['a text as divisor', accDiv(2, 'abc'), 0],
  ['0 / 0', accDiv(0, 0), 0],
  ['1 / 0', accDiv(1, 0), NaN],
  ['1 / nothing', accDiv(1), NaN],
  ['0 / 5', accDiv(0, 5), 0],
])('unusual input: %s', (_, result, expected) => expect(result).toBe(expected))

test.each([
  [1.005, 1.01],
  [-1.005, -1.01],
  [24.3702, 24.37],
  [1_235_167.275, 1_235_167.28],
  [null, 0],
])('%s in cents is %s', (value, expected) => expect(cal.roundToCents(value)).toBe(expected))

test.each([
  [1.235, 2, 1.24],
  [1.005, 2, 1],
  ['12.3456', 3, 12.346],
  ['', 2, 0],
  [2.5, 0, 3],
  [-2.5, 0, -2],
  [2.4, -1, 2],
])('getFloat(%s, %s) is %s', (value, places, expected) => expect(getFloat(value, places)).toBe(expected))

test.each([
  [3, '3.00'],
  [1.5, '1.50'],
  [1.239, '1.23'],
  [-2.5, '-2.50'],
  [-0.129, '-0.12'],
  ['.5', '0.50'],
  [accAdd(0.1, 0.2), '0.30'],
  [1e-7, '0.00'],
  [NaN, ''],
])('toFixedReg(%s) is %s', (value, expected) => expect(toFixedReg(value)).toBe(expected))
