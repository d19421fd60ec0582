import { ref, shallowRef } from 'vue'
import { RequestError, type ResponseEnvelope } from '@/common/request'

/** `idle`: there may be more to load; `done`: all rows are here. */
export type ListState = 'idle' | 'loading' | 'done' | 'error'

type Page<Row> = Pick<ResponseEnvelope<readonly Row[] | null | undefined>, 'data' | 'total'>

export interface PagedListOptions<Row> {
  /** Asks for a page, counted from 1. A reply without a `total` is the whole list. */
  load(page: number): Promise<Page<Row>>
}
export type PagedList<Row> = ReturnType<typeof usePagedList<Row>>

/** A list that comes page by page; `PagedRows` draws it. */
export function usePagedList<Row>({ load }: PagedListOptions<Row>) {
  const rows = shallowRef<readonly Row[]>([])
  const total = ref(0)
  const state = ref<ListState>('idle')
  let next = 1
  let latest = 0

  async function loadNext() {
    const request = ++latest
    const page = next
    state.value = 'loading'
    try {
      const reply = await load(page)
      if (request !== latest) return
      const added = reply.data ?? []
      rows.value = [...(page === 1 ? [] : rows.value), ...added]
      total.value = reply.total ?? rows.value.length
      next = page + 1
      state.value = added.length && rows.value.length < total.value ? 'idle' : 'done'
    } catch (error) {
      if (request === latest) state.value = 'error'
      // `state` says that a request failed, and the user knows. Anything else is a fault of the caller's.
      if (!(error instanceof RequestError)) throw error
    }
  }

  /** Starts again at page 1; the present rows stay until the reply. */
  function reload() {
    next = 1
    return loadNext()
  }

  /** Loads the next page, or once more the one that failed. */
  async function more() {
    if (state.value === 'idle' || state.value === 'error') await loadNext()
  }

  /** Empties the list and drops what is under way. */
  function clear() {
    latest++
    next = 1
    rows.value = []
    total.value = 0
    state.value = 'idle'
  }

  return { rows, total, state, reload, more, clear }
}
