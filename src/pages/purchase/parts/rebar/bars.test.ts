/*
 * Pins down the weight formula and the reading of diameters with fixed examples.
 */
import { expect, test } from 'vitest'
import { diameterOf, weightOf } from './bars'

// 0.006165 × 25² × 12 × 100 / 1000 = 4.62375, rounded to 4.624.
test.each([
  [16, 9, 35, 0.497],
  [25, 12, 100, 4.624],
  ['12', '9', 1, 0.008],
  [25, undefined, 100, 0],
])('bars of %s mm and %s m, %s of them, weigh %s t', (diameter, length, treeNumber, weight) => expect(weightOf({ diameter, length, treeNumber })).toBe(weight))

test.each([
  ['HRB400 \u03a625', 25],
  ['\u042416mm', 16],
  ['\u03c68.5', 8.5],
  ['\u03a612~\u03a625', undefined],
  ['HRB400', undefined],
  ['', undefined],
])('"%s" names the diameter %s', (specification, diameter) => expect(diameterOf(specification)).toBe(diameter))
