import { onScopeDispose, ref, watch, type InjectionKey, type Ref } from 'vue'
import { isOnline, onOnlineAgain } from '@/platform/network'
import { hasPopup } from '@/platform/pages'
import { currentTime } from './time'

export const halfHour = 30 * 60_000

/**
 * Runs when the app, which is hardly ever closed, is seen again on another day, or after half an hour: colleagues have gone on meanwhile.
 * Where somebody is choosing in a pop-up, the network isn't there yet or the page isn't in sight, that waits until the app or the page is
 * seen or the network is back once more. What fails is tried again then.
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
  onReturn(() => {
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
