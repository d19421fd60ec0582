/*
 * Checks the arithmetic and bookkeeping of receipt lines: the limit of 110%, totals across both
 * sides, proposals by material type, and what happens when lines are added or removed. Most cases
 * start from the same order line, with 10 ordered and 7 already used up, so 3 more complete it and
 * 4 more reach the limit of 11. The functions change the lines and receipts they are given, so
 * later expectations in a test build on the earlier calls.
 */
import { expect, test } from 'vitest'
import { tellDelivery } from '@/form/materials/delivery'
import type { MaterialReceipt, ReceivingLine } from '@/store'
import {
  clearOverLimit,
  completes,
  countTotals,
  isFarOff,
  linesOf,
  linesOverLimit,
  noteEarlier,
  proposeReceived,
  recount,
  removeLine,
  takeLines,
} from './lines'

/** A line of 10 ordered pieces, of which 6 were taken in and 1 was refused before. */
const line = (receivingQuantity?: number, more: ReceivingLine = {}): ReceivingLine => ({
  purchasePlanCategoryInfoId: 'bolts',
  deliveryManageId: 'monday',
  materialSetQuantity: 10,
  old_countAgreedReceivingQuantity: 6,
  old_countRefusedReceivingQuantity: 1,
  receivingQuantity,
  ...more,
})
/**
 * Same order line, other delivery: its key differs from the default one, so it is no partner, but
 * its quantity still counts towards the same order.
 */
const tuesday = { deliveryManageId: 'tuesday' }
const nuts = { purchasePlanCategoryInfoId: 'nuts', old_countAgreedReceivingQuantity: 0, old_countRefusedReceivingQuantity: 0 }

// Each row gives the agreed lines, the refused lines, the expected notice and how many lines are
// over the limit. With a second delivery, only what exceeds its `old_receivingQuantity` is added:
// seen from monday, 7 + 2 + (4.5 - 2) = 11.5, which is over 11. In the last row 7 of 7 are there
// already, but nothing is entered now, so there is no notice.
test.each([
  ['completes the order', [line(3)], [], 'complete', 0],
  ['stays below it', [line(2)], [], '', 0],
  ['reaches the limit', [line(4)], [], '', 0],
  ['goes over the limit', [line(4.0001)], [], '', 1],
  ['goes over it with what is refused, and both are asked again', [line(3.5)], [line(1)], '', 2],
  ['reaches it with what is refused', [line(3)], [line(1)], '', 0],
  ['completes the order with what is refused', [line(2)], [line(1)], 'complete', 0],
  ['refuses the rest', [], [line(3)], 'complete', 0],
  ['is refused beyond the limit', [], [line(5)], '', 1],
  ['has nothing to do with other refused lines', [line(4)], [line(9, nuts)], '', 0],
  ['completes the order with another delivery', [line(1), line(2, tuesday)], [], 'complete', 0],
  ['goes over the limit with another delivery, of which the order knows a part', [line(2), line(4.5, { ...tuesday, old_receivingQuantity: 2 })], [], '', 2],
  ['says nothing about an order that was complete before', [line(undefined, { materialSetQuantity: 7 })], [], '', 0],
])('a quantity that %s', (_, agreed, refused, notice, over) => {
  // The first line, agreed before refused, stands for the one just entered; `completes` finds its
  // pair from either side.
  expect(completes([...agreed, ...refused][0]!, { agreed, refused }) ? 'complete' : '').toBe(notice)
  expect(linesOverLimit({ agreed, refused })).toHaveLength(over)
})

test('of two deliveries that are too much together, the one that was entered last is asked again', () => {
  // Both deliveries of bolts come to 7 + 3 + 2 + 0.5 = 12.5, over 11. The nuts are over by
  // themselves, with 12.
  const lines = { agreed: [line(3), line(2, tuesday), line(12, { ...nuts, deliveryManageId: 'monday' })], refused: [line(0.5, tuesday)] }
  expect(clearOverLimit(lines, [lines.agreed[1]!])).toBe(true)
  // Emptying tuesday clears its refused 0.5 too, since both share a key. Monday is then at 10 and
  // keeps its 3, while the nuts, still at 12, fall in the second pass.
  expect([...lines.agreed, ...lines.refused].map((each) => each.receivingQuantity)).toEqual([3, null, null, null])
  expect(clearOverLimit(lines, lines.agreed)).toBe(false)
})

