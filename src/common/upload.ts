import { uploadUrl } from '@/api'
import type { LocalFile, TransferOptions } from '@/platform/files'
import { uploadFile } from '@/platform/http'
import { holdPage } from '@/platform/pages'
import { takeOrPickPhotos } from '@/platform/photos'
import { loading, openDialog, toast } from '@/platform/ui'
import { baseUrl } from '@/settings'
import { store, type FileRecord } from '@/store'
import { checkSignIn, RequestError, SignInEnded, signInHeaders, type ResponseEnvelope } from './request'

interface UploadOptions {
  sources?: ('camera' | 'album')[]
  count?: number
}

/** Lets the user take or pick photos and uploads them. */
export async function Upload({ sources = ['album', 'camera'], count = 9 }: UploadOptions = {}) {
  const photos = await takeOrPickPhotos({ sources, count })
  const files = photos.length ? await uploadFiles(photos) : []
  for (const { path } of photos) URL.revokeObjectURL(path)
  return files.filter((file) => file !== undefined)
}

/**
 * Uploads files side by side and tells how many did not arrive.
 * Gives the record of each file in its place, and nothing for one that is still only here.
 */
export async function uploadFiles(files: readonly LocalFile[], onProgress?: (index: number, share: number) => void) {
  const uploads = files.map((file, index) => send(file, (share) => onProgress?.(index, share)))
  // Taps have to wait, or the form could be sent without its files.
  const results = await loading(holdPage(Promise.allSettled(uploads)), '上传中...')
  const records = results.map((result) => (result.status === 'fulfilled' ? result.value[0] : undefined))
  const failed = records.filter((record) => !record).length
  const signInEnded = results.some((result) => result.status === 'rejected' && result.reason instanceof SignInEnded)
  // The user has been told that the sign-in has ended, which counts more.
  if (failed && !signInEnded) toast(`上传成功${files.length - failed}个,上传失败${failed}个`)
  return records
}

/** A photo that the app has stamped. */
export const stampedFile = (path: string): LocalFile => ({ path, name: 'photo.jpg', size: 0, type: 'image/jpeg' })

/**
 * Uploads a photo that exists only here, as often as the user wants to try. An empty list: he has
 * given it up. Nothing: the sign-in has ended, and the photo is still wanted.
 */
export async function uploadStamped(path: string): Promise<FileRecord[] | undefined> {
  try {
    return await loading(holdPage(send(stampedFile(path))), '上传中...')
  } catch (error) {
    if (error instanceof SignInEnded) return undefined
    const content = error instanceof RequestError ? error.msg : '请检查网络后重试'
    const again = await openDialog({ title: '照片上传失败', content, confirmText: '重试', cancelText: '放弃' })
    return again ? uploadStamped(path) : []
  }
}

async function send(file: LocalFile, onProgress?: TransferOptions['onProgress']) {
  const token = store.user.token
  const headers = { ...signInHeaders(), Source: '1' }
  const answer = JSON.parse(await uploadFile(`${baseUrl}${uploadUrl}`, file, { headers, onProgress })) as ResponseEnvelope<FileRecord[] | undefined>
  checkSignIn(answer, token)
  // Whatever the code says: without a record nothing was stored.
  if (answer.code === 500 || !Array.isArray(answer.data) || !answer.data[0]?.fileId) throw new RequestError(answer.msg || '上传失败', answer)
  return answer.data
}
