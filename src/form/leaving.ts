import { onScopeDispose, shallowRef, watch } from 'vue'
import { back } from '@/common/back'
import { pages, usePage } from '@/platform/pages'
import { pendingItems } from '@/store/modal'
import { handleNext, tellTodoLists } from '@/todo/navigator'
import { useFormHost } from './host'

export type Leaving = ReturnType<typeof useLeaving>

/** The way on from a form that is through, and the word to whoever shows its record. */
export function useLeaving() {
  const { entry, visible } = usePage()
  const host = useFormHost()

  /** What comes next. A page under another one waits with it until the user has come back; a form that a page holds doesn't wait. */
  const next = shallowRef<() => unknown>()
  watch(
    () => (host || visible.value) && next.value,
    (goOn) => {
      if (!goOn) return
      next.value = undefined
      goOn()
    },
  )

  async function goOn(goNext: boolean) {
    if (!goNext) back()
    // Without a next item that opens here, the list is where the user goes on.
    else if (!(await handleNext())) next.value = back
  }
  const leave = (goNext: boolean) => void (next.value = host?.done ?? (() => goOn(goNext)))

  let timer: ReturnType<typeof setTimeout> | undefined
  const below = pages[pages.indexOf(entry) - 1]
  let isOutdated = false
  onScopeDispose(() => {
    clearTimeout(timer)
    if (isOutdated && below && pages.includes(below)) below.operations.getList?.(1)
  })
  /** Goes on after a second, in which the user can read that it has worked. */
  const leaveBy = (way: () => unknown) => void (timer = setTimeout(() => (next.value = way), 1000))

  /** The list below loads at once: the user may be back there in a moment. So does each to-do list, which lets go of an item that is through. */
  function tellStored(isThrough = true) {
    if (host) return
    isOutdated = false
    tellTodoLists(isThrough ? pendingItems.get(entry)?.row : undefined)
    if (below?.route !== 'components/toDo/toDo') below?.operations.getList?.(1)
  }

  /** The record has gone on, or may be stored, and the list below doesn't know: it reloads when this page goes, however the user leaves it. */
  const tellOutdated = () => void (isOutdated = !host)

  return { leave, leaveBy, tellStored, tellOutdated }
}
