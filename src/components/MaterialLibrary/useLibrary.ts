import { computed, ref, shallowRef } from 'vue'
import { companySetting } from '@/common/companySetting'
import { getDataDictList, type DictItem } from '@/common/dictionaries'
import { inPassing, post, RequestError } from '@/common/request'
import { childrenOf, type Category } from './materials'
import { deepest, follow, onlyWay } from './categories'
import { librariesOf, sourcesFor, type Source } from './sources'

interface LibraryTree {
  materialTypeList?: Category[] | null
}

export type Library = ReturnType<typeof useLibrary>

/** The way through sources, libraries and categories to a list of materials. */
export function useLibrary(offered: readonly Source[], { engineeringId, selectMaterialApproval }: Readonly<Record<string, string>>) {
  const sources = shallowRef<readonly Source[]>([])
  const source = shallowRef<Source>()
  const allLibraries = shallowRef<readonly DictItem[]>()
  const libraries = computed(() => (source.value && allLibraries.value ? librariesOf(source.value, allLibraries.value) : []))
  const library = shallowRef<DictItem>()

  const tree = shallowRef<readonly Category[]>([])
  const state = ref<'loading' | 'done' | 'error'>('loading')
  /** The open categories, the top one first. */
  const path = shallowRef<readonly Category[]>([])
  /** The last of them shows its materials. */
  const isList = ref(false)
  const search = ref('')
  const isCustom = computed(() => source.value?.libraries === 'custom')

  async function readSources() {
    const setting = await inPassing(() => companySetting('material_library_required'))
    sources.value = sourcesFor(offered, { hidesStandard: setting === '0', hidesApproved: Boolean(selectMaterialApproval) })
    source.value = sources.value[0]
  }

  let latest = 0
  /** Loads the categories; `true` when they have come and nothing else was asked for meanwhile. */
  async function load() {
    const request = ++latest
    state.value = 'loading'
    tree.value = []
    try {
      const [all] = await Promise.all([allLibraries.value ?? getDataDictList('material_library'), source.value ?? readSources()])
      allLibraries.value = all
      if (request !== latest) return false
      library.value ??= libraries.value[0]
      const { data } = await post<LibraryTree[] | undefined>(source.value!.tree, {
        engineeringId,
        libraryCodes: library.value ? [library.value.serialNumber] : [],
        vagueSearch: search.value || undefined,
        ...source.value!.filter,
      })
      if (request !== latest) return false
      tree.value = (data ?? []).flatMap(({ materialTypeList }) => materialTypeList ?? [])
      state.value = 'done'
      return true
    } catch (error) {
      if (request === latest) state.value = 'error'
      if (!(error instanceof RequestError)) throw error
      return false
    }
  }

  /**
   * Opens categories, and those below as long as there is only one. Not in the custom
   * library: its users edit the categories, and want to see them.
   */
  function open(categories: readonly Category[]) {
    const below = categories.length ? childrenOf(categories.at(-1)) : tree.value
    path.value = [...categories, ...(isCustom.value ? [] : onlyWay(below, deepest - categories.length))]
    isList.value = path.value.length === deepest
  }

  /** A category that a search has found may stand higher up than the others with materials. */
  function openFound(categories: readonly Category[]) {
    path.value = categories.length === deepest ? categories : categories.slice(-1)
    isList.value = true
  }

  /** Goes back to the categories, with so many of them open. */
  function closeList(level = path.value.length - 1) {
    path.value = path.value.length === deepest ? path.value.slice(0, level) : []
    isList.value = false
  }

  async function choose(next: { source?: Source; library?: DictItem }) {
    source.value = next.source ?? source.value
    library.value = next.library
    closeList(0)
    if (await load()) open([])
  }

  /** Shows what matches the text; `true` when there is something to choose from. */
  async function find(text: string) {
    search.value = text
    closeList(0)
    if (!(await load()) || !text || !tree.value.length) return false
    const way = isCustom.value ? [] : onlyWay(tree.value)
    if (!way.length || childrenOf(way.at(-1)).length) return true
    openFound(way)
    return false
  }

  /** The tree again, after a change; what was open stays open as far as it is still there. */
  async function renew() {
    const before = path.value
    if (await load()) path.value = follow(tree.value, before)
  }

  return { sources, source, libraries, library, tree, state, path, isList, isCustom, search, open, openFound, closeList, choose, find, renew }
}
