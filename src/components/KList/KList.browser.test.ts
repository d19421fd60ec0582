/*
 * Runs the list in a real browser against a load function that serves slices of cars, and checks
 * what is on the screen, what was asked of load and what the callbacks were told. Each test sets
 * cars before it draws, since loading starts with the drawing. Changing cars later stands for a
 * change on the server, which shows only after another load. The list's exposed getList, the
 * shared store and the modal store are used directly where no click leads there.
 */
import { h, ref } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { RequestError } from '@/common/request'
import { store } from '@/store'
import { cancelModal, confirmModal, modalStore } from '@/store/modal'
import { cardLayout } from '../KCard/cardLayout'
import KList from './KList.vue'

interface Car {
  carId: string
  use?: string
  seats?: number
  createTime?: string
  status?: string
  createById?: string
}
/**
 * One label comes with its colon and one without; both are to show exactly one.
 */
const layout = cardLayout<Car>({
  header: { textProp: 'carId' },
  content: {
    list: [
      { label: '用途', valueProp: 'use' },
      { label: '座位数：', valueProp: 'seats' },
    ],
  },
  footer: { textProp: 'createTime', parseTime: '{y}-{m}-{d}', textFun: ({ status }) => ({ text: status === '0' ? '待提交' : '已提交', className: 'ready' }) },
})

let cars: Car[]
/**
 * Answers both ways of asking: without paging the reply is the whole of cars and has no total,
 * with paging it is one slice and the total count. Page numbers start at 1.
 */
const load = vi.fn(async (paging: { page: number; limit: number } | { noPage: true }) => {
  if ('noPage' in paging) return { code: 0, data: cars }
  const { page, limit } = paging
  return { code: 0, data: cars.slice((page - 1) * limit, page * limit), total: cars.length }
})
const fleet = (count: number) => Array.from({ length: count }, (_, index): Car => ({ carId: `粤B${index}` }))

beforeEach(() => {
  // Gives the list a height to scroll within. One test takes it away again, so it is set before
  // each.
  document.body.style.height = '100vh'
  // Clears the recorded calls but keeps the function that answers.
  load.mockClear()
})
// The last test sets the clock a day ahead; real time has to be back for whatever runs next.
afterEach(() => void vi.useRealTimers())

const list = ref<{ getList(reset?: number): unknown; init(): void }>()
const draw = (props: object = {}) => render(() => h(KList<Car>, { ref: list, load, layout, ...props }), { container: document.body })
const titles = () => [...document.querySelectorAll('h3')].map((title) => title.textContent)

test('a record is a card; what is missing shows "/", and 0 is something', async () => {
  const use = '接送监理单位到滨海花园二期施工现场验收地下室顶板钢筋隐蔽工程'
  cars = [
    { carId: '粤B1', seats: 0, createTime: '2024-05-06 08:09:10', status: '0' },
    { carId: '', use },
  ]
  draw()
  await expect.element(page.getByText('没有更多了')).toBeVisible()
  const texts = [...document.querySelectorAll('.k-card')].map((card) => card.textContent)
  // The second card lacks its title, seats and date, hence the three slashes. Its missing status
  // is not '0', so the footer reads 已提交.
  expect(texts).toEqual(['粤B1用途：/座位数：02024-05-06待提交', `/用途：${use}座位数：//已提交`])
})

test('scrolling to the end loads page after page', async () => {
  cars = fleet(47)
  draw()
  const scroller = document.querySelector('.paged-rows')!
  // Each attempt scrolls to the end as it is then, which brings the next page, until all 47 titles
  // are there.
  await vi.waitFor(() => {
    scroller.scrollTo({ top: scroller.scrollHeight })
    expect(titles()).toEqual(cars.map(({ carId }) => carId))
  })
  // 47 rows make four full pages and one of 7. Each is asked for once and in order, and no sixth
  // follows.
  expect(load.mock.calls.map(([paging]) => paging)).toEqual([1, 2, 3, 4, 5].map((page) => ({ page, limit: 10 })))
})

test('a list that scrolls with its page loads no more than is in sight', async () => {
  // Without a fixed height the list is as tall as its rows and the page scrolls instead. Measuring
  // the list's own box would then find room for ever more rows.
  document.body.style.height = ''
  cars = fleet(200)
  draw()
  // Pages that are not loaded give no sign to wait for, so the test allows time for them to come.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(titles().length).toBeLessThan(40)
})

