/*
 * Plays applications for invoices through their form in the browser, from a new draft to the last
 * approval step, and checks what is shown as well as what is sent. Each test begins with a fresh
 * server, a signed-in manager and a project settled anew, since a new application takes its
 * project from the store. The sums on the screen join the server's answer with the invoices
 * entered in the form and arrive late, so they are polled. Replaced or held answers stand for
 * failures, other users' work and slow connections.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import { loadProjects, settleProject } from '@/components/IndexEnginerr/projects'
import { turnToProject } from '@/common/currentProject'
import { interruptWith } from '@/common/interruptedForms'
import { pathWithId, post } from '@/common/request'
import { goBack, openPage } from '@/platform/pages'
import { readStorage } from '@/platform/storage'
import { ui } from '@/platform/ui'
import { keep, store } from '@/store'
import { modalStore } from '@/store/modal'
import {
  agree,
  answerWith,
  attach,
  button,
  choose,
  chooseProject,
  enter,
  field,
  freshServer,
  openWaiting,
  pick,
  pickAndConfirm,
  release,
  requestsOf,
  sendBack,
  showPage,
  signIn,
  text,
} from '../../../../../tests/screen'

/** A value that is only read, by its row's label. */
const read = (label: string) => page.getByText(label, { exact: true }).element().closest('.k-forms-item')!.querySelector('.k-forms-item-value')!.textContent

/**
 * Chooses in the form's own dialog, not in the header, and waits until the field shows the
 * project, so that the next step doesn't act on the former one.
 */
async function chooseInForm(project: string) {
  await userEvent.click(field('工程名称'))
  await userEvent.click(page.getByRole('dialog').getByText(project))
  await userEvent.click(button('确认'))
  await expect.element(field('工程名称')).toHaveTextContent(project)
}

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
  // The store outlives a single test, so the kind of project, the project and the flag are all set
  // back. The old project is emptied before settleProject is awaited.
  keep('engineerType', '1')
  keep('engineerInfo', {})
  await settleProject()
  store.isProjectProposed = false
})

test('an application shows its share of the contract, and the last step what has been invoiced with it', async () => {
  // Its contract was signed after the project had been chosen.
  keep('engineerInfo', { ...store.engineerInfo, ...{ contractId: '', contractCode: '', contractAmount: null, secondaryRegistrationBilling: null } })
  showPage('/pages/secondary/invoicing/index')
  await expect.element(field('所属公司')).toHaveTextContent('第一工程公司')
  await pick('收款阶段', '进度款')
  await userEvent.click(page.getByRole('radio', { name: '否' }))
  await enter('本期申请开票金额(元)', '2180000')
  // The contract is worth 20,000,000, so 2,180,000 are 10.9% of it. The amount applied for doesn't
  // count as invoiced: the sum below stays at the server's 5,000,000.
  await expect.poll(() => read('本期开票占合同金额比(%)')).toBe('10.9')
  await expect.poll(() => read('累计已开票金额(元)')).toBe('5,000,000.00')
  await userEvent.fill(field('开票内容'), '工程款')
  await pick('增值税税率', '3%')
  // Confirmed once more, the company leaves its project.
  await pickAndConfirm('所属公司', '第一工程公司')
  await userEvent.click(button('提交'))
  await agree()
  // Neither the tax method nor the receipt date was entered above. Both are expected from the
  // form, the method to go with the rate of 3%.
  await expect
    .poll(() => requestsOf(api.invoiceManagement_addOrUpdate))
    .toMatchObject([{ applyAmount: 2_180_000, unReceiptAmount: 2_000_000, addedMethod: '简易计税', expectedReceiptDate: expect.stringMatching(/-15$/) }])
})

test('a draft that has lost its project with its company is not saved before the next one is chosen', async () => {
  showPage('/pages/secondary/invoicing/index')
  await pickAndConfirm('所属公司', '第二工程公司')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('请选择工程', { exact: true }).last()).toBeVisible()
  await chooseInForm('义乌商贸仓储中心')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  // A single request proves that the first tap on 保存, without a project, sent nothing.
  expect(await requestsOf(api.invoiceManagement_addOrUpdate)).toMatchObject([{ companyName: '第二工程公司', engineeringName: '义乌商贸仓储中心' }])
})

