/*
 * Takes site logs through the whole app: an engineer writes and sends one, a manager approves it,
 * and the engineer finds it again in the list by month. The clock is moved across two month
 * boundaries on the way, since the list must follow the calendar while it stays open. The second
 * test loses answers of the server and lets the network return.
 */
import { page, userEvent } from 'vitest/browser'
import { afterEach, expect, test, vi } from 'vitest'
import { addInspectLog, flowDetail, getInspectLog } from '@/api'
import { currentTime, dayjs } from '@/common/time'
import { addPhoto } from '../../../tests/inspections'
import { answerWith, button, chooseProject, openWaiting, pick, requestsOf, seeAgain, showPage, signIn, submit, takeStep } from '../../../tests/screen'

// A faked date would otherwise stay for the next test, also when this one fails halfway.
afterEach(() => void vi.useRealTimers())

test('a log that is saved on the way and sent in the evening is one log, which the director reviews', async () => {
  await signIn('engineer')
  showPage('/pages/qualityMgmt/securityLog/index')
  await addPhoto('日志照片')
  await expect.element(page.getByLabelText('删除照片1')).toBeVisible()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  // With what was added since, it goes out on the 1st of the next month, and stands in the list all the same.
  await pick('天气', '晴')
  // Only the date is faked, and it runs on with real time. Timers stay real, so waiting and
  // polling still work.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  // Worked out before the clock is moved: the first days of this month and the two after it.
  const months = [0, 1, 2].map((count) => dayjs().startOf('month').add(count, 'month'))
  // The date is put into the text here, so the filter keeps looking for the real today after the
  // clock has moved.
  const today = page.getByRole('article').filter({ hasText: `施工日期：${currentTime()}` })
  vi.setSystemTime(months[1]!.toDate())
  seeAgain()
  await submit()
  await expect.element(today.filter({ hasText: '待审批' })).toBeVisible()
  vi.useRealTimers()
  // The second request carries an id, so the log that was saved is sent on and no second one is
  // made.
  const [saved, sent] = await requestsOf<{ logId?: string }>(addInspectLog)
  expect(saved).toMatchObject({ status: 0, dataType: '1', securityName: '李建军', imageFileInfoList: [{}] })
  expect(sent).toMatchObject({ status: 1, logId: expect.stringMatching(/./) })

  await openWaiting('李建军的施工日志', 'manager')
  await takeStep('同意')
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/qualityMgmt/securityLog/index', { current: '1' })
  await expect.element(today.filter({ hasText: '审批通过' })).toBeVisible()

  // The app stays open into the next month, and into the one after that while this one is looked at.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  const shown = (month: number) => button(months[month]!.format('YYYY年MM月'))
  vi.setSystemTime(months[1]!.toDate())
  seeAgain()
  await expect.element(shown(1)).toBeVisible()
  await expect.element(today).not.toBeInTheDocument()
  // One step back from the next month is the one in which the log stands.
  await userEvent.click(button('往前'))
  await expect.element(today.first()).toBeVisible()
  // The clock moves on while the list shows the first month. Two steps forward must then reach the
  // third, which had not begun when the page was last seen.
  vi.setSystemTime(months[2]!.toDate())
  seeAgain()
  await userEvent.click(button('往后'))
  await userEvent.click(button('往后'))
  await expect.element(shown(2)).toBeVisible()
})

test('what a phone asked for in the morning before it had its network is there once that has come', async () => {
  // The browser fires this event when the network returns; here it is what sets off the next
  // attempt.
  const isBack = () => dispatchEvent(new Event('online'))
  await answerWith(getInspectLog, { answer: 'lost' })
  // Awaited at the end, so that the failures in between can be seen and answered.
  const opened = openWaiting('水清源的安全日志', 'manager')
  await expect.element(page.getByText('加载失败')).toBeVisible()
  // The log itself loads at the next attempt, but now its flow is lost. It takes a second return
  // of the network until the button for approval is there.
  await answerWith(flowDetail, { answer: 'lost' })
  isBack()
  await expect.element(page.getByText('加载失败，点按重试')).toBeVisible()
  isBack()
  await expect.element(button('同意')).toBeVisible()
  await opened
})
