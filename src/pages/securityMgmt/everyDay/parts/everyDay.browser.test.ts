/*
 * Walks patrols through the app's pages in a browser, from the draft through merging, approval,
 * rectification and review to payment, and checks the screen, the requests that were sent and what
 * the server then holds. Answers are prepared with answerWith before the step that asks for them;
 * lost, held and unreadable ones show what a form keeps. The signed-in user and the chosen project
 * are shared state, so direct posts depend on who signed in before them. Requests are counted from
 * the start of a test, which is why some checks pick one by its position.
 */
import { nextTick } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { getDailyInspect, listAppDailyInspect, mergeAppDailyInspect, safetyRectificationPaid, saveOrUpdateAppDailyInspect, sysDictList, uploadUrl } from '@/api'
import { returnToKept } from '@/common/currentProject'
import { keptOn, takePages } from '@/common/interruptedForms'
import { loginOut } from '@/common/loginOut'
import { post } from '@/common/request'
import { fun_date, parseTime } from '@/common/time'
import { samplePhoto, willChoose } from '../../../../../tests/sampleFiles'
import { openPage, pages, pressBack, restartAt } from '@/platform/pages'
import { removeStorage } from '@/platform/storage'
import { keep, store, type TodoRow } from '@/store'
import { openRow } from '@/todo/navigator'
import type { Patrol } from '../../parts/patrol'
import {
  agree,
  answerWith,
  button,
  choose,
  chooseProject,
  chooseToday,
  field,
  freshServer,
  heading,
  openWaiting,
  pick,
  release,
  requestsOf,
  seeAgain,
  showPage,
  signIn,
  submit,
  takeStep,
  text,
  waitingFor,
} from '../../../../../tests/screen'
import { addPhoto, pass, showRectified } from '../../../../../tests/inspections'

// Forms kept in storage outlive a page, so one left by a test would be offered again in the next.
// The result of freshServer is returned so that the runner can wait for it.
beforeEach(() => {
  removeStorage('keptForms')
  return freshServer()
})
// Puts the real clock back even when a test with a faked one fails halfway.
afterEach(() => void vi.useRealTimers())

/**
 * '0' is a patrol of safety, '1' one of quality.
 */
const newForm = (dataType = '0') => showPage('/pages/securityMgmt/everyDay/add', { source: '0', type: 'add', dataType })
/** Fills in what has been seen, which needn't be put right. */
async function fillIn(problem: string, punished: '是' | '否') {
  await pick('楼栋/地下室', '1#楼')
  await userEvent.fill(field('施工部位'), '三层')
  await userEvent.fill(field('问题描述'), problem)
  // With no rectification ordered, the answer on punishment alone decides what follows: '是' makes
  // noticeOf return RPType '1' and leads to the notice, '否' makes it return undefined and the
  // patrol is saved at once.
  await choose('是否下发整改', '否')
  await choose('是否处罚', punished)
}
/** Says what a team pays for one of the problems. */
async function punish(place: number, team: string, punishment: string, fine: string) {
  await pick('责任班组', `姓名：${team}`, place)
  await userEvent.click(button('确认（1）'))
  await pick('处罚类型', punishment, place)
  // The field for the amount appears once a punishment with a fine is picked, and nth counts the
  // fields that are there. So problems are fined in order from 0: place 1 needs the field of place
  // 0 before it.
  await userEvent.fill(field('罚款金额(元)').nth(place), fine)
}

/** From the work bench, with a photo that is taken on the way. */
async function begin() {
  showPage('/pages/index/index')
  await userEvent.click(page.getByRole('button', { name: '安全巡检' }))
  await userEvent.click(page.getByText('安全防护').last())
  // The file has to be ready before the click that asks for it.
  willChoose(await samplePhoto())
  await userEvent.click(page.getByText('拍照'))
  // Doesn't wait for the upload, so that callers can look at a photo that was lost or is still
  // held.
  await userEvent.click(page.getByText('完成'))
}
async function record(problem: string) {
  await begin()
  await expect.element(page.getByLabelText('删除照片1')).toBeVisible()
  await fillIn(problem, '否')
  await userEvent.click(button('提交'))
  await userEvent.click(button('确定'))
  await expect.element(text('保存成功')).toBeVisible()
  // The row in the list shows that the save is through and the form is left, so another record can
  // begin.
  await expect.element(page.getByText(`1、${problem}`)).toBeVisible()
}