test('of two projects that are applied for one after the other each has its application', async () => {
  showPage('/pages/secondary/invoicing/index')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await userEvent.click(field('工程名称'))
  await userEvent.click(page.getByRole('dialog').getByText('浦江水晶工业园'))
  await userEvent.click(button('确认'))
  await userEvent.click(text('新建一份开票申请'))
  await expect.element(field('工程名称')).toHaveTextContent('浦江水晶工业园')
  // Of another company it is chosen in two steps.
  await userEvent.click(button('保存'))
  // The second save must have gone out, and the button be free again, before the company changes.
  // Otherwise the change would meet a save that is still running.
  await expect.poll(() => requestsOf(api.invoiceManagement_addOrUpdate)).toHaveLength(2)
  await expect.element(button('保存')).toBeEnabled()
  await pickAndConfirm('所属公司', '第二工程公司')
  await userEvent.click(text('新建一份开票申请'))
  await chooseInForm('义乌商贸仓储中心')
  await userEvent.click(button('保存'))
  const sent = () => requestsOf(api.invoiceManagement_addOrUpdate)
  await expect.poll(sent).toMatchObject([{ engineeringName: '东阳影视产业园' }, { engineeringName: '浦江水晶工业园' }, { engineeringName: '义乌商贸仓储中心' }])
  // None of the three may carry an application's id, or it would overwrite an earlier application
  // instead of becoming one of its own.
  expect((await sent()).filter(({ invoiceManagementId }) => invoiceManagementId)).toEqual([])
})

test('an application that waits for another project comes back when that is chosen in the form', async () => {
  showPage('/pages/secondary/invoicing/index')
  const subject = field('开票内容')
  await userEvent.click(page.getByRole('radio', { name: '否' }))
  await userEvent.fill(subject, '建筑服务*东阳')
  // Changes the current project behind the form's back, as the header would, while the typed text
  // is still unsaved. The form then offers to begin a new one and leaves the old text to its
  // project.
  keep(
    'engineerInfo',
    (await loadProjects('1')).find(({ engineeringName }) => engineeringName === '浦江水晶工业园')!,
  )
  await userEvent.click(button('新建一份'))
  await expect.element(page.getByText('东阳影视产业园有未提交的内容，切换到该工程后可继续')).toBeVisible()
  await chooseInForm('东阳影视产业园')
  await expect.element(subject).toHaveValue('建筑服务*东阳')
})

/**
 * These are functions so that expect.poll can read the screen again on each try.
 */
const sums = () => ['累计已开票金额(元)', '累计已开票占合同金额比(%)', '已开票未收款金额(元)'].map(read)
const amounts = () => ['不含税开票金额(元)', '税额(元)', '价税合计(元)'].map((label) => (field(label).element() as HTMLInputElement).value)

test('the amounts of an invoice follow from each other, and count in the sums', async () => {
  await openWaiting('开票218万元', '姜会平')
  await expect.poll(sums).toEqual(['5,000,000.00', '25', '2,000,000.00'])
  await userEvent.click(page.getByText('添加发票信息'))
  await enter('不含税开票金额(元)', '2000000')
  // At 9% the net 2,000,000 carry 180,000 of tax, 2,180,000 together. On top of what the server
  // knows, that makes 7,180,000 invoiced, or 35.9% of 20,000,000, and 4,180,000 unpaid.
  await expect.poll(amounts).toEqual(['2000000', '180000', '2180000'])
  expect(sums()).toEqual(['7,180,000.00', '35.9', '4,180,000.00'])
  // An invoice may be a cent off.
  await enter('税额(元)', '180000.01')
  expect(amounts()).toEqual(['2000000', '180000.01', '2180000'])
  // Two cents are more than the tolerance, so the other amounts are worked out from the tax:
  // 180,000.02 at 9% belong to 2,000,000.22, together 2,180,000.24.
  await enter('税额(元)', '180000.02')
  await expect.poll(amounts).toEqual(['2000000.22', '180000.02', '2180000.24'])

  // Somebody has issued another 3,000,000 meanwhile.
  await answerWith(api.invoiceManagement_queryInvoiceAmount, { answer: { data: { countApplyAmount: 8_000_000, sumReceiptAmount: 3_000_000 } } })
  // Entering another total is what makes the form ask for the sums again. The 8,000,000 plus
  // 2,180,000 give 10,180,000, and the unpaid 5,000,000 grow to 7,180,000.
  await enter('价税合计(元)', '2180000')
  await expect.poll(sums).toEqual(['10,180,000.00', '50.9', '7,180,000.00'])

  // Whoever refuses sends no invoice, and no sum that holds it.
  await sendBack('税率有误')
  // The refusal drops the entered invoice, so the sums fall back to the server's own: 8,000,000
  // invoiced, of which 3,000,000 have been received.
  expect(await requestsOf(api.invoiceManagement_addOrUpdate)).toMatchObject([{ detailList: [], countApplyAmount: 8_000_000, unReceiptAmount: 5_000_000 }])
})

