import { defineComponent, h, nextTick } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { material_user_delivery_list, material_user_delivery_save, materialReceive_addMaterialReceive } from '@/api'
import { get, post, RequestError } from '@/common/request'
import { openPage, pages, PageStack, restartAt, usePageSource, type Route } from '@/platform/pages'
import { keepReceipt } from '@/form/materials/receiptInHand'
import { keep, store, type MaterialReceipt } from '@/store'
import { confirmModal, modalStore } from '@/store/modal'
import KView from './KView.vue'
import { saveForLater } from '@/form/materials/scanReceipt'

vi.mock('@/common/request', { spy: true })

let shell: InstanceType<typeof KView>['$props']
beforeEach(async () => {
  vi.mocked(post).mockReset()
  vi.mocked(get).mockResolvedValue({ code: 0, data: null })
  keep('user', { token: 'token' })
  keep('showFloatReceipt', false)
  store.isNextRow = false
  usePageSource({
    isPage: () => true,
    window: () => ({}),
    component: (route) => defineComponent(() => () => (route === 'form' ? h(KView, shell, () => '内容') : h('i'))),
  })
})

/** A start with a page in the shell, above another one: it takes taps at once. */
async function show(props: typeof shell, below = '/pages/index/index', receipt?: MaterialReceipt) {
  shell = props
  restartAt(below as Route)
  if (receipt) keepReceipt(pages[0]!, receipt)
  openPage('/form' as Route)
  render(PageStack, { global: { stubs: { transition: false } } })
  await nextTick()
}

test.each([
  ['from the pending items', '/components/toDo/toDo', true, {}, 1],
  ['from the handled items', '/components/toDo/toDo', false, {}, 0],
  ['from another list', '/pages/car/index', true, {}, 0],
  ['that has no next', '/components/toDo/toDo', true, { isNextRow: false }, 0],
])('a form %s: the way on to the next item', async (_, below, isPending, props, count) => {
  store.isNextRow = isPending
  await show({ title: '工程管理-安全管理-基坑巡检-班组回复', ...props }, below)
  expect(page.getByText('关闭并下一条').elements()).toHaveLength(count)
})

test('the page decides about the back icon', async () => {
  const beforeBack = vi.fn()
  await show({ title: '审批', beforeBack })
  await userEvent.click(page.getByLabelText('返回'))
  expect(pages).toHaveLength(2)
  beforeBack.mock.lastCall![0]()
  expect(pages).toHaveLength(1)
})

test('nothing can be tapped under the loading mark', async () => {
  await show({ loading: true, loadingText: '加载中' })
  expect(document.querySelector('.k-view-header')).toBeNull()
  expect(document.querySelector('main')!.inert).toBe(true)
})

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

  store.user = {}
  await nextTick()
  expect(store.showFloatReceipt).toBe(false)
})

const begun = { deliveryManageId: 'd2', engineeringId: 'e', receipts: [{ fileId: '1', fileUrl: '/1' }] }

test.each<[string, typeof shell, MaterialReceipt, string[], number]>([
  ['a form stays under', {}, {}, ['pages/index/index', 'form'], 0],
  ['a receipt is stored before it makes way for', { isSelectReceipt: true }, begun, ['pages/index/index'], 1],
  ['one that was only looked at makes way without that for', { isSelectReceipt: true }, { ...begun, receipts: [] }, ['pages/index/index'], 0],
  ['one that cannot be stored stays under', { isSelectReceipt: true }, { ...begun, engineeringId: undefined }, ['pages/index/index', 'form'], 0],
])('%s another one that is gone on with', async (_, props, receipt, below, saves) => {
  vi.mocked(post).mockResolvedValue({ code: 0, data: [{ id: 'd1', materialReceiveId: 'm1', receiptNo: '0417' }], total: 1 })
  keep('showFloatReceipt', true)
  await show({ title: '用车', ...props }, undefined, receipt)
  await userEvent.click(page.getByLabelText('暂存的收料单'))
  await userEvent.click(page.getByText('0417'))
  await expect.poll(() => pages.at(-1)).toMatchObject({ route: 'pages/supplier/orderMgmt/deliveryMgmt/materialScan', query: { materialReceiveId: 'm1' } })
  expect(pages.slice(0, -1).map(({ route }) => route)).toEqual(below)
  expect(vi.mocked(post).mock.calls.filter(([path]) => path === materialReceive_addMaterialReceive)).toHaveLength(saves)
})

