import { reactive, shallowReactive, watch } from 'vue'
import { currentPage, interceptBack } from './pages/stack'

export interface ToastOptions {
  icon?: 'success' | 'error'
  /** Milliseconds. */
  duration?: number
  /** Over the page's title, where it hides nothing that it speaks of. */
  high?: boolean
  /** Leaves time to read a success that stands there, or a message that is to stay long. */
  waits?: boolean
}

export interface DialogOptions {
  title?: string
  content?: string
  confirmText?: string
  confirmColor?: string
  /** An empty text leaves the button out. */
  cancelText?: string
  cancelColor?: string
}

interface OpenDialog extends DialogOptions {
  answer(confirmed: boolean): void
}

interface ActionsOptions {
  title?: string
  actions: readonly string[]
  answer(index: number | undefined): void
}

/** What lies over all pages; drawn by `UiHost`. */
export const ui = shallowReactive({
  toast: undefined as (ToastOptions & { text: string }) | undefined,
  dialog: undefined as OpenDialog | undefined,
  actions: undefined as ActionsOptions | undefined,
})
interface Loading {
  id: number
  text: string
  /** The page that it belongs to: the others can be used meanwhile. */
  page?: number
  /** Ends the wait, where the user may do without the result. */
  giveUp?(): unknown
}
export const loadings = reactive<Loading[]>([])

/** Tests on a busy machine read slowly: they have messages stay longer. */
const pace = Number(import.meta.env.VITE_READING_TIME ?? 1)

let toastTimer: ReturnType<typeof setTimeout> | undefined
/** How long a failure leaves the present message to its reader. */
let reading = 0

/** Shows a short message; a later one takes its place. */
export function toast(text: string, { icon, duration = 2000, high, waits }: ToastOptions = {}) {
  clearTimeout(toastTimer)
  function show() {
    ui.toast = { text, icon, high }
    reading = duration > 3000 ? 2500 : icon === 'success' ? 1000 : 0
    toastTimer = setTimeout(() => (ui.toast = undefined), duration * pace)
  }
  if (waits && ui.toast && reading) toastTimer = setTimeout(show, reading * pace)
  else show()
}

let lastLoading = 0

/**
 * Shows the loading indicator and returns what ends it. It stays as long as anybody needs it,
 * and keeps taps from its page meanwhile, though not from another one.
 */
export function showLoading(text = '加载中...') {
  const id = ++lastLoading
  loadings.push({ id, text, page: currentPage()?.key })
  return () => {
    const index = loadings.findIndex((loading) => loading.id === id)
    if (index >= 0) loadings.splice(index, 1)
  }
}

/** Shows the loading indicator while `work` runs. */
export async function loading<T>(work: Promise<T>, text?: string): Promise<T> {
  const done = showLoading(text)
  try {
    return await work
  } finally {
    done()
  }
}

/**
 * Shows the loading indicator while something is fetched for the user to see. Whoever goes back meanwhile has given it up: the
 * page stays, and nothing is returned, however late the work ends. The same holds when another page opens.
 */
export async function fetching<T>(work: (onProgress: (share: number) => void) => Promise<T>, text?: string): Promise<T | undefined> {
  const ends = [showLoading(text)]
  const shown = loadings.at(-1)!
  const start = shown.text
  const givenUp = new Promise<undefined>((resolve) => {
    const giveUp = () => {
      resolve(undefined)
      return true
    }
    shown.giveUp = giveUp
    ends.push(interceptBack(giveUp), watch(currentPage, giveUp, { flush: 'sync' }))
  })
  try {
    return await Promise.race([work((share) => (shown.text = `${start}${Math.round(share * 100)}%`)), givenUp])
  } finally {
    ends.forEach((end) => end())
  }
}

/** Asks the user; `true` when the confirming button was tapped. */
export function openDialog(options: DialogOptions): Promise<boolean> {
  ui.dialog?.answer(false)
  return new Promise((resolve) => {
    ui.dialog = {
      ...options,
      answer(confirmed) {
        ui.dialog = undefined
        resolve(confirmed)
      },
    }
  })
}

/** Offers a list of actions; the index of the chosen one, or nothing. */
export function chooseAction(actions: readonly string[], title?: string): Promise<number | undefined> {
  ui.actions?.answer(undefined)
  return new Promise((resolve) => {
    ui.actions = {
      title,
      actions,
      answer(index) {
        ui.actions = undefined
        resolve(index)
      },
    }
  })
}
