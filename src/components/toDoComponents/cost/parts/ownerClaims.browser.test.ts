import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import { sendAgain } from '../../../../../tests/finance'
import { willChoose } from '../../../../../tests/sampleFiles'
import { agree, button, choosePerson, field, freshServer, openWaiting, pick, requestsOf, signIn } from '../../../../../tests/screen'

beforeEach(freshServer)

async function open(who: string, title: string) {
  await signIn(who)
  await openWaiting(title)
}
async function fill(values: Record<string, string>, place = 0) {
  for (const [label, value] of Object.entries(values)) {
    await userEvent.fill(field(label).nth(place), value)
    await userEvent.tab()
  }
}
async function today(label: string) {
  await userEvent.click(field(label))
  await userEvent.click(button('确定'))
}
async function attach(label: string) {
  willChoose(new File(['1'], `${label}.pdf`))
  await userEvent.click(field(label))
  await userEvent.click(page.getByText('从文件夹选择'))
  await expect.element(page.getByText(`${label}.pdf`)).toBeVisible()
}
/** What is worked out stands in the form as a text. */
const reads = (text: string) => expect.poll(() => document.body.textContent).toContain(text)
async function goBackTo(node: string) {
  await pick('退回节点', node)
  await userEvent.click(button('确定'))
}
async function take(action: string, prepare?: () => Promise<void>) {
  await userEvent.click(button(action))
  await prepare?.()
  await userEvent.fill(field('处理意见').last(), '已核对')
  await userEvent.click(button('确定'))
  await agree()
  await expect.element(page.getByText('提交成功')).toBeVisible()
}

test('a joint venture’s claim is returned, declared anew, approved and shared out to the cent', async () => {
  const declare = async (amount: string, isNew: boolean) => {
    await open('engineer', '停工待图')
    if (isNew) {
      await today('实际编制日期')
      await attach('索赔意向书')
    }
    await fill({ '申报金额(元)': amount, '申报工期(d)': '30' })
    await take('提交')
  }
  await declare('1000', true)
  await open('manager', '停工待图')
  await expect.element(field('审批申报金额(元)')).toHaveValue('1000')
  await take('退回', () => goBackTo('索赔编制'))
  await declare('1234.5', false)

  await open('manager', '停工待图')
  // Nobody has approved the former sum.
  await expect.element(field('审批申报金额(元)')).toHaveValue('1234.5')
  await take('同意')
  const { processParam } = (await requestsOf<{ processParam: { opinion: string } }>(api.aClaim_audit)).at(-1)!
  expect(processParam.opinion.split('\n').map((line) => line.trim())).toEqual(['', '审批金额(元)：1,234.50；', '审批工期(d)：30；', '已核对', ''])

  await open('韩预珍', '停工待图')
  await today('甲方确认日期')
  await attach('确认书')
  const sum = { '监理审核(元)': '1000', '甲方确认(元)': '1000' }
  const days = { '审核工期(d)': '0', '确认工期(d)': '0' }
  await fill({ ...sum, ...days })
  await fill({ '监理审核(元)': '600.10', '甲方确认(元)': '600.10', ...days }, 1)
  await fill({ '监理审核(元)': '399.90', '甲方确认(元)': '399.89', ...days }, 2)
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('未分配金额不为0, 请重新确认分配明细').first()).toBeVisible()
  await fill({ '甲方确认(元)': '399.90' }, 2)
  await take('提交')
  expect(await requestsOf(api.aClaim_handle)).toMatchObject([{ unionDetailList: [{ firstAuditAmount: 600.1 }, { firstAuditAmount: 399.9 }] }])
})

test('what is declared anew after the owner has objected is approved anew', async () => {
  await open('manager', '降水延期')
  await take('同意')
  await open('韩预珍', '降水延期')
  await take('退回', () => goBackTo('索赔编制'))
  await open('engineer', '降水延期')
  await fill({ '申报金额(元)': '40000.50' })
  await take('提交')
  await open('manager', '降水延期')
  await expect.element(field('审批申报金额(元)')).toHaveValue('40000.5')
})

