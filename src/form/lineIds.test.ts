/*
 * Pins down how ids from a server's answer find their way into the lines that were sent. The
 * record is changed in place, so both tests call `nameLines` first and then look at the record
 * they passed in.
 */
import { expect, test } from 'vitest'
import { nameLines } from './lineIds'

// Each row holds a title, the lines sent, the lines answered and the ids expected, in the order
// sent. An equal size alone makes no match: of a and b, both size 1, an answer with just b leaves
// a at undefined and gives b '2'.
test.each([
  ['a new line', [{ text: 'a' }], [{ id: '1', text: 'a' }], ['1']],
  [
    'new lines that come back in another order',
    [{ text: 'a' }, { text: 'b' }],
    [
      { id: 2, text: 'b' },
      { id: 1, text: 'a' },
    ],
    [1, 2],
  ],
  [
    'a new line that is like a stored one',
    [{ text: 'a' }, { id: '1', text: 'a' }],
    [
      { id: '1', text: 'a' },
      { id: '2', text: 'a' },
    ],
    ['2', '1'],
  ],
  ['equal ones', [{}, {}], [{ id: '1' }, { id: '2' }], ['1', '2']],
  ['stored lines that get other ids with each save', [{ id: '1', text: 'a' }], [{ id: '9', text: 'a' }], ['1']],
  [
    'a new line that the server has left out',
    [
      { text: 'a', size: 1 },
      { text: 'b', size: 1 },
    ],
    [{ id: '2', text: 'b', size: 1 }],
    [undefined, '2'],
  ],
  [
    'numbers for texts, in another order',
    [{ size: '1' }, { size: '2' }],
    [
      { id: '2', size: 2 },
      { id: '1', size: 1 },
    ],
    ['1', '2'],
  ],
  [
    'a new line of the same material, which the server has put together with the stored one',
    [{ materialId: 'M' }, { id: '1', materialId: 'M' }],
    [{ id: '1', materialId: 'M' }],
    [undefined, '1'],
  ],
  ['lines without ids', [{ text: 'a' }], [{ text: 'a' }], [undefined]],
  ['no answer about them', [{ text: 'a' }], undefined, [undefined]],
])('ids of lines: %s', (_, sent, stored, ids) => {
  const record = { list: sent }
  nameLines(record, { list: stored })
  // Some rows have no id in their type, hence Reflect.get; an unmatched line yields undefined.
  expect(record.list.map((line) => Reflect.get(line, 'id') as unknown)).toEqual(ids)
})

test('lines within lines have ids too; what all lines share tells none apart', () => {
  const record = {
    list: [
      { material: 'M1', parts: [{ size: 2 }] },
      { material: 'M2', parts: [] },
    ],
  }
  // The answer comes in reverse, so material has to pair the lines. planId is 'P' on both and must
  // not be copied, whereas lineId differs and is.
  nameLines(record, {
    list: [
      { lineId: '2', planId: 'P', material: 'M2', parts: [] },
      { lineId: '1', planId: 'P', material: 'M1', parts: [{ partId: '11', size: 2 }] },
    ],
  })
  expect(record.list).toEqual([
    { lineId: '1', material: 'M1', parts: [{ partId: '11', size: 2 }] },
    { lineId: '2', material: 'M2', parts: [] },
  ])
})
