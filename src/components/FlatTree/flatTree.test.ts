/*
 * Tests the flat tree by what a user would see and choose. Trees are written as short texts:
 * `items` parses one, `treeOf` fills a tree from it and wraps the calls so that nodes go by their
 * names. The tables then list taps or ticks, which are carried out in order on one tree, next to
 * the rows or the choice expected after the last of them.
 */
import { expect, test } from 'vitest'
import { idSet } from './flatTree'
import { useFlatTree, type FlatTreeOptions } from './useFlatTree'

interface Item {
  name: string
  children: Item[]
}

/** Reads "A(B C(D)) E". */
function items(text: string) {
  // A stack with the innermost open list in front. In "A(B) C" the "(" puts A's children in front,
  // B lands there, and ")" brings the top list back for C. A "(" needs a name before it, and the
  // brackets must balance for the top list to be in front at the end.
  const path: Item[][] = [[]]
  for (const [sign] of text.matchAll(/[^() ]+|[()]/g)) {
    if (sign === '(') path.unshift(path[0]!.at(-1)!.children)
    else if (sign === ')') path.shift()
    else path[0]!.push({ name: sign, children: [] })
  }
  return path[0]!
}

/**
 * Names double as ids, so each may occur only once in a text. Given options come last and replace
 * the defaults.
 */
function treeOf(text: string, options: Partial<FlatTreeOptions<Item>> = {}) {
  const tree = useFlatTree<Item>({ read: ({ name, children }) => ({ id: name, name, children }), multiple: () => true, ...options })
  tree.fill(items(text))
  const node = (name: string) => tree.nodes.value.find((each) => each.name === name)!
  return {
    tree,
    // Nodes are looked up in the whole tree, not among the visible rows, so a tap also works on
    // one that is out of sight.
    tap: (...names: string[]) => names.forEach((name) => tree.toggle(node(name))),
    mark: (...names: string[]) => names.forEach((name) => tree.mark(node(name))),
    find: (part?: string) => tree.find(part ? ({ name }) => name.includes(part) : undefined),
    rows: () => tree.rows.value.map(({ name }) => name).join(' '),
    chosen: () =>
      tree
        .chosen()
        .map(({ name }) => name)
        .join(' '),
  }
}

const company = 'group(site(crew(Li Wang) office(Zhao)) store(Chen)) partner(Qian)'

test.each([
  { taps: '', rows: 'group partner' },
  { taps: 'group site', rows: 'group site crew office store partner' },
  { taps: 'group site crew group', rows: 'group partner' },
  { taps: 'group site crew group group', rows: 'group site crew Li Wang office store partner' },
  { taps: 'group site crew site group group site', rows: 'group site crew Li Wang office store partner' },
  { taps: 'group site crew group group', foldAll: true, rows: 'group site store partner' },
])('after taps on "$taps" (foldAll: $foldAll) "$rows" is seen', ({ taps, foldAll = false, rows }) => {
  const tree = treeOf(company, { foldAll: () => foldAll })
  // Splitting an empty text gives one empty name, which the filter drops.
  tree.tap(...taps.split(' ').filter(Boolean))
  expect(tree.rows()).toBe(rows)
})

test('a single root is open from the start', () => expect(treeOf('group(site(crew) store)').rows()).toBe('group site store'))

test('a search shows what it finds and the way there', () => {
  const tree = treeOf(company)
  tree.find('an')
  expect(tree.rows()).toBe('group site crew Wang partner Qian')
  tree.tap('site')
  expect(tree.rows()).toBe('group site partner Qian')

  // Found by its own name, a department opens on all that is in it.
  tree.find('crew')
  // The department is a hit itself but leads to no other, so it is found with all inside it and
  // yet stays closed.
  expect(tree.rows()).toBe('group site crew')
  tree.tap('crew')
  expect(tree.rows()).toBe('group site crew Li Wang')

  tree.find('nobody')
  expect(tree.rows()).toBe('')
  tree.find()
  // Without a condition the tree closes. With two roots not even the top one is kept open.
  expect(tree.rows()).toBe('group partner')
})

test.each([
  // As a department whose head has its name in his post.
  { tree: 'group(safety(safety-head Li) store(Chen))', rows: 'group safety safety-head Li' },
  { tree: 'safety-group(safety(Li) store(Chen))', rows: 'safety-group safety' },
])('"safety" finds "$rows" in $tree', ({ tree: text, rows }) => {
  const tree = treeOf(text)
  // In the first tree the department leads to a leaf that matches too, so all of its people are
  // found and Li appears. In the second, what matches below `safety-group` is a branch, so the
  // store beside it is left out.
  tree.find('safety')
  expect(tree.rows()).toBe(rows)
})

test('what is chosen already is in sight, with its neighbours', () => {
  // Only the way to each marked node is opened: `office` and `store` are seen as neighbours but
  // stay closed.
  const tree = treeOf(company, { startsMarked: ({ id }) => ['Wang', 'Qian'].includes(id) })
  expect(tree.rows()).toBe('group site crew Li Wang office store partner Qian')
  expect(tree.chosen()).toBe('Wang Qian')
})

test.each([
  { multiple: true, marks: 'Qian Li Zhao', chosen: 'Li Zhao Qian' },
  { multiple: true, marks: 'Li Li Wang', chosen: 'Wang' },
  { multiple: false, marks: 'Li Wang', chosen: 'Wang' },
  { multiple: false, marks: 'Li Li', chosen: 'Li' },
])('ticking "$marks" chooses "$chosen" (multiple: $multiple)', ({ multiple, marks, chosen }) => {
  // With several choices a second tick on Li takes him back. A single choice is cleared before the
  // tick is looked at, so the same tick sets him again.
  const tree = treeOf(company, { multiple: () => multiple })
  tree.mark(...marks.split(' '))
  expect(tree.chosen()).toBe(chosen)
})

test.each([
  { marks: 'group', branches: 'site crew office store group', chosen: 'Li Wang Zhao Chen' },
  { marks: 'group Li', branches: 'office store', chosen: 'Wang Zhao Chen' },
  { marks: 'Li Wang', branches: 'crew', chosen: 'Li Wang' },
  { marks: 'Li crew crew', branches: '', chosen: '' },
])('linked, ticks on "$marks" choose "$chosen"', ({ marks, branches, chosen }) => {
  // Unticking Li in a ticked `group` also unticks `crew`, `site` and `group`, which are no longer
  // whole. A tick on `crew` with only Li chosen completes it, and the next one empties it.
  const tree = treeOf(company, { linked: () => true })
  tree.mark(...marks.split(' '))
  expect(tree.chosen()).toBe(chosen)
  const ticked = [...tree.tree.marked].filter(({ childCount }) => childCount).map(({ name }) => name)
  // Compared as sets, because the order in which branches got their ticks does not matter.
  expect(new Set(ticked)).toEqual(new Set(branches.split(' ').filter(Boolean)))
})

// People without an account have an empty id: an empty field must not mean them.
test.each([
  ['', []],
  [null, []],
  ['1,2', ['1', '2']],
  [
    [1, '2'],
    ['1', '2'],
  ],
])('%j stands for the ids %j', (ids, read) => expect([...idSet(ids)]).toEqual(read))
