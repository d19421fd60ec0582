/*
 * Drives the dialogs for picking records in a real browser, with `post` answered from the lists
 * below. A test draws a dialog and opens it, which gives a promise, then taps and searches, and at
 * last awaits that promise: it yields the chosen row or rows, or undefined when the dialog is
 * closed without a choice. Awaiting it any sooner would hang, because the taps that settle it come
 * later. Besides the answer, the tests compare the text of the cards, the events and the bodies
 * that were sent.
 */
import '@/styles/base.css'
import { h, ref, type Component } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import * as api from '@/api'
import { post, RequestError } from '@/common/request'
import { pressBack } from '@/platform/pages'
import { ui } from '@/platform/ui'
import { store } from '@/store'
import KTab from '../KTab/KTab.vue'
import PopupList from '../PopupList/PopupList.vue'
import RepairContract from '../RepairContract/RepairContract.vue'
import SelectFund from '../SelectFund/SelectFund.vue'
import SelectRecDialog from '../SelectRecDialog/SelectRecDialog.vue'
import RecordPicker from './RecordPicker.vue'

// A spy keeps the module's real exports, so `RequestError` stays the true class while `post` gets
// its answers in `beforeEach`.
vi.mock('@/common/request', { spy: true })

/**
 * 25 rows make pages of 10, 10 and 5. The first has no code, to show how a blank is drawn, and
 * "5标" is found in three names: 5, 15 and 25.
 */
const projects = Array.from({ length: 25 }, (_, index) => ({
  projectName: `杭州市滨江大道（中兴路至江陵路段）综合改造工程${index + 1}标`,
  projectCode: index ? `XM-${index + 1}` : '',
  projectType: '2',
}))
/**
 * The second contract is blank throughout, so its card consists of placeholders.
 */
const contracts = [
  {
    contractManagementId: '7',
    contractCode: 'HT-7',
    contractName: '钢筋工程分包合同',
    secondPartyName: '宁波力行劳务有限公司',
    riskInfoList: [{ isClose: '1', level: '1' }],
  },
  { contractManagementId: '8', contractCode: '', contractName: '', secondPartyName: '' },
]
/**
 * The first two share a `userId` and differ in `userType`, so the id alone can't tell which row
 * was chosen.
 */
const people = [
  { userId: 'u1', name: '罗大锤', userType: '1', type: '班组长' },
  { userId: 'u1', name: '罗大锤', userType: '2', type: '' },
  { userId: 'u2', name: '郝铁筋', userType: '1', type: '班组长' },
]
const accounts = [
  { accountName: '基本户', accountTypeName: '银行账户', bank: '建设银行', bankAccounts: '3300', balanceMoney: 12345678.9 },
  { accountName: '备用金', accountTypeName: '现金账户', balanceMoney: 0 },
]

type Body = { page: number; limit?: number; name?: string; vagueSearch?: string }
/** Answers lists like the server. */
async function answer(path: string, { page, limit = 10, name = '', vagueSearch = '' }: Body) {
  // The people are copied for each answer, so a row that comes back after a search is a new object
  // and can't be recognised by identity.
  const lists: Record<string, object[]> = {
    [api.manageMgt_list]: projects.filter(({ projectName }) => projectName.includes(vagueSearch)),
    [api.sysDictList]: [{ serialNumber: '2', dictName: '市政工程' }],
    [api.listContractCode]: contracts,
    [api.listTeamUserAndDirectorVo]: people.filter((person) => person.name.includes(name)).map((person) => ({ ...person })),
    [api.listFCapitalStockChoose]: accounts,
    [api.fCapitalStock_listFCapitalStock]: accounts,
  }
  // A path that isn't listed makes the next line throw, so an unexpected request fails instead of
  // passing for an empty list.
  const rows = lists[path]!
  // `total` counts the rows before they are cut into pages: page 3 with limit 10 holds rows 20 to
  // 24 and still says 25.
  return { code: 0, data: rows.slice((page - 1) * limit, page * limit), total: rows.length } as never
}

beforeEach(() => {
  document.body.style.height = '100vh'
  ui.toast = undefined
  store.user = { userId: 'me' }
  // The reset also drops the calls and one-time answers of the test before, on which the checks of
  // sent bodies depend. A body without a page counts as page 1.
  vi.mocked(post)
    .mockReset()
    .mockImplementation((path, body) => answer(path, { page: 1, ...body }))
})

