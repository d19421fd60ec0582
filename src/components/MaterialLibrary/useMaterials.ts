/*
 * Lists the materials of whichever category `useLibrary` has open as a list. Opening one starts
 * the paged list afresh, and so does a new search text; each page is asked for with the source,
 * library and category of that moment. The star is saved on the server first and then changed on
 * the row.
 */
import { computed, reactive, ref, watch } from 'vue'
import * as api from '@/api'
import { post } from '@/common/request'
import { loading, toast } from '@/platform/ui'
import { usePagedList } from '../KList/usePagedList'
import type { Material } from './materials'
import type { Library } from './useLibrary'

/** The materials of the category that shows them. */
export function useMaterials({ source, library, path, isList }: Library, engineeringId: string | undefined) {
  const search = ref('')
  const category = computed(() => (isList.value ? path.value.at(-1) : undefined))

  const list = usePagedList<Material>({
    async load(page) {
      // Needs an open category: `reload` and `find` may only be called while there is one.
      const { libraryCode, libraryName, materialTypeId } = category.value!
      const reply = await post<Material[] | undefined>(source.value!.list, {
        page,
        limit: 12,
        engineeringId,
        libraryCodes: [library.value?.serialNumber || libraryCode],
        libraryCode,
        libraryName,
        materialTypeId,
        vagueSearch: search.value || undefined,
        ...source.value!.filter,
        ...source.value!.listFilter,
      })
      // Reactive, because a tap on the star changes the material itself.
      return { ...reply, data: reply.data?.map((material) => reactive({ ...material, ...source.value!.mark })) }
    },
  })

  function reload() {
    list.clear()
    void list.reload()
  }
  // Closing the list gives `undefined` and loads nothing. A renewed tree brings new category
  // objects, so even the same category is loaded again.
  watch(category, (opened) => opened && reload())

  function find(text: string) {
    search.value = text
    reload()
  }

  /** Takes a material among the favourites, or out of them. */
  async function star(material: Material) {
    const was = material.isCollect === '1'
    const { materialsEquipmentLibraryId } = material
    // "1" takes it out, "0" adds it. When the request fails, the error leaves here and the star
    // stays as it was.
    await loading(post(api.materialEquipment_collect, { type: was ? '1' : '0', materialsEquipmentLibraryId }))
    material.isCollect = was ? '0' : '1'
    toast(was ? '取消收藏' : '收藏成功')
  }

  return { list, search, reload, find, star }
}
