/*
 * Works through the quick plans of several departments: ticking items, naming who is responsible,
 * submitting, and then reading the plan as its approver. The plan for human resources goes the
 * whole way, including a return and a second submission, so each step there relies on the one
 * before. The other tests cover a plan sent in its own field and an item that the library no
 * longer has.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { saveOrUpdateVarietyFastPlan } from '@/api'
import { fun_date } from '@/common/time'
import { button, freshServer, openWaiting, requestsOf, sendBack, submit, takeStep } from '../../../../../tests/screen'

beforeEach(freshServer)

/** An item of the checklist, by what it is called. */
const item = (name: string) => page.getByText(name, { exact: false }).first()

/**
 * The place counts the buttons for a responsible person from the top of the checklist. Dialogs
 * open above the page, so the last match is the one in front.
 */
async function choosePerson(place: number, name: string) {
  await userEvent.click(page.getByRole('button', { name: /责任人/ }).nth(place))
  await userEvent.fill(page.getByPlaceholder('输入姓名或岗位关键字').last(), name)
  await userEvent.click(page.getByRole('dialog').getByText(name).last())
  await userEvent.click(page.getByRole('button', { name: /^确认/ }).last())
}
/**
 * Submits and waits for the reason given. The text must match exactly, since a reason may also be
 * part of a longer one.
 */
const refused = async (text: string) => {
  await userEvent.click(button('提交'))
  await expect.element(page.getByText(text, { exact: true })).toBeVisible()
}

test('a plan for human resources is refused until it is whole, returned, corrected and approved', async () => {
  await openWaiting('人力项目快速策划', 'engineer')
  await refused('请勾选策划内容')
  // Recruitment can't be planned without the staffing plan, so this item alone is refused.
  await userEvent.click(item('人员招聘-30天'))
  await refused('请勾选项目人员配置策划，人员招聘和项目人员配置策划需一并勾选')
  await userEvent.click(item('项目人员配置策划-10天'))
  await refused('人员招聘责任人不能为空')
  // Place 0 belongs to an item that is ticked only after the plan has been returned.
  for (const place of [1, 2]) await choosePerson(place, '张招贤')
  await submit()
  // Reads the latest request, so it serves both the first and the second submission.
  const sent = async () => (await requestsOf<{ fastPlanDetailList: object[] }>(saveOrUpdateVarietyFastPlan)).at(-1)!.fastPlanDetailList
  // The days in an item's label set its completion date: 30 days for recruitment, 10 for staffing.
  expect(await sent()).toMatchObject([
    { project: '人员招聘', completionTime: fun_date(30), deptUserName: '张招贤' },
    { project: '项目人员配置策划', completionTime: fun_date(10) },
  ])

  await openWaiting('人力项目快速策划', '赵铁柱')
  expect(page.getByText('责任人：张招贤').elements()).toHaveLength(2)
  // The approver sees the ticked items only.
  expect(page.getByText('项目部组建').elements()).toHaveLength(0)
  await sendBack('请补充项目部组建')

  await openWaiting('人力项目快速策划', 'engineer')
  await userEvent.click(item('项目部组建-3天'))
  await choosePerson(0, '李建军')
  await submit()
  // The two earlier items are still there beside the added one.
  expect(await sent()).toHaveLength(3)
  // Both approvers have to agree, in this order.
  for (const name of ['赵铁柱', 'manager']) {
    await openWaiting('人力项目快速策划', name)
    await takeStep('同意')
  }
})

test('a kind that is sent in a field of its own shows its approver what was ticked', async () => {
  await openWaiting('采购项目快速策划', 'engineer')
  await userEvent.click(item('主要材料采购计划-20天'))
  await choosePerson(0, '张招贤')
  await submit()
  // The details travel in ppurchaseFivePlanList here, and the approver's view has to read them
  // from there.
  expect(await requestsOf(saveOrUpdateVarietyFastPlan)).toMatchObject([{ ppurchaseFivePlanList: [{ project: '主要材料采购计划', deptUserName: '张招贤' }] }])
  await openWaiting('采购项目快速策划', '赵铁柱')
  await expect.element(page.getByText('责任人：张招贤')).toBeVisible()
})

test('a plan keeps an item that the library has lost', async () => {
  await openWaiting('经营项目快速策划', 'engineer')
  await expect.element(page.getByText(/^临时用地报批/)).toBeVisible()
  // Ticking an item and unticking it again changes the form but leaves nothing behind. The lost
  // item must survive that and be the only one sent.
  await userEvent.click(item('中标资料移交'))
  await userEvent.click(item('中标资料移交'))
  await submit()
  expect(await requestsOf(saveOrUpdateVarietyFastPlan)).toMatchObject([{ fastPlanDetailList: [{ project: '临时用地报批' }] }])
})
