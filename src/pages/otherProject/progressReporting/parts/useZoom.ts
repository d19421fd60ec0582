import { computed, ref } from 'vue'

interface Point {
  x: number
  y: number
}

/** Moves what lies under one finger, and zooms it between two. */
export function useZoom() {
  const fingers = new Map<number, Point>()
  const offset = ref<Point>({ x: 0, y: 0 })
  const scale = ref(1)
  /** The finger has moved: what it lifts from wasn't tapped. */
  let hasMoved = false

  const spread = () => {
    const [first, second] = [...fingers.values()]
    return first && second ? Math.hypot(first.x - second.x, first.y - second.y) : 0
  }

  function press({ pointerId, clientX: x, clientY: y }: PointerEvent) {
    if (!fingers.size) hasMoved = false
    fingers.set(pointerId, { x, y })
  }
  function move({ pointerId, clientX: x, clientY: y, currentTarget }: PointerEvent) {
    const from = fingers.get(pointerId)
    if (!from) return
    if (!hasMoved && Math.hypot(x - from.x, y - from.y) < 6) return
    if (!hasMoved) (currentTarget as HTMLElement).setPointerCapture(pointerId)
    hasMoved = true
    const before = spread()
    fingers.set(pointerId, { x, y })
    if (fingers.size > 1) scale.value = Math.min(4, Math.max(0.5, (scale.value * spread()) / (before || 1)))
    else offset.value = { x: offset.value.x + x - from.x, y: offset.value.y + y - from.y }
  }
  const lift = ({ pointerId }: PointerEvent) => void fingers.delete(pointerId)
  function swallow(event: MouseEvent) {
    if (hasMoved) event.stopPropagation()
    hasMoved = false
  }
  const transform = computed(() => `translate(${offset.value.x}px, ${offset.value.y}px) scale(${scale.value})`)
  return { transform, offset, listeners: { pointerdown: press, pointermove: move, pointerup: lift, pointercancel: lift }, swallow }
}
