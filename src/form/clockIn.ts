import { ref } from 'vue'
import { takeStampedPhoto } from '@/common/stampPhoto'
import { uploadStamped } from '@/common/upload'
import { holdPage, openPage, pageBelow, publishOperations, type Route } from '@/platform/pages'
import type { FileRecord } from '@/store'
import type { RecordForm } from './recordForm'

declare module '@/platform/pages' {
  interface PageOperations {
    /** The photo that was taken for the page above. An address must not name it: a scanned code could send any file of the phone. */
    clockInPhoto(): string | undefined
  }
}

/** Begins a record with a photo: takes and stamps it, and opens the page on which the record is completed. */
export function useClockIn(recordPage: Route) {
  let photo: string | undefined
  let isBusy = false
  publishOperations({ clockInPhoto: () => photo })

  return async (record: object) => {
    if (isBusy) return
    isBusy = true
    photo = await takeStampedPhoto().finally(() => (isBusy = false))
    if (photo) openPage(recordPage, { type: 'add', query: JSON.stringify(record) })
  }
}

/** Uploads the photo that a record was begun with, and lets nobody leave or submit meanwhile. */
export function useClockInPhoto<Field extends string, R extends Record<Field, FileRecord[]>>(form: RecordForm<R>, field: Field) {
  const path = pageBelow()?.operations.clockInPhoto?.()
  const lacksPhoto = ref(false)

  async function upload() {
    if (!path) return
    const files = await holdPage(uploadStamped(path))
    // It comes back with the reason when the phone ends the app.
    form.touch()
    Object.assign(form.record.value, { [field]: files })
    lacksPhoto.value = !files.length
  }
  return { lacksPhoto, upload }
}
