import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { teamSettle_upload } from '@/api'
import { field, freshServer, openWaiting, requestsOf, signIn } from '../../../../tests/screen'

beforeEach(freshServer)

const button = (name: string) => page.getByRole('button', { name, exact: true }).last()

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
})

test('people from outside can’t pass on what the site has not confirmed', async () => {
  await signIn('罗大锤')
  await openWaiting('班组结算')
  await expect.element(page.getByText('进度确认中').first()).toBeVisible()
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('表单字段未填完，请检查后再操作')).toBeVisible()
  expect(await requestsOf(teamSettle_upload)).toHaveLength(0)
})
