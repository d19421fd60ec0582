/*
 * Follows the invoice for retention money through its two steps, the approval by finance and the
 * issuing of the invoice. openStep signs in the person whose turn it is, opens the waiting item
 * and returns its id, with which the last case opens the same record again as a handled one.
 * Invoice details belong to the second step alone, and a refusal sends none.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { fProceedsGuarantee_saveOrUpdateFProceedsGuarantee as save } from '@/api'
import { button, enter, freshServer, requestsOf, showPage, signIn, takeStep, waitingFor } from '../../../../../tests/screen'

beforeEach(freshServer)

/**
 * The sign-in must come first, because the waiting items are those of the current user.
 */
async function openStep(step: '财务审批' | '开具发票') {
  await signIn(step === '财务审批' ? '魏金衡' : '姜会平')
  const { businessId: id } = (await waitingFor('质保金')).find(({ transactionName }) => transactionName?.endsWith(step))!
  showPage('/components/toDoComponents/finance/retentionInvoice', { id, handleType: '待处理' })
  return id
}

test('who issues the invoice enters its number and date, unless he refuses', async () => {
  await openStep('开具发票')
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空').first()).toBeVisible()
  await enter('发票号码', '24332000000099990000')
  await takeStep('拒绝')
  const [refused] = await requestsOf(save)
  expect(refused).toMatchObject({ processParam: { processHandlerParams: { action: 'refuse' } } })
  // The number was typed in before the refusal, so this shows that it is left out of what is sent,
  // not that it was never there.
  expect(refused!.invoiceNumber).toBeUndefined()
})

test('who approves the application is not asked for them', async () => {
  await openStep('财务审批')
  await userEvent.click(button('同意'))
  await expect.element(button('确定')).toBeVisible()
  // Counted only after the confirm button has appeared, as elements() takes the page as it stands.
  expect(page.getByText('办理信息').elements()).toHaveLength(0)
})

// The second value is how often the issuing step and its section appear: a refusal at the approval
// leaves no trace of them, one at the issuing step shows both steps.
test.each([
  ['财务审批', 0],
  ['开具发票', 1],
] as const)('refused at %s, the record shows the flow that it ended in', async (step, invoices) => {
  const id = await openStep(step)
  await takeStep('拒绝')
  showPage('/components/toDoComponents/finance/retentionInvoice', { id, handleType: '已处理' })
  await expect.element(page.getByText('财务审批')).toBeVisible()
  expect(page.getByText('开具发票').elements()).toHaveLength(invoices)
  expect(page.getByRole('heading', { name: '办理信息' }).elements()).toHaveLength(invoices)
})
