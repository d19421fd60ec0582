import { Capacitor } from '@capacitor/core'
import type { LocalFile, TransferOptions } from './files'

/** How long an upload may stand still. */
export const patience = 60_000

/** Sends a file as the field `file` of a form and gives the text of the answer, whatever its status. */
export async function uploadFile(url: string, file: LocalFile, options: TransferOptions = {}): Promise<string> {
  if (Capacitor.isNativePlatform()) return (await import('./phoneFiles')).upload(url, file, options)
  const form = new FormData()
  form.append('file', await (await fetch(file.path)).blob(), file.name)
  return send(url, form, options)
}

/** `fetch` tells nothing of the progress of what it sends. */
function send(url: string, form: FormData, { headers = {}, onProgress }: TransferOptions) {
  return new Promise<string>((resolve, reject) => {
    const request = new XMLHttpRequest()
    let timer: ReturnType<typeof setTimeout>
    const wait = () => {
      clearTimeout(timer)
      timer = setTimeout(() => request.abort(), patience)
    }
    request.upload.onprogress = ({ loaded, total }) => {
      wait()
      onProgress?.(loaded / total)
    }
    request.onload = () => resolve(request.responseText)
    request.onerror = request.onabort = () => reject(new Error('Upload failed'))
    request.onloadend = () => clearTimeout(timer)
    request.open('POST', url)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    wait()
    request.send(form)
  })
}
