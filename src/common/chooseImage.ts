import { takeOrPickPhotos } from '@/platform/photos'
import { toast } from '@/platform/ui'

/** What the server takes. */
export const mostBytes = 10 * 1024 * 1024

/** Asks for one photo in its full size, in which small things are to be counted. Gives its path, or nothing when that is called off. */
export async function chooseImage(): Promise<string | undefined> {
  const [photo] = await takeOrPickPhotos({ sources: ['album', 'camera'], count: 1, fullSize: true })
  if (!photo) return undefined
  if (photo.size <= mostBytes) return photo.path
  toast('图片压缩过后仍过大，请重试', { duration: 3000 })
  return undefined
}
