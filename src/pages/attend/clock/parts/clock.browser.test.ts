/*
 * Walks through one journey on the attendance page: today's clocks, a reload that fails and then
 * succeeds, the month before, and a missing clock that ends in an application. The steps depend on
 * each other, because the day chosen in the calendar is the one applied for and looked at again
 * after going back. Answers set with answerWith replace the sample server's for the request that
 * is about to be made.
 */
import { page, userEvent } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { attendancePersonMonthRecord, repCard_add } from '@/api'
import { post } from '@/common/request'
import { currentTime, dayjs } from '@/common/time'
import { goBack } from '@/platform/pages'
import { store } from '@/store'
import { answerWith, comeBack, field, requestsOf, showPage, signIn } from '../../../../../tests/screen'

/** On these days of a month the sample server misses the last clock, if somebody works. */
const month = dayjs().subtract(1, 'month')
/**
 * Sunday is 0 and Saturday is 6, so the remainder is 0 on both and find passes over them. If the
 * 3rd is a Saturday, the 8th is a Thursday, so there is a result in any month.
 */
const day = [3, 8, 13, 18].map((date) => month.date(date)).find((each) => each.day() % 6)!

test('a missing clock leads to its application; another month leaves nothing of the one before', async () => {
  await signIn('engineer')
  showPage('/pages/attend/clock/clock')
  // Today's clocks, which a day off doesn't have.
  await expect.element(page.getByText(/上午上班卡|好好休息/)).toBeVisible()
  // Back after having clocked in, first without a network: what is there stays until the new clocks have come.
  for (const answer of [500, { data: { attendancePersonRecordVoList: [{ recordDate: currentTime(), workingTimeAm: '07:58', actWorkingTimeAm: '07:58' }] } }]) {
    // Counted before coming back, so that the poll waits for the request this round causes and not
    // for an earlier one.
    const { length } = await requestsOf(attendancePersonMonthRecord)
    await answerWith(attendancePersonMonthRecord, { answer })
    comeBack(1 / 60)
    await expect.poll(() => requestsOf(attendancePersonMonthRecord)).toHaveLength(length + 1)
  }
  vi.useRealTimers()
  await expect.element(page.getByText('打卡时间：07:58')).toBeVisible()
  await answerWith(attendancePersonMonthRecord, { answer: 500 })
  await userEvent.click(page.getByLabelText('往前'))
  await expect.element(page.getByText('加载失败')).toBeVisible()
  expect(document.querySelectorAll('.k-calendar i[style]')).toHaveLength(0)
  await userEvent.click(page.getByText('点按重试'))

  // The non-digit after the number keeps day 3 from matching 30 or 31 as well.
  await userEvent.click(page.getByRole('button', { name: new RegExp(`^${day.date()}\\D`) }))
  await expect.element(page.getByText('缺卡', { exact: true })).toBeVisible()
  await userEvent.click(page.getByText('申请补卡'))
  await expect.element(field('补卡日期')).toHaveTextContent(day.format('YYYY-MM-DD'))
  await expect.element(field('补卡类型')).toHaveTextContent('下午下班卡')

  const card = { replacementCardTime: day.format('YYYY-MM-DD'), replacementCardType: 'off_pm' }
  await post(repCard_add, { ...card, personId: store.user.personId, status: 1, processParam: { processStartParams: {} } })
  goBack()
  await expect.element(page.getByText('补卡', { exact: true })).toBeVisible()
})
