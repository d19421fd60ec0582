/*
 * Follows the owner's payments and settlements through their steps in a browser, from the
 * project's declaration to the company's figures for supervisor, owner and members. Each test
 * opens a record as one handler after the other and looks at the requests that were saved. Later
 * steps build on what earlier ones sent, so the order within a test can't be changed.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { aProgress_edit, aSettle_edit, teamProcess_edit } from '@/api'
import {
  agree,
  answerWith,
  attach,
  button,
  field,
  freshServer,
  openWaiting,
  passOn,
  requestsOf,
  sendBack,
  showPage,
  takeStep,
} from '../../../../../tests/screen'

beforeEach(freshServer)

/**
 * In the order in which `shareOut` expects the amounts of a member.
 */
const labels = ['本期产值(不含签证) B1', '本期确认签证 B2', '支付比例(%) n', '本期罚款 B4', '本期代扣代收款 B5']

/**
 * Each label occurs once per member, so `nth` picks the member and the place in the list picks the
 * field.
 */
async function shareOut(...members: string[][]) {
  for (const [index, amounts] of members.entries()) {
    for (const [place, amount] of amounts.entries()) await userEvent.fill(field(labels[place]!).nth(index), amount)
  }
  // Takes the focus out of the last field, which ends its edit before anything is clicked.
  await userEvent.tab()
}

test('members share the last cent before anybody agrees; a declaration goes back without', async () => {
  await openWaiting('甲方进度款：滨江大道', 'manager')
  // The members have 4,020,000 + 2,000,000 = 6,020,000 between them, while the whole is
  // 6,020,000.01: a cent is left over.
  await shareOut(['4000000', '20000', '80', '0', '0'], ['2000000', '0', '80', '0', '0'])
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('未分配金额不为0, 请重新确认分配明细').first()).toBeVisible()
  // The page itself has to stop the submission, before anything is sent.
  expect(await requestsOf(aProgress_edit)).toHaveLength(0)

  await sendBack('分配明细有误', '公司审批')

  // Whoever only reads it finds no figures where it has to be reviewed and confirmed once more.
  const [returned] = await requestsOf<{ id: string; declarationDetails: { type: string }[]; unionDetailList: object[] }>(aProgress_edit)
  // Types above 2 belong to the review and confirmation that this step fills in; sent back, they
  // must not be stored. The type may be text or a number, hence the conversion.
  expect(returned!.declarationDetails.filter(({ type }) => Number(type) > 2)).toEqual([])
  expect(returned!.unionDetailList[0]).not.toHaveProperty('currentActualProceeds')
  showPage('/components/toDoComponents/cost/aProgress', { id: returned!.id, type: 'detail' })
  const columns = () => [...document.querySelectorAll<HTMLElement>('.amount-grid')]
  // `textContent` also has text that is hidden, `innerText` only what is displayed. The first grid
  // therefore holds the figure without showing it, the second shows it, and the last two don't
  // have it at all.
  await expect.poll(() => columns().map(({ textContent }) => textContent.includes('6,020,000.01'))).toEqual([true, true, false, false])
  expect(columns().map(({ innerText }) => innerText.includes('6,020,000.01'))).toEqual([false, true, false, false])

  await openWaiting('甲方进度款：滨江大道', '赵铁柱')
  await takeStep('同意')

  await openWaiting('甲方进度款：滨江大道', 'manager')
  // The missing cent goes to the first member's visa. 80% of 4,020,000.01 is 3,216,000.008, which
  // is rounded to the 3,216,000.01 expected below.
  await shareOut(['4000000', '20000.01', '80', '0', '0'], ['2000000', '0', '80', '0', '0'])
  await passOn('李建军', '请核对后提交')
  await openWaiting('甲方进度款：滨江大道', '李建军')
  await takeStep('提交')
  const sent = await requestsOf<{ declarationDetails: object[]; unionDetailList: object[] }>(aProgress_edit)
  expect(sent.at(-1)).not.toHaveProperty('detailsTable')
  // Review and confirmation go out together, with two entries each.
  expect(sent.at(-1)!.declarationDetails).toMatchObject([{ type: '3' }, { type: '3' }, { type: '4' }, { type: '4' }])
  expect(sent.at(-1)!.unionDetailList).toMatchObject([{ currentActualProceeds: 3_216_000.01 }, { currentActualProceeds: 1_600_000 }])
})

