import { onScopeDispose, ref, watch, type InjectionKey, type Ref } from 'vue'
import { isOnline, onOnlineAgain } from '@/platform/network'
import { hasPopup } from '@/platform/pages'
import { currentTime } from './time'

/**
 * Runs when the app, which is hardly ever closed, is seen again on another day. Where somebody is choosing in a pop-up, or the
 * network isn't there yet, that waits until the app is seen or the network is back once more.
 */
export const onNewDay = (run: () => unknown) => onReturn(run, undefined, Infinity)

export const halfHour = 30 * 60_000

/**
 * The same, also after half an hour out of sight: colleagues have gone on meanwhile. What belongs to a page that isn't in sight
 * waits for that too, and what fails is tried again with the next of these signs.
 */
export function onReturn(run: () => unknown, isInSight: Readonly<Ref<boolean>> = ref(true), awhile = halfHour) {
  let day = currentTime()
  let leftAt = Infinity
  let isDue = false
  async function look() {
    if (document.hidden) return void (leftAt = Math.min(leftAt, Date.now()))
    isDue ||= day !== currentTime() || Date.now() - leftAt >= awhile
    day = currentTime()
    leftAt = Infinity
    if (!isDue || !isOnline() || hasPopup() || !isInSight.value) return
    isDue = false
    await Promise.resolve(run()).catch((error) => {
      isDue = true
      throw error
    })
  }
  watch(isInSight, look)
  document.addEventListener('visibilitychange', look)
  const end = onOnlineAgain(look)
  onScopeDispose(() => {
    document.removeEventListener('visibilitychange', look)
    end()
  })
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

/** The month that the list beside a form shows. What is written in the first days of a month often belongs to the last one, and has to be found there. */
export const listedMonth: InjectionKey<Ref<string>> = Symbol('listed month')
