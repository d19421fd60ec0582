/*
 * Checks the two walks through the category tree: `onlyWay` goes down while there is no choice,
 * `follow` finds an earlier path again in a new tree.
 */
import { expect, test } from 'vitest'
import type { Category } from './materials'
import { follow, onlyWay } from './categories'

/**
 * Id and name are the same here, so the names tell what `follow` matched by id.
 */
const of = (name: string, ...childrenType: Category[]) => ({ materialTypeId: name, name, childrenType }) as unknown as Category
const names = (path: readonly Category[]) => path.map(({ name }) => name)

test.each([
  ['one leaf', [of('钢材', of('钢筋', of('带肋')))], 3, ['钢材', '钢筋', '带肋']],
  ['a fork further down', [of('钢材', of('钢筋', of('带肋'), of('光圆')))], 3, ['钢材', '钢筋']],
  ['a fork at once', [of('钢材'), of('砌体')], 3, []],
  ['more levels than there are materials for', [of('钢材', of('钢筋', of('带肋')))], 2, ['钢材', '钢筋']],
])('the only way through %s', (_, tree, steps, way) => {
  expect(names(onlyWay(tree, steps))).toEqual(way)
})

// In the last row 钢筋 still exists, but under another parent: the walk ends at the first category
// that is missing.
test.each([
  ['as it was', [of('钢材', of('钢筋'))], ['钢材', '钢筋']],
  ['without the last one', [of('钢材', of('型钢'))], ['钢材']],
  ['without the first one', [of('砌体', of('钢筋'))], []],
])('a path through a new tree, %s', (_, tree, left) => {
  expect(names(follow(tree, [of('钢材'), of('钢筋')]))).toEqual(left)
})
