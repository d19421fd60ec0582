/*
 * Fills in the application forms in a browser and checks both what the screen shows and which
 * requests went out. Each test starts with a fresh server and the clock at seven on a Monday to
 * come, signs somebody in, opens a page by its openType and works it by the labels of its fields.
 * Through answerWith an endpoint fails, answers otherwise or is held until release, which fixes
 * the order in which answers and taps meet.
 */
import { page, userEvent } from 'vitest/browser'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  checkSpecialDateTime,
  getAttendancePersonDateSubHours,
  getPersonReplacementCardApply,
  getTypeIdByUserId,
  isHoliday,
  leave_add,
  leave_detail,
  listJobTypeByUserId,
  overTimeApply_message,
  repCard_add,
  revoke_add,
  workOver_add,
  workOver_detail,
  workOver_list,
} from '@/api'
import { interruptWith } from '@/common/interruptedForms'
import { post } from '@/common/request'
import { dayjs } from '@/common/time'
import { pages, pressBack } from '@/platform/pages'
import { store } from '@/store'
import { modalStore } from '@/store/modal'
import { answerWith, button, field, freshServer, release, requestsOf, showPage, signIn } from '../../../../tests/screen'
import type { Application } from './application'

/** A Monday to come whose Tuesday is in the same month, so that one turn of a wheel leads there. */
let monday = dayjs().add(1, 'week').startOf('week').add(1, 'day')
// A Monday on the 31st would have its Tuesday in the next month. A week later it is the 7th, and
// Tuesday the 8th.
if (monday.date() === monday.daysInMonth()) monday = monday.add(1, 'week')
const [first, second] = [monday, monday.add(1, 'day')].map((day) => day.format('YYYY-MM-DD'))

// The clock goes on: Vue ignores a tap as old as what it is meant for.
beforeEach(async () => {
  await freshServer()
  // Only Date is replaced, so timeouts stay real and waiting still works. At seven, the working
  // times chosen below still lie ahead.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true, now: monday.hour(7).toDate() })
})
afterEach(() => void vi.useRealTimers())

async function choose(label: string, option: string) {
  await userEvent.click(field(label))
  await userEvent.click(button(option))
}
/** The wheels stand at today, or where the range begins. */
async function chooseDay(label: string, day?: string) {
  // Without a day the wheels are confirmed where they stand. With one, its last two digits are
  // tapped first: "2024-05-07" gives 07日.
  await userEvent.click(field(label))
  if (day) await userEvent.click(page.getByText(`${day.slice(8)}日`, { exact: true }))
  await userEvent.click(button('确定'))
  // The next picker has a 确定 of its own, so this one must be gone before a test goes on.
  await expect.element(button('确定')).not.toBeInTheDocument()
}
/**
 * For a form that is complete: the tap on 提交 must bring up the question, whose 确定 is looked for
 * inside the dialog only.
 */
async function submit() {
  await userEvent.click(button('提交'))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  await expect.element(page.getByText('提交成功')).toBeVisible()
}

