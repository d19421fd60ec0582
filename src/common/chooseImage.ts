import { ref, watch } from 'vue'
import { openPage } from '@/platform/pages'
import { takeOrPickPhotos } from '@/platform/photos'
import { usePhotoField } from '@/platform/rescuedPhoto'
import { toast } from '@/platform/ui'
import { store } from '@/store'

/** The largest photo that the server takes. */
export const mostBytes = 10 * 1024 * 1024

/** Asks for one photo in its full size, in which small things are to be counted. Gives its path, or nothing when that is called off. */
export async function chooseImage(): Promise<string | undefined> {
  const [photo] = await takeOrPickPhotos({ sources: ['album', 'camera'], count: 1, fullSize: true })
  if (!photo) return undefined
  if (photo.size <= mostBytes) return photo.path
  toast('图片压缩过后仍过大，请重试', { duration: 3000 })
  return undefined
}

/** Begins a count of the bars on a photo. One that was rescued after the phone had ended the app waits until the page `isReady`. */
export function useBarPhoto(query: { source?: 'scan'; materialScanData?: true } = {}, isReady = () => true) {
  function begin(photo: string | false | undefined) {
    if (!photo) return
    store.checkNumberBlod = photo
    openPage('/pages/purchase/rebarCount/model/checkNumber', { type: 'add', ...query })
  }
  const rescued = ref<string>()
  watch(() => isReady() && rescued.value, begin)
  const askFor = usePhotoField(
    () => 'bars',
    ({ path }) => (rescued.value = path),
  )
  return async () => begin(await askFor(chooseImage))
}
