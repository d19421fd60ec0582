import { shallowRef } from 'vue'
import { keptOn } from '@/common/interruptedForms'
import { post, RequestError, type ApiPath } from '@/common/request'
import { stampPhoto, takeStampedPhoto } from '@/common/stampPhoto'
import { unsentFile } from '@/common/unsentFiles'
import { stampedFile, uploadStamped } from '@/common/upload'
import { holdPage, onPageShow, openPage, type Route } from '@/platform/pages'
import { usePhotoField } from '@/platform/rescuedPhoto'
import { readStorage, writeStorage } from '@/platform/storage'
import { store, type FileRecord } from '@/store'
import type { RecordForm } from './recordForm'

declare module '@/platform/storage' {
  interface StoredValues {
    /** What was begun with the last press, in case the phone ends the app behind its camera. */
    begunClockIn: object
  }
}

/** Begins a record with a photo: takes and stamps it, and opens the page on which the record is completed. */
export function useClockIn(recordPage: Route) {
  async function complete(taking: Promise<string | undefined>) {
    const path = await taking
    if (!path) return
    store.cameraList = [unsentFile(stampedFile(path))]
    // With a query of its own, a press that can't be sent yet is kept beside the others.
    openPage(recordPage, { type: 'add', at: Date.now() })
  }
  const askFor = usePhotoField(
    () => 'clockIn',
    ({ path }) => complete(stampPhoto(path, '')),
  )

  /** Presses that couldn't be sent yet. */
  const waiting = shallowRef<ReturnType<typeof keptOn>>([])
  onPageShow(() => (waiting.value = keptOn(recordPage.slice(1))))

  let isBusy = false
  async function clockIn(record: object) {
    if (isBusy) return
    isBusy = true
    writeStorage('begunClockIn', record)
    await complete(askFor(() => takeStampedPhoto())).finally(() => (isBusy = false))
  }
  return { clockIn, waiting }
}

/** What the last press has begun. */
export const begunClockIn = <R extends object>() => (readStorage('begunClockIn') ?? {}) as R

/** Sends the photo that a record was begun with. Nobody can leave or submit meanwhile; whoever gives it up can try again, or do without. */
export function useClockInPhoto<Field extends string, R extends Record<Field, FileRecord[]>>(form: RecordForm<R>, field: Field) {
  return async () => {
    const [photo] = form.record.value[field]
    if (!photo?.unsent) return
    photo.unsent = 'sending'
    const files = await holdPage(uploadStamped(photo.fileUrl))
    if (files?.length) Object.assign(form.record.value, { [field]: files })
    else photo.unsent = 'failed'
  }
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
