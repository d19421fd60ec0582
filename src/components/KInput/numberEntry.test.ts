/*
 * Pins down how typed or copied text becomes a number, and how a stored number becomes text again.
 * Each table gives the text, the limits, the number and the message. toEqual treats a missing key
 * and an undefined one alike, so a case without a message needs no fourth entry.
 */
import { expect, test } from 'vitest'
import { inTenThousands, readEntry, writeNumber, type NumberLimits } from './numberEntry'

/**
 * A row for text that yields no number at all, as opposed to 12千克, which yields 12 and a message.
 */
const refused = (text: string): [string, NumberLimits, undefined, string] => [text, {}, undefined, '请输入数字']

test.each<[string, NumberLimits, number | undefined, string?]>([
  ['12.345', { precision: 2 }, 12.34],
  ['3.9', { precision: 0 }, 3],
  ['-3.9', { precision: 0 }, -3],
  ['1,234.5', { precision: 2 }, 1234.5],
  ['007', {}, 7],
  ['-007.5', {}, -7.5],
  ['.5', {}, 0.5],
  ['12.', {}, 12],
  ['12。5', {}, 12.5],
  ['１２．５', {}, 12.5],
  ['－７，０００', {}, -7000],
  ['-1 234 567.8', {}, -1234567.8],
  ['−12,500.00', {}, -12500],
  ['—500', {}, -500],
  [' (12,500.00) ', {}, -12500],
  // As the amounts of a bill are read from its photo.
  ['￥1, 234. 50', {}, 1234.5, '请输入数字'],
  ['¥12000.00（壹万贰仟元整）', {}, 12000, '请输入数字'],
  ['12千克', {}, 12, '请输入数字'],
  ['12a', {}, 12, '请输入数字'],
  ['25kg', {}, 25, '请输入数字'],
  ['30 kW', {}, 30, '请输入数字'],
  ['150', { min: 0, max: 100 }, 100, '请输入小于等于100的数字'],
  ['-3', { min: 0, max: 100 }, 0, '请输入大于等于0的数字'],
  ['1', { min: '0.0000001', max: 0.5 }, 0.5, '请输入小于等于0.5的数字'],
  ['9999999999999999', {}, 999999999999999, '请输入小于等于999999999999999的数字'],
  ...['.', '-', '-.', 'abc', '1234,56', '12,5', '1,23,456', '12万', '1.2 亿元', '8k', '1.2Ｗ元'].map(refused),
  ...['45+38.5', '45-38', '45—38', '45 38.5', '45\t385', '12月电费1862.4元'].map(refused),
])('%s within %j is %s', (text, limits, value, tips) => expect(readEntry(text, limits)).toEqual({ value, tips }))

// A number out of bounds is left alone while its size is below that of the bound: 1 under a
// minimum of 10 stays, but -3 under a minimum of 0 becomes 0 at once.
test.each<[string, NumberLimits, number | undefined, string?]>([
  // Becomes 15 with the next digit.
  ['1', { min: 10 }, 1],
  ['150', { max: 100 }, 100, '请输入小于等于100的数字'],
  ['-3', { min: 0 }, 0, '请输入大于等于0的数字'],
  // On the way to 1,234.
  ['1,2', {}, undefined],
  ['1 2', {}, undefined],
])('%s within %j counts as %s while it is typed', (text, limits, value, tips) => {
  expect(readEntry(text, limits, true)).toEqual({ value, tips })
})

// 0.1 + 0.2 is 0.30000000000000004; cut to two decimals it reads 0.3. Text without a number is
// shown as it is stored.
test.each<[string | number | null, number | undefined, string]>([
  [1.5, 2, '1.5'],
  [0.1 + 0.2, 2, '0.3'],
  [0.0000001, undefined, '0.0000001'],
  [0, undefined, '0'],
  [null, 2, ''],
  ['面议', 2, '面议'],
])('a stored %s with %s decimals stands in the field as %s', (value, precision, text) => expect(writeNumber(value, precision)).toBe(text))

// 259187432.56 divided by 10,000 is 25918.743256, cut to 25918.74. An amount in 亿 is not converted
// and is refused.
test.each([
  ['50', 50],
  ['50万元', 50],
  ['1,234.56 万', 1234.56],
  ['259187432.56元', 25918.74],
  ['¥500,000.00（伍拾万元整）', 50],
  ['1.2亿元', undefined],
])('%s where 万元 are asked for is %s', (text, value) => expect(readEntry(inTenThousands(text), { precision: 2 }).value).toBe(value))
