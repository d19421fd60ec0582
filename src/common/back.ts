import { watch } from 'vue'
import { currentPage, goBack, pageBelow, type PageOperations } from '@/platform/pages'
import { openDialog, ui, type DialogOptions } from '@/platform/ui'

/**
 * Leaves the page. `refresh` reloads the list of the page below, or calls the operation that it names;
 * with `navigate` false the page stays.
 */
export function back(refresh: boolean | string = false, navigate = true) {
  const name = refresh === true ? 'getList' : refresh
  if (name) {
    const operation = pageBelow()?.operations[name as keyof PageOperations] as ((page: number) => unknown) | undefined
    if (operation) void operation(1)
    else console.warn(`无${name}方法`)
  }
  if (navigate) goBack()
}

/** Half a form is a lot of typing to lose by a slip of the thumb. The question goes with its page: above the next one no answer would do anything. */
export function givesUpEntry(question: DialogOptions = { title: '放弃填写的内容？', confirmText: '放弃', cancelText: '继续填写' }) {
  const answer = openDialog(question)
  const end = watch(currentPage, () => ui.dialog?.answer(false), { flush: 'sync' })
  return answer.finally(end)
}

/** Asks before a page is left. */
export async function leaveIfSure(leave: () => unknown) {
  if (await givesUpEntry()) leave()
}
