import { onUnmounted, ref, watch, type Ref } from 'vue'

const most = 5

interface Point {
  x: number
  y: number
}

/**
 * Lets fingers move and enlarge what lies in an area, and tells of taps. `content` starts in the middle of the area;
 * `style` moves it from there.
 */
export function useZoom(area: Ref<HTMLElement | null>, content: Ref<HTMLElement | null>, onTap: (point: Point) => unknown) {
  const view = ref({ x: 0, y: 0, scale: 1 })
  const reset = () => (view.value = { x: 0, y: 0, scale: 1 })

  const fingers = new Map<number, Point>()
  /** Where the finger came down, as long as this may become a tap. */
  let start: Point | undefined

  const middle = () => {
    const all = [...fingers.values()]
    return { x: all.reduce((sum, { x }) => sum + x, 0) / all.length, y: all.reduce((sum, { y }) => sum + y, 0) / all.length }
  }
  const spread = () => {
    const [one, other] = [...fingers.values()]
    return other ? Math.hypot(one!.x - other.x, one!.y - other.y) : 1
  }

  /** Moves what was under one point to another one, with what lies around it enlarged. */
  function move(from: Point, to: Point, zoom: number) {
    const { x, y, scale } = view.value
    const next = Math.min(most, Math.max(1, scale * zoom))
    const box = content.value!.getBoundingClientRect()
    const frame = area.value!.getBoundingClientRect()
    // The middle of the area always shows some of the content, so that it can't get lost.
    const along = (now: number, left: number, size: number, frameStart: number, frameSize: number, before: number, after: number) => {
      const moved = after - ((before - left) * next) / scale
      const centre = frameStart + frameSize / 2
      return now + Math.min(centre, Math.max(centre - (size * next) / scale, moved)) - left
    }
    view.value = {
      x: along(x, box.left, box.width, frame.left, frame.width, from.x, to.x),
      y: along(y, box.top, box.height, frame.top, frame.height, from.y, to.y),
      scale: next,
    }
  }

  function down(event: PointerEvent) {
    const point = { x: event.clientX, y: event.clientY }
    start = fingers.size ? undefined : point
    fingers.set(event.pointerId, point)
  }
  function slide(event: PointerEvent) {
    if (!fingers.has(event.pointerId)) return
    const [from, width] = [middle(), spread()]
    fingers.set(event.pointerId, { x: event.clientX, y: event.clientY })
    if (start && Math.hypot(event.clientX - start.x, event.clientY - start.y) < 8) return
    start = undefined
    move(from, middle(), spread() / width)
  }
  function up(event: PointerEvent) {
    if (!fingers.delete(event.pointerId)) return
    if (start && event.type === 'pointerup') onTap(start)
    start = undefined
  }

  const listeners = new AbortController()
  watch(
    area,
    (element) => {
      const { signal } = listeners
      element?.addEventListener('pointerdown', down, { signal })
      // A finger may leave the area and come back.
      addEventListener('pointermove', slide, { signal })
      addEventListener('pointerup', up, { signal })
      addEventListener('pointercancel', up, { signal })
    },
    { once: true },
  )
  onUnmounted(() => listeners.abort())

  return { view, reset }
}
