import { unref, type MaybeRef } from 'vue'
import { publishOperations } from '@/platform/pages'
import type { FileRecord } from '@/store'
import { isOpenPosition } from './location'
import { Upload, uploadStamped, type PhotoPlace } from './upload'

type Fields = Record<string, FileRecord[] | undefined>
type TakeFiles = (files: FileRecord[]) => unknown

/**
 * Takes the stamped photos of a form and puts them where they belong in its record.
 * One call serves the page and all blocks that share the record.
 * `getFile` gets the photos that start a row of their own (`type: 'add'`).
 */
export function useStampedPhotos(record: MaybeRef<object>, getFile: TakeFiles = () => {}) {
  let takeExpected: TakeFiles = getFile

  /** The row is looked up now, because others may come or go before the photo is here. */
  function placeFor({ listKey, listIndex, key, type }: PhotoPlace): TakeFiles {
    if (type === 'add' || !key) return getFile
    const inRow = listKey !== undefined && listIndex !== undefined
    const row: Fields | undefined = inRow ? rowsOf(listKey)[listIndex] : undefined
    return (files) => {
      const target = inRow ? row : (unref(record) as Fields)
      if (target) target[key] = [...(target[key] ?? []), ...files]
    }
  }

  function rowsOf(listKey: string) {
    const lists = unref(record) as Record<string, Fields[] | undefined>
    return (lists[listKey] ??= [])
  }

  async function getPhoto(path: string) {
    const take = takeExpected
    const files = await uploadStamped(path)
    if (files.length) await take(files)
  }

  /** Takes a photo for a new row of the list `listKey`, which stays without one if the user gives up, or for a field of the record. */
  async function addProbemFunc({ listKey, key, type }: PhotoPlace, title = '') {
    const listIndex = listKey && type !== 'add' ? rowsOf(listKey).push({}) - 1 : undefined
    const place = { listKey, listIndex, key, type }
    const take = placeFor(place)
    if (!(await isOpenPosition())) return
    const files = await Upload({ sources: ['camera'], title, watermark: place })
    if (files.length) await take(files)
  }

  publishOperations({ getPhoto, expectPhoto: (place) => void (takeExpected = placeFor(place)) })
  return { addProbemFunc, getPhoto }
}
