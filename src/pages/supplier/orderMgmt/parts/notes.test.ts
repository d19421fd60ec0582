/*
 * Checks the text of a note's codes, the first problem that keeps it from being sent, how a new
 * pick merges with the old lines, and which fields are left out of the request body.
 */
import { expect, test } from 'vitest'
import { bodyOf, codesOf, missingIn, withPicked } from './notes'

const line = (id: string, thisDeliveryNumber?: number) => ({ purchasePlanCategoryInfoId: id, name: id, thisDeliveryNumber })

// Compared as exact text, so even reordering the JSON keys fails here.
test('the codes are those that the scanners in use read', () => {
  expect(codesOf('88001')).toEqual({ qr: '{"url":"/pages/supplier/orderMgmt/deliveryMgmt/materialScan","params":{"id":"88001"}}', bar: 'deId=88001' })
})

// One line with 0 is enough to fail the note, while 0.01 passes.
test.each([
  [undefined, '请至少添加一条发货明细'],
  [[], '请至少添加一条发货明细'],
  [[line('a', 1), line('b', 0)], '请填写本次发货数量'],
  [[line('a', 0.01)], undefined],
])('%j lacks %s', (deliveryManageDetailList, problem) => {
  expect(missingIn({ deliveryManageId: '', deliveryManageDetailList })).toBe(problem)
})

// Order follows the new pick.
test('a line that is picked again keeps its quantity, one that is not goes', () => {
  expect(withPicked([line('a', 5), line('b', 6)], [line('c'), line('a')])).toEqual([line('c'), line('a', 5)])
})

test('who wrote the order stays with the server', () => {
  expect(
    bodyOf({ deliveryManageId: '1', deliveryManageDetailList: [{ ...line('a', 1), createBy: 'x', createById: '1', createTime: 'now', disabled: false }] }),
  ).toEqual({
    deliveryManageId: '1',
    deliveryManageDetailList: [line('a', 1)],
  })
})
