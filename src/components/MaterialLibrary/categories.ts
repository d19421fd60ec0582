import { childrenOf, type Category } from './materials'

/** The level that has materials. */
export const deepest = 3

export const labelOf = ({ typeCode, name }: Category) => `${typeCode ?? ''}${name}`

/** The categories of a path as far as the tree still has them. */
export function follow(tree: readonly Category[], [first, ...others]: readonly Category[]): Category[] {
  const found = first && tree.find(({ materialTypeId }) => materialTypeId === first.materialTypeId)
  return found ? [found, ...follow(childrenOf(found), others)] : []
}

/** The path that one can only go on, for so many steps. */
export function onlyWay(tree: readonly Category[], steps = deepest): Category[] {
  const [only, other] = tree
  return only && !other && steps ? [only, ...onlyWay(childrenOf(only), steps - 1)] : []
}