/**
 * Plays a finger that moves 120 pixels down in three steps. The events are built by hand and sent
 * to the track of the pull-to-refresh.
 */
function pullDown() {
  const target = document.querySelector('.van-pull-refresh__track')!
  const touch = (type: string, clientY: number) => {
    const touches = [new Touch({ identifier: 1, target, clientX: 100, clientY })]
    target.dispatchEvent(new TouchEvent(type, { touches, bubbles: true, cancelable: true }))
  }
  touch('touchstart', 100)
  for (const y of [120, 160, 220]) touch('touchmove', y)
  touch('touchend', 220)
}

test('pulling down shows what is new, and the old rows until then', async () => {
  cars = fleet(2)
  draw()
  await expect.element(page.getByText('粤B1')).toBeVisible()
  let answer = (_: Awaited<ReturnType<typeof load>>) => {}
  // The promise runs its function at once, so answer is the real resolver before the pull begins.
  // The reply then comes only when the test gives it.
  load.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  pullDown()
  await vi.waitFor(() => expect(load).toHaveBeenCalledTimes(2))
  // The second request is under way, and the old rows are still there.
  expect(titles()).toEqual(['粤B0', '粤B1'])
  answer({ code: 0, data: [{ carId: '新车' }], total: 1 })
  await vi.waitFor(() => expect(titles()).toEqual(['新车']))
})

test('a photo that did not come is asked for again with its list', async () => {
  const failed = vi.fn()
  // The error event of an image doesn't bubble; only a capturing listener on the document hears
  // it.
  document.addEventListener('error', failed, { capture: true })
  const photo = () => ({ fileId: '1', fileUrl: '/upload/lost.jpg' })
  draw({
    layout: cardLayout<{ photos: object[] }>({ header: {}, content: { leftImageProp: 'photos' as never, list: [] } }),
    // Each load returns a new photo object with the same address, so only a deliberate second try
    // makes the browser report the error again.
    load: async () => ({ code: 0, data: [{ photos: [photo()] }] }),
  })
  await expect.poll(() => failed).toHaveBeenCalledTimes(1)
  await list.value!.getList(1)
  await expect.poll(() => failed).toHaveBeenCalledTimes(2)
  document.removeEventListener('error', failed, { capture: true })
})

test('a failed load can be tried again, and an empty list says so', async () => {
  cars = []
  // Only the first request fails; the retry gets the usual reply, here an empty one.
  load.mockRejectedValueOnce(new RequestError('请求失败'))
  draw()
  await expect.element(page.getByText('加载失败')).toBeVisible()
  await userEvent.click(page.getByText('点按重试'))
  await expect.element(page.getByText('暂无数据')).toBeVisible()
})

test('the rows of another project go at once, not with the answer', async () => {
  cars = fleet(1)
  draw()
  await expect.element(page.getByText('粤B0')).toBeVisible()
  // Has to change before the reload. The request then fails, so the rows can't have been replaced
  // by an answer: they went because the project did. On a plain reload they would have stayed.
  store.engineerInfo = { engineeringId: 'another' }
  load.mockRejectedValueOnce(new RequestError('没有网络'))
  list.value!.getList(1)
  await expect.element(page.getByText('点按重试')).toBeVisible()
  expect(titles()).toEqual([])
})

test('who has made a draft may delete it, after a question', async () => {
  store.user = { userId: 'u1' }
  // Only the first is both a draft and the user's own. The locator for 删除 accepts a single match,
  // so a button on either of the others would fail the click.
  cars = [
    { carId: 'mine', status: '0', createById: 'u1' },
    { carId: 'submitted', status: '1', createById: 'u1' },
    { carId: 'of another', status: '0', createById: 'u2' },
  ]
  const remove = vi.fn(async ({ carId }: Car) => (cars = cars.filter((car) => car.carId !== carId)))
  const itemClick = vi.fn()
  draw({ remove, removeHint: { title: '整个工程的销项将被删除' }, onItemClick: itemClick })

  await userEvent.click(page.getByLabelText('删除'))
  await vi.waitFor(() => expect(modalStore).toMatchObject({ show: true, title: '整个工程的销项将被删除' }))
  cancelModal()
  await userEvent.click(page.getByLabelText('删除'))
  // Checked with the question open for the second time: neither cancelling nor asking has deleted
  // anything.
  expect(remove).not.toHaveBeenCalled()
  await vi.waitFor(() => expect(modalStore.show).toBe(true))
  confirmModal(false)
  await vi.waitFor(() => expect(titles()).toEqual(['submitted', 'of another']))
  // The buttons lie on the cards, but a click on one must not open the record as well.
  expect(itemClick).not.toHaveBeenCalled()
})

