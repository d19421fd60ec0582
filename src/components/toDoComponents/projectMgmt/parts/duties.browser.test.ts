/*
 * Walks through duties that wait for one signed-in user, in a real browser, and judges them by the
 * requests that reach the test server. A duty is opened by its title from the waiting list; the
 * test then works on the page as a user would and reads back what was sent. The server keeps its
 * state within a test, so opening the same title again shows what the earlier steps left behind,
 * and the steps can't be reordered.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import {
  addInspectLog,
  dailyReport_updateContentData,
  saveAppFoundationInspection,
  scheduleImageProgressAcceptance_saveOrUpdateWaitingData,
  temporaryWorkerAttendanceRecord_correctAttendanceBatch,
  temporaryWorkerAttendanceRecord_endApplyWaitingProcessThing,
} from '@/api'
import { interruptWith } from '@/common/interruptedForms'
import { photographed } from '../../../../../tests/inspections'
import { pages } from '@/platform/pages'
import { openRow } from '@/todo/navigator'
import {
  answerWith,
  button,
  chooseProject,
  chooseToday,
  field,
  freshServer,
  pick,
  requestsOf,
  showPage,
  signIn,
  submit,
  waitingFor,
} from '../../../../../tests/screen'

// The server is reset before the sign-in, so that no test sees the requests or decisions of
// another.
beforeEach(async () => {
  await freshServer()
  await signIn('水清源')
})

/**
 * Takes the first waiting row with the title. The start page is put up first, so the row is opened
 * from there even when the test was on another page.
 */
async function open(title: string) {
  const [row] = await waitingFor(title)
  showPage('/pages/index/components/QrCodeView')
  await openRow(row!, { tab: 0 })
}
const work = (name: string) => page.getByText(name).element().parentElement!

test('what was done from the daily report is done there too', async () => {
  // Another project than the report's is made current, or the check of `engineeringName` below
  // would prove nothing.
  await chooseProject('锦绣新城')
  await open('每日一报')
  await expect.element(page.getByText('基坑巡检')).toBeVisible()
  // The pit's inspection begins with a photo, so the click that starts it runs inside
  // `photographed`.
  await photographed(() => userEvent.click(work('基坑巡检').querySelector('.van-button--primary')!))
  await pick('天气', '雪')
  // The phone ends the app, and the next start leads back to the page.
  const { query } = pages.at(-1)!
  // The query was read off the open page beforehand: the page is shown again with it, and the
  // weather must be back without being picked a second time.
  await interruptWith('/pages/index/index')
  showPage('/pages/securityMgmt/foundationTrench/index', query)
  await expect.element(field('天气')).toHaveTextContent('雪')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  // It belongs to the report's project, though another one was the current one.
  expect(await requestsOf(saveAppFoundationInspection)).toMatchObject([{ engineeringName: '云湖花园一期' }])
  await open('每日一报')
  await expect.poll(() => work('基坑巡检').textContent).toContain('已完成')

  // The first attempt to declare that there was none fails, and the entry must still offer to be
  // filled in; the second attempt goes through.
  await answerWith(dailyReport_updateContentData, { answer: 500 })
  const declareNone = async () => {
    await userEvent.click(work('动火作业').querySelector('.van-button')!)
    await userEvent.click(page.getByText('当天无此工作').last())
    await userEvent.click(button('确定'))
  }
  await declareNone()
  await expect.element(page.getByText('系统繁忙')).toBeVisible()
  expect(work('动火作业').textContent).toContain('去填报')
  await declareNone()
  await expect.poll(() => work('动火作业').textContent).toContain('当天无此工作')
  // The code follows from the reason's place in `reasons`: the fourth, at index 3, gives "04".
  expect((await requestsOf(dailyReport_updateContentData)).at(-1)).toMatchObject({ completionStatus: '2', reason: '当天无此工作', reasonCode: '04' })
})

test('a log does not count as the patrol that was called off before it', async () => {
  await open('每日一报')
  await expect.element(page.getByText('安全日常巡检')).toBeVisible()
  await userEvent.click(work('安全日常巡检').querySelector('.van-button--primary')!)
  await expect.element(page.getByText('选择问题类型')).toBeVisible()
  // The patrol is left at the question for its kind, without an answer, and the log is opened
  // directly instead of from the report.
  showPage('/pages/securityMgmt/securityLog/index')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  expect(await requestsOf(addInspectLog)).not.toMatchObject([{ contentId: expect.any(String) }])
})

test('a refusal that was called off is not sent with the next rows', async () => {
  await open('零工派工确认')
  // The digit in the pattern keeps the box that ticks all rows out of the matches.
  const ticks = page.getByRole('checkbox', { name: /^选择\d/ })
  await userEvent.click(ticks.nth(0))
  await userEvent.click(ticks.nth(1))
  await userEvent.click(button('拒绝'))
  await userEvent.click(button('取消'))
  // The cancelled refusal has left both rows ticked, so these clicks untick them and only the
  // third box counts for the pass.
  await userEvent.click(ticks.nth(0))
  await userEvent.click(ticks.nth(1))
  await userEvent.click(ticks.nth(2))
  await submit('通过')
  const [{ temporaryWorkerAttendanceRecordCorrectDTOList: sent } = {}] = await requestsOf(temporaryWorkerAttendanceRecord_correctAttendanceBatch)
  // In the server's order: the second worker's row stands between those of the first.
  expect(sent).toMatchObject([{ signStatus: '0' }, { signStatus: '1' }, { signStatus: '0' }])
  // Two rows still have status "0", so the item can't be ended yet.
  await open('零工派工确认')
  await userEvent.click(button('结束待办'))
  await expect.element(page.getByText('需全部确认后才能结束待办')).toBeVisible()

  // The first box is the first row in the server's order too, hence the "2" at the front of the
  // statuses below.
  await userEvent.click(ticks.nth(0))
  await submit('拒绝')
  await open('零工派工确认')
  await userEvent.click(page.getByText('全选'))
  await submit('通过')
  // The refused one stays refused.
  const statuses = ['2', '1', '1'].map((signStatus) => ({ signStatus }))
  const batches = await requestsOf(temporaryWorkerAttendanceRecord_correctAttendanceBatch)
  expect(batches.at(-1)).toMatchObject({ temporaryWorkerAttendanceRecordCorrectDTOList: statuses })
  await open('零工派工确认')
  await submit('结束待办')
  // Exactly one request: the attempt made while rows were waiting has sent nothing.
  expect(await requestsOf(temporaryWorkerAttendanceRecord_endApplyWaitingProcessThing)).toEqual([
    { businessId: expect.any(String), businessCode: 'e_temporary_worker_management_apply_wait' },
  ])
})

test('a late task is reported with its reason', async () => {
  await open('进度滞后')
  await chooseToday('实际完成日期')
  await userEvent.fill(field('滞后原因'), '连续降雨')
  await submit()
  const [sent] = await requestsOf(scheduleImageProgressAcceptance_saveOrUpdateWaitingData)
  // The task's own `infoId` has to go along as `businessId`.
  expect(sent).toMatchObject({ lagReason: '连续降雨', businessId: sent!.infoId })
})
