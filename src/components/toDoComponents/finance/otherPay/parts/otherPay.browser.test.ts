/*
 * Takes other payments through their steps in a browser, changing the signed-in user from step to
 * step, and compares the last body sent with what the form should have saved. Every test starts on
 * a fresh server as the first handler. Some states are posted straight to the endpoint, because
 * the form would clear or refuse them on the way.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { fCapitalStock_listFCapitalStock, otherPayInfo_addOrEdit, otherPayInfo_getInfoByBusinessId, sysDictList } from '@/api'
import { post } from '@/common/request'
import { store } from '@/store'
import {
  answerWith,
  button,
  buttons,
  chooseToday,
  enter,
  field,
  freshServer,
  heading,
  openTitled,
  openWaiting,
  pick,
  pickAndConfirm,
  requestsOf,
  sendAgain,
  sendBack,
  showPage,
  signIn,
  takeStep,
} from '../../../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  // Must follow the fresh server. Calls of `openTitled` and `openWaiting` that name nobody rely on
  // this user.
  await signIn('朱核实')
})
/** Books a cost under a subject, which stands below another one. */
async function book(above: string, subject: string, place: number) {
  await userEvent.click(field('费用科目').nth(place))
  await userEvent.click(page.getByRole('dialog').getByText(above, { exact: true }))
  await userEvent.click(page.getByRole('dialog').getByText(subject, { exact: true }))
  await userEvent.click(button('确定'))
  // Waits until the choice has arrived in the row, so that the next step doesn't begin too early.
  await expect.element(field('费用科目').nth(place)).toHaveTextContent(subject)
}
const lastSent = async () => (await requestsOf(otherPayInfo_addOrEdit)).at(-1)

test('a housing fund payment is settled on, booked and paid by bank and in cash', async () => {
  await openTitled('公积金申报', '公积金申报')
  // Subjects belong to step 2 of this kind, so the first handler must not see them.
  expect(page.getByText('费用科目').elements()).toHaveLength(0)
  await enter('实际申请金额(元)', '1000')
  await takeStep('同意')

  await openTitled('公积金申报', '公积金申报', '魏金衡')
  await book('现场管理费', '办公用品', 0)
  await book('管理费用', '办公费', 1)
  await takeStep('同意')
  expect(await lastSent()).toMatchObject({ otherPayCostInfos: [{ costSubjectsCode: '0101' }, { costSubjectsCode: '1101' }] })

  await openTitled('公积金申报', '公积金申报', '陶出纳')
  await chooseToday('付款日期')
  await pick('付款方式', '银行')
  await pickAndConfirm('付款账户名称', '示例建设集团基本户')
  await pick('付款方式', '银行+现金')
  await pickAndConfirm('银行付款账户', '示例建设集团基本户')
  await pickAndConfirm('现金付款账户', '云湖花园项目备用金')
  // Skips the request made for the single account, before the way of paying changed. The two left
  // are for the bank share and the cash share, which ask for different account types.
  const [, ...accounts] = await requestsOf(fCapitalStock_listFCapitalStock)
  expect(accounts).toMatchObject([
    { accountTypeId: '1', status: '1', stopStatus: '0' },
    { accountTypeId: '0', status: '1', stopStatus: '0' },
  ])
  expect(accounts[0]!.subordinateUnitId).toBeTruthy()
  await enter('银行付款金额(元)', '300')
  // 1000 − 300, filled in by `split`.
  await expect.element(field('现金付款金额(元)')).toHaveValue('700')
  await enter('现金付款金额(元)', '1200')
  await expect.element(page.getByText('现金付款金额不能超过申请金额')).toBeVisible()
  // 1200 is more than the 1000 that was settled on, so `split` empties this field and returns
  // before it touches the bank's 300.
  await expect.element(field('现金付款金额(元)')).toHaveValue('')
  await userEvent.click(button('同意'))
  await expect.element(page.getByText('不能为空')).toBeVisible()
  await enter('现金付款金额(元)', '700')
  await takeStep('同意')
  // `stockId` is empty because the change to both ways made `forgetAccounts` drop the account that
  // was picked first.
  expect(await lastSent()).toMatchObject({ paymentMethod: '银行+现金', stockId: '', bankPaymentAmount: 300, cashPaymentAmount: 700 })
})

test('a payment by bank and in cash that comes back lowered is split anew', async () => {
  await openTitled('月供', '月供&利息')
  await book('管理费用', '办公费', 0)
  await takeStep('同意')
  await openTitled('月供', '月供&利息', '魏金衡')
  await pick('付款方式', '银行+现金')
  await pickAndConfirm('银行付款账户', '示例建设集团基本户')
  await pickAndConfirm('现金付款账户', '云湖花园项目备用金')
  await enter('银行付款金额(元)', '20000')
  await takeStep('同意')
  // On a PC it is returned as it is.
  await signIn('陶出纳')
  // Posted without the form, so the two shares stay on the record although the amount is lowered
  // next.
  await post(otherPayInfo_addOrEdit, { otherPayInfoId: 'pay4', processParam: { processHandlerParams: { action: 'recall', targetNode: 'root' } } })
  // Some amounts are worked out beyond the cent.
  await sendAgain(otherPayInfo_addOrEdit, { otherPayInfoId: 'pay4', applyAmount: 15_000.004 }, '姜会平')

  await openTitled('月供', '月供&利息', '朱核实')
  await takeStep('同意')
  await openTitled('月供', '月供&利息', '魏金衡')
  await userEvent.click(button('同意'))
  // The old shares, with 20,000 by bank alone, exceed the new amount. Both share rows have the
  // rule, hence `first()`.
  await expect.element(page.getByText('两项金额之和须等于申请金额').first()).toBeVisible()
  await enter('现金付款金额(元)', '5000')
  await takeStep('同意')
  // 15,000.004 − 5,000 is rounded to 10,000. The shares then miss the amount by 0.004, which is
  // below the 0.01 that `addsUp` allows.
  expect(await lastSent()).toMatchObject({ bankPaymentAmount: 10_000, cashPaymentAmount: 5_000 })
})

