import { vi } from 'vitest'

/** For tests: a photo of one colour. */
export async function samplePhoto(name = 'photo.jpg', colour = 'gray', width = 600, height = 800) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d')!
  context.fillStyle = colour
  context.fillRect(0, 0, width, height)
  return new File([await new Promise<Blob>((resolve) => canvas.toBlob((blob) => resolve(blob!), 'image/jpeg'))], name, { type: 'image/jpeg' })
}

/** For tests: what the user will choose in the browser's next chooser. */
export function willChoose(...files: File[]) {
  const click = vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    click.mockRestore()
    const chosen = new DataTransfer()
    for (const file of files) chosen.items.add(file)
    this.files = chosen.files
    this.dispatchEvent(new Event('change'))
  })
}
