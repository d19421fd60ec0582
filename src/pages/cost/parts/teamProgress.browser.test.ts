/*
 * Takes payments through the pages in a browser as the users who handle them in turn, and checks
 * both what the screen shows and which requests went out. The usual round is openWaiting as a
 * user, some input, then takeStep or sendBack. formClosed is awaited before the next user opens
 * the same declaration. Where a test needs a certain answer from the server, it plants one with
 * answerWith before the page asks for it.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { teamProcess_add, teamProcess_detail, teamProcess_edit, teamProcess_list, teamProcess_phase, teamProcess_upload, teamProcess_upload_audit } from '@/api'
import { get, pathWithId, post } from '@/common/request'
import { samplePhoto, willChoose } from '../../../../tests/sampleFiles'
import { store } from '@/store'
import {
  agree,
  answerWith,
  button,
  choosePerson,
  chooseProject,
  chooseToday,
  field,
  formClosed,
  freshServer,
  openWaiting,
  requestsOf,
  sendBack,
  showPage,
  signIn,
  takeStep,
  text,
  waitingFor,
} from '../../../../tests/screen'
import { attachPapers } from '../../../../tests/declarations'
import type { Declaration } from './declaration'
import type { Listed } from './status'
import { nothingDone } from './useTeamContract'

beforeEach(freshServer)

async function fill(amounts: Record<string, string>) {
  // The unit 元 is added to each label and taken off again after (%), so 本期合同外产值 finds 本期合同外产值(元),
  // while 本期合同内产值支付比例(%) stays as it is.
  for (const [label, amount] of Object.entries(amounts)) await userEvent.fill(field(`${label}(元)`.replace('(%)(元)', '(%)')), amount)
}
async function chooseContract(name: string) {
  await userEvent.click(field('合同编号'))
  await userEvent.click(page.getByText(name).last())
}
/** What a row reads. */
const amount = (label: string) => {
  // The label must match in full, unit included. A row with an input gives its value, one without
  // gives its text, and a missing row gives undefined, so a poll simply tries again.
  const item = [...document.querySelectorAll('.k-forms-item')].find((row) => row.querySelector('label')?.textContent === label)
  return item?.querySelector('input')?.value ?? item?.querySelector('.k-forms-item-text')?.textContent
}

test('four users take a payment from its start to the archive, whose next one is the second', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  const { engineeringId } = store.engineerInfo
  showPage('/pages/cost/teamProgress/index')
  await userEvent.click(text('进度款'))
  // A colleague's declaration counts here, and is gone when this one goes out.
  await answerWith(pathWithId(teamProcess_phase, '67000000000000101'), { answer: { data: 1 } })
  await chooseContract('云湖花园一期劳务分包合同')
  // The planted answer of 1 is the count so far, so the form offers phase 2.
  await expect.element(page.getByText(/月2期$/)).toBeVisible()
  for (const place of ['开始日期', '结束日期']) {
    await userEvent.click(page.getByText(place))
    await userEvent.click(button('确定'))
  }
  await choosePerson('进度确认人', '赵铁柱')
  await chooseToday('计划确认完成日期')
  await choosePerson('编制人', '韩预珍')
  await chooseToday('计划编制完成日期')
  await userEvent.click(button('提交'))
  await agree()
  await expect.element(page.getByText('待进度确认').first()).toBeVisible()
  // Year and month are taken from the request itself, so the test needs no fixed date. selectDate
  // must be the first day of that month. The phase goes out as 1 although the form showed 2, so it
  // has to be asked for again on submitting.
  const [{ year, month, ...started } = {}] = await requestsOf(teamProcess_add)
  expect(started).toMatchObject({ state: 1, source: 1, phase: 1, selectDate: `${year}-${month}-01`, contractCode: 'HT-2024-101' })

  await openWaiting('众诚', '赵铁柱')
  await chooseToday('实际确认完成日期')
  // The photo is lined up before the taps that ask for it.
  willChoose(await samplePhoto())
  await userEvent.click(page.getByText('添加照片'))
  await userEvent.click(page.getByText('从相册选图'))
  await expect.element(page.getByRole('button', { name: '查看照片1' })).toBeVisible()
  await takeStep('提交')
  await formClosed()
  expect(await requestsOf(teamProcess_upload)).toHaveLength(1)

  await openWaiting('众诚', 'manager')
  await takeStep('同意')
  await formClosed()
  expect(await requestsOf(teamProcess_upload_audit)).toHaveLength(1)

  await openWaiting('众诚', '韩预珍')
  await chooseToday('实际编制完成日期')
  await attachPapers()
  await fill({ 本期合同内产值: '10000.55', '本期合同内产值支付比例(%)': '33.33' })
  await fill({ 本期合同外产值: '500', '本期合同外产值支付比例(%)': '80', 本期应扣代工费: '100' })
  // Tapping the first 0.00 opens the choice of rewards and penalties; the two ticked here come to
  // 69.50.
  await userEvent.click(page.getByText('0.00').first())
  for (const place of [0, 1]) await userEvent.click(page.getByRole('checkbox', { name: '选择' }).nth(place))
  await userEvent.click(button('提交'))
  // 33.33 % of 10000.55 is 3333.18 and 80 % of 500 is 400, so the payable is 3333.18 + 400 - 100 +
  // 69.50 = 3702.68. Unpaid is what remains of the output: 10000.55 - 3333.18 + 500 - 400 =
  // 6767.37.
  await expect
    .poll(() => [amount('本期奖罚扣款(元)'), amount('本期应付进度款(元)'), amount('累计至本期未付进度款(元)')])
    .toEqual(['69.50', '3702.68', '6,767.37'])
  await takeStep('提交')
  await formClosed()

  for (const user of ['manager', '赵铁柱', 'manager']) {
    await openWaiting('众诚', user)
    await takeStep('同意')
    await formClosed()
  }
  // The first edit comes from the preparer, with entries of type 1, the second from the audit,
  // with type 2.
  const [prepared, audited] = await requestsOf<{ declarationDetails: object[] }>(teamProcess_edit)
  expect(prepared!.declarationDetails).toMatchObject([
    { category: '1', type: 1, payables: '3702.68' },
    { category: '2', type: 1, unpaid: '6767.37' },
  ])
  // The auditor has ticked nothing. amountsFor hands over the prepared links as long as there is
  // no entry of type 2, and filledIn then gives them the type of the new entry.
  expect(audited!.declarationDetails).toMatchObject([{ type: 2, payables: '3702.68', teamRewardPenaltyDeductionIds: [{ type: 2 }, { type: 2 }] }, { type: 2 }])
  const { data } = await post<Listed[]>(teamProcess_list, { engineeringId, vagueSearch: '众诚' })
  expect(data).toMatchObject([{ phase: 1, endStatus: '1' }])

  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/cost/teamProgress/add')
  await chooseContract('云湖花园一期劳务分包合同')
  // No answer is planted this time: the 2 comes from the payment that was just archived.
  await expect.element(page.getByText(/月2期$/)).toBeVisible()
})

