/*
 * These tests take reimbursement bills through the browser, from entry by the claimant through
 * approval, booking and payment to the claimant's confirmation. The helpers sign in as the person
 * whose turn it is and open the bill by its id, and the tests then compare the screen, the
 * requests sent and what the server has kept. Other tests disturb the course: answers that are
 * lost, held back or refused, bills that are sent back, and a date that changes while a page is
 * open. Each starts on a fresh server, so titles and amounts of the sample bills can be relied on.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import {
  basicDataList,
  getEngineerAppList,
  obtainInvoiceWriteOff_associatedInvoice as storeInvoices,
  process_task_revoke,
  reimbursementBill_getInfo,
  reimbursementBill_getList,
  reimbursementBill_getListByUserId,
  reimbursementBill_saveOrUpdateData as saveBill,
  reimbursementCollect_getList,
  sysDictList,
} from '@/api'
import { get, pathWithId, post } from '@/common/request'
import { currentTime, fun_date } from '@/common/time'
import { samplePhoto, willChoose } from '../../../../../tests/sampleFiles'
import { pages } from '@/platform/pages'
import { store } from '@/store'
import {
  agree,
  answerWith,
  button,
  field,
  freshServer,
  passOn,
  pickAndConfirm,
  release,
  requestsOf,
  seeAgain,
  sendBack,
  showPage,
  signIn,
  submit,
  takeStep,
  text,
} from '../../../../../tests/screen'
import type { Bill } from './bill'
import type { OpenLoan } from './choices'

beforeEach(freshServer)
const tap = (words: string) => userEvent.click(text(words))
/**
 * A label can occur more than once, and a locator with several matches is refused, so the last one
 * is taken.
 */
const fill = (label: string, value: string) => userEvent.fill(page.getByLabelText(label, { exact: true }).last(), value)
async function choose(label: string, option: string) {
  await userEvent.click(page.getByLabelText(label, { exact: true }).last())
  await tap(option)
}
/**
 * Looks inside the alert only, since other buttons on the screen can bear the same word.
 */
const save = () => userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))

async function startBill(type: string) {
  showPage('/pages/financeMgmt/costReimMgt/index')
  await fill('报销事由', '脚手架厂家考察')
  await tap('集团')
  await choose('付款单位', '第一工程公司')
  await choose('费用类型', '差旅费')
  await tap(type)
}

async function setTime(label: string) {
  await userEvent.click(page.getByLabelText(label, { exact: true }))
  await userEvent.click(button('确定'))
}

/** Opens a bill for whom it waits. */
async function openBill(title: string, name: string) {
  await signIn(name)
  const { data } = await post<Bill[]>(reimbursementBill_getList, { noPage: true })
  // The title has to be in the list of the person signed in; otherwise the lookup fails here,
  // before a page is shown.
  showPage('/pages/financeMgmt/costReimMgt/add', { id: data.find(({ reimTitle }) => reimTitle === title)!.reimBillId, handleType: '待处理' })
}

/**
 * Takes one step of the approval as the given person. What that step needs is entered by fillIn,
 * which runs before the button is pressed.
 */
async function handle(name: string, id: string, fillIn?: () => Promise<void>) {
  await signIn(name)
  showPage('/pages/financeMgmt/costReimMgt/add', { id, handleType: '待处理' })
  await fillIn?.()
  await userEvent.click(page.getByRole('button', { name: /^(同意|提交)$/ }).first())
  await userEvent.click(button('确定'))
  await save()
  // The step is over once a single page is left. Without the wait, the next handler could sign in
  // while this one's requests are still under way.
  await vi.waitFor(() => expect(pages).toHaveLength(1))
}

