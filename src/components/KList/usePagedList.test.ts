/*
 * Checks the paging logic without a screen: which pages are asked for, which replies count, and
 * the state in between. listOf collects each request with the means to answer or fail it, so a
 * test decides when and in what order replies arrive. The usual path is to call a method without
 * awaiting it, settle a request, then compare rows and state. Requests are numbered across a whole
 * test, so an index into asked also says how many came before.
 */
import { expect, test, vi } from 'vitest'
import { listVoraTaskArrangement } from '@/api'
import { inPassing, post, RequestError } from '@/common/request'
import { ui } from '@/platform/ui'
import { usePagedList, type PagedListOptions } from './usePagedList'

// The real request module is imported, and with it whatever reads settings and storage; these
// stand in for both.
vi.mock('@/settings', () => ({}))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))

/**
 * Its argument settles the request before the timer is set. A timer runs after all pending promise
 * callbacks, so the list has dealt with the reply by then.
 */
const settled = (_: void) => new Promise<void>((resolve) => setTimeout(resolve))

/** A list over a server that answers when the test says so. */
function listOf(total?: number, options: Partial<PagedListOptions<string>> = {}) {
  // One entry for each call of load, in order of asking. An entry that is never answered stays
  // pending.
  const asked: { page: number; limit: number; answer: (...rows: string[]) => Promise<void>; fail: (error?: Error) => Promise<void> }[] = []
  const list = usePagedList<string>({
    ...options,
    load: (page, limit) =>
      new Promise((resolve, reject) => {
        asked.push({
          page,
          limit,
          answer: (...data) => settled(resolve({ data, total })),
          fail: (error = new RequestError('请求失败')) => settled(reject(error)),
        })
      }),
  })
  const now = () => [list.rows.value.join(''), list.state.value]
  return { ...list, now, asked, pages: () => asked.map(({ page }) => page) }
}
test('a list grows page by page until it is complete', async () => {
  const list = listOf(3)
  void list.reload()
  expect(list.now()).toEqual(['', 'loading'])
  await list.asked[0]!.answer('a', 'b')
  expect(list.now()).toEqual(['ab', 'idle'])

  // A page is asked for once, however often the end of the list comes into sight.
  void list.more()
  void list.more()
  await list.asked[1]!.answer('c')
  expect(list.now()).toEqual(['abc', 'done'])
  // The list is done, so this resolves without a request.
  await list.more()
  expect(list.pages()).toEqual([1, 2])

  void list.reload()
  // A reload keeps the old rows until its reply replaces them.
  expect(list.now()).toEqual(['abc', 'loading'])
  await list.asked[2]!.answer('x', 'b')
  expect(list.now()).toEqual(['xb', 'idle'])
})

// Without a total there is no telling whether more exists, so one reply is taken for the whole. An
// empty reply ends the list too, or it would ask for the missing nine for ever.
test.each([
  ['without a total', undefined, ['a', 'b']],
  ['that holds nothing, whatever the total says', 9, []],
])('a reply %s ends the list', async (_, total, rows) => {
  const list = listOf(total)
  void list.reload()
  await list.asked[0]!.answer(...rows)
  expect(list.now()).toEqual([rows.join(''), 'done'])
})

test('a list that could not be read says so itself: a message would take the place of 提交成功', async () => {
  // Makes the browser report that it is offline, so both requests below fail.
  vi.stubGlobal('navigator', { onLine: false })
  const ask = () => post<string[]>(listVoraTaskArrangement)
  const list = usePagedList({
    load() {
      // As the people who may handle a step, with those chosen last above them.
      void inPassing(ask)
      return ask()
    },
  })
  await list.reload()
  // Two requests have failed, one of them in passing, and neither has left a toast.
  expect([list.state.value, ui.toast]).toEqual(['error', undefined])
  vi.unstubAllGlobals()
})

test('a page that failed is asked for again', async () => {
  const list = listOf(9)
  void list.reload()
  await list.asked[0]!.answer('a')
  void list.more()
  await list.asked[1]!.fail()
  expect(list.now()).toEqual(['a', 'error'])
  void list.more()
  await list.asked[2]!.answer('b')
  expect(list.now()).toEqual(['ab', 'idle'])

  // After a failed reload the rows on the screen may be those of another filter: nothing is put behind them.
  void list.reload()
  await list.asked[3]!.fail()
  void list.more()
  await list.asked[4]!.answer('x')
  expect(list.now()).toEqual(['x', 'idle'])
  // The failed page 2 is asked for again as 2. After the failed reload it is page 1, whose reply
  // replaces the rows.
  expect(list.pages()).toEqual([1, 2, 2, 1, 1])
})