test('patrols that can’t be sent yet wait beside each other, and leave the next ones to their own site', async () => {
  await signIn('engineer')
  await chooseProject('滨江')
  for (const problem of ['洞口无盖板', '电箱未上锁']) {
    // Prepared anew in each round, as each patrol sends a photo of its own.
    await answerWith(uploadUrl, { answer: 'lost' })
    await begin()
    await userEvent.fill(field('问题描述'), problem)
    // The offer to try again shows that the upload has failed; going back before that would test a
    // photo still on its way.
    await expect.element(page.getByText('点按重试')).toBeVisible()
    pressBack()
  }
  await chooseProject('云湖花园')
  const { engineeringId } = store.engineerInfo
  await record('脚手板未满铺')
  await record('临边无护栏')
  // Two requests, both with the second project's id: the patrols waiting for the first project
  // were neither sent along nor did they lend their project to the new ones.
  expect(await requestsOf(saveOrUpdateAppDailyInspect)).toMatchObject([{ engineeringId }, { engineeringId }])
  expect(store.engineerInfo).toMatchObject({ engineeringId })

  showPage('/pages/index/index')
  await userEvent.click(page.getByRole('button', { name: '安全巡检' }))
  const waiting = page.getByRole('dialog').getByText('未提交')
  await expect.poll(() => waiting.elements()).toHaveLength(2)
  await userEvent.click(waiting.first())
  // A waiting patrol isn't opened under another project; the user has to switch first, and the
  // same row then leads on.
  await expect.element(page.getByText('请先切换到滨江大道改造')).toBeVisible()
  await chooseProject('滨江')
  await userEvent.click(waiting.first())
  await userEvent.click(button('继续提交'))
  // The first row holds the problem that was typed first.
  await expect.element(field('问题描述')).toHaveValue('洞口无盖板')
})

/** Says of one of the problems what follows. */
async function order(place: number, team: string, punishment: string, fine: string) {
  await choose('是否下发整改', '是', place)
  await chooseToday('整改期限', place)
  await punish(place, team, punishment, fine)
  await pick('整改人', team, place)
  // The page has a submit button of its own, so the click is confined to the dialog.
  await userEvent.click(page.getByRole('dialog').getByRole('button', { name: '提交' }))
}

test('two drafts become one patrol, whose problems are put right by two people and paid for at once', async () => {
  const boxes = page.getByRole('checkbox', { name: '选择' })
  // Nobody sends a colleague's draft as his own.
  await signIn('manager')
  await chooseProject('')
  showPage('/pages/securityMgmt/everyDay/index', { dataType: '0' })
  // The draft has to be on the screen first. Before the list is loaded there are no boxes either,
  // and the next check would pass for nothing.
  await expect.element(page.getByText('1、楼梯口未设护栏')).toBeVisible()
  await expect.element(boxes).not.toBeInTheDocument()

  await signIn('engineer')
  await chooseProject('')
  await record('洞口无盖板')
  await record('脚手板未满铺')
  await userEvent.click(boxes.nth(0))
  await userEvent.click(boxes.nth(1))
  await userEvent.click(button('合并提交'))
  await order(0, '罗大锤', '罚款', '12.5')
  await order(1, '郝铁筋', '罚款并扣分', '0.3')
  // Points are sent whole: 2.5 typed here arrives as a score of 2. Fines keep their decimals and
  // are summed up for the patrol, 12.5 + 0.3 = 12.8.
  await userEvent.fill(field('扣分分值(分)'), '2.5')
  await submit()
  expect(await requestsOf(mergeAppDailyInspect)).toMatchObject([
    { status: '1', punishmentAmount: 12.8, whetherRectification: '1', appPunishment: '1', inspectContentList: [{ appPunishment: '1' }, { score: 2 }] },
  ])

  await openWaiting('李建军的安全日常巡检', 'manager')
  await takeStep('同意')
  // Each team gets a task of its own, and its review comes to the engineer before the next team
  // begins. That order fixes the positions of the requests checked below.
  for (const rectifier of ['罗大锤', '郝铁筋']) {
    await openWaiting('日常巡检-问题整改', rectifier)
    await showRectified()
    await takeStep('提交')
    await openWaiting('日常巡检-问题整改', 'engineer')
    await pass()
    await takeStep('提交')
  }
  // The fifth request is the first review: two saved drafts, the approval and the first
  // rectification went before it. The merged patrol isn't among them, since it has an endpoint of
  // its own.
  const [, , , , review] = await requestsOf(saveOrUpdateAppDailyInspect)
  expect(review).toMatchObject({ baseCode: '3', reviewOpinions: '同意' })

  showPage('/pages/securityMgmt/rectification/index')
  await userEvent.click(page.getByText('已整改'))
  await expect.element(page.getByText('脚手板未满铺')).toBeVisible()
  await userEvent.click(page.getByText('未整改'))
  // Waits for a row that is still open, so that the missing problem isn't just a list that hasn't
  // loaded.
  await expect.element(page.getByText('待整改').first()).toBeVisible()
  await expect.element(page.getByText('脚手板未满铺')).not.toBeInTheDocument()

  showPage('/pages/securityMgmt/punish/index')
  const box = (problem: string) => page.getByRole('article').filter({ hasText: problem }).getByRole('checkbox')
  // Ticks both boxes itself, so it can run twice only if the first run leaves them unticked. It
  // ends when the total is gone, which means that the dialog has closed.
  async function pay() {
    await userEvent.click(box('洞口无盖板'))
    await userEvent.click(box('脚手板未满铺'))
    await userEvent.click(button('支付'))
    await expect.element(page.getByText('合计：￥12.8')).toBeVisible()
    await userEvent.click(button('已支付'))
    await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
    await expect.element(page.getByText('合计：￥12.8')).not.toBeInTheDocument()
  }
  // The first answer is unreadable, so the page can't tell whether the payment arrived. It warns,
  // drops the selection and lets the user pay again, which makes two requests.
  await answerWith(safetyRectificationPaid, { answer: 'text' })
  await pay()
  await expect.element(page.getByText('可能已提交，请先到列表查看')).toBeVisible()
  await expect.element(box('洞口无盖板')).not.toBeChecked()
  await pay()
  expect(await requestsOf(safetyRectificationPaid)).toHaveLength(2)
  // Once paid, a problem can't be ticked again: the click brings a message and the box stays
  // empty.
  await userEvent.click(box('洞口无盖板'))
  await expect.element(page.getByText('已扫码')).toBeVisible()
  await expect.element(box('洞口无盖板')).not.toBeChecked()
})

