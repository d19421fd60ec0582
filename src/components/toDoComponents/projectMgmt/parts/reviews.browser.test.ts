/*
 * Follows reviews from the waiting list to the requests they end in, in a real browser. One long
 * test works through a row of different records by going from each to the next; the shorter ones
 * look at what a decision adds to a record or takes from it. The checks compare the sent bodies,
 * since agreeing and returning often differ there only in a few fields.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import {
  engineeringcPlan_prepared,
  listByBusinessIdAndTableName,
  saveOrUpdateAcceptance,
  saveOrUpdateInjury,
  saveOrUpdateTechnicalCompletion,
  saveOrUpdateTechnicalConstruction,
  transferTask_sub,
} from '@/api'
import { openListed } from '@/todo/navigator'
import {
  agree,
  attach,
  button,
  chooseToday,
  field,
  freshServer,
  heading,
  openWaiting,
  passOn,
  pick,
  requestsOf,
  sendBack,
  showPage,
  signIn,
  takeStep,
  waitingFor,
} from '../../../../../tests/screen'

// Only the server is reset here; each test chooses its own user, and some change users on the way.
beforeEach(freshServer)

test('a reviewer works through what is waiting, and its initiator reads why something came back', { timeout: 120_000 }, async () => {
  await signIn('冯技明')
  // By business code, the heading under which each record must open. The order of the entries is
  // the order of the walk.
  const titles = {
    e_regulatory_file: '施工许可证-审核',
    e_internal_file: '工程周报-审核',
    e_contact_file: '设计变更单-审核',
    e_engineering_plan_category: '质量验收策划',
    e_technical_construction: '施工方案-审核',
    e_branch_acceptance: '重要分部(分项)工程验收',
    e_complete_acceptance: '验收审批',
    e_work_injury: '工伤管理-审核',
    e_engineering_equipment_manage_allocation_record: '设备调拨-审核',
  }
  const waiting = await waitingFor('')
  const rows = Object.keys(titles).map((code) => waiting.find(({ businessCode }) => businessCode === code)!)
  showPage('/components/toDo/toDo', {}, '/pages/index/index')
  // The whole list is handed over with the first row, which is what lets each decision lead on to
  // the next record.
  await openListed(rows[0]!, rows, { type: 0 })
  for (const title of Object.values(titles)) {
    await expect.element(heading(title)).toBeVisible()
    // The injury alone is returned; that takes a node and an opinion, which the others are not
    // asked for.
    const isReturned = title === '工伤管理-审核'
    // The flow sends cranes to him as well.
    if (title === '设备调拨-审核') await expect.element(page.getByText('郑守成')).toBeVisible()
    // Raises the first proposed count from 18 to 19, to tell a reviewer's own number from a
    // proposal.
    if (title === '质量验收策划') await userEvent.click(document.querySelector('.van-stepper__plus')!)
    await userEvent.click(button(isReturned ? '退回' : '同意'))
    if (isReturned) {
      await pick('退回节点', '发起人')
      await userEvent.click(button('确定'))
      await userEvent.fill(page.getByLabelText('处理意见'), '事故经过不详')
    }
    await userEvent.click(button('确定'))
    await userEvent.click(button('提交并下一条'))
  }

  const step = { processHandlerParams: { action: 'agree' } }
  // Six of the nine records go through the common request. The plan, an acceptance and the injury
  // are saved by requests of their own, checked below.
  await expect.poll(() => requestsOf(transferTask_sub)).toMatchObject(Array(6).fill(step))
  const counts = [{ acceptanceNumber: 19 }, { acceptanceNumber: 0 }, { acceptanceNumber: 18 }]
  // The untouched proposals are sent as well, because the plan was agreed to: only the first count
  // differs from what was proposed.
  expect(await requestsOf(engineeringcPlan_prepared)).toMatchObject([{ state: '1', processParam: step, engineeringQualitySafetyPlan: counts }])
  expect(await requestsOf(saveOrUpdateAcceptance)).toMatchObject([{ processParam: step, transferTaskDto: { auditStatus: '1' } }])
  const [injury] = await requestsOf(saveOrUpdateInjury)
  expect(injury).toMatchObject({ status: '1', processParam: { processHandlerParams: { action: 'recall' } } })
  // With its initiator again, it is only read by whoever has returned it.
  showPage('/components/toDoComponents/projectMgmt/occupationalInjury', { id: String(injury!.injuryId), handleType: '已处理' })
  await expect.element(page.getByText('毕小砖', { exact: true })).toBeVisible()
  await expect.element(heading('工伤管理')).toBeVisible()

  // The initiator now has the injury waiting: he is pointed to a PC, but can read the reviewer's
  // reason here.
  await openWaiting('毕小砖的工伤', 'engineer')
  await expect.element(page.getByText('请前往PC端处理')).toBeVisible()
  await expect.element(page.getByText('事故经过不详')).toBeVisible()
})

test('a plan goes back without the counts that were only proposed to its reviewer', async () => {
  await openWaiting('质量验收策划', '冯技明')
  // Waits until the proposal is on the screen; otherwise the zeros sent below could simply mean
  // that nothing had been proposed yet.
  await expect.element(page.getByRole('spinbutton').first()).toHaveValue('18')
  // Its steps are known, and nobody reads what the older list would answer.
  expect(await requestsOf(listByBusinessIdAndTableName)).toEqual([])
  await sendBack('地下室漏项')
  const counts = Array(3).fill({ acceptanceNumber: 0 })
  expect(await requestsOf(engineeringcPlan_prepared)).toMatchObject([{ engineeringQualitySafetyPlan: counts }])
})

test('a sealed scheme goes on with its papers and the decision', async () => {
  await openWaiting('悬挑脚手架', '章资料')
  await chooseToday('确认完成日期')
  await attach('方案报审表.pdf', field('方案报审表'))
  await takeStep('提交')
  const decision = { transferTaskDto: { auditStatus: '1' }, processParam: { processHandlerParams: {} } }
  // An empty object matches any contents, so this asks for exactly one file and for handler
  // parameters, whatever they hold.
  expect(await requestsOf(saveOrUpdateTechnicalConstruction)).toMatchObject([{ status: '1', schemeFileInfoList: [{}], ...decision }])
})

test('a scheme that is sent back has no seal', async () => {
  await openWaiting('悬挑脚手架', '章资料')
  // The date is chosen although the scheme goes back, so that the test shows it being dropped from
  // what is sent.
  await chooseToday('确认完成日期')
  await sendBack('缺少签字')
  const [sent] = await requestsOf(saveOrUpdateTechnicalConstruction)
  expect(sent!.sealDate).toBeFalsy()
})

// Without a comment the remark stays empty; with one it is taken over word for word.
test.each([
  ['', ''],
  ['存 3 号柜', '存 3 号柜'],
])('whoever files a drawing and says "%s" leaves the remark "%s"', async (comment, remark) => {
  await openWaiting('图纸登记', '章资料')
  await passOn('冯技明', '请代为归档')
  await openWaiting('图纸登记', '冯技明')
  await userEvent.click(button('提交'))
  if (comment) await userEvent.fill(field('处理意见'), comment)
  await userEvent.click(button('确定'))
  await agree()
  // Two saves are expected. The first comes from passing the drawing on, and the words written for
  // that must not become its remark.
  await expect.poll(() => requestsOf(saveOrUpdateTechnicalCompletion)).toMatchObject([{ remark: '' }, { remark }])
})
