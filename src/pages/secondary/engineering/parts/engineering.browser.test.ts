/*
 * Changes the guaranteed profit of an approved project in the browser and follows the change
 * through submission, approval and return. Before each test the project is open for handling and
 * its approval steps are on the screen. A changed profit swaps the old flow for a new one, which
 * shows in the initiator's row, so the tests wait for that row before they submit.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { sProjectRecord_detail, sProjectRecord_insertUpdate, sProjectRecord_updateProfit } from '@/api'
import { get } from '@/common/request'
import { agree, answerWith, button, field, freshServer, openWaiting, requestsOf, sendBack, showPage, signIn, submit } from '../../../../../tests/screen'

const id = '664000000000000001'
const initiator = () => page.getByText('发起人', { exact: true }).element().closest('.handle-opinion-row')!.textContent

async function change(profit: string) {
  await userEvent.fill(field('保底利润(%)'), profit)
  await userEvent.tab()
}

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
  showPage('/pages/secondary/engineering/add', { id, type: 'handle' })
  await expect.element(page.getByText('部门负责人审批')).toBeVisible()
})

// With 9 the signed-in manager becomes the initiator and no instance id is sent, while
// guaranteedProfit stays 8 until the approval. Back at 8, the old flow returns with its initiator
// and its instance.
test.each([
  ['a new flow', ['9'], '周明远', false, { tempProfit: 9, guaranteedProfit: 8, processParam: { processStartParams: {} } }],
  ['the old one, once it is taken back', ['9', '8'], '戚经纬', true, { tempProfit: 8 }],
])('another profit goes through %s', async (_, profits, name, hasInstance, sent) => {
  expect(initiator()).toContain('戚经纬')
  for (const profit of profits) await change(profit)
  await expect.poll(initiator).toContain(name)
  await submit()
  const [body] = await requestsOf(sProjectRecord_insertUpdate)
  expect(body).toMatchObject({ id, ...sent })
  expect(Boolean(body!.processInstanceId)).toBe(hasInstance)
})

test('who approves another profit sees it, and answers for the change', async () => {
  await change('9')
  await expect.poll(initiator).toContain('周明远')
  await submit()

  await openWaiting('保底利润变更', '赵铁柱')
  await expect.element(page.getByText('工程审批')).toBeVisible()
  expect(page.getByText('保底利润(%)').element().closest('.k-forms-item')).toHaveTextContent('9')
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  await agree()
  // The approval is what writes the new rate: 9 now arrives as guaranteedProfit, where the
  // submission had it in tempProfit.
  await expect.poll(() => requestsOf(sProjectRecord_updateProfit)).toMatchObject([{ id, guaranteedProfit: 9 }])
})

test('whoever proposed another profit corrects it when it comes back, though somebody else registered the project', async () => {
  await change('9')
  await expect.poll(initiator).toContain('周明远')
  await submit()

  await openWaiting('保底利润变更', '赵铁柱')
  await sendBack('偏高')

  await openWaiting('保底利润变更', 'manager')
  await change('8.5')
  await userEvent.click(button('提交'))
  await agree()
  // Two updates in this order: the 9 that was sent back, then the corrected 8.5.
  await expect.poll(() => requestsOf(sProjectRecord_updateProfit)).toMatchObject([{ guaranteedProfit: 9 }, { id, guaranteedProfit: 8.5, tempProfit: 8.5 }])
})

test('who only reads a project gets from its code to its contract', async () => {
  showPage('/pages/secondary/engineering/add', { id, type: 'detail' })
  await userEvent.click(page.getByText(/^EJ-\d{4}-001$/).last())
  await expect.element(page.getByText(/^EJHT-\d{4}-001$/)).toBeVisible()
})

test('a head whose profit is locked can’t be changed', async () => {
  showPage('/pages/secondary/engineering/add', { id: '664000000000000003', type: 'handle' })
  await userEvent.click(field('二级负责人'))
  await expect.element(page.getByText('锁定中，不可修改').last()).toBeVisible()
})

test('an old project without an approval gets one with another profit', async () => {
  const { data } = await get<object>(sProjectRecord_detail, { id })
  // The real detail is kept but for its flow, so the form loads as usual and finds no approval to
  // show.
  await answerWith(sProjectRecord_detail, { answer: { data: { ...data, historyData: '1', processInstanceId: null, processParam: null } } })
  showPage('/pages/secondary/engineering/add', { id, type: 'handle' })
  // Waiting for the field first gives the next check its meaning: on a page that is still empty,
  // the approval would be missing anyway.
  await expect.element(field('保底利润(%)')).toBeVisible()
  await expect.element(page.getByText('部门负责人审批')).not.toBeInTheDocument()
  await change('9')
  await expect.element(page.getByText('部门负责人审批')).toBeVisible()
  await submit()
  expect(await requestsOf(sProjectRecord_insertUpdate)).toMatchObject([{ id, tempProfit: 9, processParam: { processStartParams: {} } }])
})
