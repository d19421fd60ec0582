/*
 * Walks a bidding through prequalification, document compilation and negotiation in the browser,
 * as the different people who hold each step. The tests act through the screen and then compare
 * the requests sent, or the records stored, with what was entered. Several of them end the sign-in
 * or change the user halfway, to see that drafts, signatures and passed tasks still reach the
 * right person. `signFor`, `endSignIn` and `write` at the end hold the sequences for this.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import { get, pathWithId, post } from '@/common/request'
import { restartAt } from '@/platform/pages'
import { keep, store } from '@/store'
import {
  agree,
  answerWith,
  button,
  buttons,
  choosePerson,
  chooseToday,
  field,
  freshServer,
  openWaiting,
  pick,
  removeCard,
  requestsOf,
  sendBack,
  showPage,
  signIn,
  submit,
  takeStep,
  waitingFor,
} from '../../../../../../tests/screen'
import type { Bidding } from './bidding'

beforeEach(freshServer)
/**
 * Signs in as the person asked about and leaves him signed in, so whatever follows runs under his
 * name.
 */
const waitsFor = async (nickName: string, title: string) => {
  await signIn(nickName)
  return (await waitingFor(title)).length
}

test('three suppliers negotiate, one wins, and the price is his', async () => {
  await openWaiting('钢筋采购3标段招标洽谈', '尤购明')
  const prices = field('洽谈价格(元)')
  // The fields are addressed by position below, so all three must be drawn first.
  await expect.poll(() => prices.elements()).toHaveLength(3)
  for (const [index, price] of ['980000', '1010000', '995000'].entries()) await userEvent.fill(prices.nth(index), price)
  const answer = (index: number, option: string) => userEvent.click(page.getByRole('radiogroup', { name: '是否中标' }).nth(index).getByText(option))
  const rank = (index: number, option: string) => userEvent.click(page.getByRole('radiogroup', { name: '洽谈排名' }).nth(index).getByText(option))
  // The ranks differ from the order of the prices, and the supplier who is ranked third is the
  // first to win. The price therefore has to follow the winner, not the rank.
  for (const [index, place] of ['1', '3', '2'].entries()) await rank(index, place)
  await answer(1, '是')
  await answer(0, '否')
  await answer(2, '否')
  await userEvent.click(button('保存'))
  // The second supplier wins, so the price is the second one entered, 1010000, and it is sent as a
  // number.
  await expect.poll(() => requestsOf(api.biddingNegotiation_addOrEdit)).toMatchObject([{ status: 0, price: 1010000 }])
  await expect.element(page.getByText('保存成功')).toBeVisible()

  // A second winner isn't simply added: the form asks first, and agreeing takes the win from the
  // one who had it.
  await answer(2, '是')
  await expect.element(page.getByText('是否修改"宁波甬固钢铁贸易有限公司"为中标?')).toBeVisible()
  await userEvent.click(button('是'))
  await submit()
  // The first request was the save above; the second is the submission, where the price has moved
  // to 995000.
  const [, sent] = await requestsOf(api.biddingNegotiation_addOrEdit)
  expect(sent).toMatchObject({ price: 995000, biddingChooseSupplierList: [{ isWinning: '0' }, { isWinning: '0' }, { isWinning: '1' }] })
})

