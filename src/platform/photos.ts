import { Capacitor } from '@capacitor/core'
import { chooseFiles, downloadFile, localFile, saveToAlbum, type LocalFile } from './files'
import { showOver } from './overlay'
import { askPermission } from './permissionTips'
import { chooseAction, loading, toast } from './ui'

type Source = 'camera' | 'album'

/** Small enough to send from a building site, sharp enough to read a label. */
const longSide = 2048
const quality = 0.8

/** Lets the user take a photo or choose some; the list is empty when that is called off. */
export async function takeOrPickPhotos({ sources, count }: { sources: readonly Source[]; count: number }): Promise<LocalFile[]> {
  if (!Capacitor.isNativePlatform()) return pickInBrowser(sources, count)
  const source = sources.length === 1 ? sources[0] : (['camera', 'album'] as const)[(await chooseAction(['拍照', '从相册选择'])) ?? -1]
  if (!source) return []
  try {
    return await pickOnPhone(source, count)
  } catch (error) {
    console.warn('Photos', error)
    const { message } = error as Error
    // That the user went back is an error as well.
    if (message.includes('denied')) toast('权限已经被拒绝，请前往设置中开启', { duration: 3000 })
    else if (!message.includes('cancelled')) toast('无法获取照片', { icon: 'error' })
    return []
  }
}

async function pickOnPhone(source: Source, count: number) {
  const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera')
  const size = { quality: quality * 100, width: longSide, height: longSide, correctOrientation: true }
  if (source === 'album' && count > 1) {
    const { photos } = await Camera.pickImages({ ...size, limit: count })
    return photos.slice(0, count).map(({ webPath, format }) => photoFile(webPath, format))
  }
  const allowed =
    source === 'album' ||
    (await askPermission(
      'camera',
      async () => (await Camera.checkPermissions()).camera,
      () => Camera.requestPermissions({ permissions: ['camera'] }),
    ))
  if (!allowed) return []
  const { webPath, format } = await Camera.getPhoto({
    ...size,
    resultType: CameraResultType.Uri,
    source: source === 'camera' ? CameraSource.Camera : CameraSource.Photos,
  })
  return webPath ? [photoFile(webPath, format)] : []
}

const photoFile = (path: string, format: string): LocalFile => ({
  path,
  name: path.split('/').at(-1)!,
  size: 0,
  type: `image/${format === 'jpg' ? 'jpeg' : format}`,
})

async function pickInBrowser(sources: readonly Source[], count: number) {
  const onlyCamera = sources.length === 1 && sources[0] === 'camera'
  const files = await chooseFiles({ accept: 'image/*', multiple: count > 1 && !onlyCamera, ...(onlyCamera && { capture: 'environment' }) })
  return Promise.all(files.slice(0, count).map(compress))
}

async function compress(file: File) {
  try {
    const image = await createImageBitmap(file)
    const scale = Math.min(1, longSide / Math.max(image.width, image.height))
    const canvas = Object.assign(document.createElement('canvas'), {
      width: Math.round(image.width * scale),
      height: Math.round(image.height * scale),
    })
    const context = canvas.getContext('2d')!
    // JPEG knows no transparency and would make it black.
    context.fillStyle = '#fff'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.drawImage(image, 0, 0, canvas.width, canvas.height)
    const small = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
    if (small && small.size < file.size) return localFile(small, file.name.replace(/(\.[^.]*)?$/, '.jpg'))
  } catch {
    // A format that the browser can't draw goes as it is.
  }
  return localFile(file, file.name)
}

/** Entries of the menu that a long press on a photo opens, and what they do with its address. */
export type PhotoActions = Readonly<Record<string, (url: string) => unknown>>

const usualActions: PhotoActions = { 保存图片: savePhoto }

/** Shows photos over the whole screen, until a tap or a back press. */
export async function previewImages(urls: readonly string[], start = 0, actions = usualActions) {
  const { default: PhotoViewer } = await import('./PhotoViewer.vue')
  const names = Object.keys(actions)
  const openMenu = async (index: number) => actions[names[(await chooseAction(names)) ?? -1]!]?.(urls[index]!)
  await showOver(PhotoViewer, { urls, start, onMenu: openMenu })
}

async function savePhoto(url: string) {
  try {
    const name = new URL(url, location.href).pathname.split('/').at(-1)!
    await saveToAlbum(await loading(downloadFile(url, /\.\w+$/.test(name) ? name : 'photo.jpg'), '正在下载...'))
    toast('图片已保存', { duration: 3000 })
  } catch (error) {
    console.warn('Photo', error)
    toast('图片保存失败', { icon: 'error' })
  }
}
