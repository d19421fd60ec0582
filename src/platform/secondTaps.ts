import { onMounted, onUnmounted } from 'vue'

/** Within this time nobody has read what has come up under the finger. */
const quick = 350
const near = 30

/** The button, link or row that a tap there hits, as a whole: what is drawn inside it may change with each tap. */
function thingAt(x: number, y: number) {
  const hit = document.elementFromPoint(x, y)
  return hit?.closest('a, button, label, [role=button], [role=link], .tappable') ?? hit
}

/**
 * Of two quick taps on one place the second counts only if what was tapped first is still there. A question would
 * be answered unread, the next row go along with the removed one, and the way back lead two pages back.
 */
export function useSecondTaps() {
  let first = { x: 0, y: 0, at: -Infinity, thing: null as Element | null }

  function endSecond(event: MouseEvent | TouchEvent) {
    const { clientX: x, clientY: y } = 'changedTouches' in event ? event.changedTouches[0]! : event
    // The time of the tap itself: a busy phone handles it late.
    const at = event.timeStamp
    if (at - first.at < quick && Math.hypot(x - first.x, y - first.y) < near && thingAt(first.x, first.y) !== first.thing) {
      event.stopPropagation()
      event.preventDefault()
    } else if (event.type === 'click') first = { x, y, at, thing: thingAt(x, y) }
  }
  // A click that comes from the keyboard (`detail` is 0) has no place on the screen, and always counts.
  const onClick = (event: MouseEvent) => event.detail && endSecond(event)
  onMounted(() => {
    addEventListener('click', onClick, true)
    // The photo viewer closes on `touchend`, which comes before the click.
    addEventListener('touchend', endSecond, true)
  })
  onUnmounted(() => {
    removeEventListener('click', onClick, true)
    removeEventListener('touchend', endSecond, true)
  })
}
