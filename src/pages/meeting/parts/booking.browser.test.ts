/*
 * Books, changes and deletes meeting rooms, from the list of rooms as well as from the form. Times
 * are picked in half-hour slots, where the last slot tapped is still part of the meeting. Several
 * tests hold or fail a request to check what the user can do meanwhile: a failed list may not look
 * like free rooms, and a deletion under way keeps the user on the page while a mere lookup does
 * not.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { addOrEditReserve, getReserveList, removeReserve } from '@/api'
import { dayjs } from '@/common/time'
import { goBack, openPage, pages, pressBack } from '@/platform/pages'
import { answerWith, button, freshServer, release, requestsOf, showPage, signIn } from '../../../../tests/screen'

beforeEach(freshServer)

const room = '总部五楼视频会议室'
/**
 * Bookings are made for the next day, so that no slot has passed, whatever the hour of the test
 * run.
 */
const tomorrow = dayjs().add(1, 'day').format('YYYY-MM-DD')
/** What a row's label leads to; the label of a required one has a star. */
const field = (label: string) => page.getByRole('button', { name: label })
/**
 * A slot's name may go on after the time, so only its beginning is compared.
 */
const slot = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) })

/**
 * Goes to the next day first; pickRoom stays on the day that is already shown.
 */
async function pick(...times: string[]) {
  await userEvent.click(button('后一天'))
  await pickRoom(...times)
}
async function pickRoom(...times: string[]) {
  await userEvent.click(page.getByText(room).last())
  for (const time of times) await userEvent.click(slot(time))
}

/**
 * Expects the form to be open with room and time chosen. Submitting asks for a confirmation, which
 * is given here too.
 */
async function fillInAndSend(theme: string) {
  await userEvent.click(page.getByRole('radio', { name: '例会' }))
  await userEvent.fill(page.getByLabelText('会议主持人'), '周明远')
  await userEvent.fill(page.getByLabelText('会议主题'), theme)
  await userEvent.click(field('参与人'))
  await userEvent.fill(page.getByPlaceholder('输入姓名或岗位关键字'), '何安平')
  await userEvent.click(page.getByText('何安平').last())
  await userEvent.click(button(/^确认/))
  await userEvent.click(button('提交'))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
}

test('a room booked by one user is refused to the next', async () => {
  await signIn('manager')
  showPage('/pages/meeting/addMeeting/index')
  // The slot at 10:00 lasts until 10:30, hence the time shown.
  await pick('09:00', '10:00')
  await expect.element(page.getByText('09:00~10:30')).toBeVisible()
  await userEvent.click(button('立即预定'))
  await fillInAndSend('塔吊基础验收')
  await vi.waitFor(() => expect(pages.at(-1)!.route).toBe('pages/meeting/myMeetings/index'))
  await expect.element(page.getByText('塔吊基础验收')).toBeVisible()
  // The start is sent one second after the full minute, the end exactly on it.
  expect(await requestsOf(addOrEditReserve)).toEqual([
    expect.objectContaining({ conferenceRoomName: room, startTime: `${tomorrow} 09:00:01`, endTime: `${tomorrow} 10:30:00`, conferee: '何安平' }),
  ])

  await signIn('engineer')
  openPage('/pages/meeting/addMeeting/index')
  // No times are given: the room is only opened, to look at its slots.
  await pick()
  await expect.element(slot('09:30')).toBeDisabled()
  // Whoever chose before the booking was made is told by the server, and keeps what they have filled in.
  goBack()
  // The form is opened directly with 10:00 to 11:00, which overlaps the booking by half an hour,
  // as if it had been chosen before.
  openPage('/pages/meeting/addMeeting/addMeetRoom', {
    type: 'add',
    id: String((await requestsOf(addOrEditReserve))[0]!.conferenceRoomId),
    name: room,
    startTime: `${tomorrow} 10:00`,
    endTime: `${tomorrow} 11:00`,
  })
  await fillInAndSend('钢筋样板交底')
  await expect.element(page.getByText('已被周明远预订')).toBeVisible()
  await expect.element(page.getByLabelText('会议主题')).toHaveValue('钢筋样板交底')
  // Confirming without a chosen slot is refused with a message.
  await userEvent.click(field('开始时间'))
  await userEvent.click(button('立即预定'))
  await expect.element(page.getByText('请选择会议时间')).toBeVisible()
})

test('rooms whose bookings are unknown are not offered as free', async () => {
  await signIn('engineer')
  // The failure holds for one request; the retry gets the usual answer and the rooms appear.
  await answerWith(getReserveList, { answer: 500 })
  showPage('/pages/meeting/addMeeting/index')
  await userEvent.click(button('点按重试'))
  await expect.element(page.getByText(room)).toBeVisible()
})

