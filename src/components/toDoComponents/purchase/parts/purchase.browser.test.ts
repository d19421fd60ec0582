/*
 * Works through purchase claims, orders, transfers and plans in a browser and compares the
 * recorded requests with what each step should send. A test opens a waiting task by its title as a
 * named person, acts on the page, and reads back the requests made to one API function. Where
 * several people are involved, each one's step leaves the task waiting for the next, so the order
 * of the calls is the flow itself.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import {
  engineeringcPlan_addOrEdit,
  engineeringcPlan_prepared,
  materialExpenseClaim_auditMaterialExpense,
  materialSet_addOrEdit,
  purchasePlan_prepared,
} from '@/api'
import { fun_date } from '@/common/time'
import { button, field, freshServer, openWaiting, pick, requestsOf, sendAgain, sendBack, submit, takeStep } from '../../../../../tests/screen'

// The expectations match whole lists of requests and take the first one, so requests left over
// from another test would break them.
beforeEach(freshServer)

test('a claim is approved line by line', async () => {
  await openWaiting('恒远建材有限公司采购对账', '许材良')
  // With the amounts still empty, agreeing must be refused with a message. The single request
  // expected at the end also proves that this click sent nothing.
  await userEvent.click(button('同意'))
  await expect.element(page.getByText('表单字段未填完，请检查后再操作')).toBeVisible()
  // `entries()` gives each amount its position, which picks the line to fill. 0.1 and 0.2 have no
  // exact binary form, and the total must still equal 300.3 without any tolerance.
  for (const [place, amount] of ['300', '0.1', '0.2'].entries()) await userEvent.fill(field('本次审批应付金额(元)').nth(place), amount)
  await takeStep('同意')
  const first = { approvalAmount: 300, paidMaterialAmount: 300, unpaidMaterialAmount: 53233.75 }
  expect(await requestsOf(materialExpenseClaim_auditMaterialExpense)).toMatchObject([
    { status: 1, approvalAmount: 300.3, materialExpenseInfoListVoList: [first, {}, {}], processParam: { processHandlerParams: { action: 'agree' } } },
  ])
})

test('a lease that comes back lowered is agreed to as proposed', async () => {
  const open = () => openWaiting('恒远建材有限公司租赁对账', '许材良')
  await open()
  await sendBack('请核对')
  const claims = () => requestsOf<{ materialExpenseClaimId: string; materialExpenseInfoListVoList: object[] }>(materialExpenseClaim_auditMaterialExpense)
  // The cast tells TypeScript that there is a first claim, so that it can be taken apart without a
  // check.
  const [{ materialExpenseClaimId, materialExpenseInfoListVoList: lines }] = (await claims()) as [Awaited<ReturnType<typeof claims>>[0]]
  // Only the first line is lowered, so the second shows that an untouched line keeps its proposal.
  const lowered = [{ ...lines[0], applyReimbursableAmount: 200 }, lines[1]]
  await sendAgain(materialExpenseClaim_auditMaterialExpense, { materialExpenseClaimId, materialExpenseInfoListVoList: lowered }, '尤购明')
  await open()
  await takeStep('同意')
  // Sending back has already been recorded under the same function, so the last request is the
  // approval. No amount was typed: 200 and 1627.2 come from the proposals, and their sum is
  // 1827.2.
  expect((await claims()).at(-1)).toMatchObject({
    approvalAmount: 1827.2,
    materialExpenseInfoListVoList: [
      { approvalAmount: 200, paidMaterialAmount: 200, unpaidMaterialAmount: 2851 },
      { approvalAmount: 1627.2, paidMaterialAmount: 1627.2, unpaidMaterialAmount: 406.8 },
    ],
  })
})

test('what the phone tells about an order is no part of it', async () => {
  await openWaiting('DD-0018', '许材良')
  await userEvent.click(page.getByLabelText('采购数量说明'))
  await expect.element(page.getByText('采购数量大于立项数量')).toBeVisible()
  await userEvent.click(button('知道了'))
  // Exactly what was approved, to the fourth decimal.
  expect(page.getByLabelText('采购数量说明').elements()).toHaveLength(1)
  // The hint shows three decimals, while `isTooMuch` compares the unrounded approval. A quantity
  // can therefore look larger than the hint and still not be too much.
  await userEvent.click(page.getByLabelText('申请数量说明').first())
  await expect.element(page.getByText('立项数量：12.345')).toBeVisible()
  await userEvent.click(button('知道了'))
  await takeStep('同意')
  const [sent] = await requestsOf(materialSet_addOrEdit)
  expect(sent).toMatchObject({ transactor: '尤购明', status: 1 })
  // Searching the serialized request finds the hint at whatever depth it might have slipped in.
  expect(JSON.stringify(sent)).not.toContain('projectApprovalTotal')
})

test('who hands materials over says how much', async () => {
  await openWaiting('DD-0020', '吕仓平')
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空')).toBeVisible()
  await userEvent.fill(field('调出数量'), '8.1234')
  await takeStep('提交')
  // All four decimals are kept and sent as a number. The list has one request, so the empty
  // attempt was not sent.
  expect(await requestsOf(materialSet_addOrEdit)).toMatchObject([{ purchasePlanCategoryInfoList: [{ transferOutNum: 8.1234 }] }])
})

test('of a transfer that is refused, nothing has been handed over', async () => {
  await openWaiting('DD-0020', '吕仓平')
  // A quantity is typed first, because the refusal has to drop it; without it the test would pass
  // trivially.
  await userEvent.fill(field('调出数量'), '8')
  await takeStep('拒绝')
  const [sent] = await requestsOf<{ purchasePlanCategoryInfoList: { transferOutNum?: number }[] }>(materialSet_addOrEdit)
  expect(sent!.purchasePlanCategoryInfoList[0]!.transferOutNum).toBeFalsy()
})

test('a plan that tells its flow in its category is handled', async () => {
  await openWaiting('钢材采购策划', '许材良')
  await takeStep('同意')
  const [sent] = await requestsOf(purchasePlan_prepared)
  // The category id must equal the id of the same request, and the category list must hold exactly
  // one entry.
  expect(sent).toMatchObject({ purchasePlanCategoryId: sent!.id, purchasePlanCategoryInfo: [{}], processParam: { processHandlerParams: { action: 'agree' } } })
})

// Both kinds of plan go through the same steps. The first draws up and approves through one
// function, the second through two, so the approval is looked up as the last request. The `field`
// column hides the imported `field` within this test.
test.each([
  ['采购快速策划', '主要材料采购计划', '许材良', '赵铁柱', purchasePlan_prepared, purchasePlan_prepared, 'ppurchaseFivePlanList'],
  ['BIM策划', 'BIM建模', '李建军', '褚图南', engineeringcPlan_addOrEdit, engineeringcPlan_prepared, 'engineeringFivePlanList'],
])('%s is drawn up on the phone, and approved', async (title, item, owner, reviewer, drawnUp, prepared, field) => {
  await openWaiting(title, owner)
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('请勾选策划内容')).toBeVisible()
  await userEvent.click(page.getByText(new RegExp(`^${item}`)))
  await userEvent.click(page.getByRole('button', { name: /责任人/ }).first())
  await userEvent.fill(page.getByPlaceholder('输入姓名或岗位关键字').last(), '李建军')
  await userEvent.click(page.getByRole('dialog').getByText('李建军').last())
  await userEvent.click(page.getByRole('button', { name: /^确认/ }).last())
  await submit()
  // The test enters no completion time, so the form has to supply the value that `fun_date(20)`
  // gives.
  const plan = { [field]: [{ project: item, deptUserName: '李建军', completionTime: fun_date(20) }] }
  expect(await requestsOf(drawnUp)).toMatchObject([{ ...plan, processParam: { processStartParams: {} } }])

  // Sent back, it is drawn up again.
  await openWaiting(title, reviewer)
  await userEvent.click(button('退回'))
  await pick('退回节点', '发起人')
  await userEvent.click(button('确定'))
  await userEvent.fill(page.getByLabelText('处理意见'), '缺少图纸会审')
  await submit('确定')
  await openWaiting(title, owner)
  // The item comes back ticked, so this click unticks it and submitting is refused as it was at
  // first.
  await userEvent.click(page.getByText(new RegExp(`^${item}`)))
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('请勾选策划内容')).toBeVisible()
  // Nobody is chosen again after this second tick. The reviewer still sees 李建军, so unticking must
  // not lose the person responsible.
  await userEvent.click(page.getByText(new RegExp(`^${item}`)))
  await submit()

  await openWaiting(title, reviewer)
  await expect.element(page.getByText('责任人：李建军')).toBeVisible()
  await takeStep('同意')
  expect((await requestsOf(prepared)).at(-1)).toMatchObject({ ...plan, processParam: { processHandlerParams: { action: 'agree' } } })
})
