/** A bar end on a photo: its box in the photo's pixels. What else the server says of it goes back to the server. */
export interface RebarMark {
  /** "custom": the user has set it. */
  type?: string
  location: { left: number; top: number; width: number; height: number }
}
interface Point {
  x: number
  y: number
}

/** How a mark is drawn at a scale; a tiny one still has to be seen, as it counts. */
export function ringOf({ location: { left, top, width, height } }: RebarMark, scale: number) {
  const radius = (Math.min(width, height) * scale) / 2 - 1
  return { x: (left + width / 2) * scale, y: (top + height / 2) * scale, radius: Math.max(radius, 1.5) }
}

/** Fits a number into its ring. */
export const numberSize = (number: number, radius: number) => Math.ceil(radius * (number < 10 ? 1.4 : number < 100 ? 1.2 : 0.9))

/** A tap on a mark removes it, any other one sets a mark of the usual size. */
export function tapMarks(marks: readonly RebarMark[], tap: Point, scale: number): RebarMark[] {
  const rings = marks.map((mark) => ringOf(mark, scale))
  const hit = rings.findIndex(({ x, y, radius }) => Math.hypot(tap.x - x, tap.y - y) <= radius)
  if (hit >= 0) return marks.filter((_, index) => index !== hit)
  const usual = rings.reduce((sum, { radius }) => sum + radius, 0) / rings.length || 5
  const size = (2 * usual) / scale
  return [...marks, { type: 'custom', location: { left: tap.x / scale - size / 2, top: tap.y / scale - size / 2, width: size, height: size } }]
}
