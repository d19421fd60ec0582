import { watch } from 'vue'
import { currentPage, offerOperations, openPage, pages } from '@/platform/pages'
import { takeOrPickPhotos } from '@/platform/photos'
import { noteTaken, takenAt } from '@/platform/rescuedPhoto'
import { isOpenPosition } from './location'
import { stampTime } from './time'

/** Takes a photo and has a title and the time stamped on it. Gives its path, or nothing when the user gives up. */
export async function takeStampedPhoto(title = ''): Promise<string | undefined> {
  if (!(await isOpenPosition())) return undefined
  const [photo] = await takeOrPickPhotos({ sources: ['camera'], count: 1 })
  if (!photo) return undefined
  noteTaken(photo)
  return stampPhoto(photo.path, title)
}

/** Has a title and the time stamped on a photo. */
export function stampPhoto(path: string, title: string): Promise<string | undefined> {
  const page = currentPage()!
  const at = takenAt(path)
  return new Promise((resolve) => {
    const takeBack = offerOperations(page, { getPhoto: resolve })
    openPage('/pages-addressbook/pages/canvasImg/canvasImg', { imgPath: path, obj: JSON.stringify({ title, time: at && stampTime(at) }) })
    const stamping = currentPage()!
    const end = () => {
      takeBack()
      resolve(undefined)
    }
    // The watermark page hands its photo over while it closes, which is before this runs.
    watch(() => pages.includes(stamping), end, { once: true })
  })
}
