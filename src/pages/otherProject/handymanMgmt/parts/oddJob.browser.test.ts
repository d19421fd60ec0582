/*
 * Takes an odd job from its application through registration, deduction and settlement, signing in
 * as the person whose turn it is. The step of one person makes the task that the next one opens,
 * so the order within a test cannot be changed. Two shorter tests cover what must not be sent: a
 * blamed party that was withdrawn, and a deduction by someone who refuses. Expectations are set on
 * the requests, since the screen alone would not show what is stored.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { temporaryWorkerAttendanceRecord_calculateSignTime, temporaryWorkerManagementApply_addOrEdit, temporaryWorkerManagementRegister_register } from '@/api'
import { post } from '@/common/request'
import { samplePhoto, willChoose } from '../../../../../tests/sampleFiles'
import {
  answerWith,
  button,
  choose,
  chooseProject,
  chooseToday,
  comeBack,
  field,
  freshServer,
  openWaiting,
  passOn,
  pick,
  requestsOf,
  showPage,
  signIn,
  submit,
  takeStep,
  waitingFor,
} from '../../../../../tests/screen'

beforeEach(freshServer)

async function openJob() {
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/otherProject/handymanMgmt/index', { current: '1' })
  await userEvent.click(page.getByText('修补样板间墙面'))
  await expect.element(page.getByText('流程信息').last()).toBeVisible()
}
/**
 * Registration is sent several times on the way, and only the latest request tells the present
 * state.
 */
const registered = async () => (await requestsOf(temporaryWorkerManagementRegister_register)).at(-1)

/** Says that a team is to blame. It is offered once, whatever the number of its people. */
async function blameTeam() {
  await choose('是否属于代工', '是')
  await userEvent.click(field('责任方'))
  await userEvent.click(page.getByRole('dialog').getByText('杭州众诚劳务有限公司', { exact: true }))
  // The count on the button is part of the check: one team is one choice, even if several of its
  // people are on record.
  await userEvent.click(button('确认（1）'))
}

test('nobody is charged for what is the project’s own work after all', async () => {
  await openJob()
  await blameTeam()
  await choose('是否属于代工', '否')
  await userEvent.click(button('保存'))
  // Saving takes a moment, so the requests are polled. The array must match in length too, which
  // means exactly one request, with both the name and the list of parties emptied.
  await expect.poll(() => requestsOf(temporaryWorkerManagementApply_addOrEdit)).toMatchObject([{ responsiblePartyName: '', responsiblePartyList: [] }])
})

test('nothing is deducted by who refuses', async () => {
  const title = '李建军的零代杂工登记'
  const blamed = { isBelongSubstituteWork: '1', responsiblePartyList: [{ responsiblePartyName: '杭州众诚劳务有限公司' }] }
  // The first two steps are posted directly, so that only the refusal goes through the page.
  // Signing in comes before the look at the waiting tasks, because each user has their own.
  for (const [user, processParam] of [
    ['engineer', { processStartParams: {} }],
    ['manager', { processHandlerParams: { action: 'agree' } }],
  ] as const) {
    await signIn(user)
    const [row] = await waitingFor(title)
    await post(temporaryWorkerManagementRegister_register, { id: row!.businessId, ...blamed, status: 1, processParam })
  }
  await openWaiting(title, '韩预珍')
  // The amount is typed before refusing on purpose: it is on the form, but must not be in the
  // request.
  await userEvent.fill(field('代工扣款金额(元)'), '1200')
  await takeStep('拒绝')
  const { responsiblePartyList: parties } = (await registered()) as { responsiblePartyList: object[] }
  expect(parties[0]).not.toHaveProperty('subcontractDeductionAmount')
})

