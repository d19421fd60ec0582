import { DownloadError, downloadFile, openFile, saveFile as keepFile, type LocalFile } from '@/platform/files'
import { previewImages, savePicture } from '@/platform/photos'
import { fetching, openDialog, toast } from '@/platform/ui'
import type { FileRecord } from '@/store'
import { fileAddress, fileType } from './files'

type StoredFile = Partial<FileRecord>

/** The document that was looked at last: whoever sends a drawing on downloads it next. What the server makes anew each time, such as a notice, has no id. */
let seen: { fileId?: string; fetched: LocalFile } | undefined
/** Just once: the phone may clear it away later. */
function takeSeen({ fileId }: StoredFile) {
  const last = seen
  seen = undefined
  return fileId && fileId === last?.fileId ? last.fetched : undefined
}

const isImage = ({ fileType: type, fileOriginalName, fileUrl }: StoredFile) => fileType(type || fileOriginalName || fileUrl) === 1

/** Shows a stored file: a picture here, anything else in the program that the phone has for it. Tells whether that was fetched. */
export async function viewFile(file: StoredFile) {
  if (file.fileUrl && isImage(file)) return previewImages([fileAddress({ fileUrl: file.fileUrl })], 0, { 保存图片: () => saveFile(file) })
  const fetched = await fetchFile(file, '请稍等...')
  if (fetched) {
    seen = { fileId: file.fileId, fetched }
    await openFile(fetched)
  }
  return Boolean(fetched)
}

/** Keeps a stored file on the phone: a picture in the album, anything else where the user is told. */
export async function saveFile(file: StoredFile) {
  const fetched = takeSeen(file) ?? (await fetchFile(file, '正在下载...'))
  if (!fetched) return
  if (isImage(file)) return savePicture(fetched)
  try {
    const content = `文件已保存：${await keepFile(fetched)}`
    if (await openDialog({ title: '提示', content, confirmText: '打开文件', cancelText: '我知道了' })) await openFile(fetched)
  } catch (error) {
    console.warn('File', error)
    toast('保存失败', { icon: 'error' })
  }
}

/** Tells the user when there is nothing to show; says nothing when he has given it up. */
async function fetchFile(file: StoredFile, text: string): Promise<LocalFile | undefined> {
  try {
    if (!file.fileUrl) throw new DownloadError(404)
    const address = fileAddress({ fileUrl: file.fileUrl })
    return await fetching((onProgress) => downloadFile(address, nameOf(file), { onProgress }), text)
  } catch (error) {
    if (!(error instanceof DownloadError)) throw error
    error.status === 404 ? toast('文件不存在', { icon: 'error' }) : toast('失败请重新下载')
  }
}

/** Programs know a file by the ending of its name, which users leave out: that of 产值2026.12 is none. */
function nameOf({ fileOriginalName, fileUrl = '' }: StoredFile) {
  const stored = fileUrl.split('/').at(-1)!
  if (!fileOriginalName) return stored
  return /\.\d*[a-z]\w*$/i.test(fileOriginalName) ? fileOriginalName : `${fileOriginalName}${/\.\w+$/.exec(stored) ?? ''}`
}
