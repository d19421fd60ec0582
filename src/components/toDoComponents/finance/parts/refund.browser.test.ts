/*
 * Walks through the last step of a team refund, in which the receipt of the money is recorded
 * against an account. openReceipt takes a waiting item of the sample data to its page; the last
 * case sets a record of its own instead, to vary who handled it. The checks cover the required
 * account, what a refusal sends, the way to the contract, and who is offered the step.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { f_refund_team_detail, f_refund_team_insertUpdate } from '@/api'
import { pages } from '@/platform/pages'
import { store } from '@/store'
import { answerWith, button, buttons, freshServer, requestsOf, showPage, signIn, takeStep, waitingFor } from '../../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('陶出纳')
})

async function openReceipt() {
  // Other refund items may be waiting too, so both the business code and the end of the title have
  // to fit. If none does, reading row.businessId below throws and the test fails there.
  const row = (await waitingFor('退款')).find(
    ({ businessCode, transactionName }) => businessCode === 'f_pay_team_refund' && transactionName?.endsWith('收款办理'),
  )!
  showPage('/components/toDoComponents/finance/teamPay/refund', { id: row.businessId, handleType: '待处理' })
}

test('a receipt needs an account, and one without a bank says so; refused, it has none', async () => {
  await openReceipt()
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空').first()).toBeVisible()
  await userEvent.click(page.getByLabelText('收款帐户名称'))
  await userEvent.click(page.getByText('云湖花园项目备用金'))
  await userEvent.click(button('确定'))
  // The account chosen has no bank, which is shown as a slash. The match is exact, so a slash
  // inside a longer text doesn't count, and nth(1) is the second one on the page.
  await expect.element(page.getByText('/', { exact: true }).nth(1)).toBeVisible()
  await takeStep('拒绝')
  const [refused] = await requestsOf(f_refund_team_insertUpdate)
  // An account was chosen above, yet the refusal must go out without it.
  expect(refused!.stockId).toBeUndefined()
})

test('the contract of a refund can be opened', async () => {
  await openReceipt()
  await expect.element(page.getByText('合同编号')).toBeVisible()
  // The label itself isn't clickable for this purpose: the search climbs to the whole form item
  // and takes the span without a class in its text, which holds the contract code.
  const row = page.getByText('合同编号').element().closest('.k-forms-item')!
  await userEvent.click(row.querySelector('.k-forms-item-text span:not([class])')!)
  await expect.poll(() => pages.at(-1)!.route).toBe('components/toDoComponents/administration/addContractTabsDetail')
})

test('who only approved the refund does not record its receipt', async () => {
  // The user has the task, but handleById names another person, and that difference must keep the
  // submit button away.
  const refund = { id: '1', flowStatus: 'handle', taskHandledById: store.user.userId, handleById: 'somebody else' }
  await answerWith(f_refund_team_detail, { answer: { data: refund } })
  showPage('/components/toDoComponents/finance/teamPay/refund', { id: '1', handleType: '待处理' })
  // elements() doesn't wait, so the count below means something only once the section is on the
  // page.
  await expect.element(page.getByRole('heading', { name: '收款办理' })).toBeVisible()
  expect(buttons('提交').elements()).toHaveLength(0)
})
