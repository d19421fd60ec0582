/*
 * Plays the owner's side of claims, retention money, budgets and price differences through the
 * real screens. A test opens a waiting item as one user, fills in the form, takes the step and
 * goes on as the next user, because a step is open only once the one before it is done. What
 * counts is checked twice: in the fields on the screen and in the requests that reached the
 * server. Each test starts from a fresh server, so the steps within a test build on each other,
 * but tests don't.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import { post } from '@/common/request'
import {
  attach,
  button,
  choose,
  choosePerson,
  chooseToday,
  enter,
  field,
  freshServer,
  openWaiting,
  passOn,
  requestsOf,
  sendAgain,
  sendBack,
  submit,
  takeStep,
} from '../../../../../tests/screen'

beforeEach(freshServer)
/**
 * Enters the values one after another in the order of the keys, as later results may rest on
 * earlier ones. `place` picks among fields with the same label, counted from 0: in a joint venture
 * the total often comes first and the members follow.
 */
async function fill(values: Record<string, string>, place = 0) {
  for (const [label, value] of Object.entries(values)) {
    await enter(label, value, place)
  }
}
/** What is worked out stands in the form as a text. */
const reads = (text: string) => expect.poll(() => document.body.textContent).toContain(text)

test('a joint venture’s claim is returned, declared anew, approved and shared out to the cent', async () => {
  // Only the first declaration picks the date and attaches the letter. After the return just the
  // amounts are entered again.
  const declare = async (amount: string, isNew: boolean) => {
    await openWaiting('停工待图', 'engineer')
    if (isNew) {
      await chooseToday('实际编制日期')
      await attach('索赔意向书.pdf', field('索赔意向书'))
    }
    await fill({ '申报金额(元)': amount, '申报工期(d)': '30' })
    await takeStep('提交', '已核对')
  }
  await declare('1000', true)
  await openWaiting('停工待图', 'manager')
  await expect.element(field('审批申报金额(元)')).toHaveValue('1000')
  await sendBack('已核对', '索赔编制')
  await declare('1234.5', false)

  await openWaiting('停工待图', 'manager')
  // Nobody has approved the former sum.
  await expect.element(field('审批申报金额(元)')).toHaveValue('1234.5')
  await takeStep('同意', '已核对')
  // The manager has dealt with this claim once before, so the latest request is the one that
  // counts.
  const { processParam } = (await requestsOf<{ processParam: { opinion: string } }>(api.aClaim_audit)).at(-1)!
  // The approved figures are written into the opinion, grouped and with two decimals, ahead of the
  // typed remark. The empty texts at both ends are the line breaks around it.
  expect(processParam.opinion.split('\n').map((line) => line.trim())).toEqual(['', '审批金额(元)：1,234.50；', '审批工期(d)：30；', '已核对', ''])

  await openWaiting('停工待图', '韩预珍')
  await chooseToday('甲方确认日期')
  await attach('确认书.pdf', field('确认书'))
  const sum = { '监理审核(元)': '1000', '甲方确认(元)': '1000' }
  const days = { '审核工期(d)': '0', '确认工期(d)': '0' }
  await fill({ ...sum, ...days })
  await fill({ '监理审核(元)': '600.10', '甲方确认(元)': '600.10', ...days }, 1)
  // 600.10 and 399.89 leave 0.01 of 1000 unallocated. That one cent has to stop the submission.
  await fill({ '监理审核(元)': '399.90', '甲方确认(元)': '399.89', ...days }, 2)
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('未分配金额不为0, 请重新确认分配明细').first()).toBeVisible()
  await fill({ '甲方确认(元)': '399.90' }, 2)
  await takeStep('提交', '已核对')
  // The arrays must have the same length, so this also proves that the refused click sent nothing.
  // The shares go out as numbers.
  expect(await requestsOf(api.aClaim_handle)).toMatchObject([{ unionDetailList: [{ firstAuditAmount: 600.1 }, { firstAuditAmount: 399.9 }] }])
})

test('what is approved of a claim holds until it is declared anew', async () => {
  await openWaiting('降水延期', 'manager')
  await fill({ '审批申报金额(元)': '30000' })
  await takeStep('同意', '已核对')
  const [approved] = await requestsOf(api.aClaim_audit)
  // Taking the approval back makes the manager's step due again without a new declaration, so the
  // approved 30000 must still stand there.
  await post(api.process_task_revoke, { processInstanceId: approved!.processInstanceId })
  await openWaiting('降水延期', 'manager')
  await expect.element(field('审批申报金额(元)')).toHaveValue('30000')
  await takeStep('同意', '已核对')
  await openWaiting('降水延期', '韩预珍')
  await sendBack('已核对', '索赔编制')
  await openWaiting('降水延期', 'engineer')
  await fill({ '申报金额(元)': '40000.50' })
  await takeStep('提交', '已核对')
  await openWaiting('降水延期', 'manager')
  // The claim was declared anew, so the new sum replaces the 30000 approved before.
  await expect.element(field('审批申报金额(元)')).toHaveValue('40000.5')
})

