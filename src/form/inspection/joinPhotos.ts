import type { FileRecord } from '@/store'

type Photos = readonly FileRecord[] | null

/** Several people may show what was done about one problem: what the others have added since the record was `loaded` joins one's own. Who has deleted a photo doesn't get it back. */
export function joinPhotos(own: Photos = [], loaded: Photos = [], now: Photos = []): FileRecord[] {
  const known = [...(loaded ?? []), ...(own ?? [])].map(({ fileId }) => fileId)
  return [...(now ?? []).filter(({ fileId }) => !known.includes(fileId)), ...(own ?? [])]
}
