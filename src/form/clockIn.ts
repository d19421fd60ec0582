import { ref } from 'vue'
import { post, RequestError, type ApiPath } from '@/common/request'
import { stampPhoto, takeStampedPhoto } from '@/common/stampPhoto'
import { stampedFile, uploadStamped } from '@/common/upload'
import { holdPage, openPage, pageBelow, publishOperations, type Route } from '@/platform/pages'
import { usePhotoField } from '@/platform/rescuedPhoto'
import { readStorage, writeStorage } from '@/platform/storage'
import type { FileRecord } from '@/store'
import type { RecordForm } from './recordForm'

declare module '@/platform/pages' {
  interface PageOperations {
    /** The photo that was taken for the page above. An address must not name it: a scanned code could send any file of the phone. */
    clockInPhoto(): string | undefined
  }
}
declare module '@/platform/storage' {
  interface StoredValues {
    /** What was begun with the last press, in case the phone ends the app behind its camera. */
    begunClockIn: object
  }
}

/** Begins a record with a photo: takes and stamps it, and opens the page on which the record is completed. */
export function useClockIn(recordPage: Route) {
  let photo: string | undefined
  publishOperations({ clockInPhoto: () => photo })

  async function complete(taking: Promise<string | undefined>) {
    photo = await taking
    if (photo) openPage(recordPage, { type: 'add', query: JSON.stringify(readStorage('begunClockIn')) })
  }
  const askFor = usePhotoField(
    () => 'clockIn',
    ({ path }) => complete(stampPhoto(path, '')),
  )

  let isBusy = false
  return async (record: object) => {
    if (isBusy) return
    isBusy = true
    writeStorage('begunClockIn', record)
    await complete(askFor(() => takeStampedPhoto())).finally(() => (isBusy = false))
  }
}

/** Uploads the photo that a record was begun with, and lets nobody leave or submit meanwhile. */
export function useClockInPhoto<Field extends string, R extends Record<Field, FileRecord[]>>(form: RecordForm<R>, field: Field) {
  let path = pageBelow()?.operations.clockInPhoto?.()
  const lacksPhoto = ref(false)

  async function upload() {
    if (!path) return
    const files = (await holdPage(uploadStamped(path))) ?? []
    // It comes back with the rest when the phone ends the app.
    form.touch()
    Object.assign(form.record.value, { [field]: files })
    lacksPhoto.value = !files.length
  }
  form.files.join({
    name: () => field,
    unsent: () => (path && !form.record.value[field]?.length ? [stampedFile(path)] : []),
    take([photo]) {
      path = photo!.path
      return upload()
    },
  })
  return { lacksPhoto, upload }
}

/**
 * Sends such a record. Without an answer the user may send it again: the same moment twice does no harm,
 * but who leaves for the list to look loses the photo and the time of the press.
 */
export async function sendClockIn(path: ApiPath, body: object) {
  try {
    return await post(path, body)
  } catch (error) {
    throw error instanceof RequestError && error.mayBeStored ? new RequestError(error.msg, error.answer) : error
  }
}
