import type { PlannedMaterial } from './plan'

type Figure = number | string | null

/** A material that an amendment changes, with what it was before. */
export interface Change extends PlannedMaterial {
  beforePlanCount: Figure
  beforePrice: Figure
  beforeTotalPrice: Figure
  beforeBrand: string
}

/** What a change does to the cost. */
export function effectOf(change: Change): 'dearer' | 'cheaper' | 'other' | undefined {
  const [before, after] = [change.beforeTotalPrice, change.totalPrice].map((total) => Number(total ?? NaN))
  if (before! < after!) return 'dearer'
  if (before! > after!) return 'cheaper'
  const { planCount, price, brand, beforePlanCount, beforePrice, beforeBrand } = change
  const isChanged = Number(price) !== Number(beforePrice) || Number(planCount) !== Number(beforePlanCount) || brand !== beforeBrand
  return before === after && isChanged ? 'other' : undefined
}
