/*
 * Tests the supplier's delivery notes in a browser: how one is written from orders, saved, sent
 * and shown with its codes. Notes are begun in the form itself, from an order's page, or from
 * `deliveryData` in the store, and the requests show what became of them. Answers that fail or
 * come late are laid down before the click that asks for them.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import {
  supplier_deliveryManage_addOrUpdate,
  supplier_deliveryManage_getInfo,
  supplier_deliveryManage_getSelectMap,
  supplier_materialSet_listMaterialSet,
} from '@/api'
import { post } from '@/common/request'
import { pages } from '@/platform/pages'
import { store } from '@/store'
import { agree, answerWith, button, chooseToday, field, freshServer, pick, release, requestsOf, showPage, signIn } from '../../../../../../tests/screen'

// The supplier signs in after the server was made anew, since each test relies on his session.
beforeEach(async () => {
  await freshServer()
  await signIn('supplier')
})

test('a note that is saved and then sent is one note, with the lines of its orders', async () => {
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/index')
  await pick('采购单位', '示例建设集团有限公司')
  await userEvent.click(page.getByText('采购', { exact: true }))
  // Is needed twice: choosing another project takes the lines away, and the order has to be added
  // again.
  const chooseOrder = async () => {
    await pick('工程名称', '云湖花园一期')
    await userEvent.click(page.getByText('添加行'))
    await userEvent.click(page.getByText('CG-0023'))
    await userEvent.click(button('确认'))
    await expect.element(field('本次发货数量')).toBeVisible()
  }
  await chooseOrder()
  // An order belongs to its project.
  await pick('工程名称', '锦绣新城')
  await expect.element(field('本次发货数量')).not.toBeInTheDocument()
  await chooseOrder()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await userEvent.fill(field('车牌号'), '浙A12345')
  await chooseToday('发货时间')
  await userEvent.fill(field('本次发货数量'), '8000')
  await userEvent.click(button('提交'))
  await agree()
  await expect.element(page.getByText('收货码：3201')).toBeVisible()
  // Exactly two requests are expected in this order, the draft and the sent note. The second
  // carries the id that the server gave to the first; without it there would be two notes.
  const [saved, sent] = await requestsOf(supplier_deliveryManage_addOrUpdate)
  expect(saved).not.toHaveProperty('deliveryManageId')
  expect(sent).toMatchObject({ deliveryManageId: expect.any(String), status: 1, deliveryManageDetailList: [{ name: '页岩多孔砖', thisDeliveryNumber: 8000 }] })
})

test('a note begun from an order leads back to the orders', async () => {
  // Takes the order from the server's own list, so that the page below opens with an id that
  // exists.
  const { data } = await post<{ materialSetId: string }[]>(supplier_materialSet_listMaterialSet, {
    ...{ page: 1, limit: 12, orderType: '1', procurementMethodCode: '2', receiveStatusList: ['0', '1'] },
  })
  showPage('/pages/supplier/orderMgmt/leaseOrder/add', { id: data[0]!.materialSetId })
  await userEvent.click(page.getByRole('checkbox', { name: '选择盘扣式脚手架' }).first())
  await userEvent.click(button('发货'))
  await expect.element(page.getByText('发货单').last()).toBeVisible()
  await userEvent.click(button('保存'))
  // The form and the order it came from have both left the stack; the list of orders is all that
  // remains.
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/supplier/orderMgmt/leaseOrder/index'])
})

test('a note begun from an order forgets its unit and lines for another unit, whose list had failed at first', async () => {
  // Lays down what an order's page would hand over: a unit under a former name, its id and one
  // line.
  store.deliveryData = { purchaseUnit: '旧名称', purchaseUnitId: '1', deliveryManageDetailList: [{ purchasePlanCategoryInfoId: '1', name: '水管' }] }
  // The list of units fails for two requests. The choice further down needs it to be asked for
  // once more.
  await answerWith(supplier_deliveryManage_getSelectMap, { answer: { msg: '服务器忙' }, times: 2 })
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/add', { type: 'edit', deliveryData: true })
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await pick('采购单位', '示例建设集团有限公司')
  await userEvent.click(button('保存'))
  // The id is sent as null and not left out, so the old unit's id doesn't stay beside the new
  // name; the line went with the unit it was ordered by.
  await expect
    .poll(() => requestsOf(supplier_deliveryManage_addOrUpdate))
    .toMatchObject([{ purchaseUnit: '示例建设集团有限公司', purchaseUnitId: null, deliveryManageDetailList: [] }])
})

test("the codes of a note stand with what its truck brings, also when another one's answer comes late", async () => {
  // Answers are used up in order: the first note's is held until `release`, the second's takes 600
  // ms. So the first one's arrives while the second note is open and still waits for its own.
  await answerWith(supplier_deliveryManage_getInfo, { held: true })
  await answerWith(supplier_deliveryManage_getInfo, { delay: 600 })
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/index')
  await userEvent.click(page.getByText('列表', { exact: true }))
  const showCodes = (receiptNo: string) =>
    userEvent.click(
      page
        .getByRole('article')
        .filter({ hasText: `收货码：${receiptNo}` })
        .getByRole('button', { name: '扫码收料' }),
    )
  await showCodes('3171')
  await userEvent.click(button('关闭'))
  // The first sheet has to be gone, or the next click could meet its cover.
  await expect.element(button('关闭')).not.toBeInTheDocument()
  await showCodes('3176')
  await release()
  // Reads the text at each call, because the sheet is filled when the answer comes.
  const codes = () => document.querySelector('.note-codes')!.textContent
  await expect.poll(codes).toMatch(/收货码 3176\s*FH-0025/)
  // 60000 were ordered.
  await expect.element(page.getByText('×8000(个)')).toBeVisible()
})