test('who is invited to a meeting only reads it', async () => {
  await signIn('engineer')
  showPage('/pages/meeting/addMeeting/addMeetRoom', { type: 'edit', id: '1', delBtn: true })
  // Waiting for the meeting makes sure that the form is drawn before its buttons are found
  // missing.
  await expect.element(page.getByText('月度生产例会')).toBeVisible()
  expect(page.getByRole('button', { name: /提交|删除/ }).elements()).toHaveLength(0)
})

test('another room comes back with its time and leaves the rest as it was', async () => {
  await signIn('manager')
  showPage('/pages/meeting/addMeeting/addMeetRoom', { type: 'edit', id: '1', delBtn: true })
  // The host is changed before the room, so that a form loaded afresh on return would be noticed.
  await userEvent.fill(page.getByLabelText('会议主持人'), '林国栋')
  await userEvent.click(field('会议室'))
  // The day isn't changed: the rooms open on the meeting's own day, which is tomorrow.
  await pickRoom('20:00')
  await userEvent.click(button('立即预定'))
  await expect.element(field('会议室')).toHaveTextContent(room)
  await expect.element(field('开始时间')).toHaveTextContent(`${tomorrow} 20:00`)
  await expect.element(page.getByLabelText('会议主持人')).toHaveValue('林国栋')
})

test('a meeting can be made longer, in the form and in the list of rooms', async () => {
  await signIn('manager')
  showPage('/pages/meeting/addMeeting/addMeetRoom', { type: 'edit', id: '1', delBtn: true })
  await userEvent.click(field('结束时间'))
  // One tap on a later slot keeps the start at 14:00 and moves the end to 16:30.
  await userEvent.click(slot('16:00'))
  await userEvent.click(button('立即预定'))
  await expect.element(field('结束时间')).toHaveTextContent('16:30')
  await expect.element(field('开始时间')).toHaveTextContent('14:00')
  await userEvent.click(field('会议室'))
  // By its role: the form below names the room too, and would be waited for while the rooms load.
  await userEvent.click(button(/总部三楼第一会议室/))
  // In the list of rooms both ends are tapped; the slot at 16:30 lasts until 17:00.
  for (const time of ['14:00', '16:30']) await userEvent.click(slot(time))
  await userEvent.click(button('立即预定'))
  await expect.element(field('结束时间')).toHaveTextContent('17:00')
  // It can also begin at another time.
  await userEvent.click(field('开始时间'))
  // Both slots lie outside the old time, so a new range from 19:00 to 20:00 replaces it.
  for (const time of ['19:00', '19:30']) await userEvent.click(slot(time))
  await userEvent.click(button('立即预定'))
  await expect.element(field('结束时间')).toHaveTextContent('20:00')
  await expect.element(field('开始时间')).toHaveTextContent('19:00')
})

test('a time that is still asked for keeps nobody from the next page, a deletion keeps him on this one', async () => {
  await signIn('manager')
  const open = () => showPage('/pages/meeting/addMeeting/addMeetRoom', { type: 'edit', id: '1', delBtn: true })
  const wait = page.getByRole('status').filter({ hasText: '加载中' })
  open()
  // The answer is held before the tap, so that the loading sign stays for as long as the test
  // needs it.
  await answerWith(getReserveList, { held: true })
  await userEvent.click(field('开始时间'))
  await expect.element(wait).toBeVisible()
  expect(pressBack()).toBe('left page')
  await expect.element(wait).not.toBeInTheDocument()
  // The late answer arrives when its page has been left.
  await release()

  open()
  await answerWith(removeReserve, { held: true })
  await userEvent.click(button('删除'))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  await expect.element(wait).toBeVisible()
  // As a notice does.
  openPage('/components/toDo/toDo')
  // The loading sign belongs to the form, so it is hidden while another page lies above it and
  // returns with the form.
  await expect.element(wait).not.toBeInTheDocument()
  goBack()
  await expect.element(wait).toBeVisible()
  // Going back is refused while the deletion is under way.
  expect(pressBack()).toBe('stays')
  openPage('/components/toDo/toDo')
  await release()
  await expect.element(page.getByText('删除成功')).toBeVisible()
  // The deletion ends under the other page, which must not be closed in its place. Once the user
  // goes back, the form closes itself and one page is left.
  expect(pages).toHaveLength(3)
  goBack()
  await expect.poll(() => pages).toHaveLength(1)
})
