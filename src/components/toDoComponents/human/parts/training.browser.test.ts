/*
 * Takes a training through its whole life, changing users as the work passes on: planning,
 * approval, notice, photos, assessment and archive, and at last signing in by a scanned code. The
 * steps depend on each other, since every one opens the item that the step before has left
 * waiting. The id of the course, read from the page on the way, ties the archive and the scanned
 * code to the same training. A second case checks that a new date reaches both the training and
 * the course inside it.
 */
import { page, userEvent } from 'vitest/browser'
import { expect, test } from 'vitest'
import { addTrainingArchive, saveOrUpdateTrainingPlanSign, trainMgt_add, trainMgt_detail } from '@/api'
import { photoOf } from '@/components/ScanCode/photoOf'
import { willChoose } from '../../../../../tests/sampleFiles'
import { addPhoto } from '../../../../../tests/inspections'
import { pages, restartAt } from '@/platform/pages'
import { keep, store } from '@/store'
import {
  answerWith,
  button,
  choose,
  choosePerson,
  chooseTime,
  chooseToday,
  field,
  openWaiting,
  passOn,
  requestsOf,
  showPage,
  signIn,
  takeStep,
} from '../../../../../tests/screen'

/**
 * Fills in a whole course. It expects an empty course form to be open already, and leaves the
 * submitting to the caller.
 */
async function plan(courseName: string) {
  for (const [label, text] of [
    ['课程名称', courseName],
    ['课程开展目标', '人人掌握'],
    ['计划培训用时', '2'],
    ['培训课时（单位：h）', '1.5'],
    ['培训对象', '班组长'],
    ['培训地点', '会议室'],
  ] as const)
    await userEvent.fill(field(label), text)
  await chooseToday('计划培训日期')
  await choose('培训形式', '线下')
  await choosePerson('讲师', '孔培英')
  await choosePerson('负责人', '何安平')
}

test('two departments plan, and a training goes from the notice to the archive', async () => {
  const add = () => userEvent.click(page.getByText('添加策划'))
  await openWaiting('培训策划', '冯技明')
  await add()
  // Only the name is typed and nothing is submitted. The same text is expected again after this
  // user's next sign-in, when another department has planned in between.
  await userEvent.fill(field('课程名称'), '图纸')
  // The sign-in runs out, and the other department plans meanwhile.
  keep('user', {})
  restartAt('/pages/login/login')
  await openWaiting('培训策划', '何安平')
  await add()
  await plan('脚手架验收')
  await takeStep('提交')
  await openWaiting('培训策划', '冯技明')
  await expect.element(field('课程名称')).toHaveValue('图纸')
  // Its courses are there to be read.
  await expect.element(page.getByText('脚手架验收')).toBeVisible()
  await passOn('赵铁柱', '请代为策划')
  await openWaiting('培训策划', '赵铁柱')
  await plan('图纸会审')
  await takeStep('提交')
  // Three signatures were sent: two submissions and the handing over between them. Each names one
  // department, as signatureOf lists only those that the signing user is in charge of.
  expect((await requestsOf(saveOrUpdateTrainingPlanSign)).map(({ categoryDeptIdList }) => (categoryDeptIdList as string[]).length)).toEqual([1, 1, 1])
  await openWaiting('培训策划', '施仁和')
  await expect.element(page.getByText('脚手架验收')).toBeVisible()
  await expect.element(page.getByText('图纸会审')).toBeVisible()
  await takeStep('同意')

  await openWaiting('脚手架验收', '何安平')
  await chooseToday('二维码签到时间段')
  // The index 1 is the end of the period. At 23:59 it stays open for the rest of the day on which
  // the test runs.
  await chooseTime('二维码签到时间段', '23:59', 1)
  await chooseToday('培训日期')
  await choosePerson('接受培训人员', '李建军')
  await takeStep('提交')
  await openWaiting('脚手架验收', '何安平')
  // Taken from the address of the page, as the server gave the id only when the plan was made.
  const { id } = pages.at(-1)!.query
  await addPhoto('上传图片')
  await expect.element(page.getByLabelText('删除照片1')).toBeVisible()
  await takeStep('提交')
  await openWaiting('脚手架验收', '何安平')
  await choose('考核形式', '口试')
  await userEvent.fill(field('培训总结'), '全部掌握')
  // The match is exact because 合格 is also part of 不合格, the opposite result.
  await userEvent.click(page.getByRole('row', { name: /李建军/ }).getByText('合格', { exact: true }))
  await takeStep('提交')
  await openWaiting('脚手架验收', '何安平')
  await expect.element(page.getByText('培训归档').first()).toBeVisible()
  await takeStep('提交')
  expect(await requestsOf(addTrainingArchive)).toMatchObject([{ courseName: '脚手架验收', trainingPlanSignId: id }])

  showPage('/components/toDoComponents/human/trainMgmt/handle', { id, type: 'detail', notice: 'true' })
  await expect.element(page.getByText('签到二维码')).toBeVisible()
  // The code is read off the canvas as a picture while its page is still shown, since the next
  // sign-in and page replace it.
  const code = await photoOf(document.querySelector<HTMLCanvasElement>('.scan-code')!)
  await signIn('engineer')
  showPage('/pages/index/index')
  await userEvent.click(button('更多'))
  await userEvent.click(page.getByText('扫一扫'))
  // The picture is set before the click that asks for a file.
  willChoose(code)
  await userEvent.click(button('选择图片'))
  // The scan must lead to the sign-in page of this very course, which proves that the drawn code
  // carries its id.
  await expect.poll(() => pages.at(-1)).toMatchObject({ route: 'pages/attend/model/signIn', query: { trainingPlanSignId: id } })
})

test('a training that is moved to another day is moved in its course too', async () => {
  await signIn('何安平')
  // Built after the sign-in, because the course needs the id of the signed-in user as the person
  // in charge.
  const course = { trainingPlanSignId: '1', flowStatus: 'start', plannedTrainingDate: '2024-01-05', notificationId: store.user.userId }
  await answerWith(trainMgt_detail, { answer: { data: { trainingPlanSign: course } } })
  showPage('/components/toDoComponents/human/trainMgmt/handle', { id: '1', type: 'add' })
  await chooseToday('计划培训日期')
  await userEvent.click(button('保存'))
  // Today's date differs with each run, so the check is that the old date of 2024 is gone, in the
  // training and in its course alike.
  const plannedTrainingDate = expect.not.stringContaining('2024')
  await expect
    .poll(() => requestsOf(trainMgt_add))
    .toContainEqual(expect.objectContaining({ plannedTrainingDate, trainingPlanSign: expect.objectContaining({ plannedTrainingDate }) }))
})
