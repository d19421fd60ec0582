/** How a sheet with a tree looks and works, whoever holds the tree. */
export interface TreeSheet {
  /** Fields of an item with its id and its name. */
  idKey?: string
  rangeKey?: string
  title?: string
  multiple?: boolean
  /** What has children can be chosen too. */
  selectParent?: boolean
  /** Closing a branch closes those inside it. */
  foldAll?: boolean
  /** Lines between the rows. */
  border?: boolean
  confirmColor?: string
  cancelColor?: string
  titleColor?: string
  switchColor?: string
}

/** A chosen item, without its children. */
export type TreeChoice<Item> = Item & {
  /** Id and name, under the item's own fields, of each item above, the top first. */
  parents: Record<string, string>[]
}
