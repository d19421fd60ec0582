import { expect, test } from 'vitest'
import { deliveredLineIds, namesOf } from './delivery'

test('lines that read the same name their building', () => {
  const lines = [
    { name: 'Φ16', buildingBasement: '1#楼' },
    { name: 'Φ16', buildingBasement: '2#楼' },
    { name: 'Φ25', buildingBasement: '1#楼' },
  ]
  expect(lines.map(namesOf(lines, ({ name }) => name))).toEqual(['Φ16（1#楼）', 'Φ16（2#楼）', 'Φ25'])
})

const line = (deliveryManageDetailId: string) => ({ deliveryManageDetailId })
test.each([
  ['those that were received', { materialRvIntoStorageList: [line('2'), line('1')], refusedMaterialRvIntoStorageList: [line('2')] }, '2,1'],
  ['all of it when none was', { materialRvIntoStorageList: [] }, '1,2,3'],
])('the lines of a delivery that a receipt names: %s', (_, received, ids) =>
  expect(deliveredLineIds({ deliveryManageDetailList: [line('1'), line('2'), line('3')], ...received })).toBe(ids),
)
