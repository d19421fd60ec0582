import { expect, test } from 'vitest'
import { namesOf } from './delivery'

test('lines that read the same name their building', () => {
  const lines = [
    { name: 'Φ16', buildingBasement: '1#楼' },
    { name: 'Φ16', buildingBasement: '2#楼' },
    { name: 'Φ25', buildingBasement: '1#楼' },
  ]
  expect(lines.map(namesOf(lines, ({ name }) => name))).toEqual(['Φ16（1#楼）', 'Φ16（2#楼）', 'Φ25'])
})
