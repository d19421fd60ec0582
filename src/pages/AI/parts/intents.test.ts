/*
 * Checks which intents a reply proposes, when its data can fill in a form, and what stops the user
 * from starting one. The obstacle tests work on the shared store, whose menu, button permissions
 * and project decide the answer, so each sets what it needs first.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { store } from '@/store'
import { formFor, obstacle, suggestionsIn, type Intent } from './intents'

// Vitest hoists this above the imports, so the store module already gets the mock when it loads.
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))

// Names are split without trimming, so " goOut" is unknown. The full-width comma separates only
// where there is no plain one. Inherited names such as toString must not count as intents.
test.each([
  ['leave,loanBill,goOut', ['好的~我已帮你找到[请假单]', '[外出单]', 'APP无借支功能，可用PC端发起借支']],
  ['leave, goOut', ['好的~我已帮你找到[请假单]']],
  ['meetSummary', ['APP无会议纪要功能，可用PC端发起会议纪要']],
  ['goOut，leave', ['好的~我已帮你找到[外出单]', '[请假单]']],
  ['toString', []],
  ['你好', []],
])('what is proposed for %j', (reply, messages) => expect(suggestionsIn(reply).map(({ message }) => message)).toEqual(messages))

test.each([
  [{ type: 'materialUsedApply', data: { quantity: 0 } }, true],
  [{ type: 'materialUsedApply', data: { quantity: null, material_name: '' } }, false],
  [{ type: 'materialUsedApply' }, false],
  [{ type: 'other', data: { quantity: 1 } }, false],
  ['text', false],
  [undefined, false],
])('whether %j fills in a form', (reply, fills) => expect(Boolean(formFor('materialUsedApply', reply))).toBe(fills))

const leave: Intent = { name: '请假', route: '/pages/attend/attend-index', perm: 'attendMgt:attend:leave' }
// Built anew for each test, as the last one replaces the user. The entry's path carries a query,
// which is cut off before it is compared with the route.
beforeEach(() => {
  const page = { menuName: '', menuType: 'C', path: '/pages/attend/attend-index?openType=3', perms: 'app:attend:leave' }
  store.user = { appMenuList: [{ menuName: '', menuType: 'M', path: '/pages/car/index', children: [page] }] }
})

// The menu is checked before the button permission. With menuPerm set, the entry's perms decide
// and a matching path no longer helps.
test.each<[string, Intent, string[], string | undefined]>([
  ['allowed', leave, ['attendMgt:attend:leave'], undefined],
  ['the right to everything is none here', leave, ['*:*:*'], '暂无请假新增权限，请联系管理员添加权限！'],
  ['a group is no page', { name: '用车', route: '/pages/car/index' }, [], '暂无 用车菜单权限，无法发起！'],
  ['an entry is asked for', { ...leave, menuPerm: 'app:other' }, ['attendMgt:attend:leave'], '暂无 请假菜单权限，无法发起！'],
])('%s', (_, intent, perms, reason) => {
  store.btnPermissions = perms
  expect(obstacle(intent)).toBe(reason)
})

test('what is for an own site is refused with a second-tier project in the header', () => {
  const picking: Intent = { name: '领料', route: '/pages/purchase/picking/index' }
  const entry = { menuName: '', menuType: 'C', path: picking.route }
  Object.assign(store, { user: { appMenuList: [{ menuName: '', perms: 'app:purchase', children: [entry] }] }, engineerInfo: { engineeringId: '1' } })
  // Only engineerType differs between the two calls, so it alone turns the same menu entry from
  // allowed to refused.
  const told = ['0', '1'].map((mode) => {
    store.engineerType = mode
    return obstacle(picking)
  })
  expect(told).toEqual([undefined, '请切换经营方式!'])
})
