import { ref } from 'vue'
import { getDataDictList, type DictItem } from '@/common/dictionaries'
import { readStorage, writeStorage } from '@/platform/storage'
import { store } from '@/store'

declare module '@/platform/storage' {
  interface StoredValues {
    /** By unit and dictionary. */
    patrolKinds: Record<string, DictItem[]>
  }
}

/** The kinds of problem that a patrol begins with. Those that were loaded once are there at once: many a patrol begins in a basement. */
export function usePatrolKinds(dictionary: string) {
  const place = `${store.user.unitId}/${dictionary}`
  const kinds = ref(readStorage('patrolKinds')?.[place])
  const state = ref<'loading' | 'error'>('loading')

  async function load() {
    state.value = 'loading'
    try {
      kinds.value = await getDataDictList(dictionary)
      writeStorage('patrolKinds', { ...readStorage('patrolKinds'), [place]: kinds.value })
    } catch {
      state.value = 'error'
    }
  }
  void load()

  return { kinds, state, load }
}
