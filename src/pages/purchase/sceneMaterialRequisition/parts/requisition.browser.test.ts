/*
 * Takes a requisition for material on site from the assistant's proposal or the monthly plan to
 * its split into buying and picking, in a browser. Tests open the form with prepared content or as
 * a waiting task, then compare fields and the bodies sent to the save endpoint. The current
 * project in `store` and the records on the server carry over from step to step; the stock in
 * particular can change between asking and handing out.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import * as api from '@/api'
import { post } from '@/common/request'
import { ui } from '@/platform/ui'
import { keep } from '@/store'
import {
  agree,
  answerWith,
  button,
  buttons,
  enter,
  field,
  formClosed,
  freshServer,
  openWaiting,
  release,
  requestsOf,
  showPage,
  signIn,
  waitingFor,
} from '../../../../../tests/screen'
import type { Requisition } from './requisition'

const form = '/pages/purchase/sceneMaterialRequisition/add'
/** Opened by the assistant, after what somebody has said. */
async function openWith(content: object) {
  // The first project of the signed-in user is made the current one by hand, before the form opens
  // and looks for it. The content travels as JSON in the page's query.
  await signIn('engineer')
  const { data } = await post<object[]>(api.engineeringInfo_info, { noPage: true })
  keep('engineerInfo', data[0]!)
  showPage(form, { type: 'add', AIContent: JSON.stringify(content) })
}
/**
 * The first line of the latest save, or undefined when nothing has been saved yet.
 */
const lineOf = async () => (await requestsOf<Requisition>(api.saveOrUpdateMaterialSiteApply)).at(-1)?.purchasePlanCategoryInfoList[0]

/** Scaffolding that was lent comes back to the store. */
async function bringBack(returnPickingQuantity: number) {
  // Takes the project from the first requisition that was saved, so it can only be called after
  // one has been. The default merely keeps the destructuring from throwing.
  const [{ engineeringId } = {}] = await requestsOf<Partial<Requisition>>(api.saveOrUpdateMaterialSiteApply)
  const { data } = await post<{ name: string; inventoryReturnBorrowDetailId: string }[]>(api.inventoryReturnBorrow_getList, { engineeringId, noPage: true })
  const { inventoryReturnBorrowDetailId: inventoryPickingId } = data.find(({ name }) => name === '盘扣式脚手架')!
  await post(api.inventoryReturnPicking_addOrEdit, { engineeringId, inventoryPickingId, returnPickingQuantity, cantReturnPickingQuantity: 0 })
}

beforeEach(freshServer)

