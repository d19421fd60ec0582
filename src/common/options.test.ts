/*
 * Checks which menu entries open with which type of project, and which types a whole menu has
 * entries for. The menu nodes are built from their tags alone, since the functions tested look at
 * nothing but `perms` and `children`.
 */
import { expect, test } from 'vitest'
import type { MenuNode } from '@/store'
import { menuObstacle, menuTypes } from './options'

const entry = (perms: string): MenuNode => ({ menuName: perms, perms })
const group = (perms: string, ...children: string[]): MenuNode => ({ ...entry(perms), children: children.map(entry) })

const noProject = '请选择工程!'
const otherMode = '请切换经营方式!'

test.each([
  ['app:purchase', 'app:purchase:anything', noProject, undefined, otherMode],
  ['app:manageMgmt', 'app:followRecord', noProject, undefined, otherMode],
  ['app:companyInspection', 'app:companyInspection:monthlyRectification', noProject, undefined, otherMode],
  ['app:secondary', 'app:secondary:invoicing', noProject, otherMode, undefined],
  ['app:secondary', 'app:secondary:customers', undefined, undefined, undefined],
  ['app:humanMgmt', 'app:humanMgmt:leave', undefined, undefined, undefined],
])('%s > %s', (groupTag, tag, ...expected) => {
  // The three calls match the last three columns: no project, a project of type "0", one of type
  // "1". An entry that neither map lists, such as app:secondary:customers, opens in all three.
  const told = (engineeringId?: string, type = '0') => menuObstacle(group(groupTag), entry(tag), { engineeringId }, type)
  expect([told(), told('e1', '0'), told('e1', '1')]).toEqual(expected)
})

// A group marked "all" counts only through its entries: app:cost without children adds no "0".
test.each([
  ['both', [group('app:cost', 'x'), group('app:secondary', 'app:secondary:invoicing')], ['0', '1']],
  ['second-tier only', [group('app:cost'), group('app:secondary', 'app:secondary:invoicing')], ['1']],
  ['neither', [group('app:secondary', 'other')], []],
])('business modes of a menu: %s', (_, tree, expected) => expect(menuTypes(tree)).toEqual(expected))