test('an application that has come back is saved and sent once more', async () => {
  const title = '甲方质保金申请：云湖花园一期第2期'
  await open('manager', title)
  await take('退回', () => goBackTo('发起人'))
  await open('engineer', title)
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await userEvent.click(button('提交'))
  await agree()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  expect(await requestsOf(api.aRetention_apply)).toMatchObject([{ state: 0 }, { state: 1 }])
})

test('an application that comes back lowered after its approval is approved anew', async () => {
  const title = '甲方质保金申请：云湖花园一期第2期'
  await open('manager', title)
  await fill({ '本期审批质保金(元)': '320' })
  await take('同意')
  await open('韩预珍', title)
  await take('退回', () => goBackTo('发起人'))
  const [{ id } = { id: '' }] = await requestsOf<{ id: string }>(api.aRetention_audit)
  await sendAgain(api.aRetention_apply, { id, applyGuaranteeDeposit: 200 })
  await open('manager', title)
  await expect.element(field('本期审批质保金(元)')).toHaveValue('200')
})

test('the cent that rounding leaves among the members is put right by hand', async () => {
  await open('engineer', '重计量预算：滨江')
  await fill({ '预算综合单价(元/m²)': '1234.55', '建筑面积(㎡)': '1501' })
  await fill({ '预算综合单价(元/㎡)': '1234.55' })
  await fill({ '建筑面积(㎡)': '1000.5' }, 1)
  await fill({ '预算综合单价(元/㎡)': '1234.55' }, 1)
  await fill({ '建筑面积(㎡)': '500.5' }, 2)
  await reads('预算总额(元)1,853,059.55')
  await reads('分项预算总额(元)-0.01')
  await fill({ '分项预算总额(元)': '617892.27' }, 1)
  await reads('未分配统计建筑面积(㎡)0分项预算总额(元)0.00')
})

test('what the owner keeps back follows from the settlement, unless it is typed', async () => {
  await open('engineer', '甲方质保金：云湖花园')
  await fill({ 结算金额: '812.34', '质保金比例(%)': '3' })
  await expect.element(field('应收质保金(元)')).toHaveValue('24.37')
  await fill({ '应收质保金(元)': '24' })
  await today('实际登记日期')
  await today('首次质保金申请日期')
  await choosePerson('申请人', '李建军')
  await take('提交')
  expect(await requestsOf(api.aRetention_reg)).toMatchObject([{ state: 1, receivableGuaranteeDeposit: 24, applicantId: expect.any(String) }])
  for (const approver of ['韩预珍', 'manager']) {
    await open(approver, '甲方质保金：云湖花园')
    await take('同意')
  }
  expect(await requestsOf(api.aRetention_add)).toHaveLength(2)

  await open('韩预珍', '甲方质保金申请')
  await fill({ '甲方确认金额(元)': '300.50', '本期扣款金额(元)': '120.25' })
  await reads('本期实际应收(元)180.25')
})

test('a budget and a price difference are worked out', async () => {
  await open('engineer', '重计量预算：云湖花园')
  await fill({ '预算综合单价(元/m²)': '12.5', '建筑面积(㎡)': '8' })
  await reads('预算总额(元)100.00')
  await attach('工程预算书')
  await take('提交')
  expect(await requestsOf(api.aBudget_edit)).toMatchObject([{ budgetTotal: '100.00' }])

  await open('manager', '钢筋涨价')
  await expect.element(field('审批调差金额(元)')).toHaveValue('20')
  await fill({ 审批工程量: '8' })
  await expect.element(field('审批调差金额(元)')).toHaveValue('16')
  await take('退回', () => goBackTo('调差编制'))
  const [{ processParam } = { processParam: {} }] = await requestsOf<{ processParam: object }>(api.aDiffer_audit)
  expect(processParam).toMatchObject({ opinion: `审批工程量：8\n审批调差单价(元/㎡):12\n已核对\n${'\t'.repeat(6)}`, companyConfirmDifferenceAmount: 16 })
  // Of totals nothing follows from the quantity.
  await open('manager', '防水卷材')
  await expect.element(field('审批调差金额(元)')).toHaveValue('')
})
