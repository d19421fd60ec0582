/*
 * Checks, on plain objects, how a scanned delivery becomes a receipt, which warnings it raises and
 * how its lines are split between taken in and refused. The helpers build a line that raises no
 * warning by itself, so each case states just the fields it is about. Expectations use partial
 * matching for receipts, yet the lists inside them must still agree in length.
 */
import { expect, test } from 'vitest'
import { handOver, receiptOf, warningsOf, type ScannedLine } from './scan'

/**
 * The address may be empty because the warnings look at the length of a photo list, not at its
 * entries.
 */
const photo = [{ fileId: 'p', fileUrl: '' }]
/**
 * Without a type or a receiveStatus the line is neither rebar nor on a side; `more` is spread last
 * and so overrides the defaults.
 */
const line = (id: string, more: object = {}): ScannedLine => ({ deliveryManageDetailId: id, name: id, procurementMethodCode: '1', ...more })
/**
 * The signed note is present by default, so a row has to pass empty receipts to see that warning.
 */
const titles = (lines: ScannedLine[], more: object = {}, needsAll = false) =>
  warningsOf({ deliveryManageDetailList: lines, receipts: photo, ...more }, needsAll).map(({ title }) => title)

test.each([
  ['1', '采购', '甲'],
  ['3', '调拨', null],
  ['9', undefined, '甲'],
])('a delivery by way %s has its supplier, unless another project sends it', (procurementMethodCode, procurementMethod, supplierName) => {
  // Both lines carry O1 and the result holds it once; the delivery number stands on the second
  // line alone and is still found.
  const lines = [line('a', { procurementMethodCode, supplierName: '甲', orderNumber: 'O1' }), line('b', { orderNumber: 'O1', deliveryNo: 'D' })]
  expect(receiptOf({ deliveryManageDetailList: lines })).toMatchObject({
    procurementMethod,
    supplierName,
    orderNumbers: 'O1',
    deliveryNos: 'D',
    hasDeliveryNos: '1',
  })
})

test('who sent a delivery may be told of it as a whole', () => {
  // Null on the line, not just absence, has to fall through to the delivery's own values.
  const lines = [line('a', { procurementMethodCode: null, supplierId: null, supplierName: null })]
  const delivery = { deliveryManageDetailList: lines, procurementMethodCode: '2', supplierId: '1', supplierName: '甲' }
  expect(receiptOf(delivery)).toMatchObject({ procurementMethodCode: '2', procurementMethod: '租赁', supplierId: '1', supplierName: '甲' })
})

test.each([
  [[line('a')], {}, false, []],
  [[line('a', { type: '1' })], {}, false, ['a，/，/未点数']],
  [[line('a', { receiveStatus: '1' })], {}, false, ['a，/，/未上传卸货照片', 'a，/，/未上传拒收照片']],
  [[line('a', { receiveStatus: '2', unloadingPhotoList: photo })], {}, false, ['a，/，/未上传拒收照片']],
  [[], { receipts: [] }, true, ['未上传签字版送货单', '未上传双人收料照片', '未上传进出场照片']],
])('%#: what is missing is told', (lines, more, needsAll, expected) => {
  expect(titles(lines, more, needsAll)).toEqual(expected)
})

test('lines go to the side that was chosen, with what was typed there before', () => {
  // Line a is taken in, b is on both sides, and c has no choice yet, so it must turn up on
  // neither.
  const lines = [line('a', { receiveStatus: '0' }), line('b', { receiveStatus: '1', thisDeliveryNumber: 20 }), line('c')]
  const before = { deliveryManageDetailList: lines, materialRvIntoStorageList: [{ deliveryManageDetailId: 'b', receivingQuantity: 18 }] }
  const receipt = handOver(before, [
    { deliveryManageDetailId: 'a', deliveryQuantity: 60, isWeigh: '1' },
    { deliveryManageDetailId: 'b', deliveryQuantity: null },
  ])
  expect(receipt.materialRvIntoStorageList).toMatchObject([
    { deliveryManageDetailId: 'a', deliveryQuantity: 60, isWeigh: '1' },
    { deliveryManageDetailId: 'b', receivingQuantity: 18 },
  ])
  // The known quantity for b is null, so the 20 of thisDeliveryNumber steps in.
  expect(receipt.refusedMaterialRvIntoStorageList).toMatchObject([{ deliveryManageDetailId: 'b', deliveryQuantity: 20 }])
})

test('what was refused, and is taken in after all, no longer counts against the order', () => {
  // The 17 includes the 15 refused here; before that the count was 2, which is what must come
  // back.
  const refused = { deliveryManageDetailId: 'a', receivingQuantity: 15, countRefusedReceivingQuantity: 17, old_countRefusedReceivingQuantity: 2 }
  const before = {
    deliveryManageDetailList: [line('a', { receiveStatus: '0' })],
    materialRvIntoStorageList: [{ deliveryManageDetailId: 'a', receivingQuantity: 85, countRefusedReceivingQuantity: 17 }],
    refusedMaterialRvIntoStorageList: [refused],
  }
  expect(handOver(before, []).materialRvIntoStorageList).toMatchObject([{ receivingQuantity: 85, countRefusedReceivingQuantity: 2 }])
})
