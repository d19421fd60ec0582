/*
 * Checks the tree that `regionTree` cuts at a level: 34 roots, a longest path of just that level,
 * and no empty `children`.
 */
import { expect, test } from 'vitest'
import { regionTree, type Region } from './regions'

const depths = (regions: readonly Region[]): number[] => regions.flatMap(({ children }) => (children ? depths(children).map((depth) => depth + 1) : 1))

test.each([1, 2, 3])('every choice down to level %i comes to an end', async (level) => {
  const tree = await regionTree(level)
  expect(tree).toHaveLength(34)
  expect(Math.max(...depths(tree))).toBe(level)
  expect(JSON.stringify(tree)).not.toContain('"children":[]')
})