test('both sides of a line tell what the order has with this receipt, whichever of them changed', () => {
  const loaded = {
    agreed: [line(3, { countAgreedReceivingQuantity: 9 }), line(5, { ...nuts, countAgreedReceivingQuantity: 5, countRefusedReceivingQuantity: 2 })],
    refused: [line(1, { countRefusedReceivingQuantity: 2 })],
  }
  const totals = () => [...loaded.agreed, ...loaded.refused].map((each) => [each.countAgreedReceivingQuantity, each.countRefusedReceivingQuantity])
  // Takes the receipt's own share out of the loaded totals: 9 - 3 = 6 agreed and 2 - 1 = 1
  // refused. This must come before the quantity changes, or the wrong amount would be subtracted.
  noteEarlier(loaded)
  loaded.refused[0]!.receivingQuantity = 1.5
  countTotals(loaded)
  // Bolts now have 1 + 1.5 = 2.5 refused on both sides. The nuts have no refused partner, so their
  // loaded 2 stands as it is.
  expect(totals()).toEqual([
    [9, 2.5],
    [5, 2],
    [9, 2.5],
  ])
})

/**
 * Rule "1" takes what was found on site. One limit is a string and is compared as a number;
 * concrete has no limit here and so is not flagged.
 */
const settings = {
  directBarRebarReceivedType: '1',
  rolledRebarReceivedType: '1',
  concreteReceivedType: '1',
  directBarRebarWarningNumber: '2',
  rolledRebarWarningNumber: 10,
}
// After the fields come the proposed quantity, the difference and whether it is too large.
// Weighing 9.8 of 10 is 2 per cent for straight rebar, which equals its limit and passes, but 20
// per mille for reel rebar, above its 10. Concrete is turned into volume first, 480 / 240 = 2;
// without `concreteWeight` the quantity already entered stays.
test.each([
  ['straight rebar', { type: '1', deliveryQuantity: 10, weighQuantity: 9.8, receivedQuantity: 9.9 }, 9.9, 2, false],
  ['reel rebar', { type: '2', deliveryQuantity: 10, weighQuantity: 9.8 }, 9.8, 20, true],
  ['rebar whose type comes as a number', { type: 2 as never, deliveryQuantity: 10, weighQuantity: 9.8 }, 9.8, 20, true],
  ['rebar that was not weighed', { type: '1', deliveryQuantity: 10, receivedQuantity: 9.9 }, 9.9, 100, true],
  ['rebar that nobody has announced', { type: '1', weighQuantity: 9.8, receivedQuantity: 9.9 }, 9.9, 0, false],
  ['concrete', { type: '3', deliveryQuantity: 2, weighQuantity: 480, concreteWeight: 240 }, 2, 0, false],
  ['concrete of unknown weight', { type: '3', deliveryQuantity: 2, weighQuantity: 480, receivingQuantity: 1 }, 1, 0, false],
  ['other material', { type: '0', deliveryQuantity: 10, weighQuantity: 9.8 }, 10, undefined, false],
])('%s is taken in by its own rule', (_, fields, received, difference, far) => {
  const material: ReceivingLine = { ...fields }
  // The "0" is the receipt's own rule and matters just for the last row, whose type has no
  // setting.
  proposeReceived(material, settings, '0')
  recount({ agreed: [material], refused: [] }, 'agreed')
  expect([material.receivingQuantity, material.negativeTolerance, isFarOff(material, settings)]).toEqual([received, difference, far])
})

test('what one side knows of the delivery, the other one is told', () => {
  const agreed = line(1, { deliveryQuantity: 5, weighQuantity: 0, netWeight: null })
  const refused = line(1, { deliveryQuantity: 4, weighQuantity: 3, netWeight: 2 })
  recount({ agreed: [agreed], refused: [refused] }, 'agreed')
  // Where both sides have a value, the recounted side wins, hence 5 and not 4. Zero and null count
  // as unknown, so 3 and 2 come over from the refused line.
  for (const side of [agreed, refused]) expect(side).toMatchObject({ deliveryQuantity: 5, weighQuantity: 3, netWeight: 2 })
})

