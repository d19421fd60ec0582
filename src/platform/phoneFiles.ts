import { Media } from '@capacitor-community/media'
import { Capacitor } from '@capacitor/core'
import { FileTransfer, type FileTransferError } from '@capacitor/file-transfer'
import { FileViewer } from '@capacitor/file-viewer'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { askPermission } from './permissionTips'
import { DownloadError, patience, type LocalFile, type TransferOptions } from './transfer'

/* The phone's side of files.ts and http.ts. */

const appName = 'TarvolenORV'
const isAndroid = Capacitor.getPlatform() === 'android'

/** Part of the addresses under which the web view reads files of the phone. */
const mark = '/_capacitor_file_'
const fileUri = (path: string) => `file://${path.slice(path.indexOf(mark) + mark.length)}`
/** Android's plugins take a file's bare path, those of iOS its address. */
const nativePath = (path: string) => (isAndroid ? decodeURIComponent(fileUri(path).slice(7)) : fileUri(path))

/** A name that a disk takes: names come from records and from other programs. 1#楼 stays readable, with the wide form of its sign. */
export const diskName = (name: string) =>
  name
    .replace(/\p{Cc}/gu, '_')
    .replace(/[\\/:*?"<>|#%]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) + 0xfee0))
    .slice(-80)
    .replace(/^\.+/, '') || 'file'

const folder = { path: 'transfer', directory: Directory.Cache, recursive: true }
let lastFile = 0
let emptied: Promise<void> | undefined

/** A place for a temporary file. It lasts until the app has been started anew. */
async function newPlace(name: string) {
  await (emptied ??= Filesystem.rmdir(folder).catch(() => {}))
  // In a folder of its own each file can keep its name.
  const path = `${folder.path}/${++lastFile}`
  await Filesystem.mkdir({ ...folder, path })
  const place = { path: `${path}/${diskName(name)}`, directory: folder.directory }
  const { uri } = await Filesystem.getUri(place)
  return { place, path: Capacitor.convertFileSrc(uri) }
}

/** The path of a file on the phone's disk. What only the web view holds, such as a drawing, is written there. */
async function onDisk(file: LocalFile) {
  if (file.path.includes(mark)) return file.path
  const { place, path } = await newPlace(file.name)
  const content = await (await fetch(file.path)).blob()
  // In pieces, because they cross the bridge to the phone as texts, and a large file would exhaust the memory.
  const size = 3 * 2 ** 20
  for (let start = 0; start === 0 || start < content.size; start += size) {
    await Filesystem.appendFile({ ...place, data: await base64(content.slice(start, start + size)) })
  }
  return path
}

const base64 = (content: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve((reader.result as string).split(',')[1] ?? '')
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(content)
  })

/** Up to Android 10 transfers need a permission, whatever the place of the file. */
const mayUse = (permission: 'readFiles' | 'writeFiles') =>
  askPermission(
    permission,
    async () => (await Filesystem.checkPermissions()).publicStorage,
    () => Filesystem.requestPermissions(),
  )

const running: string[] = []

async function transfer<T>(url: string, onProgress: TransferOptions['onProgress'], work: () => Promise<T>) {
  const listener = await FileTransfer.addListener('progress', ({ url: source, bytes, contentLength, lengthComputable }) => {
    // The plugin tells transfers apart by their address alone: several to the same one show no progress until they are done.
    const isKnown = lengthComputable && contentLength > 0 && running.filter((other) => other === url).length === 1
    if (source === url && isKnown) onProgress?.(Math.min(1, bytes / contentLength))
  })
  running.push(url)
  try {
    const result = await work()
    onProgress?.(1)
    return result
  } finally {
    running.splice(running.indexOf(url), 1)
    void listener.remove()
  }
}

const common = { progress: true, connectTimeout: patience, readTimeout: patience }
/** Photos that go up side by side on a weak network hold each other up. iPhones take the first time for both. */
const forAnswer = { connectTimeout: isAndroid ? patience : 3 * patience, readTimeout: 3 * patience }
const errorData = (error: unknown) => (error as { data?: FileTransferError }).data

/** What the web view can hand over in one piece without exhausting the memory. */
const mostInMemory = 10 * 2 ** 20

/** Gives the text of the answer; nothing where a full phone has no room for the copy that a transfer needs. */
export async function upload(address: string, file: LocalFile, { headers, onProgress }: TransferOptions) {
  if (!(await mayUse('readFiles'))) throw new Error('Upload not permitted')
  const place = await onDisk(file).catch((error: unknown) => {
    if (file.size > mostInMemory) throw error
  })
  if (!place) return undefined
  const path = nativePath(place)
  const url = new URL(address).href
  try {
    const options = { ...common, ...forAnswer, url, path, headers, fileKey: 'file', mimeType: file.type || undefined }
    return (await transfer(url, onProgress, () => FileTransfer.uploadFile(options))).response ?? ''
  } catch (error) {
    const { httpStatus, body } = errorData(error) ?? {}
    if (httpStatus) return body ?? ''
    throw error
  } finally {
    // Only the copy goes: those of a day's photos would fill a small phone.
    if (place !== file.path) void Filesystem.deleteFile({ path: fileUri(place) }).catch(() => {})
  }
}

export async function download(address: string, name: string, { headers, onProgress }: TransferOptions): Promise<LocalFile> {
  // What was taken or chosen here is still on the phone, where no transfer finds it.
  if (address.startsWith('blob:') || address.includes(mark)) return { path: address, name, size: 0, type: '' }
  if (!(await mayUse('writeFiles'))) throw new DownloadError()
  const { place, path } = await newPlace(name)
  const url = new URL(address).href
  try {
    await transfer(url, onProgress, () => FileTransfer.downloadFile({ ...common, url, path: nativePath(path), headers }))
  } catch (error) {
    console.warn('Download', error)
    throw new DownloadError(errorData(error)?.httpStatus)
  }
  const { size } = await Filesystem.stat(place)
  return { path, name, size, type: '' }
}

/** What iPhones can show. With other files they do nothing, and say nothing. */
const shownByIphones = /\.(pdf|docx?|xlsx?|pptx?|pages|numbers|key|rtf|txt|csv|jpe?g|png|gif|bmp|webp|heic|tiff?|mp4|m4v|mov|mp3|m4a|aac|wav)$/i

/** Opens a file in the program for it; says what went wrong. Only an update of the app gets to the system's installer. */
export async function view(file: LocalFile, isUpdate: boolean) {
  try {
    const path = nativePath(await onDisk(file))
    if (isAndroid && !isUpdate && /\.apk$/i.test(path)) return '安装包不能从这里打开'
    if (!isAndroid && !shownByIphones.test(path)) return '手机不能直接查看这类文件，可下载后在“文件”应用中打开'
    await FileViewer.openDocumentFromLocalPath({ path })
  } catch (error) {
    console.warn('Viewer', error)
    return (error as { code?: string }).code === 'OS-PLUG-FLVW-0010' ? '缺少第三方查看应用' : '文件无法打开'
  }
}

/** Copies a file into the user's documents and says where they are. The time in its name keeps it from replacing an older file. */
export async function save(file: LocalFile) {
  if (!(await mayUse('writeFiles'))) throw new Error('Saving not permitted')
  const time = new Date().toLocaleString('sv').replace(/\D/g, '')
  const to = diskName(file.name).replace(/(\.[^.]*)?$/, `_${time}$1`)
  const from = fileUri(await onDisk(file))
  const { uri } = await Filesystem.copy({ from, to, toDirectory: Directory.Documents })
  return isAndroid ? decodeURIComponent(uri.replace('file://', '')) : `“文件”应用 > 我的iPhone > ${appName} > ${to}`
}

export async function saveToAlbum(picture: LocalFile) {
  const path = nativePath(await onDisk(picture))
  await Media.savePhoto({ path, albumIdentifier: isAndroid ? await findAlbum() : undefined })
}

/** The app's album, made among the user's own pictures: one that the plugin makes is deleted together with the app. */
async function findAlbum() {
  // The same error as the plugin's own when it is refused the permission.
  if (!(await mayUse('writeFiles'))) throw Object.assign(new Error('Saving not permitted'), { code: 'accessDenied' })
  const album = { path: `Pictures/${appName}`, directory: Directory.ExternalStorage }
  // `mkdir` fails if the album exists.
  await Filesystem.mkdir({ ...album, recursive: true }).catch(() => {})
  return decodeURIComponent((await Filesystem.getUri(album)).uri.replace('file://', ''))
}
