/*
 * Takes invoices, loans, receipts and other payments through their pages and checks what each step
 * stores. Much of it is about what must not be stored: entries of somebody who refuses or returns
 * a record, or an account and a remark that belong to an earlier payment. A test signs in as one
 * handler after another, and each finds what the one before has left.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import {
  fProceedsFirstProceed_saveOrUpdateFProceedsFirstProceed,
  fProceedsInvoice_saveOrUpdateFProceedsInvoice,
  listFCapitalStockChoose,
  otherReceipts_addOrUpdate,
  projectLoan_addOrUpdate,
  projectOtherPay_addOrUpdate,
  saveOrUpdateLoanBill,
  sFinanceTaxes_saveOrUpdateFinanceTaxes,
  sProjectPayment_insertUpdate,
} from '@/api'
import { post } from '@/common/request'
import {
  answerWith,
  button,
  chooseToday,
  enter,
  field,
  freshServer,
  openTitled,
  passOn,
  pickAndConfirm,
  requestsOf,
  sendAgain,
  sendBack,
  signIn,
  takeStep,
} from '../../../../../tests/screen'

// Tests that open a record without naming a handler do so as the user signed in here.
beforeEach(async () => {
  await freshServer()
  await signIn('魏金衡')
})

/**
 * `place` counts from 0 and is the index of the card that the click has just added, so invoices
 * have to be issued in order. It also ends the number, which keeps the numbers apart.
 */
async function issue(total: string, place: number) {
  await userEvent.click(page.getByText('添加发票信息'))
  await chooseToday('开票日期', place)
  await userEvent.fill(field('发票号码').nth(place), `2433200000008888000${place}`)
  await enter('税率(%)', '9', place)
  await enter('价税合计(元)', total, place)
}

test('invoices add up to the cent before anybody agrees', async () => {
  await openTitled('锦绣新城预开票', '预（结）算开票管理', '姜会平')
  // With the next one this makes 999,999.99, one cent short; 499,999.90 instead makes
  // 1,000,000.00.
  await issue('500000.10', 0)
  await issue('499999.89', 1)
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('价税合计的和不等于本期申请开票金额, 请重新填写！')).toBeVisible()
  await enter('价税合计(元)', '499999.90', 1)
  await takeStep('同意')
  // Only one request: the attempt that didn't add up sent none. Net and tax are derived from total
  // and rate: 500,000.10 / 1.09 is 458,715.69 when rounded, and the remaining 41,284.41 is the
  // tax.
  expect(await requestsOf(fProceedsInvoice_saveOrUpdateFProceedsInvoice)).toMatchObject([
    { proceedsInvoiceDetailList: [{ totalPriceTax: 500_000.1, noTaxInvoiceAmount: 458_715.69, taxAmount: 41_284.41 }, { totalPriceTax: 499_999.9 }] },
  ])
})

test('an application to invoice is passed on with the invoices that were entered, and returned as it was', async () => {
  await openTitled('锦绣新城预开票', '预（结）算开票管理', '姜会平')
  // Half of what was applied for. Passing on and returning don't ask for the full sum, only
  // agreeing does.
  await issue('500000', 0)
  await passOn('魏金衡', '请核对')
  await openTitled('锦绣新城预开票', '预（结）算开票管理', '魏金衡')
  await issue('500000', 1)
  await sendBack('请核对')
  const one = { proceedsInvoiceDetailList: [{ totalPriceTax: 500_000 }] }
  // The second request still has one invoice. What is entered by somebody who then returns the
  // application isn't stored, while the first handler's invoice stays.
  expect(await requestsOf(fProceedsInvoice_saveOrUpdateFProceedsInvoice)).toMatchObject([one, one])
})

test('a loan that never arrived is returned without the tick that it did', async () => {
  await openTitled('工伤垫付', '借支管理', '李建军')
  // Agreeing needs the tick that the money arrived; returning below goes through without it.
  await userEvent.click(button('同意'))
  await expect.element(page.getByText('不能为空')).toBeVisible()
  await sendBack('请核对')
  const [sent] = await requestsOf<{ flowList: { flowId: string }[]; handleState?: number; confirmFlowId: string }>(saveOrUpdateLoanBill)
  // The account is emptied, so that the next payment can't silently go out from the one chosen
  // before.
  expect(sent).toMatchObject({ auditStatus: '0', stockId: '', accountName: '' })
  expect(sent!.handleState).toBeUndefined()
  // The payment is what he confirms.
  expect(sent!.confirmFlowId).toBe(sent!.flowList.at(-1)!.flowId)
})

