/*
 * Plays the steps of a tender on the screen, switching between the people who fill them in and
 * those who approve, and checks mainly which requests were sent. A step is opened either from the
 * item that waits for somebody, by title and nickname, or directly by business code and project.
 * Within a test the order counts, since a later step shows or needs what an earlier one has sent.
 * Where the sample has no fitting record, `answerWith` puts one in place of the server's answer.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import {
  bidApply_detail,
  bidInfo_add,
  bidNotice_add,
  bidOpen_add,
  bidOpen_detail,
  bidSign_add,
  marginApply_add,
  marginReturn_add,
  mgtProject_detail,
  preResult_add,
  preResult_detail,
} from '@/api'
import { pathWithId } from '@/common/request'
import { store } from '@/store'
import {
  agree,
  answerWith,
  button,
  choose,
  choosePerson,
  chooseToday,
  field,
  freshServer,
  openWaiting,
  passOn,
  pick,
  requestsOf,
  sendBack,
  showPage,
  signIn,
  submit,
  takeStep,
} from '../../../../../../tests/screen'

beforeEach(freshServer)
/** Opens a step of one of the sample's projects as an item does, also where none waits. */
async function openStep(businessCode: string, project: number, handleType = '待处理') {
  // The id is put together as text: project 0 gives "666000000000001000", project 5 ends in
  // "1005". As a number it would exceed what JavaScript holds exactly.
  showPage('/components/toDoComponents/manage/manageMgmt/handle', { id: `66600000000000${1000 + project}`, businessCode, handleType })
  // Callers go on to check that a field or button is absent, which would hold trivially for a page
  // that hasn't rendered yet.
  await expect.element(page.getByText('基本信息')).toBeVisible()
}
/** Lets somebody agree to what waits for him. */
async function approve(nickName: string, title: string, action = '同意') {
  await openWaiting(title, nickName)
  await takeStep(action)
}

test('a tender goes from the decision to bid until its bond is back', async () => {
  const project = '云湖住宅小区'
  await openWaiting(`${project}前期结果`, '谢标书')
  await choose('前期结果', '投标')
  await submit()
  await approve('戚经纬', `${project}前期结果`)

  await openWaiting(`${project}投标申请`, '谢标书')
  await choose('招标方式', '公开招标')
  await chooseToday('报名截止日期')
  await submit()
  await approve('戚经纬', `${project}投标申请`)

  await openWaiting(`${project}投标报名`, '谢标书')
  await chooseToday('报名日期')
  await chooseToday('投标截止时间')
  // Only the technical document is wanted, so it is the only one written and sealed below. The
  // choices are made one after another, in the order of the keys.
  for (const [kind, answer] of Object.entries({ 商务标: '否', 技术标: '是', 经济标: '否' })) await choose(kind, answer)
  await choosePerson('技术标负责人', '冯技明')
  await chooseToday('技术标完成期限')
  await choose('保证金方式', '自有资金')
  // Typed once here in 10,000 yuan; the bond's application and its return below both have to show
  // it as 50.00.
  await userEvent.fill(field('保证金金额(万元)'), '50')
  await chooseToday('保证金截止日期')
  await choosePerson('保证金申请人', '谢标书')
  await submit()
  await approve('戚经纬', `${project}投标报名`)

  // The document changes hands twice before it is finished: whoever is responsible gives it away,
  // the other passes it back, and the first then has to write it himself.
  await openWaiting(`${project}技术标书`, '冯技明')
  await choose('是否转办', '是')
  await choosePerson('标书编制人', '褚图南')
  await submit()
  await openWaiting(`${project}技术标书`, '褚图南')
  await passOn('冯技明', '请自行编制')
  await openWaiting(`${project}技术标书`, '冯技明')
  await chooseToday('实际完成日期')
  await takeStep('提交')
  await approve('戚经纬', `${project}技术标书`)
  await openWaiting(`${project}技术标书`, '严文秘')
  await expect.element(page.getByText('标书盖章').first()).toBeVisible()
  await chooseToday('盖章日期')
  await userEvent.click(button('提交'))
  await userEvent.click(button('确定'))
  await agree()
  // One request for each action on the document: giving it away, passing it back, submitting,
  // approving and sealing. Polled, because the last of them may still be on its way.
  await expect.poll(() => requestsOf(bidInfo_add)).toHaveLength(5)

  await openWaiting(`${project}保证金申请`, '谢标书')
  await expect.element(page.getByText('50.00')).toBeVisible()
  await userEvent.fill(field('保证金接收单位'), '杭州市公共资源交易中心')
  await userEvent.fill(field('接收单位开户行'), '中国银行')
  await userEvent.fill(field('接收单位开户账号'), '1202020019900088888')
  await userEvent.fill(field('保证金支付单位'), '示例建设集团')
  await choosePerson('保证金支付人', '陶出纳')
  await submit()
  // "2" is the value of 自有资金 in `marginWays`, carried over from the sign-up along with the amount.
  // An empty object in `toMatchObject` accepts whatever the property holds, as long as it is an
  // object.
  expect(await requestsOf(marginApply_add)).toMatchObject([{ marginWay: '2', marginMoney: 50, transferTaskDto: {} }])
  await approve('魏金衡', `${project}保证金申请`)

  await signIn('谢标书')
  await openStep('m_tender_open_pre', 0)
  // The project has no opening yet, and by `tenderRule` a record without an id is edited; the
  // button to save shows that the form is in that mode.
  await expect.element(button('保存')).toBeVisible()
  await chooseToday('开标时间')
  await pick('投标结果', '未中标')
  await userEvent.click(field('劳动关系归属'))
  // The name may occur more than once in the dialog, and a click needs a locator that resolves to
  // a single element.
  await userEvent.click(page.getByRole('dialog').getByText('第一工程公司').last())
  await userEvent.click(button('确定'))
  await submit()
  // The result goes out as its value, and the time with its seconds set to 00.
  expect(await requestsOf(bidOpen_add)).toMatchObject([{ status: 1, tenderResult: '2', tenderOpenTime: expect.stringMatching(/ \d\d:\d\d:00$/) }])

  await openWaiting(`${project}保证金返还`)
  await expect.element(page.getByText('50.00')).toBeVisible()
  // Nobody has typed this here: it is the unit that paid the bond, as entered in the application
  // above.
  expect(field('保证金返还单位').element()).toHaveProperty('value', '示例建设集团')
  await chooseToday('返还日期')
  await userEvent.fill(field('返还金额(万元)'), '50')
  await submit()
  expect(await requestsOf(marginReturn_add)).toMatchObject([{ marginMoney: 50, returnMoney: 50 }])
})

