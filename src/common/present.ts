import { onScopeDispose, ref } from 'vue'
import { isOnline, onOnlineAgain } from '@/platform/network'
import { hasPopup } from '@/platform/pages'
import { onForeground } from '@/platform/system'
import { currentTime } from './time'

/**
 * Runs when the app, which is hardly ever closed, is seen again on another day. Where somebody is choosing in a pop-up, or the
 * network isn't there yet, that waits until the app is seen or the network is back once more.
 */
export function onNewDay(run: () => unknown) {
  let day = currentTime()
  function look() {
    if (day === currentTime() || document.hidden || !isOnline() || hasPopup()) return
    day = currentTime()
    run()
  }
  const ends = [onForeground(look), onOnlineAgain(look)]
  onScopeDispose(() => ends.forEach((end) => end()))
}

/**
 * The present day or month, and the one that a page shows. That begins with the present one and goes on to the next, which
 * `changed` hears of; another one that the user has chosen stays.
 */
export function usePresent(unit: 'day' | 'month', changed: () => unknown) {
  const now = () => currentTime().slice(0, unit === 'day' ? 10 : 7)
  const present = ref(now())
  const shown = ref(present.value)
  onNewDay(() => {
    const former = present.value
    present.value = now()
    if (shown.value !== former || former === present.value) return
    shown.value = present.value
    changed()
  })
  return { present, shown }
}