test('two trips, a loan and an invoice from entry to payment', async () => {
  await signIn('engineer')
  await startBill('差旅费报销单')
  await fill('出差事由', '考察')

  await tap('添加分项')
  await setTime('出发')
  await userEvent.fill(page.getByPlaceholder('出发地'), '杭州')
  await setTime('到达')
  await userEvent.fill(page.getByPlaceholder('到达地'), '宁波')
  await choose('交通工具', '火车')
  const amounts = { 交通费用: '100', 人数: '1', 出差天数: '3', 补助标准: '50', 住宿: '80' }
  for (const [label, value] of Object.entries(amounts)) await fill(label, value)
  await tap('添加分类')
  await userEvent.fill(page.getByPlaceholder('类别名称'), '托运')
  await userEvent.fill(page.getByPlaceholder('金额'), '12.3')
  await userEvent.click(button('提交并继续添加'))
  await tap('填入返程')
  await setTime('出发')
  await setTime('到达')
  await fill('交通费用', '40.5')
  await fill('出差天数', '0')
  await userEvent.click(button('提交并结束'))
  // The first trip costs 100 + 3 * 50 + 80 + 12.3 = 342.30, and the way back 40.50.
  await expect.element(text('￥382.80')).toBeVisible()
  await tap('补助金额：150.00')
  await fill('补助标准', '50.5')
  await userEvent.click(page.getByRole('dialog').getByRole('button', { name: '提交', exact: true }))
  // The higher rate adds 3 * 0.5 = 1.50, so an edit has to renew the allowance, the trip's total
  // and the bill's.
  await expect.element(text('￥384.30')).toBeVisible()

  await tap('选择借支单')
  await userEvent.click(page.getByText('厂家考察').last())
  await userEvent.click(button('确认'))
  willChoose(await samplePhoto())
  await tap('上传附件')
  await tap('从相册选图')
  await tap('添加关联发票')
  await userEvent.click(text('24332000000012345672'))
  await userEvent.click(button('确认'))
  // One cent more than the invoice has left. The entry is cleared, and the form then stops at the
  // empty field.
  await fill('本次核销金额(元)', '400.01')
  // On an iPhone a tap on a button leaves the keyboard open.
  button('提交')
    .element()
    .dispatchEvent(new MouseEvent('click', { bubbles: true }))
  await expect.element(text('不能为空')).toBeVisible()
  await expect.element(page.getByLabelText('本次核销金额(元)')).toHaveValue('')
  await fill('本次核销金额(元)', '400')

  // The server stores the invoices, but its answer gets lost. The page can't know that and offers
  // to try again.
  await answerWith(storeInvoices, { answer: 'unheard' })
  await userEvent.click(button('提交'))
  await save()
  await userEvent.click(button('重试'))
  await expect.element(page.getByText('提交成功')).toBeVisible()
  const [bill, ...more] = await requestsOf<Bill>(saveBill)
  // The second attempt goes on with the invoices and must not save the bill again, which would
  // make a second one.
  expect(more).toEqual([])
  // 384.30 - 500.70 = -116.40: the advance was larger than the costs. The total is sent as a
  // string, the difference as a number.
  expect(bill).toMatchObject({ totalAmount: '384.30', totalUnrefundAmount: 500.7, diffAmount: -116.4, trafficAmountTotal: '140.50', reimDetailList: [] })
  // A bill is sent with its list filled up to four lines, so the empty ones are cut off before
  // comparing.
  expect(bill!.reimBusinessTripList.slice(0, 2)).toMatchObject([
    { outPlace: '杭州', realTravelAllowanceAmount: '151.50', otherTotalAmount: '92.30', totalAmount: '343.80' },
    { outPlace: '宁波', arrivePlace: '杭州', firstOtherRemark: '托运', totalAmount: '40.50' },
  ])

  // The start page has gone on to its list.
  await expect.element(page.getByText('脚手架厂家考察')).toBeVisible()
  const id = (await post<Bill[]>(reimbursementBill_getList, { noPage: true })).data[0]!.reimBillId
  const stored = await requestsOf(storeInvoices)
  expect(stored).toHaveLength(2)
  expect(stored[1]).toMatchObject({
    businessId: id,
    sourceType: '4',
    // Without the id that it has by now it would be written off twice.
    obtainInvoiceWriteOffList: [{ obtainInvoiceWriteOffId: expect.any(String), thisWriteOffAmount: 400, unWriteOffAmount: 0, invoicePhoto: [] }],
  })

  // The manager approves less than the 384.30 asked for. The total stays as it was, and the
  // approved sum is kept beside it.
  await handle('manager', id, () => fill('审批报销总额', '380'))
  await handle('姜会平', id, () => choose('付款单位', '第二工程公司'))
  // As a PC leaves it, where only the approved total is changed, and the day of a payment that never came stays.
  await post(saveBill, { reimBillId: id, diffAmount: -116.4, approvalRemark: '2026-01-05' })
  await handle('陶出纳', id, async () => {
    // 380 - 500.70 = -120.70. The page has to work this out from the approved sum, as the
    // difference stored just before is still the old -116.40.
    await expect.element(text('￥120.70(退)')).toBeVisible()
    await choose('退补账户名称', '第一工程公司一般户')
    await userEvent.click(button('确定'))
  })
  await handle('engineer', id, () => tap('是'))
  expect((await requestsOf(saveBill)).at(-1)!.confirmFlowId).toBeTruthy()
  const { data: paid } = await get<Bill>(pathWithId(reimbursementBill_getInfo, id))
  expect(paid).toMatchObject({ endStatus: '1', auditTotalAmount: 380, totalAmount: '384.30', accountName: '第一工程公司一般户', handleState: 1 })
  // The leftover day has given way to the day of the real payment, which is kept in
  // approvalRemark.
  expect(paid.approvalRemark).toBe(currentTime())
  expect(paid).toMatchObject({ payAccountName: '第二工程公司', obtainInvoiceWriteOffList: [{ thisWriteOffAmount: 400 }] })
})