test('a leave is measured, approved, seen in the calendar and revoked', async () => {
  await signIn('engineer')
  // Without the level it would go to another approver: what got lost is asked for again. Whom the server refuses it again does without.
  await answerWith(listJobTypeByUserId, { answer: 500 })
  // Twice, so that the repeated request fails as well and the leave has to go out without this
  // answer, while the level above comes at the second try.
  await answerWith(getTypeIdByUserId, { answer: 500, times: 2 })
  showPage('/pages/attend/attend-index', { openType: '3' })
  await choose('请假类型', '事假')
  // The hours stay closed until both days are chosen, and a tap tells which day is missing.
  await userEvent.click(field('开始时间'))
  await expect.element(page.getByText('请选择开始日期').last()).toBeVisible()
  await chooseDay('开始日期')
  await chooseDay('结束日期')
  // Put off, it needs another last day.
  await chooseDay('开始日期', second)
  // The start moved to Tuesday, past an end on Monday, so the end is emptied. Its picker then
  // opens at the new start, which is why the next line gets Tuesday without naming a day. Moving
  // the start back to Monday leaves that end valid.
  await expect.element(field('结束日期')).toHaveTextContent('请选择')
  await chooseDay('结束日期')
  await chooseDay('开始日期', first)
  await choose('开始时间', '08:30')
  await choose('结束时间', '12:00')
  // Monday from 08:30 counts 8 hours and Tuesday until 12:00 another 3.5.
  await expect.element(field('时长(小时)')).toHaveTextContent('11.5')
  await userEvent.fill(field('请假事由'), '回家办事')
  // This tap sends nothing yet: the level has arrived and changed the flow, which the user must
  // see before submitting again.
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('审批流程已更新，请核对后提交')).toBeVisible()
  await submit()
  const processParam = { processStartParams: { formData: { item_jobType: '3' } } }
  const times = { startTime: `${first} 08:30`, endTime: `${second} 12:00`, duration: 11.5 }
  // The list has one entry, so the first tap really sent none. Leave type "2" is 事假, the second of
  // the numbered types, and jobType "3" shows that the level was recovered.
  expect(await requestsOf(leave_add)).toMatchObject([{ ...times, leaveType: '2', auditStatus: 1, status: 1, jobType: '3', processParam }])
  await expect.element(page.getByText('待审核')).toBeVisible()

  await signIn('manager')
  showPage('/components/toDo/toDo')
  await userEvent.click(page.getByText('李建军提交的请假申请'))
  await expect.element(page.getByText('回家办事', { exact: true })).toBeVisible()
  await expect.element(button(/处理记录/)).toBeVisible()
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  await userEvent.click(button('提交并关闭'))
  await vi.waitFor(() => expect(pages).toHaveLength(2))

  await signIn('engineer')
  showPage('/pages/attend/clock/clock')
  await expect.element(page.getByText('请假', { exact: true }).first()).toBeVisible()

  showPage('/pages/attend/attend-index', { openType: '5' })
  await userEvent.click(field('关联申请单'))
  await expect.element(page.getByText('请先选择关联类型').last()).toBeVisible()
  await choose('关联类型', '请假')
  await userEvent.click(field('关联申请单'))
  // The leave is found in the list by its duration, and picking it fills in the times of the
  // revocation.
  await userEvent.click(page.getByText('11.5'))
  await expect.element(page.getByText(`${first} 08:30`)).toBeVisible()
  await userEvent.fill(field('撤销事由'), '事情已办完')
  await submit()
  // Type 3 is the code of leave as a number, and name follows from it. The times are those of the
  // leave. typeId is there this time, because the two failures set above are used up.
  expect(await requestsOf(revoke_add)).toMatchObject([
    { relevancyType: 3, name: '请假申请单', startTime: `${first} 08:30`, endTime: `${second} 12:00`, duration: 11.5, typeId: '3' },
  ])
})

test('overtime ends with its day', async () => {
  await signIn('engineer')
  showPage('/pages/attend/attend-index', { openType: '2' })
  await chooseDay('加班日期')
  await choose('开始时间', '20:00')
  // The last slot reads 24:00, which would already be the next day. It is sent as 23:59 of the
  // same day, while the duration still counts the full 4 hours from 20:00.
  await choose('结束时间', '24:00')
  await expect.element(field('时长(小时)')).toHaveTextContent('4')
  await expect.element(page.getByText('单日加班超过3小时，请注意休息')).toBeVisible()
  await userEvent.fill(field('加班地点'), '3#楼')
  await userEvent.fill(field('加班事由'), '混凝土浇筑')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  expect(await requestsOf(workOver_add)).toMatchObject([{ startTime: `${first} 20:00`, endTime: `${first} 23:59`, duration: 4, auditStatus: 0 }])

  // The saved draft is looked up for its id and opened again: 23:59 must turn back into 24:00, and
  // the duration must stay 4.
  const { data } = await post<Application[]>(workOver_list, { personId: store.user.personId })
  showPage('/pages/attend/attend-add', { openType: '2', id: data[0]!.id })
  await expect.element(field('结束时间')).toHaveTextContent('24:00')
  await expect.element(field('时长(小时)')).toHaveTextContent('4')

  // Another day may be a holiday, with other times to choose from.
  await answerWith(isHoliday, { held: true })
  // The day is confirmed while the holiday answer is held back. Once that is in, however late, the
  // 24:00 chosen for the former day must be gone.
  await chooseDay('加班日期', second)
  await release()
  await expect.element(field('结束时间')).toHaveTextContent('请选择')
})

