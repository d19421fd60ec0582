/*
 * Compares versions part by part as numbers. A missing part counts as 0, so 3.0.0 isn't newer than
 * 3, and a part like "a" makes the answer false.
 */
import { expect, test } from 'vitest'
import { isNewer } from './version'

test.each([
  ['3.0.082', '3.0.081', true],
  ['3.0.081', '3.0.081', false],
  ['3.0.080', '3.0.081', false],
  // Read as one number, 310 would be older than 30081.
  ['3.1.0', '3.0.081', true],
  ['3.0.081', '3.1.0', false],
  ['3.0.100', '3.0.99', true],
  ['4', '3.9.9', true],
  ['3.0', '3.0.1', false],
  ['3.0.0', '3', false],
  ['1.0.0', '', true],
  ['', '', false],
  [undefined, '1.0.0', false],
  ['2.0.a', '1.0.0', false],
])('%s after %s: %s', (published, installed, expected) => {
  expect(isNewer(published, installed)).toBe(expected)
})
