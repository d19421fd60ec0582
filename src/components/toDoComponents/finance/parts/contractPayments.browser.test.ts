/*
 * Follows payments to a supplier and to a team through the pages, from approval to the cashier's
 * last entry, and checks what is sent to the server. Each test has the application approved or
 * opens one that is already at the payment step, then enters payments as the cashier. Some calls
 * go straight to the server with `post`, for what happens while a page is open or is done
 * elsewhere. The steps build on each other, so their order within a test matters.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import {
  fTeamArrangementNew_saveOrUpdateTeamApplyHandleList,
  fTeamArrangementNew_saveOrUpdateTeamApplyInfo,
  purchasePayApply_saveOrUpdatePurchasePayApply,
  purchasePayHandle_saveOrUpdatePurchasePayHandleList,
} from '@/api'
import { post } from '@/common/request'
import {
  agree,
  button,
  buttons,
  chooseToday,
  enter,
  freshServer,
  openTitled,
  pickAndConfirm,
  requestsOf,
  sendAgain,
  signIn,
  submit,
  takeStep,
  waitingFor,
} from '../../../../../tests/screen'

// Records and requests start anew for each test; the checks on whole lists of requests count on
// that.
beforeEach(async () => {
  await freshServer()
  await signIn('魏金衡')
})

/** Enters a payment in the last card. */
async function register(amount: string, isLast: string, place: number) {
  await enter('登记付款金额(元)', amount)
  await chooseToday('实际支付日期')
  await pickAndConfirm('付款账户名称', '示例建设集团基本户')
  await userEvent.click(page.getByRole('radio', { name: isLast, exact: true }))
  // `place` counts from 1, as the headings do. Waiting for it makes sure that the card filled in
  // was the one meant.
  await expect.element(page.getByRole('heading', { name: `付款登记${place}` })).toBeVisible()
}

// A supplier's application is sent flat, with one blank payment in its list. A team's is nested in
// `teamPayApply` and takes its papers along: 1, 2, 7 and 6 are those of stage "1".
test.each([
  {
    todo: '云湖花园一期采购付款',
    titles: ['采购支付申请', '采购支付办理'] as const,
    list: 'purchasePayHandleList',
    apply: purchasePayApply_saveOrUpdatePurchasePayApply,
    save: purchasePayHandle_saveOrUpdatePurchasePayHandleList,
    sent: { status: 1, processParam: { processHandlerParams: { action: 'agree' } }, purchasePayHandleList: [{}] },
  },
  {
    todo: '滨江大道改造班组付款',
    titles: ['预结算支付申请', '预结算支付办理'] as const,
    list: 'teamPayHandleList',
    apply: fTeamArrangementNew_saveOrUpdateTeamApplyInfo,
    save: fTeamArrangementNew_saveOrUpdateTeamApplyHandleList,
    sent: {
      teamPayApply: { status: 1, processParam: { processHandlerParams: { action: 'agree' } } },
      definedFileInfoList: [{ definedFileType: 1 }, { definedFileType: 2 }, { definedFileType: 7 }, { definedFileType: 6 }],
    },
  },
])('$todo waits until its last payment is entered', async ({ todo, titles, list, apply, save, sent }) => {
  await openTitled(todo, titles[0])
  await takeStep('同意')
  expect(await requestsOf(apply)).toMatchObject([sent])

  await openTitled(todo, titles[1], '陶出纳')
  await userEvent.click(page.getByText('更多', { exact: true }))
  // The menu has to be open before the others are counted, since `elements()` doesn't wait and
  // would find none in a menu that isn't there yet.
  await expect.element(button('转交')).toBeVisible()
  for (const action of ['同意', '拒绝', '退回', '提交']) expect(buttons(action).elements()).toHaveLength(0)
  await userEvent.click(page.getByText('基本信息'))

  await userEvent.click(page.getByRole('radio', { name: '网银支付' }))
  // The supplier's approval has already left a blank card to fill in; the team's list starts
  // without one.
  if (list === 'teamPayHandleList') await userEvent.click(page.getByText('添加付款登记信息'))
  await register('60000', '否', 1)
  await submit()
  const [first] = await requestsOf(save)
  expect(first).toMatchObject({ status: 1, payMethodId: '02', [list]: [{ payAmount: 60000, bank: expect.stringContaining('银行'), endPay: '0' }] })
  // Without handler parameters the payment is stored but the flow doesn't move, so the application
  // is still the cashier's when it is opened again below.
  expect(first!.processParam).not.toHaveProperty('processHandlerParams')

  await openTitled(todo, titles[1], '陶出纳')
  await expect.element(page.getByText('40,000.00')).toBeVisible()
  await userEvent.click(page.getByText('添加付款登记信息'))
  await register('40000', '是', 2)
  // With 是 chosen for the last payment, 同意 is offered, which was missing before.
  await takeStep('同意')
  // The whole list is sent each time, the stored payment as well as the new one.
  expect((await requestsOf(save)).at(-1)).toMatchObject({ [list]: [{ endPay: '0' }, { payAmount: 40000, endPay: '1' }] })
  expect(await waitingFor(todo)).toHaveLength(0)
})

