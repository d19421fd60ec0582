/*
 * Checks how a change of a material is judged: by its total first, and by its other fields only if
 * the totals are equal.
 */
import { expect, test } from 'vitest'
import { effectOf, type Change } from './change'

/**
 * The old total is text and the new one a number: "1000.00" and 1000 have to count as equal. A
 * total of `null` equals nothing, so even another brand has no effect then.
 */
const before = { beforePlanCount: 10, beforePrice: 100, beforeTotalPrice: '1000.00', beforeBrand: '沙钢' }
const after = { planCount: 10, price: 100, totalPrice: 1000, brand: '沙钢' }

test.each<[Partial<Change>, string | undefined]>([
  [{ totalPrice: 1200 }, 'dearer'],
  [{ totalPrice: 800 }, 'cheaper'],
  [{ brand: '永钢' }, 'other'],
  [{ planCount: 20, price: 50 }, 'other'],
  [{}, undefined],
  [{ totalPrice: null, brand: '永钢' }, undefined],
])('%o makes it %s', (change, effect) => {
  expect(effectOf({ ...before, ...after, ...change } as Change)).toBe(effect)
})
