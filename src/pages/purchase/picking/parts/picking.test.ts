/*
 * Checks the rules for picking without a page: which row a line may take, what keeps an
 * application from being stored, and how the library's answers reach the lines. The functions
 * change the given lines in place, so tests look at the lines as well as at the result.
 */
import { expect, test, vi } from 'vitest'
import { get } from '@/common/request'
import type { StockApplication, StockLine } from '@/form/materials/stock'
import { checkPicking, fillLine, readReturns } from './picking'

vi.mock('@/settings', () => ({}))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))
// Only get is replaced; the rest of the module, with the inPassing that readReturns relies on,
// stays real.
vi.mock('@/common/request', async (original) => ({ ...(await original<object>()), get: vi.fn() }))

const row = (id: string, inventoryQuantity: number): StockLine => ({ materialsEquipmentLibraryId: id, engineeringId: 'p', name: id, inventoryQuantity })

test.each([
  ['another material', row('c', 5), undefined, { name: 'c', applyPickingQuantity: 3 }],
  ['one with less in store', row('c', 2), undefined, { name: 'c', applyPickingQuantity: undefined }],
  ['its own', row('b', 9), undefined, { name: 'b', inventoryQuantity: 9 }],
  ['that of another line', row('a', 9), '选择重复，请重新选择！', { name: 'b', inventoryQuantity: 10 }],
])('a line takes %s', (_, chosen, problem, line) => {
  const lines = [row('a', 10), { ...row('b', 10), applyPickingQuantity: 3 }]
  expect(fillLine(lines, 1, chosen)).toBe(problem)
  // A dropped quantity leaves no key behind, and toMatchObject wants one even for undefined; the
  // spread supplies it.
  expect({ applyPickingQuantity: undefined, ...lines[1] }).toMatchObject(line)
})

const project = { engineeringId: 'p', engineeringName: '云湖花园', engineeringCode: 'GC-1' }
// In the last case both lines are the same material: 6 + 5 = 11 exceeds the 10 in store, though
// neither does alone.
test.each([
  ['without a project', {}, [row('a', 1)], '请选择工程'],
  ['with an empty last line', project, [row('a', 1), {}], undefined],
  ['for what is not in store', project, [row('a', 0), row('b', 1)], 'a库存数量小于等于0，不能领料'],
  [
    'that takes more for two buildings than there is',
    project,
    [6, 5].map((given) => ({ ...row('a', 10), pickingQuantity: given })),
    'a领料数量合计不能大于总库存数量',
  ],
])('an application %s', (_, fields, inventoryPickingList, problem) =>
  expect(checkPicking({ ...fields, inventoryPickingList } as StockApplication)).toBe(problem),
)

test('a line keeps its word where the library refuses or doesn’t know the material', async () => {
  vi.mocked(get)
    .mockRejectedValueOnce(new Error())
    .mockResolvedValueOnce({ code: 0, data: null })
    .mockResolvedValueOnce({ code: 0, data: { isReturn: '0' } })
  const inventoryPickingList = ['a', 'b', 'c'].map((id): StockLine => ({ ...row(id, 1), isReturn: '1' }))
  await readReturns({ inventoryPickingList } as StockApplication)
  expect(inventoryPickingList.map(({ isReturn }) => isReturn)).toEqual(['1', '1', '0'])
})
