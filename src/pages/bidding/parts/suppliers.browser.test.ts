/*
 * Takes suppliers from registration to admission in a real browser, once by way of an inspection
 * and once directly. In the long test each step leaves the state on the server that the next
 * person needs, so the order of sign-ins and approvals can't be changed. The cards in the list
 * show the stage reached, and the recorded requests show what the forms sent.
 */
import { page, userEvent } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { supplier_addObservationOpinion, supplier_addOrEdit, supplier_getInfo, supplier_getList, upplierInspection_addOrEdit } from '@/api'
import {
  agree,
  answerWith,
  button,
  choosePerson,
  field,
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
} from '../../../../tests/screen'

/**
 * Takes the last exact match, since the same words can occur more than once in a dialog.
 */
const tap = (text: string) => userEvent.click(page.getByRole('dialog').getByText(text, { exact: true }).last())

/**
 * Each wheel is polled until it offers the wanted text. The click goes straight to the element, so
 * an item outside the visible part of the wheel can be chosen as well.
 */
async function chooseDay(placeholder: string, ...wheels: string[]) {
  await userEvent.click(page.getByText(placeholder, { exact: true }))
  for (const text of wheels) {
    const isIt = ({ textContent }: Element) => textContent === text
    await expect.poll(() => [...document.querySelectorAll('.van-picker-column__item')].some(isIt)).toBe(true)
    ;[...document.querySelectorAll<HTMLElement>('.van-picker-column__item')].findLast(isIt)!.click()
  }
  await userEvent.click(button('确定'))
}

async function fillIn(name: string) {
  await userEvent.fill(field('供应商名称'), name)
  await userEvent.click(field('供应商类型'))
  // The whole category, but for one of its types.
  await userEvent.click(button('选择劳务分包'))
  // Takes the tick off again, which leaves 木工 alone and makes the expected type 劳务分包/木工.
  await tap('钢筋工')
  await userEvent.click(button('确定'))
  await userEvent.click(page.getByRole('radio', { name: '小规模纳税人' }))
  await userEvent.click(field('合作意向区域'))
  await tap('浙江省')
  await userEvent.click(button('确定'))
  await userEvent.fill(field('劳务人数'), '45')
  await userEvent.click(field('所属省市'))
  for (const text of ['浙江省', '绍兴市', '越城区']) await tap(text)
  await userEvent.fill(field('详细地址'), '解放北路 18 号')
  await userEvent.fill(field('经营范围'), '模板作业')
  await userEvent.fill(field('联系人'), '陶师傅')
  await userEvent.fill(field('联系电话'), '13957130001')
}
async function register(name: string) {
  showPage('/pages/bidding/index')
  await fillIn(name)
  await userEvent.click(button('提交'))
  await agree()
  // Waiting for the card makes sure that the supplier is stored before the next one is begun.
  await expect.element(stage(name)).toHaveTextContent('待考察')
}
const stage = (name: string) => page.getByRole('article').filter({ hasText: name })
async function showList(userName = 'engineer') {
  await signIn(userName)
  showPage('/pages/bidding/index', { current: '1' })
}

