/*
 * Covers how delivered lines are named, which delivery lines a receipt refers to, and how kept
 * lines are joined with those read anew. The last two tests change the kept receipt in place
 * through `joinLines`, so they look at that object afterwards.
 */
import { expect, test } from 'vitest'
import { deliveredLineIds, joinLines, namesOf, told } from './delivery'

test('lines that read the same name their building, and where that tells nothing, their delivery', () => {
  const lines = [
    { name: 'Φ16', buildingBasement: '1#楼', deliveryNo: 'FH-1' },
    { name: 'Φ16', buildingBasement: '2#楼', deliveryNo: 'FH-1' },
    { name: 'Φ25', buildingBasement: '1#楼', deliveryNo: 'FH-1' },
    { name: '砖', buildingBasement: '1#楼', deliveryNo: 'FH-1' },
    { name: '砖', buildingBasement: '1#楼', deliveryNo: 'FH-2' },
  ]
  // The building is tried first and settles Φ16; both 砖 lines share one, so only the second pass,
  // by delivery, adds to them.
  expect(lines.map(namesOf(lines, ({ name }) => name))).toEqual(['Φ16（1#楼）', 'Φ16（2#楼）', 'Φ25', '砖（FH-1）', '砖（FH-2）'])
})

const line = (deliveryManageDetailId: string) => ({ deliveryManageDetailId })
// Accepted lines come before refused ones and a repeated id counts once: 2, 1, 2 gives `2,1`.
test.each([
  ['those that were received', { materialRvIntoStorageList: [line('2'), line('1')], refusedMaterialRvIntoStorageList: [line('2')] }, '2,1'],
  ['all of it when none was', { materialRvIntoStorageList: [] }, '1,2,3'],
])('the lines of a delivery that a receipt names: %s', (_, received, ids) =>
  expect(deliveredLineIds({ deliveryManageDetailList: [line('1'), line('2'), line('3')], ...received })).toBe(ids),
)

// Each letter is a photo's id. With `ab` read, `a` kept and `ab` present, `b` was known and is
// missing here, so it goes; unread ones stay, the server's first.
test.each([
  ['added on the server', 'a', 'a', 'ab', 'ab'],
  ['added here', 'a', 'ab', 'a', 'ab'],
  ['added on both sides', '', 'a', 'b', 'ba'],
  ['deleted here', 'ab', 'a', 'ab', 'a'],
  ['deleted on the server', 'ab', 'ab', 'b', 'b'],
  ['replaced here', 'a', 'b', 'a', 'b'],
])('a photo that was %s: of those read (%s), kept (%s) and present (%s) stay %s', (_, read, kept, present, expected) => {
  const photos = (ids: string) => [...ids].map((fileId) => ({ fileId, fileUrl: '' }))
  const receipt = { materialRvIntoStorageList: [{ ...line('1'), photosRead: [...read], unloadingPhoto: photos(kept) }] }
  joinLines(receipt, { materialRvIntoStorageList: [{ ...line('1'), unloadingPhoto: photos(present) }] })
  expect(receipt.materialRvIntoStorageList[0]!.unloadingPhoto).toEqual(photos(expected))
})

test('what other trucks have brought since is no change of a receipt, but counts when its lines come back', () => {
  const receipt = (before: number) => {
    const totals = { old_countAgreedReceivingQuantity: before, countAgreedReceivingQuantity: before + 400 }
    return { materialRvIntoStorageList: [{ materialRvIntoStorageId: '1', receivingQuantity: 400, ...totals }] }
  }
  // The totals go from 600 and 1000 to 990 and 1390, while the receipt's own 400 stays.
  const [kept, now] = [receipt(600), receipt(990)]
  expect(told(kept)).toEqual(told(now))
  joinLines(kept, now)
  // Joining also works out a photo list, which `now` lacks, so only the fields of `now` are
  // compared.
  expect(kept).toMatchObject(now)
})