/**
 * Catches the component's instance through a function ref, so a test can call `show` as a parent
 * would. The instance is returned right after `render`, so the mounting has to be done by then.
 */
function draw<Part extends abstract new (...args: never[]) => unknown>(part: Part, events: object = {}) {
  let drawn!: InstanceType<Part>
  render(() => h(part as unknown as Component, { ...events, ref: (now: unknown) => void (drawn = now as typeof drawn) }), { container: document.body })
  return drawn
}
/**
 * `textContent` runs a card's title, labels and values together without spaces, hence the long
 * strings expected below.
 */
const cards = () => [...document.querySelectorAll('.k-card')].map((card) => card.textContent)
const marked = () => [...document.querySelectorAll('.record-picker-row:has([aria-checked=true])')].map((row) => row.textContent)
/**
 * The bodies sent to one path, in the order of the calls.
 */
const sent = (path: string) => vi.mocked(post).mock.calls.flatMap(([to, body]) => (to === path ? [body] : []))
const confirm = (name: string) => userEvent.click(page.getByRole('button', { name }))
const search = (text: string) => userEvent.type(page.getByRole('searchbox'), text)

const columns = [
  { label: '工程编号', prop: 'projectCode' },
  { label: '工程名称', prop: 'projectName' },
  { label: '工程类型', prop: 'projectType' },
]

test('projects come page by page, by the search that was confirmed', async () => {
  const okSelect = vi.fn()
  const choice = draw(PopupList, { onOkSelect: okSelect }).show({ api: api.manageMgt_list, labelData: columns, valueType: 'from' })
  await expect.poll(cards).toHaveLength(10)
  // The name becomes the title though it is the second column, the empty code is drawn as "/", and
  // type "2" is put into words from the dictionary list.
  await expect.poll(() => cards()[0]).toBe(`${projects[0]!.projectName}工程编号：/工程类型：市政工程`)

  // Typed but not confirmed: the pages fetched while scrolling must still come without it.
  await search('5标')
  // Scrolls again on every try, because each page that arrives makes the list longer: 10, 20, then
  // 25 cards.
  await vi.waitFor(() => {
    document.querySelector('.paged-rows')!.scrollTo({ top: 1e6 })
    expect(cards()).toHaveLength(25)
  })
  await search('{Enter}')
  await expect.poll(cards).toHaveLength(3)
  // `status` is not in the call above; the picker adds it by itself.
  const body = { limit: 10, status: '1' }
  expect(sent(api.manageMgt_list)).toEqual([
    { ...body, page: 1 },
    { ...body, page: 2 },
    { ...body, page: 3 },
    { ...body, page: 1, vagueSearch: '5标' },
  ])

  // Of the three names left, only one contains "15标"; it stands at index 14.
  await userEvent.click(page.getByText('15标'))
  expect(await choice).toEqual(projects[14])
  // `valueType` comes back untouched, so a caller with several fields can tell which one was being
  // filled.
  expect(okSelect).toHaveBeenCalledExactlyOnceWith({ row: projects[14], valueType: 'from' })
})

test('rows of the caller are searched here, in what is shown of them', async () => {
  // The searched character also stands in the first row's `secret`, which no column shows, so
  // finding that row would be wrong.
  const list = [
    { supplierName: '恒通机电', supplierContactList: [{ name: '常通电', phone: '13957101006' }], secret: '木' },
    { supplierName: '绍兴木艺', supplierContactList: null },
  ]
  // The last two props are no fields of a row: they reach into `supplierContactList`, to the name
  // and phone there. Where that list is null, both read "/".
  const labelData = [
    { label: '供应商名称', prop: 'supplierName' },
    { label: '联系人', prop: 'supplierContactListName' },
    { label: '联系电话', prop: 'supplierContactListPhone' },
  ]
  const choice = draw(PopupList).show({ title: '供应商', list, labelData })
  await expect.poll(cards).toEqual(['恒通机电联系人：常通电联系电话：13957101006', '绍兴木艺联系人：/联系电话：/'])
  await search('木{Enter}')
  await expect.poll(cards).toHaveLength(1)
  await userEvent.click(page.getByText('绍兴木艺'))
  expect(await choice).toEqual(list[1])
  expect(post).not.toHaveBeenCalled()
})

