import Konva from 'konva/lib/Core'
import { Image as Picture } from 'konva/lib/shapes/Image'
import { Line } from 'konva/lib/shapes/Line'
import { localFile, type LocalFile } from '@/platform/files'

/** In the units of what is drawn. So a drawing looks the same on every photo and every phone. */
const width = 390

/** What the canvas of an iPhone can hold. */
const mostPixels = 16_000_000

export type PhotoBoard = Awaited<ReturnType<typeof openPhotoBoard>>

/** Something that grows while a finger draws it. */
export interface Drawing {
  shape: Konva.Shape
  /** The finger has come to another point. */
  extend(x: number, y: number): void
}

export function penLine(x: number, y: number, look: { stroke: string; strokeWidth: number }): Drawing {
  const shape = new Line({ points: [x, y, x, y], lineCap: 'round', lineJoin: 'round', ...look })
  return { shape, extend: (...point) => shape.points([...shape.points(), ...point]) }
}

/** A photo that can be drawn on. It fits into `place`, whatever its shape, and keeps its pixels in the file. */
export async function openPhotoBoard(place: HTMLDivElement, url: string) {
  const photo = await loadImage(url)
  const height = (width * photo.naturalHeight) / photo.naturalWidth
  const stage = new Konva.Stage({ container: place.appendChild(document.createElement('div')) })
  // In layers of their own, because what moves is painted again and again.
  const ground = new Konva.Layer({ listening: false })
  const lines = new Konva.Layer({ listening: false })
  const marks = new Konva.Layer()
  stage.add(ground, lines, marks)
  ground.add(new Picture({ image: photo, width, height }))

  const resizing = new ResizeObserver(([entry]) => {
    const { width: across, height: down } = entry!.contentRect
    const scale = Math.min(across / width, down / height)
    stage.size({ width: width * scale, height: height * scale })
    stage.scale({ x: scale, y: scale })
  })
  resizing.observe(place)

  return {
    width,
    height,
    /** Draws with the finger what `begin` makes of its first point, except where a mark takes the touch. */
    draw(begin: (x: number, y: number) => Drawing | undefined) {
      let drawing: Drawing | undefined
      const point = () => Object.values(stage.getRelativePointerPosition()!) as [number, number]
      stage.on('pointerdown', ({ target }) => {
        drawing = target === stage ? begin(...point()) : undefined
        if (drawing) lines.add(drawing.shape)
      })
      stage.on('pointermove', () => drawing?.extend(...point()))
      stage.on('pointerup pointerleave pointercancel', () => (drawing = undefined))
    },
    clearLines: () => void lines.destroyChildren(),
    /** Adds something that can be moved about, but not off the photo. */
    addMark(mark: Konva.Group) {
      marks.add(mark)
      mark.draggable(true)
      mark.on('dragmove', () => moveInside(mark))
    },
    /** Puts a mark's corner at a point. What is larger than the photo shrinks. */
    placeMark(mark: Konva.Group, x: number, y: number) {
      const full = boxOf(mark.scale({ x: 1, y: 1 }))
      const scale = Math.min(1, width / full.width, height / full.height)
      const box = boxOf(mark.scale({ x: scale, y: scale }))
      mark.move({ x: x - box.x, y: y - box.y })
      moveInside(mark)
    },
    /** The photo with what was drawn, or a part of it. */
    async toFile(part = { x: 0, y: 0, width, height }): Promise<LocalFile> {
      const scale = stage.scaleX()
      const area = { x: part.x * scale, y: part.y * scale, width: part.width * scale, height: part.height * scale }
      // A hair more, because a canvas cuts fractions off.
      const pixelRatio = Math.min((photo.naturalWidth + 0.01) / stage.width(), Math.sqrt(mostPixels / (area.width * area.height)))
      const blob = await stage.toBlob({ ...area, mimeType: 'image/jpeg', quality: 0.85, pixelRatio })
      return localFile(blob, 'photo.jpg')
    },
    close() {
      resizing.disconnect()
      stage.destroy()
    },
  }

  function boxOf(mark: Konva.Group) {
    return mark.getClientRect({ relativeTo: marks, skipShadow: true })
  }

  function moveInside(mark: Konva.Group) {
    const box = boxOf(mark)
    mark.move({ x: stepInside(box.x, box.width, width), y: stepInside(box.y, box.height, height) })
  }
}

const stepInside = (start: number, length: number, room: number) => Math.max(-start, Math.min(0, room - length - start))

/** An image that may be drawn and exported. One that comes straight from the business server wouldn't be, on phones. */
export async function loadImage(url: string) {
  const file = URL.createObjectURL(await (await fetch(url)).blob())
  try {
    const image = Object.assign(new Image(), { src: file })
    await image.decode()
    return image
  } finally {
    URL.revokeObjectURL(file)
  }
}
