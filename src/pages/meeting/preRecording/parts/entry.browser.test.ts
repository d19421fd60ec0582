/*
 * Drives the page for a meeting's preparation in a real browser, from a signed-in manager to the
 * requests that leave it. Each test opens an entry found through the server's list, works on its
 * issues or its kind of meeting, and then looks at the screen or at what was sent. Server state is
 * renewed before the sign-in of each test, so changes made by one do not reach the next.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { getProjectDept, preMeetingMinutes_addOrEdit, preMeetingMinutes_getAppList, queryDictTree } from '@/api'
import { post } from '@/common/request'
import { pages, pressBack } from '@/platform/pages'
import { answerWith, button, buttons, field, freshServer, pick, requestsOf, showPage, signIn } from '../../../../../tests/screen'
import type { Entry } from './entry'

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
})

/**
 * The id is looked up by the kind of meeting; without such an entry the destructuring throws.
 * `endStatus` is passed on as the caller gives it, so it can differ from what the server holds.
 */
async function openEntry(meetingType: string, endStatus: string) {
  const { data } = await post<Entry[]>(preMeetingMinutes_getAppList, {})
  const { preMeetingMinutesId: id } = data.find((entry) => entry.meetingType === meetingType)!
  showPage('/pages/meeting/preRecording/add', { id, endStatus })
}

test('an issue is copied before itself, changed and sent; one that was only looked at stays', async () => {
  await openEntry('项目会议', '0')
  await userEvent.click(button('复制'))
  // The second edit button belongs to the copy: at the end, the changed issue stands in the middle
  // of three and has no id.
  await userEvent.click(buttons('编辑').nth(1))
  const resolution = page.getByLabelText('决议事项').last()
  await userEvent.fill(resolution, '')
  // An empty resolution is refused and the form stays open, so the same field can be filled again.
  await userEvent.click(buttons('提交').first())
  await expect.element(page.getByText('不能为空')).toBeVisible()
  await userEvent.fill(resolution, '样板间整改')
  await userEvent.click(buttons('提交').first())
  // Going back with unsaved text asks first: staying keeps the text, giving up drops it. That is
  // why the first issue is still sent with its old resolution.
  await userEvent.click(buttons('编辑').first())
  await userEvent.fill(page.getByLabelText('决议事项').last(), '不要了')
  pressBack()
  await userEvent.click(button('继续填写'))
  await expect.element(page.getByLabelText('决议事项').last()).toHaveValue('不要了')
  await userEvent.click(button('关闭'))
  await userEvent.click(button('放弃'))

  await userEvent.click(button('提交'))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确认' }))
  // The page closes after sending, so a single page left on the stack tells that the request can
  // be read.
  await vi.waitFor(() => expect(pages).toHaveLength(1))
  const [sent] = await requestsOf<Entry>(preMeetingMinutes_addOrEdit)
  const issues = sent!.preMeetingMinutesContentList
  expect(issues.map(({ decisionItems }) => decisionItems)).toEqual([expect.stringMatching('外架'), '样板间整改', '二次结构样板间验收'])
  // Only the copy lacks an id; with the id of its source, the two could not be told apart.
  expect(issues.map(({ preMeetingMinutesContentId }) => Boolean(preMeetingMinutesContentId))).toEqual([true, false, true])
  expect(sent).not.toHaveProperty('createBy')
})

test('an entry that was archived since the list was drawn is only read', async () => {
  await openEntry('集团会议', '0')
  await expect.element(page.getByText('内容及决议1')).toBeVisible()
  // `elements()` looks once and does not wait. The issue has to be visible first, or an empty page
  // would pass as well.
  expect(buttons('提交').elements()).toHaveLength(0)
})

test('another kind of meeting begins with no issues; the same one keeps them, whoever holds it', async () => {
  await openEntry('项目会议', '0')
  // Picking the kind it already has, and then another project department, must leave both issues
  // in place. Only the change to a department meeting empties the list.
  await pick('会议类型', '项目会议')
  await pick('所属项目部', '锦绣新城项目部')
  await expect.element(page.getByText('内容及决议2')).toBeVisible()
  await pick('会议类型', '部门会议')
  await expect.element(page.getByText('内容及决议1')).not.toBeInTheDocument()
  await userEvent.click(button(/添加明细$/))
  await userEvent.fill(page.getByLabelText('决议事项').last(), '统一考勤口径')
  await userEvent.click(buttons('提交').first())
  // The new issue must survive a change of department, as the kind of meeting remains the same.
  await userEvent.click(field('所属部门'))
  await userEvent.fill(page.getByPlaceholder('输入名称'), '证照部')
  await userEvent.click(page.getByRole('dialog').getByText('证照部'))
  await userEvent.click(button('确定'))
  await expect.element(field('所属部门')).toHaveTextContent('证照部')
  await expect.element(page.getByText('统一考勤口径')).toBeVisible()
})

test('the issues are there without what the meeting can be, which comes with a tap', async () => {
  // Both failures are arranged before the page opens, so that they meet its first requests. The
  // picks at the end work only if the choices are fetched again.
  await answerWith(queryDictTree, { answer: 500 })
  await answerWith(getProjectDept, { answer: 500 })
  await openEntry('项目会议', '0')
  await expect.element(page.getByText('内容及决议2')).toBeVisible()
  await pick('所属项目部', '云湖花园一期项目部')
  await pick('会议类型', '公司会议')
})
