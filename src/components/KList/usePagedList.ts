import { ref, shallowRef } from 'vue'
import { quietly, RequestError, type ResponseEnvelope } from '@/common/request'

/** `idle`: there may be more to load; `done`: all rows are here. */
export type ListState = 'idle' | 'loading' | 'done' | 'error'

type Page<Row> = Pick<ResponseEnvelope<readonly Row[] | undefined>, 'data' | 'total'>

export interface PagedListOptions<Row> {
  /** Asks for a page, counted from 1. A reply without a `total` is the whole list. */
  load(page: number, limit: number): Promise<Page<Row>>
  /** Rows of a page. */
  limit?: number
  /** Further rows come with a larger first page, which takes the place of the rows shown. */
  grows?: boolean
}
export type PagedList<Row> = ReturnType<typeof usePagedList<Row>>

/** A list that comes page by page; `PagedRows` draws it. */
export function usePagedList<Row>({ load, limit = 10, grows = false }: PagedListOptions<Row>) {
  const rows = shallowRef<readonly Row[]>([])
  const total = ref(0)
  const state = ref<ListState>('idle')
  /** The list couldn't be read again: its rows are still those of before. */
  const isOutdated = ref(false)
  /** Changes when the list begins anew, and is read from its top. */
  const beginning = ref(0)
  let next = 1
  /** Pages that are here. */
  let reached = 0
  let latest = 0

  /** The list says by itself what couldn't be read: 请求失败 would come over a form above it, or in place of 提交成功. */
  const ask = (page: number, limit: number) => quietly(() => load(page, limit))

  /** One page after the other: some servers answer ten rows whatever is asked for, and some go on from the page before. */
  async function readAgain(pages: number, request: number): Promise<Page<Row>> {
    const data: Row[] = []
    for (let page = 1; ; page++) {
      const reply = await ask(page, limit)
      data.push(...(reply.data ?? []))
      const isEnd = page === pages || !reply.data?.length || data.length >= (reply.total ?? 0)
      if (isEnd || request !== latest) return { ...reply, data }
    }
  }

  /** Loads the next page or, when the list is renewed, those that are here. */
  async function loadNext(renewed = 0) {
    const request = ++latest
    const page = renewed || next
    const goesOn = next > 1 && next > reached
    state.value = 'loading'
    try {
      const reply = await (grows ? ask(1, page * limit) : renewed ? readAgain(renewed, request) : ask(page, limit))
      if (request !== latest) return
      const loaded = reply.data ?? []
      const before = goesOn ? rows.value.length : 0
      rows.value = [...(grows || !goesOn ? [] : rows.value), ...loaded]
      if (!goesOn && !renewed) beginning.value++
      isOutdated.value = false
      total.value = reply.total ?? rows.value.length
      reached = page
      next = page + 1
      // A server may count rows that it doesn't hand out: what brings nothing new is the end.
      state.value = rows.value.length > before && rows.value.length < total.value ? 'idle' : 'done'
    } catch (error) {
      if (request === latest) {
        state.value = 'error'
        isOutdated.value = !goesOn && rows.value.length > 0
      }
      // `state` says that a request failed. Anything else is a fault of the caller's.
      if (!(error instanceof RequestError)) throw error
    }
  }

  /** Starts again at page 1; the present rows stay until the reply. A list that has grown comes back as long as it was. */
  function reload() {
    next = grows ? Math.max(reached, 1) : 1
    return loadNext()
  }

  /** Starts again with the first rows only. */
  function restart() {
    next = 1
    return loadNext()
  }

  /** Reads the pages that are here again. Its user stays where he has scrolled to. */
  function renew() {
    next = 1
    return loadNext(Math.max(reached, 1))
  }

  /** Loads the next page, or once more the one that failed. */
  async function more() {
    if (state.value === 'idle' || state.value === 'error') await loadNext()
  }

  /** Empties the list and drops what is under way. */
  function clear() {
    latest++
    next = 1
    reached = 0
    beginning.value++
    rows.value = []
    total.value = 0
    state.value = 'idle'
    isOutdated.value = false
  }

  return { rows, total, state, isOutdated, beginning, reload, restart, renew, more, clear }
}