const account = { stockId: '1', stockAccountName: '一公司基本户', stockBankAccounts: '33001616135053028888' }
const noAccount = { stockId: '', stockAccountName: '', stockBankAccounts: '' }
// Each case gives the to-do, what is saved as settled, and what must be sent on return. The second
// has its amount and account on a line, where the amount applied for has to survive.
test.each([
  [
    '公积金申报',
    { otherPayInfoId: 'pay8', actualApplyAmount: 1_200, ...account, bankStockAccountName: '一公司基本户' },
    { actualApplyAmount: null, ...noAccount, bankStockAccountName: '' },
  ],
  [
    '项目管理人员工资支付',
    { otherPayInfoId: 'pay13', engineeringPayerInfoList: [{ applyQuota: 26_800.5, actualQuota: 26_800.5, ...account }] },
    { engineeringPayerInfoList: [{ applyQuota: 26_800.5, actualQuota: null, ...noAccount }] },
  ],
])('%s goes back to its initiator without the amount that was settled on, and without the account of the unit that pays', async (todo, settled, returned) => {
  // Saves the settled values and agrees in one request, which spares the test the form of that
  // step.
  await post(otherPayInfo_addOrEdit, { ...settled, processParam: { processHandlerParams: { action: 'agree' } } })
  await openWaiting(todo, '魏金衡')
  await sendBack('请核对')
  expect(await lastSent()).toMatchObject(returned)
})

test('a payment is handled while the names of cost attributions are missing', async () => {
  await answerWith(sysDictList, { answer: { msg: '服务器忙' } })
  await openTitled('月供', '月供&利息')
  // The attribution still has a name without the dictionary, and the subjects can be picked.
  await expect.element(page.getByText('集团', { exact: true })).toBeVisible()
  await book('管理费用', '办公费', 0)
})

test("each tax is paid from an account that fits, and its payee's bank stays in sight", async () => {
  await openWaiting('预缴税款（自营）')
  await expect.element(heading('预缴税款 (自营)')).toBeVisible()
  for (const place of [0, 1]) await book('人工费', '福利费', place)
  await takeStep('同意')

  await openWaiting('预缴税款（自营）', '魏金衡')
  await expect.element(heading('预缴税款 (自营)')).toBeVisible()
  const choice = (name: string) => page.getByRole('radio', { name })
  await userEvent.click(choice('银行').first())
  await pickAndConfirm('付款账户名称', '示例建设集团基本户')
  await expect.element(page.getByText('国家金库杭州市西湖区支库').first()).toBeVisible()
  // One for each of the two lines. Taking an account must not replace the payee's bank on the
  // first.
  expect(page.getByText('国家金库杭州市西湖区支库').elements()).toHaveLength(2)
  await userEvent.click(choice('现金').first())
  // Changing the way of paying clears the account, so the loop below picks it anew for the first
  // line too.
  await expect.element(field('付款账户名称').first()).toHaveTextContent('请选择')

  for (const place of [0, 1]) {
    await userEvent.click(choice('银行').nth(place))
    await pickAndConfirm('付款账户名称', '示例建设集团基本户', place)
  }
  await takeStep('同意')
  // The cashier needs the payee's bank, not the payer's.
  await openWaiting('预缴税款（自营）', '陶出纳')
  await expect.element(heading('预缴税款 (自营)')).toBeVisible()
  await expect.element(page.getByText('33001616135053018888').first()).toBeVisible()
  expect(page.getByText('国家金库杭州市西湖区支库').elements()).toHaveLength(2)
})

test.each([
  ['a kind that the app does not know', { payTypeCode: '21', flowStatus: 'handle' }],
  ['a step for cost accountants', { payTypeCode: '17', flowStatus: 'costHandle' }],
])('%s is only read', async (_, payment) => {
  // The payment waits for the signed-in user, so it is the kind or the step that keeps it from
  // being handled, not the person.
  await answerWith(otherPayInfo_getInfoByBusinessId, { answer: { data: { otherPayInfoId: '1', nextStepPersonId: store.user.userId, ...payment } } })
  showPage('/components/toDoComponents/finance/otherPay/index', { id: '1', handleType: '待处理' })
  await expect.element(page.getByText('请前往PC端处理')).toBeVisible()
  for (const action of ['同意', '提交']) expect(buttons(action).elements()).toHaveLength(0)
})