test('the loans go when a bill turns from the group to a project', async () => {
  await signIn('engineer')
  await startBill('费用报销单')
  await tap('选择借支单')
  await userEvent.click(page.getByText('厂家考察').last())
  await userEvent.click(button('确认'))
  // loadLoans asks for the loans of one costAttributionCode, so those chosen for the group don't
  // fit a project.
  await tap('工程')
  await expect.element(text('费用归属已更换，请重新关联借支单')).toBeVisible()
  await expect.element(page.getByText('厂家考察').last()).not.toBeInTheDocument()
  await choose('归属工程', '云湖花园一期')
  await expect.element(text('工程编号')).toBeVisible()
})

test('what the assistant has read from receipts becomes a new bill, and is asked for what it lacks', async () => {
  await signIn('engineer')
  // Ten receipts of 0.1 would make 1.00, but the page is expected to show 0.80: a bill takes in
  // eight of them. They also lack a number of files, which the form asks for at the end.
  const receipts = Array.from({ length: 10 }, (_, index) => ({ content: `收据${index + 1}`, amount: 0.1 }))
  store.AIContent.costReimMgt = { billTypeCode: 'simple', reimDetailList: receipts }
  // Without the name of its type the bill can't go out.
  await answerWith(sysDictList, { answer: { msg: '服务器忙' } })
  showPage('/pages/financeMgmt/costReimMgt/index')
  await userEvent.click(button('点按重试'))
  await expect.element(text('￥0.80')).toBeVisible()
  // What was handed over is used up, so that opening the page again doesn't start the same bill
  // twice.
  expect(store.AIContent.costReimMgt).toBeNull()
  await userEvent.click(button('删除第1项'))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  await expect.element(text('￥0.70')).toBeVisible()
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('请填写摘要、金额和附单据数').first()).toBeVisible()
})

test('the bookkeeper finds a subject for each expense before agreeing', async () => {
  await openBill('样板间拍摄', '姜会平')
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('科目必须选择').first()).toBeVisible()
  for (const place of [0, 1]) {
    // An expense loses this placeholder once it has a subject, so the first match is the next one
    // still open.
    await userEvent.click(page.getByText('待选定科目').first())
    await userEvent.click(page.getByText('人工费'))
    await tap('零星用工')
    await userEvent.click(button('确定'))
    await expect.element(page.getByText('科目：零星用工').nth(place)).toBeVisible()
  }
  await userEvent.click(button('提交'))
  await expect.element(text('处理意见')).toBeVisible()
})

