import { DownloadError, downloadFile, openFile, saveFile as keepFile, type LocalFile } from '@/platform/files'
import { previewImages, savePicture } from '@/platform/photos'
import { fetching, openDialog, toast } from '@/platform/ui'
import type { FileRecord } from '@/store'
import { fileAddress, fileType } from './files'

type StoredFile = Partial<FileRecord>

/** What was fetched last: whoever has looked at a drawing downloads it next, to send it on. */
let latest: { fileId: string; fetched: LocalFile; time: number } | undefined

const isImage = ({ fileType: type, fileOriginalName, fileUrl }: StoredFile) => fileType(type || fileOriginalName || fileUrl) === 1

/** Shows a stored file: a picture here, anything else in the program that the phone has for it. Tells whether that was fetched. */
export async function viewFile(file: StoredFile) {
  if (file.fileUrl && isImage(file)) return previewImages([fileAddress({ fileUrl: file.fileUrl })], 0, { 保存图片: () => saveFile(file) })
  const fetched = await fetchFile(file, '请稍等...')
  if (fetched) await openFile(fetched)
  return Boolean(fetched)
}

/** Keeps a stored file on the phone: a picture in the album, anything else where the user is told. */
export async function saveFile(file: StoredFile) {
  const fetched = await fetchFile(file, '正在下载...')
  if (!fetched) return
  if (isImage(file)) return savePicture(fetched)
  try {
    const content = `文件已保存：${await keepFile(fetched)}`
    if (await openDialog({ title: '提示', content, confirmText: '打开文件', cancelText: '我知道了' })) await openFile(fetched)
  } catch (error) {
    console.warn('File', error)
    // Whoever makes room on a full phone clears what was fetched away too.
    latest = undefined
    toast('保存失败', { icon: 'error' })
  }
}

/** Tells the user when there is nothing to show; says nothing when he has given it up. */
async function fetchFile(file: StoredFile, text: string): Promise<LocalFile | undefined> {
  try {
    if (!file.fileUrl) throw new DownloadError(404)
    const { fileId } = file
    // The phone may clear it away later. What the server makes anew each time, such as a notice, has no id.
    if (fileId && fileId === latest?.fileId && Date.now() - latest.time < 600_000) return latest.fetched
    const address = fileAddress({ fileUrl: file.fileUrl })
    const fetched = await fetching((onProgress) => downloadFile(address, nameOf(file), { onProgress }), text)
    if (fetched && fileId) latest = { fileId, fetched, time: Date.now() }
    return fetched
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
