import { shallowRef } from 'vue'
import { forgetKept, keptOn } from '@/common/interruptedForms'
import { onPageShow, openPage, type Route } from '@/platform/pages'
import { chooseAction } from '@/platform/ui'
import { hintDel } from '@/store/modal'

type Waiting = ReturnType<typeof keptOn>[number]

/** The records that were begun on a page, each with a query of its own, and couldn't be sent yet. `prepare` runs before one of them opens. */
export function useWaiting(recordPage: Route, prepare?: (one: Waiting) => unknown) {
  const waiting = shallowRef<Waiting[]>([])
  const look = () => (waiting.value = keptOn(recordPage.slice(1)))
  onPageShow(look)
  async function goOn(one: Waiting) {
    const choice = await chooseAction(['继续提交', '删除'])
    if (choice === 0) {
      prepare?.(one)
      openPage(recordPage, one.query)
    }
    if (choice === 1 && (await hintDel())) forgetKept(one.key)
    look()
  }
  return { waiting, goOn }
}
