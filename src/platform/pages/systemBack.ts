import { App } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
import { watch } from 'vue'
import { pages, pressBack } from './stack'

/** Brings the phone's and the browser's back buttons and the swipe from the left edge to the page stack. */
export function listenToBack() {
  if (Capacitor.getPlatform() === 'android') {
    void App.addListener('backButton', () => pressBack() === 'leave app' && void App.exitApp())
  } else {
    followBrowserHistory()
  }
  if (Capacitor.getPlatform() === 'ios') swipeFromEdge()
}

/**
 * The browser's history holds one entry a page and follows the stack, which is what counts.
 * Steps are taken one at a time: a traversal takes effect later, and an entry pushed meanwhile
 * would be lost. Old entries are walked again rather than pushed anew, because browsers skip
 * entries that were pushed without a tap.
 */
function followBrowserHistory() {
  let depth = 1
  let entries = 1
  let travelling = false
  history.replaceState({ depth }, '')

  function follow() {
    if (travelling || !pages.length || depth === pages.length) return
    if (depth === entries && depth < pages.length) {
      entries = ++depth
      history.pushState({ depth }, '')
      follow()
    } else {
      travelling = true
      history.go(Math.min(entries, pages.length) - depth)
    }
  }

  addEventListener('popstate', ({ state }: PopStateEvent) => {
    const pressed = !travelling && state?.depth < depth
    depth = state?.depth ?? 1
    travelling = false
    if (pressed) pressBack()
    follow()
  })
  watch(() => pages.length, follow, { flush: 'sync' })
}

/** On iOS a finger drawn in from the left edge goes back. */
function swipeFromEdge() {
  let start: Touch | undefined
  addEventListener('touchstart', ({ touches }) => {
    const touch = touches[0]
    start = touches.length === 1 && touch && touch.clientX < 20 ? touch : undefined
  })
  addEventListener('touchend', ({ changedTouches }) => {
    const end = changedTouches[0]
    if (!start || !end) return
    const right = end.clientX - start.clientX
    if (right > 80 && right > 2 * Math.abs(end.clientY - start.clientY)) pressBack()
  })
}
