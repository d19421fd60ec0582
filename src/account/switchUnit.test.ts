/*
 * Switches between units and products with real session and menu code, while requests and storage
 * are replaced. What is checked is state that outlives a switch: the reports of each unit and the
 * project chosen before. The store carries over from one switch to the next, so the order of the
 * calls within a test matters.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { formerProject } from '@/common/currentProject'
import { keep, store, type MenuNode } from '@/store'
import { switchTo } from './switchUnit'

const answer = vi.hoisted(() => vi.fn())
vi.mock('@/common/request', () => ({ get: answer, post: answer }))
const storage = vi.hoisted(() => new Map<string, unknown>())
vi.mock('@/platform/storage', () => ({
  readStorage: (key: string) => storage.get(key),
  writeStorage: (key: string, value: unknown) => storage.set(key, value),
}))

const menus = (...perms: string[]) => [{ path: '/statisticAnalysis/index', children: perms.map((each) => ({ perms: each }) as MenuNode) }]

/**
 * Within the unit the server answers with a bare menu list, otherwise with a whole user. The
 * present unit is compared at the time of this call, so it has to come before switchTo.
 */
const answers = (unitId: string, ...named: string[]) =>
  answer.mockResolvedValue({ data: unitId === store.user.unitId ? menus(...named) : { userId: 'a', unitId, menuList: menus(...named) } })

beforeEach(() => {
  keep('user', { userId: 'a', unitId: '1' })
  keep('reportPerm', ['cost'])
})

// The same unit adds to the known 'cost'; unit '2' has no earlier reports to add to.
test.each([
  ['another unit', 'without reports', [], '2', []],
  ['another unit', 'with its own', ['sales'], '2', ['sales']],
  ['the same unit', 'without reports', ['cost'], '1', []],
  ['the same unit', 'with its own', ['cost', 'sales'], '1', ['sales']],
])('in %s, a product %s leaves the reports %j', async (_unit, _product, expected, unitId, named) => {
  answers(unitId, ...named)
  await switchTo({ unitId, productId: 'p', productName: '' })
  expect(store.reportPerm).toEqual(expected)
})

test('back from a unit with reports of its own, a product that names none leaves those of its unit', async () => {
  answers('2', 'sales')
  await switchTo({ unitId: '2', productId: 'p', productName: '' })
  // Leaving unit '1' filed ['cost'] under its id, and the way back joins that with the empty list
  // named here.
  answers('1')
  await switchTo({ unitId: '1', productId: 'q', productName: '' })
  expect(store.reportPerm).toEqual(['cost'])
})

test('who has only looked into another unit or product is offered his own project again, in each business mode', async () => {
  const look = async (unitId: string, ...offered: string[]) => {
    answers(unitId)
    await switchTo({ unitId, productId: 'p', productName: '' })
    return [store.engineerInfo.engineeringId, formerProject(offered.map((engineeringId) => ({ engineeringId })))?.engineeringId]
  }
  keep('engineerInfo', { engineeringId: '7' })
  expect(await look('2', '6', '7')).toEqual([undefined, undefined])
  keep('engineerInfo', { engineeringId: '8' })
  expect(await look('1', '6', '7')).toEqual([undefined, '7'])
  keep('engineerInfo', { engineeringId: '9' })
  // Of two earlier projects on offer the later one wins; the next line shows that '7' is still
  // found when '9' is not offered.
  expect(await look('1', '7', '9')).toEqual([undefined, '9'])
  expect(await look('1', '6', '7')).toEqual([undefined, '7'])
})