test('saved receipts are deleted one by one; the button goes with the last one', async () => {
  const receipts = [{ id: 'd1', materialReceiveId: 'm1', receiptNo: '0417', materialDeliveryManageDetailVoList: [{ name: '水泥', materialUnit: '吨' }] }]
  vi.mocked(post).mockImplementation(async () => ({ code: 0, data: [...receipts], total: receipts.length }))
  vi.mocked(get).mockImplementation(async () => ({ code: 0, data: receipts.pop() }))
  keep('showFloatReceipt', true)
  await show({ title: '用车' })

  await userEvent.click(page.getByLabelText('暂存的收料单'))
  await expect.element(page.getByText('/，/，吨')).toBeVisible()
  await userEvent.click(page.getByLabelText('删除'))
  await vi.waitFor(() => expect(modalStore.show).toBe(true))
  confirmModal(false)
  await expect.element(page.getByText('暂无数据')).toBeVisible()
  expect(get).toHaveBeenCalledWith('/material/user/delivery/delete/d1')
  expect(post).toHaveBeenLastCalledWith(material_user_delivery_list, { page: 1, limit: 10 })
  expect(store.showFloatReceipt).toBe(true)
  await userEvent.click(page.getByLabelText('返回').last())
  await vi.waitFor(() => expect(store.showFloatReceipt).toBe(false))
})

const line = (deliveryManageDetailId: string) => ({ deliveryManageDetailId })
const delivery = { engineeringId: 'e', deliveryManageId: 'd', deliveryManageDetailList: [line('1'), line('2'), line('3')] }

test.each([
  ['with the lines that were received', { materialRvIntoStorageList: [line('2'), line('1')], refusedMaterialRvIntoStorageList: [line('2')] }, '2,1'],
  ['with those of the delivery when none was', { materialRvIntoStorageList: [] }, '1,2,3'],
])('a receipt is saved for later %s', async (_, received, deliveryManageDetailIds) => {
  vi.mocked(post).mockResolvedValue({ code: 0, data: 'm1' })
  await show({ title: '扫码收料', isSelectReceipt: true }, undefined, { ...delivery, ...received })
  await userEvent.dblClick(page.getByText('浮窗'))
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/index/index'])
  expect(vi.mocked(post).mock.calls).toEqual([
    [materialReceive_addMaterialReceive, { ...delivery, ...received, status: 0, deliveryManageDetailIds }],
    [material_user_delivery_save, { deliveryManageId: 'd', materialReceiveId: 'm1' }],
  ])
  expect(store.showFloatReceipt).toBe(true)
})

test.each([
  ['', () => {}],
  [', nor when its form tells it once more', () => keepReceipt(pages[0]!, { ...delivery })],
])('a receipt that could not be linked is not made twice%s', async (_, goOn) => {
  vi.mocked(post).mockResolvedValueOnce({ code: 0, data: 'm1' }).mockRejectedValueOnce(new RequestError('请求失败'))
  await show({}, undefined, { ...delivery })
  await expect(saveForLater()).rejects.toThrow()
  expect(store.showFloatReceipt).toBe(false)
  goOn()
  vi.mocked(get).mockResolvedValue({ code: 0, data: { materialReceiveId: 'm1' } })
  vi.mocked(post).mockResolvedValue({ code: 0, data: 'm1' })
  await saveForLater()
  expect(vi.mocked(post).mock.calls[2]).toMatchObject([materialReceive_addMaterialReceive, { materialReceiveId: 'm1' }])
})

test.each([
  ['saved for later', '浮窗'],
  ['stored before another one', '0417'],
])('whoever a notice leads away while a receipt is %s stays there, and can save it once more', async (_, tapped) => {
  vi.mocked(post).mockResolvedValue({ code: 0, data: [{ id: 'd1', materialReceiveId: 'm1', receiptNo: '0417' }], total: 1 })
  keep('showFloatReceipt', true)
  await show({ title: '扫码收料', isSelectReceipt: true }, undefined, { ...delivery, materialRvIntoStorageList: [line('1')] })
  if (tapped === '0417') await userEvent.click(page.getByLabelText('暂存的收料单'))
  await expect.element(page.getByText(tapped)).toBeVisible()
  vi.mocked(post)
    .mockReset()
    .mockImplementation(async (path) => {
      if (path === materialReceive_addMaterialReceive) openPage('/notice' as Route)
      return { code: 0, data: 'm1' }
    })
  await userEvent.click(page.getByText(tapped))
  await expect.poll(() => vi.mocked(post).mock.calls).toHaveLength(2)
  await expect.poll(() => pages.map(({ held }) => held)).toEqual([0, 0, 0])
  expect(pages.at(-1)!.route).toBe('notice')
  vi.mocked(get).mockResolvedValue({ code: 0, data: { materialReceiveId: 'm1' } })
  await saveForLater()
  expect(vi.mocked(post).mock.calls[2]).toMatchObject([materialReceive_addMaterialReceive, { materialReceiveId: 'm1' }])
})

test('without a receipt in hand there is nothing to save', async () => {
  await show({})
  await expect(saveForLater()).rejects.toThrow('请前往首页选择工程')
  expect(post).not.toHaveBeenCalled()
})