// The assistant's words are turned into form values: '10吨' becomes the number 10 and '2027-1-8'
// becomes 2027-01-08. The later split has to add up to that 10.
test('a requisition for 10, filled in by the assistant, is split into just that', async () => {
  await openWith({
    material_name: '盘扣式脚手架',
    material_model: '',
    material_spec: '',
    quantity: '10吨',
    plan_procurementDate: '2027-1-8',
    detailed_position: '三层',
  })
  await userEvent.click(page.getByText(/^盘扣式脚手架，/).first())
  await expect.element(page.getByText('盘扣式脚手架', { exact: true })).toBeVisible()
  await userEvent.click(field('楼栋/地下室'))
  await userEvent.click(page.getByText('临建', { exact: true }))
  await userEvent.click(button('确认'))
  await userEvent.click(button('提交'))
  await agree()
  await formClosed()
  expect(await lineOf()).toMatchObject({
    applyQuantity: 10,
    planProcurementDate: '2027-01-08',
    detailedPosition: '三层',
    buildingBasementId: 'linjian',
    projectApprovalTotal: 4600,
  })

  for (const user of ['manager', '云材广']) {
    await signIn(user)
    const [row] = await waitingFor('现场用料')
    // The return is posted before the form opens. The form thus has to ask for the present stock,
    // 2450 + 10 = 2460, and not show the figure stored with the requisition.
    if (user === '云材广') await bringBack(10)
    showPage(form, { id: row!.businessId, type: 'handle' })
    if (user === '云材广') {
      // There were 2450 when it was asked for.
      await expect.element(page.getByText('2460', { exact: true })).toBeVisible()
      await enter('采购数量', '3')
      // Too much is cut down to the 2460 in store and the field is not emptied.
      await enter('领料数量', '99999')
      expect(ui.toast?.text).toBe('领料数量不能大于库存量')
      await expect.element(field('领料数量')).toHaveValue('2460')
      // 3 + 6.9999 = 9.9999 is not 10. The sum is compared without rounding, so the submission is
      // refused until 7 is entered.
      await enter('领料数量', '6.9999')
      for (const label of ['采购员', '领料登记人']) {
        await userEvent.click(field(label))
        await userEvent.fill(page.getByPlaceholder('输入姓名或岗位关键字').last(), '尤购明')
        await userEvent.click(page.getByRole('dialog').getByText('尤购明').last())
        await userEvent.click(page.getByRole('dialog').getByRole('button', { name: /^确认/ }).last())
      }
      await userEvent.click(buttons(/^(同意|提交)$/).first())
      await expect.element(page.getByRole('alert')).toHaveTextContent('采购数量+调拨数量+租赁数量+领料数量 必须等于 本次申请数量')
      await enter('领料数量', '7')
    }
    await userEvent.click(buttons(/^(同意|提交)$/).first())
    await userEvent.click(button('确定'))
    await agree()
    await formClosed()
  }
  expect(await lineOf()).toMatchObject({
    materialSiteHandlePurchaseQuantity: 3,
    materialSiteHandlePickQuantity: 7,
    transactor: '尤购明',
    pickerId: expect.stringMatching(/./),
  })
})

// `told` is the toast to expect, if there is one. When nothing is found or the answer fails, the
// field keeps its 请选择.
test.each([
  ['one material', { material_name: '页岩多孔砖' }, undefined, '页岩多孔砖'],
  ['none', { material_name: '金条' }, 'AI匹配不到您输入的工料机数据，请修改工料机数据或手动选择！', '请选择'],
  ['an answer that cannot be read', { material_name: '页岩多孔砖' }, undefined, '请选择'],
])('the assistant finds %s', async (what, content, told, name) => {
  // Set before the form opens, because it asks the assistant's endpoint on its own.
  if (what.startsWith('an answer')) await answerWith(api.dealVoice, { answer: 500 })
  await openWith(content)
  if (told) await vi.waitFor(() => expect(ui.toast?.text).toBe(told))
  await expect.element(field('工料机名称')).toHaveTextContent(name)
  const [request] = await requestsOf(api.dealVoice)
  expect(request).toMatchObject({ apiType: '2', taskContent: `材料名称：${content.material_name}` })
})

test('what the assistant has filled in gets a project where there was none', async () => {
  await signIn('engineer')
  // With no current project the form has to find one itself, and the saved request must name it.
  keep('engineerInfo', {})
  showPage(form, { type: 'add', AIContent: JSON.stringify({ material_name: '盘扣式脚手架' }) })
  await expect.element(page.getByRole('button', { name: '云湖花园一期' })).toBeVisible()
  await userEvent.click(page.getByText(/^盘扣式脚手架，/).first())
  await expect.element(page.getByText('盘扣式脚手架', { exact: true })).toBeVisible()
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(api.saveOrUpdateMaterialSiteApply)).toMatchObject([{ engineeringName: '云湖花园一期' }])
})

