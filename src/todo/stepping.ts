import type { TodoRow } from '@/store'

/** Rows on a page of the to-do list. */
export const pageSize = 10
/** When no more rows than these are left, the open one included, further ones are fetched. */
const few = 4

type Rows = readonly TodoRow[]
interface Page {
  data?: Rows | null
  /** Rows that the whole list has now. */
  total?: number
}

/** From its last place: a row is in the list twice when another one came in while that was scrolled. */
function rowsFrom(list: Rows, row: TodoRow) {
  const last = list.findLast(({ handleId }) => handleId === row.handleId)
  return last ? list.slice(list.lastIndexOf(last)) : []
}

/** The row after `row` as far as the list is known, and the page to read on from when few are left. */
export function planNext(list: Rows, row: TodoRow): { next?: TodoRow; fetchPage?: number } {
  const left = rowsFrom(list, row)
  const fetchPage = left.length && left.length <= few ? Math.ceil(list.length / pageSize) : undefined
  return { next: left[1], fetchPage }
}

/**
 * Reads on from a page until enough rows follow `row` or the list ends. What has been handled since
 * is still in `list` but gone from the server, where the rows behind it have moved up.
 */
export async function readOn(list: Rows, row: TodoRow, page: number, read: (page: number) => Promise<Page>): Promise<Rows> {
  let reply = await read(page)
  // No row of this page is known: some that nobody has seen have moved up to the pages before it.
  if (page > 1 && !reply.data?.some(isIn(list))) reply = await read((page = 1))
  list = merge(list, reply.data)
  while (planNext(list, row).fetchPage && page * pageSize < (reply.total ?? 0)) {
    reply = await read(++page)
    list = merge(list, reply.data)
  }
  return list
}

function merge(list: Rows, rows: Rows | null | undefined): Rows {
  const isKnown = isIn(list)
  return [...list, ...(rows ?? []).filter((row) => !isKnown(row))]
}

function isIn(list: Rows) {
  const ids = new Set(list.map(({ handleId }) => handleId))
  return ({ handleId }: TodoRow) => ids.has(handleId)
}
