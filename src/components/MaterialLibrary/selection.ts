import type { Material } from './materials'

/** What is ticked, in the order of ticking. A material is the same one in whatever source, category or page it shows up. */
export type Selection = Map<string, Material>

export const keyOf = ({ materialsEquipmentLibraryId: id }: Material) => String(id)

export function toggle(selection: Selection, material: Material) {
  if (!selection.delete(keyOf(material))) selection.set(keyOf(material), material)
}

/** Takes over what was changed in the library, which knows neither the project's figures nor the user's favourites. */
export function renew(selection: Selection, saved: Material) {
  const before = selection.get(keyOf(saved))
  if (before) selection.set(keyOf(saved), { ...before, ...saved, isCollect: before.isCollect })
}
