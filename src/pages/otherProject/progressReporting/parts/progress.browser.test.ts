/*
 * Runs the progress page in a browser, from choosing a project to reporting a storey, and checks
 * the screen as well as the requests behind it. Answers of the server are held back, made to fail
 * or replaced at set moments, so that the states in between can be seen. An answer has to be
 * arranged before the tap that asks for it.
 */
import { page, userEvent } from 'vitest/browser'
import { expect, test } from 'vitest'
import { listScheduleProgressTotal, scheduleImageProgressAcceptance_saveOrUpdateData, showImageProgress, uploadUrl } from '@/api'
import { currentTime } from '@/common/time'
import { addPhoto } from '../../../../../tests/inspections'
import { answerWith, button, chooseProject, field, release, requestsOf, showPage, signIn } from '../../../../../tests/screen'

// One report meets each obstacle in turn: a failed upload, a missing reason, an attempt to close
// the form and an unclear answer. What was entered has to outlast all of them.
test('a storey that is finished late needs a reason, and changes its colour', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  await answerWith(listScheduleProgressTotal, { held: true })
  showPage('/pages/otherProject/progressReporting/index')
  await expect.element(page.getByText('菜单设置')).toBeVisible()
  await expect.element(page.getByText('加载中...')).toBeVisible()
  await release()
  const storey = page.getByRole('button', { name: '3层', exact: true })
  await expect.element(storey).toHaveClass('azure')
  await expect.element(storey).toBeInViewport()
  await userEvent.click(storey)
  await addPhoto('3层完成照片')
  await expect.element(page.getByLabelText('删除照片1')).toBeVisible()
  // The second photo fails to upload but stays in the form with its retry. Later it blocks the
  // submit until it has gone through.
  await answerWith(uploadUrl, { answer: 500 })
  await addPhoto('3层完成照片')
  await expect.element(page.getByText('点按重试')).toBeVisible()
  await userEvent.click(field('完成日期'))
  await userEvent.click(page.getByRole('button', { name: '确定', exact: true }).first())
  await userEvent.click(button('确定'))
  await expect.element(page.getByRole('alert')).toHaveTextContent('请填写滞后原因')
  await userEvent.fill(field('滞后原因'), '材料晚到')
  // Closing a form that has been filled in asks first, and going on leaves the reason in place.
  await userEvent.click(page.getByLabelText('关闭'))
  await userEvent.click(button('继续填写'))
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('有文件没有上传')).toBeVisible()
  await userEvent.click(page.getByText('点按重试'))
  await expect.element(page.getByLabelText('删除照片2')).toBeVisible()
  // An answer that can't be read doesn't tell whether the report was stored, so the user is sent
  // to the list instead of being told that it failed.
  await answerWith(scheduleImageProgressAcceptance_saveOrUpdateData, { answer: 'text' })
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('可能已提交，请先到列表查看')).toBeVisible()
  await answerWith(listScheduleProgressTotal, { held: true })
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('提交成功')).toBeVisible()
  // Until it looks reported, it can't be tapped once more.
  await expect.element(page.getByText('加载中...')).toBeVisible()
  await release()
  await expect.element(storey).toHaveClass('red')
  // The column hasn't gone back to the top of its 33 storeys.
  await expect.element(storey).toBeInViewport()
  // Both submits reached the server. The empty object accepts whatever the first one held; the
  // second must carry the reason and both photos, including the one that was retried.
  expect(await requestsOf(scheduleImageProgressAcceptance_saveOrUpdateData)).toMatchObject([
    {},
    { finishDate: currentTime(), lagReason: '材料晚到', fileInfoList: [{}, {}] },
  ])
})

test('the storeys of one place are never there to report for another, and those that failed to come can be asked for again', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/otherProject/progressReporting/index')
  const storey = page.getByRole('button', { name: '3层', exact: true })
  await expect.element(storey).toBeVisible()
  // The next place gets no storeys. Those of the former one must vanish all the same, or a report
  // could go to the wrong building.
  await answerWith(showImageProgress, { answer: 500 })
  await userEvent.click(page.getByText('1#楼', { exact: true }))
  await userEvent.click(page.getByText('2#楼', { exact: true }).last())
  await expect.element(storey).not.toBeInTheDocument()
  await userEvent.click(button('点按重试'))
  await expect.element(storey).toBeVisible()
})

// The stages are answered by hand, as this needs a part without planFinishDate, which isLate never
// takes for late.
test('a storey without a planned date shows none, whatever day is entered, and keeps what a colleague has reported meanwhile', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  const answerRoof = (more: object) => {
    const detailVoList = [{ name: '屋面', nodeId: '1', ...more }]
    return answerWith(showImageProgress, { answer: { data: [{ infoId: '1', nodeName: '主体结构', detailVoList }] } })
  }
  await answerRoof({})
  showPage('/pages/otherProject/progressReporting/index')
  await userEvent.click(button('屋面'))
  await userEvent.click(field('完成日期'))
  await userEvent.click(page.getByRole('button', { name: '确定', exact: true }).first())
  // Today stands in the date field alone. A second match would mean that the entered day is shown
  // as the planned one too.
  await expect.element(page.getByText(currentTime())).toHaveLength(1)
  await addPhoto('屋面完成照片')
  await expect.element(page.getByLabelText('删除照片1')).toBeVisible()
  // From here on the part has an acceptanceId, as if a colleague had been quicker. The open form
  // only learns of it if the submit asks for the stages again.
  await answerRoof({ acceptanceId: '1' })
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('该节点已上报')).toBeVisible()
  expect(await requestsOf(scheduleImageProgressAcceptance_saveOrUpdateData)).not.toContainEqual(expect.objectContaining({ infoId: '1' }))
})
