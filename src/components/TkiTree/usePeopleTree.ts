import { computed, ref, shallowRef, watch } from 'vue'
import { idSet, type Ids, type TreeNode } from '../FlatTree/flatTree'
import { useFlatTree } from '../FlatTree/useFlatTree'
import { usePagedList } from '../KList/usePagedList'
import { loadPeople, type PeopleSource } from './loadPeople'
import type { Person } from '@/common/people'
import { isPerson, matcher, readEntry, recentId, whom, withPeople, type Entry } from './people'

export interface PeopleOptions extends PeopleSource {
  isSingle?: boolean
  /** Ids of those who are chosen already. */
  list?: Ids
  /** The same people, for a picker that may no longer offer them. */
  known?: readonly Person[]
}

/** People to load, search and choose from. */
export function usePeopleTree(props: { isSelectDept?: boolean; foldAll?: boolean; selectParent?: boolean }) {
  const options = shallowRef<PeopleOptions>({})
  const before = computed(() => idSet(options.value.list))

  const places = useFlatTree<Entry>({
    read: (entry) => readEntry(entry, !props.isSelectDept),
    multiple: () => !options.value.isSingle,
    foldAll: () => Boolean(props.foldAll),
    startsMarked: ({ id, source }) => Boolean(source.checked) || before.value.has(id),
    startsOpen: ({ id }) => id === recentId,
  })
  const tree = { ...places, mark }
  /** Ticked one by one by the user, who knows of them. */
  const byHand = new WeakSet<TreeNode<Entry>>()
  /** Unticked in one place, somebody also goes from those where he was ticked before: they may stand in a closed department. */
  function mark(node: TreeNode<Entry>) {
    places.mark(node)
    if (tree.marked.has(node)) byHand.add(node)
    else drop(node, byHand)
  }

  const text = ref('')
  const jobs = ref<string[]>([])
  const search = () => tree.find(matcher(text.value, jobs.value))
  watch([text, jobs], (_now, _before, onCleanup) => {
    const wait = setTimeout(search, 150)
    onCleanup(() => clearTimeout(wait))
  })

  const { rows, state, clear, reload, more } = usePagedList<Entry>({
    load: async () => ({ data: withPeople(await loadPeople(options.value), options.value.known) }),
  })
  function fill() {
    tree.fill(rows.value)
    search()
  }
  watch(rows, fill, { flush: 'sync' })

  function load(given: PeopleOptions) {
    options.value = given
    text.value = ''
    jobs.value = []
    clear()
    void reload()
  }

  /** Each person once, the one ticked last first. */
  const chosen = computed(() => [...new Map([...tree.marked].map((node) => [whom(node), node])).values()].reverse())
  function drop(node: TreeNode<Entry>, except?: WeakSet<TreeNode<Entry>>) {
    for (const place of [...tree.marked]) if (whom(place) === whom(node) && !except?.has(place)) tree.marked.delete(place)
  }

  /** Everybody, also in closed departments; during a search, everybody found. */
  const eligible = computed(() => tree.nodes.value.filter((node) => (props.selectParent || isPerson(node.source)) && (tree.found.value?.has(node) ?? true)))
  const checkedAll = computed(() => eligible.value.length > 0 && eligible.value.every((node) => tree.marked.has(node)))
  function checkAll() {
    const on = !checkedAll.value
    for (const node of eligible.value) {
      byHand.delete(node)
      on ? tree.marked.add(node) : tree.marked.delete(node)
    }
  }

  return { tree, state, load, retry: more, text, jobs, chosen, drop, checkedAll, checkAll }
}
