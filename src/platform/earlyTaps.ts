import { onMounted, onUnmounted } from 'vue'
import './earlyTaps.css'

/**
 * Whether a tap was made before what lies under the finger had stood there for a while, whenever the phone comes to it:
 * a busy one deals with taps late.
 */
export const isEarly = ({ timeStamp }: Event, cameAt: number, settles: number) =>
  timeStamp < cameAt + settles &&
  // Where the clock of the events is wrong, it must not stay closed.
  performance.now() < cameAt + 2000

/** For how many milliseconds what has just come takes no taps. */
export const settlingTime = (of: '--settle' | '--page-settle') => parseFloat(getComputedStyle(document.documentElement).getPropertyValue(of)) * 1000

let removedAt = -Infinity
/** Takes an element out of its list. The next one has its place then: a second quick tap would take that along. */
export function removeByTap(tap: Event, remove: () => unknown) {
  if (isEarly(tap, removedAt, settlingTime('--settle'))) return
  removedAt = performance.now()
  remove()
}

/**
 * A sheet that rises under the finger would take the second of two quick taps: a question answered unread, a random
 * option chosen. So for a moment, and while it closes, a shield lies over it. The ground around it is no different,
 * but there the tap would still reach Vant's own listener, which closes the sheet.
 */
export function useEarlyTaps() {
  /** The last tap that a sheet took. */
  let taken: { sheet: Element; tap: MouseEvent; settles: number } | undefined
  /** A page may take its sheet away at once, and then no shield is left for the second tap. One elsewhere is meant. */
  const isSecond = (event: MouseEvent) =>
    taken !== undefined &&
    !taken.sheet.isConnected &&
    isEarly(event, taken.tap.timeStamp, taken.settles) &&
    Math.hypot(event.clientX - taken.tap.clientX, event.clientY - taken.tap.clientY) < 30

  function isMeant(event: MouseEvent) {
    const risen = (event.target as Element).closest('.van-popup, .van-overlay')
    if (!risen) return !isSecond(event)
    const [cameAt, settles] = riseOf(risen)
    if (getComputedStyle(risen, '::after').pointerEvents !== 'none' || isEarly(event, cameAt, settles)) return false
    taken = { sheet: risen, tap: event, settles }
    return true
  }
  const end = (event: MouseEvent) => {
    if (isMeant(event)) return
    event.stopPropagation()
    event.preventDefault()
  }
  onMounted(() => addEventListener('click', end, true))
  onUnmounted(() => removeEventListener('click', end, true))
}

/** When a sheet came up, and how long it takes to be read, as its shield knows. */
function riseOf(risen: Element): [cameAt: number, settles: number] {
  const shield = risen.getAnimations({ subtree: true }).find((animation) => {
    const { target, pseudoElement } = animation.effect as KeyframeEffect
    return target === risen && pseudoElement === '::after'
  })
  return [Number(shield?.startTime ?? -Infinity), Number(shield?.effect!.getTiming().duration ?? 0)]
}
