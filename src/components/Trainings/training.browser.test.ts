/*
 * Takes quality trainings through the pages as the people concerned would, starting each test from
 * a fresh server. The longest test follows one training from its problems and fines through
 * approval, rectification and review to the notices that come of it. The others look at single
 * steps, two of them with a reply put in place of the server's.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { listTeamUserVo, qualityTrain_appDataList, qualityTrain_getTrainInfo, qualityTrain_saveOrUpdateTrain } from '@/api'
import { addPhoto, addProblem, pass, showRectified } from '../../../tests/inspections'
import { answerWith, button, choose, field, freshServer, openWaiting, pick, requestsOf, showPage, signIn, takeStep } from '../../../tests/screen'

beforeEach(freshServer)

/**
 * The body of the latest save, or undefined before there is one, which is why it is polled after a
 * click.
 */
const sent = async () => (await requestsOf(qualityTrain_saveOrUpdateTrain)).at(-1)
/**
 * `place` counts the problems from 0 and picks the matching field among those of the same name.
 */
async function finedProblem(place: number, description: string, fine: string) {
  await addProblem(place, description, '罚款')
  await userEvent.fill(field('罚款金额(元)').nth(place), fine)
  await pick('责任班组', '姓名：罗大锤', place)
  await userEvent.click(button('确认'))
  await pick('整改人', '罗大锤', place)
  await userEvent.click(page.getByRole('dialog').getByRole('button', { name: '提交' }))
}

test('problems found at a training are fined, put right and reviewed', async () => {
  await openWaiting('李建军的质量培训', '窦质优')
  // The leading zeros must be gone when it is sent: 007 becomes 7.
  await userEvent.fill(field('实际参加人数'), '007')
  await addPhoto('培训照片')
  await finedProblem(0, '试块未标识', '0.1')
  // The empty description is meant to be refused; the message counts from 1 and so names problem
  // 2. The fines matter too: 0.1 + 0.2 gives 0.30000000000000004 in floating point, while exactly
  // 0.3 is expected.
  await finedProblem(1, '', '0.2')
  await userEvent.click(button('提交'))
  await expect.element(page.getByRole('alert')).toHaveTextContent('培训及处理意见2问题描述不能为空')
  await userEvent.fill(field('问题描述').nth(1), '养护记录缺失')
  await userEvent.click(button('保存'))
  await expect.poll(sent).toMatchObject({ status: 0, punishmentAmount: 0.3 })
  await choose('是否下发整改', '否', 1)
  await takeStep('提交')
  expect(await sent()).toMatchObject({ source: 1, punishmentAmount: 0.3, whetherRectification: '1', actualParticipateNum: '7' })

  await openWaiting('李建军的质量培训', 'manager')
  await takeStep('同意')
  await openWaiting('质量培训-问题整改', '罗大锤')
  await showRectified()
  await takeStep('提交')
  await openWaiting('质量培训-问题整改', '窦质优')
  await pass()
  await takeStep('提交')

  showPage('/pages/qualityMgmt/securityTru/index', { current: '1' })
  await userEvent.click(page.getByText('整改通知'))
  // A locator searches anew at each use, so the same one finds the card under 整改通知 and later under
  // 处罚通知.
  const notice = page.getByRole('article').filter({ hasText: '试块未标识' })
  await expect.element(notice).toHaveTextContent('已归档')
  await userEvent.click(page.getByText('处罚通知'))
  await userEvent.click(notice)
  // What one person had to put right, not the whole training.
  await expect.poll(async () => (await requestsOf(qualityTrain_getTrainInfo)).at(-1)).toHaveProperty('dataId')
})

test('who is named first may reply, also where the first problem needn’t be put right', async () => {
  await signIn('罗大锤')
  showPage('/pages/qualityMgmt/securityTru/index', { current: '1' })
  await userEvent.click(page.getByText('专项培训'))
  await showRectified()
  // One photo field means that one problem is waiting to be put right here.
  await expect.element(field('整改照片')).toHaveLength(1)
  await takeStep('提交')
})

test('who looks for a team in a project without any is told so', async () => {
  await openWaiting('李建军的质量培训', '窦质优')
  await addProblem(0, '试块未标识', '罚款')
  // Has to be in place before the field is clicked, so that the choice opens on an empty list.
  await answerWith(listTeamUserVo, { answer: { code: 0, data: [] } })
  await userEvent.click(field('责任班组'))
  await expect.element(page.getByText('暂无班组可选')).toBeVisible()
  await expect.element(page.getByPlaceholder('输入姓名')).not.toBeInTheDocument()
})

test('a card tells what was found at a training, also where nothing follows from it', async () => {
  await signIn('engineer')
  // A problem without any notice or fine beside it must still be listed, numbered from 1.
  const data = [{ trainTopic: '专项培训', createTime: '', problemDescriptionList: ['投影仪未接地'] }]
  await answerWith(qualityTrain_appDataList, { answer: { data }, times: 2 })
  showPage('/pages/qualityMgmt/securityTru/index', { current: '1' })
  await expect.element(page.getByText('1、投影仪未接地')).toBeVisible()
})
