/*
 * Runs meeting resolutions and team events through the real pages in a browser, starting from a
 * fresh server for each test. The first test lets two people report on the same resolution, with a
 * draft restored between the two; the others look at the request that a submitted or returned team
 * event sends.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { meetingMinutesContent_getInfo, meetingMinutesContent_handTask, teamConstruction_saveOrUpdateData } from '@/api'
import { get, pathWithId, post } from '@/common/request'
import { addPhoto } from '../../../../../tests/inspections'
import { pages, restartAt } from '@/platform/pages'
import { keep } from '@/store'
import { chooseToday, freshServer, openWaiting, requestsOf, sendBack, signIn, takeStep } from '../../../../../tests/screen'

beforeEach(freshServer)

/** On a phone of his own, while the form is open here. */
async function reportElsewhere(nickName: string, completeDesc: string) {
  // This changes who is signed in for the whole test, so the caller has to sign in again before it
  // goes on with the form.
  await signIn(nickName)
  const { data } = await get<{ meetingMinutesContentUserList: { dutyUserName: string }[] }>(pathWithId(meetingMinutesContent_getInfo, pages.at(-1)!.query.id))
  // Only his own entry is changed; the others go back as they were read.
  const meetingMinutesContentUserList = data.meetingMinutesContentUserList.map((report) =>
    report.dutyUserName === nickName ? { ...report, completeDesc } : report,
  )
  await post(meetingMinutesContent_handTask, { ...data, meetingMinutesContentUserList, processParam: { processHandlerParams: { action: 'agree' } } })
}

test('a late report leaves that of a colleague as it is', async () => {
  await openWaiting('会议决议', '周明远')
  await chooseToday('完成日期')
  await userEvent.fill(page.getByRole('textbox', { name: '完成说明' }), '电箱已更换')
  // The order matters: the form was opened before this report, so the draft restored below dates
  // from when the colleague's entry was still empty.
  await reportElsewhere('李建军', '电缆已架空')
  // The sign-in has run out meanwhile.
  keep('user', {})
  restartAt('/pages/login/login')
  await openWaiting('会议决议', '周明远')
  await expect.element(page.getByText('已恢复上次未保存的内容')).toBeVisible()
  await takeStep('提交')
  await openWaiting('会议决议')
  // Both texts have to be there: a submission that sent the old draft whole would wipe out the
  // colleague's.
  await expect.element(page.getByText('电箱已更换')).toBeVisible()
  await expect.element(page.getByText('电缆已架空')).toBeVisible()
})

test('how a team event went is told with photos', async () => {
  await openWaiting('健步走', '周明远')
  await userEvent.fill(page.getByRole('textbox', { name: '活动总结' }), '全员走完 8 公里')
  await addPhoto('上传图片')
  // The delete button shows that the photo has arrived in the form, so the step isn't taken too
  // early.
  await expect.element(page.getByLabelText('删除照片1')).toBeVisible()
  await takeStep('提交')
  // The array has to match in length too: exactly one request, with exactly one photo.
  expect(await requestsOf(teamConstruction_saveOrUpdateData)).toMatchObject([{ participateNum: 1, summary: '全员走完 8 公里', photoList: [{}] }])
})

test('nothing is told of a team event that is sent back: nobody has taken part', async () => {
  await openWaiting('健步走', '周明远')
  await userEvent.fill(page.getByRole('textbox', { name: '活动总结' }), '因雨取消')
  await sendBack('请改期')
  const [returned] = await requestsOf(teamConstruction_saveOrUpdateData)
  // Falsy allows for a field that is left out as well as for zero or an empty text.
  expect(returned!.participateNum).toBeFalsy()
  expect(returned!.summary).toBeFalsy()
})
