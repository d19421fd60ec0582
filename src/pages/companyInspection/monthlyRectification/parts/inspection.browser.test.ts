/*
 * Plays the monthly inspection through in a browser and judges it mostly by the bodies of its save
 * requests. The tests cover typed content that outlives the sign-in, repeated saves, the whole
 * round from inspection to review, and colleagues who answer the same inspection meanwhile.
 * Several of them take the server's real detail answer, alter it and feed it back, to stage what
 * somebody else has stored.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import {
  inspectionRectification_addOrUpdateInspectionRectificationAndRecover as save,
  inspectionRectification_getInspectionRectificationAndRecover as detail,
} from '@/api'
import { addPhoto, pass } from '../../../../../tests/inspections'
import { post } from '@/common/request'
import { restartAt } from '@/platform/pages'
import { keep } from '@/store'
import {
  answerWith,
  button,
  choosePerson,
  chooseProject,
  field,
  freshServer,
  openWaiting,
  requestsOf,
  showPage,
  signIn,
  submit,
  takeStep,
  waitingFor,
} from '../../../../../tests/screen'

// Requests are counted and picked by position below, so none may be left over from an earlier
// test.
beforeEach(freshServer)

/**
 * Signs in from the start, so it serves for the first visit as well as for coming back after
 * `endSignIn`.
 */
async function openPlanned() {
  await signIn('何安平')
  await chooseProject('云湖花园')
  showPage('/pages/companyInspection/monthlyRectification/index')
  await userEvent.click(page.getByText(/^月度安全检查/))
}

/**
 * Drops the user and leaves at once without saving, so whatever is there afterwards was kept while
 * typing.
 */
function endSignIn() {
  keep('user', {})
  restartAt('/pages/login/login')
}

test('an inspection that the sign-in has ended is there again with its problems', async () => {
  await openPlanned()
  await userEvent.fill(field('问题描述'), '连墙件松动')
  await userEvent.click(page.getByText('添加问题'))
  endSignIn()
  await openPlanned()
  await expect.element(field('问题描述').first()).toHaveValue('连墙件松动')
})

test('a problem that is saved more than once is stored once', async () => {
  const sent = async () => (await requestsOf<{ recoverList: object[] }>(save)).map(({ recoverList }) => recoverList)
  let saves = 0
  // Expects exactly one request more than before, then waits until the button can be used again,
  // so that the next edit doesn't fall into a running save.
  const saved = async () => {
    await userEvent.click(button('保存'))
    await expect.poll(sent).toHaveLength(++saves)
    await expect.element(button('保存')).toBeEnabled()
  }
  const id = expect.any(String) as string
  await openPlanned()
  await userEvent.fill(field('问题描述'), '连墙件松动')
  await saved()
  await userEvent.fill(field('施工部位'), '三层')
  await saved()
  // The first save has no id to send. The second must carry the one given by the server, or the
  // problem would be stored anew.
  expect(await sent()).toEqual([
    [expect.not.objectContaining({ id })],
    [expect.objectContaining({ id, problemDescription: '连墙件松动', constructionSite: '三层' })],
  ])

  await userEvent.click(page.getByText('添加问题'))
  // The save itself gets through, but the reading that should bring the new problem's id fails.
  await answerWith(detail, { answer: 500 })
  await userEvent.click(button('保存'))
  await userEvent.click(button('点按重试'))
  // Counts the save that was clicked without `saved`, which would have waited for the wrong number
  // otherwise.
  saves++
  await saved()
  // The third save could not know the second problem's id. The fourth has it, thanks to the retry.
  expect((await sent()).slice(2)).toMatchObject([
    [{ id }, {}],
    [{ id }, { id }],
  ])

  // Nothing has been typed since.
  endSignIn()
  await openPlanned()
  await expect.element(field('问题描述').first()).toHaveValue('连墙件松动')
  // `elements()` looks once and doesn't wait, so the page must already be filled, which the line
  // before makes sure of.
  expect(page.getByText('上次未保存的内容', { exact: false }).elements()).toHaveLength(0)
})

