/*
 * Plays whole days of the clock-in page in a browser, against a pretended server and a clock that
 * the tests set. The first test follows one press from the photo to the submit, and then the rules
 * of `startProblem` as the hours pass. The second lets uploads fail and looks at the presses that
 * stay behind. The order of the steps counts: what a later step sees depends on the hour and on
 * the presses made before it.
 */
import { page, userEvent } from 'vitest/browser'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { temporaryWorkerAttendanceRecord_attendanceLog, temporaryWorkerManagementApply_getList, uploadUrl } from '@/api'
import { goBack } from '@/platform/pages'
import { samplePhoto, willChoose } from '../../../../../tests/sampleFiles'
import { answerWith, button, buttons, freshServer, pick, requestsOf, showPage, signIn } from '../../../../../tests/screen'

beforeEach(freshServer)
afterEach(() => void vi.useRealTimers())

test('a morning that was left open keeps the afternoon from starting', async () => {
  // Only the date is pretended, and it runs on from there. Real timers keep the page and the
  // waiting expectations going.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true, now: new Date('2024-05-05T20:00') })
  await signIn('engineer')
  showPage('/pages/workerMgmt/clockIn/index')
  await expect.element(button(/派工中$/)).toBeVisible()
  // The phone wakes up on the next day.
  vi.setSystemTime(new Date('2024-05-06T08:00'))
  document.dispatchEvent(new Event('visibilitychange'))
  // The second button belongs to the afternoon. At eight the current period is the morning, and
  // this mismatch is reported before open starts are looked at.
  await userEvent.click(buttons('开始').nth(1))
  await expect.element(page.getByText('上午无法打下午开始派工卡')).toBeVisible()

  willChoose(await samplePhoto())
  await userEvent.click(buttons('开始').first())
  await userEvent.click(button(/完成$/))
  await expect.element(button('查看1张照片')).toBeVisible()
  await userEvent.click(page.getByText('搬运外架钢管'))
  // What was applied for at another project can't be kept, and must not go out while the new list is missing.
  await answerWith(temporaryWorkerManagementApply_getList, { answer: 500 })
  await pick('工程名称', '锦绣新城')
  await userEvent.click(button('确认'))
  await expect.element(page.getByText('加载失败')).toBeVisible()
  await userEvent.click(button('提交'))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  // Choosing the project emptied the application, so the one tapped before isn't submitted for the
  // new project.
  await expect.element(page.getByText('请选择所属用工')).toBeVisible()
  await userEvent.click(button('点按重试'))
  await userEvent.click(page.getByText('围挡修补'))
  await userEvent.click(button('提交'))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  await expect.element(page.getByText('派工类型：上午开始')).toBeVisible()
  // Both submits are in the list, the first with an empty application. The lengths must match too,
  // so a third request would fail here.
  expect(await requestsOf(temporaryWorkerAttendanceRecord_attendanceLog)).toMatchObject([
    { temporaryWorkerApplyId: '' },
    { signType: '1', signTime: expect.stringContaining('2024-05-06 08:00'), status: 1, signPhotoList: [{}], engineeringId: expect.stringMatching(/02$/) },
  ])

  vi.setSystemTime(new Date('2024-05-06T14:00'))
  await userEvent.click(page.getByRole('tab', { name: '发起' }))
  // A plain query doesn't wait for the page, so the count is polled until it is right.
  await expect.poll(() => document.querySelectorAll('.dispatch-card .closed').length).toBe(3)
  // The same button as at eight. At 14:00 the afternoon is the current period, so now the
  // morning's open start is what stands in the way.
  await userEvent.click(buttons('开始').nth(1))
  await expect.element(page.getByText('已打过上午开始派工卡,请先打上午结束派工卡,再进行本次派工')).toBeVisible()
})

test('presses whose photos could not be sent wait with their own times', async () => {
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  await signIn('engineer')
  showPage('/pages/workerMgmt/clockIn/index')
  // One bad answer for each of the two uploads in the loop.
  await answerWith(uploadUrl, { answer: 'text', times: 2 })
  for (const time of ['2024-05-05T17:30', '2024-05-06T08:00']) {
    vi.setSystemTime(new Date(time))
    willChoose(await samplePhoto())
    await userEvent.click(button(/派工中$/))
    await userEvent.click(button(/完成$/))
    await expect.element(button(/上传照片$/)).toBeVisible()
    goBack()
  }
  await expect.element(button(/^2024-05-06 08:00/)).toBeVisible()
  await userEvent.click(button(/^2024-05-05 17:30/))
  await userEvent.click(button('继续提交'))
  // The press keeps 17:30, though the clock already stands at eight on the next day.
  await expect.element(page.getByText('17:30', { exact: true })).toBeVisible()
  await expect.element(button(/上传照片$/)).toBeVisible()
  goBack()
  await userEvent.click(button(/^2024-05-06 08:00/))
  await userEvent.click(button('删除'))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  await expect.element(button(/^2024-05-05 17:30/)).toBeVisible()
  // `elements()` looks just once, without waiting. The line before has made sure that the list is
  // back on the screen.
  expect(buttons(/^2024-05-06/).elements()).toEqual([])
})
