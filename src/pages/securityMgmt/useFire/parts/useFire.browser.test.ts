/*
 * Takes a fire permit through its whole life in a browser: draft, approval, supervision with
 * problems, rectification, and review with a refusal. Two shorter tests look at what a draft loses
 * when its team or its project changes. Each step is submitted by the user it waits for, and so
 * makes the task that the next `openWaiting` looks for; the order of the users can't be changed.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { getUserList, saveOrUpdateFire } from '@/api'
import { addPhoto, addProblem } from '../../../../../tests/inspections'
import {
  agree,
  answerWith,
  button,
  choose,
  choosePerson,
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

beforeEach(freshServer)

const alert = (text: string) => expect.element(page.getByText(text)).toBeVisible()

async function openDraft() {
  showPage('/pages/securityMgmt/useFire/index', { current: '1' })
  await userEvent.click(page.getByText('二层梁底动火'))
  // Waits for the last match, as an earlier draft may still be on the page while the new one
  // opens.
  await expect.element(field('动火部位').last()).toBeVisible()
}
/** Turns one of the wheels of the time at which the work ends. */
async function moveEnd(wheel: number, text: string, end = page.getByText(/ 0\d:\d\d$/).last()) {
  await userEvent.click(end)
  await expect.element(button('确定')).toBeVisible()
  // The wheels are counted from the left: 0 is the year, 3 the hour, 4 the minute.
  const entries = [...document.querySelectorAll('.van-picker-column')[wheel]!.querySelectorAll('li')]
  // Compares numbers, so that "08" also matches an entry with other text after its digits.
  await userEvent.click(entries.find((entry) => parseInt(entry.textContent) === Number(text))!)
  await userEvent.click(button('确定'))
}

test('the most dangerous work lasts a day at most; who follows up answers after its end', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  await openDraft()
  // Moves the end to exactly one day after the start. That is taken, so the minute added next is
  // the whole difference between allowed and refused.
  await moveEnd(3, '08')
  await expect.element(page.getByText(/ 08:00$/).nth(1)).toBeVisible()
  await moveEnd(4, '01')
  await alert('请选择时间间隔一天之内')
  // Only the end is asked for anew: the one that is proposed is the start.
  await userEvent.click(field('动火起止时间').last())
  await userEvent.click(button('确定'))
  await alert('开始时间不能大于等于结束时间')
  await moveEnd(0, String(new Date().getFullYear() + 1), field('动火起止时间').last())
  // A year is too long, and the refused end is emptied: the field shows its placeholder again.
  await expect.element(field('动火起止时间').last()).toHaveTextContent('结束时间')
  await userEvent.click(button('提交'))
  await alert('表单字段未填完，请检查后再操作')
  // None of the refused times has reached the server, nor has the submission without an end.
  expect(await requestsOf(saveOrUpdateFire)).toEqual([])
  // Opens the stored draft again, whose time is still valid.
  await openDraft()
  await submit()

  await openWaiting('李建军的动火作业', 'manager')
  await takeStep('同意')
  await openWaiting('李建军的动火作业', '水清源')
  await addPhoto('监护照片')
  await addProblem(0, '灭火器过期', '罚款')
  await userEvent.fill(field('罚款金额(元)'), '100')
  await addProblem(1, '接火斗破损', '罚款并扣分')
  await userEvent.fill(field('罚款金额(元)').nth(1), '50.5')
  await userEvent.fill(field('扣分分值(分)'), '150')
  await addProblem(2, '看火人离岗', '扣分')
  await userEvent.fill(field('扣分分值(分)').nth(1), '2')
  await takeStep('提交')
  // The fines add up to 100 + 50.5 = 150.5, and the 150 points that were typed arrive as 100.
  expect((await requestsOf(saveOrUpdateFire)).at(-1)).toMatchObject({ punishmentAmount: 150.5, fireContentList: [{}, { score: 100 }, {}] })

  await signIn('罗大锤')
  await chooseProject('云湖花园')
  showPage('/pages/securityMgmt/useFire/index', { current: '1' })
  await userEvent.click(page.getByText('二层梁底动火'))
  for (const place of [0, 1, 2]) {
    await addPhoto('整改照片', place)
    // Waits for each photo before the next is added, so that every one of the three problems gets
    // its own.
    await expect.element(page.getByLabelText('删除照片1')).toHaveLength(place + 1)
  }
  await submit()

  await openWaiting('动火整改', '水清源')
  await userEvent.click(button('退回'))
  await pick('退回节点', '发起人')
  await userEvent.click(button('确定'))
  await userEvent.fill(field('处理意见'), '照片不清')
  await userEvent.click(button('确定'))
  await agree()
  await expect.element(page.getByRole('alert')).toHaveTextContent('提交成功')
  await openWaiting('动火整改', '罗大锤')
  // What was sent back still has its photos, so it can be submitted again without new ones.
  await expect.element(page.getByLabelText('删除照片1')).toHaveLength(3)
  await submit()

  // The first round refuses the third problem and so returns the work to the team. The second
  // round passes it and ends the loop.
  for (const verdict of ['不合格', '合格']) {
    await openWaiting('动火整改', '水清源')
    for (const place of [0, 1]) await userEvent.click(page.getByRole('radio', { name: '合格', exact: true }).nth(place))
    await userEvent.click(page.getByRole('radio', { name: verdict, exact: true }).nth(2))
    // The proposed opinion follows from the verdicts and names the problem that failed.
    await takeStep('同意', () => expect.element(field('处理意见').last()).toHaveValue(verdict === '合格' ? '同意' : '不合格：看火人离岗'))
    if (verdict === '合格') break
    await openWaiting('动火整改', '罗大锤')
    await submit()
  }
  expect((await requestsOf(saveOrUpdateFire)).at(-1)).toMatchObject({ transferTaskDto: { formCode: 'e_rectification_task_5' } })
})

