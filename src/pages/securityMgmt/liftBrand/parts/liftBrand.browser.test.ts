/*
 * Follows one acceptance through the browser, from the plan over its return and correction to the
 * recorded problems and the approval, and checks the saved data on the way. Each stage opens the
 * task that the stage before has left waiting, so their order can't be changed. A second,
 * independent test looks at how the list names people.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { saveOrUpdateRaising } from '@/api'
import { order, photographed, takePhoto } from '../../../../../tests/inspections'
import {
  choosePerson,
  chooseProject,
  chooseToday,
  field,
  freshServer,
  openWaiting,
  pick,
  requestsOf,
  sendBack,
  showPage,
  signIn,
  submit,
  takeStep,
} from '../../../../../tests/screen'

beforeEach(freshServer)

test('a planned acceptance is corrected on the way, and its problems stay as they were entered', async () => {
  // Planning, acceptance and approval all save through the same request, so this shows the stage
  // that was sent last.
  const sent = async () => (await requestsOf(saveOrUpdateRaising)).at(-1)
  const title = '郎道平的举牌验收'
  await signIn('郎道平')
  await chooseProject('云湖花园')
  showPage('/pages/securityMgmt/liftBrand/index', { dataType: '0' })
  // The places depend on the item, so there is nothing to choose from before one is picked.
  await expect.element(field('验收部位')).toHaveTextContent('请先选择验收项目')
  await pick('验收项目', '悬挑脚手架验收')
  await pick('验收部位', '2#楼 6 层')
  await chooseToday('计划验收日期')
  await choosePerson('安全员', '水清源')
  await submit()
  expect(await sent()).toMatchObject({ status: 1, source: '1', dataType: '0', acceptanceRequirements: '悬挑脚手架验收', place: '2#楼 6 层' })
  expect(await sent()).not.toHaveProperty('transferTaskDto')

  await openWaiting(title, '水清源')
  await sendBack('部位有误')

  await openWaiting(title, '郎道平')
  // What is planned for one item isn't for another.
  await pick('验收项目', '卸料平台验收')
  await expect.element(field('验收部位')).toHaveTextContent('请选择')
  await pick('验收部位', '2#楼 8 层')
  await submit()

  await openWaiting(title, '水清源')
  await takePhoto('验收照片')
  // The index of the entry doubles as the position of its fields: the problem added first has
  // those at 0, the next those at 1.
  for (const [place, description] of ['连墙件缺失', '限载牌缺失'].entries()) {
    await photographed(() => userEvent.click(page.getByText('添加问题')))
    await userEvent.fill(field('施工部位').nth(place), '八层')
    await userEvent.fill(field('问题描述').nth(place), description)
  }
  await order(0, '罗大锤')
  await pick('是否处罚', '罚款', 0)
  await userEvent.fill(field('罚款金额(元)').nth(0), '100.1')
  await userEvent.click(page.getByRole('radiogroup', { name: '是否下发整改' }).nth(1).getByText('否'))
  await pick('是否处罚', '罚款并扣分', 1)
  await userEvent.fill(field('罚款金额(元)').nth(1), '0.2')
  // No position is needed here, as only the second problem takes points.
  await userEvent.fill(field('扣分分值(分)'), '5')
  await pick('责任班组', '姓名：郝铁筋', 1)
  await userEvent.click(page.getByRole('button', { name: /^确认/ }).last())
  await takeStep('提交')
  // Expected twice, after the acceptance and after the approval. The deadline is only checked for
  // being a string, since its date isn't set in this test.
  const fined = {
    appPunishment: '1',
    whetherPunishment: '02',
    punishmentAmount: 100.1,
    rectificationTeamName: '罗大锤',
    rectificationPeriod: expect.any(String),
  }
  // The total adds both fines, 100.1 + 0.2 = 100.3. One ordered problem is enough to mark the
  // whole record for rectification, though the second has none.
  expect(await sent()).toMatchObject({
    punishmentAmount: 100.3,
    whetherRectification: '1',
    raisingProblemList: [fined, { appPunishment: '1', whetherPunishment: '04', punishmentAmount: 0.2, score: 5, supplierName: '宁波力行劳务有限公司' }],
  })

  await openWaiting(title, 'manager')
  // Amounts are shown with two decimals, though they were sent as 100.1 and 0.2.
  for (const text of ['100.10', '0.20', '罗大锤']) await expect.element(page.getByText(text, { exact: true })).toBeVisible()
  await takeStep('同意')
  // The approval sends total and problems back unchanged.
  expect(await sent()).toMatchObject({ punishmentAmount: 100.3, raisingProblemList: [fined, { score: 5 }] })
})

test('the list names whoever accepts the works by his post', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/securityMgmt/liftBrand/index', { dataType: '1' })
  await userEvent.click(page.getByText('列表', { exact: true }))
  await expect.element(page.getByText(/^施工员：\s*李建军$/).last()).toBeVisible()
})
