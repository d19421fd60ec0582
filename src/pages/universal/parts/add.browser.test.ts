/*
 * Runs the general approval form in the browser as different users and for different kinds of
 * approval, on a test server that can be told to fail or to give a set answer. A test signs in,
 * opens a new form or a pending record, fills it in and then looks at the screen or at the body
 * that was posted. This covers the rows that a kind brings, what is filled in when a record opens,
 * and what goes out when its handler agrees or refuses.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { generalApproval_addOrEdit, generalApproval_list, getCertificateAdministrator, listJobTypeByUserId, platDictList, unitCertificate_list } from '@/api'
import { dayjs } from '@/common/time'
import { post } from '@/common/request'
import {
  answerWith,
  button,
  choosePerson,
  chooseToday,
  freshServer,
  openWaiting,
  pick,
  requestsOf,
  sendBack,
  showPage,
  signIn,
  submit,
  takeStep,
} from '../../../../tests/screen'
import type { Approval } from './approval'

beforeEach(freshServer)

const field = (label: string) => page.getByLabelText(label)
/** Opens the record of a title, as who handles it finds it among the pending items. */
async function openApproval(title: string) {
  // The title has to be in the list that the signed-in user gets; otherwise find gives undefined
  // and reading its id throws.
  const { data } = await post<Approval[]>(generalApproval_list, { noPage: true })
  showPage('/pages/universal/add', { id: data.find((row) => row.title === title)!.id, handleType: '待处理' })
}
/**
 * Returns the body of the last save. The message of success is awaited first, since the requests
 * are read right after it.
 */
async function answer(action: string) {
  await userEvent.click(button(action))
  await userEvent.click(button('确定'))
  // Both steps are confirmed by a button of the same name. Without this wait the second tap could
  // land on the first one again.
  await expect.element(page.getByText('确认提交吗？')).toBeVisible()
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('提交成功')).toBeVisible()
  return (await requestsOf(generalApproval_addOrEdit)).at(-1)
}

test('the keeper follows the kind of certificate', async () => {
  await signIn('engineer')
  // The rows below go through the cases of findKeeper: the only keeper is taken, the earlier one
  // stays among two, two others leave the choice to the user, and a single one is taken again.
  const [one, two, three] = ['金证齐', '严文秘', '曹行简'].map((nickName) => ({ userId: nickName, nickName }))
  showPage('/pages/universal/index')
  await pick('类型', '借证申请')
  for (const [type, keepers, keeper] of [
    ['营业执照', [one], '金证齐'],
    ['资质证书', [two, one], '金证齐'],
    ['安全生产许可证', [two, three], '请选择'],
    ['营业执照', [three], '曹行简'],
  ] as const) {
    // The answer has to be in place before the type is picked, because picking it starts the
    // search for a keeper.
    await answerWith(getCertificateAdministrator, { answer: { data: keepers } })
    await pick('证件类型', type)
    await expect.element(field('证章管理人')).toHaveTextContent(keeper)
  }
  // findKeeper empties the keeper before it asks, so a failing request leaves 请选择 and not the
  // keeper of the former type.
  await answerWith(getCertificateAdministrator, { answer: 500 })
  await pick('证件类型', '资质证书')
  await expect.element(field('证章管理人')).toHaveTextContent('请选择')
  await choosePerson('证章管理人', '金证齐')
  await expect.element(field('证章管理人')).toHaveTextContent('金证齐')
  await pick('类型', '借章申请')
  // The new kind has no type chosen yet, so keepersOf gives an empty list whatever the server
  // would say.
  await userEvent.click(field('证章管理人'))
  await expect.element(page.getByRole('dialog').getByText('暂无数据')).toBeVisible()
})

test('an account number keeps what was typed until it is right', async () => {
  await signIn('engineer')
  showPage('/pages/universal/index')
  await pick('类型', '开票申请')
  // There is a letter O among the digits. If it were dropped silently, the number would be one
  // digit short and still pass the rule.
  await userEvent.fill(field('开户账号'), '6228 48O1')
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('只能填写数字')).toBeVisible()
  await expect.element(field('开户账号')).toHaveValue('6228 48O1')
  await userEvent.fill(field('开户账号'), '6228 4801')
  // Once the field is left, the space is gone as well: 6228 4801 becomes 62284801.
  await userEvent.tab()
  await expect.element(field('开户账号')).toHaveValue('62284801')
  await expect.element(page.getByText('只能填写数字')).not.toBeInTheDocument()
})

test('the keyboard for what a price is lowered by has a minus', async () => {
  await signIn('engineer')
  showPage('/pages/universal/index')
  await pick('类型', '普通用印')
  // A numeric inputmode can bring up a phone keyboard that has no minus sign, so the attribute
  // must be absent here.
  await expect.element(field('涉及金额(元)')).not.toHaveAttribute('inputmode')
})

test('who stamps starts with today, and a refusal sends nothing of it', async () => {
  await signIn('严文秘')
  await openApproval('云湖花园一期监理函件用印')
  await expect.element(field('盖章日期')).toHaveTextContent(dayjs().format('YYYY-MM-DD'))
  // The date was filled in by openSubmitted and not by the user; the refusal replaces it with the
  // blank of the card.
  expect(await answer('拒绝')).toMatchObject({ state: 1, sealDate: null, businessFileList: [] })
})

