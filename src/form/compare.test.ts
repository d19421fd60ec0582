/*
 * Checks `stillHas`, which decides whether the server still holds what a form had. Each row gives
 * the server's value, the form's earlier value and the expected answer, in the order of the
 * arguments. That order matters: swapped, the lines with more in them would no longer match.
 */
import { expect, test } from 'vitest'
import { stillHas } from './compare'

// Ids are compared as texts, since numbers of that length would round to the same value. '0.00'
// and 0 both end as an empty text.
test.each([
  ['a number that comes back as a text', '3', 3, true],
  ['a number that comes back with its decimals', '12.50', 12.5, true],
  ['a round one', '100.00', 100, true],
  ['nought', '0.00', 0, true],
  ['another number', '100', 10, false],
  ['a time that comes back with its seconds', '2026-05-06 08:00:00', '2026-05-06 08:00', true],
  ['a day that comes back with a time', '2026-05-06 00:00:00', '2026-05-06', true],
  ['another time', '2026-05-06 08:30:00', '2026-05-06 08:00', false],
  ['a text that has lost its last blank', '原来的', '原来的 ', true],
  ['long ids that differ in the end', '880000000000001933', '880000000000001930', false],
  ['what was left empty', null, '', true],
  ['a text that somebody has changed', '别人改的', '原来的', false],
  ['a text that somebody has filled in', '别人写的', '', false],
  [
    'lines with more in them, in another order',
    [
      { id: 2, unit: '吨' },
      { id: 1, amount: '5' },
    ],
    [{ id: 1, amount: 5, isDisabled: false }, { id: 2 }],
    true,
  ],
  ['a line that somebody has changed', [{ id: 1, amount: 6 }], [{ id: 1, amount: 5 }], false],
  ['a line that somebody has added', [{ id: 1 }, { id: 2 }], [{ id: 1 }], false],
  ['a line that somebody has taken out', null, [{ id: 1 }], false],
])('what a form had is compared with what the server has by now: %s', (_, now, before, expected) => {
  expect(stillHas(now, before)).toBe(expected)
})
