/*
 * Pins the texts and sums that amounts turn into, with a table row for each input and its exact
 * result.
 */
import { expect, test } from 'vitest'
import { decimalNum, numAdd, numInput, numMulti, toThousands } from './numbers'

test.each([
  [1000000, '1,000,000.00'],
  [123456.789, '123,456.79'],
  ['12', '12.00'],
  [-1234.5, '-1,234.50'],
  [-123456, '-123,456.00'],
  [-0.5, '-0.50'],
  [999.999, '1,000.00'],
  [0, '0.00'],
  ['0', '0.00'],
  ['', ''],
  [undefined, ''],
  [NaN, ''],
])('toThousands(%s) is %s', (value, expected) => expect(toThousands(value)).toBe(expected))

test('toThousands takes a number of decimals', () => {
  expect([toThousands(1234.5, 0), toThousands(1234.5, 4)]).toEqual(['1,235', '1,234.5000'])
})

// `toBe` allows no rounding remainder: plain addition of the first three numbers would end in
// 0.6000000000000001. The undefined among them counts as nothing.
test('sums and products of many values are exact', () => {
  expect(numAdd(0.1, '0.2', undefined, 0.3)).toBe(0.6)
  expect(numMulti(0.1, 0.2, '3')).toBe(0.06)
})

// Digits are cut, not rounded: 123.4567 has its point at place 3, so 3 + 1 + 2 characters stay.
test.each([
  ['123456789012345678901', '12345678901234567890'],
  [123.4567, '123.45'],
  [12.3, '12.3'],
  ['12', '12'],
])('numInput(%s) is %s', (value, expected) => expect(numInput(value)).toBe(expected))

test.each([
  ['0012', '12'],
  ['00.5', '0.5'],
  ['.5', '0.5'],
  ['12.345', '12.34'],
  ['1.2.3', '1.2'],
  ['12.', '12.'],
  ['0.0', '0.0'],
  ['1,234.567', '1234.56'],
  [-5, '5'],
  ['abc', null],
])('decimalNum(%s) is %s', (value, expected) => expect(decimalNum(value)).toBe(expected))
