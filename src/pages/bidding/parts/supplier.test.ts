/*
 * Checks the plain rules for suppliers without a page or a server: how stored types are ticked and
 * named, which score passes, what counts as a draft, and which stage and page follow from the
 * status fields. The tables pair stored values with expected results, and the last one runs the
 * same supplier through stageOf and pageOf, so that card and target stay in step.
 */
import { expect, test, vi } from 'vitest'
import { chosenTypes, isDraft, isSubcontractor, passMark, resultOf, typesToTick } from './supplier'
import { pageOf, stageOf } from './stage'

// Vitest lifts this above the imports, so the empty module is in place before the tested ones
// load.
vi.mock('@/common/records', () => ({}))

const below = [
  { serialNumber: '0301', dictName: '木工' },
  { serialNumber: '0302', dictName: '钢筋工' },
]
const types = [
  { serialNumber: '03', dictName: '劳务分包', children: below },
  { serialNumber: '05', dictName: '咨询' },
]

// With "03" stored, both types below it are ticked but the category itself is not; "05" has
// nothing below it and is ticked itself.
test.each([
  { stored: '0302,05', ticked: ['0302', '05'] },
  { stored: '03', ticked: ['0301', '0302'] },
  { stored: undefined, ticked: [] },
])('types stored as $stored come back ticked', ({ stored, ticked }) => {
  const all = typesToTick(types, stored).flatMap(({ children = [], ...type }) => [type, ...children])
  expect(all.filter(({ checked }) => checked).map(({ serialNumber }) => serialNumber)).toEqual(ticked)
})

test('a type is named with the one above it', () => {
  const parents = [{ serialNumber: '03', dictName: '劳务分包' }]
  // Only the type's own code is stored, while the name carries the path: "0301" goes with 劳务分包/木工.
  const chosen = chosenTypes([
    { ...below[0]!, parents },
    { ...types[1]!, parents: [] },
  ])
  expect(chosen).toEqual({ supplierTypeCode: '0301,05', supplierType: '劳务分包/木工,咨询' })
  expect(isSubcontractor(chosen)).toBe(true)
  // Names are compared whole between commas and slashes, so 劳务分包管理 doesn't count as 劳务分包.
  expect(isSubcontractor({ supplierType: '咨询/劳务分包管理' })).toBe(false)
  expect(isSubcontractor({ supplierType: null })).toBe(false)
})

// A remark that is no number falls back to 60. An empty score counts as 0, and 优 becomes NaN,
// which reaches no mark.
test.each([
  { remark: '70', mark: 70, passes: ['70', '100'], fails: ['69', '', '优'] },
  { remark: '及格', mark: 60, passes: ['60'], fails: ['59'] },
  { remark: undefined, mark: 60, passes: ['60'], fails: ['59'] },
])('a remark $remark makes the mark $mark', ({ remark, mark, passes, fails }) => {
  expect(passMark([{ serialNumber: '01', dictName: '合格', remark }])).toBe(mark)
  for (const score of passes) expect(resultOf(score, mark)).toBe('1')
  for (const score of fails) expect(resultOf(score, mark)).toBe('0')
})

test.each([
  ['0', true],
  ['1', false],
  // Admitted by an old server: a draft could be deleted.
  [undefined, false],
])('a stored supplier with the status %s is a draft: %s', (status, expected) => expect(isDraft({ status })).toBe(expected))

const sent = { supplierId: 's', status: '1', flowStatus: 'start' }
/**
 * With an inspection id, only an inspection that isn't over draws the tap away from the supplier's
 * own form.
 */
const visited = { ...sent, supplierInspectionId: 'i', inspectionStatus: '1' }
const inspection = { route: '/pages/bidding/explore', query: { id: 'i', type: 'handle' } }
const own = (type: string) => ({ route: '/pages/bidding/add', query: { id: 's', type } })
test.each([
  { says: '待提交', supplier: { supplierId: 's', status: '0' }, opens: own('handle') },
  { says: '待考察', supplier: sent, opens: own('detail') },
  { says: '待考察', supplier: { ...visited, supplierInspectionFlowStatus: 'start' }, opens: inspection },
  { says: '待会签', supplier: { ...visited, supplierInspectionFlowStatus: 'countersign' }, opens: inspection },
  { says: '待审批', supplier: { ...visited, supplierInspectionFlowStatus: 'audit' }, opens: inspection },
  { says: '待登记', supplier: { ...visited, supplierInspectionFlowStatus: 'over' }, opens: own('handle') },
  { says: '待入库', supplier: { ...visited, flowStatus: 'supplierStorage', supplierInspectionFlowStatus: 'over', inspectResult: '1' }, opens: own('handle') },
  { says: '已拒绝', supplier: { ...visited, flowStatus: 'over', supplierInspectionFlowStatus: 'over', endStatus: '3' }, opens: own('handle') },
  { says: undefined, supplier: { ...visited, flowStatus: 'audit', supplierInspectionFlowStatus: 'over', endStatus: '0' }, opens: own('handle') },
])('a supplier that is $says opens $opens.route', ({ says, supplier, opens }) => {
  expect(stageOf(supplier)?.text).toBe(says)
  expect(pageOf(supplier)).toEqual(opens)
})
