import type { FileRecord } from '@/store'

type Photos = readonly FileRecord[] | null

/**
 * Several people may show what was done about one problem: what the others have added since the record was `loaded` joins one's own,
 * and what they have deleted goes. Who has deleted a photo doesn't get it back.
 */
export function joinPhotos(own: Photos = [], loaded: Photos = [], now: Photos = []): FileRecord[] {
  const isIn = (photos: Photos, { fileId }: FileRecord) => Boolean(photos?.some((photo) => photo.fileId === fileId))
  const added = (now ?? []).filter((photo) => !isIn(loaded, photo) && !isIn(own, photo))
  // Nobody answers without a photo: a list without any was left out by the server.
  return [...added, ...(own ?? []).filter((photo) => !now?.length || !isIn(loaded, photo) || isIn(now, photo))]
}
