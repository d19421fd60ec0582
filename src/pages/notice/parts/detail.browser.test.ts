/*
 * Shows the detail page of a notice in different states and checks its heading, its flow and its
 * download button. The tests take a notice from the server and override just the fields that
 * matter to them, so the page gets an otherwise complete record. The signed-in engineer becomes
 * author or approver through these fields.
 */
import { page } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { getNoticeDetail, getNoticeList } from '@/api'
import { post } from '@/common/request'
import { keep, store } from '@/store'
import { answerWith, freshServer, heading, showPage, signIn } from '../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('engineer')
})

/** Opens a notice that the server answers with these fields. */
async function open(fields: object, query: object, below?: '/components/toDo/toDo') {
  // The genuine detail has to be fetched before the answer is replaced, since it is the base on
  // which `fields` are laid.
  const { data: notices } = await post<{ noticeId: string }[]>(getNoticeList, { noPage: true })
  const { data: notice } = await post<object>(getNoticeDetail, notices[0])
  await answerWith(getNoticeDetail, { answer: { data: { ...notice, ...fields } } })
  showPage('/pages/notice/detail', { id: notices[0]!.noticeId, ...query }, below)
}

test.each([
  ['start', '待处理', '发布公告-修改'],
  ['start', '已处理', '通知公告'],
  ['audit', '待处理', '发布公告-审核'],
  ['audit', '已处理', '通知公告'],
])('at "%s" a notice that is %s is headed %s', async (flowStatus, handleType, title) => {
  // The user is known only after the sign-in, so the id is read here and cannot be part of the
  // table.
  const { userId } = store.user
  await open({ flowStatus, createById: userId, taskHandledById: userId }, { type: 'handle', handleType }, '/components/toDo/toDo')
  await expect.element(heading(title)).toBeVisible()
  await expect.element(page.getByText('流程信息')).toBeVisible()
})

test('who reads a notice may be its approver, but is not asked for an approval', async () => {
  await open({ flowStatus: 'audit', taskHandledById: store.user.userId }, { type: 'detail' })
  // Waiting for this name shows that the notice is drawn; the two counts of zero after it do not
  // wait.
  await expect.element(page.getByText('曹行简')).toBeVisible()
  expect(page.getByText('流程信息').elements()).toHaveLength(0)
  expect(page.getByRole('button', { name: /同意|处理记录/ }).elements()).toHaveLength(0)
})

test('internal documents are kept only by those who may', async () => {
  const download = page.getByRole('button', { name: '下载' })
  // The permission is taken away before the page opens and given back while it is open, so the
  // button must follow the store without a reload.
  keep('btnPermissions', [])
  await open({ noticeType: '05' }, { type: 'detail' })
  await expect.element(page.getByText(/\.pdf$/)).toBeVisible()
  expect(download.elements()).toHaveLength(0)
  keep('btnPermissions', ['app:notice:download'])
  await expect.element(download).toBeVisible()
})