test('nobody has to approve that a project is not tendered for', async () => {
  await signIn('谢标书')
  await openStep('m_pre_result_pre', 0)
  await choose('前期结果', '不投标')
  await submit()
  const [sent] = await requestsOf(preResult_add)
  expect(sent).toMatchObject({ status: 1, tenderStatus: '2', processStartDto: {} })
  // Needs an assertion of its own, because `toMatchObject` ignores properties that it isn't told
  // about.
  expect(sent).not.toHaveProperty('processParam')
})

test('a decision that has come back is corrected', async () => {
  const title = '越城门急诊医技综合楼扩建工程前期结果'
  await openWaiting(title, '戚经纬')
  await sendBack('请核实')
  await openWaiting(title, '谢标书')
  await userEvent.fill(field('备注'), '已核实')
  await submit()
  // The first request is the one that sent the decision back, and `{}` lets it hold anything. The
  // array still has to match in length, so the correction must be sent exactly once.
  expect(await requestsOf(preResult_add)).toMatchObject([{}, { status: 1, remark: '已核实' }])
})

test('a document that came back and is given to somebody else has no date until he has written it', async () => {
  const title = '云湖商业中心技术标书'
  await openWaiting(title, '冯技明')
  await choose('是否转办', '是')
  await choosePerson('标书编制人', '褚图南')
  await submit()
  await openWaiting(title, '褚图南')
  await chooseToday('实际完成日期')
  await takeStep('提交')
  await openWaiting(title, '戚经纬')
  await sendBack('缺少图纸')
  await openWaiting(title, '冯技明')
  await choosePerson('标书编制人', '杨成本')
  await submit()
  // The date chosen by the previous writer has to be cleared explicitly with null. Only the last
  // request counts, as the earlier ones belong to the first round.
  expect((await requestsOf(bidInfo_add)).at(-1)).toMatchObject({ tenderEstablishmentPersonName: '杨成本', completeDate: null })
})

