import { cal } from '@/common/cal'
import { numAdd, numMulti } from '@/common/numbers'
import type { BarCount } from '@/store'

/** Theoretical weight of reinforcing bars in t. */
export const weightOf = ({ diameter, length, treeNumber }: BarCount) =>
  cal.getFloat(cal.accDiv(numMulti(0.006165, diameter, diameter, length, treeNumber), 1000), 3)

export const weigh = (bars: BarCount) => void (bars.receivedQuantity = weightOf(bars))

export const weightOfAll = (bars: readonly BarCount[]) => cal.getFloat(numAdd(...bars.map(({ receivedQuantity }) => receivedQuantity)), 3)

/** The diameter that a specification such as "HRB400 Φ25" names; nothing for a range. */
export function diameterOf(specification: string | null | undefined) {
  if (!specification || /[～~\-至到]/.test(specification)) return undefined
  // Both a Greek and a Cyrillic letter pass for the sign, and nobody sees which it is.
  const diameter = /[\u03a6\u0424](\d+(?:\.\d+)?)/iu.exec(specification)?.[1]
  return diameter === undefined ? undefined : Number(diameter)
}

/** A material as lines of text show it. */
export const materialText = (material: { materialSpecification?: string; materialModel?: string; materialUnit?: string }) =>
  [material.materialSpecification, material.materialModel, material.materialUnit].map((part) => part || '/').join('，')
