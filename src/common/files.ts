import { deleteByIds } from '@/api'
import { previewImages } from '@/platform/photos'
import { baseUrl } from '@/settings'
import type { FileRecord } from '@/store'
import { post } from './request'

const images = ['png', 'jpg', 'jpeg', 'bmp', 'gif', 'webp', 'psd', 'svg', 'tiff']
const videos = ['mp4', 'm2v', 'mkv', 'rmvb', 'wmv', 'avi', 'flv', 'mov', 'm4v']

/** 1 for an image, 2 for a video, 3 for anything else, by a file's name or its type. */
export function fileType(name = '') {
  const ending = name.split('.').at(-1)!.toLowerCase()
  return images.includes(ending) ? 1 : videos.includes(ending) ? 2 : 3
}

/** Where a stored file can be fetched. */
export const fileAddress = ({ fileUrl }: Pick<FileRecord, 'fileUrl'>) => (/^[a-z][a-z\d+.-]*:/i.test(fileUrl) ? fileUrl : `${baseUrl}${fileUrl}`)

/** Deletes uploaded files on the server. */
export async function delFiles(fileIds: readonly string[]) {
  if (fileIds.length) await post(deleteByIds, { fileIds })
}

/** Shows photos over the whole screen, from the one at `start` on. */
export const previewImg = (photos: readonly Pick<FileRecord, 'fileUrl'>[], start = 0) => previewImages(photos.map(fileAddress), start)