// The title uses up the first two columns; the others are the step's code, the path of its record
// and the ids that tell the two cases apart.
test.each([
  ['a decision', 'nobody whose turn it is', 'm_pre_result', preResult_detail, { preResultId: '1' }],
  ['an application', 'its approver', 'm_tender_apply', bidApply_detail, { tenderApplyId: '1', nextStepPersonId: '2' }],
] as const)('%s that has come back is corrected also where it names %s', async (_what, _whom, code, detail, more) => {
  await signIn('谢标书')
  // The project must hold the id of the step's record, or the form would begin a new one instead
  // of loading it.
  await answerWith(pathWithId(mgtProject_detail, '666000000000001000'), { answer: { data: { projectId: '1', ...more } } })
  // Its `status` still says submitted, so only `flowStatus` shows that it is back at the start. It
  // repeats the record's id, without which it would count as new and be editable anyway. The
  // creator is read from the store, hence after signing in.
  const returned = { status: '1', endStatus: '0', flowStatus: 'start', createById: store.user.userId, ...more }
  await answerWith(pathWithId(detail, '1'), { answer: { data: returned } })
  await openStep(code, 0)
  await expect.element(button('保存')).toBeVisible()
})

test('a bond goes to its approvers though nobody has signed up in the app', async () => {
  await signIn('谢标书')
  await openStep('m_margin_apply_pre', 5)
  // The approver has to be there before anything is filled in, although the project has no sign-up
  // to take details from.
  await expect.element(page.getByText('魏金衡')).toBeVisible()
  await userEvent.fill(field('保函接收单位'), '招标办')
  await userEvent.fill(field('保函交付单位'), '示例建设集团')
  await choosePerson('保函交付人', '陶出纳')
  await submit()
  expect(await requestsOf(marginApply_add)).toMatchObject([{ processParam: { processStartParams: {} } }])
})

test('a sign-up keeps nothing of what it no longer says', async () => {
  await signIn('谢标书')
  await openStep('m_tender_sign_up_pre', 6)
  await choose('技术标', '是')
  await choosePerson('技术标负责人', '冯技明')
  await choose('保证金方式', '自有资金')
  await userEvent.fill(field('保证金金额(万元)'), '50')
  await chooseToday('保证金截止日期')
  await choose('保证金方式', '保函')
  // The deadline is relabelled with the way chosen, so this waits until the form has followed the
  // change.
  await expect.element(field('保函截止日期')).toBeVisible()
  await choose('技术标', '否')
  await userEvent.click(button('提交'))
  await userEvent.click(button('保存'))
  // The person and the amount belong to answers that were taken back, so they are sent empty. The
  // deadline stays, because a 保函 has one too.
  await expect.poll(() => requestsOf(bidSign_add)).toMatchObject([{ technologyPersonId: '', marginMoney: null, marginEndDate: expect.any(String) }])
})

test('a saved notice can be gone on with from the handled items, by its creator alone', async () => {
  await signIn('谢标书')
  await openStep('m_winning_notification_pre', 0)
  await chooseToday('中标通知书日期')
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(bidNotice_add)).toMatchObject([{ status: 0, winningNotificationTime: expect.stringMatching(/:00$/) }])
  // Handled items normally open for reading; a notice with status 0 is still a draft, so its
  // creator gets the form again.
  await openStep('m_winning_notification', 0, '已处理')
  await expect.element(button('提交')).toBeVisible()
  await signIn('戚经纬')
  await openStep('m_winning_notification', 0)
  await expect.element(field('中标通知书日期')).not.toBeInTheDocument()
})

test('nobody sends an opening that its creator has only saved', async () => {
  await signIn('谢标书')
  await openStep('m_tender_open_pre', 0)
  await userEvent.click(button('保存'))
  // The save has to have arrived before somebody else signs in, since the project must hold an
  // opening by then.
  await expect.poll(() => requestsOf(bidOpen_add)).toHaveLength(1)
  await signIn('戚经纬')
  // Names the signed-in user as the next person while `status` says that it was only saved: the
  // turn alone must not offer him the button.
  const opening = { tenderOpenId: '1', status: '0', endStatus: '0', createById: '2', nextStepPersonId: store.user.userId }
  await answerWith(bidOpen_detail, { answer: { data: opening } })
  await openStep('m_tender_open', 0)
  await expect.element(button('提交')).not.toBeInTheDocument()
})
