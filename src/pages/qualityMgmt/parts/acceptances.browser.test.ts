/*
 * Plays quality acceptances through in the browser, signing in as one participant after another,
 * and checks both what the pages show and what was sent to the server. Handovers and hidden works
 * run through acceptance, the team's reply and the review; a refusal and a repeated save of a
 * slump test are covered too. Within a test the steps build on each other: a task can be opened by
 * the next person only after the one before has submitted.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { getSlumpList, saveOrUpdateQualityHidden, saveOrUpdateQualityProcess, saveOrUpdateSlump } from '@/api'
import { post } from '@/common/request'
import { samplePhoto, willChoose } from '../../../../tests/sampleFiles'
import { order, pass, showRectified, takePhoto } from '../../../../tests/inspections'
import { store } from '@/store'
import {
  agree,
  button,
  choosePerson,
  chooseProject,
  chooseToday,
  field,
  freshServer,
  openWaiting,
  pick,
  requestsOf,
  showPage,
  signIn,
  submit,
  takeStep,
} from '../../../../tests/screen'

// The tests compare whole lists of requests and records, so none may inherit what another has sent
// or saved.
beforeEach(freshServer)

/**
 * Picking a team only marks it; the choice counts after the confirming click.
 */
const pickTeam = async (label: string, name: string) => {
  await pick(label, `姓名：${name}`)
  await userEvent.click(button('确认'))
}

test('a handover goes from team to team, and what was wrong is mended and filed', async () => {
  // Reads the latest save at the moment of the call, so it has to be called after the step it
  // checks.
  const sent = async () => (await requestsOf(saveOrUpdateQualityProcess)).at(-1)
  await signIn('窦质优')
  await chooseProject('云湖花园')
  showPage('/pages/qualityMgmt/workstage/index', { current: '1' })
  await userEvent.click(page.getByText('整改通知'))
  await userEvent.click(page.getByText('发起', { exact: true }))
  await userEvent.fill(field('分项工程'), '楼地面找平')
  await pick('施工部位', '3#楼')
  await pickTeam('交出班组', '郝铁筋')
  await choosePerson('施工员', '李建军')
  await chooseToday('计划交接日期')
  await submit()
  // Starting sends baseCode '0' and hands the task to the construction worker named in the form.
  const started = { baseCode: '0', source: 1, status: 1, transferTaskDto: { userName: '李建军' }, place: '3#楼', sourceTeamName: '郝铁筋' }
  expect(await sent()).toMatchObject(started)
  await expect.element(page.getByText('待验收').first()).toBeVisible()

  const title = '窦质优的工序交接验收'
  await openWaiting(title, '罗大锤')
  await takeStep('提交')
  // A step between start and handling must not name a next person.
  expect(await sent()).not.toHaveProperty('transferTaskDto')
  await openWaiting(title, 'engineer')
  await pickTeam('接受班组', '安木林')
  await chooseToday('实际验收日期')
  await takePhoto('验收照片')
  await takePhoto('问题照片')
  // The label 施工部位 was already used for the place of the whole record; the last field with it
  // belongs to the problem.
  await userEvent.fill(field('施工部位').last(), '三层东侧')
  await userEvent.fill(field('问题描述'), '找平层空鼓')
  await order(0, '罗大锤')
  await pick('是否处罚', '无处罚')
  await takeStep('提交')
  expect(await sent()).toMatchObject({ transferTaskDto: { formCode: 'e_quality_process' }, sourceTeamName: '郝铁筋', targetTeamName: '安木林' })
  // Both approvals have to be given before the team finds the problem among its rectifications.
  for (const approver of ['赵铁柱', 'manager']) {
    await openWaiting(title, approver)
    await takeStep('同意')
  }

  const task = '工序交接验收-班组回复'
  await signIn('罗大锤')
  showPage('/pages/qualityMgmt/rectification/index')
  await userEvent.click(page.getByText('找平层空鼓'))
  await takePhoto('整改照片')
  await takeStep('提交')
  // The same endpoint takes the reply as baseCode '2' and the review as '3', after '0' for the
  // start.
  expect(await sent()).toMatchObject({ baseCode: '2', rectificationOpinions: '同意' })
  await openWaiting(task, '窦质优')
  await pass()
  await takeStep('提交')
  expect(await sent()).toMatchObject({ baseCode: '3', reviewOpinions: '同意', problemList: [{ reviewOpinions: '0' }] })
  showPage('/pages/qualityMgmt/rectification/index')
  await userEvent.click(page.getByText('已整改'))
  await expect.element(page.getByText('找平层空鼓')).toBeVisible()
})