test('an application that has come back is saved and sent once more', async () => {
  const title = '甲方质保金申请：云湖花园一期第2期'
  await openWaiting(title, 'manager')
  await sendBack('已核对', '发起人')
  await openWaiting(title, 'engineer')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await submit()
  const sent = await requestsOf(api.aRetention_apply)
  // State 0 is the save and state 1 the submission, in this order.
  expect(sent).toMatchObject([{ state: 0 }, { state: 1 }])
  // By it the server would take the save for a step.
  expect(sent[0]).not.toHaveProperty('processParam')
})

test('what is approved of an application holds until it comes back to its initiator', async () => {
  const title = '甲方质保金申请：云湖花园一期第2期'
  await openWaiting(title, 'manager')
  await fill({ '本期审批质保金(元)': '300.5' })
  await takeStep('同意')
  const [approved] = await requestsOf(api.aRetention_audit)
  await post(api.process_task_revoke, { processInstanceId: approved!.processInstanceId })
  await openWaiting(title, 'manager')
  await expect.element(field('本期审批质保金(元)')).toHaveValue('300.5')
  await takeStep('同意')
  await openWaiting(title, '韩预珍')
  await sendBack('已核对', '发起人')
  const [{ id } = { id: '' }] = await requestsOf<{ id: string }>(api.aRetention_audit)
  // The initiator's new amount goes in without the form. It must displace the 300.5 that was
  // approved earlier.
  await sendAgain(api.aRetention_apply, { id, applyGuaranteeDeposit: 200 })
  await openWaiting(title, 'manager')
  await expect.element(field('本期审批质保金(元)')).toHaveValue('200')
})

test('the cent that rounding leaves among the members is put right by hand', async () => {
  await openWaiting('重计量预算：滨江', 'engineer')
  await fill({ '预算综合单价(元/m²)': '1234.55', '建筑面积(㎡)': '1501' })
  // The units are written differently: "m²" belongs to the total price and "㎡" to the members'
  // prices. So place 0 is the first member here, while for the area place 0 is the total and the
  // members are 1 and 2.
  await fill({ '预算综合单价(元/㎡)': '1234.55' })
  await fill({ '建筑面积(㎡)': '1000.5' }, 1)
  await fill({ '建筑面积(㎡)': '500.5' }, 2)
  await fill({ '预算综合单价(元/㎡)': '1234.55' }, 1)
  await reads('预算总额(元)1,853,059.55')
  // 1000.5 and 500.5 at 1234.55 end in half a cent, and both are rounded up: 1,235,167.28 and
  // 617,892.28 are together 0.01 more than the total.
  await reads('分项预算总额(元)-0.01')
  await fill({ '分项预算总额(元)': '617892.27' }, 1)
  await reads('未分配统计建筑面积(㎡)0分项预算总额(元)0.00')
})

test('what the owner keeps back follows from the settlement, unless it is typed', async () => {
  await openWaiting('甲方质保金：云湖花园', 'engineer')
  await fill({ 结算金额: '800', '质保金比例(%)': '3' })
  // 3% of 812.34 is 24.3702, shown as 24.37. The second entry proves that the result follows a
  // later change and not just the first input.
  await fill({ 结算金额: '812.34' })
  await expect.element(field('应收质保金(元)')).toHaveValue('24.37')
  await fill({ '应收质保金(元)': '24' })
  await chooseToday('实际登记日期')
  await chooseToday('首次质保金申请日期')
  await choosePerson('申请人', '李建军')
  await takeStep('提交', '已核对')
  expect(await requestsOf(api.aRetention_reg)).toMatchObject([{ state: 1, receivableGuaranteeDeposit: 24, applicantId: expect.any(String) }])
  for (const approver of ['韩预珍', 'manager']) {
    await openWaiting('甲方质保金：云湖花园', approver)
    await takeStep('同意', '已核对')
  }
  expect(await requestsOf(api.aRetention_add)).toHaveLength(2)

  await openWaiting('甲方质保金申请', '韩预珍')
  // The deduction is typed before the amount is corrected, and must still count afterwards: 300.50
  // less 120.25 is 180.25.
  await fill({ '甲方确认金额(元)': '300', '本期扣款金额(元)': '120.25' })
  await fill({ '甲方确认金额(元)': '300.50' })
  await reads('本期实际应收(元)180.25')
})

