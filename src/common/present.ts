import { onScopeDispose } from 'vue'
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