test('a returned payment that gets another contract takes nothing of the former one along', async () => {
  await openWaiting('公司第2期', 'manager')
  await sendBack('请附计算书')
  await openWaiting('公司第2期', 'engineer')
  await chooseContract('云湖花园一期劳务分包合同')
  await expect.element(page.getByText(/月1期$/)).toBeVisible()
  // A wrong tap costs nothing.
  await chooseContract('云湖花园一期钢筋工程分包合同')
  await expect.element(page.getByText(/月2期$/)).toBeVisible()
  // The answer gets lost, and is asked for again.
  const phase = pathWithId(teamProcess_phase, '67000000000000101')
  await answerWith(phase, { answer: 500 })
  await answerWith(phase, { answer: { data: null } })
  await chooseContract('云湖花园一期劳务分包合同')
  // Neither a failed answer nor an empty one gives a phase, so the row falls back to 自动算.
  // Submitting must still send phase 1.
  await expect.element(page.getByText(/月自动算期$/)).toBeVisible()
  await userEvent.click(button('提交'))
  await agree()
  await expect.poll(() => requestsOf(teamProcess_add)).toHaveLength(1)
  // Spreading nothingDone demands that each field it holds goes out with the value it has there,
  // not with one from the former contract.
  expect(await requestsOf(teamProcess_add)).toMatchObject([{ contractCode: 'HT-2024-101', phase: 1, ...nothingDone }])
})

test('a payment adds to what was audited before it', async () => {
  await openWaiting('第3期', '韩预珍')
  await fill({ 本期合同内产值: '100', '本期合同内产值支付比例(%)': '101' })
  // Leaving the field applies the limit, and 101 becomes 100.
  await userEvent.tab()
  await expect.element(field('本期合同内产值支付比例(%)')).toHaveValue('100')
  // The earlier payments come to 350,000.50, to which this one adds 100.
  await expect.poll(() => amount('累计至本期合同内产值(元)')).toBe('350,100.50')

  // That has been audited once more before its user comes back to this one.
  await userEvent.click(page.getByLabelText('返回').last())
  await userEvent.click(text('保留到下次'))
  const [{ businessId } = {}] = await waitingFor('第3期')
  const detail = pathWithId(teamProcess_detail, businessId!)
  const { data } = await get<Declaration>(detail)
  const previousIssueDeclarationDetails = [{ category: '2', type: '2', productiveValue: 300_000 }]
  await answerWith(detail, { answer: { data: { ...data, previousIssueDeclarationDetails } } })
  await openWaiting('第3期')
  await expect.element(field('本期合同内产值(元)')).toHaveValue('100')
  // The kept 100 is still there, but the total is worked out afresh on opening, as 300,000 + 100.
  // A total taken from the kept entries would still show the old sum.
  await expect.poll(() => amount('累计至本期合同内产值(元)')).toBe('300,100.00')
})

test('a payable typed over is still there when the declaration comes back', async () => {
  await openWaiting('第3期', '韩预珍')
  await chooseToday('实际编制完成日期')
  await attachPapers()
  await fill({
    本期合同内产值: '1000',
    '本期合同内产值支付比例(%)': '80',
    本期合同外产值: '0',
    '本期合同外产值支付比例(%)': '0',
    本期应扣代工费: '0',
    本期应付进度款: '750',
  })
  await takeStep('提交')
  await formClosed()

  await openWaiting('第3期', 'manager')
  // Naming the step returns it to the preparer, not to the engineer who started it.
  await sendBack('请附计算书', '编制')

  await openWaiting('第3期', '韩预珍')
  // 80 % of 1000 is 800, yet the typed 750 must survive the completing of the table on opening.
  // The running total follows the typed amount: 278,500.40 + 750 = 279,250.40.
  await expect
    .poll(() => [amount('本期计算应付进度款(元)'), amount('本期应付进度款(元)'), amount('累计至本期应付进度款(元)')])
    .toEqual(['800', '750', '279,250.40'])

  // The audit that was broken off has left no amounts behind.
  await fill({ 本期应付进度款: '700' })
  await takeStep('提交')
  await formClosed()
  await openWaiting('第3期', 'manager')
  await expect.poll(() => amount('本期应付进度款(元)')).toBe('700')
})
