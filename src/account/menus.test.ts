/*
 * These tests feed small hand-made menu trees to readMenus and compare the menus, button
 * permissions and report permissions that come out. The builders below fill in a usable node, so
 * each test writes down just the fields it is about.
 */
import { expect, test } from 'vitest'
import type { MenuNode } from '@/store'
import { readMenus } from './menus'

/**
 * The name doubles as perms, so the expected permission lists read as menu names. `more` is spread
 * last and can override each default.
 */
const menu = (menuName: string, more: Partial<MenuNode> = {}): MenuNode => ({ menuName, perms: menuName, status: '0', visible: '0', orderNum: 1, ...more })
const button = (perms: string, more: Partial<MenuNode> = {}) => menu(perms, { menuType: 'F', ...more })
const read = (...children: MenuNode[]) => readMenus([menu('pc', { path: '/pc' }), menu('app', { path: '/appSupplier', children })])

test('a list that begins with a button stands for permissions, any other for menus', () => {
  const { appMenuList, btnPermissions } = read(
    menu('group', {
      status: '1',
      children: [
        menu('cars', { path: '/pages/car/index', query: '?a=1', children: [button('cars:add'), menu('cars:more')] }),
        menu('mixed', { children: [menu('page'), button('late')] }),
        menu('hidden', { visible: '1' }),
        menu('off', { status: '1', children: [button('off:add')] }),
      ],
    }),
  )
  // 'cars:more' is no button, but its list begins with one. 'off:add' is missing because its
  // parent is filtered out before its children are read.
  expect(btnPermissions).toEqual(['cars:add', 'cars:more'])
  const [group] = appMenuList
  expect(group!.children!.map(({ menuName }) => menuName)).toEqual(['cars', 'mixed'])
  expect(group!.children![0]).toMatchObject({ path: '/pages/car/index?a=1', sortNum: 1, nodeType: 'menu', children: [] })
  expect(group!.children![1]!.children!.map(({ menuName }) => menuName)).toEqual(['page', 'late'])
})

test('reports are permissions too, children before their parent', () => {
  const reports = menu('all', { path: '/statisticAnalysis/index', children: [menu('cost', { children: [menu('cost:year')] }), menu('sales')] })
  // 'all' itself is left out, since the walk starts with its children.
  expect(readMenus([reports]).reportPerm).toEqual(['cost:year', 'cost', 'sales'])
})

test('an account without menus of the app has no permissions', () => {
  expect(readMenus()).toEqual({ appMenuList: [], btnPermissions: [], reportPerm: [] })
})
