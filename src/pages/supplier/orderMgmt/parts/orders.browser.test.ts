/*
 * Drives the purchase order screens in a browser against a test server, signed in as a supplier.
 * Together the tests follow one path: the list sends its search, the lines of an order are ticked,
 * and the ticked lines reach the delivery form through the store. Requests and the store are read
 * back, so what is sent is checked as well as what is seen.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { supplier_materialSet_getInfo, supplier_materialSet_listMaterialSet } from '@/api'
import { pages } from '@/platform/pages'
import { store } from '@/store'
import { answerWith, freshServer, requestsOf, showPage, signIn } from '../../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('supplier')
})

test('finished orders show when asked for, and each search begins at the first page', async () => {
  showPage('/pages/supplier/orderMgmt/purchaseOrder/index')
  await expect.element(page.getByText('CG-0018')).toBeVisible()
  await userEvent.click(page.getByRole('button', { name: '已完成' }))
  await userEvent.fill(page.getByRole('searchbox'), '023')
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByText('CG-0018')).not.toBeInTheDocument()
  // Exactly three requests are expected: the opening of the list, the tap on 已完成, which adds state
  // "2", and the search. Each asks for page 1, because a page number kept from the former filter
  // could skip the first results.
  const first = { page: 1, limit: 12, orderType: '1', vagueSearch: '', procurementMethodCode: '1' }
  expect(await requestsOf(supplier_materialSet_listMaterialSet)).toEqual([
    { ...first, receiveStatusList: ['0', '1'] },
    { ...first, receiveStatusList: ['0', '1', '2'] },
    { ...first, receiveStatusList: ['0', '1', '2'], appVagueSearch: '023' },
  ])
})

test('a delivery note begins with the lines that were ticked, in the order of the order', async () => {
  showPage('/pages/supplier/orderMgmt/purchaseOrder/index')
  await userEvent.click(page.getByText('CG-0018'))
  const deliver = page.getByRole('button', { name: '发货', exact: true })
  // Nothing is ticked yet, so this tap has to end in the message and not in an empty note.
  await userEvent.click(deliver)
  await expect.element(page.getByText('请至少选择一条')).toBeVisible()
  // Ticked against the sequence of the order, so the names checked below show that the time of
  // ticking doesn't matter.
  await userEvent.click(page.getByRole('checkbox', { name: '选择热轧光圆钢筋' }))
  await userEvent.click(page.getByRole('checkbox', { name: '选择热轧带肋钢筋' }).first())
  await userEvent.click(deliver)
  expect(pages.at(-1)).toMatchObject({ route: 'pages/supplier/orderMgmt/deliveryMgmt/add', query: { type: 'edit', deliveryData: 'true' } })
  const { deliveryManageDetailList, ...head } = store.deliveryData as { deliveryManageDetailList: Record<string, unknown>[] }
  expect(head).toMatchObject({ procurementMethod: '采购', engineeringName: '云湖花园一期', supplierName: '恒远建材有限公司' })
  expect(deliveryManageDetailList.map(({ name }) => name)).toEqual(['热轧带肋钢筋', '热轧光圆钢筋'])
  // deliveryOf copies the id of the line into purchasePlanCategoryInfoId, by which withPicked
  // recognises a line that is picked again.
  for (const line of deliveryManageDetailList) expect(line).toMatchObject({ purchasePlanCategoryInfoId: line.id, purchaseUnitId: '7001' })
})

test('"全选" ticks the open lines; one that is in another state goes when it is chosen itself', async () => {
  // "2" stands for a state that isOpen leaves out and canDeliver lets through, so the cable can be
  // ticked only by itself.
  const purchasePlanCategoryInfoList = [
    ['0', '水管'],
    ['1', '电线'],
    ['2', '电缆'],
  ].map(([orderStatus, name]) => ({ id: name, name, orderStatus }))
  await answerWith(supplier_materialSet_getInfo, { answer: { data: { purchasePlanCategoryInfoList } } })
  showPage('/pages/supplier/orderMgmt/purchaseOrder/add', { id: '1' })
  const [all, pipe, wire, cable] = ['全选', '选择水管', '选择电线', '选择电缆'].map((name) => page.getByRole('checkbox', { name }))
  const ticked = () => [all, pipe, wire, cable].map((box) => box!.element().getAttribute('aria-checked') === 'true')
  await userEvent.click(all!)
  await expect.poll(ticked).toEqual([true, true, false, false])
  await userEvent.click(cable!)
  await expect.poll(ticked).toEqual([true, true, false, true])
  await userEvent.click(pipe!)
  await expect.poll(ticked).toEqual([false, false, false, true])
  // The first tap ticks the open lines again, the second clears everything, the cable included.
  await userEvent.click(all!)
  await userEvent.click(all!)
  await expect.poll(ticked).toEqual([false, false, false, false])
})
