/** For tests: what a camera sees of a drawn code: there is white around it, or the black on which a chat shows its picture. */
export async function photoOf(code: HTMLCanvasElement | HTMLImageElement, { scale = 1, around = '#fff' } = {}) {
  const [width, height] = [code.width * scale, code.height * scale]
  const canvas = new OffscreenCanvas(width + 120, height + 120)
  const context = canvas.getContext('2d')!
  context.fillStyle = around
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.imageSmoothingEnabled = false
  context.drawImage(code, 60, 60, width, height)
  return new File([await canvas.convertToBlob()], 'code.png', { type: 'image/png' })
}