// For type "1" the column asks for `inventoryQuantity`, yet the row carries `inventoryNumber`, and
// its 7 has to appear. A missing quantity reads 0 here, not "/".
test.each([
  { calculationType: '1', prop: 'inventoryQuantity', shown: ['7', '0'] },
  { calculationType: '2', prop: 'receivingQuantity', shown: ['3', '0'] },
])('stock-taking $calculationType counts $prop', async ({ calculationType, prop, shown }) => {
  const data = [{ name: '螺纹钢', inventoryNumber: 7, receivingQuantity: 3 }, { name: '水泥' }]
  vi.mocked(post).mockResolvedValue({ code: 0, data })
  const labelData = [
    { label: '材料名称', prop: 'name' },
    { label: '数量', prop },
  ]
  void draw(PopupList).show({ api: api.listContractCode, listQuery: { calculationType }, labelData })
  await expect.poll(cards).toEqual([`螺纹钢数量：${shown[0]}`, `水泥数量：${shown[1]}`])
})

test('contracts keep the filters of earlier openings, and none of their rows', async () => {
  const picker = draw(RepairContract)
  const closed = picker.show({ projectId: 'p1', mark: '2' })
  await expect.poll(cards).toEqual(['HT-7合同名称：钢筋工程分包合同班组/分包单位：宁波力行劳务有限公司', '/合同名称：/班组/分包单位：/'])
  // The back press is used up by closing the dialog, and the open promise then yields undefined.
  expect(pressBack()).toBe('stays')
  expect(await closed).toBeUndefined()

  // Holds back the next answer until `arrive` is called, which leaves time to look at the dialog
  // while it loads. The real resolver replaces this empty function when the request is made.
  let arrive = () => {}
  vi.mocked(post).mockImplementationOnce(async (path, body) => {
    await new Promise<void>((resolve) => (arrive = resolve))
    return answer(path, body as Body)
  })
  // The second argument is the id of the contract already in use, whose card gets the label 当前选择.
  const choice = picker.show({ contractTypeIds: ['01'] }, '7')
  await expect.element(page.getByLabelText('加载中')).toBeInTheDocument()
  // Rows of the first opening would show here if they were kept.
  expect(cards()).toEqual([])
  arrive()
  await expect.element(page.getByLabelText('当前选择')).toBeVisible()
  // The mark tells the risk and leaves the choice to the rest of the card.
  await userEvent.click(page.getByLabelText('风险提示'))
  await userEvent.click(page.getByText('HT-7'))
  expect(await choice).toEqual(contracts[0])
  // `projectId` and `mark` come from the first opening, `contractTypeIds` from the second.
  expect(sent(api.listContractCode).at(-1)).toEqual({ page: 1, limit: 10, projectId: 'p1', mark: '2', contractTypeIds: ['01'] })
})

test('a person who stands in two posts is marked in one, also after a search', async () => {
  const select = vi.fn()
  const picker = draw(SelectRecDialog, { onSelect: select })
  // Without a project there is nothing to list, so the promise settles at once and a toast says
  // why.
  expect(await picker.show(undefined)).toBeUndefined()
  expect(ui.toast?.text).toBe('暂无工程')

  const choice = picker.show('p1', { index: 3 })
  await expect.poll(cards).toEqual(['罗大锤类别：班组岗位：班组长', '罗大锤类别：项目人员岗位：/', '郝铁筋类别：班组岗位：班组长'])
  // Submitting without a tick only brings a toast; the dialog stays open and the promise pending.
  await confirm('提交')
  expect(ui.toast?.text).toBe('请选择')
  await userEvent.click(page.getByText('项目人员'))
  // Both posts of the same person match, as fresh copies. The tick must return to the second
  // alone, which takes the `userType` as well as the id.
  await search('罗{Enter}')
  await expect.poll(cards).toHaveLength(2)
  expect(marked()).toEqual(['罗大锤类别：项目人员岗位：/'])
  expect(sent(api.listTeamUserAndDirectorVo).at(-1)).toEqual({ page: 1, name: '罗', filterAccount: '1', engineeringId: 'p1' })
  await confirm('提交')
  expect(await choice).toEqual(people[1])
  expect(select).toHaveBeenCalledExactlyOnceWith({ index: 3, data: people[1] })
})