test('a patrol of yesterday that is approved today stays where it was', async () => {
  await openWaiting('李建军的安全日常巡检', 'manager')
  await expect.element(page.getByText('洞口盖板松动')).toBeVisible()
  await expect.element(page.getByText('工程名称')).toBeVisible()
  await takeStep('同意')
  const [approval] = await requestsOf(saveOrUpdateAppDailyInspect)
  // The list is asked for by day, so an approval that sent today's date would move the patrol out
  // of yesterday's list.
  expect(approval).toMatchObject({ checkDate: fun_date(-1), processParam: { processHandlerParams: { action: 'agree' } } })
  expect(approval).not.toHaveProperty('transferTaskDto')
  const { data } = await post<object[]>(listAppDailyInspect, { checkDate: fun_date(-1), dataType: '0', type: '0' })
  expect(data).toMatchObject([{ problemDescriptionList: ['洞口盖板松动'], flowStatus: 'over' }])
})

test('a problem that says nothing is not ordered by an approver, when a PC has ordered another one', async () => {
  await signIn('manager')
  // The default turns a missing task into an undefined id instead of an error while destructuring.
  const [{ businessId } = {}] = await waitingFor('李建军的安全日常巡检')
  const { data } = await post<Patrol>(getDailyInspect, { inspectId: businessId })
  const [problem] = data.inspectContentList
  // Two copies of one problem: the first is ordered to be put right, the second says nothing about
  // it.
  const inspectContentList = ['1', undefined].map((whetherRectification) => ({ ...problem, whetherRectification }))
  // The patrol itself says '0', against its first problem, and both of the next two reads get this
  // answer.
  await answerWith(getDailyInspect, { answer: { data: { ...data, whetherRectification: '0', inspectContentList } }, times: 2 })
  await openWaiting('李建军的安全日常巡检', 'manager')
  await takeStep('同意')
  // One ordered problem is enough to turn the patrol's '0' into '1', while the silent problem is
  // sent as an explicit '0' and not as ordered.
  expect(await requestsOf(saveOrUpdateAppDailyInspect)).toMatchObject([
    { whetherRectification: '1', inspectContentList: [{ whetherRectification: '1' }, { whetherRectification: '0' }] },
  ])
})