test('who only looks at a bill reads no day of payment before there is one', async () => {
  await openBill('宁波项目考察', 'engineer')
  // Label and value share one item, so a text equal to the label means that no day is shown. Until
  // the item is there the chain gives undefined, and poll tries again.
  await expect.poll(() => text('付款日期').query()?.closest('.k-forms-item')!.textContent).toBe('付款日期')
})

test('a bill that was opened in the evening is paid on the date of the morning', async () => {
  await openBill('宁波项目考察', '陶出纳')
  await expect.element(field('付款日期')).toHaveTextContent(currentTime())
  const morning = fun_date(1)
  vi.setSystemTime(`${morning} 07:00`)
  // The page stays open over midnight and is only shown again. That has to be enough to renew the
  // date.
  seeAgain()
  await expect.element(field('付款日期')).toHaveTextContent(morning)
  // Gives the clock back; later tests would otherwise run on the shifted date.
  vi.useRealTimers()
})

test('a cashier who takes his payment back to correct its account finds the day on which he paid', async () => {
  await signIn('陶出纳')
  const { data } = await post<Bill[]>(reimbursementBill_getList, { noPage: true })
  const { reimBillId, processInstanceId } = data.find(({ reimTitle }) => reimTitle === '季度安全会议')!
  // A week ago, so that the day of the first payment can't be mistaken for today's.
  const approvalRemark = fun_date(-7)
  await post(saveBill, { reimBillId, approvalRemark })
  await post(process_task_revoke, { processInstanceId })
  await openBill('季度安全会议', '陶出纳')
  await pickAndConfirm('退补账户名称', '示例建设集团基本户')
  await takeStep('提交')
  // Only the account changes. Here the payment did take place, so its day stays, unlike the
  // leftover day in the first test.
  expect((await requestsOf(saveBill)).at(-1)).toMatchObject({ approvalRemark, accountName: '示例建设集团基本户' })
})

test('what a handler has entered is not sent with a bill that he refuses', async () => {
  await openBill('宁波项目考察', '陶出纳')
  await pickAndConfirm('退补账户名称', '第一工程公司一般户')
  await takeStep('拒绝')
  const [refused] = await requestsOf(saveBill)
  expect(refused!.auditStatus).toBe('-1')
  // The fields must be missing from the request altogether, as an empty value would overwrite what
  // the bill has.
  for (const entered of ['auditTotalAmount', 'approvalRemark', 'accountName']) expect(refused![entered]).toBeUndefined()
})

test('a claimant who has no money says why, and not that it has arrived', async () => {
  await openBill('季度安全会议', '周明远')
  // Chosen on purpose before sending back: the answer that the money has arrived must not go out
  // with the refusal.
  await tap('是')
  await userEvent.fill(field('处理意见').first(), '银行退回，账号有误')
  await sendBack('请重新付款')
  const [returned] = await requestsOf(saveBill)
  expect(returned!.handleState).toBeUndefined()
  // Day and account are emptied, so the cashier starts the payment anew, and the claimant's reason
  // goes along as confirmText.
  expect(returned).toMatchObject({ confirmText: '银行退回，账号有误', confirmFlowId: 'payment', approvalRemark: '', accountName: '' })
})

test('a paid bill that the bookkeeper gives to another unit is paid from an account of that unit', async () => {
  await openBill('季度安全会议', '周明远')
  await sendBack('付款单位有误', '会计记账')
  await openBill('季度安全会议', '姜会平')
  await choose('付款单位', '第二工程公司')
  await takeStep('提交')
  // One save from sending the bill back and one from booking it again, in this order.
  const [unpaid, booked] = await requestsOf(saveBill)
  expect(unpaid!.approvalRemark).toBe('')
  // The old account belongs to the former unit, so it can't stay when the unit changes.
  expect(booked).toMatchObject({ payAccountName: '第二工程公司', approvalRemark: '', accountName: '', bankAccounts: '' })
})