test('a red invoice cancels the whole of another one, or isn’t sent', async () => {
  await openWaiting('红冲发票', '姜会平')
  await userEvent.click(page.getByText('添加发票信息'))
  await userEvent.click(field('开票日期'))
  await userEvent.click(button('确定'))
  await enter('发票号码', '24332000000099990000')
  await enter('税率(%)', '9')
  // One cent short of the 109,000 to be cancelled, which is enough to be refused. The full amount
  // below splits at 9% into -100,000 and -9,000.
  await enter('价税合计(元)', '-108999.99')
  await userEvent.click(button('提交'))
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('仅支持全额红冲', { exact: false })).toBeVisible()
  await enter('价税合计(元)', '-109000')
  await userEvent.click(button('提交'))
  await userEvent.click(button('确定'))
  await agree()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  expect(await requestsOf(api.invoiceManagement_addOrUpdate)).toMatchObject([{ detailList: [{ noTaxInvoiceAmount: -100_000, taxAmount: -9000 }] }])
})

test('who goes back while it is found out what to ask is asked nothing, and sends nothing', async () => {
  await openWaiting('红冲发票', '姜会平')
  await answerWith(api.invoiceManagementDetail_isExistFinanceTaxes, { held: true })
  await userEvent.click(button('拒绝'))
  await userEvent.click(button('确定'))
  // The question has to be under way before the page is left; going back earlier would test
  // nothing.
  await expect.poll(() => requestsOf(api.invoiceManagementDetail_isExistFinanceTaxes)).toHaveLength(1)
  goBack()
  await release()
  // Something that must not happen can't be waited for, so a fixed pause gives a late dialog time
  // to show up.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(modalStore.show).toBe(false)
})

test('sums that come late say nothing of the project that was chosen since', async () => {
  showPage('/pages/secondary/invoicing/index')
  // The held answer belongs to the first project. When it is let go, the form's contract is
  // another one, so its 1 is thrown away and the new project's 0.00 stands.
  await answerWith(api.invoiceManagement_queryInvoiceAmount, { answer: { data: { countApplyAmount: 1 } }, held: true })
  await userEvent.click(page.getByRole('radio', { name: '否' }))
  await chooseInForm('浦江水晶工业园')
  await release()
  await expect.poll(() => read('累计已开票金额(元)')).toBe('0.00')
  // Its contract says nothing of the client: what stood there stays.
  await expect.element(field('购方单位名称')).toHaveValue('东阳市横店影视文化发展有限公司')
  expect(store.engineerInfo.engineeringName).toBe('浦江水晶工业园')
})

test('a draft of another project than that in the header stays where it is', async () => {
  const { data } = await post<{ invoiceManagementId: string }[]>(api.invoiceManagement_page, { historyData: '1' })
  const elsewhere = (await loadProjects('1')).find(({ engineeringName }) => engineeringName === '义乌商贸仓储中心')!
  keep('engineerInfo', elsewhere)
  showPage('/pages/secondary/invoicing/add', { id: data[0]!.invoiceManagementId })
  await expect.element(field('工程名称')).toHaveTextContent('东阳影视产业园')
  // Nor does a wrong tap take its sums away.
  for (const answer of ['是', '否']) await choose('是否为红冲发票', answer)
  await expect.poll(sums).toEqual(['8,000,000.00', '40', '5,000,000.00'])
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await expect.element(field('工程名称')).toHaveTextContent('东阳影视产业园')
  // Saves a second time because the first save could have moved the draft to the header's project.
  // Only the second body is checked for it.
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(api.invoiceManagement_addOrUpdate)).toMatchObject([{}, { engineeringName: '东阳影视产业园' }])
})

test('what was entered after the fact counts its own invoices, also before they are shown', async () => {
  const { data } = await post<{ invoiceManagementId: string }[]>(api.invoiceManagement_page, { historyData: '1' })
  const path = pathWithId(api.invoiceManagement_getInfo, data[0]!.invoiceManagementId)
  // With its flow back at `start` the application no longer counts as settled, so the form works
  // the sums out itself instead of leaving those that came with the record.
  await answerWith(path, { answer: { data: { ...data[0], flowStatus: 'start' } } })
  showPage('/pages/secondary/invoicing/add', { id: data[0]!.invoiceManagementId })
  await expect.poll(sums).toEqual(['8,000,000.00', '40', '5,000,000.00'])
})

