import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { teamSettle_pre, teamSettle_upload } from '@/api'
import { field, freshServer, openWaiting, requestsOf, signIn } from '../../../../tests/screen'
import { attachPapers, button, take, today } from './sampleSteps'

beforeEach(freshServer)

test('what a team is still paid follows from its payments, and from the rewards and penalties that are settled with it', async () => {
  await signIn('韩预珍')
  await openWaiting('班组结算：宁波力行')
  const amounts = {
    '剩余应扣代工费(元)': '50',
    '结算合同内产值(元)': '1000',
    '结算合同内产值支付比例(%)': '95',
    '结算合同外产值(元)': '200',
    '结算合同外产值支付比例(%)': '90',
  }
  for (const [label, amount] of Object.entries(amounts)) await userEvent.fill(field(label), amount)
  await userEvent.click(page.getByText('0.00').first())
  await userEvent.click(page.getByRole('checkbox', { name: '选择' }).nth(3))
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('970.00', { exact: true })).toBeVisible()
  await expect.element(page.getByText('70.00', { exact: true })).toBeVisible()
  await expect.element(field('剩余合同内产值(元)')).toHaveValue('400')

  await userEvent.fill(field('剩余合同外产值(元)'), '0')
  await today('实际编制完成日期')
  await attachPapers()
  await take('提交')
  await signIn('manager')
  await openWaiting('班组结算：宁波力行')
  await take('同意')
  const bodies = await requestsOf<{ declarationDetails: object[] }>(teamSettle_pre)
  const settled = { category: '2', businessType: '2', deductAgencyFee: '150.00', rewardsFines: '-10.00', payables: '970.00', qualityGuaranteeDeposit: '70.00' }
  for (const [index, { declarationDetails }] of bodies.entries())
    expect(declarationDetails).toMatchObject([{ category: '1', calculationPayables: '950.00' }, settled].map((entry) => ({ ...entry, type: index + 1 })))
  expect(bodies).toHaveLength(2)
})

test('people from outside can’t pass on what the site has not confirmed', async () => {
  await signIn('罗大锤')
  await openWaiting('班组结算')
  await expect.element(page.getByText('进度确认中').first()).toBeVisible()
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('表单字段未填完，请检查后再操作')).toBeVisible()
  expect(await requestsOf(teamSettle_upload)).toHaveLength(0)
})
