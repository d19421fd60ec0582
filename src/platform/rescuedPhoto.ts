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
  /** When it was taken. Left out for one that comes straight from the camera. */
  at?: number
}

interface PhotoPlace {
  route: string
  query: Query
  field?: string
  /** The photo itself, from when it is taken until its field has it. */
  taken?: TakenPhoto
}

declare module './storage' {
  interface StoredValues {
    photoPlace: PhotoPlace
  }
}

let rescued: TakenPhoto | undefined
let given: TakenPhoto | undefined

/** Hears of a photo that Android has kept for this start. It arrives before Android answers the next question, so nothing needs to wait for it. */
export async function takeRescuedPhoto() {
  if (Capacitor.getPlatform() !== 'android') return
  const { App } = await import('@capacitor/app')
  await App.addListener('appRestoredResult', ({ pluginId, success, data }) => {
    if (pluginId === 'Camera' && success) rescued = data
  })
}

/** A photo waits for its field, which has to be drawn for that. */
export const isPhotoWaiting = () => Boolean(rescued)

/** The page whose photo has been rescued. */
export function pageOfRescuedPhoto() {
  const place = readStorage('photoPlace')
  rescued ??= place?.taken
  if (rescued) return place
  // The camera was called off or failed. Its place is forgotten, or the next rescued photo would go there.
  removeStorage('photoPlace')
}

/**
 * For a field with photos: asks for them through the returned function, so that a photo finds the field even after
 * a new start. The name is the field's own on its page; a field that is only read has none.
 */
export function usePhotoField(name: () => string | undefined, take: (photo: LocalFile) => unknown) {
  const entry = findPage()?.entry
  const place = (): PhotoPlace => ({ route: entry?.route ?? '', query: entry?.query ?? {}, field: name() })

  function isForHere() {
    const here = place()
    if (here.field === undefined) return false
    const asked = readStorage('photoPlace')
    // A shortcut opens the first page with a query, which is missing after a new start.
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

/** Notes a photo that is still to be stamped, in case the phone ends the app meanwhile. A browser's photo would end with its page. */
export function noteTaken({ path }: LocalFile) {
  const place = readStorage('photoPlace')
  if (place && !path.startsWith('blob:')) writeStorage('photoPlace', { ...place, taken: { webPath: path, format: 'jpeg', at: Date.now() } })
}

const month = 30 * 24 * 3_600_000

/** Android leaves each photo of the camera in the app's own folder for good. A form that comes back has copies of its own. */
export async function deleteOldPhotos() {
  if (Capacitor.getPlatform() !== 'android') return
  try {
    const { Directory, Filesystem } = await import('@capacitor/filesystem')
    // By their folder, not their address: for that some phones would ask the user for a permission.
    const folder = { path: 'Pictures', directory: Directory.External }
    const { files } = await Filesystem.readdir(folder)
    for (const { name, mtime } of files) if (Date.now() - mtime > month) await Filesystem.deleteFile({ ...folder, path: `${folder.path}/${name}` })
  } catch (error) {
    console.warn('Old photos', error)
  }
}

/** When a rescued photo was taken, for its stamp: it may have waited until the next day. */
export const takenAt = (path: string) => (given?.webPath === path ? given.at : undefined)
