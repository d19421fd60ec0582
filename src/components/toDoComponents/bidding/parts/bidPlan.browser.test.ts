/*
 * Drives the form of a bidding plan in a browser and compares what the page sends with what was
 * entered. In both tests a plan is first sent back by one person and then opened, filled in and
 * submitted by another, so the second half depends on the first. Sending back is read from the
 * requests to `preparedBid`, submitting from those to `addOrEditBid`.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { addOrEditBid, preparedBid } from '@/api'
import { agree, button, choosePerson, chooseToday, field, freshServer, openWaiting, requestsOf, sendBack } from '../../../../../tests/screen'

beforeEach(freshServer)

test('a quick plan that came back is ticked and dated anew', async () => {
  const title = '滨江大道改造快速商务策划'
  await openWaiting(title, '秦采薇')
  await sendBack('请补充')
  expect(await requestsOf(preparedBid)).toMatchObject([{ biddingPlanCategoryId: expect.any(String), transferTaskDto: { auditStatus: '0' } }])

  await openWaiting(title, '沈算清')
  const item = page.getByText('目标成本测算-10天-成本部')
  // This click takes the tick away, as the refusal below shows; the same click further down sets
  // it again.
  await userEvent.click(item)
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('请勾选', { exact: true })).toBeVisible()
  await userEvent.click(item)
  await chooseToday('起算日期')
  await userEvent.click(button('提交'))
  await agree()
  // The date changes from day to day, so only its form is checked. The same values are expected in
  // the plan itself and in its `biddingPlanCategory`.
  const dated = { commencementDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/), planCategoryCode: '6' }
  // The request may arrive after the dialog is confirmed, hence the polling. An array of one also
  // means that nothing was sent twice.
  await expect
    .poll(() => requestsOf(addOrEditBid))
    .toMatchObject([{ state: 1, ...dated, biddingPlanCategory: dated, bbiddingFivePlanList: [{ project: '目标成本测算', deptUserName: '杨成本' }] }])
})

test('an ordinary plan shows what there is to fill in, and comes back to be about something else', async () => {
  await openWaiting('云湖花园一期专业分包策划', '尤购明')
  await expect.element(page.getByText('门窗工程')).toBeVisible()
  await expect.element(page.getByText('请前往PC端处理')).toBeVisible()
  await openWaiting('锦绣新城专业分包策划', '秦采薇')
  await expect.element(page.getByText('屋面保温')).toBeVisible()
  await sendBack('请补充')
  expect(await requestsOf(preparedBid)).toMatchObject([{ biddingInfo: [{ biddingProject: '外墙保温' }, { biddingProject: '屋面保温' }] }])

  await openWaiting('锦绣新城专业分包策划', '沈算清')
  await userEvent.click(field('工程名称'))
  // `exact` keeps longer texts that contain this name from matching.
  await userEvent.click(page.getByRole('dialog').getByText('云湖花园一期', { exact: true }))
  await userEvent.click(button('确认'))
  await userEvent.click(field('招标策划内容'))
  await expect.element(page.getByRole('dialog').getByText('设备租赁')).toBeVisible()
  // Absence means something only once the options are drawn, which the line before waits for.
  expect(page.getByRole('dialog').getByText('快速商务策划').elements()).toHaveLength(0)
  await userEvent.click(page.getByRole('dialog').getByText('材料采购'))
  await choosePerson('策划编制人', '云材广')
  await userEvent.click(button('提交'))
  await agree()
  // The id has 18 digits, more than a number holds exactly, so it has to remain a string.
  const chosen = { planCategoryCode: '3', planCategory: '材料采购', preparedBy: '云材广', engineeringId: '553000000000000001' }
  await expect
    .poll(() => requestsOf(addOrEditBid))
    .toMatchObject([{ ...chosen, engineeringCode: 'GC-2024-001', engineeringFullName: expect.stringContaining('云湖花园'), biddingPlanCategory: chosen }])
})