test('a planned inspection is held against the standards, answered and reviewed', async () => {
  await openPlanned()
  for (const label of ['实际检查日期', '整改期限']) {
    await userEvent.click(field(label))
    await userEvent.click(button('确定'))
  }
  await userEvent.click(field('检查标准'))
  await userEvent.click(page.getByText(/连墙件应从第一步/))
  await userEvent.click(button('确认'))
  await addPhoto('问题照片')
  await userEvent.fill(field('问题描述'), '连墙件松动')
  // As when it was opened from the to-do centre: its own people are wanted all the same.
  await chooseProject('锦绣新城')
  await choosePerson('责任人', '李建军')
  await submit()
  const [body] = await requestsOf<{ responsiblePersonId: string; recoverList: { responsiblePersonId: string }[] }>(save)
  // The person chosen for the problem must also reach the inspection itself.
  expect(body!.responsiblePersonId).toBe(body!.recoverList[0]!.responsiblePersonId)

  await openWaiting('月度安全检查整改', 'engineer')
  await addPhoto('整改照片')
  await takeStep('提交')
  await openWaiting('月度安全检查整改', '何安平')
  // A first refusal sends the problem back, so the round of answer and review runs twice before it
  // passes.
  await userEvent.click(page.getByRole('radio', { name: '不合格' }))
  await takeStep('同意')
  await openWaiting('月度安全检查整改', 'engineer')
  await takeStep('提交')
  await openWaiting('月度安全检查整改', '何安平')
  await pass()
  await takeStep('同意')
  expect((await requestsOf(save)).at(-1)).toMatchObject({ recoverList: [{ reviewOpinion: '合格' }] })
})

test.each([
  ['goes along', true],
  ['is left out where the server doesn’t tell', false],
])('what a colleague has shown meanwhile %s', async (_name, tells) => {
  const photo = (fileId: string) => ({ fileId, fileUrl: `/${fileId}.png`, fileOriginalName: `${fileId}.png` })
  await signIn('engineer')
  const [row] = await waitingFor('月度安全检查整改')
  const { data } = await post<{ recoverList: object[] }>(detail, { inspectionRectificationChargeId: row!.businessId })
  // Keeps the real answer and swaps only the photos of the first problem.
  const withPhotos = (...ids: string[]) => ({ data: { ...data, recoverList: [{ ...data.recoverList[0], rectificationPhotoFileInfoList: ids.map(photo) }] } })

  await answerWith(detail, { answer: withPhotos('blurred', 'refused') })
  await openWaiting('月度安全检查整改')
  await userEvent.click(button('删除照片1'))
  await addPhoto('整改照片')
  // One photo was deleted, so a second one shows that the upload has arrived.
  await expect.element(button('删除照片2')).toBeVisible()
  // He has replaced the other one meanwhile.
  await answerWith(detail, { answer: tells ? withPhotos('blurred', 'other') : { code: 500, msg: '服务器忙' } })
  await takeStep('提交')
  const [sent] = await requestsOf<{ recoverList: { rectificationPhotoFileInfoList: { fileId: string }[] }[] }>(save)
  const ids = sent!.recoverList[0]!.rectificationPhotoFileInfoList.map(({ fileId }) => fileId)
  // Two photos either way: the new one with `other` if the server tells, or with `refused` if it
  // doesn't. The deleted `blurred` must not come back from the server's answer.
  expect([ids.length, ids.includes('other'), ids.includes('refused'), ids.includes('blurred')]).toEqual([2, tells, !tells, false])
})

test.each([
  ['while he still holds the step', '7', 1],
  ['once he doesn’t', '', 0],
])('a colleague’s problem is left to him %s', async (_name, holder, sends) => {
  await signIn('engineer')
  const [row] = await waitingFor('月度安全检查整改')
  const { data } = await post<{ currentUserId: string; recoverList: object[] }>(detail, { inspectionRectificationChargeId: row!.businessId })
  // Adds a second problem that belongs to person 7. `currentUserId` lists who still holds the
  // step, so an empty `holder` leaves only the user.
  const withHis = (...rectificationPhotoFileInfoList: object[]) => {
    const recoverList = [data.recoverList[0], { ...data.recoverList[0], responsiblePersonId: '7', rectificationPhotoFileInfoList }]
    return answerWith(detail, { answer: { data: { ...data, currentUserId: `${data.currentUserId},${holder}`, recoverList } } })
  }
  await withHis()
  await openWaiting('月度安全检查整改')
  await addPhoto('整改照片', 0)
  await expect.element(button('删除照片1')).toBeVisible()
  if (sends) {
    // He answers while the sign-in has run out here.
    endSignIn()
    // His photo is stored before the form opens again, so the restored content must not overwrite
    // it with the empty list from before.
    await withHis({ fileId: 'his', fileUrl: '/his.png', fileOriginalName: 'his.png' })
    await openWaiting('月度安全检查整改', 'engineer')
    await expect.element(page.getByText('已恢复上次未保存的内容')).toBeVisible()
  }
  // Where his problem is no longer awaited from him, its missing photo stops the form, so there is
  // no step to complete and a plain click has to do.
  await (sends ? takeStep('提交') : userEvent.click(button('提交')))
  if (!sends) await expect.element(page.getByText('不能为空')).toBeVisible()
  const answered = { recoverList: [{ rectificationPhotoFileInfoList: [{}] }, { rectificationPhotoFileInfoList: [{ fileId: 'his' }] }] }
  expect(await requestsOf(save)).toMatchObject(sends ? [answered] : [])
})
