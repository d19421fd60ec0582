/*
 * Drives the forms for a team's retention money and price differences in a browser and checks what
 * they send. Each test starts from a fresh server, opens a waiting record as a named user, fills
 * in the form or sends it back, and then reads the bodies that the endpoint received. Where a
 * record is returned, the later steps depend on it, so their order matters.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { teamDiffer_pre, teamRetention_audit } from '@/api'
import { agree, answerWith, button, chooseToday, field, freshServer, openWaiting, requestsOf, sendAgain, sendBack, takeStep } from '../../../../../tests/screen'

beforeEach(freshServer)

test('the comment of who agrees tells once what is paid, also at a second try', async () => {
  await openWaiting('班组质保金', '赵铁柱')
  await userEvent.fill(field('本次审批支付金额(元)'), '3000')
  await userEvent.fill(field('本次审批扣款金额(元)'), '0')
  // The first two tries fail, so the third starts from whatever they left in the form.
  await answerWith(teamRetention_audit, { answer: { msg: '服务器忙' }, times: 2 })
  const tries = { 资料不全: '拒绝', 同意: '同意', 同意支付: '同意' }
  for (const [opinion, action] of Object.entries(tries)) {
    await userEvent.click(button(action))
    await userEvent.fill(field('处理意见'), opinion)
    await userEvent.click(button('确定'))
    await agree()
    await expect.element(page.getByText(/服务器忙|提交成功/)).toBeVisible()
  }
  const bodies = await requestsOf<{ processParam: { opinion: string }; approvalGuaranteeDeposit?: number }>(teamRetention_audit)
  // A refusal names no amount. The last opinion would hold the amount twice if a failed try left
  // its line in the text.
  expect(bodies.map(({ processParam }) => processParam.opinion)).toEqual(['资料不全', '本次审批支付金额：3000\n同意', '本次审批支付金额：3000\n同意支付'])
  expect(bodies.map(({ approvalGuaranteeDeposit }) => approvalGuaranteeDeposit)).toEqual([undefined, 3000, 3000])
})

test('what is kept back and has been returned is corrected at a PC, and not approved by its initiator', async () => {
  await openWaiting('班组质保金', '赵铁柱')
  await sendBack('请核对')
  await openWaiting('班组质保金', '李建军')
  await expect.element(page.getByText('请前往PC端处理')).toBeVisible()
  expect(page.getByText('本次审批支付金额(元)').elements()).toHaveLength(0)
})

test('a price that has not changed makes no difference to settle', async () => {
  await openWaiting('班组调差', '韩预珍')
  await chooseToday('实际编制日期')
  await userEvent.click(page.getByText('总价调差', { exact: true }))
  // 50 − 50 leaves nothing to settle, whatever the quantity is.
  for (const [label, value] of Object.entries({ '涉及工程量(㎡)': '10', '申请调差总价(元)': '50', '原总价(元/㎡)': '50' }))
    await userEvent.fill(field(label), value)
  await userEvent.click(button('提交'))
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('调差金额不能为0')).toBeVisible()

  // A price for each unit may have more than two decimals.
  await userEvent.fill(field('申请调差总价(元)'), '52.665')
  await userEvent.fill(field('涉及工程量(㎡)'), '100')
  // The amount follows the way that is chosen last.
  await userEvent.click(page.getByText('单价调差', { exact: true }))
  await takeStep('提交')
  // (52.665 − 50) × 100 = 266.5. Rounding the price to 52.67 first would give 267.
  expect(await requestsOf(teamDiffer_pre)).toMatchObject([
    { state: 1, applicationUnitPriceTotalPrice: 52.665, applicationAmount: 266.5, differenceAdjustmentMode: '单价调差' },
  ])
})

test('a price difference goes back without an amount, and gets one from the figures that are entered at a PC', async () => {
  await openWaiting('班组调差', '韩预珍')
  await sendBack('请补充调差依据')
  // The body that sent the record back tells its id, which the change below needs.
  const [{ id } = { id: '' }] = await requestsOf<{ id: string }>(teamDiffer_pre)
  await sendAgain(teamDiffer_pre, { id, differenceAdjustmentModeCode: '2', originalUnitPriceTotalPrice: 5000, applicationUnitPriceTotalPrice: 5500.5 })
  await openWaiting('班组调差', '韩预珍')
  // 5500.5 − 5000, worked out by the form, since the change above brings prices but no amount.
  await expect.element(page.getByText('500.50')).toBeVisible()
})
