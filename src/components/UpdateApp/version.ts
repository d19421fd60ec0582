import { shallowRef } from 'vue'
import type { FileRecord } from '@/store'

/** What the server says of the app's newest version. */
export interface AppVersion {
  versions?: string
  /** "1": the installed one may not be used any longer. */
  forceUpdate?: string
  /** The Android package. */
  file?: FileRecord | null
  /** Release notes, a line each. */
  remark?: string | null
}

/** The answer to the last question for it. */
export const latestVersion = shallowRef<AppVersion>()

declare module '@/platform/storage' {
  interface StoredValues {
    /** Which version of the app was offered last, and on what day. */
    lastOffer: string
  }
}

const numbers = (version: string) => version.split('.').map(Number)

/** Whether a published version is newer than the installed one: 3.1.0 comes after 3.0.081. */
export function isNewer(published = '', installed = '') {
  const [newest, present] = [numbers(published), numbers(installed)]
  if ([...newest, ...present].some(Number.isNaN)) return false
  const place = newest.findIndex((number, index) => number !== (present[index] ?? 0))
  return place >= 0 && newest[place]! > (present[place] ?? 0)
}
