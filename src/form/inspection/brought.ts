import { pages } from '@/platform/pages'
import { readStorage, removeStorage } from '@/platform/storage'
import { store } from '@/store'

declare module '@/platform/storage' {
  interface StoredValues {
    /** The item of the daily report that the next inspection answers. The report writes it before it opens the inspection's page. */
    contentId: string
  }
}

/**
 * Takes the item over, so that no later inspection answers it too. The page that it has led to has it in its address as well:
 * once the phone has ended the app, what was typed there is found by it.
 */
export function takeReportItem() {
  const contentId = readStorage('contentId')
  removeStorage('contentId')
  return contentId ?? pages.at(-1)?.query.contentId
}

/** The photos that the next inspection begins with. */
export function takeBroughtPhotos() {
  const photos = store.cameraList
  store.cameraList = []
  return photos
}
