import { Capacitor } from '@capacitor/core'
import { onMounted } from 'vue'
import type { LocalFile } from './files'
import { findPage, pages, type Query } from './pages'
import { readStorage, removeStorage, writeStorage } from './storage'

/*
 * Phones with little memory end the app while their camera is open, and Android hands the photo to the next start; or they end
 * it while the photo is being stamped. At the next start it waits for the field that asked for it.
 */

interface TakenPhoto {
  webPath: string
  format: string
  /** When it was taken; without it just now. */
  at?: number
}

interface PhotoPlace {
  route: string
  query: Query
  field?: string
  /** There already, but not yet with its field. */
  taken?: TakenPhoto
}

declare module './storage' {
  interface StoredValues {
    photoPlace: PhotoPlace
  }
}

let rescued: TakenPhoto | undefined
let given: TakenPhoto | undefined

/** At a start, before the first page opens. Later answers of the phone come after the photo. */
export async function takeRescuedPhoto() {
  if (Capacitor.getPlatform() !== 'android') return
  const { App } = await import('@capacitor/app')
  await App.addListener('appRestoredResult', ({ pluginId, success, data }) => {
    if (pluginId === 'Camera' && success) rescued = data
  })
}

/** The page whose photo has been rescued. */
export function pageOfRescuedPhoto() {
  const place = readStorage('photoPlace')
  rescued ??= place?.taken
  if (rescued) return place
  // Left by a camera that gave none: the next photo that is rescued would go there.
  removeStorage('photoPlace')
}

/** For a field that asks for photos: gives what to ask through. The field's name is its own on the page; one that is only read has none. */
export function usePhotoField(name: () => string | undefined, take: (photo: LocalFile) => unknown) {
  const entry = findPage()?.entry
  const place = (): PhotoPlace => ({ route: entry?.route ?? '', query: entry?.query ?? {}, field: name() })

  function isForHere() {
    const here = place()
    if (here.field === undefined) return false
    const asked = readStorage('photoPlace')
    // The first page starts again without the errand of a shortcut that it had been opened for.
    if (entry === pages[0]) here.query = asked?.query ?? {}
    return JSON.stringify(here) === JSON.stringify({ ...asked, taken: undefined })
  }

  onMounted(async () => {
    if (!rescued || !isForHere()) return
    const { webPath, format } = (given = rescued)
    rescued = undefined
    removeStorage('photoPlace')
    const { photoFile } = await import('./photos')
    take(await photoFile(webPath, format))
  })

  return async <T>(ask: () => Promise<T>) => {
    writeStorage('photoPlace', place())
    return ask().finally(() => removeStorage('photoPlace'))
  }
}

/** Something is still to be done with a photo from the camera before its field gets it. In a browser it would end with the page. */
export function noteTaken({ path }: LocalFile) {
  const place = readStorage('photoPlace')
  if (place && !path.startsWith('blob:')) writeStorage('photoPlace', { ...place, taken: { webPath: path, format: 'jpeg', at: Date.now() } })
}

/** For the stamp of a photo that waited for another start, perhaps until the next day. */
export const takenAt = (path: string) => (given?.webPath === path ? given.at : undefined)