test('the project of an invoice does not become the current one among own projects', async () => {
  const { data } = await post<{ invoiceManagementId: string }[]>(api.invoiceManagement_page, { historyData: '1' })
  keep('engineerType', '0')
  await chooseProject('云湖花园')
  showPage('/pages/secondary/invoicing/add', { id: data[0]!.invoiceManagementId })
  await chooseInForm('浦江水晶工业园')
  expect(store.engineerInfo.engineeringName).toContain('云湖花园')
  // Its projects have no contract that could be invoiced.
  await expect.element(page.getByText('自营')).not.toBeInTheDocument()
  // The other direction: a project chosen in the header among own ones leaves the form's project
  // alone.
  await chooseProject('滨江')
  await expect.element(field('工程名称')).toHaveTextContent('浦江水晶工业园')
})

test('a project that cannot be invoiced is told in the header', async () => {
  showPage('/pages/secondary/invoicing/index')
  await userEvent.click(page.getByRole('button', { name: '东阳影视产业园' }).first())
  await userEvent.click(page.getByRole('dialog').getByText('武义温泉小镇'))
  await userEvent.click(button('确认'))
  await expect.element(page.getByText('工程无对甲总承包/对甲分包合同')).toBeVisible()

  // Changed on the next page, it says nothing there.
  const chosen = store.engineerInfo
  // The toast is cleared, and the project emptied and put back with another page on top. The form
  // underneath sees a change of project but may not raise its notice there.
  ui.toast = undefined
  openPage('/pages/index/components/QrCodeView')
  keep('engineerInfo', {})
  keep('engineerInfo', chosen)
  expect(ui.toast).toBeUndefined()

  // A notice has led to a report of an own site.
  turnToProject((await loadProjects('0'))[0]!, '0')
  goBack()
  await expect.element(page.getByText('二级', { exact: true })).toBeVisible()
  // Coming back to the form restores the secondary project that was current before the notice led
  // away.
  expect(store.engineerInfo).toMatchObject({ engineeringId: chosen.engineeringId })
})

test('a copy begins with the client of its source, for its project', async () => {
  showPage('/pages/secondary/invoicing/index')
  await userEvent.click(page.getByRole('radio', { name: '否' }))
  // The failed upload leaves a file behind that would otherwise count as unsaved work in the form.
  await answerWith(api.uploadUrl, { answer: 500 })
  await attach('合同.pdf')
  await userEvent.click(page.getByText('列表', { exact: true }))
  await userEvent.click(page.getByRole('button', { name: '复制' }).first())
  // It takes the place of what was typed, and of a file that has failed.
  await userEvent.click(button('放弃'))
  await expect.element(field('开票内容')).toHaveValue('建筑服务*工程款')
  // The amount isn't copied: it has to be entered anew for each application.
  await expect.element(field('本期申请开票金额(元)')).toHaveValue('')
})

test('two invoices of one application have a tab each, and lead to its contract', async () => {
  const { data } = await post<{ invoiceManagementId: string }[]>(api.invoiceManagement_page, { applyAmount: 218_000 })
  // Both entries are the same application and differ only in the invoice number, which names the
  // tabs. The page takes them as one JSON text in its parameters.
  const invoices = ['55556666', '55556667'].map((invoiceNumber) => ({ ...data[0]!, invoiceNumber }))
  showPage('/pages/secondary/invoicing/tabsDetail', { invoiceManagementDetails: JSON.stringify(invoices) })
  const second = page.getByRole('tab', { name: '55556667' })
  await userEvent.click(second)
  await expect.element(second).toHaveAttribute('aria-selected', 'true')
  await userEvent.click(page.getByText(/^EJHT-\d{4}-002$/))
  await expect.element(page.getByText('义乌商贸仓储中心工程施工总承包合同')).toBeVisible()
})

test('sums that the form has worked out aren’t kept as somebody’s work, also when they come after his first tap', async () => {
  // Holding the answer makes the sums arrive after the tap, when a change could pass for the
  // user's own. The form proposes them as its own values, so leaving it keeps nothing.
  await answerWith(api.invoiceManagement_queryInvoiceAmount, { held: true })
  await openWaiting('开票218万元', '姜会平')
  await userEvent.click(page.getByText('累计已开票金额(元)'))
  await release()
  await expect.poll(sums).toEqual(['5,000,000.00', '25', '2,000,000.00'])
  await interruptWith('/pages/index/index')
  expect(readStorage('keptForms')).toBeUndefined()
})