test('the fourth missing card of a month is too many', async () => {
  await signIn('水清源')
  const { personId } = store.user
  // Three cards are sent straight to the server, without the form, to use up the month.
  for (const replacementCardType of ['on_am', 'off_am', 'on_pm']) {
    const sent = { personId, replacementCardTime: first, replacementCardType, status: 1, processParam: { processStartParams: {} } }
    await post(repCard_add, sent)
  }
  const missing = { replacementCardTime: first, replacementCardType: 'off_pm' }
  showPage('/pages/attend/attend-index', { openType: '4', query: JSON.stringify(missing) })
  await expect.element(field('补卡类型')).toHaveTextContent('下午下班卡')
  // A draft is refused just as a submit is.
  for (const name of ['保存', '提交']) {
    await userEvent.click(button(name))
    await expect.element(page.getByText('本月已无补卡次数')).toBeVisible()
  }
  // These are the three from the loop, so neither button sent a fourth.
  expect(await requestsOf(repCard_add)).toHaveLength(3)
  // Confirming a day empties the type, since the cards on offer depend on the day.
  await chooseDay('补卡日期')
  await expect.element(field('补卡类型')).toHaveTextContent('请选择')
})

test('a card that the day turns out not to have is chosen anew', async () => {
  await signIn('manager')
  showPage('/pages/attend/attend-index', { openType: '4' })
  // With the answer held, a type can be chosen before it is known which cards the day has. The
  // late answer doesn't have 上午下班卡, so the choice is dropped and saving reports it as empty.
  await answerWith(getPersonReplacementCardApply, { held: true })
  await chooseDay('补卡日期')
  await choose('补卡类型', '上午下班卡')
  await release()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('补卡类型不能为空')).toBeVisible()
})

test('who only looks at the replacement of a missing card is asked nothing on his way back, however late its numbers come', async () => {
  await signIn('manager')
  await answerWith(getPersonReplacementCardApply, { held: true })
  showPage('/pages/attend/attend-add', { openType: '4', type: 'add', replacementCardTime: first, replacementCardType: 'on_am' })
  const left = page.getByText('本月剩余补卡次数')
  await userEvent.click(left)
  await release()
  // A digit in the row shows that the late number has been written into the form. Going back
  // before that would prove nothing, as the number must not count as a change by the user.
  await expect.poll(() => left.element().closest('.k-forms-item')!.textContent).toMatch(/\d/)
  expect(pressBack()).toBe('left page')
})

test('who goes back while a submit is still being checked is asked nothing on the next page', async () => {
  await signIn('manager')
  showPage('/pages/attend/attend-index', { openType: '4' })
  // One request belongs to the chosen day, the other to the check before submitting. Both are
  // held.
  await answerWith(getPersonReplacementCardApply, { held: true, times: 2 })
  await chooseDay('补卡日期')
  await choose('补卡类型', '上午上班卡')
  await userEvent.fill(field('补卡事由'), '忘记打卡')
  await userEvent.click(button('提交'))
  // The second request proves that the submit is under way and waiting. Only then does going back
  // test what is meant.
  await expect.poll(() => requestsOf(getPersonReplacementCardApply)).toHaveLength(2)
  pressBack()
  await userEvent.click(button('放弃'))
  await release()
  await expect.poll(() => pages).toHaveLength(1)
  // That a question does not appear can't be polled for, so the test gives the released submit
  // some time to ask before it looks.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(modalStore.show).toBe(false)
})

