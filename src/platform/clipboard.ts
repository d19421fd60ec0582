import { toast } from './ui'

export async function copyText(text: string) {
  const { Clipboard } = await import('@capacitor/clipboard')
  // Browsers keep the clipboard from pages that come without HTTPS.
  await Clipboard.write({ string: text }).catch(() => copySelection(text))
}

/** For a button: the user is told how it went. */
export const copyAndTell = (text: string) =>
  copyText(text).then(
    () => toast('复制成功'),
    () => toast('复制失败'),
  )

function copySelection(text: string) {
  const field = document.body.appendChild(document.createElement('textarea'))
  field.value = text
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('No clipboard')
}