test('a paid loan that another unit is to pay after all is paid from an account of that unit', async () => {
  await openTitled('工伤垫付', '借支管理', '李建军')
  await enter('处理意见', '没有到账')
  // The second argument names the step it goes back to, here the one at which the paying unit is
  // set.
  await sendBack('付款单位有误', '核定付款单位')
  await openTitled('工伤垫付', '借支管理', '姜会平')
  await pickAndConfirm('付款单位', '第二工程公司')
  await takeStep('同意')
  // The second request, after the return. The new unit is in it, but no account, as the old one
  // belonged to the other unit.
  expect((await requestsOf(saveOrUpdateLoanBill))[1]).toMatchObject({ payAccountName: '第二工程公司', stockId: '', accountName: '', bankAccounts: '' })

  // Cash has neither bank nor number, and the server is told so.
  await openTitled('工伤垫付', '借支管理', '陶出纳')
  // Replaces the list of accounts by a single one whose bank and number are null.
  await answerWith(listFCapitalStockChoose, { answer: { data: [{ stockId: '9', accountName: '现金', bank: null, bankAccounts: null }] } })
  await pickAndConfirm('付款账户名称', '账户名称：现金')
  await takeStep('同意')
  const paid = (await requestsOf(saveOrUpdateLoanBill))[2]!
  // The nulls are sent as empty texts. The remark on the first payment is still there at this
  // point and goes only with the next confirmation.
  expect(paid).toMatchObject({ stockId: '9', bank: '', bankAccounts: '', confirmText: '没有到账' })

  // What he said of the first payment isn't said of this one. At a PC he may have ticked that it arrived all the same.
  await post(saveOrUpdateLoanBill, { loanBillId: paid.loanBillId, handleState: 1 })
  await openTitled('工伤垫付', '借支管理', '李建军')
  await userEvent.click(page.getByText('确认到账'))
  await takeStep('同意')
  expect((await requestsOf(saveOrUpdateLoanBill)).at(-1)).toMatchObject({ handleState: 1, confirmText: '' })
})

// The 5,000 is filled in without anybody typing it. Agreeing stores it; refusing leaves the field
// out, so that a proposal isn't taken for an approved amount.
test.each([
  ['同意', 5000],
  ['拒绝', undefined],
])('what is lent is proposed, and stored with %s as %s', async (action, auditAmount) => {
  await openTitled('工地零星采购', '借支管理')
  await expect.element(field('审批金额(元)')).toHaveValue('5000')
  await takeStep(action)
  expect((await requestsOf(saveOrUpdateLoanBill))[0]!.auditAmount).toBe(auditAmount)
})

test('what an approver lowers a loan to reaches the next one, and one that comes back lowered is approved anew', async () => {
  await openTitled('工地零星采购', '借支管理')
  await enter('审批金额(元)', '4000')
  await takeStep('同意')
  await openTitled('工地零星采购', '借支管理', '姜会平')
  await expect.element(field('审批金额(元)')).toHaveValue('4000')
  await sendBack('请核对')
  // Comes back with 3,000, less than the 4,000 approved before. The approver has to be offered the
  // new amount, not the old approval.
  await sendAgain(saveOrUpdateLoanBill, { loanBillId: 'loan1', loanAmount: 3_000 })
  await openTitled('工地零星采购', '借支管理', '魏金衡')
  await expect.element(field('审批金额(元)')).toHaveValue('3000')
})

/**
 * Returns a function, so that the table below can hold the step without running it before the page
 * is open.
 */
const payFrom = (account: string) => () => pickAndConfirm('付款账户名称', account)
// The last two columns are the field to look at and what it must be after a refusal. Most fields
// are left out of the request, but the payee is sent as an empty object and the invoices as an
// empty list.
test.each([
  ['废钢筋出售', '废品收入', '陶出纳', () => enter('实收金额(元)', '3600.5'), otherReceipts_addOrUpdate, 'receivedAmount', undefined],
  ['云湖花园一期甲方到款', '甲方收款管理', '魏金衡', () => enter('本次收款', '620000'), fProceedsFirstProceed_saveOrUpdateFProceedsFirstProceed, 'payee', {}],
  ['锦绣新城预开票', '预（结）算开票管理', '姜会平', () => issue('1000000', 0), fProceedsInvoice_saveOrUpdateFProceedsInvoice, 'proceedsInvoiceDetailList', []],
  ['项目付款', '项目付款', '陶出纳', payFrom('第一工程公司一般户'), sProjectPayment_insertUpdate, 'stockId', undefined],
  ['其他付款', '其他付款', '陶出纳', payFrom('第一工程公司一般户'), projectOtherPay_addOrUpdate, 'stockId', undefined],
  ['项目借款', '项目借款审批', '陶出纳', () => enter('付款账户名称', '第一工程公司一般户'), projectLoan_addOrUpdate, 'stockAccountName', undefined],
  ['预缴税款：', '预缴税款', '姜会平', () => chooseToday('预缴日期'), sFinanceTaxes_saveOrUpdateFinanceTaxes, 'prePaymentDate', undefined],
] as const)('refused, %s holds nothing of what was entered', async (todo, title, handler, fill, save, entered, none) => {
  await openTitled(todo, title, handler)
  await fill()
  await takeStep('拒绝')
  const [sent] = await requestsOf(save)
  // A refusal is sent with `status` 1 as well; only the action tells it from an agreement.
  expect(sent).toMatchObject({ status: 1, processParam: { processHandlerParams: { action: 'refuse' } } })
  expect(sent![entered]).toEqual(none)
})

test('a receipt needs a voucher, unless waste was sold', async () => {
  await openTitled('班组违章罚扣', '班组罚扣收款', '陶出纳')
  // Used for both receipts, so that they differ in their kind alone and neither gets a voucher.
  const fill = async () => {
    await enter('实收金额(元)', '3600.5')
    await chooseToday('收款日期')
    await pickAndConfirm('收款帐户名称', '云湖花园项目备用金')
  }
  await fill()
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('请上传收款凭证！')).toBeVisible()

  // No handler is named, so the cashier from above stays signed in.
  await openTitled('废钢筋出售', '废品收入')
  await fill()
  await takeStep('同意')
  // A single request for the whole test: the penalty without a voucher was held back before
  // anything was sent. The bank isn't typed but comes with the account that was picked.
  expect(await requestsOf(otherReceipts_addOrUpdate)).toMatchObject([{ receivedAmount: 3600.5, receiptsBank: '/' }])
})
