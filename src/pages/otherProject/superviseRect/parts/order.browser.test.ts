/*
 * Follows an order of the supervisors through its whole flow in the browser, with a change of user
 * at each step, and then checks what an approval sends for orders that were entered on a PC. The
 * steps build on each other: a record has to be submitted by one user before the next finds it
 * waiting. What counts is mostly the last request that saved the order.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { supervisionRectification_saveOrUpdateData } from '@/api'
import { post } from '@/common/request'
import { addPhoto, pass, photographed, showRectified } from '../../../../../tests/inspections'
import {
  button,
  chooseProject,
  field,
  freshServer,
  openWaiting,
  pick,
  removeCard,
  requestsOf,
  showPage,
  signIn,
  submit,
  takeStep,
} from '../../../../../tests/screen'

beforeEach(freshServer)

/**
 * Undefined as long as nothing has been saved, which toMatchObject then refuses.
 */
const sent = async () => (await requestsOf(supervisionRectification_saveOrUpdateData)).at(-1)

test('an order of the supervisors is reported, put right and reviewed', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/otherProject/superviseRect/index', { current: '1' })
  await userEvent.click(page.getByText('1、模板支撑间距过大'))
  await pick('是否处罚', '罚款并扣分')
  await userEvent.fill(field('罚款金额(元)'), '1200')
  await userEvent.fill(field('扣分分值(分)'), '2.5')
  await photographed(() => userEvent.click(page.getByText('添加问题').last()))
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await userEvent.click(button('保存'))
  const id = expect.any(String) as string
  // The first save sends two problems, the second the same two with the ids they have been given
  // since. Without those the server couldn't tell them from new ones.
  await expect
    .poll(() => requestsOf(supervisionRectification_saveOrUpdateData))
    .toMatchObject([{ contentList: [{}, {}] }, { contentList: [{ contentId: id }, { contentId: id }] }])
  // The server knows this problem by now, so dropping it from the list isn't enough: its id has to
  // be sent among the deleted ones.
  await removeCard(-1)
  await submit()
  expect(await sent()).toMatchObject({ punishmentAmount: 1200, whetherRectification: '1', deleteContentIdList: [id] })
  expect(await sent()).not.toHaveProperty('createTime')

  await openWaiting('李建军的监督', 'manager')
  await takeStep('同意')
  await openWaiting('李建军的监督', 'engineer')
  await addPhoto('整改文件')
  await expect.element(page.getByText('photo.jpg')).toBeVisible()
  await takeStep('提交')
  await openWaiting('监督（监理）整改-问题整改', '罗大锤')
  await showRectified()
  await takeStep('提交')
  await openWaiting('监督（监理）整改-问题整改', 'engineer')
  await pass()
  await takeStep('提交')
  // The request of the last review holds the one problem that is left, with its opinion.
  expect(await sent()).toMatchObject({ contentList: [{ reviewOpinions: '0' }] })
  showPage('/pages/otherProject/superviseRect/index', { current: '1' })
  await userEvent.click(page.getByText('处罚通知'))
  await expect.element(page.getByText('1,200.00/2.5')).toBeVisible()
})

const planned = { whetherRectification: '0', punishmentAmount: 0 }
const fine = { whetherPunishment: '02', punishmentAmount: 30 }
// What the problem says for itself goes before what the order says as a whole. With 0 for the
// whole and 30 for the problem, 30 is kept; a problem that says nothing leaves the 500 and takes
// over the order's "1".
test.each([
  ['has said only as a whole', { whetherRectification: '1', punishmentAmount: 500 }, {}, '1', 500],
  ['has ordered since it was planned', planned, { ...fine, whetherRectification: '1' }, '1', 30],
  ['has only fined', planned, fine, '0', 30],
])('an order that is approved keeps what a PC %s', async (_, whole, problem, whetherRectification, punishmentAmount) => {
  await signIn('engineer')
  const contentList = [{ problemDescription: '临边防护缺失', ...problem }]
  // Posted directly, because the form of the app would fill in the fields that are absent here.
  await post(supervisionRectification_saveOrUpdateData, { ...whole, contentList, status: 1, processParam: { processStartParams: {} } })
  await openWaiting('李建军的监督', 'manager')
  await takeStep('同意')
  expect(await sent()).toMatchObject({ whetherRectification, punishmentAmount, contentList: [{ whetherRectification }] })
})
