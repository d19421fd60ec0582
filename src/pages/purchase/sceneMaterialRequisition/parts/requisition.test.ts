/*
 * Exercises the rules of a requisition line: whether its split adds up, what settling a changed
 * share corrects, which date is the latest, and how picked materials take a line's place. settle
 * and placeMaterials change their argument in place, so the cases inspect the line or record they
 * passed in, and the toast that was shown.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Material } from '@/components/MaterialLibrary/materials'
import { ui } from '@/platform/ui'
import { lastDate, placeMaterials, settle, splitsEvenly, type Line, type Requisition } from './requisition'

vi.mock('@/settings', () => ({}))
vi.mock('@/store', () => ({ store: {} }))
// Only amountsOf is replaced; the rest of the module stays real.
vi.mock('@/form/materials/demand', async (load) => ({ ...(await load<object>()), amountsOf: async () => ({ stockNum: 5 }) }))
// A case that expects no toast would otherwise see one left by an earlier case.
beforeEach(() => void (ui.toast = undefined))

/**
 * more is spread last, so { stockNum: undefined } really takes away the 8.
 */
const share = (purchase: number | null, pick: number | null, more: Line = {}): Line => ({
  applyQuantity: 10,
  stockNum: 8,
  materialSiteHandlePurchaseQuantity: purchase,
  materialSiteHandlePickQuantity: pick,
  ...more,
})

// 3 + 6.9999 misses 10 by 0.0001 and fails, as there is no tolerance. Null counts as nothing.
test.each([
  [3, 7, true],
  [3, 6.9999, false],
  [10, null, true],
])('%j bought and %j from the store make 10: %j', (purchase, pick, is) => expect(splitsEvenly(share(purchase, pick))).toBe(is))

test.each([
  ['the store gives no more than it has', share(0, 12), { materialSiteHandlePickQuantity: 8 }],
  ['an unknown stock gives nothing', share(0, 12, { stockNum: undefined }), { materialSiteHandlePickQuantity: 0 }],
  ['who has nothing to buy is let go', share(0, 1, { transactor: '尤购明', pickerName: '云材广' }), { transactor: '', pickerName: '云材广' }],
  ['who still leases stays', share(0, 0, { materialSiteHandleRentQuantity: 2, transactor: '尤购明' }), { transactor: '尤购明' }],
])('%s', (_, line, settled) => {
  settle(line)
  expect(line).toMatchObject(settled)
})

test('the latest date counts', () => expect(lastDate([{ planProcurementDate: '2024-05-06' }, {}, { planProcurementDate: '2024-04-30' }])).toBe('2024-05-06'))

const material = (materialsEquipmentLibraryId: string) => ({ materialsEquipmentLibraryId, name: materialsEquipmentLibraryId }) as Material
// Index '1' is b. With x and y picked, x replaces b and y follows it; with a and x, the known a
// drops out first. If nothing new is left, the list stays as it was.
test.each([
  ['1', ['x', 'y'], ['a', 'x', 'y', 'c'], undefined],
  ['1', ['a', 'x'], ['a', 'x', 'c'], '已帮您去除重复的工料机'],
  ['1', ['b', 'c'], ['a', 'b', 'c'], '您所选的工料机都已存在，请重新选择'],
])('for line %s, %j are picked', async (index, picked, names, told) => {
  const record = { purchasePlanCategoryInfoList: [material('a'), { ...material('b'), applyQuantity: 4 }, material('c')] as Line[] } as Requisition
  await placeMaterials(record, picked.map(material), index)
  expect(record.purchasePlanCategoryInfoList.map(({ name }) => name)).toEqual(names)
  expect(record.purchasePlanCategoryInfoList[1]).toMatchObject({ applyQuantity: 4 })
  expect(ui.toast?.text).toBe(told)
})
