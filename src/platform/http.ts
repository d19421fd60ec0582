import { Capacitor } from '@capacitor/core'
import { patience, type LocalFile, type TransferOptions } from './transfer'

interface UploadOptions extends TransferOptions {
  /** Other fields of the form that the file is sent in. */
  fields?: Record<string, string>
}

/** Sends a file as the field `file` of a form and gives the text of the answer, whatever its status. */
export async function uploadFile(url: string, file: LocalFile, { fields, ...options }: UploadOptions = {}): Promise<string> {
  const onPhone = Capacitor.isNativePlatform()
  const answer = onPhone && !fields ? await (await import('./phoneFiles')).upload(url, file, options) : undefined
  if (answer !== undefined) return answer
  const form = new FormData()
  for (const [name, value] of Object.entries(fields ?? {})) form.append(name, value)
  const content = await (await fetch(file.path)).blob()
  if (!onPhone) {
    form.append('file', content, file.name)
    return send(url, form, options)
  }
  // The phone's own file transfer takes no other fields, so the form goes as a usual request. That garbles Chinese file names.
  form.append('file', new File([content], file.name.replace(/[^\w.-]/g, '_'), { type: file.type }))
  const response = await fetch(url, { method: 'POST', headers: options.headers, body: form, signal: AbortSignal.timeout(3 * patience) })
  return response.text()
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
