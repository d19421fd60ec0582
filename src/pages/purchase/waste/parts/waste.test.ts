/*
 * Checks that total rounds each line before adding up, and that a null weight or an empty list
 * gives 0.
 */
import { expect, test } from 'vitest'
import { newDetail, total, type Waste } from './waste'

// 1.234 × 56.78 = 70.06652 becomes 70.07, and with 12.5 makes 82.57.
test.each([
  [
    [
      [1.234, 56.78],
      [10, 1.25],
    ],
    [70.07, 12.5],
    82.57,
  ],
  [[[null, 12]], [0], 0],
  [[], [], 0],
])('scrap of %j brings %j, in all %d', (lines, amounts, sum) => {
  const waste = { wasteDetailList: lines.map(([wasteNum, wastePrice]) => ({ ...newDetail(), wasteNum, wastePrice })) } as Waste
  total(waste)
  expect(waste.wasteDetailList.map(({ amount }) => amount)).toEqual(amounts)
  expect(waste.totalAmount).toBe(sum)
})
