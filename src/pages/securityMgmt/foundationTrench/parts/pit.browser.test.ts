/*
 * Drives the foundation pit pages in a browser as different users, and checks both what the screen
 * shows and what the last save carried. The tests cover a draft, a new patrol, the choice of a
 * team, and a rectification with its review. Each signs in or opens a waiting task before it
 * touches a page, since what is shown depends on the user and the project. The steps within a test
 * build on one another: a review, for instance, needs the reply that was sent before it.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { getEngineerAppList, saveAppFoundationInspection } from '@/api'
import { post } from '@/common/request'
import { samplePhoto, willChoose } from '../../../../../tests/sampleFiles'
import { readStorage, writeStorage } from '@/platform/storage'
import { keep, store, type Engineering } from '@/store'
import {
  button,
  choose,
  chooseProject,
  field,
  freshServer,
  openWaiting,
  pick,
  requestsOf,
  showPage,
  signIn,
  submit,
  takeStep,
} from '../../../../../tests/screen'
import { pass, photographed, showRectified } from '../../../../../tests/inspections'

beforeEach(freshServer)

/**
 * Takes the latest save on each call, so it has to be called after the step that sends. It gives
 * undefined while nothing has been saved.
 */
const sent = async () => (await requestsOf(saveAppFoundationInspection)).at(-1)

test('a draft says what its problems add up to', async () => {
  await signIn('engineer')
  showPage('/pages/securityMgmt/foundationTrench/index', { current: '1' })
  await userEvent.click(page.getByText('坑边堆载过近'))
  // That the team is punished stands there, but not how.
  await expect.element(field('处罚类型')).toHaveTextContent('请选择')
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('表单字段未填完，请检查后再操作')).toBeVisible()
  // A figure of 0 counts as not filled in, for points as well as for money. The fine comes last,
  // so its field is the one still on the page when the loop ends.
  for (const [kind, figure] of [
    ['扣分', '扣分分值(分)'],
    ['罚款', '罚款金额(元)'],
  ] as const) {
    await pick('处罚类型', kind)
    await userEvent.fill(field(figure), '0')
    await userEvent.click(button('提交'))
    await expect.element(page.getByText('不能为空')).toBeVisible()
  }
  await userEvent.fill(field('罚款金额(元)'), '50.5')
  await submit()
  // The single fine of 50.5 is also the total of the patrol.
  const totals = { punishmentAmount: 50.5, whetherRectification: '1' }
  expect(await sent()).toMatchObject({ ...totals, status: 1, source: '1', transferTaskDto: { formCode: 'e_foundation_inspection' } })
  expect(await sent()).not.toHaveProperty('createTime')
})

test('a new patrol follows the project in the header, and answers the item of the daily report', async () => {
  await signIn('engineer')
  writeStorage('contentId', 'item')
  showPage('/pages/securityMgmt/foundationTrench/index')
  const { data: projects } = await post<Engineering[]>(getEngineerAppList, {})
  // The page puts the project into the store in its own time, so this polls until the first of the
  // list has arrived. Switching earlier could be overwritten.
  await expect.poll(() => store.engineerInfo.engineeringId).toBe(projects[0]!.engineeringId)
  // The photo has to be ready before the click that asks for it.
  willChoose(await samplePhoto())
  await userEvent.click(page.getByText('添加问题'))
  await userEvent.click(page.getByText('完成'))
  await expect.element(page.getByLabelText('删除照片1')).toBeVisible()
  await userEvent.fill(field('问题描述'), '坑底积水')
  await userEvent.click(page.getByRole('radiogroup', { name: '是否下发整改' }).getByText('是'))
  await userEvent.click(field('责任班组'))
  await userEvent.click(page.getByText('姓名：罗大锤'))
  await userEvent.click(button('确认'))
  await expect.element(field('责任班组')).toHaveTextContent('杭州众诚劳务有限公司')

  // Switching the project while the problem is still being edited drops the chosen team, which
  // belonged to the first project. Description and photo stay, and the save below carries an empty
  // supplierId.
  keep('engineerInfo', projects[1]!)
  await userEvent.click(button('移动草稿'))
  await expect.element(field('责任班组')).toHaveTextContent('请选择')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  const { engineeringId } = projects[1]!
  const problem = { problemDescription: '坑底积水', problemPhotoList: [{}], supplierId: '' }
  expect(await sent()).toMatchObject({ status: 0, engineeringId, contentId: 'item', problemList: [problem] })
  await expect.element(page.getByText('1、坑底积水')).toBeVisible()
  // Only for the patrols that are begun here.
  expect(readStorage('contentId')).toBeUndefined()
})

// The place counts from 0 among the entries with the same name: 1 takes the second entry, 0 the
// first. Both have to end with the same company.
test.each([
  { name: '罗大锤', place: 1, who: 'leads two teams' },
  { name: '邬绑扎', place: 0, who: 'has no account' },
])('a look at the list of people leaves a problem with the second team, whose member $who', async ({ name, place }) => {
  await signIn('engineer')
  await chooseProject('锦绣新城')
  showPage('/pages/securityMgmt/foundationTrench/index')
  await photographed(() => userEvent.click(page.getByText('添加问题')))
  await choose('是否下发整改', '是')
  await userEvent.click(field('责任班组'))
  await userEvent.click(page.getByText(`姓名：${name}`).nth(place))
  await userEvent.click(button('确认'))
  await expect.element(field('责任班组')).toHaveTextContent('宁波力行劳务有限公司')
  // Opens the list again and confirms without choosing, which must leave the team as it was.
  await userEvent.click(field('责任班组'))
  await expect.element(page.getByText(`姓名：${name}`).nth(place)).toBeVisible()
  await userEvent.click(button('确认'))
  // Waits until the list has closed, so that the field is read after the second confirmation has
  // taken effect.
  await expect.element(page.getByText(`姓名：${name}`).nth(place)).not.toBeVisible()
  await expect.element(field('责任班组')).toHaveTextContent('宁波力行劳务有限公司')
})

test('what a PC has ordered is put right and reviewed on a page of its own', async () => {
  await openWaiting('基坑支护开裂', '罗大锤')
  await expect.element(page.getByRole('heading', { name: '整改回复' })).toBeVisible()
  await showRectified()
  await takeStep('提交')
  // The reply is saved with baseCode "2", the review further down with "3".
  expect(await sent()).toMatchObject({ baseCode: '2', rectificationOpinions: '同意', problemList: [{ rectificationPhotoList: [{}] }] })

  // The lists lead there too. That of the records only shows it.
  await signIn('水清源')
  await chooseProject('云湖花园')
  // The notices come last on purpose: their page offers the conclusion, which the steps after the
  // loop fill in. From the records the same page opens without it.
  for (const tab of ['巡检记录', '整改通知']) {
    showPage('/pages/securityMgmt/foundationTrench/index', { current: '1' })
    await userEvent.click(page.getByText(tab))
    await userEvent.click(page.getByText('、基坑支护开裂'))
    await expect.element(page.getByRole('heading', { name: '再次验收' })).toBeVisible()
    await expect.element(page.getByText('复核结论')).toHaveLength(tab === '整改通知' ? 1 : 0)
  }
  await pass()
  await takeStep('提交')
  // The verdict stands twice: in words for the whole record, and as "0" on the problem.
  expect(await sent()).toMatchObject({ baseCode: '3', reviewOpinions: '同意', problemList: [{ reviewOpinions: '0' }] })
})