test('a device is handed out once, with whether it comes back', async () => {
  await signIn('严文秘')
  await openApproval('新到岗施工员办公设备')
  await pick('设备名称', '笔记本电脑 SB-0031')
  await userEvent.click(page.getByText('不需要'))
  await userEvent.click(page.getByText('添加设备信息'))
  await userEvent.click(field('设备名称').last())
  await expect.element(page.getByText('打印机 SB-0107')).toBeVisible()
  // The one match left is the value of the first row. A second one would mean that the new row
  // still offers the laptop.
  expect(page.getByText('笔记本电脑 SB-0031').elements()).toHaveLength(1)
  await userEvent.click(page.getByText('打印机 SB-0107'))
  // Without exact, 需要 would also match 不需要.
  await userEvent.click(page.getByText('需要', { exact: true }).last())
  const { businessIds, businessMap, list } = (await answer('提交')) as { businessIds: string[]; businessMap: object; list?: unknown }
  expect(businessIds).toHaveLength(2)
  // The flags follow the devices in the order they were chosen: "0" for the laptop that stays out,
  // "1" for the printer that has to come back.
  expect(businessMap).toEqual({ [businessIds[0]!]: '0', [businessIds[1]!]: '1' })
  expect(list).toBeUndefined()
})

test('the form is there without its kinds and posts, and a draft has its keeper though nobody says who they are', async () => {
  await signIn('engineer')
  await answerWith(platDictList, { answer: 500 })
  await answerWith(listJobTypeByUserId, { answer: 500 })
  showPage('/pages/universal/index')
  await pick('类型', '借证申请')
  await userEvent.fill(field('标题'), '投标借证')
  await pick('类型', '借证申请')
  await pick('证件类型', '营业执照')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()

  // The name has to come from the saved draft now. If opening a draft ran findKeeper, the failing
  // request would leave the field empty.
  await answerWith(getCertificateAdministrator, { answer: 500 })
  await openApproval('投标借证')
  await expect.element(field('证件类型')).toHaveTextContent('营业执照')
  await expect.element(field('证章管理人')).toHaveTextContent('金证齐')
})

test('who lends certificates can refuse without a list of them, and nothing is expected back then', async () => {
  await signIn('金证齐')
  await answerWith(unitCertificate_list, { answer: 500 })
  await openApproval('投标借用营业执照')
  await chooseToday('预计归还日期')
  await userEvent.click(field('证件名称'))
  await userEvent.click(page.getByText('营业执照正本 ZZ-2019-001'))
  // A date and a certificate have been chosen by now, and the refusal sends neither of them.
  expect(await answer('拒绝')).toMatchObject({ businessIds: [], predictReturnDate: null })
})

test('an application that has come back is lent anew', async () => {
  const title = '投标借用营业执照'
  await openWaiting(title, '金证齐')
  await chooseToday('预计归还日期')
  await pick('证件名称', '营业执照正本 ZZ-2019-001')
  await takeStep('提交')
  await openWaiting(title, '金证齐')
  await sendBack('招标方要的是资质证书')
  await openWaiting(title, '李建军')
  await pick('证件类型', '资质证书')
  await submit()
  await openWaiting(title, '周明远')
  await takeStep('同意')
  await openWaiting(title, '金证齐')
  // The first round filled in both fields. A certificate of the old type must not be carried into
  // a loan of the new one.
  for (const label of ['证件名称', '预计归还日期']) await expect.element(field(label)).toHaveTextContent('请选择')
})

test('a submit asks for the posts that its flow goes by, and the user sees the flow first; whom the server refuses them does without', async () => {
  await signIn('engineer')
  // Two failures cover the opening of the form and the first submit, which still gets as far as
  // its confirmation and is cancelled there. The second submit gets the posts, and the flow
  // changes with them.
  await answerWith(listJobTypeByUserId, { answer: 500, times: 2 })
  showPage('/pages/universal/index')
  await pick('类型', '工作联系单')
  await userEvent.fill(field('标题'), '塔吊占道')
  await userEvent.click(button('提交'))
  await userEvent.click(button('取消'))
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('审批流程已更新，请核对后提交')).toBeVisible()
  // The changed flow is only shown at this point; nothing may be saved before the user submits
  // again.
  expect(await requestsOf(generalApproval_addOrEdit)).toEqual([])
  await submit()
  expect(await requestsOf(generalApproval_addOrEdit)).toMatchObject([{ jobType: '3' }])
})

test('a text from a PC is offered as its words, and stays as it is stored until somebody types there', async () => {
  // The indent and the escaped < are what a careless round trip would lose or break: the field
  // shows plain lines and a bare <.
  const stored = '<p style="text-indent: 2em;">拟在3#楼增加一台塔吊。</p><p>月租&lt;5万元。</p>'
  await signIn('manager')
  await openApproval('关于增加塔吊的请示')
  const content = field('内容')
  await expect.element(content).toHaveValue('拟在3#楼增加一台塔吊。\n月租<5万元。')
  // Focus alone is no edit, so the first save has to send the stored markup back with its style.
  await userEvent.click(content)
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  // Typing makes the markup be built anew from the lines: the indent goes, the empty line becomes
  // a paragraph with a br, and each < is escaped again.
  await userEvent.type(content, '{End}{Enter}{Enter}工期<3个月')
  await expect.element(content).toHaveValue('拟在3#楼增加一台塔吊。\n月租<5万元。\n\n工期<3个月')
  await userEvent.click(button('保存'))
  // Polled, because the message of the first save may still be in sight and says nothing about the
  // second.
  await expect
    .poll(() => requestsOf(generalApproval_addOrEdit))
    .toMatchObject([{ content: stored }, { content: '<p>拟在3#楼增加一台塔吊。</p><p>月租&lt;5万元。</p><p><br></p><p>工期&lt;3个月</p>' }])
})
