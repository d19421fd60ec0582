/** An item of a tree that is held as one list, depth first: each item, then all that is below it. */
export interface TreeNode<Item> {
  readonly id: string
  readonly name: string
  readonly source: Item
  /** Depth, 0 for the top. */
  readonly level: number
  readonly parent?: TreeNode<Item>
  readonly childCount: number
  /** It opens and closes; a leaf is chosen by a tap on its name. */
  readonly isBranch: boolean
  /** Its place in the list. */
  readonly start: number
  /** The place behind the last one below it. */
  readonly end: number
}
type Nodes<Item> = readonly TreeNode<Item>[]
type NodeSet<Item> = ReadonlySet<TreeNode<Item>>

/** How an item is read. */
export interface TreeItem<Item> {
  id: unknown
  name: unknown
  children?: readonly Item[] | null
  /** Said of an item that opens on nothing; otherwise its children tell. */
  isBranch?: boolean
}

export function flatten<Item>(items: readonly Item[], read: (item: Item) => TreeItem<Item>): Nodes<Item> {
  const nodes: TreeNode<Item>[] = []
  function add(source: Item, parent?: TreeNode<Item>) {
    const { id, name, children, isBranch } = read(source)
    const childCount = children?.length ?? 0
    const start = nodes.length
    const node = {
      id: String(id),
      name: String(name ?? ''),
      source,
      level: parent ? parent.level + 1 : 0,
      parent,
      childCount,
      isBranch: isBranch ?? childCount > 0,
      start,
      end: start + 1,
    }
    nodes.push(node)
    for (const child of children ?? []) add(child, node)
    node.end = nodes.length
  }
  for (const item of items) add(item)
  return nodes
}

/** What stands above a node, the top first. */
export const pathTo = <Item>({ parent }: TreeNode<Item>): TreeNode<Item>[] => (parent ? [...pathTo(parent), parent] : [])

/**
 * The rows to draw: what lies in open branches and, during a search, was found. A closed branch
 * leaves those inside it as they are, so it opens again on the rows that it closed on.
 */
export function visibleNodes<Item>(nodes: Nodes<Item>, open: NodeSet<Item>, found?: NodeSet<Item>): Nodes<Item> {
  const rows: TreeNode<Item>[] = []
  for (let place = 0; place < nodes.length;) {
    const node = nodes[place]!
    const visible = !found || found.has(node)
    if (visible) rows.push(node)
    place = visible && open.has(node) ? place + 1 : node.end
  }
  return rows
}

/** What matches, with the branches that lead there. Those are open. */
export function search<Item>(nodes: Nodes<Item>, matches: (node: TreeNode<Item>) => boolean) {
  const hits = nodes.filter(matches)
  const open = new Set(hits.flatMap(pathTo))
  const found = new Set([...open, ...hits])
  const homes = new Set(hits.filter(({ isBranch }) => !isBranch).map(({ parent }) => parent))
  // Who looks for a department wants to see who is in it, also where somebody's job there has the same name.
  for (const hit of hits) {
    if (!open.has(hit) || homes.has(hit)) for (const inside of nodes.slice(hit.start + 1, hit.end)) found.add(inside)
  }
  return { found, open }
}

/** Ids as callers hold them: a list, or a text of them joined by commas. */
export type Ids = string | readonly (string | number)[] | null
export const idSet = (ids: Ids | undefined) => new Set((typeof ids === 'string' ? ids.split(',') : (ids ?? [])).map(String).filter(Boolean))