test('one account is chosen, from those that the caller asks for', async () => {
  const events = { onConfirmFund: vi.fn(), onCancelFund: vi.fn() }
  const picker = draw(SelectFund, events)
  // With `moneyDisplay` the cards leave the balance out; the second opening, without it, shows
  // one.
  const choice = picker._show({ title: '付款账户', index: 2, moneyDisplay: true, api: api.fCapitalStock_listFCapitalStock, param: { status: '1' } })
  await expect.poll(cards).toEqual(['基本户账户类型：银行账户开户行：建设银行开户行账号：3300', '备用金账户类型：现金账户开户行：/开户行账号：/'])
  await confirm('确定')
  expect(ui.toast?.text).toBe('请选择付款账户')
  // The second tap moves the choice, and the third, on the row already chosen, doesn't take it
  // away.
  for (const name of ['基本户', '备用金', '备用金']) await userEvent.click(page.getByText(name))
  expect(marked()).toHaveLength(1)
  await confirm('确定')
  expect(await choice).toEqual({ ...accounts[1], index: 2 })
  expect(events.onConfirmFund).toHaveBeenCalledExactlyOnceWith({ ...accounts[1], index: 2 })

  const closed = picker._show({ title: '退补账户' })
  // A balance of 0 is drawn as "/", like a missing one.
  await expect.poll(cards).toEqual([expect.stringContaining('当前余额（元）：12,345,678.90'), expect.stringContaining('当前余额（元）：/')])
  await userEvent.click(page.getByLabelText('关闭'))
  expect(await closed).toBeUndefined()
  // Closing is told to the parent as an empty string, while the promise yields undefined.
  expect(events.onCancelFund).toHaveBeenCalledExactlyOnceWith('')
  // The caller's `param` takes the place of the usual body, so no page, limit or user is sent with
  // it. The default list below has all three.
  expect(sent(api.fCapitalStock_listFCapitalStock)).toEqual([{ status: '1', noPage: true }])
  expect(sent(api.listFCapitalStockChoose)).toEqual([{ page: 1, limit: 12, userId: 'me', noPage: true }])
})

interface Line {
  lineId: string
  name: string
  note?: string
  closed?: boolean
}
/**
 * Row 2 is closed, which `canChoose` turns down.
 */
const lines = Array.from({ length: 30 }, (_, index): Line => ({ lineId: String(index), name: `材料${index}`, closed: index === 2 }))
// Two delivery notes for one order line.
lines[4]!.lineId = '3'