test('rows are ticked one by one or all at once, those that may be', async () => {
  cars = fleet(30)
  const select = vi.fn()
  const clickCheck = vi.fn()
  // The size of the latest selection reported, or undefined while none has been.
  const chosen = () => select.mock.lastCall?.[0].length
  const { unmount } = draw({
    multiple: true,
    alwaysShowCheckbox: true,
    selectable: ({ carId }: Car) => carId !== '粤B0',
    onSelect: select,
    onClickCheck: clickCheck,
  })
  const boxes = page.getByRole('checkbox', { name: '选择' })
  const all = page.getByRole('checkbox', { name: '全选' })

  // The first row may not be ticked; force skips the check that the box can be used. The click is
  // still reported through onClickCheck, while the selection stays as it was.
  await userEvent.click(boxes.first(), { force: true })
  expect(clickCheck).toHaveBeenCalledWith(cars[0])
  expect(select).not.toHaveBeenCalled()
  await userEvent.click(boxes.nth(1))
  expect(chosen()).toBe(1)
  await userEvent.click(all)
  // All 30 but the one that is not selectable.
  expect(chosen()).toBe(29)
  await userEvent.click(boxes.nth(1))
  expect(chosen()).toBe(28)
  await expect.element(all).not.toBeChecked()

  // What was chosen can't outlive its rows, nor the list.
  cars = fleet(30)
  await list.value!.getList(1)
  expect(chosen()).toBe(0)
  expect(load).toHaveBeenLastCalledWith({ noPage: true })
  await userEvent.click(all)
  expect(chosen()).toBe(29)
  unmount()
  // The parent hears of an empty selection on unmount too, or it would go on holding rows of a
  // list that is gone.
  expect(chosen()).toBe(0)
})

test.each(['pages', 'grows'] as const)('ticks and place stay while rows come in, also on the next morning (%s)', async (paging) => {
  cars = fleet(60)
  // The server's reply holds new objects each time.
  load.mockImplementation(async (asked) => {
    // A list given a paging mode must not fall back to loading everything.
    if ('noPage' in asked) throw new Error('Asked for all rows')
    const data = cars.slice((asked.page - 1) * asked.limit, asked.page * asked.limit).map((car) => ({ ...car }))
    return { code: 0, data, total: cars.length }
  })
  const select = vi.fn()
  draw({ multiple: true, paging, limit: 12, keyOf: ({ carId }: Car) => carId, onSelect: select })
  const second = page.getByRole('checkbox', { name: '选择' }).nth(1)
  await userEvent.click(second)
  const scroller = document.querySelector('.paged-rows')!
  scroller.scrollTo({ top: scroller.scrollHeight })
  // Read back after scrolling, as the browser limits it to the end of the first 12 rows.
  const { scrollTop } = scroller
  await vi.waitFor(() => expect(titles().length).toBeGreaterThan(12))
  expect(scroller.scrollTop).toBeGreaterThanOrEqual(scrollTop)
  await expect.element(second).toBeChecked()
  // The ticked row is a copy, so it is compared by content; keyOf is what links it to its record
  // across loads.
  expect(select.mock.lastCall).toEqual([[cars[1]]])

  // Row 15 lies on the second page, so the renewal has to bring back both pages to keep this tick.
  await userEvent.click(page.getByRole('checkbox', { name: '选择' }).nth(15))
  const place = scroller.scrollTop
  cars.unshift({ carId: '新车' })
  // Comes before the event, because the list looks at the date when the page is seen again. Only
  // the date is faked; timers still run, as the waiting below needs.
  vi.setSystemTime(Date.now() + 24 * 60 * 60_000)
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.waitFor(() => expect(titles()[0]).toBe('新车'))
  expect(scroller.scrollTop).toBe(place)
  // The new record has moved the others down by one: the ticks on 1 and 15 are now on 2 and 16.
  expect(select.mock.lastCall).toEqual([[cars[2], cars[16]]])
})
