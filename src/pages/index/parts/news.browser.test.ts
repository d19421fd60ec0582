/*
 * Follows messages and notices from the home page and the notice list to what they open, and back.
 * Each test signs in afresh, and checks the marks on the page as well as the requests sent, since
 * some of these come from merely showing a tab.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { getIndex, getNoticeList, message_list, message_read } from '@/api'
import { goBack, pages } from '@/platform/pages'
import { store } from '@/store'
import { answerWith, freshServer, requestsOf, showPage, signIn } from '../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
})

const text = (name: string) => page.getByText(name, { exact: true })
/**
 * Writes each entry as its text, with a dot after it if it is marked, so that one comparison
 * covers names, order and marks.
 */
const entries = () =>
  [...document.querySelectorAll('.news nav button')].map((entry) => `${entry.textContent}${entry.querySelector('.van-badge--dot') ? ' •' : ''}`)

test('the queues that a user has are marked while something waits there; messages lead to what they are about', async () => {
  const { userId, appMenuList } = store.user
  const general = appMenuList!.find(({ perms }) => perms === 'app:general')!
  // Taken from the menu before the page is shown: the three waiting tasks must then bring up no
  // entry. Of the other two, 25 unread notices give a mark and no meetings give none.
  general.children = general.children!.filter(({ perms }) => perms !== 'app:waitDone')
  await answerWith(getIndex, { answer: { data: { waitDnoTotal: 3, unReadNoticeTotal: 25, unEndConferenceRoomReserveTotal: 0 } } })
  showPage('/pages/index/index')
  await text('消息').click()
  await vi.waitFor(() => expect(entries()).toEqual(['通知 •', '我的会议']))
  expect(await requestsOf(message_list)).toEqual([{ noPage: false, page: 1, limit: 10, userId }])
  expect(await requestsOf(message_read)).toHaveLength(1)

  await page.getByText('月度生产例会').click()
  expect(pages.at(-1)).toMatchObject({ route: 'pages/meeting/addMeeting/addMeetRoom', query: { type: 'detail', id: '1' } })
  goBack()
  await text('通知公告').first().click()
  expect(pages.at(-1)).toMatchObject({ route: 'pages/notice/detail', query: { type: 'detail' } })
})

test('a notice that has been opened is no longer marked as unread', async () => {
  showPage('/pages/notice/index')
  const unread = () => document.querySelectorAll('.notice-row .van-badge--dot').length
  await vi.waitFor(() => expect(unread()).toBe(5))
  await text('集团总部搬迁公告').click()
  expect(pages.at(-1)!.route).toBe('pages/notice/detail')
  goBack()
  // Coming back is enough to lose one mark of the five, without loading the list again.
  await vi.waitFor(() => expect(unread()).toBe(4))

  const search = page.getByPlaceholder('按标题搜索')
  // The spaces around the word are left out of the request.
  await userEvent.type(search, ' 安全 {Enter}')
  // Only typed, it counts once its user turns to another tab.
  await search.fill('放假')
  await page.getByRole('tab', { name: '未读' }).click()
  const filters = { limit: 12, fileStatus: '1', page: 1 }
  const found = { ...filters, vagueSearch: '安全' }
  await vi.waitFor(async () => expect(await requestsOf(getNoticeList)).toEqual([filters, found, { ...filters, vagueSearch: '放假', isRead: '0' }]))
})
