import { inject, provide, type InjectionKey } from 'vue'
import { delFiles } from '@/common/files'

/** Ids of files that the user has taken out of the form, with what ends the chance to take them back. */
type Removed = Map<string, () => void>
const key: InjectionKey<Removed> = Symbol('removed files')

/**
 * For forms that have removed files deleted on the server: gives what does so once the record is stored without them.
 * Until then the user may take them back, and the stored record still names them.
 */
export function useRemovedFiles() {
  const removed: Removed = new Map()
  provide(key, removed)
  return (stored: object) => {
    const text = JSON.stringify(stored)
    // A file that was taken out while the record was on its way is still in the stored one, and goes with the next save.
    const gone = [...removed].filter(([id]) => !text.includes(JSON.stringify(id)))
    for (const [id, forget] of gone) {
      removed.delete(id)
      forget()
    }
    void delFiles(gone.map(([id]) => id))
  }
}

export const useRemoved = () => inject(key, undefined)
