/*
 * Table tests for looking up a value by its path and for finding the message of the first broken
 * rule.
 */
import { expect, test } from 'vitest'
import { firstError, valueAt } from './rules'

test.each([
  ['a', 1],
  ['rows.1.name', 'b'],
  ['rows[1].name', 'b'],
  [['rows', 1, 'name'], 'b'],
  ['rows.5.name', undefined],
  ['none.x', undefined],
  ['empty.x', undefined],
])('%s leads to %s', (path, value) => {
  expect(valueAt({ a: 1, rows: [{ name: 'a' }, { name: 'b' }], empty: null }, path)).toBe(value)
})

/**
 * With `g`, a match of "12" leaves `lastIndex` at 2, and a second test from there would fail.
 */
const positive = { pattern: /^[1-9]\d*$/g, message: '请输入正整数' }
/**
 * Reads its limit from the model: 11 passes `required`, then exceeds the `max` of 10.
 */
const below = { validator: (value: unknown, model: object) => (Number(value) > (model as { max: number }).max ? '太大' : undefined) }

test.each([
  [0, [{ required: true }], ''],
  [false, [{ required: true }], ''],
  ['  ', [{ required: true }], '不能为空'],
  [[], [{ required: true, message: '请上传' }], '请上传'],
  [['2024-05-06', ''], [{ required: true }], '不能为空'],
  [null, [positive], ''],
  ['-1', [positive], '请输入正整数'],
  // An expression with a memory must not fail every second time.
  ['12', [positive, positive], ''],
  [11, [{ required: true }, below], '太大'],
])('%j', (value, rules, message) => {
  expect(firstError(value, rules, { max: 10 })).toBe(message)
})
