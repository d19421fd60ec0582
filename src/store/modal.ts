import { reactive, watch } from 'vue'
import { currentPage, type PageEntry } from '@/platform/pages'
import { readStorage } from '@/platform/storage'
import type { TodoRow, TodoWalk } from '.'

/** The open items that wait for the user, by their page. One that he has opened from the list lies on a walk: the next one can follow it. */
export const pendingItems = new WeakMap<PageEntry, { row: TodoRow; walk?: TodoWalk }>()
export const hasNext = (page = currentPage()) => Boolean(page && pendingItems.get(page)?.walk)

export interface HintOptions {
  title?: string
  content?: string
  /** Offers "提交并下一条" on a form that came from the pending items. */
  isNextRow?: boolean
  cancelText?: string
  cancelColor?: string
  cancelBackgroundColor?: string
  confirmText?: string
  confirmColor?: string
  confirmBackgroundColor?: string
}

/** What the user chose; going on to the next item is the caller's business. */
export interface Confirmation {
  goNext: boolean
}

const buttons = {
  cancelText: '取消',
  cancelColor: '#333333',
  cancelBackgroundColor: '#F2F4F4',
  confirmText: '确定',
  confirmColor: '#1672F6',
  confirmBackgroundColor: '#F2F4F4',
}

/** State of the confirmation dialog. The app shell draws the one dialog there is, above all pages. */
export const modalStore = reactive({
  show: false,
  /** Counts the questions, so that each is drawn anew. */
  count: 0,
  title: '',
  content: '',
  ...buttons,
  isNextRow: false,
  confirmType: 'right' as 'left' | 'right',
})

let answer: ((choice: Confirmation | undefined) => void) | undefined

function settle(choice?: Confirmation) {
  modalStore.show = false
  answer?.(choice)
  answer = undefined
}

export const cancelModal = () => settle()
export const confirmModal = (goNext: boolean) => settle({ goNext })

// The question belongs to the page that asked it and goes with it, before the next page can ask its own.
watch(() => currentPage()?.key, cancelModal, { flush: 'sync' })

function ask(options: HintOptions): Promise<Confirmation | undefined> {
  settle()
  const given = Object.fromEntries(Object.entries(options).filter(([, value]) => value !== undefined))
  Object.assign(modalStore, { title: '', content: '' }, buttons, given, {
    isNextRow: Boolean(options.isNextRow) && hasNext(),
    confirmType: readStorage('confirmType') ?? 'right',
    show: true,
    count: modalStore.count + 1,
  })
  return new Promise((resolve) => (answer = resolve))
}

/**
 * Asks before a submit; nothing comes back when the user cancels.
 * Own options are a whole set: a title that they leave out is not taken from the defaults.
 */
export const hintSub = (options: HintOptions = { title: '确认提交吗？', content: '提交过后，当前信息将无法修改，请谨慎操作。', isNextRow: true }) =>
  ask(options)

/** Asks before a deletion. */
export const hintDel = async (options: HintOptions = { title: '确认删除吗？', content: '请确认无误后，再删除！' }) =>
  Boolean(await ask({ confirmColor: '#df334f', ...options, isNextRow: false }))