test('a failure keeps the range, a refusal takes it back', async () => {
  await signIn('engineer')
  showPage('/pages/attend/attend-index', { openType: '3' })
  await chooseDay('开始日期')
  await chooseDay('结束日期')
  await choose('开始时间', '08:30')
  // Set just before the last of the four values, as only a complete range can be measured.
  await answerWith(getAttendancePersonDateSubHours, { answer: 'text' })
  await choose('结束时间', '12:00')
  await expect.element(page.getByText('没有算出，点按重试')).toBeVisible()
  // Also where the form was taken away meanwhile.
  await interruptWith('/pages/index/index')
  showPage('/pages/attend/attend-index', { openType: '3' })
  await userEvent.click(page.getByText('没有算出，点按重试'))
  // The retry measures the range that was kept, 08:30 to 12:00 on one day, so nothing had to be
  // chosen again.
  await expect.element(field('时长(小时)')).toHaveTextContent('3.5')

  // Here the server answers, but with a refusal: its message is shown and the range is emptied,
  // unlike after the failure above.
  await answerWith(checkSpecialDateTime, { answer: { code: 500, msg: '与已有申请重叠' } })
  await choose('结束时间', '18:00')
  await expect.element(page.getByText('与已有申请重叠')).toBeVisible()
  await expect.element(field('开始日期')).toHaveTextContent('请选择')
})

test('nobody applies without a group', async () => {
  await signIn('鲍编程')
  showPage('/pages/attend/attend-add', { openType: '0' })
  await chooseDay('开始日期')
  await chooseDay('结束日期')
  // No times have been chosen either, yet what the user is told is the missing group.
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('无考勤组,请加入考勤组后再提交！')).toBeVisible()
})

test('a returned application stays so through a save', async () => {
  await signIn('engineer')
  const times = { startTime: `${first} 08:30:00`, endTime: `${first} 23:59:00`, duration: 8 }
  const returned = { id: '5', personId: store.user.personId, auditStatus: '-1', ...times, leaveType: '2', reasonsLeave: '回家' }
  await answerWith(leave_detail, { answer: { data: returned } })
  showPage('/pages/attend/attend-add', { openType: '3', id: '5' })
  await answerWith(leave_add, { answer: { data: { id: '5' } }, times: 2 })
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  // A new draft is saved with auditStatus 0, but a returned one keeps "-1"; status 0 marks the
  // save. The seconds that the server gave are cut off on the way back.
  expect(await requestsOf(leave_add)).toMatchObject([{ id: '5', auditStatus: '-1', status: 0, startTime: `${first} 08:30`, endTime: `${first} 23:59` }])
  // toMatchObject passes over additional fields, so it needs a check of its own that the form's
  // separate day doesn't get sent.
  expect(Object.keys((await requestsOf(leave_add))[0]!)).not.toContain('sDate')
})

test('overtime that was sent back keeps its message through a change and a save', async () => {
  await signIn('engineer')
  const times = { startTime: `${first} 19:00:00`, endTime: `${first} 23:00:00`, duration: 4 }
  const returned = { id: '5', personId: store.user.personId, auditStatus: '-1', ...times, overTimePlace: '3#楼', reasonsOverTime: '浇筑' }
  // With steps behind it, it is read again after a save.
  await answerWith(workOver_detail, { answer: { data: { ...returned, processMessagesList: [{ version: '1' }] } }, times: 2 })
  showPage('/pages/attend/attend-add', { openType: '2', id: '5' })
  await choose('开始时间', '18:30')
  // One request comes from opening the application, the second from its new start.
  await expect.poll(() => requestsOf(overTimeApply_message)).toHaveLength(2)
  await answerWith(workOver_add, { answer: { data: { id: '5' } } })
  await userEvent.click(button('保存'))
  // The third follows the reading after the save. That detail has no message in it, so without
  // asking again the reminder would vanish.
  await expect.poll(() => requestsOf(overTimeApply_message)).toHaveLength(3)
  await expect.element(page.getByText('单日加班超过3小时，请注意休息')).toBeVisible()
})