test('a draft that is opened before any project is the current one keeps its own, until the user picks another', async () => {
  await signIn('engineer')
  const line = { name: '盘扣式脚手架', detailedPosition: '三层' }
  const draft = { status: 0, engineeringId: '9', engineeringName: '滨江花园', purchasePlanCategoryInfoList: [line] }
  const { data } = await post<Requisition>(api.saveOrUpdateMaterialSiteApply, draft)
  // The draft belongs to one project while the form, having none, falls back on another. The
  // header shows the fallback, but the draft's own name and line must stay.
  keep('engineerInfo', {})
  showPage(form, { id: data.materialSiteApplyId, handleType: '待处理' })
  await expect.element(page.getByRole('button', { name: '云湖花园一期' })).toBeVisible()
  await expect.element(field('详细部位')).toHaveValue('三层')
  await expect.element(page.getByText('滨江花园')).toBeVisible()

  const pickSite = async () => {
    await userEvent.click(page.getByRole('button', { name: '云湖花园一期' }))
    await userEvent.fill(page.getByPlaceholder('请输入所属公司、工程名称'), '锦绣新城')
    await userEvent.click(button('确认'))
  }
  // A slip in the header empties nothing.
  await pickSite()
  await userEvent.click(button('取消'))
  await expect.element(field('详细部位')).toHaveValue('三层')
  // The same choice once more, now confirmed: moving the draft to the other project empties the
  // line that cancelling had left alone.
  await pickSite()
  await userEvent.click(button('移动草稿'))
  await expect.element(field('详细部位')).toHaveValue('')
})

test('what was typed before a proposal is chosen stays in its line', async () => {
  await openWith({ material_name: '盘扣式脚手架' })
  await expect.element(page.getByText(/^盘扣式脚手架，/).first()).toBeVisible()
  // Turning the proposals down leaves an empty line to type into. Choosing a material afterwards
  // must add to that line and not replace it.
  await userEvent.click(button('取消'))
  await userEvent.fill(field('本次申请数量'), '12')
  await userEvent.fill(field('详细部位'), '三层')
  await userEvent.click(field('工料机名称'))
  await userEvent.click(page.getByText(/^盘扣式脚手架，/).first())
  await expect.element(page.getByText('盘扣式脚手架', { exact: true })).toBeVisible()
  await expect.element(field('本次申请数量')).toHaveValue('12')
  await expect.element(field('详细部位')).toHaveValue('三层')
})

test('materials of the monthly plan come back to the form in the first tab, where the line asked', async () => {
  await signIn('engineer')
  showPage('/pages/purchase/sceneMaterialRequisition/index')
  await enter('本次申请数量', '4')
  await userEvent.click(field('工料机名称'))
  await userEvent.click(page.getByRole('tab', { name: '月计划清单' }))
  for (const name of ['钢材', '钢筋', '热轧带肋钢筋']) await userEvent.click(page.getByRole('button', { name: new RegExp(`\\d ${name}$`) }))
  await userEvent.click(page.getByRole('checkbox', { name: 'Φ8，HRB400E' }))
  await userEvent.click(page.getByRole('checkbox', { name: 'Φ14，HRB400E' }))
  // Holding the stock figures back keeps the form loading after the plan's materials are handed
  // over, so the two lines have to survive the wait.
  await answerWith(api.getAmountVoByEngineeringId, { held: true })
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('加载中...')).toBeVisible()
  await release()
  await expect.element(page.getByText('工料机信息2')).toBeVisible()
  await userEvent.click(button('保存'))
  // The first material lands in the line that asked and keeps its 4; the second gets a line of its
  // own.
  await expect
    .poll(async () => (await requestsOf<Requisition>(api.saveOrUpdateMaterialSiteApply))[0]?.purchasePlanCategoryInfoList)
    .toMatchObject([
      { materialSpecification: 'Φ8', applyQuantity: 4, monthlyPlanStatus: '1', monthlyPlanUsage: 20, stockNum: 1 },
      { materialSpecification: 'Φ14', monthlyPlanStatus: '1' },
    ])
})

test('on a weak network the split opens without the present stock, which changes nothing that was entered', async () => {
  // The late answer says 6 while 7 has been entered. The entry is left as typed, and only
  // submitting refuses it.
  await answerWith(api.getAmountVoByEngineeringId, { held: true, answer: { data: { stockNum: 6 } } })
  await openWaiting('现场用料', '云材广')
  await enter('采购数量', '3')
  await enter('领料数量', '7')
  await release()
  await expect.element(page.getByText('6', { exact: true })).toBeVisible()
  await expect.element(field('领料数量')).toHaveValue('7')
  await userEvent.click(button('提交'))
  await expect.element(page.getByRole('alert').first()).toHaveTextContent('领料数量不能大于库存量')
})
