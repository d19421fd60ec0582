/*
 * These browser tests drive the forms of a team's settlement against a server that is fresh for
 * each test. They walk a settlement from hand to hand, signing in as whoever has the next step,
 * and check both the figures on the screen and the bodies that were sent. The amounts rest on
 * earlier payments in the sample data, so a change there moves the expected sums. The last test
 * covers a refusal, where nothing may be sent.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { teamSettle_add, teamSettle_pre, teamSettle_upload } from '@/api'
import { samplePhoto, willChoose } from '../../../../tests/sampleFiles'
import {
  agree,
  button,
  choosePerson,
  chooseProject,
  chooseToday,
  enter,
  field,
  formClosed,
  freshServer,
  openWaiting,
  requestsOf,
  showPage,
  signIn,
  takeStep,
} from '../../../../tests/screen'
import { attachPapers } from '../../../../tests/declarations'

beforeEach(freshServer)

test('what a team is still paid follows from its payments, and from the rewards and penalties that are settled with it', async () => {
  await openWaiting('班组结算：宁波力行', '韩预珍')
  const amounts = {
    '剩余应扣代工费(元)': '50',
    '结算合同内产值(元)': '1000000',
    '结算合同内产值支付比例(%)': '95',
    '结算合同外产值(元)': '200000',
    '结算合同外产值支付比例(%)': '90',
  }
  for (const [label, amount] of Object.entries(amounts)) await userEvent.fill(field(label), amount)
  await userEvent.click(page.getByText('0.00').first())
  // Counting starts at zero, so this is the fourth checkbox. The choice comes to -10.00, which is
  // sent as rewardsFines and is part of the expected payables.
  await userEvent.click(page.getByRole('checkbox', { name: '选择' }).nth(3))
  await userEvent.click(button('提交'))
  // 1,000,000 * 95 % + 200,000 * 90 % = 1,130,000, less 150 of agency fee and the 10 of the
  // penalty. Only 50 of the fee was entered here; the other 100 comes from before.
  await expect.element(page.getByText('1,129,840.00', { exact: true })).toBeVisible()
  // What the percentages hold back: 50,000 within the contract and 20,000 outside it.
  await expect.element(page.getByText('70,000.00', { exact: true })).toBeVisible()
  await expect.element(field('剩余合同内产值(元)')).toHaveValue('400000')

  await userEvent.fill(field('剩余合同外产值(元)'), '0')
  await chooseToday('实际编制完成日期')
  await attachPapers()
  await takeStep('提交')
  await formClosed()
  await openWaiting('班组结算：宁波力行', 'manager')
  await takeStep('同意')
  await formClosed()
  const bodies = await requestsOf<{ declarationDetails: object[] }>(teamSettle_pre)
  const settled = {
    category: '2',
    businessType: '2',
    deductAgencyFee: '150.00',
    rewardsFines: '-10.00',
    payables: '1129840.00',
    qualityGuaranteeDeposit: '70000.00',
  }
  // Both bodies must carry the same two details and differ in their type, 1 in the first and 2 in
  // the second.
  for (const [index, { declarationDetails }] of bodies.entries())
    expect(declarationDetails).toMatchObject([{ category: '1', calculationPayables: '950000.00' }, settled].map((entry) => ({ ...entry, type: index + 1 })))
  // Without this count the loop above would pass on an empty list.
  expect(bodies).toHaveLength(2)
})

test('a settlement that is started on the phone knows what was paid before', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/cost/teamSettle/add')
  await userEvent.click(field('合同编号'))
  await userEvent.click(page.getByText('云湖花园一期钢筋工程分包合同').last())
  await choosePerson('完工退场确认人', '赵铁柱')
  await chooseToday('要求确认完成日期')
  await choosePerson('编制人', '韩预珍')
  await chooseToday('计划编制完成日期')
  await userEvent.click(button('提交'))
  await agree()
  await expect.poll(() => requestsOf(teamSettle_add)).toHaveLength(1)
  // useTeamContract takes a number only for payments. The property has to be absent here; an empty
  // string would fail as well.
  expect((await requestsOf(teamSettle_add))[0]).not.toHaveProperty('phase')

  // The settlement goes first to the person chosen above to confirm, then to the manager, and only
  // then to the one chosen to prepare it.
  await openWaiting('班组结算：宁波力行', '赵铁柱')
  await chooseToday('实际确认完成日期')
  willChoose(await samplePhoto())
  await userEvent.click(page.getByText('添加照片'))
  await userEvent.click(page.getByText('从相册选图'))
  await expect.element(page.getByRole('button', { name: '查看照片1' })).toBeVisible()
  await takeStep('提交')
  await formClosed()
  await openWaiting('班组结算：宁波力行', 'manager')
  await takeStep('同意')
  await formClosed()

  await openWaiting('班组结算：宁波力行', '韩预珍')
  const amounts = { '剩余应扣代工费(元)': '50', '结算合同内产值(元)': '400000', '结算合同内产值支付比例(%)': '95' }
  for (const [label, amount] of Object.entries(amounts)) await enter(label, amount)
  // Two payments had 100,000 and 250,000.50. 1,200 was deducted then, and a fine of 300.
  await expect.element(field('剩余合同内产值(元)')).toHaveValue('49999.5')
  // 400,000 * 95 % - (1,200 + 50) - 300
  await expect.element(page.getByText('378,450.00', { exact: true })).toBeVisible()
})

test('people from outside can’t pass on what the site has not confirmed', async () => {
  await openWaiting('班组结算', '罗大锤')
  await expect.element(page.getByText('进度确认中').first()).toBeVisible()
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('表单字段未填完，请检查后再操作')).toBeVisible()
  // Counted after the message has appeared, when the form has already turned the attempt down.
  expect(await requestsOf(teamSettle_upload)).toHaveLength(0)
})
