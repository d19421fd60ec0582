import { watch } from 'vue'
import { currentPage, offerOperations, openPage, pages } from '@/platform/pages'
import { takeOrPickPhotos } from '@/platform/photos'
import type { FileRecord } from '@/store'
import { isOpenPosition } from './location'
import { uploadStamped } from './upload'

/** Takes a photo and has a title and the time stamped on it. Gives its path, or nothing when the user gives up. */
export async function takeStampedPhoto(title = ''): Promise<string | undefined> {
  if (!(await isOpenPosition())) return undefined
  const [photo] = await takeOrPickPhotos({ sources: ['camera'], count: 1 })
  return photo && stampPhoto(photo.path, title)
}

/** Photos that the next page takes from its address. */
const onTheirWay = new Set<string>()

/** Uploads the photo that a page was opened with. Its address may come from elsewhere: any other file stays on the phone. */
export async function uploadHandedOver(path: string | undefined) {
  return (path && onTheirWay.delete(path) && (await uploadStamped(path))) || []
}

/** Has a title and the time stamped on a photo. */
export function stampPhoto(path: string, title: string): Promise<string | undefined> {
  const page = currentPage()!
  return new Promise((resolve) => {
    const getPhoto = (stamped: string) => {
      onTheirWay.add(stamped)
      resolve(stamped)
    }
    const takeBack = offerOperations(page, { getPhoto })
    openPage('/pages-addressbook/pages/canvasImg/canvasImg', { imgPath: path, obj: JSON.stringify({ title }) })
    const stamping = currentPage()!
    const end = () => {
      takeBack()
      resolve(undefined)
    }
    // The page hands its photo over as it goes, before this is told.
    watch(() => pages.includes(stamping), end, { once: true })
  })
}

/** Adds a row to a list of a form and takes a stamped photo for it. The row stays without one when the user gives up. */
export async function addProbemFunc<Field extends string>(rows: Partial<Record<Field, FileRecord[]>>[], field: Field, title?: string, upload = uploadStamped) {
  // As the list holds it, so that the form sees the photo come in, wherever the row is by then.
  const row = rows[rows.push({} as (typeof rows)[number]) - 1]!
  const path = await takeStampedPhoto(title)
  const files = path ? await upload(path) : []
  if (files?.length) row[field] = [...(row[field] ?? []), ...files]
}
