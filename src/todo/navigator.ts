import * as api from '@/api'
import { back } from '@/common/back'
import { takePages } from '@/common/interruptedForms'
import { get, pathWithId, post, RequestError } from '@/common/request'
import { readNotice } from '@/common/viewNotice'
import { currentPage, openPage, pages, queryText, replacePage, type QueryInput, type Route } from '@/platform/pages'
import { loading, openDialog, toast } from '@/platform/ui'
import { keep, store, type TodoQuery, type TodoRow } from '@/store'
import { decide, isCarbonCopy, type Circumstances, type Decision } from './decide'
import type { BusinessRecord, RecordSource } from './routes'
import { planNext, readOn } from './stepping'

export interface Opening extends Circumstances {
  /** What the user reads when only the desktop client handles the row. */
  desktopHint?: string
}

/**
 * Opens the page of a to-do row on top of the current one. The row may come from any list;
 * without a `tab` it counts as one of the to-do centre's present list.
 */
export const openRow = (row: TodoRow, opening?: Opening) => follow(row, openOnce, () => toast('跳转失败，请联系管理员！', { duration: 3000 }), opening)

/**
 * Opens an item's page. Where its form is open below, since a notice has led away from it, the page takes that one's place: what was typed
 * there and in an item above comes back. The form itself may be outdated.
 */
function openOnce(to: Route, query: QueryInput = {}) {
  const asked = JSON.stringify(queryText(query))
  const place = pages.findIndex((page) => `/${page.route}` === to && JSON.stringify(page.query) === asked)
  // What is being sent stays.
  if (place < 0 || pages.slice(place).some(({ held }) => held)) return openPage(to, query)
  return takePages(() => replacePage(to, query, place))
}

/** Opens a row of the to-do centre, from where the user can go on through its list. */
export function openListed(row: TodoRow, list: readonly TodoRow[], query: TodoQuery) {
  store.isNextRow = query.type === 0
  store.isSubmitNextRow = false
  store.todoQuery = { ...query }
  dealNextRow(list, row)
  return openRow(row)
}

/** The row being worked on, and the reading of those that follow it. */
let walk = { row: {} as TodoRow, reading: Promise.resolve() }

/** Makes the row after `row` the next one. When few are left, further ones are read in the background. */
export function dealNextRow(list: readonly TodoRow[], row: TodoRow) {
  const { next, fetchPage } = planNext(list, row)
  store.todoList = [...list]
  store.nextRow = next ?? {}
  walk = { row, reading: fetchPage ? readFurther(list, row, fetchPage) : Promise.resolve() }
  // The user has been told of a failure; a step that needs these rows tries again.
  walk.reading.catch(() => {})
}

async function readFurther(list: readonly TodoRow[], row: TodoRow, from: number) {
  const query = store.todoQuery
  const rows = await readOn(list, row, from, (page) => post<TodoRow[]>(api.WAITING_LIST, { ...query, page }))
  // The user has gone on meanwhile, and that step reads for itself.
  if (walk.row !== row) return
  store.todoList = [...rows]
  store.nextRow = planNext(rows, row).next ?? {}
}

let stepping: Promise<boolean> | undefined

/**
 * Opens the next item in place of the current page. When there is none it offers the way back;
 * with `showClose` the user may also stay. Tells whether it has left the page:
 * a form that has been sent must not stay when the next item can't be opened here.
 */
export const handleNext = (showClose = false) => (stepping ??= leaveFor(showClose).finally(() => (stepping = undefined)))

async function leaveFor(showClose: boolean) {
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
  if (!store.nextRow.id) await loading(walk.reading.catch(readAgain))
  if (currentPage() !== from) return

  const row = store.nextRow
  if (!row.id) {
    const content = '已无下一条数据，是否返回待办页面？'
    if (await openDialog({ title: '温馨提示', content, cancelText: showClose ? '取消' : '' })) leave()
    return
  }
  dealNextRow(store.todoList, row)
  await follow(row, replacePage, () => {
    toast('跳转下一条失败，请联系管理员，将为您关闭页面！', { duration: 3000 })
    setTimeout(leave, 3000)
  })
}

function readAgain() {
  dealNextRow(store.todoList, walk.row)
  return walk.reading
}

type Open = (to: Route, query?: QueryInput) => unknown

let lastTap = 0
/** The item that the user has worked on last. */
let latest: TodoRow = {}

/** A push may tell of an item that the user finds by himself: it isn't opened once more when he is through with it. */
export function forgetNotice({ id } = latest) {
  if (id && id === store.payloadInfo.id) keep('payloadInfo', {})
}

async function follow(row: TodoRow, open: Open, onFault: () => void, { desktopHint, ...opening }: Opening = {}) {
  const tap = ++lastTap
  const from = currentPage()
  try {
    const circumstances = { tab: store.todoQuery.type, ...opening }
    const decision = decide(row, circumstances)
    if (decision.kind === 'desktop') return toast(desktopHint ?? '请前往PC端处理', { icon: 'error' })
    // Among what was handled it has been read: that list stays where its user looks something up.
    const isUnread = isCarbonCopy(row) && circumstances.tab !== 2
    if (isUnread) markRead(row).catch(() => {})
    const show = await prepare(decision, open)
    // Unless another row has been tapped meanwhile, or the page left.
    if (tap !== lastTap || currentPage() !== from) return
    forgetNotice((latest = row))
    const isRead = await show()
    // No page has covered the list, which would reload when that goes. A document that didn't arrive stays there for another tap.
    if (isRead && isUnread && from?.route === 'components/toDo/toDo') from.operations.getList?.(1)
  } catch (error) {
    if (error instanceof RequestError) throw error
    console.error(error)
    onFault()
  }
}

/** Asks the server what it has to be asked, and returns what is left to do. */
async function prepare(decision: Exclude<Decision, { kind: 'desktop' }>, open: Open): Promise<() => unknown> {
  if (decision.kind === 'notice') return readNotice(decision.path, decision.body, '处罚通知')
  const { route, query } = decision.kind === 'open' ? decision.to : decision.to(await readRecord(decision.from))
  return () => open(route, query)
}

async function readRecord(from: RecordSource) {
  const request = 'body' in from ? post<BusinessRecord>(from.path, from.body) : get<BusinessRecord>(pathWithId(from.path, from.id))
  return (await request).data ?? {}
}

async function markRead(row: TodoRow) {
  // The to-do centre reloads when it is shown again.
  store.isSubmitNextRow = true
  await post(pathWithId(api.handle, row.handleId))
}