test('nobody of the former team follows up when the check of the new one stays out', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  await openDraft()
  // The check whether the new team has an account fails, so the page can't know who could follow
  // up.
  await answerWith(getUserList, { answer: 500 })
  await userEvent.click(field('动火班组').last())
  await userEvent.click(page.getByRole('dialog').getByText('安木林').last())
  await userEvent.click(page.getByRole('button', { name: /^确认/ }).last())
  await expect.poll(() => requestsOf(getUserList)).toMatchObject([{}, {}])
  await userEvent.click(button('保存'))
  // The new team is stored, while the follow-up is left empty instead of pointing to somebody from
  // the former one.
  await expect.poll(() => requestsOf(saveOrUpdateFire)).toMatchObject([{ supplierFollowUpName: '安木林', followUpType: '', fireTeamId: '' }])

  // The draft is asked again when it opens: this team has no account.
  await openDraft()
  await expect.element(field('问题跟进人').last()).toHaveTextContent('安全员')
})

test('a permit that goes to another project leaves the team and the building behind', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/securityMgmt/useFire/index')
  await userEvent.fill(field('动火部位'), '二层梁底')
  await userEvent.click(field('楼栋/地下室'))
  await userEvent.click(page.getByRole('dialog').getByText('1#楼'))
  await userEvent.click(field('动火班组'))
  await userEvent.click(page.getByRole('dialog').getByText('罗大锤').last())
  await userEvent.click(page.getByRole('button', { name: /^确认/ }).last())
  await expect.element(field('动火班组')).toHaveTextContent('杭州众诚劳务有限公司')
  await choose('问题跟进人', '安全员')
  await choosePerson('安全员', '水清源')
  await chooseProject('锦绣新城')
  await userEvent.click(button('移动草稿'))
  await userEvent.click(button('保存'))
  // Building and team are emptied. The safety officer stays as the one who follows up: `noPlace`
  // clears that part just for type "1", the team.
  await expect
    .poll(() => requestsOf(saveOrUpdateFire))
    .toMatchObject([
      { engineeringName: '锦绣新城', firePart: '二层梁底', buildingBasementId: '', supplierId: '', supplierFollowUpId: '', fireTeamName: '水清源' },
    ])
})