test('a patrol that was sent back is opened whole, and by what has become of it', async () => {
  // Run at the time of the call, so it reads the list as whoever is signed in then.
  const find = async () => (await post<{ inspectId: string }[]>(listAppDailyInspect, { checkDate: fun_date(-1), dataType: '0', type: '0' })).data[0]!
  await signIn('engineer')
  await chooseProject('')
  showPage('/pages/securityMgmt/everyDay/index', { dataType: '0' })
  // The arrow leads to the nearest earlier day with patrols, which is yesterday here.
  await userEvent.click(page.getByRole('button', { name: '往前' }))
  await expect.element(page.getByText('1、洞口盖板松动')).toBeVisible()

  // The list stands open meanwhile.
  await signIn('manager')
  const { data } = await post<object>(getDailyInspect, await find())
  // Sends the patrol back to the root of its flow, behind the back of the list that was loaded
  // before.
  await post(saveOrUpdateAppDailyInspect, { ...data, processParam: { processHandlerParams: { action: 'recall', targetNode: 'root' } } })
  await signIn('engineer')
  await chooseProject('')
  await userEvent.click(page.getByText('1、洞口盖板松动'))
  // The old row still opens an editable form, so the page goes by the patrol's present state and
  // not by what the list knew.
  await expect.element(field('问题描述')).toHaveValue('洞口盖板松动')

  showPage('/pages/securityMgmt/everyDay/index', { dataType: '0' })
  await userEvent.click(page.getByRole('button', { name: '往前' }))
  await expect.element(page.getByText('待提交')).toBeVisible()
  await userEvent.click(page.getByText('1、洞口盖板松动'))
  await submit()
  // The manager's own post went to the same endpoint, so the engineer's submission is the last
  // request.
  expect((await requestsOf(saveOrUpdateAppDailyInspect)).at(-1)).toMatchObject({ status: '1', inspectContentList: [{ problemDescription: '洞口盖板松动' }] })
})

// Two of the problems stay with the team of the stored patrol; the one in the middle goes to
// another team and is the only one with a fine.
describe('three problems of two teams', () => {
  const title = '日常巡检-问题整改'
  const yesterday = async () => (await post<{ inspectId: string }[]>(listAppDailyInspect, { checkDate: fun_date(-1), dataType: '0', type: '0' })).data[0]!
  const read = async () => (await post<Patrol>(getDailyInspect, await yesterday())).data

  beforeEach(async () => {
    // Signed in just to learn the id of the second team's user; the store holds it until the next
    // sign-in.
    await signIn('郝铁筋')
    const other = { rectificationTeamId: store.user.userId, rectificationTeamName: '郝铁筋' }
    await signIn('manager')
    const patrol = await read()
    const [problem] = patrol.inspectContentList
    const fine = { appPunishment: '1', whetherPunishment: '02', punishmentAmount: 200 }
    // The id is cleared after both spreads, so that a copy counts as a new problem and not as the
    // one it was made from.
    const add = (problemDescription: string, more = {}) => ({ ...problem, problemDescription, ...more, contentId: undefined })
    const inspectContentList = [problem, add('临边无护栏', { ...other, ...fine }), add('踢脚板缺失')]
    const processParam = { processHandlerParams: { action: 'agree' } }
    // Adding the problems and approving are one save, so the tasks are handed out for all three.
    await post(saveOrUpdateAppDailyInspect, { ...patrol, inspectContentList, appPunishment: '1', whetherPunishment: '02', processParam })
  })

  /** From a tab of the patrols' list, where the text is that of a problem. */
  async function openListed(userName: string, tab: string, problem: string) {
    await signIn(userName)
    await chooseProject('')
    showPage('/pages/securityMgmt/everyDay/index', { dataType: '0' })
    // The records are shown by day and open with today, so this tab needs a step back to
    // yesterday.
    if (tab === '巡检记录') await userEvent.click(page.getByRole('button', { name: '往前' }))
    else await userEvent.click(page.getByText(tab))
    // The number before the text is left out, since it depends on the problem's place in the row.
    await userEvent.click(page.getByText(`、${problem}`))
    // The page before may still be in the document, hence the last match.
    await expect.element(page.getByText('流程信息').last()).toBeVisible()
  }
  async function expectReadOnly(userName: string) {
    await openListed(userName, '巡检记录', '洞口盖板松动')
    // These absences mean something because openListed has waited for the form to be loaded.
    for (const name of ['提交', '同意']) await expect.element(button(name)).not.toBeInTheDocument()
    await expect.element(page.getByText('整改照片')).not.toBeInTheDocument()
  }

  test.each(['待办', '整改通知'])('are put right and reviewed from %s, and only shown in the records', async (way) => {
    // A task is found by its title, so the problem matters only on the way through the list.
    const open = (userName: string, problem: string) => (way === '待办' ? openWaiting(title, userName) : openListed(userName, way, problem))
    await expectReadOnly('罗大锤')
    for (const [rectifier, problem, count] of [
      ['罗大锤', '洞口盖板松动', 2],
      ['郝铁筋', '临边无护栏', 1],
    ] as const) {
      await open(rectifier, problem)
      // A rectifier gets fields for his own problems alone: two for the first team, one for the
      // second.
      await expect.element(field('整改照片')).toHaveLength(count)
      await userEvent.click(button('提交'))
      await expect.element(page.getByText('表单字段未填完，请检查后再操作')).toBeVisible()
      for (let place = 0; place < count; place++) {
        await addPhoto('整改照片', place)
        // One more photo can be deleted after each round, which shows that the upload for this
        // place is done before the next begins.
        await expect.element(page.getByLabelText('删除照片1')).toHaveLength(place + 1)
      }
      await takeStep('提交')
      // The first team's problems carry no fine, yet the patrol stays fined. If recall summed up
      // at this stage, it would see those two problems alone and turn appPunishment into '0'.
      expect((await requestsOf(saveOrUpdateAppDailyInspect)).at(-1)).toMatchObject({ baseCode: '2', appPunishment: '1', whetherPunishment: '02' })

      // A review waits for the engineer by now, but the records still offer no step to take.
      await expectReadOnly('engineer')
      await open('engineer', problem)
      // Without the exact match '合格' would also find '不合格', and nth would land on the wrong radio.
      for (let place = 0; place < count; place++) await userEvent.click(page.getByRole('radio', { name: '合格', exact: true }).nth(place))
      await takeStep('提交')
    }
    const photos = { rectificationPhotoList: [{}], reviewOpinions: '0' }
    // Read from the server after both teams are through: each of the three has one photo and a
    // passed review, and the fine has outlasted all the saves.
    expect(await read()).toMatchObject({ teamFlowStatus: 'over', appPunishment: '1', inspectContentList: [photos, photos, photos] })
  })
})