test('a negotiation with the only supplier is sent back, though nobody wins, and agreed to at another price', async () => {
  const title = '防水工程4标段招标洽谈'
  const wins = page.getByRole('radiogroup', { name: '是否中标' })
  await openWaiting(title, '尤购明')
  // With a single supplier a no is refused, and the record read back below has him as the winner
  // without another answer.
  await userEvent.click(wins.getByText('否'))
  await expect.element(page.getByText('至少一个中标')).toBeVisible()
  await userEvent.fill(field('洽谈价格(元)'), '550000')
  await pick('洽谈排名', '1')
  await submit()
  const [{ biddingInfoId } = { biddingInfoId: '' }] = await requestsOf<{ biddingInfoId: string }>(api.biddingNegotiation_addOrEdit)
  // The request names only the bidding, and the bidding in turn holds the id of the negotiation's
  // record.
  const { biddingNegotiationId } = (await get<Bidding>(pathWithId(api.biddingInfo_getInfo, biddingInfoId))).data
  // A function, so that each call reads the record anew: once after the first submission and once
  // after the approval.
  const stored = async () => (await get<{ biddingChooseSupplierList: object[] }>(pathWithId(api.biddingNegotiation_getInfo, biddingNegotiationId))).data
  const [only] = (await stored()).biddingChooseSupplierList
  expect(only).toMatchObject({ isWinning: '1' })

  // As a PC may have left it.
  await post(api.biddingNegotiation_addOrEdit, { biddingNegotiationId, status: 1, biddingChooseSupplierList: [{ ...only, isWinning: '0' }] })
  await openWaiting(title, '秦采薇')
  // Sending back has to work although the stored record now has no winner.
  await sendBack('价格偏高')

  await openWaiting(title, '尤购明')
  // Only the price is entered again. The winner isn't chosen, yet the final record must have '1'
  // where '0' was stored.
  await userEvent.fill(field('洽谈价格(元)'), '547000.25')
  await submit()
  await openWaiting(title, '秦采薇')
  await takeStep('同意')
  // The rank picked in the first round has survived the return, and the price keeps its decimals.
  expect(await stored()).toMatchObject({
    ...{ flowStatus: 'over', price: 547000.25 },
    biddingChooseSupplierList: [{ negotiatePrice: 547000.25, negotiateRanking: 1, isWinning: '1' }],
  })
})

test('who holds the step too only reads what a colleague has begun', async () => {
  await signIn('秦采薇')
  // The sign-in must come first, as the id of the signed-in user goes into the bidding. She holds
  // the step, but the record was begun by user '2'.
  const held = { id: '1', flowStatus: '7', biddingNegotiationId: '1', nextStepPersonId: store.user.userId }
  await answerWith(pathWithId(api.biddingInfo_getInfo, '1'), { answer: { data: held } })
  await answerWith(pathWithId(api.biddingNegotiation_getInfo, '1'), { answer: { data: { biddingNegotiationId: '1', status: '0', createById: '2' } } })
  showPage('/components/toDoComponents/bidding/biddingManage/handle', { id: '1', handleType: '待处理' })
  // Waits until the page is drawn; before that, a count of no submit buttons would prove nothing.
  await expect.element(page.getByText('采购总监审批')).toBeVisible()
  expect(buttons('提交').elements()).toHaveLength(0)
})

test('who writes two of eight documents signs for these alone', async () => {
  await openWaiting('电梯采购5标段招标文件编制', '褚图南')
  const days = field('实际完成日期')
  await expect.poll(() => days.elements()).toHaveLength(2)
  // Submitting without dates must fail. That this attempt sends nothing is shown by the single
  // request expected at the end.
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空').first()).toBeVisible()
  for (const place of [0, 1]) {
    await userEvent.click(days.nth(place))
    await userEvent.click(button('确定'))
  }
  await takeStep('提交')
  const sent = await requestsOf(api.biddingDocumentCompile_addOrEditBiddingDocumentInfo)
  // Arrays are compared with their length, so these two documents and no others may be sent.
  expect(sent).toMatchObject([{ biddingDocumentInfoList: [{ documentName: '招标项目清单' }, { documentName: '施工图/深化图纸' }] }])
})