test('several rows are chosen from a list that grows, beside those chosen before', async () => {
  // This list grows by asking for more from the start, so the page number is ignored and `limit`
  // sets the end. The rows are copied each time, so ticks can only hold by `keyOf`.
  const load = vi.fn(async (_page: number, search: string, limit: number) => {
    const found = lines.filter(({ name }) => name.includes(search))
    return { data: found.slice(0, limit).map((line) => ({ ...line })), total: found.length }
  })
  const picker = ref<{ showSeveral(chosen: Line[]): Promise<Line[] | undefined> }>()
  const props = {
    ref: picker,
    title: '选择工料机',
    load,
    limit: 12,
    grows: true,
    searchHint: '名称',
    hint: '请选择工料机！',
    layout: { header: { textProp: 'name' }, content: { list: [{ label: '编号', valueProp: 'lineId' }] } } as const,
    details: [{ label: '详细部位', valueFun: () => '三层' }],
    keyOf: ({ lineId }: Line) => lineId,
    canChoose: ({ closed }: Line) => !closed,
    // A text refuses the submission and is shown as a toast; false lets it through.
    check: (rows: readonly Line[]) => rows.length > 5 && '最多选择五条',
  }
  render(() => h(RecordPicker<Line>, props), { container: document.body })
  // Exact, since "材料1" is also part of "材料10" and its neighbours.
  const tap = (name: string) => userEvent.click(page.getByText(name, { exact: true }))

  // Row 25 lies beyond the first 12 that are loaded. It has to survive unseen, together with the
  // note that the list itself doesn't have.
  const answer = picker.value!.showSeveral([{ lineId: '25', name: '材料25', note: '已收 3 吨' }])
  await tap('材料3')
  // One tap ticks two rows, because 3 and 4 share a `lineId`.
  expect(marked().map((row) => row!.slice(0, 3))).toEqual(['材料3', '材料4'])
  await tap('材料2')
  expect(ui.toast?.text).toBe('该数据无法选择')
  // Opening the details must not tick or untick the row, so the count stays at two.
  await userEvent.click(page.getByLabelText('详情').first())
  await expect.element(page.getByText('三层')).toBeVisible()
  expect(marked()).toHaveLength(2)

  await userEvent.type(page.getByPlaceholder('名称'), '材料1{Enter}')
  await expect.element(page.getByText('材料0', { exact: true })).not.toBeInTheDocument()
  // With row 25 and rows 3 and 4 this makes six, one more than `check` allows, though three of
  // them are not in the list as searched.
  for (const name of ['材料10', '材料11', '材料12']) await tap(name)
  await confirm('提交')
  expect(ui.toast?.text).toBe('最多选择五条')
  await tap('材料11')
  await tap('材料12')
  await confirm('提交')
  // Those chosen before come first, then the new ones. Row 25 is the caller's own object with its
  // note, not a fresh one from the list.
  expect((await answer)?.map(({ name, note }) => note ?? name)).toEqual(['已收 3 吨', '材料3', '材料4', '材料10'])

  // The next opening begins without ticks.
  void picker.value!.showSeveral([])
  // Waits for the rows, since submitting before they are there brings a different toast.
  await expect.poll(cards).not.toHaveLength(0)
  await confirm('提交')
  expect(ui.toast?.text).toBe('请选择工料机！')
})

test('none of a list is an answer only once the list is there', async () => {
  // The first load fails and the later ones succeed, so the retry button has something to bring.
  const load = vi.fn().mockRejectedValueOnce(new RequestError('服务器忙')).mockResolvedValue({ data: lines })
  const picker = ref<{ showSeveral(): Promise<Line[] | undefined> }>()
  render(() => h(RecordPicker<Line>, { ref: picker, title: '关联奖罚扣', load, layout: { header: { textProp: 'name' } }, hint: '' }), {
    container: document.body,
  })
  const answer = picker.value!.showSeveral()
  await expect.element(page.getByText('加载失败')).toBeVisible()
  // An empty answer now would claim that nothing was wanted, when the user has not seen any rows
  // yet.
  await confirm('提交')
  expect(ui.toast?.text).toBe('列表尚未加载')
  await confirm('点按重试')
  await expect.poll(cards).not.toHaveLength(0)
  await confirm('提交')
  // An empty array means that none was chosen, unlike the undefined of a closed dialog.
  expect(await answer).toEqual([])
})

test('a filter above the rows brings others, by the search that was sent', async () => {
  const kind = ref('日常工作')
  // The row's name is made of the filter and the search in force at the time of the call, so a
  // card tells which of each was used.
  const load = vi.fn(async (_page: number, search: string) => ({ data: [{ name: `${kind.value}${search}` }] }))
  const picker = ref<{ show(): Promise<{ name: string } | undefined>; reload(): void }>()
  const filters = () => {
    const data = ['日常工作', '红线'].map((label) => ({ label, value: label }))
    // `load` reads `kind` when it runs, so the new value has to be set before `reload` is called.
    return h(KTab, { data, value: kind.value, 'onUpdate:value': (now) => (kind.value = String(now)), onChange: () => picker.value!.reload() })
  }
  const layout = { header: { textProp: 'name' } } as const
  render(() => h(RecordPicker<{ name: string }>, { ref: picker, title: '分项', load, layout, searchHint: '内容' }, { filters }), {
    container: document.body,
  })
  const choice = picker.value!.show()
  await search('安全{Enter}')
  // Left unsent: the reload must go on with 安全, or the chosen name would end in 帽.
  await search('帽')
  await userEvent.click(page.getByRole('tab', { name: '红线' }))
  await userEvent.click(page.getByText('红线安全'))
  expect(await choice).toEqual({ name: '红线安全' })
})
