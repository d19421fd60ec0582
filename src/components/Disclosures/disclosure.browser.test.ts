/*
 * Walks safety disclosures through their steps as different people, on a server that is made fresh
 * before each test, and reads the last save request to see what was sent. Within a test the steps
 * build on each other: what one person puts right is gone from what the next is shown.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { saveOrUpdateDisclosure } from '@/api'
import { pass, showRectified } from '../../../tests/inspections'
import { button, field, freshServer, openWaiting, requestsOf, showPage, signIn, takeStep } from '../../../tests/screen'

beforeEach(freshServer)

test('two people put right what was found, each their own problem, also from the whole record', async () => {
  await signIn('罗大锤')
  async function openWhole() {
    showPage('/pages/securityMgmt/securityBot/index', { current: '1' })
    await userEvent.click(page.getByText('待整改'))
    await expect.element(page.getByText('安全帽系带松脱', { exact: true })).toBeVisible()
  }
  await openWhole()
  await showRectified()
  await expect.element(field('整改照片')).toHaveLength(1)
  await takeStep('提交')
  // Only the other foreman's problem is left to put right.
  await openWhole()
  // Wait for something that is drawn first; on a page still loading, the absence checked next
  // would hold for no reason.
  await expect.element(page.getByText('流程信息').last()).toBeVisible()
  await expect.element(page.getByText('添加照片')).not.toBeInTheDocument()

  await openWaiting('安全交底-问题整改', '郝铁筋')
  await expect.element(page.getByText('安全带未系挂')).not.toBeInTheDocument()
  await showRectified()
  await takeStep('提交')
  await openWaiting('安全交底-问题整改', '水清源')
  await pass()
  await takeStep('提交')
  // Handing on sends status 1, whereas the mere save in the test below sends 0 and keeps the flow
  // at "handle".
  expect((await requestsOf(saveOrUpdateDisclosure)).at(-1)).toMatchObject({
    status: 1,
    transferTaskDto: { formCode: 'e_rectification_task_safety_disclosure' },
    disclosureContentList: [{ reviewOpinions: '0' }],
  })
})

test('whoever discloses may save on the way', async () => {
  await openWaiting('李建军的安全交底', '水清源')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  expect((await requestsOf(saveOrUpdateDisclosure)).at(-1)).toMatchObject({ status: 0, flowStatus: 'handle' })
})
