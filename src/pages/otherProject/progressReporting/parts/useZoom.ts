import { computed, ref } from 'vue'

interface Point {
  x: number
  y: number
}

/** Where a finger is, seen from the top centre of what it moves: that zooms from there. */
function pointOf({ clientX, clientY, currentTarget }: PointerEvent): Point {
  const { left, width, top } = (currentTarget as HTMLElement).getBoundingClientRect()
  return { x: clientX - left - width / 2, y: clientY - top }
}

/** Moves what lies under one finger, and zooms it between two. */
export function useZoom() {
  const fingers = new Map<number, Point>()
  const offset = ref<Point>({ x: 0, y: 0 })
  const scale = ref(1)
  /** The finger has moved: what it lifts from wasn't tapped. */
  let hasMoved = false

  /** The point between the fingers, and how far they are apart. */
  function hold() {
    const [first, second = first] = [...fingers.values()] as [Point, Point?]
    return { x: (first.x + second.x) / 2, y: (first.y + second.y) / 2, spread: Math.hypot(first.x - second.x, first.y - second.y) }
  }

  function press(event: PointerEvent) {
    if (!fingers.size) hasMoved = false
    fingers.set(event.pointerId, pointOf(event))
  }
  function move(event: PointerEvent) {
    const { pointerId, currentTarget } = event
    const from = fingers.get(pointerId)
    if (!from) return
    const to = pointOf(event)
    if (!hasMoved && Math.hypot(to.x - from.x, to.y - from.y) < 6) return
    if (!hasMoved) (currentTarget as HTMLElement).setPointerCapture(pointerId)
    hasMoved = true
    const before = hold()
    fingers.set(pointerId, to)
    const now = hold()
    const former = scale.value
    if (fingers.size > 1) scale.value = Math.min(4, Math.max(0.5, (former * now.spread) / (before.spread || 1)))
    // What lay between the fingers stays there.
    const growth = scale.value / former
    offset.value = { x: now.x - (before.x - offset.value.x) * growth, y: now.y - (before.y - offset.value.y) * growth }
  }
  const lift = ({ pointerId }: PointerEvent) => void fingers.delete(pointerId)
  function swallow(event: MouseEvent) {
    if (hasMoved) event.stopPropagation()
    hasMoved = false
  }
  const transform = computed(() => `translate(${offset.value.x}px, ${offset.value.y}px) scale(${scale.value})`)
  return { transform, offset, listeners: { pointerdown: press, pointermove: move, pointerup: lift, pointercancel: lift }, swallow }
}
