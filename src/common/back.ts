import { watch } from 'vue'
import { currentPage, goBack, pageBelow, type PageOperations } from '@/platform/pages'
import { chooseAction, openDialog, ui, type DialogOptions } from '@/platform/ui'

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

/** The question goes with its page: above the next one no answer would do anything. */
function withPage<T>(answer: Promise<T>, end: () => unknown) {
  const stop = watch(currentPage, end, { flush: 'sync' })
  return answer.finally(stop)
}

/** Asks what holds for this page alone: a notice that leads away answers with the second choice. */
export const askHere = (question: DialogOptions) => withPage(openDialog(question), () => ui.dialog?.answer(false))

/** Half a sheet is a lot of typing to lose by a slip of the thumb. */
export const givesUpEntry = (question: DialogOptions = { title: '放弃填写的内容？', confirmText: '放弃', cancelText: '继续填写' }) => askHere(question)

/** What is to become of a form that its user leaves: many can't be saved, and not everybody thinks of it. Nothing, if he stays. */
export async function chooseForEntry() {
  const choice = await withPage(chooseAction(['保留到下次', '放弃'], '要保留填写的内容吗？'), () => ui.actions?.answer(undefined))
  return choice === undefined ? undefined : (['keep', 'give up'] as const)[choice]
}
