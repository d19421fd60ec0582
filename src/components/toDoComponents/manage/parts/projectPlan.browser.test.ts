/*
 * Checks the page of a project's master plan: agreeing and returning from a list, reading a plan
 * that is countersigned at a PC, and the history with its urgings. The plans come from the
 * sample's waiting items, while answers of the server are replaced where a failure or a certain
 * history is needed.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { listByBusinessIdAndTableName, listOperateFlow, transferTask_sub } from '@/api'
import { openListed } from '@/todo/navigator'
import { answerWith, button, buttons, field, freshServer, pick, release, requestsOf, showPage, signIn, text, waitingFor } from '../../../../../tests/screen'

beforeEach(freshServer)

test('a master plan is agreed to, and the next one returned', async () => {
  await signIn('manager')
  const plans = await waitingFor('工程总监审批')
  showPage('/components/toDo/toDo')
  // The whole list goes along, so that 提交并下一条 knows which plan follows the first.
  await openListed(plans[0]!, plans, { type: 0, vagueSearch: '工程总监审批' })
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  await userEvent.click(button('提交并下一条'))

  // The title without its ending is the part looked for on the page. Waiting for it keeps the next
  // click from hitting the plan just agreed to.
  await expect.element(page.getByText(plans[1]!.title!.replace('总策划', ''))).toBeVisible()
  await userEvent.click(button('退回'))
  await pick('退回节点', '策划会签')
  await userEvent.click(button('确定'))
  await userEvent.fill(field('处理意见'), '节点工期有误')
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('确认提交吗？')).toBeVisible()
  await userEvent.click(button('提交并关闭'))
  // Both decisions go to the same path, so their order shows which plan got which.
  await expect
    .poll(() => requestsOf(transferTask_sub))
    .toMatchObject([{ processHandlerParams: { action: 'agree' } }, { processHandlerParams: { action: 'recall', comment: { text: '节点工期有误' } } }])
})

test('what is countersigned at a PC is only read', async () => {
  await signIn('manager')
  const [plan] = await waitingFor('策划会签')
  // The request for the history is held back and then fails, so the plan itself has to show
  // without it.
  await answerWith(listByBusinessIdAndTableName, { answer: 500, held: true })
  showPage('/components/toDoComponents/manage/projectPlan', { id: plan!.businessId, handleType: '待处理' })
  await expect.element(page.getByText('项目总策划会签')).toBeVisible()
  await expect.element(page.getByText('请前往PC端处理')).toBeVisible()
  await expect.element(page.getByText(/^\d+\.5$/)).toBeVisible()
  // `elements()` looks just once and doesn't wait, so it comes after the checks that the page is
  // there.
  expect(buttons('提交').elements()).toHaveLength(0)
  // Its history, which doesn't come at first.
  await release()
  await userEvent.click(button('点按重试'))
  await expect.element(text('策划会签')).toBeVisible()
})

test('how often a step was urged can be read with the reasons', async () => {
  await signIn('manager')
  const [plan] = await waitingFor('工程总监审批')
  const urge = { id: '1', createBy: '李建军', createTime: '2026-03-02 09:30:00', content: '等着开工' }
  // One entry in `urgeProcesses` makes the label below read 被催1次.
  await answerWith(listOperateFlow, { answer: { data: [{ taskNodeName: '策划会签', nextMark: '1', urgeProcesses: [urge] }] } })
  showPage('/components/toDoComponents/manage/projectPlan', { id: plan!.businessId })
  await userEvent.click(text('被催1次'))
  await expect.element(page.getByText('等着开工')).toBeVisible()
})
