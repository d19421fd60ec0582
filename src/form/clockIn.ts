import { stampPhoto, takeStampedPhoto } from '@/common/stampPhoto'
import { isUnderWay, unsentFile } from '@/common/unsentFiles'
import { insistOn, sendFiles, stampedFile } from '@/common/upload'
import { goBack, openPage, usePage, type Route } from '@/platform/pages'
import { usePhotoField } from '@/platform/rescuedPhoto'
import { readStorage, writeStorage } from '@/platform/storage'
import { store, type FileRecord } from '@/store'
import type { CardStatus } from './flowTag'
import type { RecordForm } from './recordForm'
import { useWaiting } from './waiting'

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
    openPage(recordPage, { type: 'add', clockedAt: Date.now() })
  }
  const askFor = usePhotoField(
    () => 'clockIn',
    ({ path }) => complete(stampPhoto(path, '')),
  )

  let isBusy = false
  async function clockIn(record: object) {
    if (isBusy) return
    isBusy = true
    writeStorage('begunClockIn', record)
    await complete(askFor(() => takeStampedPhoto())).finally(() => (isBusy = false))
  }
  return { clockIn, ...useWaiting(recordPage) }
}

/** What the last press has begun. */
export const begunClockIn = <R extends object>() => (readStorage('begunClockIn') ?? {}) as R

/** Sends the photo that a record was begun with, while the user fills that in. Where it has failed, he can try again or do without it before a submit. */
export function useClockInPhoto<Field extends string, R extends Record<Field, FileRecord[]>>(form: RecordForm<R>, field: Field) {
  const { query } = usePage()
  async function upload() {
    const [photo] = form.record.value[field]
    // Of a press that was opened again on its photo's way, the copy on the screen hasn't heard of a failure.
    if (photo?.unsent && !isUnderWay(photo)) await insistOn(photo)
  }
  /** Sends a photo that was just taken. That of an earlier press waits until the user submits it: he may only be looking at it. */
  function begin() {
    const [photo] = form.record.value[field]
    if (photo?.unsent === 'new') void sendFiles([photo])
    // Without its photo the press was given up: there is nothing to fill in.
    else if (!photo && query.clockedAt && !form.notice.value) goBack()
  }
  return { upload, begin }
}

/** What has become of an odd-job worker's press, by its `signStatus`. */
export const dispatchStatuses: Readonly<Record<string, CardStatus>> = {
  0: { text: '待确认', className: 'refuse' },
  1: { text: '已通过', className: 'success' },
  2: { text: '已拒绝', className: 'cancel' },
}
