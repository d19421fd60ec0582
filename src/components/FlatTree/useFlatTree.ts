import { computed, shallowReactive, shallowRef } from 'vue'
import { flatten, pathTo, search, visibleNodes, type TreeItem, type TreeNode } from './flatTree'

export interface FlatTreeOptions<Item> {
  read(item: Item): TreeItem<Item>
  multiple(): boolean
  /** A tick on a branch is one on all below it, and that is what is chosen. */
  linked?(): boolean
  /** Closing a branch closes those inside it too. */
  foldAll?(): boolean
  startsMarked?(node: TreeNode<Item>): boolean
  startsOpen?(node: TreeNode<Item>): boolean
}
export type FlatTree<Item> = ReturnType<typeof useFlatTree<Item>>

/** A tree to open, search and choose from; `TreeRows` draws it. */
export function useFlatTree<Item>({ read, multiple, linked, foldAll, startsMarked, startsOpen }: FlatTreeOptions<Item>) {
  type Node = TreeNode<Item>
  const nodes = shallowRef<readonly Node[]>([])
  const open = shallowRef<ReadonlySet<Node>>(new Set())
  const found = shallowRef<ReadonlySet<Node>>()
  const marked = shallowReactive(new Set<Node>())
  const rows = computed(() => visibleNodes(nodes.value, open.value, found.value))

  /** Closed, a tree with a single root would show nothing else. */
  const loneRoot = () => nodes.value.slice(0, 1).filter(({ end }) => end === nodes.value.length)

  function fill(items: readonly Item[]) {
    nodes.value = flatten(items, read)
    found.value = undefined
    marked.clear()
    if (startsMarked) for (const node of nodes.value.filter(startsMarked)) marked.add(node)
    if (linked?.()) tickBranches()
    const opened = startsOpen ? nodes.value.filter(startsOpen) : []
    open.value = new Set([...loneRoot(), ...opened, ...[...marked].flatMap(pathTo)])
  }

  /** Shows only what matches. Without a condition the tree closes again, except for the way to a single choice. */
  function find(matches?: (node: Node) => boolean) {
    if (!matches && !found.value) return
    const result = matches && search(nodes.value, matches)
    found.value = result?.found
    open.value = result?.open ?? new Set([...loneRoot(), ...(multiple() ? [] : [...marked].flatMap(pathTo))])
  }

  function toggle(node: Node) {
    const next = new Set(open.value)
    if (!next.delete(node)) next.add(node)
    else if (foldAll?.()) for (const inside of nodes.value.slice(node.start, node.end)) next.delete(inside)
    open.value = next
  }

  /** Ticks or unticks a node. A single choice moves and can't be taken back. */
  function mark(node: Node) {
    if (!multiple()) marked.clear()
    const isTicked = marked.has(node)
    for (const each of linked?.() ? nodes.value.slice(node.start, node.end) : [node]) isTicked ? marked.delete(each) : marked.add(each)
    if (linked?.()) tickBranches()
  }

  /** Those that are ticked to the last leaf. */
  function tickBranches() {
    for (const branch of nodes.value.filter(({ childCount }) => childCount).reverse()) {
      const isWhole = nodes.value.slice(branch.start + 1, branch.end).every((below) => marked.has(below))
      isWhole ? marked.add(branch) : marked.delete(branch)
    }
  }

  /** What is ticked, in the order of the tree. */
  const chosen = () => [...marked].filter(({ childCount }) => !childCount || !linked?.()).sort((one, other) => one.start - other.start)

  /** Whether a search has left out the single choice: confirmed, that would go along unseen. */
  const hidesChoice = () => !multiple() && Boolean(found.value) && ![...marked].some((node) => found.value!.has(node))

  return { nodes, rows, open, found, marked, fill, find, toggle, mark, chosen, hidesChoice }
}
