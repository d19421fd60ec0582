import Konva from 'konva/lib/Core'
import { Image as Picture } from 'konva/lib/shapes/Image'
import { Line } from 'konva/lib/shapes/Line'
import { mostBytes } from '@/common/chooseImage'
import { localFile, type LocalFile } from '@/platform/files'

/** The board's width in the units of a drawing, whatever the photo and the phone: so a line looks the same on all of them. */
const width = 390

/** What the canvas of an iPhone can hold. */
const mostPixels = 16_000_000
/** Pixels along a drawing. More would only make a large photo slow. */
const sharp = 2048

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
  ground.add(new Picture({ image: scaled(photo, sharp), width, height }))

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
      // From the board to the photo's pixels, and to those on the screen.
      const scale = Math.min(photo.naturalWidth / width, Math.sqrt(mostPixels / (part.width * part.height)))
      const shown = stage.scaleX()
      const area = { x: part.x * shown, y: part.y * shown, width: part.width * shown, height: part.height * shown }
      const pixelRatio = Math.min(scale / shown, sharp / Math.max(area.width, area.height))
      const canvas = newCanvas(part.width * scale, part.height * scale)
      const context = canvas.getContext('2d')!
      context.drawImage(photo, -part.x * scale, -part.y * scale, width * scale, height * scale)
      for (const layer of [lines, marks]) {
        if (layer.hasChildren()) context.drawImage(layer.toCanvas({ ...area, pixelRatio }), 0, 0, canvas.width, canvas.height)
      }
      const encode = (quality: number) => new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
      let blob = await encode(0.85)
      if (blob && blob.size > mostBytes) blob = await encode(0.6)
      if (!blob) throw new Error('The photo is too large for a canvas')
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

const newCanvas = (width: number, height: number) => Object.assign(document.createElement('canvas'), { width: Math.round(width), height: Math.round(height) })

/** A small copy, which is painted anew as fast as the finger moves. */
function scaled(photo: HTMLImageElement, longSide: number) {
  const scale = Math.min(1, longSide / Math.max(photo.naturalWidth, photo.naturalHeight))
  const canvas = newCanvas(photo.naturalWidth * scale, photo.naturalHeight * scale)
  canvas.getContext('2d')!.drawImage(photo, 0, 0, canvas.width, canvas.height)
  return canvas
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
