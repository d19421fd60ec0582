/*
 * Drives the to-do navigation over the platform's page stack, while settings, storage, file
 * transfers and server requests are replaced. The tests tap rows with `openRow` or `openListed`,
 * go on with `handleNext`, and read the outcome from the open pages, the last toast and the
 * dialog. The stack, `ui` and the mocked `post` are shared by the tests, so each one starts from
 * the reset in `beforeEach`. Where the moment of a reply matters, the test holds the promise
 * itself, and timers go off when the test advances them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { post, RequestError, type ResponseEnvelope } from '@/common/request'
import { DownloadError, downloadFile, openFile } from '@/platform/files'
import { goBack, holdPage, offerOperations, openPage, pages, restartAt, usePageSource } from '@/platform/pages'
import { ui } from '@/platform/ui'
import type { TodoRow } from '@/store'
import { hasNext } from '@/store/modal'
import { handleNext, openListed, openRow, tellTodoLists } from './navigator'

vi.mock('@/settings', () => ({ baseUrl: 'https://server/base' }))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))
vi.mock('@/platform/files', async (original) => ({ ...(await original<object>()), downloadFile: vi.fn(), openFile: vi.fn() }))
// `RequestError`, `isRefusal` and the rest stay real, since the navigator sorts failures with them
// and `handleNext` swallows nothing but a `RequestError`.
vi.mock('@/common/request', async (original) => ({ ...(await original<object>()), get: vi.fn(), post: vi.fn() }))

usePageSource({ isPage: () => true, component: () => ({}), window: () => ({}) })

/**
 * `row` is spread last, so a test can also take a default away, as the broken row does with
 * `businessCode: undefined`.
 */
const item = (id: number, row: TodoRow = {}): TodoRow => ({ id: `${id}`, handleId: `${id}`, businessId: `${id}`, businessCode: 'leave_apply', ...row })
const items = (count: number) => Array.from({ length: count }, (_, index) => item(index + 1))
const notice = item(1, { businessCode: 'e_fire_work', title: '动火作业处罚通知' })
const inspection = (id: number) => item(id, { businessCode: 'e_daily_inspect' })

const listPath = '/app/waitingProcessThing/appGetList'
const answer = (data: unknown, total?: number): ResponseEnvelope => ({ code: 0, data, total })
/** The open pages above the first one, by their record. */
const opened = () => pages.slice(1).map(({ query }) => query.id)
/** Lets everything happen that does not wait for the server. */
const settle = () => vi.advanceTimersByTimeAsync(0)

/** A reply of the server that the test sends when it wants to. */
function lateReply() {
  // The executor runs at once, so `send` is the real `resolve` before the function returns. The
  // reply waits in the mock's queue: call this before the tap that is to receive it.
  let send: (reply: ResponseEnvelope) => void = () => {}
  vi.mocked(post).mockReturnValueOnce(new Promise((resolve) => (send = resolve)))
  return (reply: ResponseEnvelope) => send(reply)
}

beforeEach(() => {
  vi.useFakeTimers()
  // The reset also drops one-time replies that an earlier test left in the queue. Unless a test
  // says otherwise, the server then answers with an empty list.
  vi.mocked(post).mockReset().mockResolvedValue(answer([], 0))
  vi.mocked(downloadFile).mockReset()
  restartAt('/components/toDo/toDo')
  ui.toast = ui.dialog = undefined
})
afterEach(async () => {
  await vi.runAllTimersAsync()
  vi.useRealTimers()
})

// The replies are sent in the order 2, 1, 3. The second opens the page and clears `opening`; the
// first finds it cleared. The third arrives after `goBack`, when the current page is the tapped
// one again, so the cleared `opening` alone keeps it out. The failed fourth tap must not spoil the
// other three.
test('however often an item is tapped, the first answer opens it, once', async () => {
  const replies = [lateReply(), lateReply(), lateReply()]
  const taps = replies.map(() => openRow(inspection(1)))
  vi.mocked(post).mockRejectedValueOnce(new RequestError('请求失败'))
  await expect(openRow(inspection(1))).rejects.toThrow('请求失败')
  replies[1]!(answer({ source: '1' }))
  await taps[1]
  expect(opened()).toEqual(['1'])
  replies[0]!(answer({ source: '1' }))
  await taps[0]
  goBack()
  replies[2]!(answer({ source: '1' }))
  await taps[2]
  expect(opened()).toEqual([])
})

