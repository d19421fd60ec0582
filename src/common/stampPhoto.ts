import { watch } from 'vue'
import { currentPage, openPage, pages } from '@/platform/pages'

/** Has a photo stamped with a title and the time. Nothing comes back when the user closes that page. */
export function stampPhoto(path: string, title: string): Promise<string | undefined> {
  const { operations } = currentPage()!
  const { getPhoto } = operations
  return new Promise((resolve) => {
    operations.getPhoto = resolve
    openPage('/pages-addressbook/pages/canvasImg/canvasImg', { imgPath: path, obj: JSON.stringify({ title }), hasBack: '1', landscape: false })
    const stamping = currentPage()!
    const end = () => {
      operations.getPhoto = getPhoto
      resolve(undefined)
    }
    // The page hands its photo over as it goes, before this is told.
    watch(() => pages.includes(stamping), end, { once: true })
  })
}