test('hidden works list the files of record, reply and review, each once', async () => {
  const task = '隐蔽验收-班组回复'
  // The order matters: the reply has to be sent before the same task can be opened for review.
  for (const [name, act] of [
    ['罗大锤', showRectified],
    ['窦质优', pass],
  ] as const) {
    await openWaiting(task, name)
    await act()
    await userEvent.click(button('提交'))
    // The file is lined up before the click that asks for one.
    willChoose(await samplePhoto(`${name}.jpg`))
    await userEvent.click(page.getByText('上传附件').last())
    await userEvent.click(page.getByText('从文件夹选择'))
    await expect.element(page.getByText(`${name}.jpg`)).toBeVisible()
    await userEvent.click(button('确定'))
    await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
    await expect.element(page.getByText('提交成功')).toBeVisible()
  }
  // Arrays must match in length, so this also proves that there were exactly two requests with one
  // file in each list, and that the review kept the reply's file.
  expect(await requestsOf(saveOrUpdateQualityHidden)).toMatchObject([
    { fileInfoList: [{}], replyFileInfoList: [{}] },
    { fileInfoList: [{}], replyFileInfoList: [{}], reviewFileInfoList: [{}] },
  ])
  showPage('/pages/qualityMgmt/hide/index', { current: '1' })
  await userEvent.click(page.getByText('1、拉结筋间距过大'))
  await expect.element(page.getByText('窦质优.jpg')).toBeVisible()
  // elements() counts at once without waiting, so the visibility check before it is what makes
  // sure the files are there.
  for (const name of ['现场照片.png', '罗大锤.jpg', '窦质优.jpg']) expect(page.getByText(name).elements()).toHaveLength(1)
  // The record's own flow, and behind it that of the rectification.
  await expect.element(page.getByText('整改复核')).toBeVisible()
})

test('work that was refused is listed as such, without the problem that nobody filled in', async () => {
  await openWaiting('窦质优的隐蔽验收', '李建军')
  await userEvent.click(button('拒绝'))
  await userEvent.fill(page.getByRole('dialog').getByRole('textbox'), '钢筋未绑扎')
  await userEvent.click(button('确定'))
  await agree()
  // An empty array matches only an empty one: a blank problem sent along would fail here.
  await expect.poll(() => requestsOf(saveOrUpdateQualityHidden)).toMatchObject([{ problemList: [] }])
  showPage('/pages/qualityMgmt/hide/index', { current: '1' })
  await expect.element(page.getByText('已拒绝')).toBeVisible()
})

test('a slump test that is saved twice is one record', async () => {
  await signIn('窦质优')
  await chooseProject('云湖花园')
  showPage('/pages/qualityMgmt/beton/index')
  // Both texts begin with 三层, so the filter at the end would find a second record if the second
  // save had made one.
  for (const place of ['三层', '三层梁板']) {
    await userEvent.fill(field('详细部位'), place)
    await userEvent.click(button('保存'))
    // The second save has to carry the slumpId, which is what turns it into an update.
    await expect.poll(() => requestsOf(saveOrUpdateSlump)).toMatchObject(place === '三层' ? [{}] : [{}, { slumpId: expect.any(String) }])
    // The next round may start only when the button can be used again.
    await expect.element(button('保存')).toBeEnabled()
  }
  const { data } = await post<{ castingDetail: string }[]>(getSlumpList, { noPage: true, engineeringId: store.engineerInfo.engineeringId })
  expect(data.filter(({ castingDetail }) => castingDetail.startsWith('三层'))).toMatchObject([{ castingDetail: '三层梁板' }])
})