test('a draft that was stored without a project belongs to the one in the header', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  const { data: patrols } = await post<{ inspectId: string }[]>(listAppDailyInspect, { checkDate: fun_date(0), dataType: '0', type: '0' })
  const { inspectId: id } = patrols[0]!
  const { data } = await post<Patrol>(getDailyInspect, { inspectId: id })
  await answerWith(getDailyInspect, { answer: { code: 0, data: { ...data, engineeringId: '' } } })
  showPage('/pages/securityMgmt/everyDay/add', { source: '1', type: 'add', id, dataType: '0' })
  await pick('楼栋/地下室', '2#楼')
  await submit()
  // Even a single draft is submitted through the merging endpoint, with the project that the
  // header shows.
  expect((await requestsOf(mergeAppDailyInspect)).at(-1)).toMatchObject({
    engineeringId: store.engineerInfo.engineeringId,
    inspectContentList: [{ buildingBasement: '2#楼' }],
  })
})

test('the list tells a patrol that was refused from one that was approved', async () => {
  await openWaiting('李建军的安全日常巡检', 'manager')
  await userEvent.click(button('拒绝'))
  await userEvent.fill(field('处理意见'), '重复')
  await userEvent.click(button('确定'))
  await agree()
  await expect.element(page.getByRole('alert')).toHaveTextContent('提交成功')
  await chooseProject('')
  showPage('/pages/securityMgmt/everyDay/index', { dataType: '0' })
  // The refused patrol is one of yesterday, so today's list wouldn't show it.
  await userEvent.click(page.getByRole('button', { name: '往前' }))
  await expect.element(page.getByText('已拒绝')).toBeVisible()
})

