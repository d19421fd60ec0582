import { expect, test } from 'vitest'
import { stillHas } from './compare'

test.each([
  ['a number that comes back as a text', '3', 3, true],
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
