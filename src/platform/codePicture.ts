import { chooseFiles } from './files'
import { fetching, toast } from './ui'

/** The text of the QR or bar code in a picture that the user chooses; nothing when he calls it off, or when there is none, which he is told. */
export async function readCodePicture(): Promise<string | undefined> {
  const [picture] = await chooseFiles({ accept: 'image/*' })
  return picture && fetching(() => findCode(picture), '正在识别...')
}

async function findCode(picture: File) {
  const { Html5Qrcode } = await import('html5-qrcode')
  const place = document.body.appendChild(Object.assign(document.createElement('div'), { id: 'code-picture', hidden: true }))
  const reader = new Html5Qrcode(place.id)
  // One code in ten isn't found as it stands. Nearly all of these are read after a quarter turn, the last ones after two or three.
  const read = (file: File, turns = 3): Promise<string> =>
    reader.scanFile(file, false).catch(async (error) => {
      if (!turns) throw error
      return read(await turned(file), turns - 1)
    })
  try {
    return await read(picture)
  } catch {
    toast('图片中没有二维码或条形码')
  } finally {
    place.remove()
  }
}

/** The picture on its side. In a large one without a code each further search would take seconds. */
async function turned(picture: File) {
  const image = await createImageBitmap(picture)
  const scale = Math.min(1, 1600 / Math.max(image.width, image.height))
  const canvas = Object.assign(document.createElement('canvas'), { width: image.height * scale, height: image.width * scale })
  const context = canvas.getContext('2d')!
  context.scale(scale, scale)
  context.rotate(Math.PI / 2)
  context.drawImage(image, 0, -image.height)
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve))
  return new File([blob!], picture.name)
}
