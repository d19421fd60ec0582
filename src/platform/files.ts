import { Capacitor } from '@capacitor/core'
import { DownloadError, type LocalFile, type TransferOptions } from './transfer'
import { toast } from './ui'

export { DownloadError, type LocalFile, type TransferOptions }

const onPhone = Capacitor.isNativePlatform()
const loadPhone = () => import('./phoneFiles')

export const localFile = (content: Blob, name: string): LocalFile => ({
  path: URL.createObjectURL(content),
  name,
  size: content.size,
  type: content.type,
})

/** Lets the user choose a file of any kind; nothing when that is called off. */
export async function pickFile(): Promise<LocalFile | undefined> {
  const [file] = await chooseFiles()
  return file && localFile(file, file.name)
}

/** Opens the browser's own chooser, which the phone's web view has too. */
export function chooseFiles(options: Partial<Pick<HTMLInputElement, 'accept' | 'multiple' | 'capture'>> = {}): Promise<File[]> {
  // iOS may forget an input that stands nowhere before the user has chosen.
  const input = document.body.appendChild(Object.assign(document.createElement('input'), { type: 'file', hidden: true, ...options }))
  return new Promise<File[]>((resolve) => {
    input.addEventListener('change', () => resolve([...(input.files ?? [])]))
    input.addEventListener('cancel', () => resolve([]))
    input.click()
  }).finally(() => input.remove())
}

/** Fetches a file to a temporary place. The name tells programs of what kind it is, so it needs its ending. */
export async function downloadFile(url: string, name: string, options: TransferOptions = {}): Promise<LocalFile> {
  if (onPhone) return (await loadPhone()).download(url, name, options)
  const response = await fetch(url, { headers: options.headers }).catch(() => undefined)
  if (!response?.ok) throw new DownloadError(response?.status)
  const content = await readBody(response, options.onProgress).catch(() => undefined)
  if (!content) throw new DownloadError()
  return localFile(content, name)
}

async function readBody(response: Response, onProgress: TransferOptions['onProgress']) {
  const total = Number(response.headers.get('Content-Length'))
  if (!onProgress || !total || !response.body) return response.blob()
  let loaded = 0
  const counter = new TransformStream<Uint8Array, Uint8Array>({
    transform(chunk, controller) {
      loaded += chunk.length
      // The header gives the length of a compressed answer, which is longer when it is unpacked.
      onProgress(Math.min(1, loaded / total))
      controller.enqueue(chunk)
    },
  })
  return new Response(response.body.pipeThrough(counter), { headers: response.headers }).blob()
}

/** What a browser tab may show. Anything else, HTML and SVG above all, would run there with the rights of the app. */
const harmless = /^(application\/pdf|text\/plain|(image|video|audio)\/(?!svg))/

/** Shows a file in the program that the phone has for it, or in a browser tab. Tells the user when that fails. */
export async function openFile(file: LocalFile, { isUpdate = false } = {}) {
  if (onPhone) {
    const problem = await (await loadPhone()).view(file, isUpdate)
    if (problem) toast(problem, { icon: 'error', duration: 3000 })
  } else if (!harmless.test(file.type) || !open(file.path, '_blank')) {
    saveFromBrowser(file)
  }
}

/** Keeps a file where the user finds it, and says where that is. */
export async function saveFile(file: LocalFile): Promise<string> {
  if (onPhone) return (await loadPhone()).save(file)
  saveFromBrowser(file)
  return `下载/${file.name}`
}

/** Puts a picture into the phone's album; a browser downloads it. */
export async function saveToAlbum(picture: LocalFile) {
  if (onPhone) await (await loadPhone()).saveToAlbum(picture)
  else saveFromBrowser(picture)
}

function saveFromBrowser({ path, name }: LocalFile) {
  Object.assign(document.createElement('a'), { href: path, download: name }).click()
}