test('what was typed for one of two rectifications outlives a look at the other', async () => {
  await signIn('郝铁筋')
  const team = { rectificationTeamId: store.user.userId, rectificationTeamName: '郝铁筋' }
  await signIn('manager')
  const { data: patrols } = await post<Patrol[]>(listAppDailyInspect, { checkDate: fun_date(-1), dataType: '0', type: '0' })
  const { data: patrol } = await post<Patrol>(getDailyInspect, patrols[0])
  const [problem] = patrol.inspectContentList
  // One patrol with a problem for each of two teams, so that two tasks share the same patrol id.
  const inspectContentList = [problem, { ...problem, contentId: undefined, ...team }]
  await post(saveOrUpdateAppDailyInspect, { ...patrol, inspectContentList, processParam: { processHandlerParams: { action: 'agree' } } })
  // Both teams finish before the engineer looks, which leaves him two reviews at the same time.
  for (const rectifier of ['罗大锤', '郝铁筋']) {
    await openWaiting('日常巡检-问题整改', rectifier)
    await showRectified()
    await takeStep('提交')
  }
  await signIn('engineer')
  const reviews = await waitingFor('日常巡检-问题整改')
  // Leaves the review that was open by way of another page, then opens the row as the to-do list
  // does.
  const open = async (review: TodoRow) => {
    showPage('/pages/index/components/QrCodeView')
    await openRow(review, { tab: 0 })
    await expect.element(page.getByText('流程信息').last()).toBeVisible()
  }
  const fails = page.getByRole('radio', { name: '不合格', exact: true })
  await open(reviews[0]!)
  await userEvent.click(fails)
  // Nothing was submitted: the mark has to outlive the sign-out as something merely typed.
  await loginOut(false)
  await signIn('engineer')
  await open(reviews[1]!)
  // Both reviews belong to one patrol, so this fails if what was typed is kept by patrol instead
  // of by task.
  await expect.element(fails).not.toBeChecked()
  await open(reviews[0]!)
  await expect.element(fails).toBeChecked()
})

test('a patrol with consequences goes on to its notice, which asks for them', async () => {
  await signIn('engineer')
  // The kind is marked '1' and the form opens with '0', so startWith leaves it out and the user
  // has to pick one.
  store.typeItem = { serialNumber: '02', dictName: '模板工程', dataType: '1' }
  store.cameraList = [{ fileId: '1', fileUrl: '/upload/1.png' }]
  newForm()
  // The last choice was for a patrol of quality.
  await pick('问题类型', '临时用电')
  await fillIn('电缆拖地', '是')
  await userEvent.click(button('提交'))
  await expect.element(page.getByRole('heading', { name: '处罚通知' })).toBeVisible()
  // The notice asks for the punishment alone, since no rectification was ordered. '无处罚' isn't
  // offered, as the user has just said that there is one.
  await expect.element(page.getByText('整改期限')).not.toBeInTheDocument()
  await expect.element(page.getByText('无处罚')).not.toBeInTheDocument()
  // The patrol travels as JSON in the page's query, where an unescaped & or # would cut the text
  // short.
  await userEvent.fill(field('问题描述').last(), '电缆拖地 & 浸水#2')
  await punish(0, '罗大锤', '罚款', '150.5')

  // The kind of problem can only be corrected on the page before. The phone's back leaves the number's field focused.
  pressBack()
  await expect.element(field('问题描述')).toHaveValue('电缆拖地 & 浸水#2')
  await pick('问题类型', '安全防护')
  await userEvent.click(button('提交'))
  await expect.element(heading('处罚通知')).toBeVisible()
  // What was entered on the notice goes back to the form and comes along again, so correcting the
  // kind doesn't cost the fine.
  await expect.element(field('罚款金额(元)')).toHaveValue('150.5')

  await userEvent.click(button('返回'))
  // Taking the punishment back drops its details: after '否' and '是' the notice asks for team and
  // amount anew, and 80 is sent in place of 150.5.
  await choose('是否处罚', '否')
  await choose('是否处罚', '是')
  await userEvent.click(button('提交'))
  await expect.element(field('责任班组')).toHaveTextContent('请选择')
  await expect.element(field('罚款金额(元)')).not.toBeInTheDocument()
  await punish(0, '罗大锤', '罚款', '80')
  await submit()
  const [{ inspectContentList, ...record } = {}] = await requestsOf(saveOrUpdateAppDailyInspect)
  expect(record).toMatchObject({ status: '1', dataType: '0', punishmentAmount: 80, whetherRectification: '0', processParam: { processStartParams: {} } })
  // The corrected kind and the text from the notice are both in, and the supplier came along with
  // the chosen team.
  expect(inspectContentList).toMatchObject([{ typeName: '安全防护', problemDescription: '电缆拖地 & 浸水#2', supplierName: '杭州众诚劳务有限公司' }])
  await expect.element(page.getByText('合并提交')).toBeVisible()
  // The form and its notice have left the stack, so going back from the list leads home and not
  // into a patrol that was sent.
  expect(pages.map(({ route }) => route)).toEqual(['pages/index/index', 'pages/securityMgmt/everyDay/index'])
})

