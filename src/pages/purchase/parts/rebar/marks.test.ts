/*
 * Checks at scale 0.5 which mark a tap removes and how large a new one becomes.
 */
import { expect, test } from 'vitest'
import { ringOf, tapMarks, type RebarMark } from './marks'

const mark = (left: number, top: number, size = 40): RebarMark => ({ location: { left, top, width: size, height: size + 2 } })
/**
 * On the screen the first two rings have centres 15 apart and radius 9, so they overlap.
 */
const near = [mark(0, 0), mark(30, 0), mark(200, 200)]

test.each([
  ['removes the first of two that overlap', near, { x: 17, y: 10 }, [near[1], near[2]]],
  ['hits a mark at its very edge', near, { x: 110 + 9, y: 110.5 }, [near[0], near[1]]],
  ['removes a mark too small for a ring', [mark(10, 10, 1)], { x: 5.3, y: 5.8 }, []],
])('a tap %s', (_, marks, tap, left) => expect(tapMarks(marks, tap, 0.5)).toEqual(left))

// Radii 9 and 19 average 14, which gives 2 × 14 / 0.5 = 56; without marks the radius 5 gives 20.
test.each([
  ['of the size that the others have', [mark(0, 0), mark(100, 0, 80)], 56],
  ['of a size of its own when it is the first', [], 20],
])('a tap beside all marks sets one %s', (_, marks, size) => {
  const added = tapMarks(marks, { x: 150, y: 150 }, 0.5).at(-1)!
  expect(added).toEqual({ type: 'custom', location: { left: 300 - size / 2, top: 300 - size / 2, width: size, height: size } })
  expect(ringOf(added, 0.5)).toEqual({ x: 150, y: 150, radius: size / 4 - 1 })
})
