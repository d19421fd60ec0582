/*
 * Plays second-tier flows through in a browser: inspections, refunds, accountings, late tasks and
 * certificates. Most tests open a waiting task as one person after another and then check the last
 * request or what the page still shows. Some replace a server answer through `answerWith` before
 * the page asks for it, to bring about failures, outdated data or records in a particular state.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import { get, post } from '@/common/request'
import { currentTime } from '@/common/time'
import { addPhoto, showRectified } from '../../../../../tests/inspections'
import { goBack, pages } from '@/platform/pages'
import { store } from '@/store'
import {
  agree,
  answerWith,
  attach,
  button,
  buttons,
  chooseToday,
  field,
  freshServer,
  heading,
  openWaiting,
  passOn,
  pickAndConfirm,
  requestsOf,
  sendBack,
  showPage,
  signIn,
  submit,
  takeStep,
  waitingFor,
} from '../../../../../tests/screen'

beforeEach(freshServer)

test('what an inspection found is put right and reviewed, and its own files stay the same', async () => {
  const title = '安全质量巡检：义乌'
  await openWaiting(title, 'manager')
  expect(page.getByText('整改照片').elements()).toHaveLength(0)
  await takeStep('同意')

  await openWaiting(title, 'engineer')
  // The task moves to a colleague, who then has to open it himself.
  await passOn('凤施工', '本周休假')
  await openWaiting(title, '凤施工')
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空')).toBeVisible()
  await showRectified()
  await takeStep('提交', () => attach('整改说明.pdf'))

  await openWaiting(title, '赵铁柱')
  // A locator searches anew at each use, so this one also serves for the page that the reviewer
  // opens later.
  const failed = page.getByRole('radio', { name: '不合格' }).first()
  await userEvent.click(failed)
  await sendBack('焊缝仍有毛刺', '整改回复')

  await openWaiting(title, 'engineer')
  await takeStep('提交')
  await openWaiting(title, '赵铁柱')
  // The verdict of the first review must not be preset once the problem has been put right again.
  await expect.element(failed).not.toBeChecked()
  // `exact` is needed because 不合格 contains 合格, and a partial match would click the failing choices
  // too.
  for (const passed of page.getByRole('radio', { name: '合格', exact: true }).all()) await userEvent.click(passed)
  await takeStep('同意', () => attach('复核记录.pdf'))

  const sent = (await requestsOf<{ id: string; fileInfoList: object[] }>(api.dailyInspectSaveOrUpdateDailyInspect)).at(-1)!
  // Files attached during the steps must not join the inspection's own list, which keeps its two.
  // The page opened next still shows all four.
  expect(sent.fileInfoList).toHaveLength(2)
  showPage('/components/toDoComponents/secondary/inspection/index', { id: sent.id, type: 'detail', businessCode: 's_daily_inspect' })
  await expect.element(page.getByText('复核记录.pdf')).toBeVisible()
  for (const name of ['二级巡检附件.pdf', '现场照片.png', '整改说明.pdf']) await expect.element(page.getByText(name)).toBeVisible()
  await expect.element(page.getByText('合格', { exact: true }).first()).toBeVisible()
})

test('two people put right what is theirs at the same time, and neither takes away what the other has shown', async () => {
  const title = '安全质量巡检：东阳'
  await openWaiting(title, 'manager')
  await takeStep('同意')
  await openWaiting(title, '凤施工')
  // Keeps the record as it stands before the engineer shows his work, to be served later as an
  // outdated copy.
  const early = await post<{ inspectContentList: { rectificationUserId: string }[] }>(api.dailyInspectGetDailyInspect, { dataId: pages.at(-1)!.query.id })
  // One of the problems is for both.
  early.data.inspectContentList[0]!.rectificationUserId += `,${store.user.userId}`
  await openWaiting(title, 'engineer')
  await showRectified()
  await takeStep('提交')
  // What the other has had open since before.
  await answerWith(api.dailyInspectGetDailyInspect, { answer: early })
  await openWaiting(title, '凤施工')
  // In the outdated copy the first problem is his as well, so he adds a photo to both.
  for (const problem of [0, 1]) await addPhoto('整改照片', problem)
  // Both uploads have to be finished before the next answer is replaced and the form is submitted.
  await expect.poll(() => page.getByLabelText('删除照片1').elements()).toHaveLength(2)
  // An unusable answer to the read that the submission makes: it must fail visibly, and the photos
  // must survive for the second attempt.
  await answerWith(api.dailyInspectGetDailyInspect, { answer: 'text' })
  await userEvent.click(button('提交'))
  await userEvent.click(button('确定'))
  await agree()
  await expect.element(page.getByText('请求失败')).toBeVisible()
  await takeStep('提交')
  const sent = (await requestsOf(api.dailyInspectSaveOrUpdateDailyInspect)).at(-1)
  const [photo, shown] = [expect.anything(), 'rectificationPhotoList']
  // The first problem ends up with the engineer's photo and his, the second with his alone. Had
  // the outdated copy been sent as it was, the first would hold only one.
  expect(sent).toMatchObject({ inspectContentList: [{ [shown]: [photo, photo] }, { [shown]: [photo] }] })
})

test('a refund is approved and paid from a chosen account; after that it is only read', async () => {
  const title = '往来款退款'
  // Leaves the cashier's page open. It is used twice, because the cashier sends the refund back to
  // the approval step in between.
  const approve = async () => {
    await openWaiting(title, '魏金衡')
    await takeStep('同意')
    await openWaiting(title, '陶出纳')
  }
  const sent = async () => (await requestsOf(api.sProjectAccountRefund_insertUpdate)).at(-1)
  await approve()
  await pickAndConfirm('付款账户名称', '第一工程公司一般户')
  await sendBack('请核对', '财务总监审批')
  // An account chosen before sending back is not part of the answer, as nothing has been paid.
  expect((await sent())!.fstockId).toBeUndefined()
  await approve()
  // Taken while the task is still waiting, so that the page can later be opened as from an
  // outdated list.
  const { query } = pages.at(-1)!
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空').first()).toBeVisible()
  await pickAndConfirm('付款账户名称', '第一工程公司一般户')
  await expect.element(page.getByText('33001616135053028888')).toBeVisible()
  await chooseToday('退款日期')
  await attach('回单.pdf')
  await takeStep('提交')
  // Only the account's name was picked; its id and bank have to come along with it.
  expect(await sent()).toMatchObject({
    fstockId: '680000000000000002',
    payAccountName: '第一工程公司一般户',
    payBank: expect.stringContaining('银行'),
    status: 1,
  })

  // From a list that still has it.
  showPage('/components/toDoComponents/secondary/finance/transBackAdd', query)
  await expect.element(page.getByText('回单.pdf')).toBeVisible()
  await expect.element(page.getByText('第一工程公司一般户')).toBeVisible()
  // The query still says the task is waiting, so it is the finished phase of the record that
  // leaves no field and no button.
  expect(field('付款账户名称').elements()).toHaveLength(0)
  expect(buttons('提交').elements()).toHaveLength(0)
})

test('the records behind the amounts of an accounting are opened, and left again', async () => {
  const top = () => pages.at(-1)!.route
  // Waits until the accounting is on top again, since the next click is meant for that page and
  // not for the one being left.
  const back = async () => {
    await goBack()
    await expect.poll(top).toBe('components/toDoComponents/secondary/finance/projectFinanceCal')
  }
  await openWaiting('业务分配利润付款', '魏金衡')
  await userEvent.click(page.getByText(/^HS-/).last())
  await userEvent.click(page.getByText('3,000,000.00').first())
  await expect.element(page.getByText('1,800,000.00').last()).toBeVisible()
  await userEvent.click(page.getByRole('tab').nth(1))
  await expect.element(page.getByText('银行承兑汇票')).toBeVisible()
  await back()

  await userEvent.click(page.getByText('5,000,000.00').first())
  await expect.element(page.getByText('开票内容').last()).toBeVisible()
  // The viewer only shows records, whatever the task it was opened from still asks for.
  expect(buttons('提交').elements()).toHaveLength(0)
  await back()

  await userEvent.click(page.getByText(/^JK-/))
  await expect.element(heading('项目借款')).toBeVisible()
  await back()
})

test('a viewer without records can be left, and asks again after a failure', async () => {
  await signIn('manager')
  // Set before the page opens, so that its first request fails and the retry gets the regular
  // answer, an empty one.
  await answerWith(api.sFinanceCollection_listCollectionDate, { answer: 500 })
  showPage('/components/toDoComponents/secondary/finance/components/tabsDetail', { ids: '1', detailType: 'collection' })
  await userEvent.click(page.getByRole('button', { name: '点按重试' }))
  await expect.element(page.getByText('暂无信息').first()).toBeVisible()
  // The title follows from `detailType`, as the query has none.
  await expect.element(heading('项目收款')).toBeVisible()
})

test('a task that was done late needs a reason, one in time has none', async () => {
  await signIn('manager')
  const open = async (title: string, planned = {}) => {
    const [row] = await waitingFor(title)
    const { data } = await get<object>(api.nodeScheduleManagementDelayTaskDetail, { id: row!.businessId })
    // The real record is served with the fields in `planned` laid over it, so a test can move the
    // planned date without touching anything else.
    await answerWith(api.nodeScheduleManagementDelayTaskDetail, { answer: { data: { ...data, ...planned } } })
    showPage('/components/toDoComponents/secondary/progress/overtime', { id: row!.businessId, type: 'add', handleType: '待处理' })
    await chooseToday('完成日期')
    await attach('验收记录.pdf')
  }
  await open('砌体工程验收')
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空')).toBeVisible()
  await userEvent.fill(field('滞后原因'), '连续降雨')
  await submit()

  // Planned for today and done today gives a difference of 0 days, so the field for the reason
  // disappears.
  await open('主体结构封顶', { endDate: currentTime() })
  expect(field('滞后原因').elements()).toHaveLength(0)
  await submit()
  // Three days late is type 1 with its reason; in time is type 2 with 0 days and a null reason.
  // Two requests in all, so the attempt without a reason was not sent.
  expect(await requestsOf(api.nodeScheduleManagementReport)).toMatchObject([
    { nodeType: 1, changeDay: 3, delayReason: '连续降雨', status: 1 },
    { nodeType: 2, changeDay: 0, delayReason: null, status: 1 },
  ])
})

test('the initiator writes off a certificate whose own flow is long over', async () => {
  await signIn('manager')
  // The write-off has a flow of its own, at its start and created by the signed-in user. The page
  // has to go by this and not by the certificate around it, which is over.
  const step = { economicWriteOffId: '7', flowStatus: 'start', createById: store.user.userId }
  const certificate = { economicCertificatesId: '1', flowStatus: 'over', historyData: '1', fileInfoList: [], economicCertificatesWriteOff: step }
  await answerWith(api.economic_certificates_write_off_detail, { answer: { data: certificate } })
  await answerWith(api.economic_certificates_write_off_save_update, { answer: { data: null } })
  const businessCode = 's_economic_certificates_write_off_pre'
  showPage('/components/toDoComponents/secondary/finance/crossCertification', { id: '7', type: 'handle', businessCode })
  await chooseToday('核销日期')
  await attach('回执.pdf')
  await submit()
  const [sent] = await requestsOf(api.economic_certificates_write_off_save_update)
  // The receipt belongs to the write-off. An empty array matches only an empty one, so the
  // certificate's own files must stay as they were.
  expect(sent).toMatchObject({
    processParam: { processStartParams: expect.anything() },
    fileInfoList: [],
    economicCertificatesWriteOff: { status: 1, processParam: { processStartParams: expect.anything() }, fileInfoList: [{ fileOriginalName: '回执.pdf' }] },
  })
})