// Each part meets one condition of the check in `follow`: another row has replaced `opening`, the
// current page is no longer `from`, or `from` is held.
test('a reply is dropped when another row has been tapped, or the page left, or while that is being sent', async () => {
  const reply = lateReply()
  const slow = openRow(inspection(1))
  await openRow(item(2))
  goBack()
  reply(answer({ source: '1' }))
  await slow
  expect(opened()).toEqual([])

  const second = lateReply()
  const left = openRow(inspection(3))
  openPage('/pages/notice/index')
  second(answer({ source: '1' }))
  await left
  expect(pages.at(-1)?.route).toBe('pages/notice/index')

  const third = lateReply()
  const covered = openRow(inspection(4))
  const sent = holdPage(vi.advanceTimersByTimeAsync(1000))
  third(answer({ source: '1' }))
  await covered
  expect(pages.at(-1)?.route).toBe('pages/notice/index')
  await sent
})

test('the next known item comes at once and in place of the last, however slow the list is', async () => {
  const list = items(10)
  vi.mocked(post).mockReturnValue(new Promise(() => {}))
  await openListed(list[6]!, list, { type: 0 })
  // Both steps lead from item 7 to item 8 and share one `opening`, so the user moves on by one
  // item and not by two.
  void handleNext()
  // Tapped again meanwhile.
  await handleNext(true)
  await settle()
  expect(opened()).toEqual(['8'])
  await handleNext(true)
  expect(opened()).toEqual(['9'])
})

test('the item from which a notice has led away comes in place of its own form, in the list of the notice too', async () => {
  const list = items(10)
  await openListed(list[1]!, list, { type: 0 })
  openPage('/components/toDo/toDo')
  // Above the first page now stand item 2, a further list and item 1. The row after item 1 is item
  // 2, whose form lies below, so all three give way to one page.
  await openListed(list[0]!, list, { type: 0 })
  await handleNext()
  expect(opened()).toEqual(['2'])
})

test('without a known next item the list is waited for, and asked again after a failure', async () => {
  const list = items(10)
  // This failure hits the background reading that starts at the last known row; `step` catches it
  // and asks once more.
  vi.mocked(post).mockRejectedValueOnce(new RequestError('请求失败'))
  await openListed(list[9]!, list, { type: 0, vagueSearch: '请假' })
  const reply = lateReply()
  const step = handleNext()
  await settle()
  expect(opened()).toEqual(['10'])
  expect(post).toHaveBeenLastCalledWith(listPath, { type: 0, vagueSearch: '请假', page: 1 })
  reply(answer([item(10), item(11)], 2))
  await step
  expect(opened()).toEqual(['11'])
})

test.each([
  ['after a submit', false, ''],
  ['from the header', true, '取消'],
])('the end of the list, reached %s', async (_name, showClose, cancelText) => {
  await openListed(item(1), [item(1)], { type: 0 })
  // Declined first, then accepted, on the same form: a refusal must leave the form able to ask
  // again.
  for (const leaves of [false, true]) {
    const step = handleNext(showClose)
    await settle()
    expect(ui.dialog).toMatchObject({ content: '已无下一条数据，是否返回待办页面？', cancelText })
    ui.dialog?.answer(leaves)
    expect([await step, opened()]).toEqual([leaves, leaves ? [] : ['1']])
    await settle()
  }
})

test('whoever leads on hears that the list behind could not be read', async () => {
  vi.mocked(post).mockRejectedValue(new RequestError('请求失败'))
  await openListed(item(1), [item(1)], { type: 0 })
  expect(await handleNext()).toBe(false)
})

test('an item for the desktop client can be passed by, and one that the server refuses, but none whose answer was lost', async () => {
  const list = [item(1), item(2, { businessCode: 'only_on_desktop' }), inspection(3), inspection(4), ...items(9).slice(4)]
  await openListed(list[0]!, list, { type: 0 })
  expect(await handleNext(true)).toBe(false)
  expect([opened(), ui.toast?.text]).toEqual([['1'], '请前往PC端处理'])
  vi.mocked(post)
    .mockRejectedValueOnce(new RequestError('记录不存在', { code: 500 }))
    .mockRejectedValueOnce(new RequestError('请求失败'))
  // The first call is refused with a code and passes item 3 by. The second gets no answer, so item
  // 4 is still the next one, and the third call opens it.
  for (const left of [false, false, true]) expect(await handleNext(true)).toBe(left)
  expect(opened()).toEqual(['4'])
})