test('an overtaken reply is dropped, whether it came or failed', async () => {
  const list = listOf(9)
  void list.reload()
  void list.reload()
  await list.asked[1]!.answer('new')
  // The later reload has been answered already, so this reply must not put the old rows back.
  await list.asked[0]!.answer('old')
  expect(list.now()).toEqual(['new', 'idle'])

  void list.more()
  list.clear()
  // clear has made the request void; its failure may not turn the emptied list into a failed one.
  await list.asked[2]!.fail()
  expect(list.now()).toEqual(['', 'idle'])
})

// The limit grows by 2 with each more and is kept by a reload; restart takes it back to 2.
// beginning goes up with reload and restart but not with more, so it tells a new start from a
// longer list.
test('a list that grows asks for its first page with more room, and comes back as long as it was', async () => {
  const list = listOf(5, { grows: true, limit: 2 })
  const answers = [
    [list.reload, 'ab'],
    [list.more, 'abcd'],
    [list.reload, 'bcde'],
    [list.more, 'bcdef'],
    [list.restart, 'cd'],
  ] as const
  const beginnings = []
  for (const [ask, rows] of answers) {
    void ask()
    await list.asked.at(-1)!.answer(...rows)
    expect(list.rows.value.join('')).toBe(rows)
    beginnings.push(list.beginning.value)
  }
  expect(list.asked.map(({ page, limit }) => [page, limit])).toEqual([2, 4, 4, 6, 2].map((limit) => [1, limit]))
  expect(beginnings).toEqual([1, 1, 2, 2, 3])
})

test('a growing list ends where the server hands out no more, whatever it counts', async () => {
  const list = listOf(9, { grows: true, limit: 2 })
  void list.reload()
  await list.asked[0]!.answer('a', 'b')
  void list.more()
  await list.asked[1]!.fail()
  void list.more()
  await list.asked[2]!.answer('a', 'b')
  expect(list.now()).toEqual(['ab', 'done'])
  // The failed request did not count as growth: the next asks for 4 again, not 6.
  expect(list.asked.map(({ limit }) => limit)).toEqual([2, 4, 4])
})

test('a list that is renewed has as many pages as before, and not one of them before all are here', async () => {
  const list = listOf(7)
  void list.reload()
  await list.asked[0]!.answer('a', 'b')
  void list.more()
  await list.asked[1]!.answer('c', 'd')
  void list.renew()
  await list.asked[2]!.answer('x', 'a')
  await list.asked[3]!.fail()
  // The first page had come, but the second failed, so none of the renewal is shown and the list
  // stays marked as outdated.
  expect([...list.now(), list.isOutdated.value]).toEqual(['abcd', 'error', true])
  void list.renew()
  await list.asked[4]!.answer('x', 'a')
  expect(list.now()).toEqual(['abcd', 'loading'])
  await list.asked[5]!.answer('b', 'd')
  // Both pages are swapped in together. A renewal is no new beginning, so the count stays at 1.
  expect([...list.now(), list.isOutdated.value, list.beginning.value]).toEqual(['xabd', 'idle', false, 1])
  void list.more()
  await list.asked[6]!.answer('e')

  // The form above has sent its record meanwhile: the list begins with it.
  void list.renew()
  void list.reload()
  await list.asked[7]!.answer('x', 'a')
  await list.asked[8]!.answer('y', 'x')
  // The reload has overtaken the renewal, whose first reply is dropped and whose second page is
  // never asked for.
  expect([...list.now(), list.beginning.value]).toEqual(['yx', 'idle', 2])
  expect(list.pages()).toEqual([1, 2, 1, 2, 1, 2, 3, 1, 1])
})

test("a fault of the caller's is not hidden", async () => {
  const list = listOf()
  // The expectation is attached before the request fails, so the rejection is handled when it
  // comes. A RequestError would only set the state; other errors also reach the caller.
  const loaded = expect(list.reload()).rejects.toThrow('no rows')
  await list.asked[0]!.fail(new TypeError('no rows'))
  await loaded
  expect(list.state.value).toBe('error')
})