test('what the owner keeps back of a settlement that was entered at a PC is worked out', async () => {
  await openWaiting('甲方质保金：滨江', 'engineer')
  // Nothing is typed here: the amount has to be there as soon as the form opens.
  await expect.element(field('应收质保金(元)').first()).toHaveValue('1800000')
})

test('a budget and a price difference are worked out', async () => {
  await openWaiting('重计量预算：云湖花园', 'engineer')
  await fill({ '预算综合单价(元/m²)': '12', '建筑面积(㎡)': '8' })
  await fill({ '预算综合单价(元/m²)': '12.5' })
  await reads('预算总额(元)100.00')
  await attach('工程预算书.pdf', field('工程预算书'))
  await takeStep('提交', '已核对')
  expect(await requestsOf(api.aBudget_edit)).toMatchObject([{ budgetTotal: '100.00' }])
  await openWaiting('重计量预算：云湖花园', 'manager')
  await takeStep('同意')

  await openWaiting('保温板涨价', 'manager')
  await expect.element(field('审批调差金额(元)')).toHaveValue('7200')
  await fill({ 审批工程量: '8' })
  // 7200 for 1200 units is 6 a unit, so 8 units make 48. At a price of 93 instead of 92 it is 7 a
  // unit, hence the 56 below.
  await expect.element(field('审批调差金额(元)')).toHaveValue('48')
  await fill({ '审批调差单价(元/㎡)': '93' })
  await attach('市场价.pdf')
  await sendBack('已核对', '调差编制')
  const [returned] = await requestsOf(api.aDiffer_audit)
  // The new figures travel only in `processParam`, while the record's own fields keep the quantity
  // and price from before.
  expect(returned).toMatchObject({
    processParam: { opinion: `审批工程量：8\n审批调差单价(元/㎡):93\n已核对\n${'\t'.repeat(6)}`, companyConfirmDifferenceAmount: 56 },
    // Nobody has agreed to 8 at 93.
    companyConfirmQuantitiesInvolved: 1200,
    companyConfirmUnitPriceTotalPrice: 92,
    // It may say why.
    files: [{}, { fileOriginalName: '市场价.pdf' }],
  })
  // Of totals nothing follows from the quantity.
  await openWaiting('防水卷材', 'manager')
  await expect.element(field('审批调差金额(元)')).toHaveValue('')
  await openWaiting('商品混凝土', 'engineer')
  await choose('调差方式', '单价调差')
  await fill({ '调差金额(元)': '6600' })
  await choose('调差方式', '总价调差')
  await passOn('韩预珍', '请核对')
  // The 6600 was entered for a unit price. Changing the method must clear it, or it would be
  // passed on as a total.
  expect(await requestsOf(api.aDiffer_pre)).toMatchObject([{ applicationAmount: null }])
})

// Each row has the title, who handles it, the field to fill, the endpoint and the property that
// must be missing from the request.
test.each([
  ['景观桥栏杆', '韩预珍', '甲方确认(元)', api.aChange_handle, 'firstPartyConfirmAmount'],
  ['沿江步道花岗岩', 'manager', '甲方确认(元)', api.aVisa_handle, 'firstPartyConfirmAmount'],
  ['塔吊基础移位', '韩预珍', '甲方确认(元)', api.aClaim_handle, 'firstPartyConfirmAmount'],
  ['保温板涨价', '韩预珍', '甲方确认单价(元/㎡)', api.aDiffer_handle, 'firstPartyConfirmUnitPriceTotalPrice'],
])('%s: what the owner says no to is not stored as confirmed', async (title, handler, label, save, confirmed) => {
  // This item still waits for the manager, so the owner's step must first be made due.
  if (title === '保温板涨价') {
    await openWaiting(title, 'manager')
    await takeStep('同意')
  }
  await openWaiting(title, handler)
  await fill({ [label]: '900' })
  await takeStep('拒绝')
  const [refused] = await requestsOf(save)
  expect(refused).not.toHaveProperty(confirmed)
})

test('whoever has a step can send it back', async () => {
  const declaration = '甲方进度款：云湖花园一期第2期'
  // The declaration and one price difference are first moved on a step, so that the list below
  // also covers a manager's approval and an owner's confirmation.
  await openWaiting(declaration, 'engineer')
  await attach('进度确认表.pdf', field('进度确认表'))
  await takeStep('提交')
  await openWaiting('保温板涨价', 'manager')
  await takeStep('同意')
  const steps = {
    ...{ '2#楼外墙': 'engineer', 门卫室: 'manager', 景观桥栏杆: '韩预珍' },
    ...{ 增设排水沟: 'engineer', 商品混凝土涨价: 'engineer', 保温板涨价: '韩预珍', 班组调差: '赵铁柱', [declaration]: 'manager' },
  }
  for (const [title, handler] of Object.entries(steps)) {
    await openWaiting(title, handler)
    await sendBack('资料不全')
  }
})
