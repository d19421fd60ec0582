/*
 * Checks which lines remain once picked materials replace the one that asked, with a mocked
 * request that fails for `lost`.
 */
import { expect, test, vi } from 'vitest'
import { post } from '@/common/request'
import { ui } from '@/platform/ui'
import { takeMaterials, type DemandLine } from './demand'

vi.mock('@/store', () => ({ store: {} }))
vi.mock('@/common/request', () => ({ post: vi.fn() }))

/**
 * The name doubles as the library id by which the mock knows `lost`.
 */
const material = (name: string) => ({ name, materialsEquipmentLibraryId: name })

test.each([
  ['0', ['x', 'y'], ['b', 'x', 'y']],
  ['1', ['x'], ['a', 'x']],
  ['1', ['lost', 'x'], ['a', 'x']],
  // What was filled in there isn't lost with the request.
  ['0', ['lost'], ['a', 'b']],
])('for line %s, %j are picked', async (index, picked, names) => {
  vi.mocked(post).mockImplementation(async (_, body) => {
    if (Reflect.get(body!, 'materialsEquipmentLibraryId') === 'lost') throw new Error('请求失败')
    return { code: 0, data: { projectApprovalTotal: 500 } } as never
  })
  const record = { purchasePlanCategoryInfoList: [{ name: 'a' }, { name: 'b' }] as DemandLine[] }
  // The cases share `ui`: a dialog left by an earlier one would spoil the check that none names a
  // material when nothing was lost.
  ui.dialog?.answer(false)
  await takeMaterials(record, picked.map(material), index)
  expect(record.purchasePlanCategoryInfoList.map(({ name }) => name)).toEqual(names)
  expect(ui.dialog?.content).toBe(picked.find((name) => name === 'lost'))
})
