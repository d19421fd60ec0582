import { expect, test, vi } from 'vitest'
import { keep, store, type MenuNode } from '@/store'
import { switchTo } from './switchUnit'

const answer = vi.hoisted(() => vi.fn())
vi.mock('@/common/request', () => ({ get: answer, post: answer }))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined, writeStorage: () => {} }))

const menus = (...perms: string[]) => [{ path: '/statisticAnalysis/index', children: perms.map((each) => ({ perms: each }) as MenuNode) }]

test.each([
  ['another unit', 'without reports', ['cost'], '2', []],
  ['another unit', 'with its own', ['sales'], '2', ['sales']],
  ['the same unit', 'without reports', ['cost'], '1', []],
  ['the same unit', 'with its own', ['cost', 'sales'], '1', ['sales']],
])('in %s, a product %s leaves the reports %j', async (_unit, _product, expected, unitId, named) => {
  keep('user', { userId: 'a', unitId: '1' })
  keep('reportPerm', ['cost'])
  answer.mockResolvedValue({ data: unitId === '1' ? menus(...named) : { userId: 'a', unitId, menuList: menus(...named) } })
  await switchTo({ unitId, productId: 'p', productName: '' })
  expect(store.reportPerm).toEqual(expected)
})
