import { onMounted, onUnmounted } from 'vue'
import './earlyTaps.css'

/**
 * A sheet that rises under the finger would take the second of two quick taps: a question answered unread, a random
 * option chosen. So for a moment, and while it closes, a shield lies over it. The ground around it is no different,
 * but there the tap would still reach Vant's own listener, which closes the sheet.
 */
export function useEarlyTaps() {
  const end = (event: Event) => {
    const risen = (event.target as Element).closest('.van-popup, .van-overlay')
    if (!risen || getComputedStyle(risen, '::after').pointerEvents === 'none') return
    event.stopPropagation()
    event.preventDefault()
  }
  onMounted(() => addEventListener('click', end, true))
  onUnmounted(() => removeEventListener('click', end, true))
}
