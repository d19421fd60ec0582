/*
 * Ticks and renews materials in a selection, and checks its order and which fields survive.
 */
import { expect, test } from 'vitest'
import type { Material } from './materials'
import { renew, toggle, type Selection } from './selection'

const row = (id: string | number, more: Partial<Material> = {}) => ({ materialsEquipmentLibraryId: id, name: '钢筋', ...more }) as Material
const ids = (selection: Selection) => [...selection.values()].map(({ materialsEquipmentLibraryId }) => materialsEquipmentLibraryId)

// In the second row the second "a" removes it and the third appends it: b, c, a. In the third, 7
// and "7" share a key, so the second tap unticks the first.
test.each([
  ['keeps the order of ticking', ['b', 'a', 'c'], ['b', 'a', 'c']],
  ['gives up what is ticked again, and takes it anew at the end', ['a', 'b', 'a', 'c', 'a'], ['b', 'c', 'a']],
  ['knows a material from another source by its id, a number or a text', [7, 'a', '7'], ['a']],
])('a selection %s', (_, taps, left) => {
  const selection: Selection = new Map()
  // Each list brings the same material as another object.
  for (const id of taps) toggle(selection, row(id))
  expect(ids(selection)).toEqual(left)
})

test('a changed material keeps its place, its star and what the project has of it', () => {
  const selection: Selection = new Map()
  toggle(selection, row(1, { isCollect: '1', isWeigh: '1' }))
  toggle(selection, row(2))
  renew(selection, row('1', { name: '光圆钢筋', isCollect: '0' }))
  renew(selection, row(3))
  // Setting a key that a Map already has keeps its position. Material 3 was never ticked, so
  // renewing it adds nothing.
  expect(ids(selection)).toEqual(['1', 2])
  // The name comes from the saved material, `isWeigh` from the earlier one because the saved one
  // lacks it, and `isCollect` stays "1" against the saved "0".
  expect(selection.get('1')).toMatchObject({ name: '光圆钢筋', isCollect: '1', isWeigh: '1' })
})