test('who is passed the step signs for the documents of whoever had it, after his own', async () => {
  const title = '电梯采购5标段招标文件编制'
  // A function, so that polling counts the fields afresh each time.
  const documents = () => field('实际完成日期').elements().length
  async function passOn(from: string, to: string) {
    await openWaiting(title, from)
    // More than two fields means that the documents of the one who passes the step on are drawn,
    // not the two of 褚图南.
    await expect.poll(documents).toBeGreaterThan(2)
    await chooseToday('实际完成日期')
    await userEvent.fill(field('备注').first(), `${from}已写初稿`)
    await userEvent.click(page.getByText('更多'))
    // The callback fills in the sheet that the step opens, before the step is completed.
    await takeStep('转交', async () => {
      await choosePerson('转交人', to)
      await userEvent.fill(field('处理意见'), '休假')
    })
  }
  await passOn('冯技明', '杨成本')
  // What he has begun isn't done: with a date it would be left out of what his colleague signs for.
  const [sent] = await requestsOf<{ biddingDocumentInfoList: object[] }>(api.biddingDocumentCompile_addOrEditBiddingDocumentInfo)
  expect(sent!.biddingDocumentInfoList[0]).toMatchObject({ realityCompletionDate: '', remark: '冯技明已写初稿' })
  // The step is passed on a second time, so 褚图南 ends up with documents that have been through two
  // other hands.
  await passOn('杨成本', '褚图南')
  await openWaiting(title, '褚图南')
  // His own two come first; the ones passed to him wait until these are signed.
  await expect.poll(documents).toBe(2)
  for (const place of [0, 1]) await chooseToday('实际完成日期', place)
  await takeStep('提交')
  // The same title waits for him again, now with the documents he took over.
  await openWaiting(title, '褚图南')
  await expect.poll(documents).toBeGreaterThan(2)
})

test('whose only document was deleted has nothing to sign', async () => {
  const title = '外墙保温1标段招标文件编制'
  await openWaiting(title, '尤购明')
  const remove = page.getByRole('button', { name: '删除' })
  await expect.poll(() => remove.elements()).toHaveLength(7)
  // The list of suppliers stays, and the two documents around it.
  for (let count = 7; count > 2; count--) await removeCard(count > 4 ? count - 1 : 0)
  for (const [place, writer] of ['褚图南', '冯技明', '杨成本'].entries()) await write(place, writer)
  // A look at the first document's department, on a sheet that was last used for another one.
  await userEvent.click(field('编制部门').first())
  await userEvent.click(button('确定'))
  // The last document is the one just given to 杨成本, so he is left without any.
  await removeCard(-1)
  await submit()
  const sent = await requestsOf<{ signerId: string; biddingDocumentInfoList: { compileDutyPersonId: string }[] }>(api.biddingDocumentCompile_addOrEdit)
  // The signer is the person of the first document, so looking at its department above must not
  // have changed him.
  expect(sent[0]!.signerId).toBe(sent[0]!.biddingDocumentInfoList[0]!.compileDutyPersonId)
  // Each count signs in as the person named: nothing may wait for 杨成本, while 褚图南 has his task.
  expect(await waitsFor('杨成本', title)).toBe(0)
  expect(await waitsFor('褚图南', title)).toBe(1)
})

test('a compilation that is sent back still has the list of suppliers, which is hidden once it is submitted', async () => {
  const title = '电梯采购5标段招标文件编制'
  // Both writers have to sign before the compilation waits for 秦采薇.
  await signFor(title, '褚图南')
  await signFor(title, '冯技明')
  await openWaiting(title, '秦采薇')
  await expect.element(page.getByText('供应商资格预审名单')).not.toBeInTheDocument()
  await userEvent.click(button('退回'))
  // The step goes back to whoever started it, so the node is picked and confirmed before the
  // reason is asked for.
  await pick('退回节点', '发起人')
  await userEvent.click(button('确定'))
  await userEvent.fill(field('处理意见'), '缺少安全协议')
  await userEvent.click(button('确定'))
  await agree()
  await expect
    .poll(() => requestsOf(api.biddingDocumentCompile_addOrEdit))
    .toMatchObject([{ biddingDocumentInfoList: expect.arrayContaining([expect.objectContaining({ documentName: '供应商资格预审名单' })]) }])
})

