import { Ellipse } from 'konva/lib/shapes/Ellipse'
import { Rect } from 'konva/lib/shapes/Rect'
import { penLine, type Drawing } from '@/components/PhotoBoard/photoBoard'

interface Box {
  x: number
  y: number
  width: number
  height: number
}
export interface Covering extends Drawing {
  /** All that is kept of the photo. */
  cut?: Box
}

const colour = '#fff'
/** Width of the dark frame around a cut, enough for all that the cut takes away. */
const frame = 2000

const boxOf = (x: number, y: number, toX: number, toY: number): Box => ({
  x: Math.min(x, toX),
  y: Math.min(y, toY),
  width: Math.abs(toX - x),
  height: Math.abs(toY - y),
})

/** What a finger does to a photo from its first point on. */
export const tools: Record<'遮盖' | '矩形' | '圆形' | '裁剪', (x: number, y: number) => Covering> = {
  遮盖: (x, y) => penLine(x, y, { stroke: colour, strokeWidth: 18 }),
  矩形(x, y) {
    const shape = new Rect({ fill: colour })
    return { shape, extend: (...to) => shape.setAttrs(boxOf(x, y, ...to)) }
  },
  圆形(x, y) {
    const shape = new Ellipse({ fill: colour, radiusX: 0, radiusY: 0 })
    return {
      shape,
      extend(...to) {
        const { width, height, ...corner } = boxOf(x, y, ...to)
        shape.setAttrs({ x: corner.x + width / 2, y: corner.y + height / 2, radiusX: width / 2, radiusY: height / 2 })
      },
    }
  },
  裁剪(x, y) {
    const shape = new Rect({ stroke: 'rgb(0 0 0 / 60%)', strokeWidth: 0 })
    const covering: Covering = {
      shape,
      extend(...to) {
        const cut = boxOf(x, y, ...to)
        // A tap is no cut: it would leave nothing of the photo.
        const isCut = Math.min(cut.width, cut.height) > 20
        covering.cut = isCut ? cut : undefined
        shape.setAttrs({ x: cut.x - frame / 2, y: cut.y - frame / 2, width: cut.width + frame, height: cut.height + frame, strokeWidth: isCut ? frame : 0 })
      },
    }
    return covering
  },
}
