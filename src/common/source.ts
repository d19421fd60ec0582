/** Header that tells where a call comes from: the app of a supplier's unit, or of the group's own. */
export const sourceOf = (unitBelongType: string | undefined) => ({ Source: unitBelongType === '2' ? '4' : '1' })
