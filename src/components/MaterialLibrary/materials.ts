/** A category of the material library. There are three levels, and materials hang on the third. */
export interface Category {
  materialTypeId: string
  /** "0" at the top: the library itself. */
  parentTypeId: string
  parentTypeName?: string
  typeCode?: string
  name: string
  libraryCode: string
  libraryName: string
  childrenType?: Category[] | null
}

/** Labour, material or machinery of the library. */
export interface Material {
  materialsEquipmentLibraryId: string
  materialsEquipmentCode: string
  name: string
  materialSpecification?: string
  materialModel?: string
  materialUnit?: string
  materialUnitCode?: string
  libraryCode: string
  libraryName: string
  /** "1" among the user's favourites. */
  isCollect?: string

  // Its category
  materialTypeId?: string
  materialTypeName?: string
  /** Ids and names of the library and the three levels, joined by "," and "/". */
  materialTypeIds?: string
  materialTypeNames?: string

  // What the forms want to know of a material that was picked for a project
  materialPlanSign?: string
  projectApprovalTotal?: number
  alreadyPurchaseTotal?: number
  isIntoStorage?: string
  isWeigh?: string
}

declare module '@/platform/pages' {
  interface PageOperations {
    /** Takes the materials that were picked for the line with this index. */
    selectMaterial(picked: { list: Material[]; params: { index: string } }): unknown
  }
}

export const childrenOf = (category: Category | undefined) => category?.childrenType ?? []

/** The category fields of a material; empty unless the path leads to the third level. */
export function placeOf(libraryName: string, path: readonly Pick<Category, 'materialTypeId' | 'name'>[]) {
  const last = path.length === 3 ? path[2] : undefined
  return {
    materialTypeId: last?.materialTypeId ?? '',
    materialTypeName: last?.name ?? '',
    materialTypeIds: last ? ['0', ...path.map(({ materialTypeId }) => materialTypeId)].join() : '',
    materialTypeNames: last ? [libraryName, ...path.map(({ name }) => name)].join('/') : '',
  }
}
