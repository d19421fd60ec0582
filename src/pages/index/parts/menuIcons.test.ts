/*
 * Takes the menus of two sample users and checks that menuIcon has a picture for each entry, and
 * that no two entries of a group share one. The group app:work is left out.
 */
import { expect, test } from 'vitest'
import { menusOf } from '../../../../sample-server/data/menus'
import { menuIcon } from './menuIcons'

const groups = ['manager', 'supplier']
  .flatMap((userName) => menusOf(userName, 'project', userName === 'supplier' ? '2' : '1'))
  .flatMap(({ path, children }) => (path?.startsWith('/app') ? children! : []))

test.each(groups.filter(({ perms }) => perms !== 'app:work').map((group) => [group.menuName, group.children!] as const))(
  '%s: a picture for each entry',
  (_, entries) => {
    const icons = entries.map(menuIcon)
    expect(icons).not.toContain(undefined)
    expect(new Set(icons).size).toBe(icons.length)
  },
)
