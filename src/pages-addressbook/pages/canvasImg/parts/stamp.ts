import Konva from 'konva/lib/Core'
import { Image as Picture } from 'konva/lib/shapes/Image'
import { Rect } from 'konva/lib/shapes/Rect'
import { Text } from 'konva/lib/shapes/Text'
import { loadImage } from '@/components/PhotoBoard/photoBoard'
import { appLogo, store } from '@/store'

const logoWidth = 120
const logoHeight = 30
const lineHeight = 20
/** Longer lines are broken. */
const longest = 350

/** White on white walls and light concrete would be lost, and these photos are evidence. */
const edge = { stroke: '#000', strokeWidth: 1.5, lineJoin: 'round', fillAfterStrokeEnabled: true } as const
const shadow = { shadowColor: '#000', shadowBlur: 4 }

/** The unit's logo with lines of text under it, to be moved as one. Empty lines take no room. */
export async function drawStamp(lines: readonly string[]) {
  const stamp = new Konva.Group()
  const logo = await loadLogo()
  const scale = Math.min(logoWidth / logo.width, logoHeight / logo.height)
  stamp.add(new Picture({ image: logo, width: logo.width * scale, height: logo.height * scale, ...shadow }))
  let y = logoHeight + 6
  for (const text of lines.filter(Boolean)) {
    const line = new Text({ text, y, fontSize: 14, lineHeight: lineHeight / 14, fill: '#fff', fontFamily: 'sans-serif', ...edge })
    if (line.width() > longest) line.width(longest)
    stamp.add(line)
    y += line.height()
  }
  // Between the letters it can be grabbed as well.
  const { width, height } = stamp.getClientRect({ skipShadow: true })
  stamp.add(new Rect({ width, height, fill: 'transparent' }))
  return stamp
}

/** The unit's logo, if the server lets it out soon; nobody waits long for it on a building site. */
async function loadLogo() {
  const late = new Promise<never>((_, reject) => setTimeout(reject, 3000))
  return Promise.race([loadOnce(store.cameraLogo), late]).catch(() => loadImage(appLogo))
}

const loaded = new Map<string, Promise<HTMLImageElement>>()

/** A logo that comes too late for this photo is there for the next. */
function loadOnce(url: string) {
  const image = loaded.get(url) ?? loadImage(url)
  loaded.set(url, image)
  image.catch(() => loaded.delete(url))
  return image
}
