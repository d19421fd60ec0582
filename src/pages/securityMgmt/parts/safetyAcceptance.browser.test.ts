/*
 * Drives the pages for formwork acceptance and dormitory checks in a browser and judges them
 * mostly by the requests that reached the server. A test signs in, opens a page by its route, acts
 * as a user would, and then reads with `requestsOf` what was posted. Where a record has to be in a
 * particular state, `answerWith` lays down the server's answer first, since the page asks for it
 * as it opens. The longer tests change users half-way, because a step that one of them submits is
 * what the next one finds waiting.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { dormitorySaveOrUpdateAppData, getInspectInfo, getTemplateInfo, saveOrUpdateInspect, saveOrUpdateTemplate } from '@/api'
import { pass, showRectified } from '../../../../tests/inspections'
import { post } from '@/common/request'
import { pages } from '@/platform/pages'
import { ui } from '@/platform/ui'
import { store } from '@/store'
import {
  answerWith,
  button,
  chooseProject,
  field,
  freshServer,
  openWaiting,
  removeCard,
  requestsOf,
  sendBack,
  showPage,
  signIn,
  takeStep,
} from '../../../../tests/screen'

beforeEach(freshServer)

test('formwork that is sent back is corrected by the safety officer, as a draft is', async () => {
  // Asks for the requests when it is called: the submission it is about comes at the end of the
  // test.
  const sent = async () => (await requestsOf(saveOrUpdateTemplate)).at(-1)
  await openWaiting('李建军的高大模板', '郑守成')
  await sendBack('部位有误', '模板验收')

  await signIn('水清源')
  await chooseProject('云湖花园')
  showPage('/pages/securityMgmt/bigTemplate/index', { current: '1' })
  await userEvent.click(page.getByRole('article').filter({ hasText: '待验收' }).filter({ hasText: '盘扣式' }))
  await expect.element(field('详细部位')).toBeVisible()
  await userEvent.fill(field('详细部位'), '地下二层车道')
  await takeStep('提交')
  // The code without `rectification_task` shows that the acceptance goes on in its first flow,
  // although something was ordered in it.
  expect(await sent()).toMatchObject({
    ...{ backFlag: '1', detailPart: '地下二层车道', existRectificationOrPunishment: '1', source: 1 },
    transferTaskDto: { formCode: 'e_tall_template' },
  })
})

test('what was put right a second time is not sent back by the verdict on the first', async () => {
  await signIn('水清源')
  // Both problems had to be put right. The first failed its earlier review ("1"), the second
  // passed it ("0").
  const problems = ['1', '0'].map((reviewOpinions) => ({ whetherRectification: '1', reviewOpinions }))
  // The acceptance itself is over while its rectification waits for review, and the reviewer is
  // the user who has just signed in.
  const reviewed = { templateId: '1', flowStatus: 'over', teamFlowStatus: 'review', safetyPersonId: store.user.userId, templateContentList: problems }
  await answerWith(getTemplateInfo, { answer: { data: reviewed } })
  showPage('/pages/securityMgmt/bigTemplate/add', { id: '1', type: 'handle', isRecord: 'false' })
  await expect.element(page.getByRole('radio', { name: '合格', exact: true }).last()).toBeChecked()
  // The one checked radio belongs to the second problem. If the old "1" of the first were kept,
  // two would be checked, and the new review would begin with a refusal.
  expect(page.getByRole('radio', { checked: true }).elements()).toHaveLength(1)
})

test('a dormitory check that is saved twice is one record, and keeps its problems', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/securityMgmt/dormitory/index')
  await userEvent.fill(field('宿舍栋号'), '5栋')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await expect.element(field('宿舍栋号')).toHaveValue('5栋')
  await userEvent.fill(field('房间号'), '501')
  await userEvent.click(button('保存'))
  const stored = expect.any(String)
  // The message of the first save may still be in view, so the number of requests tells when the
  // second has arrived.
  await expect.poll(() => requestsOf(saveOrUpdateInspect)).toHaveLength(2)
  const [, second] = await requestsOf(saveOrUpdateInspect)
  expect(second).toMatchObject({ inspectId: stored, status: 0, dormitoryContentList: [{ contentId: stored, floorNum: '5栋', roomNum: '501' }] })
  // A plain save hands nothing on: `transferTaskDto` stays undefined unless the form is submitted.
  expect(second).not.toHaveProperty('transferTaskDto')
})

test('a running check that its creator corrects is no draft again, and is left alone once it has been sent on', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/securityMgmt/dormitory/index', { current: '1' })
  // A locator looks for its element at each use, so this one also finds the card after the list
  // has been opened anew.
  const check = page.getByRole('article').filter({ hasText: '2栋-105' })
  await userEvent.click(check)
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  showPage('/pages/securityMgmt/dormitory/index', { current: '1' })
  await expect.element(check).toHaveTextContent('待验收')
  expect(check.getByRole('button', { name: '删除' }).elements()).toHaveLength(0)

  await userEvent.click(check)
  await expect.element(button('保存')).toBeVisible()
  // Before it saves, the page reads the check again. Null stands for one that is gone, "audit" for
  // one that has moved on, and both are refused with the same words.
  for (const data of [null, { flowStatus: 'audit' }]) {
    // Clears the message of the round before, which would otherwise satisfy this round's
    // expectation at once.
    ui.toast = undefined
    await answerWith(getInspectInfo, { answer: { data } })
    await userEvent.click(button('保存'))
    await expect.element(page.getByText('检查已不在验收环节，请到列表查看')).toBeVisible()
  }
  // The one request is the save from the beginning; the two refused ones sent nothing.
  expect(await requestsOf(saveOrUpdateInspect)).toHaveLength(1)
})

test('the room that a creator adds while the safety officer reads his check goes on with it', async () => {
  await openWaiting('李建军的宿舍检查', '水清源')
  await expect.element(field('房间号')).toHaveValue('105')
  const { id } = pages.at(-1)!.query
  const read = async () => (await post<{ dormitoryContentList: object[] }>(getInspectInfo, { parentId: id })).data
  const check = await read()
  const added = { floorNum: '2栋', roomNum: '106', whetherPunishment: '02', punishmentAmount: 200 }
  // Saves as the creator would: without `processParam` the step isn't handled, so the check stays
  // with the officer, whose form was read before this room existed.
  await post(saveOrUpdateInspect, { ...check, dormitoryContentList: [...check.dormitoryContentList, added], processParam: undefined, status: 0 })
  await takeStep('提交')
  // An array has to match in length too, so the officer's submission has neither dropped the added
  // room nor stored one twice.
  expect(await read()).toMatchObject({ punishmentAmount: 200, dormitoryContentList: [{ roomNum: '105' }, { roomNum: '106' }] })
})

test('the server is told which stored problem was taken out', async () => {
  await signIn('engineer')
  const problems = ['1', '2'].map((problemId) => ({ problemId }))
  // The list of deleted problems comes as null, so the page has to begin it itself when the card
  // is removed.
  const draft = { inspectId: '1', engineeringId: '1', createById: store.user.userId, deleteProblemIdList: null, dormitoryContentList: problems }
  await answerWith(getInspectInfo, { answer: { data: draft } })
  showPage('/pages/securityMgmt/dormitory/add', { source: '1', id: '1', type: 'handle' })
  await removeCard()
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(saveOrUpdateInspect)).toMatchObject([{ deleteProblemIdList: ['1'], dormitoryContentList: [{ problemId: '2' }] }])
})

test('a draft that is moved to another project has its full name too', async () => {
  await signIn('engineer')
  const draft = { inspectId: '1', engineeringId: '1', engineeringFullName: '滨江大道改造工程', createById: store.user.userId, dormitoryContentList: [{}] }
  await answerWith(getInspectInfo, { answer: { data: draft } })
  showPage('/pages/securityMgmt/dormitory/add', { source: '1', id: '1', type: 'handle' })
  await expect.element(field('宿舍栋号')).toBeVisible()
  await chooseProject('锦绣新城')
  await userEvent.click(button('移动草稿'))
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(saveOrUpdateInspect)).toMatchObject([{ engineeringFullName: expect.stringContaining('锦绣新城') }])
})

test('what a PC has ordered in a dormitory is put right and reviewed on a page of its own', async () => {
  for (const [name, act] of [
    ['罗大锤', showRectified],
    ['水清源', pass],
  ] as const) {
    await openWaiting('疏散通道堵塞', name)
    await expect.element(page.getByText('疏散通道堵塞')).toBeVisible()
    await act()
    await takeStep('提交')
  }
  // Both steps are sent with these values; `baseCode` tells them apart, "2" for the correction and
  // "3" for the review.
  const sent = { status: '1', source: '0', processParam: { processHandlerParams: {} } }
  expect(await requestsOf(dormitorySaveOrUpdateAppData)).toMatchObject([
    { ...sent, baseCode: '2', rectificationOpinions: '同意', dormitoryContentList: [{ rectificationPhotoList: [{}] }] },
    { ...sent, baseCode: '3', reviewOpinions: '同意', dormitoryContentList: [{ reviewOpinions: '0' }] },
  ])
})
