/*
 * Opens the payment pages of the finance forms in a browser, with server answers set for each
 * case, and checks what a reader or handler sees. The answers have to be set by answerWith before
 * showPage, since the page asks for its record as it opens. Two things are then looked at: the
 * page itself, and the requests that it has sent, which requestsOf gives back. Several cases deal
 * with records of older flows, whose history may fail, come late or belong to no known flow.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import {
  f_purchase_pre_payment_detail,
  flowDetail,
  fPayTeamManger_getPayTeamApplyInfo,
  getTeamArrangement,
  listByBusinessIdAndTableName,
  paymentInputGetInfo,
} from '@/api'
import { pathWithId } from '@/common/request'
import { pressBack } from '@/platform/pages'
import { store } from '@/store'
import { answerWith, buttons, freshServer, release, requestsOf, showPage, signIn } from '../../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
})
/**
 * Used by the flow cases and by the contract case. It has neither an amount nor a contractId,
 * which the contract case relies on. Its payBusinessCode names the team flow even when it answers
 * for the purchase page, so that page's expected form code can't be a mere copy of this field.
 */
const older = { payApplyId: '1', flowStatus: 'over', payOldData: '1', payBusinessCode: 'f_team_pay_apply' }

test.each([
  ['f_team_pay_apply', '/components/toDoComponents/finance/teamPay/apply', fPayTeamManger_getPayTeamApplyInfo],
  ['f_purchase_pre_payment', '/components/toDoComponents/finance/purchasePay/advancePayment', f_purchase_pre_payment_detail],
] as const)('an older application is shown in the flow %s at %s', async (formCode, route, detail) => {
  await answerWith(detail, { answer: { data: older } })
  showPage(route, { id: '1', handleType: '已处理' })
  // Matching against an array of one also demands that the flow was asked for exactly once by
  // then, not just with the right form code.
  await vi.waitFor(async () => expect(await requestsOf(flowDetail)).toMatchObject([{ formCode }]))
})

test('an older payment can be read without its history', async () => {
  // The history is answered with 500, and the application must be shown all the same.
  await answerWith(listByBusinessIdAndTableName, { answer: 500 })
  showPage('/components/toDoComponents/finance/teamPay', { id: '1', handleType: '已处理' })
  await expect.element(page.getByText('支付申请信息')).toBeVisible()
})

test('who reads a payment is asked nothing on his way back, however late its history comes', async () => {
  // The answer is held back until release, so the click below happens while the history is still
  // outstanding. Rows that arrive after that must not count as something the reader has entered,
  // or going back would ask him first.
  await answerWith(listByBusinessIdAndTableName, { answer: { data: [{ taskNodeName: '财务复核', handleBy: '魏金衡' }] }, held: true })
  showPage('/components/toDoComponents/finance/teamPay', { id: '1', handleType: '已处理' })
  await userEvent.click(page.getByText('支付申请信息'))
  await release()
  await expect.element(page.getByText('财务复核')).toBeVisible()
  expect(pressBack()).toBe('left page')
})

test('older steps stand below an application, also where its flow is no longer known', async () => {
  await answerWith(listByBusinessIdAndTableName, { answer: { data: [{ taskNodeName: '财务复核', handleBy: '魏金衡' }] } })
  // Beside its id the record has only the status "finish", nothing that names a flow, and the
  // older steps must still appear.
  await answerWith(getTeamArrangement, { answer: { data: { arrangementId: '1', flowStatus: 'finish' } } })
  showPage('/components/toDoComponents/finance/preFin', { id: '1', handleType: '已处理' })
  await expect.element(page.getByText('财务复核')).toBeVisible()
})

test('a contract amount that is missing is none, and leads to no contract', async () => {
  await answerWith(fPayTeamManger_getPayTeamApplyInfo, { answer: { data: older } })
  showPage('/components/toDoComponents/finance/teamPay/apply', { id: '1', handleType: '已处理' })
  // The missing amount is shown as 0.00. Clicking it gives the message that openContract in
  // rows.ts shows when there is no contractId.
  await userEvent.click(page.getByText('0.00').first())
  await expect.element(page.getByText('无合同详情！')).toBeVisible()
})

test.each([
  { status: '1', offers: 1 },
  { status: '0', offers: 0 },
])('opening payments with the status $status at their start: their handler can do $offers', async ({ status, offers }) => {
  // The signed-in user is the handler but not the creator, and the flow is at its start in both
  // cases, so the status alone decides whether the button is offered.
  const registration = { id: 'opening2', status, flowStatus: 'start', createBy: '姜会平', createById: 'other', taskHandledById: store.user.userId }
  await answerWith(pathWithId(paymentInputGetInfo, 'opening2'), { answer: { data: registration } })
  showPage('/components/toDoComponents/finance/actualPaymentInput', { id: 'opening2', modelCode: 'team_initial_payment_input' })
  // With status "0" a count of no buttons would already hold on an empty page, so the records
  // section is awaited first.
  await expect.element(page.getByText('处理记录')).toBeVisible()
  // The button comes once the flow is known.
  await expect.poll(() => buttons('提交').elements()).toHaveLength(offers)
})
