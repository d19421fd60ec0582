/*
 * Checks the two steps from a record to the text of a read-only row: rowValue picks what was given
 * or what the path leads to, and shownText writes it. All cases read one shared query object.
 */
import { expect, test } from 'vitest'
import { rowValue, shownText } from './shownValue'

const query = { total: 0, name: '张伟', rows: [{ amount: 1234567 }], days: ['2024-05-06', ''] }

test.each([
  ['what is given first', { cnt: '李明', name: 'name' }, '李明'],
  ['a given 0', { cnt: 0, name: 'name' }, '0'],
  ['the record where nothing is given', { cnt: undefined, name: 'name' }, '张伟'],
  ['nothing where that is what is given', { cnt: '', name: 'name' }, ''],
  ['the record’s 0', { name: 'total' }, '0'],
  ['nothing for a line that is not there', { name: 'rows[1].amount' }, ''],
  ['a list of texts', { name: 'days' }, '2024-05-06'],
])('a row shows %s', (_, source, text) => expect(shownText(rowValue({ ...source, query }))).toBe(text))

// Money skips the test for emptiness and goes straight to toThousands.
test.each([
  [{ name: ['rows', 0, 'amount'] }, '1,234,567.00'],
  [{ name: 'total' }, '0.00'],
  [{ name: 'none' }, ''],
])('money at %j is %s', (source, text) => expect(shownText(rowValue({ ...source, query }), 'money')).toBe(text))
