import { shallowRef } from 'vue'
import { forgetKept, keptOn } from '@/common/interruptedForms'
import { onPageShow, openPage, type Route } from '@/platform/pages'
import { chooseAction } from '@/platform/ui'
import { hintDel } from '@/store/modal'

type Waiting = ReturnType<typeof keptOn>[number]

/** The records that were begun on a page, each with a query of its own, and couldn't be sent yet. */
export function useWaiting(recordPage: Route) {
  const waiting = shallowRef<Waiting[]>([])
  const look = () => (waiting.value = keptOn(recordPage.slice(1)))
  onPageShow(look)
  async function goOn({ key, query }: Waiting) {
    const choice = await chooseAction(['继续提交', '删除'])
    if (choice === 0) openPage(recordPage, query)
    if (choice === 1 && (await hintDel())) forgetKept(key)
    look()
  }
  return { waiting, goOn }
}
