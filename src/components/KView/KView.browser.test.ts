/*
 * Draws KView as the page `form` on a real page stack and checks its header, its way back and how
 * receipts are saved for later and taken up again. `show` builds the stack: a start page that may
 * offer a truck, the form above it, and a pending item filed under the form. Replies of the server
 * come from the spied `get` and `post`. User, receipt flag and pages live outside the component
 * and outlast a test, so they are set anew before each one.
 */
import { defineComponent, h, nextTick } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { material_user_delivery_list, material_user_delivery_save } from '@/api'
import { get, post, RequestError } from '@/common/request'
import { offerOperations, openPage, pages, PageStack, restartAt, usePageSource, type PageOperations, type Route } from '@/platform/pages'
import { keep, store, type MaterialReceipt, type TodoWalk } from '@/store'
import { confirmModal, modalStore, pendingItems } from '@/store/modal'
import KView from './KView.vue'
import { saveForLater } from '@/form/materials/truck'

// With `spy` the module keeps its real code, so RequestError is the real class, while calls can be
// watched and answered by a test.
vi.mock('@/common/request', { spy: true })

/**
 * Read when the page `form` is drawn, so `show` has to fill it before it opens the page.
 */
let shell: InstanceType<typeof KView>['$props']
beforeEach(async () => {
  vi.mocked(post).mockReset()
  vi.mocked(get).mockResolvedValue({ code: 0, data: null })
  keep('user', { token: 'token' })
  keep('showFloatReceipt', false)
  usePageSource({
    isPage: () => true,
    window: () => ({}),
    component: (route) => defineComponent(() => () => (route === 'form' ? h(KView, shell, () => '内容') : h('i'))),
  })
})

/** A start with a page in the shell, above another one: it takes taps at once. */
async function show(props: typeof shell, truck?: ReturnType<PageOperations['truck']>, walk?: TodoWalk) {
  shell = props
  restartAt('/pages/index/index')
  // At this moment the start page is the only one: the truck belongs to the page below the form,
  // not to the form itself.
  if (truck) offerOperations(pages[0]!, { truck: () => truck })
  openPage('/form' as Route)
  pendingItems.set(pages[1]!, { row: {}, walk })
  // `false` switches off the stub that Vue Test Utils puts in for transitions by default, so pages
  // come and go with the real one.
  render(PageStack, { global: { stubs: { transition: false } } })
  await nextTick()
}

// An empty walk is enough for the button, since its presence is what counts; `isNextRow: false`
// hides the button even then.
test.each([
  ['from the pending items', {} as TodoWalk, {}, 1],
  ['from elsewhere', undefined, {}, 0],
  ['that has no next', {} as TodoWalk, { isNextRow: false }, 0],
])('a form %s: the way on to the next item', async (_, walk, props, count) => {
  await show({ title: '工程管理-安全管理-基坑巡检-班组回复', ...props }, undefined, walk)
  expect(page.getByText('关闭并下一条').elements()).toHaveLength(count)
})

test('the page decides about the back icon', async () => {
  const beforeBack = vi.fn()
  await show({ title: '审批', beforeBack })
  await userEvent.click(page.getByLabelText('返回'))
  // With `beforeBack` the icon closes nothing by itself. The page goes when the function that the
  // hook was given is called.
  expect(pages).toHaveLength(2)
  beforeBack.mock.lastCall![0]()
  expect(pages).toHaveLength(1)
})

test('nothing can be tapped under the loading mark', async () => {
  await show({ loading: true, loadingText: '加载中' })
  expect(document.querySelector('.k-view-header')).toBeNull()
  // An inert element takes neither taps nor focus, though its content stays in the document.
  expect(document.querySelector('main')!.inert).toBe(true)
})

// A title brings the button along, `isShowFloat` does so without a title, and `isHiddenFloat` wins
// over a title.
test.each([
  ['with a header', { title: '用车' }, 1],
  ['without one', {}, 0],
  ['without one, but told to', { isShowFloat: true }, 1],
  ['in a pop-up', { title: '用车', isHiddenFloat: true }, 0],
])('receipts saved for later are in reach of a page %s', async (_, props, count) => {
  keep('showFloatReceipt', true)
  await show(props)
  if (count) await expect.element(page.getByLabelText('暂存的收料单')).toBeVisible()
  else expect(page.getByLabelText('暂存的收料单').elements()).toHaveLength(0)

  // A user without a token takes the flag back, also on a page that drew no button.
  store.user = {}
  await nextTick()
  expect(store.showFloatReceipt).toBe(false)
})

/** A page that works on a scanned truck, with its receipt. */
function truckOf(receipt: MaterialReceipt) {
  // Storing writes the id into the receipt itself, and `receipt` gives out that same object, so
  // whoever reads it afterwards finds 'm1'.
  const store = vi.fn<() => Promise<unknown>>(async () => (receipt.materialReceiveId = 'm1'))
  return { receipt: () => receipt, store, leave: vi.fn(async (go: () => unknown) => void go()) }
}

