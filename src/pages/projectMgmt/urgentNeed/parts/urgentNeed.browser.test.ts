/*
 * Takes a reported problem through its approval in a real browser, from the engineer's form to the
 * archive. A test signs in as one user after another, since the answer of one decides whom the
 * problem waits for next. The requests sent on the way are checked together at the end, while the
 * other outcomes are read from the status in the engineer's list.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { urgentProblem_addOrEdit } from '@/api'
import {
  agree,
  button,
  chooseProject,
  field,
  freshServer,
  openWaiting,
  requestsOf,
  sendBack,
  showPage,
  signIn,
  takeStep,
  text,
} from '../../../../../tests/screen'

beforeEach(freshServer)

test('a problem is passed up once, and solved at the next node', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/projectMgmt/urgentNeed/index')
  await userEvent.fill(field('急需解决问题描述'), '2#楼施工电梯停运')
  await userEvent.click(text('否'))
  await userEvent.click(button('提交'))
  await agree()
  await expect.element(text('2#楼施工电梯停运')).toBeVisible()

  await openWaiting('施工电梯', '赵铁柱')
  // Whoever thinks better of it has decided nothing.
  await userEvent.click(button('拒绝'))
  // The cancelled refusal must send nothing, otherwise the list of requests below would have a
  // fourth entry.
  await userEvent.click(button('取消'))
  await userEvent.click(page.getByRole('button', { name: '更多' }))
  await takeStep('上报')

  await openWaiting('施工电梯', 'manager')
  await takeStep('同意')
  // The earlier decision goes along with the later one: the last request still has "6" for
  // projectProduction beside the manager's "1".
  expect(await requestsOf(urgentProblem_addOrEdit)).toMatchObject([
    { state: 1, source: 1, anonymityFlag: '0' },
    { projectProduction: '6', processParam: { auditStatus: '6', processHandlerParams: { action: 'agree' } } },
    { projectProduction: '6', projectManager: '1' },
  ])

  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/projectMgmt/urgentNeed/index', { current: '1' })
  await expect.element(page.getByText('已归档').first()).toBeVisible()
})

test.each([
  ['sent back waits for whoever told it', () => sendBack('请补充照片'), '待提交'],
  ['refused waits for nobody', () => takeStep('拒绝', '重复'), '已拒绝'],
])('a problem that was %s', async (_, answer, status) => {
  await openWaiting('钢筋进场延误', '赵铁柱')
  await answer()
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/projectMgmt/urgentNeed/index', { current: '1' })
  await expect.element(page.getByRole('article').filter({ hasText: '钢筋进场延误' })).toHaveTextContent(status)
})