test('a patrol goes on to its notice once its photo is in, and with it', async () => {
  await signIn('engineer')
  await answerWith(uploadUrl, { held: true })
  await begin()
  await fillIn('电缆拖地', '是')
  await userEvent.click(button('提交'))
  await expect.element(page.getByRole('status').filter({ hasText: '上传中...' })).toBeVisible()
  // Looked up at once instead of awaited, since the notice must not be there while the upload is
  // held.
  expect(heading('处罚通知').elements()).toEqual([])
  await release()
  await expect.element(heading('处罚通知')).toBeVisible()
  await punish(0, '罗大锤', '罚款', '80')
  // The phone ends the app: the next start leads back to the notice alone.
  seeAgain()
  await takePages(() => {
    const { route, query } = returnToKept()!
    showPage(route, query)
  })
  await submit()
  // What was sent isn't offered as a patrol that waits.
  await expect.poll(() => keptOn('pages/securityMgmt/everyDay/add')).toEqual([])
  const [{ inspectContentList } = {}] = await requestsOf(saveOrUpdateAppDailyInspect)
  // The photo goes out with a path from the server. A local address of the picture wouldn't start
  // with a slash.
  expect(inspectContentList).toMatchObject([{ problemPhotoList: [{ fileUrl: expect.stringMatching(/^\//) }] }])
  await expect.element(page.getByText('合并提交')).toBeVisible()
})

test('a patrol can be begun in a basement', async () => {
  // With no kinds remembered, the dialog depends on the server, whose first answer is lost; the
  // retry gets them.
  removeStorage('patrolKinds')
  await signIn('engineer')
  await answerWith(sysDictList, { answer: 'lost' })
  showPage('/pages/index/index')
  await userEvent.click(page.getByRole('button', { name: '安全巡检' }))
  await userEvent.click(button('点按重试'))
  await expect.element(page.getByText('安全防护')).toBeVisible()

  // Replaces the getter, so the page believes itself offline. The kinds fetched a moment ago must
  // still be shown.
  const network = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  showPage('/pages/index/index')
  await userEvent.click(page.getByRole('button', { name: '安全巡检' }))
  await expect.element(page.getByText('安全防护')).toBeVisible()
  network.mockRestore()
})

test('a patrol is there again with its photo when the sign-in ends while that is being sent', async () => {
  await signIn('engineer')
  await answerWith(uploadUrl, { held: true })
  await begin()
  // The upload has to be on its way before the sign-in ends, or there would be nothing to
  // interrupt.
  await expect.element(page.getByRole('progressbar')).toBeVisible()
  keep('user', {})
  restartAt('/pages/login/login')
  // The answer comes when the login page is shown and the form is gone, and must still find its
  // way into the kept patrol.
  await release()
  await signIn('engineer')
  const { route, query } = returnToKept()!
  showPage(route, query)
  // It has arrived meanwhile.
  await expect.element(page.getByLabelText('删除照片1')).toBeVisible()
  await expect.element(field('问题类型')).toHaveTextContent('安全防护')
})

test('a patrol whose answer was lost never takes the place of the next photo, nor that to its project', async () => {
  // Hides the outer begin: the photo is put into the store directly, so no camera and no upload
  // are involved.
  const begin = (fileId: string) => {
    store.cameraList = [{ fileId, fileUrl: `/upload/${fileId}.png` }]
    newForm()
  }
  await signIn('engineer')
  await chooseProject('锦绣新城')
  begin('1')
  await pick('问题类型', '临时用电')
  await fillIn('电缆拖地', '否')
  // The unreadable answer leaves it open whether the patrol was saved, so it is kept.
  await answerWith(saveOrUpdateAppDailyInspect, { answer: 'text' })
  await userEvent.click(button('提交'))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  await expect.element(page.getByText('可能已提交，请先到列表查看')).toBeVisible()

  await chooseProject('云湖花园')
  begin('2')
  // Giving up the old patrol clears its text, but neither the new photo nor the project chosen
  // since may go with it.
  await userEvent.click(button('放弃'))
  await expect.element(field('问题描述')).toHaveValue('')
  expect(store.engineerInfo.engineeringName).toBe('云湖花园一期')
  await expect.element(page.getByLabelText('删除照片1')).toBeVisible()
})

test('a patrol is there again until its notice is known to be sent, and one of the other kind also after that', async () => {
  await signIn('engineer')
  // Left behind half filled, to see whether the safety patrol below disturbs it.
  newForm('1')
  await userEvent.fill(field('问题描述'), '蜂窝麻面')
  // As by a notice. The way back from there leads home.
  openPage('/pages/securityMgmt/everyDay/index')
  await expect.element(heading('质量巡检')).toBeVisible()
  pressBack()
  await nextTick()
  // Without a kind in the store the form asks for one, whatever was chosen earlier.
  store.typeItem = {}
  store.cameraList = [{ fileId: '1', fileUrl: '/upload/1.png' }]
  newForm()
  await pick('问题类型', '临时用电')
  await fillIn('电缆拖地', '是')
  // With fill it is the first attempt, which enters the fine. Without it the patrol was restored:
  // the user has to confirm a warning about sending twice, and the fine must be there already.
  async function notify(fill?: () => Promise<void>) {
    await userEvent.click(button('提交'))
    // The team may have its fine already.
    if (!fill) {
      await expect.element(page.getByText('上次可能已保存或提交，请先到列表查看，以免重复。')).toBeVisible()
      await userEvent.click(button('确定'))
    }
    await expect.element(page.getByRole('heading', { name: '处罚通知' })).toBeVisible()
    await fill?.()
    await expect.element(field('罚款金额(元)')).toHaveValue('150.5')
    await userEvent.click(button('提交'))
    await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  }
  await answerWith(saveOrUpdateAppDailyInspect, { answer: 'text' })
  await notify(() => punish(0, '罗大锤', '罚款', '150.5'))
  await expect.element(page.getByText('可能已提交，请先到列表查看')).toBeVisible()
  // Twice, for the notice and the form below it; the tick lets the first step take effect before
  // the second.
  for (let left = 0; left < 2; left++) {
    pressBack()
    await nextTick()
  }

  newForm()
  await userEvent.click(button('恢复'))
  await expect.element(field('问题描述')).toHaveValue('电缆拖地')
  await notify()
  await expect.element(page.getByText('合并提交')).toBeVisible()
  // Now that the answer was readable, the safety patrol is forgotten and the form opens blank. The
  // quality patrol is kept separately and still has its text.
  newForm()
  await expect.element(field('问题描述')).toHaveValue('')
  newForm('1')
  await expect.element(field('问题描述')).toHaveValue('蜂窝麻面')
})

test('a list that stands open past midnight goes on with the new day, and leaves a chosen one alone', async () => {
  // Only the date is faked, so that waiting and polling go on with real timers, and the faked
  // clock keeps running.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  const passMidnight = () => vi.setSystemTime(Date.now() + 24 * 3_600_000)
  // Works out the date when it is called: after passMidnight, title(0) is the new day.
  const title = (days: number) => page.getByRole('button', { name: parseTime(fun_date(days), '{y}年{m}月{d}日')! })
  await signIn('engineer')
  await chooseProject('')
  showPage('/pages/securityMgmt/everyDay/index', { dataType: '0' })
  await expect.element(title(0)).toBeVisible()
  passMidnight()
  // As a form does that goes back to the list.
  void pages.at(-1)!.operations.getList!(1)
  await expect.element(title(0)).toBeVisible()
  await expect.element(button('合并提交')).toBeVisible()
  // The heading alone could change without the rows, so the last request must ask for the new day
  // too.
  await expect.poll(async () => (await requestsOf(listAppDailyInspect)).at(-1)).toMatchObject({ checkDate: fun_date(0) })
  // The phone is put away while the list is still loading.
  await answerWith(listAppDailyInspect, { held: true })
  void pages.at(-1)!.operations.getList!(1)
  // A day passes while the answer is held. Seeing the page again must move it on without waiting
  // for that answer.
  passMidnight()
  seeAgain()
  await expect.element(title(0)).toBeVisible()
  await release()

  await userEvent.click(page.getByRole('button', { name: '往前' }))
  // Merging is offered for today alone, so its button is gone on an earlier day.
  await expect.element(button('合并提交')).not.toBeInTheDocument()
  passMidnight()
  await userEvent.click(page.getByRole('button', { name: '往后' }))
  // With D as the day of the start, the clock is at D+3 by now. The arrow leads to D+2, which was
  // today when the page last looked, so the title is that of yesterday and must not jump on to
  // D+3.
  await expect.element(title(-1)).toBeVisible()
  await expect.element(button('合并提交')).not.toBeInTheDocument()
})
