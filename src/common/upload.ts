import { uploadUrl } from '@/api'
import type { LocalFile, TransferOptions } from '@/platform/files'
import { uploadFile } from '@/platform/http'
import { currentPage, openPage } from '@/platform/pages'
import { takeOrPickPhotos } from '@/platform/photos'
import { loading, openDialog, toast } from '@/platform/ui'
import { baseUrl } from '@/settings'
import type { FileRecord } from '@/store'
import { RequestError, signInHeaders, type ResponseEnvelope } from './request'

type OnProgress = TransferOptions['onProgress']

/** The field of a form that a photo belongs to. */
export interface PhotoPlace {
  /** A list of the form, and one of its rows; without them the field is the form's own. */
  listKey?: string
  listIndex?: number
  key?: string
  /** The photo starts a row of its own. */
  type?: 'add'
}

export interface UploadOptions {
  sources?: ('camera' | 'album')[]
  /** Text that is stamped on the photo. */
  title?: string
  /** Has a single photo stamped; it comes to the page's `getPhoto` and is put there. */
  watermark?: PhotoPlace
  /** "0": the stamped photo goes on to the page in `store.cameraToPath`. */
  hasBack?: '0' | '1'
  count?: number
  onProgress?: OnProgress
}

/**
 * Lets the user take or pick photos and uploads them. The list is empty when nothing was picked,
 * and when the one photo is on its way through the watermark page.
 */
export async function Upload({ sources = ['album', 'camera'], title, watermark, hasBack = '1', count, onProgress }: UploadOptions = {}) {
  if (watermark) currentPage()?.operations.expectPhoto?.(watermark)
  const photos = await takeOrPickPhotos({ sources, count: count || 9 })
  const [photo] = photos
  if (!photo) return []
  if (!watermark || photos.length > 1) return uploadFiles(photos, onProgress)
  openPage('/pages-addressbook/pages/canvasImg/canvasImg', {
    imgPath: photo.path,
    obj: JSON.stringify({ title }),
    hasBack,
    landscape: false,
  })
  return []
}

/** Uploads files side by side. Gives the records of those that arrived and tells of the others. */
export async function uploadFiles(files: readonly LocalFile[], onProgress?: OnProgress) {
  const shares = files.map(() => 0)
  const uploads = files.map((file, index) =>
    send(file, (share) => {
      shares[index] = share
      onProgress?.(shares.reduce((sum, part) => sum + part, 0) / files.length)
    }),
  )
  const results = await loading(Promise.allSettled(uploads), '上传中...')
  const records = results.flatMap((result) => (result.status === 'fulfilled' ? result.value.slice(0, 1) : []))
  const failed = files.length - records.length
  if (failed) toast(`上传成功${records.length}个,上传失败${failed}个`)
  return records
}

/** Uploads a photo that exists only here, as often as the user wants to try. */
export async function uploadStamped(path: string, onProgress?: OnProgress): Promise<FileRecord[]> {
  try {
    // Taps have to wait, or the form could be sent without its photo.
    return await loading(send({ path, name: 'photo.jpg', size: 0, type: 'image/jpeg' }, onProgress), '上传中...')
  } catch (error) {
    const content = error instanceof RequestError ? error.msg : '请检查网络后重试'
    const again = await openDialog({ title: '照片上传失败', content, confirmText: '重试', cancelText: '放弃' })
    return again ? uploadStamped(path, onProgress) : []
  }
}

async function send(file: LocalFile, onProgress?: OnProgress) {
  const headers = { ...signInHeaders(), Source: '1' }
  const answer = JSON.parse(await uploadFile(`${baseUrl}${uploadUrl}`, file, { headers, onProgress })) as ResponseEnvelope<FileRecord[] | undefined>
  // Whatever the code says: without a record nothing was stored.
  if (answer.code === 500 || !Array.isArray(answer.data) || !answer.data[0]?.fileId) throw new RequestError(answer.msg || '上传失败', answer)
  return answer.data
}
