/*
 * Drives the reports page in a browser and checks it from both ends: the helpers read cards, sums
 * and chart texts out of the DOM, and requestsOf tells what the page has sent. Each test starts at
 * phone size with a fresh server and a signed-in manager, then opens the report itself. The
 * helpers query anew at each call, so they can be polled while pages come in. An answer set with
 * answerWith has to be in place before the step whose request it is meant for.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { getCashInputAndRecoveryBalanceDataVo as cashReport, getReportAnalysisListByType, saveHeaderList } from '@/api'
import { currentTime } from '@/common/time'
import { answerWith, button, comeBack, freshServer, release, requestsOf, showPage, signIn } from '../../../../tests/screen'

beforeEach(async () => {
  await page.viewport(390, 844)
  await freshServer()
  await signIn('manager')
})

const cards = () => [...document.querySelectorAll('.paged-rows article')]
const names = () => cards().map((card) => card.querySelector('.show-full-name')!.textContent)
const cells = (card: number) => [...cards()[card]!.querySelectorAll('dd')].map(({ textContent }) => textContent)
const chartTexts = () => [...document.querySelectorAll('.report-chart text')].map(({ textContent }) => textContent)

const open = () => showPage('/pages/reports/index', { reportMenuCode: 'cash_input_and_recovery_balance', reportMenuTableName: '资金平衡表' })

async function goOnTo(name: string) {
  await page.getByRole('heading').getByRole('button').click()
  await userEvent.fill(page.getByPlaceholder('请输入报表名称'), name)
  await page.getByText(name).last().click()
  await button('确定').click()
}
async function scrollToEnd() {
  const scroller = document.querySelector('.paged-rows')!
  await vi.waitFor(() => {
    // Each page that arrives makes the list longer, so the jump to the bottom is repeated on every
    // try until the end mark stands there.
    scroller.scrollTop = scroller.scrollHeight
    expect(document.querySelector('.paged-rows-end')).toHaveTextContent('没有更多了')
  })
}

test('all projects come in while the user scrolls fast, none twice, and amounts read in units of 10,000', async () => {
  open()
  await vi.waitFor(() => expect(cards().length).toBeGreaterThan(2))
  expect([0, 1, 2].map((card) => cells(card)[0])).toEqual(['4,452', '9,372', '3,274'])
  await expect.element(page.getByText('合计：')).toHaveTextContent(/^合计：[\d,]+现金流$/)
  await scrollToEnd()
  // The set and the list must both count 25: a project that came twice would shorten the set, a
  // lost one both.
  expect(new Set(names())).toHaveLength(25)
  expect(names()).toHaveLength(25)
  // Begun a few days ago.
  expect(cells(24)).toContain('< 1')
  // Three pages bring the 25 projects, and only the first request asks for the sums.
  expect((await requestsOf(cashReport)).map(({ page, isSum }) => [page, isSum])).toEqual([
    [1, '1'],
    [2, undefined],
    [3, undefined],
  ])

  // After lunch the sums are new, too. Who has scrolled down and folded a card finds both as they were.
  await button('折叠').click()
  const scroller = document.querySelector('.paged-rows')!
  const { scrollTop } = scroller
  // The first entry of this answer holds the sums, not a project. Its 120,000 yuan read as 12 in
  // the head, and the list begins with the second entry, 1号楼.
  const data = Array.from({ length: 13 }, (_, index) => ({ engineeringName: `${index}号楼`, cashFlow: 120_000 }))
  await answerWith(cashReport, { answer: { data, total: 25 } })
  comeBack()
  vi.useRealTimers()
  await expect.element(page.getByText('合计：')).toHaveTextContent('合计：12现金流')
  await vi.waitFor(() => expect(names()[0]).toBe('1号楼'))
  // A folded card has no dl at all, so null means that it is still folded after the reload.
  expect(cards().at(-1)!.querySelector('dl')).toBeNull()
  expect(scroller.scrollTop).toBe(scrollTop)
})

test('list, marks and chart follow what is chosen in the panel', async () => {
  open()
  await button(/筛选$/).click()
  const panel = page.elementLocator(await vi.waitFor(() => document.querySelector<HTMLElement>('.report-filter')!))
  await panel
    .getByRole('button', { name: /^工程款收款/ })
    .first()
    .click()
  await userEvent.fill(panel.getByPlaceholder('最低金额').first(), '10')
  await userEvent.fill(panel.getByPlaceholder('最高金额').first(), '3000')
  // Takes 付款合计 out of the three indicators the report starts with, which leaves 收款合计 and 现金流 for
  // the marks and the legend below.
  await panel.getByRole('button', { name: '付款合计', exact: true }).last().click()
  // The failure answers one save only. The first 确定 runs into it and the second goes through.
  await answerWith(saveHeaderList, { answer: 500 })
  await button('确定').click()
  await expect.poll(() => requestsOf(saveHeaderList)).toHaveLength(1)
  // Refused, the choice is still there.
  await expect.element(panel).toBeVisible()
  await button('确定').click()

  await vi.waitFor(() => expect(cells(0)[0]).toBe('2,686'))
  const amounts = (await requestsOf(cashReport)).at(-1)!
  // The typed 10 goes out as 10, in units of 10,000 and not turned into yuan. As arrays must match
  // in length, columns without bounds may add no entry.
  expect(amounts).toMatchObject({
    page: 1,
    sortFiledName: 'receivedAmount',
    sortFiledAscending: 0,
    headerSearchParamList: [{ headerSearchStartNumber: 10 }],
  })
  const marked = () => [...cards()[0]!.querySelectorAll('dt:has(i[style])')].map(({ textContent }) => textContent)
  expect(marked()).toEqual(['收款合计', '现金流'])
  expect(cards()[0]!.querySelector('dt:has(.sort-mark)')).toHaveTextContent('工程款收款')

  await button(/统计图分析$/).click()
  await vi.waitFor(() => expect(chartTexts()).toContain('余杭实验'))
  const legend = page.getByRole('listitem')
  expect(legend.elements().map(({ textContent }) => textContent)).toEqual(['收款合计', '现金流'])
  // On a smaller screen the last legend entry must still fit; a ratio of 1 allows no part of it to
  // be cut off.
  await page.viewport(360, 640)
  await expect.element(legend.last()).toBeInViewport({ ratio: 1 })
})

test('a report that the app does not know leads on to one that it does', async () => {
  showPage('/pages/reports/index', { reportMenuCode: 's_project_record_area', reportMenuTableName: '工程备案汇总表' })
  await expect.element(page.getByText('APP暂不支持该报表')).toBeVisible()
  // Also where it stands in the group that the home page leaves out.
  const report = { reportMenuCode: 'gross_profit_analysis_report', reportMenuName: '整体-表06-毛利分析表', reportMenuTableName: '毛利分析表' }
  await answerWith(getReportAnalysisListByType, { answer: { data: [{ reportMenuName: '整体汇总表', childrenList: [report] }] } })
  await goOnTo('整体-表06-毛利分析表')
  await vi.waitFor(() => expect(cards().length).toBeGreaterThan(2))
  await expect.element(page.getByRole('heading', { name: '毛利分析表' })).toBeVisible()
})

test('sums that come late stay out of the next report', async () => {
  await answerWith(cashReport, { held: true })
  open()
  await expect.poll(() => requestsOf(cashReport)).toHaveLength(1)
  await expect.element(page.getByText('合计：')).toHaveTextContent(/^合计：现金流$/)
  await goOnTo('整体-表06-毛利分析表')
  const sums = () => document.querySelector('.reports-head')!.textContent
  await vi.waitFor(() => expect(cards().length).toBeGreaterThan(2))
  // The head is read before the held answer is let go. Scrolling to the end then gives that answer
  // time to do harm before the two texts are compared.
  const before = sums()
  await release()
  await scrollToEnd()
  expect(sums()).toBe(before)
})

test('half a period is asked for, not left out; a whole one stands above its figures and its chart', async () => {
  open()
  await button(/筛选$/).click()
  await page.getByText('结束日期').click()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).first().click()
  await button('确定').click()
  await expect.element(page.getByText('请选择开始日期')).toBeVisible()
  // The one request is that of the opening: a period without its start is refused before anything
  // is sent.
  expect(await requestsOf(cashReport)).toHaveLength(1)
  await button('近一年').click()
  await button('确定').click()
  const period = page.getByText(`至 ${currentTime()}`)
  await expect.element(period).toBeVisible()
  await button(/统计图分析$/).click()
  await expect.element(period).toBeVisible()
})

test('the figure of the longest bar stays on the screen', async () => {
  open()
  await vi.waitFor(() => expect(cards().length).toBeGreaterThan(2))
  // 199,999,990,000 yuan are 19,999,999 units, a long figure beside a bar that is the longest as
  // it is the only one.
  await answerWith(cashReport, { answer: { data: [{ engineeringName: '云湖花园', cashFlow: 199_999_990_000 }], total: 1 } })
  await button(/统计图分析$/).click()
  const figure = page.getByText('19,999,999')
  await expect.element(figure).toBeVisible()
  expect(figure.element().getBoundingClientRect().right).toBeLessThan(innerWidth)
})