test('a payment that a colleague has made meanwhile goes along, and none is added to what he has settled', async () => {
  const save = purchasePayHandle_saveOrUpdatePurchasePayHandleList
  await openTitled('锦绣新城采购付款', '采购支付办理', '陶出纳')
  await userEvent.click(page.getByRole('radio', { name: '网银支付' }))
  await register('40000', '否', 1)
  // Reaches the server behind the open page, which still knows of no payment but its own.
  await post(save, { purchasePayApplyId: 'supplier2', purchasePayHandleList: [{ payAmount: 60_000, endPay: '0' }] })
  await submit()
  // Submitting has to read the list again and put the colleague's payment before one's own;
  // otherwise the 60,000 would be missing here.
  expect((await requestsOf(save)).at(-1)).toMatchObject({ purchasePayHandleList: [{ payAmount: 60_000 }, { payAmount: 40_000 }] })

  await openTitled('锦绣新城采购付款', '采购支付办理', '陶出纳')
  await userEvent.click(page.getByText('添加付款登记信息'))
  await register('500', '否', 3)
  // Moves the application out of the payment step while a third payment is still being entered.
  await post(save, { purchasePayApplyId: 'supplier2', processParam: { processHandlerParams: { action: 'agree' } } })
  // Counted after the call above, so that any further request could only come from the page.
  const sent = await requestsOf(save)
  await userEvent.click(button('提交'))
  await agree()
  await expect.element(page.getByText('申请已不在付款环节，请到列表查看')).toBeVisible()
  expect(await requestsOf(save)).toHaveLength(sent.length)
})

test('a payment that was made stays when its application is approved once more', async () => {
  const todo = '云湖花园一期采购付款'
  const save = purchasePayApply_saveOrUpdatePurchasePayApply
  await openTitled(todo, '采购支付申请')
  await takeStep('同意')
  // Approving sends a blank payment along. Done a second time, that must not replace one that has
  // been made, which the rest of the test is about.
  expect(await requestsOf(save)).toMatchObject([{ purchasePayHandleList: [{}] }])
  await openTitled(todo, '采购支付办理', '陶出纳')
  await userEvent.click(page.getByRole('radio', { name: '网银支付' }))
  await register('60000', '否', 1)
  await submit()
  // On a PC it can be returned from here.
  const processParam = { processHandlerParams: { action: 'recall', targetNode: 'root' } }
  // Sends the application back to its start with the 60,000 already stored.
  await post(purchasePayHandle_saveOrUpdatePurchasePayHandleList, { purchasePayApplyId: 'supplier1', processParam })
  await sendAgain(save, { purchasePayApplyId: 'supplier1' }, '尤购明')

  await openTitled(todo, '采购支付申请', '魏金衡')
  await takeStep('同意')
  await openTitled(todo, '采购支付办理', '陶出纳')
  // `first()` because the amount may stand in several places, and a locator that matches more than
  // one element fails.
  await expect.element(page.getByText('60,000.00').first()).toBeVisible()
})
