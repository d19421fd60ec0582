/*
 * Takes a visa through its steps in a browser and checks which endpoint each step posts to and
 * with which figures. The cases cover preparing, the company's approval, a refusal, and a joint
 * venture whose shares have to add up. Fields are filled by their position in the form, so the
 * order of the values matters in each test.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { aVisa_audit, aVisa_handle, aVisa_pre, flowProgress } from '@/api'
import { answerWith, attach, button, freshServer, openWaiting, passOn, requestsOf, showPage, takeStep } from '../../../../../tests/screen'

beforeEach(freshServer)

/**
 * Read from the page at each call, because opening another record or step replaces the inputs.
 */
const fields = () => [...document.querySelectorAll<HTMLInputElement>('.k-form input')]
const labels = () => fields().map((field) => field.closest('.k-forms-item')!.querySelector('label')!.textContent)
async function fill(...values: string[]) {
  for (const [index, value] of values.entries()) await userEvent.fill(fields()[index]!, value)
}

test('a step is sent to its own endpoint with the fields that it has', async () => {
  await openWaiting('三层会议室', 'engineer')
  // The completion date isn't among these inputs; it is picked separately, and so it doesn't shift
  // the positions that `fill` uses.
  expect(labels()).toEqual(['申报金额(元)', '申报工期(d)'])
  await userEvent.click(page.getByRole('button', { name: '实际编制完成日期' }))
  await userEvent.click(button('确定'))
  await fill('5200.5', '3')
  await takeStep('提交', '已编制')
  expect(await requestsOf(aVisa_pre)).toMatchObject([{ state: 1, applicationVisaAmount: 5200.5, applicationVisaConstructionPeriod: 3 }])
})

test.each([
  ['同意', undefined],
  ['提交', {}],
])('the company approves with %s what was asked for or less, and its comment tells the figures', async (action, nodeActions) => {
  // Without actions from the flow the button reads 提交 instead of 同意; both must send the same.
  if (nodeActions) await answerWith(flowProgress, { answer: { data: nodeActions } })
  await openWaiting('管线迁改', 'manager')
  expect(labels()).toEqual(['审批申报金额(元)', '审批申报工期(d)'])
  expect(fields().map(({ value }) => value)).toEqual(['186420.5', '12'])
  // 0 days is a figure and not an empty field, so the comment below has to tell it.
  await fill('180000', '0')
  await takeStep(action, '按核减后办理')
  // The layout of `tellApproved`: a line break and eight tabs before each part, a line break and
  // seven tabs at the end. Opinion and comment carry the same text.
  const text = '\n\t\t\t\t\t\t\t\t审批金额(元)：180,000.00；\n\t\t\t\t\t\t\t\t审批工期(d)：0；\n\t\t\t\t\t\t\t\t按核减后办理\n\t\t\t\t\t\t\t'
  expect(await requestsOf(aVisa_audit)).toMatchObject([
    { companyConfirmAmount: 180000, processParam: { opinion: text, processHandlerParams: { comment: { text } } } },
  ])
})

test('who refuses has said what he typed, and fills in nothing', async () => {
  await openWaiting('管线迁改', 'manager')
  await takeStep('拒绝', '资料不全')
  const [refused] = await requestsOf(aVisa_audit)
  expect(refused).toMatchObject({ processParam: { opinion: '资料不全', processHandlerParams: { comment: { text: '资料不全' } } } })
  // The amount may be left out or be `null`; both mean that nothing was approved.
  expect(refused!.companyConfirmAmount ?? null).toBeNull()
})

test('a joint venture shares out the last cent before anybody agrees', async () => {
  await openWaiting('沿江步道', 'manager')
  // Four figures for the whole, then four for each member. The supervisor's amounts are 600.05 +
  // 400.04 = 1000.09, a cent short of 1000.10; the owner's 400 + 500 = 900 fit.
  await fill('1000.10', '10', '900', '8', '600.05', '6', '400', '4', '400.04', '4', '500', '4')
  await attach('甲方确认书.pdf')

  await userEvent.click(button('提交'))
  await expect.element(page.getByText('未分配金额不为0, 请重新确认分配明细').first()).toBeVisible()
  // Position 8 is the second member's first field, after four of the whole and four of the first
  // member. 600.05 + 400.05 gives 1000.10.
  await userEvent.fill(fields()[8]!, '400.05')
  await passOn('李建军', '请核对后提交')
  // What is confirmed he says himself, but the shares are there.
  await openWaiting('沿江步道', '李建军')
  await fill('1000.10', '10', '900', '8')
  await attach('甲方确认书.pdf')
  await takeStep('提交', '已与甲方核对')
  // The last request is the submission; the hand-over before it doesn't matter here.
  const { unionDetailList } = (await requestsOf(aVisa_handle)).at(-1)!
  expect(unionDetailList).toMatchObject([{ supervisorAuditAmount: 600.05 }, { supervisorAuditAmount: 400.05 }])
})

test('shares that were passed on read as nothing confirmed once a colleague has refused', async () => {
  await openWaiting('沿江步道', 'manager')
  await fill('1000.10', '10', '900', '8', '600.05', '6', '400', '4', '400.05', '4', '500', '4')
  await passOn('李建军', '请核对后提交')
  await openWaiting('沿江步道', '李建军')
  await expect.element(page.getByText('未分配', { exact: false }).first()).toBeVisible()
  await takeStep('拒绝', '资料不全')
  const { id } = (await requestsOf<{ id: string }>(aVisa_handle)).at(-1)!
  showPage('/components/toDoComponents/cost/aVisa', { id, handleType: '已处理' })
  await expect.element(page.getByText('流程信息')).toBeVisible()
  // Looked for only after the flow has been drawn, since a page that is still loading would lack
  // the text as well.
  expect(page.getByText('未分配', { exact: false }).elements()).toHaveLength(0)
})
