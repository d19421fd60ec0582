import { Capacitor } from '@capacitor/core'
import { chooseFiles, downloadFile, localFile, saveToAlbum, type LocalFile } from './files'
import { showOver } from './overlay'
import { holdPage } from './pages'
import { askPermission, tellRefusal } from './permissionTips'
import { chooseAction, fetching, loading, toast } from './ui'

type Source = 'camera' | 'album'

interface PhotoRequest {
  sources: readonly Source[]
  count: number
  /** Keeps the pixels, where small things are looked for in the photo. */
  fullSize?: boolean
}

/** Small enough to send from a building site, sharp enough to read a label. */
const longSide = 1600
/** What a long screenshot keeps across, or nobody could read the chat in it. */
const shortSide = 800
const quality = 0.8
/** What the canvas of an iPhone can hold. */
const mostPixels = 16_000_000

/** Lets the user take a photo or choose some; the list is empty when that is called off. */
export async function takeOrPickPhotos(request: PhotoRequest): Promise<LocalFile[]> {
  if (!Capacitor.isNativePlatform()) return pickInWebView(request)
  const { sources } = request
  const source = sources.length === 1 ? sources[0] : (['camera', 'album'] as const)[(await chooseAction(['拍照', '从相册选择'])) ?? -1]
  if (!source) return []
  // When Android has ended the app behind its album, the plugin's next pick would crash it.
  if (source === 'album' && Capacitor.getPlatform() === 'android') return pickInWebView({ ...request, sources: [source] })
  try {
    return await pickOnPhone(source, request)
  } catch (error) {
    console.warn('Photos', error)
    const { message } = error as Error
    // An iPhone asks for its album once.
    if (message.includes('denied access to photos')) await tellRefusal()
    // The plugin throws also when the user has just gone back.
    else if (!message.includes('cancelled')) toast('无法获取照片', { icon: 'error' })
    return []
  }
}

async function pickOnPhone(source: Source, { count, fullSize }: PhotoRequest) {
  const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera')
  const size = { quality: quality * 100, correctOrientation: true, ...(!fullSize && { width: longSide, height: longSide }) }
  if (source === 'album') {
    // Leaves a long screenshot its width. Without any height, ten of them would take 1 GB.
    const { photos } = await Camera.pickImages({ ...size, ...(!fullSize && { height: 10_000 }), limit: count })
    const chosen = await Promise.all(photos.slice(0, count).map(({ webPath, format }) => photoFile(webPath, format)))
    return fullSize ? chosen : shrink(await Promise.all(chosen.map(contentOf)))
  }
  const allowed = await askPermission(
    'camera',
    async () => (await Camera.checkPermissions()).camera,
    () => Camera.requestPermissions({ permissions: ['camera'] }),
  )
  if (!allowed) return []
  const { webPath, format } = await Camera.getPhoto({ ...size, resultType: CameraResultType.Uri, source: CameraSource.Camera })
  return webPath ? [await photoFile(webPath, format)] : []
}

export const photoFile = async (path: string, format: string): Promise<LocalFile> => ({
  path,
  name: path.split('/').at(-1)!,
  size: (await (await fetch(path)).blob()).size,
  type: `image/${format === 'jpg' ? 'jpeg' : format}`,
})

const contentOf = async ({ path, name, type }: LocalFile) => new File([await (await fetch(path)).blob()], name, { type })

async function pickInWebView({ sources, count, fullSize }: PhotoRequest) {
  const onlyCamera = sources.length === 1 && sources[0] === 'camera'
  const files = await chooseFiles({ accept: 'image/*', multiple: count > 1 && !onlyCamera, ...(onlyCamera && { capture: 'environment' }) })
  // The web view's chooser knows no limit.
  if (files.length > count) toast(`最多选择${count}张照片，其余的没有添加`, { duration: 3000 })
  return shrink(files.slice(0, count), fullSize ? Infinity : longSide)
}

const shrink = (files: readonly File[], maxSide = longSide) => loading(holdPage(compressAll(files, maxSide)), '正在处理照片...')

/** One after the other: a few large photos together would exhaust the memory of a cheap phone. */
async function compressAll(files: readonly File[], maxSide: number) {
  const photos: LocalFile[] = []
  for (const file of files) photos.push(await compress(file, maxSide))
  return photos
}

async function compress(file: File, maxSide: number) {
  try {
    const image = await createImageBitmap(file)
    const [short, long] = [image.width, image.height].sort((a, b) => a - b) as [number, number]
    const scale = Math.min(1, Math.max(maxSide / long, shortSide / short), Math.sqrt(mostPixels / (short * long)))
    const canvas = Object.assign(document.createElement('canvas'), {
      width: Math.round(image.width * scale),
      height: Math.round(image.height * scale),
    })
    const context = canvas.getContext('2d')!
    // JPEG knows no transparency and would make it black.
    context.fillStyle = '#fff'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.drawImage(image, 0, 0, canvas.width, canvas.height)
    image.close()
    const small = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
    // Phones often store a photo lying on its side, with a note to turn it. Where things are looked for in its pixels, such
    // as bar ends, the pixels themselves must be turned, or what is found is marked in the wrong place.
    const isSearched = maxSide === Infinity
    if (small && (isSearched || small.size < file.size)) return localFile(small, file.name.replace(/(\.[^.]*)?$/, '.jpg'))
  } catch {
    // A format that the browser can't draw goes as it is. An iPhone's would be an empty tile for everybody else, without a word.
    if (/hei[cf]$/i.test(file.name)) toast('HEIC格式的照片别人可能看不到，请截图后重新添加', { duration: 3000 })
  }
  return localFile(file, file.name)
}

/** Entries of the menu that a long press on a photo opens, and what they do with its address. */
type PhotoActions = Readonly<Record<string, (url: string) => unknown>>

const usualActions: PhotoActions = { 保存图片: savePhoto }

/** Shows photos over the whole screen, until a tap or a back press. */
export async function previewImages(urls: readonly string[], start = 0, actions = usualActions) {
  const { default: PhotoViewer } = await import('./PhotoViewer.vue')
  const names = Object.keys(actions)
  const openMenu = async (index: number) => actions[names[(await chooseAction(names)) ?? -1]!]?.(urls[index]!)
  await showOver(PhotoViewer, { urls, start, onMenu: openMenu })
}

function savePhoto(url: string) {
  const name = new URL(url, location.href).pathname.split('/').at(-1)!
  return savePicture(fetching((onProgress) => downloadFile(url, /\.\w+$/.test(name) ? name : 'photo.jpg', { onProgress }), '正在下载...'))
}

/** Puts a picture into the phone's album, and says whether it is there. Nothing is put there when the user has given it up. */
export async function savePicture(picture: LocalFile | Promise<LocalFile | undefined>) {
  try {
    const file = await picture
    if (!file) return
    await saveToAlbum(file)
    toast('图片已保存', { duration: 3000 })
  } catch (error) {
    console.warn('Photo', error)
    toast((error as { code?: string }).code === 'accessDenied' ? '请授权访问相册' : '图片保存失败', { icon: 'error' })
  }
}