test('refused lines that stay chosen keep what was entered; new ones come with what is known', () => {
  const photo = { fileId: 'p', fileUrl: '' }
  const kept = line(1, { unloadingPhoto: [photo] })
  const receipt: MaterialReceipt = {
    // The server's count holds the 5 of the saved draft.
    materialRvIntoStorageList: [line(5, { ...nuts, isCollect: '1' })],
    refusedMaterialRvIntoStorageList: [kept, line(2, { purchasePlanCategoryInfoId: 'washers' })],
  }
  const added = line(undefined, { ...nuts, countAgreedReceivingQuantity: 5, countRefusedReceivingQuantity: 3, refusesdUnloadingPhotoList: [photo] })
  // The first chosen line has the key of `kept`, so the existing object stays, photo included. The
  // washers are not chosen again and drop out.
  takeLines(receipt, 'refused', [line(undefined), added])
  const [first, second] = linesOf(receipt).refused
  expect(linesOf(receipt).refused).toHaveLength(2)
  expect(first).toBe(kept)
  // The server's agreed count of 5 is replaced by the partner's earlier 0, since otherwise the
  // draft's own 5 would be counted twice.
  expect(second).toMatchObject({ isCollect: '1', unloadingPhoto: [photo], old_countAgreedReceivingQuantity: 0, old_countRefusedReceivingQuantity: 3 })
  expect(linesOf(receipt).agreed[0]).toMatchObject({ old_countRefusedReceivingQuantity: 3 })
})

test('a scanned delivery is told on which side its lines stand: the page of the scan goes on from there', () => {
  const photo = { fileId: 'p', fileUrl: '' }
  const bolts = line(3, { deliveryManageDetailId: '1' })
  const receipt: MaterialReceipt = {
    materialRvIntoStorageList: [bolts],
    deliveryManageDetailList: [{ deliveryManageDetailId: '1', receiveStatus: '0', refusesdUnloadingPhotoList: [photo] }],
  }
  // The new line has no photos of its own and gets those noted for the scanned delivery.
  const [refused] = takeLines(receipt, 'refused', [line(undefined, { deliveryManageDetailId: '1' })])
  expect(refused).toMatchObject({ unloadingPhoto: [photo] })
  expect(tellDelivery(receipt).deliveryManageDetailList).toMatchObject([{ receiveStatus: '1', refusesdUnloadingPhotoList: [photo] }])
  // Removing the agreed line also empties the delivery's agreed photos, and just the refused side
  // is left.
  removeLine(receipt, 'agreed', bolts)
  expect(tellDelivery(receipt).deliveryManageDetailList).toMatchObject([{ receiveStatus: '2', unloadingPhotoList: [] }])
})

test('the last line of a delivery takes its numbers along, and brings them back', () => {
  const first = line(1, { orderNumber: 'A1', deliveryNo: 'D1', deliveryManageDetailId: '1' })
  const second = line(2, { ...nuts, orderNumber: 'A1', deliveryNo: 'D2', deliveryManageDetailId: '2' })
  const receipt: MaterialReceipt = { materialRvIntoStorageList: [first, second], orderNumbers: 'A1', deliveryNos: 'D1,D2', hasDeliveryNos: '1' }
  // A1 stays because the second line has it too; D1 belonged to this line alone.
  removeLine(receipt, 'agreed', first)
  expect(receipt).toMatchObject({ orderNumbers: 'A1', deliveryNos: 'D2', hasDeliveryNos: '1' })
  removeLine(receipt, 'agreed', second)
  expect(receipt).toMatchObject({ orderNumbers: '', deliveryNos: '', hasDeliveryNos: undefined })
  // Coming back on the other side restores the numbers as well: they belong to the receipt, not to
  // a side.
  takeLines(receipt, 'refused', [second])
  expect(receipt).toMatchObject({ orderNumbers: 'A1', deliveryNos: 'D2', hasDeliveryNos: '1' })
})