test('a form that has been sent moves on, whatever is still being read for one that was left', async () => {
  const list = [item(1), inspection(2), ...items(9).slice(2)]
  await openListed(list[0]!, list, { type: 0 })
  const reply = lateReply()
  const slow = handleNext(true)
  goBack()
  await openListed(list[2]!, list, { type: 0 })
  await handleNext()
  expect(opened()).toEqual(['4'])
  reply(answer({ source: '1' }))
  await slow
  expect(opened()).toEqual(['4'])
})

test('a carbon copy is marked read, and each to-do list reads itself at once', async () => {
  const getList = vi.fn()
  offerOperations(pages[0]!, { getList })
  await openListed(item(4, { type: '3' }), [], { type: 2 })
  expect(post).not.toHaveBeenCalled()
  goBack()
  const reply = lateReply()
  await openListed(item(5, { type: '3' }), [], { type: 0 })
  expect(post).toHaveBeenCalledWith('/waitingProcessThing/handle/5')
  // The page is there before the server has confirmed the mark; the list waits for that
  // confirmation before it reads itself.
  expect([opened(), getList.mock.calls]).toEqual([['5'], []])
  reply(answer(null))
  await settle()
  expect(getList).toHaveBeenCalledOnce()
})

test('who looks into the handled items of a second list goes on through the first one afterwards', async () => {
  const list = items(10)
  await openListed(list[0]!, list, { type: 0 })
  const form = pages.at(-1)!
  openPage('/components/toDo/toDo')
  await openListed(item(20), [item(20), item(21)], { type: 2 })
  expect(hasNext()).toBe(false)
  // The walk is kept by page, so the first form finds its own again once item 20 and the second
  // list are closed.
  goBack(2)
  expect([pages.at(-1), hasNext()]).toEqual([form, true])
  // Handled in the second list.
  tellTodoLists(item(2))
  await handleNext(true)
  expect(opened()).toEqual(['3'])
})

test('a punishment notice opens as a document', async () => {
  vi.mocked(post).mockResolvedValueOnce(answer({ fileUrl: '/files/1.pdf' }))
  vi.mocked(downloadFile).mockResolvedValueOnce({ path: '处罚通知.pdf' } as never)
  await openRow(notice)
  expect(downloadFile).toHaveBeenCalledWith('https://server/base/files/1.pdf', '处罚通知.pdf', expect.anything())
  expect(openFile).toHaveBeenCalledOnce()
  expect(opened()).toEqual([])
})

test('a copy of one leaves the list once it is read, and stays there when it does not arrive', async () => {
  const getList = vi.fn()
  offerOperations(pages[0]!, { getList })
  vi.mocked(post).mockResolvedValue(answer({ fileUrl: '/files/1.pdf' }))
  vi.mocked(downloadFile)
    .mockRejectedValueOnce(new DownloadError())
    .mockResolvedValueOnce({ path: '处罚通知.pdf' } as never)
  // The download fails, so `show` doesn't report the document as read and the row isn't marked.
  await openRow({ ...notice, type: '3' })
  expect(getList).not.toHaveBeenCalled()
  await openRow({ ...notice, type: '3' })
  expect(getList).toHaveBeenCalledOnce()
})

test.each([
  ['was never made', {}, undefined, '文件不存在'],
  ['is gone', { fileUrl: '/files/1.pdf' }, 404, '文件不存在'],
  ['does not arrive', { fileUrl: '/files/1.pdf' }, undefined, '失败请重新下载'],
])('a notice that %s', async (_name, data, status, message) => {
  vi.mocked(post).mockResolvedValueOnce(answer(data))
  vi.mocked(downloadFile).mockRejectedValueOnce(new DownloadError(status))
  await openRow(notice)
  expect(ui.toast?.text).toBe(message)
})

test('a broken row says so; when it was the next item its page closes', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const broken = item(2, { businessCode: undefined })
  await openRow(broken)
  expect(ui.toast?.text).toBe('跳转失败，请联系管理员！')

  await openListed(item(1), [item(1), broken], { type: 0 })
  await handleNext()
  expect(ui.toast?.text).toBe('跳转下一条失败，请联系管理员，将为您关闭页面！')
  expect(opened()).toEqual(['1'])
  // The form of item 1 stays open until the three seconds are over; then `leave` goes back.
  await vi.advanceTimersByTimeAsync(3000)
  expect(opened()).toEqual([])
})