test('suppliers are chosen anew among those who may bid', async () => {
  await openWaiting('塔吊租赁2标段供应商资格预审', '尤购明')
  await userEvent.click(button('保存'))
  // The exact match keeps longer texts that contain the same words from being found.
  await expect.element(page.getByText('请选择供应商', { exact: true })).toBeVisible()
  const choose = async (...names: string[]) => {
    await userEvent.click(page.getByRole('button', { name: '选择供应商' }))
    for (const name of names) await userEvent.click(page.getByRole('dialog').getByText(name))
    await userEvent.click(button('确认'))
  }
  await choose('恒远建材有限公司', '宁波港城机械租赁有限公司')
  // Clicking a supplier who is already chosen takes him off again, so only 宁波港城机械租赁有限公司 remains.
  await choose('恒远建材有限公司')
  await submit()
  const [sent] = await requestsOf<{ supplierList: object[] }>(api.biddingPrequalification_saveOrUpdateData)
  expect(sent!.supplierList).toHaveLength(1)
  // Nobody typed the scope and address here; they have to come along with the chosen supplier.
  expect(sent).toMatchObject({
    transferTaskDto: {},
    supplierList: [{ supplierBusinessScope: '起重机械、土方机械租赁', supplierAddress: '浙江省宁波市北仑区黄山路 217 号' }],
  })
})

test('documents that were planned when the sign-in ended are there again', async () => {
  const title = '外墙保温1标段招标文件编制'
  await openWaiting(title, '尤购明')
  await userEvent.click(page.getByRole('button', { name: '添加招标文件' }))
  await userEvent.fill(field('文件名称'), '样板间要求')
  // Nothing has been saved by hand, so the new document can only come back from the draft.
  endSignIn()
  await openWaiting(title, '尤购明')
  // The last of nine documents is drawn as it comes near the screen.
  await expect.element(page.getByText('文件9', { exact: true })).toBeInTheDocument()
  page.getByText('文件9', { exact: true }).element().scrollIntoView()
  await expect.element(field('文件名称')).toHaveValue('样板间要求')
})

test('who sends back what he had begun to sign when the sign-in ended still names his documents, though a colleague has signed meanwhile', async () => {
  const title = '电梯采购5标段招标文件编制'
  await openWaiting(title, '褚图南')
  // Only the first of his two documents gets a date, which makes the draft a half-finished one.
  await chooseToday('实际完成日期')
  endSignIn()
  // The colleague signs before the draft is restored, so the record has changed since the draft
  // was begun.
  await signFor(title, '冯技明')
  await openWaiting(title, '褚图南')
  await expect.element(page.getByText('已恢复上次未保存的内容')).toBeVisible()
  await sendBack('缺少图纸')
  const sent = await requestsOf(api.biddingDocumentCompile_addOrEditBiddingDocumentInfo)
  // The last request is the one to look at, since the colleague's signature went to the same
  // address earlier. Both documents must be named, the undated one too.
  expect(sent.at(-1)).toMatchObject({ biddingDocumentInfoList: [{ documentName: '招标项目清单' }, { documentName: '施工图/深化图纸' }] })
})

/**
 * Signs in as the writer and dates all the documents shown to him before submitting. It waits for
 * more than one date field, so it suits only writers with at least two documents.
 */
async function signFor(title: string, writer: string) {
  await openWaiting(title, writer)
  const days = field('实际完成日期')
  await expect.poll(() => days.elements().length).toBeGreaterThan(1)
  for (let place = 0; place < days.elements().length; place++) await chooseToday('实际完成日期', place)
  await takeStep('提交')
}

/**
 * Empties the stored user and starts again at the login page, as if the sign-in had run out.
 * Nothing is saved or submitted, so a test can see what is restored.
 */
function endSignIn() {
  keep('user', {})
  restartAt('/pages/login/login')
}

/**
 * Fills in who writes the document at the given place and by when. The department is chosen first
 * and has to fit the writer: 成本部 for 杨成本, 技术部 for anyone else.
 */
async function write(place: number, writer: string) {
  await userEvent.click(field('编制部门').nth(place))
  await userEvent.fill(page.getByRole('searchbox').last(), writer === '杨成本' ? '成本部' : '技术部')
  // Sheets opened for earlier documents may still be on the page, so the last match is taken, here
  // and for the person below.
  await userEvent.click(page.getByRole('button', { name: /^选择.*部$/ }).last())
  await userEvent.click(button('确定'))
  await userEvent.click(field('编制责任人').nth(place))
  await userEvent.click(page.getByRole('dialog').getByText(writer).last())
  await userEvent.click(page.getByRole('button', { name: /^确认/ }).last())
  await chooseToday('要求完成日期', place)
}
