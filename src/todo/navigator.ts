import * as api from '@/api'
import { back } from '@/common/back'
import { takePages } from '@/common/interruptedForms'
import { get, inPassing, isRefusal, pathWithId, post, quietly, RequestError } from '@/common/request'
import { readNotice } from '@/common/viewNotice'
import { currentPage, openPage, pages, queryText, replacePage, type QueryInput, type Route } from '@/platform/pages'
import { loading, openDialog, toast } from '@/platform/ui'
import { keep, store, type TodoQuery, type TodoRow, type TodoWalk } from '@/store'
import { pendingItems } from '@/store/modal'
import { decide, isCarbonCopy, type Circumstances, type Decision } from './decide'
import type { BusinessRecord, RecordSource } from './routes'
import { planNext, readOn } from './stepping'

export interface Opening extends Circumstances {
  /** What the user reads when only the desktop client handles the row. */
  desktopHint?: string
  /** The way on through the list that the row stands in. */
  walk?: TodoWalk
}

/** Opens the page of a to-do row on top of the current one. The row may come from any list. */
export const openRow = (row: TodoRow, opening: Opening = {}) => follow(row, openPage, opening, () => toast('跳转失败，请联系管理员！', { duration: 3000 }))

/**
 * Opens an item's page. Where its form is open below, since a notice has led away from it, the page takes that one's place: what was typed
 * there and in an item above comes back. The form itself may be outdated.
 */
function openOnce(open: Open, to: Route, query: QueryInput = {}) {
  const asked = JSON.stringify(queryText(query))
  const place = pages.findIndex((page) => `/${page.route}` === to && JSON.stringify(page.query) === asked)
  // What is being sent stays.
  if (place < 0 || pages.slice(place).some(({ held }) => held)) open(to, query)
  else void takePages(() => replacePage(to, query, place))
}

/** Opens a row of the to-do centre. Where it waits, the user can go on from there through its list. */
export function openListed(row: TodoRow, rows: readonly TodoRow[], query: TodoQuery) {
  const walk = query.type === 0 ? { query, rows, row, reading: Promise.resolve() } : undefined
  return openRow(row, { tab: query.type, walk })
}

/** Makes `row` the present one. When few are left behind it, further ones are read in the background. */
function stepTo(walk: TodoWalk, row: TodoRow) {
  const { fetchPage } = planNext(walk.rows, row)
  walk.row = row
  walk.reading = fetchPage ? readFurther(walk, fetchPage) : Promise.resolve()
  // A step that needs these rows tries again.
  walk.reading.catch(() => {})
  return walk
}

async function readFurther(walk: TodoWalk, from: number) {
  const { query, rows, row } = walk
  const further = await readOn(rows, row, from, (page) => post<TodoRow[]>(api.WAITING_LIST, { ...query, page }))
  // Unless the user has gone on meanwhile: that step reads for itself.
  if (walk.row === row) walk.rows = further
}

/** Has each to-do list read itself: a notice opens a further one. On a slow network a handled item would stand there for another tap until then. */
export function tellTodoLists({ handleId }: TodoRow = {}) {
  for (const page of pages) {
    const walk = pendingItems.get(page)?.walk
    // Who has gone on through a further list isn't led to the same items once more.
    if (walk && walk.row.handleId !== handleId) walk.rows = walk.rows.filter((row) => row.handleId !== handleId)
    if (page.route !== 'components/toDo/toDo') continue
    page.operations.getList?.(1)
    if (handleId) page.operations.letGo?.(handleId)
  }
}

/**
 * Opens the next item in place of the current page. When there is none it offers the way back;
 * with `showClose` the user may also stay. Tells whether it has left the page:
 * a form that has been sent must not stay when the next item can't be opened here.
 */
export async function handleNext(showClose = false) {
  const from = currentPage()
  try {
    await step(showClose)
  } catch (error) {
    // The user has been told.
    if (!(error instanceof RequestError)) throw error
  }
  return !pages.some((page) => page === from)
}