test('an output value that was entered at a PC, with results of 0, makes something due', async () => {
  await openWaiting('甲方预付款', '韩预珍')
  await expect.element(page.getByLabelText(/^本期应收款/).first()).toHaveValue('11340000')
})

test('a value that is approved as 0 stays so for the owner', async () => {
  await openWaiting('甲方结算款：锦绣', '赵铁柱')
  await userEvent.fill(page.getByLabelText(/^结算总价/), '0')
  await takeStep('同意')
  await openWaiting('甲方结算款：锦绣', 'manager')
  // Were 0 taken for a missing value, the field would start from an earlier figure instead.
  await expect.element(page.getByLabelText(/^结算总价/).first()).toHaveValue('0')
})

test('a project that refuses its declaration leaves its figures out', async () => {
  await openWaiting('甲方结算款：云湖', '韩预珍')
  await userEvent.fill(page.getByLabelText(/^结算产值/), '800')
  await takeStep('拒绝')
  const [sent] = await requestsOf(aSettle_edit)
  // Leaving the list out is as good as sending an empty one.
  expect(sent!.declarationDetails ?? []).toEqual([])
})

test('each step of a settlement starts from the figures before it', async () => {
  const fill = (label: string, amount: string) => userEvent.fill(page.getByLabelText(new RegExp(`^${label}`)), amount)
  await openWaiting('甲方结算款：云湖', '韩预珍')
  // 100.1 + 20.05 = 120.15, of which 80% is 96.12; less 10 and 5 this leaves 81.12. With the fine
  // raised to 20 later it is 71.12.
  const amounts = { 结算产值: '100.1', 结算确认签证: '20.05', 支付比例: '80', 结算罚款: '10', 结算代扣代收款: '5' }
  for (const [label, amount] of Object.entries(amounts)) await fill(label, amount)
  await attach('产值明细.pdf', page.getByText('上传附件').first())
  await passOn('李建军', '请核对后提交')
  await openWaiting('甲方结算款：云湖', '李建军')
  await takeStep('提交')

  await openWaiting('甲方结算款：云湖', '赵铁柱')
  await fill('结算罚款', '20')
  await takeStep('同意')
  await openWaiting('甲方结算款：云湖', 'manager')
  await takeStep('提交')

  const sent = await requestsOf<{ declarationDetails: { type: number; actualProceeds: number }[] }>(aSettle_edit)
  // One list per request: the hand-over and the submission both carry the declaration, the next
  // step its own type 2, and the last one types 3 and 4 at once, which start from 71.12 and not
  // from the declared 81.12.
  expect(sent.map(({ declarationDetails }) => declarationDetails.map(({ type, actualProceeds }) => [type, actualProceeds]))).toEqual([
    [[1, 81.12]],
    [[1, 81.12]],
    [[2, 71.12]],
    [
      [3, 71.12],
      [4, 71.12],
    ],
  ])
})

test.each([
  ['甲方进度款：滨江大道', 'manager', aProgress_edit],
  ['班组进度款', '韩预珍', teamProcess_edit],
])('%s is drawn while it is read again after a send without an answer', async (title, handler, save) => {
  await openWaiting(title, handler)
  const refuse = async () => {
    await userEvent.click(button('拒绝'))
    await userEvent.click(button('确定'))
  }
  // The page gets no reply to this save and can't tell whether it arrived, so the second attempt
  // has to find that the record has changed.
  await answerWith(save, { answer: 'unheard' })
  await refuse()
  await agree()
  await expect.element(page.getByText('可能已提交')).toBeVisible()
  await refuse()
  await expect.element(page.getByText('记录已有更新，请核对')).toBeVisible()
  // The grids must be there again after the record was read anew, not only before.
  await expect.poll(() => document.querySelectorAll('.amount-grid').length).toBeGreaterThan(0)
})
