/*
 * Checks that an unsent photo follows its line into a re-read record, matched by id, text or
 * leftover order, and otherwise comes back to the caller.
 */
import { expect, test } from 'vitest'
import { unsentFile } from '@/common/unsentFiles'
import { moveUnsent, type Fields } from './recordTexts'

const photo = unsentFile({ path: 'blob:1', name: 'a.jpg', size: 1, type: 'image/jpeg' })

// Fourth case: id 1 pairs first, leaving two lines for rows 2 and 3, so order decides and the
// photo lands at index 2.
test.each<[string, Fields[], Fields[], number | undefined]>([
  ['its row by an id', [{ id: 1 }, { id: 2, photos: [photo] }], [{ id: 2 }, { id: 1 }], 0],
  [
    'its row by a text',
    [{ text: '裂缝' }, { text: '漏水', photos: [photo] }],
    [
      { text: '漏水', id: 2 },
      { text: '裂缝', id: 1 },
    ],
    0,
  ],
  ['a new row that has nothing else', [{ photos: [photo] }, { id: 1 }], [{ id: 2 }, { id: 1 }], 0],
  ['new rows that have nothing else, in their order', [{ id: 1 }, {}, { photos: [photo] }], [{ id: 1 }, { id: 2 }, { id: 3 }], 2],
  ['none that is another line’s', [{ id: 1 }, { photos: [photo] }], [{ id: 1 }], undefined],
])('an unsent photo of a line finds %s', (_, lines, rows, place) => {
  const left = moveUnsent({ lines }, { lines: rows })
  // `moveUnsent` changes these rows in place; -1 means none received the photo.
  expect(rows.findIndex(({ photos }) => photos)).toBe(place ?? -1)
  expect(left).toEqual(place === undefined ? [photo] : [])
})