test('two suppliers are registered and inspected together; the one that reaches the mark is admitted', async () => {
  await signIn('engineer')
  await register('甲&乙劳务')
  await register('丙劳务')
  expect((await requestsOf(supplier_addOrEdit))[0]).toMatchObject({
    status: 1,
    supplierType: '劳务分包/木工',
    tax: '3',
    cooperationArea: '浙江省',
    areaCode: '330602',
  })

  // Whoever buys has them inspected, not who registered them.
  await showList('尤购明')
  await expect.element(stage('丙劳务')).toBeVisible()
  // Nothing is ticked yet, so this only brings up the request to choose.
  await userEvent.click(button('考察'))
  await expect.element(page.getByText('请选择需要考察的列表项')).toBeVisible()
  for (const name of ['甲&乙劳务', '丙劳务']) await userEvent.click(stage(name).getByRole('checkbox'))
  // The phone is put away, and the list read again.
  await answerWith(supplier_getList, { held: true })
  // Moves the date on by a day just for the moment of coming back, which makes the list load
  // again. The ticks set before have to survive it, because 考察 is pressed afterwards without
  // ticking anew.
  vi.setSystemTime(Date.now() + 24 * 60 * 60_000)
  seeAgain()
  vi.useRealTimers()
  await expect.element(text('加载中...')).toBeVisible()
  await release()
  await expect.element(text('加载中...')).not.toBeInTheDocument()
  await userEvent.click(button('考察'))
  await choosePerson('考察人员', '周明远')
  // Next year keeps all days in the future, whatever day the test runs on.
  const year = new Date().getFullYear() + 1
  await chooseDay('开始日期', `${year}年`, '01月', '30日')
  await chooseDay('结束日期', '02月', '02日')
  await userEvent.click(field('考察日期').first())
  // From 30 January to 2 February there are four days: 30, 31, 1 and 2. Only days within the
  // period are offered.
  expect(page.getByRole('dialog').getByText(`${year}-0`).elements()).toHaveLength(4)
  await tap(`${year}-01-31`)
  await pick('考察日期', `${year}-02-02`, 1)
  for (const place of [0, 1]) await userEvent.click(page.getByRole('radio', { name: '下午' }).nth(place))
  await userEvent.click(button('提交'))
  await agree()
  await expect.element(stage('丙劳务')).toHaveTextContent('待会签')
  // The suppliers come in another order than they were ticked, so the first date, 31 January,
  // belongs to 丙劳务.
  expect((await requestsOf(upplierInspection_addOrEdit))[0]).toMatchObject({
    inspectStartDate: `${year}-01-30`,
    supplierList: [
      { supplierName: '丙劳务', inspectDate: `${year}-01-31`, inspectTimeType: '2' },
      { supplierName: '甲&乙劳务', inspectDate: `${year}-02-02` },
    ],
  })

  // All three have to agree, one after the other, before the inspection is over and the suppliers
  // wait for 待登记.
  for (const name of ['赵铁柱', '云材广', 'manager']) {
    await openWaiting('2家供应商考察', name)
    await takeStep('同意')
  }
  await showList()
  await expect.element(stage('丙劳务')).toHaveTextContent('待登记')

  await signIn('manager')
  // One point below the mark and exactly on it: 69 fails and 70 passes.
  for (const [name, score] of [
    ['甲&乙劳务', '69'],
    ['丙劳务', '70'],
  ] as const) {
    await openWaiting(name)
    await expect.element(page.getByText('合格分数线为70分')).toBeVisible()
    await userEvent.fill(field('考察分数'), score)
    if (score === '70') {
      // Somebody else who was there has been faster.
      await answerWith(supplier_getInfo, { answer: { data: { flowStatus: 'audit' } } })
      await userEvent.click(button('提交'))
      await agree()
      await expect.element(page.getByText('考察意见已由他人提交')).toBeVisible()
      expect(await requestsOf(supplier_addObservationOpinion)).toHaveLength(1)
    }
    await submit()
  }
  expect(await requestsOf(supplier_addObservationOpinion)).toMatchObject([{ inspectResult: '0' }, { inspectResult: '1', nextStepPersonId: '' }])
  expect(await waitingFor('丙劳务')).toEqual([])
  for (const name of ['甲&乙劳务', '丙劳务']) {
    await openWaiting(name, '秦采薇')
    // Only the supplier that passed shows the section about its storage.
    expect(page.getByText('入库信息').elements()).toHaveLength(name === '丙劳务' ? 1 : 0)
    await takeStep('同意')
  }
  await showList()
  await expect.element(stage('丙劳务')).toHaveTextContent('待入库')

  await openWaiting('丙劳务', '云材广')
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('表单字段未填完')).toBeVisible()
  await userEvent.click(page.getByRole('radio', { name: '法人' }))
  await userEvent.fill(field('法人').last(), '陶师傅')
  await userEvent.fill(field('统一社会信用代码'), '91330602MA2AAAAA0X')
  await takeStep('提交')
  await showList()
  await expect.element(stage('丙劳务')).toHaveTextContent('审批通过')
})

test('a supplier that is needed at once is admitted without inspection', async () => {
  await signIn('engineer')
  showPage('/pages/bidding/passAdd', { type: 'edit' })
  await fillIn('丁租赁')
  // Filled in first as a person and then switched to a company, so that there is something to
  // clear: principal and idCard have to be sent empty.
  await userEvent.click(page.getByRole('radio', { name: '自然人' }))
  await userEvent.fill(field('负责人'), '丁师傅')
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('表单字段未填完')).toBeVisible()
  await userEvent.fill(field('身份证号码'), '330602198001010011')
  await userEvent.click(page.getByRole('radio', { name: '法人' }))
  await userEvent.fill(field('法人').last(), '丁师傅')
  await userEvent.fill(field('统一社会信用代码'), '91330602MA2AAAAA1X')
  await submit()
  const admitted = { status: 1, inspectResult: '1', endStatus: '1', isFlow: '0', flowStatus: '3', supplierInspectionFlowStatus: '4' }
  // The last request is the one that got through. It carries the finished state itself, as no
  // inspection or approval follows.
  expect((await requestsOf(supplier_addOrEdit)).at(-1)).toMatchObject({ ...admitted, legalPerson: '丁师傅', principal: '', idCard: '' })
  await showList()
  await expect.element(stage('丁租赁')).toHaveTextContent('审批通过')
})
