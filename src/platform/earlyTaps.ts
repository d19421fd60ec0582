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

/** How long that takes, for what moves under the finger without an animation. */
export const settleTime = () => parseFloat(getComputedStyle(document.documentElement).getPropertyValue('--settle')) * 1000

/**
 * A sheet that rises under the finger would take the second of two quick taps: a question answered unread, a random
 * option chosen. So for a moment, and while it closes, a shield lies over it. The ground around it is no different,
 * but there the tap would still reach Vant's own listener, which closes the sheet.
 */
export function useEarlyTaps() {
  const end = (event: Event) => {
    const risen = (event.target as Element).closest('.van-popup, .van-overlay')
    if (!risen || (getComputedStyle(risen, '::after').pointerEvents === 'none' && !isEarly(event, ...riseOf(risen)))) return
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