async function step(showClose: boolean) {
  const from = currentPage()
  const leave = () => currentPage() === from && back()
  const walk = from && pendingItems.get(from)?.walk
  const next = () => walk && planNext(walk.rows, walk.row).next
  if (walk && !next()) await loading(walk.reading.catch(() => stepTo(walk, walk.row).reading))
  if (currentPage() !== from) return

  const row = next()
  if (!walk || !row) {
    const content = '已无下一条数据，是否返回待办页面？'
    if (await openDialog({ title: '温馨提示', content, cancelText: showClose ? '取消' : '' })) leave()
    return
  }
  await follow(row, replacePage, { tab: 0, walk }, () => {
    toast('跳转下一条失败，请联系管理员，将为您关闭页面！', { duration: 3000 })
    setTimeout(leave, 3000)
  })
}

type Open = (to: Route, query?: QueryInput) => unknown

/** What is being opened: the page and the row's own words, since some lists make their rows anew, and how many taps have asked for it. */
let opening: { tapped: string; asks: number } | undefined
export const isOpening = () => Boolean(opening)

/** The item that the user has worked on last. */
let latest: TodoRow = {}

/** A push may tell of an item that the user finds by himself: it isn't opened once more when he is through with it. */
export function forgetNotice({ id } = latest) {
  if (id && id === store.payloadInfo.id) keep('payloadInfo', {})
}

async function follow(row: TodoRow, open: Open, { desktopHint, walk, ...circumstances }: Opening, onFault: () => unknown) {
  const from = currentPage()
  const tapped = JSON.stringify([from?.key, row])
  // On a poor network one taps again, and a request may be lost: the first answer opens it.
  const mine = opening?.tapped === tapped ? opening : (opening = { tapped, asks: 0 })
  mine.asks++
  /**
   * Also what can't be opened here is passed by. Where no answer came, it is still the next one.
   * What further rows lack would be read of the item that has come.
   */
  const pass = () => walk && quietly(() => stepTo(walk, row))
  try {
    const decision = decide(row, circumstances)
    if (decision.kind === 'desktop') {
      pass()
      return toast(desktopHint ?? '请前往PC端处理', { icon: 'error' })
    }
    const show = await prepare(decision, (to, query) => {
      openOnce(open, to, query)
      if (circumstances.tab === 0) pendingItems.set(currentPage()!, { row, walk })
    })
    // Unless another row has been tapped meanwhile, or the page left, or sent: its own way on follows.
    if (mine !== opening || currentPage() !== from || from?.held) return
    opening = undefined
    pass()
    forgetNotice((latest = row))
    const isRead = await show()
    // Among what was handled it has been read: that list stays where its user looks something up. A document that didn't arrive stays for another tap.
    if (isRead && isCarbonCopy(row) && circumstances.tab !== 2) void inPassing(() => markRead(row))
  } catch (error) {
    if (isRefusal(error) && mine === opening) pass()
    if (error instanceof RequestError) throw error
    console.error(error)
    onFault()
  } finally {
    if (!--mine.asks && mine === opening) opening = undefined
  }
}

/** Asks the server what it has to be asked, and returns what is left to do. */
async function prepare(decision: Exclude<Decision, { kind: 'desktop' }>, open: Open): Promise<() => unknown> {
  if (decision.kind === 'notice') return readNotice(decision.path, decision.body, '处罚通知')
  const { route, query } = decision.kind === 'open' ? decision.to : decision.to(await readRecord(decision.from))
  return () => (open(route, query), true)
}

async function readRecord(from: RecordSource) {
  const request = 'body' in from ? post<BusinessRecord>(from.path, from.body) : get<BusinessRecord>(pathWithId(from.path, from.id))
  return (await request).data ?? {}
}

async function markRead(row: TodoRow) {
  await post(pathWithId(api.handle, row.handleId))
  tellTodoLists(row)
}