// Without a truck the form stays below the receipt that is opened. With one, `leave` is asked
// first and the form is gone, which leaves the start page alone below.
test.each<[string, ReturnType<typeof truckOf> | undefined, string[]]>([
  ['a form stays under', undefined, ['pages/index/index', 'form']],
  ['a truck makes way for', truckOf({}), ['pages/index/index']],
])('%s one that is gone on with', async (_, truck, below) => {
  vi.mocked(post).mockResolvedValue({ code: 0, data: [{ id: 'd1', materialReceiveId: 'm1', receiptNo: '0417' }], total: 1 })
  keep('showFloatReceipt', true)
  await show({ title: '用车' }, truck)
  await userEvent.click(page.getByLabelText('暂存的收料单'))
  await userEvent.click(page.getByText('0417'))
  await expect.poll(() => pages.at(-1)).toMatchObject({ route: 'pages/supplier/orderMgmt/deliveryMgmt/materialScan', query: { materialReceiveId: 'm1' } })
  expect(pages.slice(0, -1).map(({ route }) => route)).toEqual(below)
  if (truck) expect(truck.leave).toHaveBeenCalledOnce()
})

test('saved receipts are deleted one by one; the button goes with the last one', async () => {
  const receipts = [{ id: 'd1', materialReceiveId: 'm1', receiptNo: '0417', materialDeliveryManageDetailVoList: [{ name: '水泥', materialUnit: '吨' }] }]
  // Each reply is built from what is left in `receipts`, and the delete request takes the last one
  // out. The list that is read after it is therefore empty.
  vi.mocked(post).mockImplementation(async () => ({ code: 0, data: [...receipts], total: receipts.length }))
  vi.mocked(get).mockImplementation(async () => ({ code: 0, data: receipts.pop() }))
  keep('showFloatReceipt', true)
  await show({ title: '用车' })

  await userEvent.click(page.getByLabelText('暂存的收料单'))
  // The line has a name and a unit only; the two values missing before the unit are drawn as '/'.
  await expect.element(page.getByText('/，/，吨')).toBeVisible()
  await userEvent.click(page.getByLabelText('删除'))
  await vi.waitFor(() => expect(modalStore.show).toBe(true))
  // The `false` doesn't call the deletion off: the request goes out after it.
  confirmModal(false)
  await expect.element(page.getByText('暂无数据')).toBeVisible()
  expect(get).toHaveBeenCalledWith('/material/user/delivery/delete/d1')
  expect(post).toHaveBeenLastCalledWith(material_user_delivery_list, { page: 1, limit: 10 })
  // An empty list alone doesn't lower the flag; that happens once the list is left.
  expect(store.showFloatReceipt).toBe(true)
  // The form underneath has a back icon as well, so the last one in the document is taken.
  await userEvent.click(page.getByLabelText('返回').last())
  await vi.waitFor(() => expect(store.showFloatReceipt).toBe(false))
})

const delivery = { engineeringId: 'e', deliveryManageId: 'd' }

test('a truck is saved for later, and linked to its user', async () => {
  const truck = truckOf({ ...delivery })
  vi.mocked(post).mockResolvedValue({ code: 0, data: null })
  await show({ title: '扫码收料', isSelectReceipt: true }, truck)
  // The second tap of the double click comes while the first is being worked on, and must not
  // store or link the receipt again.
  await userEvent.dblClick(page.getByText('浮窗'))
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/index/index'])
  expect(truck.store).toHaveBeenCalledOnce()
  expect(vi.mocked(post).mock.calls).toEqual([[material_user_delivery_save, { deliveryManageId: 'd', materialReceiveId: 'm1' }]])
  expect(store.showFloatReceipt).toBe(true)
})

test('a truck that could not be linked stays, and can be saved for later once more', async () => {
  // The first request to link is refused and later ones succeed, so the same truck goes through
  // both outcomes.
  vi.mocked(post).mockRejectedValueOnce(new RequestError('请求失败')).mockResolvedValue({ code: 0, data: null })
  await show({}, truckOf({ ...delivery }))
  await expect(saveForLater()).rejects.toThrow()
  // After the failure the flag is still down and the form still open, so that the second call has
  // a truck to work with.
  expect([store.showFloatReceipt, pages.length]).toEqual([false, 2])
  await saveForLater()
  expect([store.showFloatReceipt, pages.length]).toEqual([true, 1])
})

test('whoever a notice leads away while a truck is saved for later stays there', async () => {
  const truck = truckOf({ ...delivery })
  vi.mocked(post).mockResolvedValue({ code: 0, data: null })
  await show({ title: '扫码收料', isSelectReceipt: true }, truck)
  // The notice opens in the middle of storing. When the saving ends, the form is no longer on top,
  // and a return to the start page would take the notice away.
  truck.store.mockImplementation(async () => openPage('/notice' as Route))
  await userEvent.click(page.getByText('浮窗'))
  await expect.poll(() => vi.mocked(post).mock.calls).toHaveLength(1)
  // The three pages are the start, the form and the notice. Waiting until none of them is held
  // lets the saving come to its end first; a check of the route before that would pass too early.
  await expect.poll(() => pages.map(({ held }) => held)).toEqual([0, 0, 0])
  expect(pages.at(-1)!.route).toBe('notice')
})

test('without a truck in hand there is nothing to save', async () => {
  await show({})
  // No page offered a truck, so the call rejects before anything is sent.
  await expect(saveForLater()).rejects.toThrow('请前往首页选择工程')
  expect(post).not.toHaveBeenCalled()
})