test('a colleague to whom the bookkeeper passes a bill on goes on with what was chosen', async () => {
  await openBill('样板间拍摄', '姜会平')
  await choose('付款单位', '第二工程公司')
  await passOn('魏金衡', '请核对科目')
  // The colleague's page loads the bill afresh, so the choice has to have reached the server when
  // it was passed on.
  await openBill('样板间拍摄', '魏金衡')
  await expect.element(field('付款单位')).toHaveTextContent('第二工程公司')
})

test('a bill that was cut and has come back asks for all of its money again', async () => {
  await signIn('engineer')
  const { data } = await post<Bill[]>(reimbursementBill_getList, { noPage: true })
  const { reimBillId } = data.find(({ reimTitle }) => reimTitle === '项目部办公用品')!
  // Stands for a cut during approval: 200 is left of 406.50. Submitting again has to count the
  // difference anew from the items.
  await post(saveBill, { reimBillId, diffAmount: 200 })
  await openBill('项目部办公用品', 'engineer')
  await submit()
  expect((await requestsOf(saveBill)).at(-1)).toMatchObject({ totalAmount: '406.50', diffAmount: 406.5 })
})

test('a saved bill is set off against what is still owed of its loans', async () => {
  await signIn('engineer')
  const { data: bills } = await post<Bill[]>(reimbursementBill_getList, { noPage: true })
  const idOf = (title: string) => bills.find(({ reimTitle }) => reimTitle.includes(title))!.reimBillId
  const { data: open } = await post<OpenLoan[]>(reimbursementBill_getListByUserId, { costAttributionCode: '0' })
  // The two spellings are set to the same value, as the bill itself counts with unrefundAmount.
  const reimLoanList = open.map((loan) => ({ ...loan, unrefundAmount: loan.unRefundAmount }))
  expect(reimLoanList).toMatchObject([{ unrefundAmount: 300 }, { unrefundAmount: 200 }])
  await post(saveBill, { reimBillId: idOf('项目部办公用品'), reimLoanList, totalUnrefundAmount: 500, diffAmount: -93.5 })
  // The first one has been set off against another bill since, which is paid.
  await post(saveBill, { reimBillId: idOf('水电费'), reimLoanList: [reimLoanList[0]] })

  // Submitting begins before the loans have been answered. It has to wait for them, or it would
  // send the amounts saved earlier.
  await answerWith(reimbursementBill_getListByUserId, { held: true })
  await openBill('项目部办公用品', 'engineer')
  await userEvent.click(button('提交'))
  await release()
  await agree()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  // The first loan has nothing left, so 200 is owed in place of 500, and the difference turns from
  // -93.5 to 406.5 - 200 = 206.5.
  const sent = { reimLoanList: [{ unrefundAmount: 0 }, { unrefundAmount: 200 }], totalUnrefundAmount: 200, diffAmount: 206.5 }
  expect((await requestsOf(saveBill)).at(-1)).toMatchObject(sent)
})

test('a bill can be begun and booked while its lists are missing', async () => {
  // Enough failures to outlast repeated requests, so the lists stay missing through both parts of
  // the test.
  for (const path of [sysDictList, getEngineerAppList, basicDataList, reimbursementCollect_getList])
    await answerWith(path, { answer: { msg: '服务器忙' }, times: 20 })
  await signIn('engineer')
  showPage('/pages/financeMgmt/costReimMgt/index')
  await expect.element(field('报销事由')).toBeVisible()
  await openBill('样板间拍摄', '姜会平')
  // The unit's name comes from the bill itself and must not depend on the list of options.
  await expect.element(field('付款单位')).toHaveTextContent('第一工程公司')
})