test('an odd job is applied for, registered, charged to whoever is to blame, and settled', async () => {
  await openJob()
  await userEvent.fill(field('用工人数').last(), '4')
  await userEvent.tab()
  await expect.element(page.getByText('36', { exact: true })).toBeVisible()
  await blameTeam()
  // Opening the choice again and confirming it unchanged must not add the team twice: the count
  // stays at 1, and the request checked below holds a single party.
  await userEvent.click(field('责任方'))
  await userEvent.click(button('确认（1）'))
  await userEvent.click(button('提交'))
  // With a party to blame, the application is held back until there is an attachment that shows
  // the party was notified.
  await expect.element(page.getByRole('alert')).toHaveTextContent('请上传已通知责任方的附件！')
  // The file is set up before the tap that asks for one.
  willChoose(await samplePhoto())
  await userEvent.click(page.getByText('上传附件').last())
  await userEvent.click(page.getByText('从相册选图'))
  await expect.element(page.getByText('photo.jpg')).toBeVisible()
  await submit()
  // Four workers make 36 hours in all, and the total is sent as a number. One request in the list
  // also shows that the refused attempt sent nothing.
  expect(await requestsOf(temporaryWorkerManagementApply_addOrEdit)).toMatchObject([{ applyTotalWorkTime: 36, responsiblePartyList: [{}] }])

  // The manager's approval of the application is what brings the registration to the engineer.
  await openWaiting('李建军的零代杂工申请', 'manager')
  await takeStep('同意')
  await openWaiting('李建军的零代杂工登记', 'engineer')
  await userEvent.click(page.getByText('添加用工登记信息'))
  await pick('零工班组', '自有零工')
  await userEvent.click(button('确认'))
  await userEvent.click(field('姓名'))
  await userEvent.fill(page.getByRole('searchbox'), '华司机')
  await userEvent.click(page.getByText('专职驾驶员'))
  // At noon, and once more as the saved registration is read again.
  await answerWith(temporaryWorkerAttendanceRecord_calculateSignTime, { answer: { data: 4.5 }, times: 2 })
  await userEvent.click(button('确认'))
  await expect.element(page.getByText('4.5')).toBeVisible()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  // The form stays open until the afternoon, and is opened anew in the evening.
  await answerWith(temporaryWorkerAttendanceRecord_calculateSignTime, { answer: { data: 6.5 } })
  comeBack(3)
  vi.useRealTimers()
  await expect.element(page.getByText('6.5')).toBeVisible()
  // It is sent at once, also where the hours come slowly.
  await answerWith(temporaryWorkerAttendanceRecord_calculateSignTime, { delay: 2000 })
  await openWaiting('李建军的零代杂工登记', 'engineer')
  await userEvent.fill(field('实际工作时长(h)'), '9')
  await submit()
  const id = expect.any(String) as string
  // The row has an id because it was saved before. 8.5 is neither of the hours answered earlier,
  // 4.5 and 6.5, and it stays beside the 9 entered by hand, which does not overwrite it.
  expect(await registered()).toMatchObject({ detailList: [{ id, temporaryWorkerTeamId: '', personName: '华司机', workTime: 8.5, actualWorkTime: 9 }] })

  await openWaiting('李建军的零代杂工登记', 'manager')
  await takeStep('同意')
  await openWaiting('李建军的零代杂工登记', '韩预珍')
  await userEvent.click(field('被代工合同'))
  await userEvent.click(page.getByText(/^合同名称/).first())
  await userEvent.fill(field('代工扣款金额(元)'), '1200')
  // The deduction is not finished by whoever enters it: it is passed on with a remark, and the
  // receiver submits it before the settlement can begin.
  await passOn('赵铁柱', '请核对金额')
  await openWaiting('李建军的零代杂工登记', '赵铁柱')
  await takeStep('提交')
  await openWaiting('李建军的零代杂工登记', '姜会平')
  await chooseToday('结算办理日期')
  await userEvent.fill(field('结算金额(元)'), '1200')
  await takeStep('提交')
  // The deduction was entered by another user steps earlier and must still be there when the
  // settlement is sent. Both amounts were typed as text and are expected as numbers.
  expect(await registered()).toMatchObject({ settlementAmount: 1200, responsiblePartyList: [{ subcontractDeductionAmount: 1200 }] })
})
