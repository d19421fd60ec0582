export async function copyText(text: string) {
  const { Clipboard } = await import('@capacitor/clipboard')
  // Browsers keep the clipboard from pages that come without HTTPS.
  await Clipboard.write({ string: text }).catch(() => copySelection(text))
}

function copySelection(text: string) {
  const field = document.body.appendChild(document.createElement('textarea'))
  field.value = text
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('No clipboard')
}
