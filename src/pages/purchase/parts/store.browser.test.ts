/*
 * Plays the store's work through in a browser: handing out, lending, taking back, counting and
 * scrapping stock. A test signs somebody in, opens a page or a waiting task, fills fields by their
 * labels, then reads the toast, the page or the request bodies that requestsOf gives for an
 * endpoint. The signed-in user, the current project in `store` and the server's records are shared
 * by the steps of a test, so the order of sign-in, project and page matters. Prepared answers from
 * answerWith have to be set before the step that asks for them. Where toMatchObject gets an array,
 * it also fixes the number of requests.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import * as api from '@/api'
import { get, pathWithId, post } from '@/common/request'
import { addPhoto } from '../../../../tests/inspections'
import type { StockApplication } from '@/form/materials/stock'
import { restartAt } from '@/platform/pages'
import { ui } from '@/platform/ui'
import { keep, store } from '@/store'
import {
  agree,
  answerWith,
  attach,
  button,
  buttons,
  choose,
  chooseProject,
  enter,
  field,
  formClosed,
  freshServer,
  openWaiting,
  passOn,
  pick,
  release,
  removeCard,
  requestsOf,
  sendBack,
  showPage,
  signIn,
  submit,
  takeStep,
  waitingFor,
} from '../../../../tests/screen'

// Tests compare whole lists of requests and fixed stock figures, so none may inherit requests or
// changed records from the one before.
beforeEach(freshServer)

/**
 * Just the fields that are read here. The quantities are optional because a line nobody has
 * counted has none, which differs from a count of 0.
 */
interface Sheet {
  calculationId: string
  flowStatus: string
  calculationListingList: { materialSpecification: string; calculationQuantity?: number; varianceQuantity?: number; usedQuantity?: number }[]
}

/** The open sheet's button; the page behind it has one of the same name. */
const inSheet = (name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true }).last()
/**
 * Each text must end the specification it is looked for in, so a longer one that merely begins
 * alike is not clicked. Several texts choose several rows before the one 提交.
 */
async function pickStock(...texts: string[]) {
  await userEvent.click(field('工料机名称').first())
  for (const text of texts) await userEvent.click(page.getByText(new RegExp(`规格：${text}$`)).last())
  await userEvent.click(inSheet('提交'))
}
/**
 * Unlike the team, which is settled by pick alone, a building needs the 确认 of its sheet as well.
 */
async function pickBuilding(name: string) {
  await pick('楼栋/地下室', name)
  await userEvent.click(inSheet('确认'))
}
/**
 * The toast follows the server's answer, so the check is repeated until it holds or the time is
 * up.
 */
const submitted = () => vi.waitFor(() => expect(ui.toast?.text).toBe('提交成功'))

/**
 * Opens the form directly by the businessId of the first waiting task with this title. Without
 * such a task the read of businessId throws, which ends the test here and not on an empty form.
 * `query` comes last and can add to or replace the defaults.
 */
async function handle(user: string, route: Parameters<typeof showPage>[0], title: string, query = {}) {
  await signIn(user)
  const [row] = await waitingFor(title)
  showPage(route, { id: row!.businessId, handleType: '待处理', ...query })
}

/**
 * The button is called 同意 or 提交 depending on the step; the anchors keep out longer names that
 * contain one of them. Waiting for the form to close keeps the next sign-in from cutting into a
 * request that is still on its way.
 */
async function agreeTo() {
  await userEvent.click(buttons(/^(同意|提交)$/).first())
  await userEvent.click(button('确定'))
  await agree()
  await formClosed()
}

// One application passes through three people: one asks, one approves, one hands out. There is 1
// in store, so 1 − 0.3 = 0.7 has to show on the form before the hand-out and in the stock list
// after it.
test('0.3 of a stock of 1 is applied for, approved and handed out: 0.7 remains', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/purchase/picking/index')
  await enter('领料事由', '补缺绑扎')
  await pick('领料班组', '云湖花园项目部')
  await pickStock('Φ8')
  await pickBuilding('2#楼')
  // 1.1 is more than the 1 in store. The field is emptied and not cut down to 1, so 0.3 is entered
  // into an empty field.
  await enter('申请领用数量', '1.1')
  expect(ui.toast?.text).toBe('申请领用数量不能大于总库存数量')
  await expect.element(field('申请领用数量')).toHaveValue('')
  await enter('申请领用数量', '0.3')
  await userEvent.click(button('提交'))
  await agree()
  await submitted()
  expect(await requestsOf(api.inventoryPickingApply_addOrEdit)).toMatchObject([
    { status: 1, teamName: '云湖花园项目部', inventoryPickingList: [{ inventoryQuantity: 1, applyPickingQuantity: 0.3, buildingBasement: '2#楼' }] },
  ])

  // Read while the applicant's project is the current one; the stock is asked for with it after
  // two other people have signed in.
  const { engineeringId } = store.engineerInfo
  const form = '/pages/purchase/picking/add'
  await handle('manager', form, '领料')
  await agreeTo()
  await handle('云材广', form, '领料')
  await enter('领料数量', '0.3')
  await expect.element(page.getByText('0.7', { exact: true })).toBeVisible()
  await agreeTo()
  // Compares the full set of keys, so a field too many fails as well as one too few, which
  // toMatchObject would let pass. Sorting both sides makes their order irrelevant, and at(-1)
  // takes the latest request.
  expect(Object.keys((await requestsOf(api.inventoryPickingApply_pickingHandle)).at(-1)!).sort()).toEqual(
    ['inventoryPickingApplyId', 'inventoryPickingList', 'fileInfoList', 'processInstanceId', 'processParam', 'status', 'transferTaskDto'].sort(),
  )
  const { data } = await post<{ inventoryNumber: number }[]>(api.inventoryManagement_getInventoryManagementList, {
    engineeringId,
    noPage: true,
  })
  expect(data[0]!.inventoryNumber).toBe(0.7)
})

test('an application for use that names nobody for its next step is approved all the same', async () => {
  // The list page depends on the current project, so it is chosen again after each sign-in. The
  // card is found by its state, which has moved from 待提交 to 待审核 by the second call.
  const openListed = async (user: string, state: string) => {
    await signIn(user)
    await chooseProject('云湖花园')
    showPage('/pages/purchase/materialUseApply/index', { current: '1' })
    await userEvent.click(page.getByRole('article').filter({ hasText: state }).first())
  }
  // Nobody is chosen as the next person here, so the request carries an empty string. The second
  // half shows that the manager can agree to such an application nevertheless.
  await openListed('engineer', '待提交')
  await submit()
  expect(await requestsOf(api.materialUse_add)).toMatchObject([{ nextStepPersonId: '' }])
  await openListed('manager', '待审核')
  await takeStep('同意')
})

// `entered` is the property that `fill` sets on a line. The field is filled before the refusal,
// otherwise its absence would prove nothing. The key itself has to be gone: a null in its place
// would fail too.
test.each([
  ['用料申请', '云材广', () => pick('用料办理', '采购'), api.materialUse_add, 'materialHandle'],
  ['对外采购申请', '尤购明', () => choose('供应方式', '采购'), api.materialSetApply_addOrEdit, 'procurementMethod'],
])('%s: refused, it says nothing of how its material is had', async (title, handler, fill, save, entered) => {
  await openWaiting(`提交的${title}`, handler)
  await fill()
  await takeStep('拒绝')
  const [sent] = await requestsOf<{ purchasePlanCategoryInfoList: object[] }>(save)
  expect(sent!.purchasePlanCategoryInfoList[0]).not.toHaveProperty(entered)
})

/**
 * Gives a pair, one function that enters 1 and one that looks for it. `as const` keeps it a tuple,
 * so that spreading it into a row of the table below fits the test's parameters.
 */
const quantity = (label: string) => [() => enter(label, '1'), () => expect.element(field(label).first()).toHaveValue('1')] as const
// The task is passed on without being agreed to, and the colleague opens it under the same title.
// So passing on has to store what was entered, not just name another handler.
test.each([
  ['提交的用料申请', '云材广', () => pick('用料办理', '采购'), () => expect.element(field('用料办理')).toHaveTextContent('采购')],
  ['提交的对外采购申请', '尤购明', () => choose('供应方式', '采购'), () => expect.element(page.getByRole('radio', { name: '采购' }).first()).toBeChecked()],
  ['现场用料申请', '云材广', ...quantity('领料数量')],
  ['领料申请', '云材广', ...quantity('领料数量')],
  ['借用申请', '云材广', ...quantity('借用数量')],
  ['DD-0020', '吕仓平', ...quantity('调出数量')],
])('%s: a colleague to whom it is passed on finds what was entered', async (title, handler, fill, isThere) => {
  await openWaiting(title, handler)
  await fill()
  await passOn('许材良', '请核对')
  await openWaiting(title, '许材良')
  await isThere()
})

// `lines` names the list in the request body and `quantity` the property of its lines that was
// typed in. The remaining stock follows from that quantity, so it has to go along with it.
test.each([
  ['领料申请', '领料数量', api.inventoryPickingApply_pickingHandle, 'inventoryPickingList', 'pickingQuantity'],
  ['借用申请', '借用数量', api.inventoryReturnBorrow_saveOrUpdateData, 'detailList', 'borrowQuantity'],
  ['现场用料申请', '领料数量', api.saveOrUpdateMaterialSiteApply, 'purchasePlanCategoryInfoList', 'materialSiteHandlePickQuantity'],
])('%s: what the store entered before it refused goes, what it attached stays', async (title, label, save, lines, quantity) => {
  await openWaiting(title, '云材广')
  await enter(label, '1')
  // The file is attached to the same form as the quantity, so one request shows both sides: the
  // file is kept and the number dropped.
  await attach('缺货.pdf')
  await takeStep('拒绝')
  const [sent] = await requestsOf<Record<string, object[]>>(save)
  expect(sent!.fileInfoList).toHaveLength(1)
  expect(sent![lines]![0]).not.toHaveProperty(quantity)
  expect(sent![lines]![0]).not.toHaveProperty('remainingInventoryQuantity')
})

// Here the quantity has already been stored by the passing on. Sending back therefore states null
// for it and for the remaining stock, where a refusal leaves the keys out.
test.each([
  ['领料申请', '领料数量', api.inventoryPickingApply_pickingHandle, 'inventoryPickingList', 'pickingQuantity'],
  ['借用申请', '借用数量', api.inventoryReturnBorrow_saveOrUpdateData, 'detailList', 'borrowQuantity'],
])('%s: sent back by a colleague, it forgets what was to be handed out', async (title, label, save, lines, quantity) => {
  await openWaiting(title, '云材广')
  await enter(label, '1')
  await passOn('许材良', '请核对')
  await openWaiting(title, '许材良')
  await sendBack('申请太多')
  const sent = await requestsOf<Record<string, object[]>>(save)
  // The bodies stand in the order they were sent: the first, with 1, from passing on, the second,
  // with null, from sending back.
  expect(sent.map((body) => body[lines]![0])).toMatchObject([{ [quantity]: 1 }, { [quantity]: null, remainingInventoryQuantity: null }])
})

test('an application for what the store has run out of can be sent back', async () => {
  await signIn('云材广')
  const [row] = await waitingFor('领料申请')
  // The real record is fetched and changed in one number, so the form gets a complete answer in
  // which just the stock is 0. It must be in place before the form opens and reads this path.
  const path = pathWithId(api.inventoryPickingApply_getInfo, row!.businessId)
  const { data } = await get<StockApplication>(path)
  data.inventoryPickingList[0]!.inventoryQuantity = 0
  await answerWith(path, { answer: { data } })
  // Without a name the task is opened for whoever is signed in. Having nothing in store may stop a
  // hand-out, but it must not stop sendBack from getting through.
  await openWaiting('领料申请')
  await sendBack('没有库存')
})

test('of ten lent pieces seven come back, and three are written off against a contract', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/purchase/returnMgmt/index')
  await pickStock('1.5m')
  // The missing pieces go in first, so the check of the returned ones can add them: 8 + 3 = 11 is
  // more than the 10 lent and empties the field, while 7 + 3 = 10 just fits.
  await enter('无法归还数量', '3')
  await enter('本次归还数量', '8')
  expect(ui.toast?.text).toBe('本次归还数量加无法归还数量不能大于未归还数量')
  await expect.element(field('本次归还数量')).toHaveValue('')
  await enter('本次归还数量', '7')
  await pick('归还日期', '确定')
  // A compensation of 0 calls for no contract. The next submission thus fails on the quantities
  // and not on empty contract fields.
  await enter('无法归还赔偿金额(元)', '0')
  // More is missing than when the other quantity was checked.
  await enter('无法归还数量', '4')
  await userEvent.click(button('提交'))
  await vi.waitFor(() => expect(ui.toast?.text).toBe('本次归还数量加无法归还数量不能大于未归还数量'))
  // The failed check has set the returned quantity to null, so 7 is entered once more. The 4 has
  // to go back to 3 before that, as 7 + 4 = 11 would be refused again.
  await enter('无法归还数量', '3')
  await enter('本次归还数量', '7')

  // Any amount above 0 makes this a deduction, and the form then can't be submitted until
  // contract, description and photo are there.
  await enter('无法归还赔偿金额(元)', '120.5')
  await userEvent.click(button('提交'))
  await vi.waitFor(() => expect(ui.toast?.text).toBe('表单字段未填完，请检查后再操作'))
  await pick('合同编号', 'HT-2024-102')
  await enter('扣款描述', '丢失三件')
  await addPhoto('扣款照片')
  await expect.element(button('查看照片1')).toBeVisible()
  await userEvent.click(button('提交'))
  await agree()
  await submitted()
  // The 3 that remain are 10 − 7: the written-off pieces are not subtracted from what is still
  // out.
  expect(await requestsOf(api.inventoryReturnPicking_addOrEdit)).toMatchObject([
    { status: 1, source: 1, returnPickingQuantity: 7, cantReturnPickingQuantity: 3, remainingNoReturnPickingQuantity: 3, contractCode: 'HT-2024-102' },
  ])
  const { engineeringId } = store.engineerInfo
  // With 7 returned and 3 written off nothing of the 1.5m pieces is open any more, so the list of
  // open loans holds just the other size.
  const { data } = await post<{ materialSpecification: string }[]>(api.inventoryReturnBorrow_getList, { engineeringId, endStatus: '0', noPage: true })
  expect(data.map(({ materialSpecification }) => materialSpecification)).toEqual(['1.2m'])
})

test('a draft that was stored before anything was chosen goes on with an empty line', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  const { data } = await post<{ inventoryReturnBorrowId: string; flowStatus: string }[]>(api.inventoryBorrow_getList, {
    engineeringId: store.engineerInfo.engineeringId,
    noPage: true,
  })
  const draft = data.find(({ flowStatus }) => flowStatus === 'start')!
  const id = draft.inventoryReturnBorrowId
  // The record comes from the list and gets null for its lines; only the detail request for this
  // id is answered so.
  await answerWith(pathWithId(api.inventoryReturnBorrow_getInfo, id), { answer: { data: { ...draft, detailList: null } } })
  showPage('/pages/purchase/borrowMgmt/add', { id })
  await expect.element(field('工料机名称')).toBeVisible()
  await userEvent.click(button('保存'))
  // An empty object matches any object, so this checks that exactly one line is sent and that the
  // draft keeps its id, not that the line has no properties.
  await expect.poll(() => requestsOf(api.inventoryReturnBorrow_saveOrUpdateData)).toMatchObject([{ inventoryReturnBorrowId: id, detailList: [{}] }])
})

test.each([
  ['/pages/purchase/materialApply/index', '详细部位'],
  ['/pages/purchase/borrowMgmt/index', '申请借用数量'],
] as const)('what was typed before the project was known stays: %s', async (route, label) => {
  await signIn('engineer')
  // Holds the answer about the projects back until release, which leaves time to type while no
  // project is known.
  await answerWith(api.getEngineerAppList, { held: true })
  showPage(route)
  await enter(label, '7')
  await release()
  // Waiting for the project's name makes sure that the answer has arrived. Without it the value
  // could be checked before anything had a chance to overwrite it.
  await expect.element(page.getByText('云湖花园一期').last()).toBeVisible()
  await expect.element(field(label)).toHaveValue('7')
})

test('stock-takings come as soon as the project is known, and stay with it', async () => {
  await signIn('engineer')
  // Takes the current project away, so the first list is asked for without one and the second
  // after the projects are released.
  keep('engineerInfo', {})
  await answerWith(api.getEngineerAppList, { held: true })
  showPage('/pages/purchase/inventory/index')
  await expect.poll(() => requestsOf(api.calculation_getList)).toHaveLength(1)
  await release()
  await expect.poll(() => requestsOf(api.calculation_getList)).toHaveLength(2)
  // Noted before the other project is chosen, since the request for the archived tab must still
  // carry this id and not the new one.
  const { engineeringId } = store.engineerInfo
  await chooseProject('锦绣新城')
  await userEvent.click(page.getByRole('tab', { name: '已归档' }))
  await expect.poll(() => requestsOf(api.calculation_getList)).toMatchObject([{}, { engineeringId }, { engineeringId, endStatus: 1 }])
})

// The forms differ in the name of their id, in their endpoints, in the list that holds their lines
// and in how a line is added; the steps and the expectation are the same.
test.each([
  {
    route: '/pages/purchase/inventory/add',
    idKey: 'calculationId',
    list: api.calculation_getList,
    save: api.calculation_addOrEdit,
    lines: 'calculationListingList',
    add: () => userEvent.click(page.getByText('添加用料信息')),
  },
  {
    route: '/pages/purchase/borrowMgmt/add',
    idKey: 'inventoryReturnBorrowId',
    list: api.inventoryBorrow_getList,
    save: api.inventoryReturnBorrow_saveOrUpdateData,
    lines: 'detailList',
    add: () => pickStock('Φ8'),
  },
  {
    route: '/pages/purchase/miscellaneousMachinery/add',
    idKey: 'materialSetSporadicMachineryId',
    list: api.listMaterialSetSporadicMachinery,
    save: api.saveOrUpdateMaterialSetSporadicMachinery,
    lines: 'purchasePlanCategoryInfoList',
    add: () => userEvent.click(page.getByText('添加租赁信息')),
  },
] as const)('a line that is added and saved twice is stored once: $route', async ({ route, idKey, list, save, lines, add }) => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  const { engineeringId } = store.engineerInfo
  const drafts = async () =>
    (await post<Record<string, unknown>[]>(list, { engineeringId, endStatus: 0, noPage: true })).data.filter(({ flowStatus }) => flowStatus === 'start')
  const id = (await drafts())[0]![idKey] as string
  // Asks the server anew and finds the draft by its id, so its place in the list after a save
  // doesn't matter.
  const stored = async () => (await drafts()).find((draft) => draft[idKey] === id)![lines]
  showPage(route, { id, type: 'edit', handleType: '待处理' })
  await expect.element(button('保存')).toBeVisible()
  await add()
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(save)).toHaveLength(1)
  const first = await stored()
  // The second click has to wait for the end of the first save. Toast and enabled button show that
  // its answer has been taken in, and with it the ids of the new lines.
  await vi.waitFor(() => expect(ui.toast?.text).toBe('保存成功'))
  await expect.element(button('保存')).toBeEnabled()
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(save)).toHaveLength(2)
  // A line without its id would be another one.
  expect(await stored()).toEqual(first)
})

// Neither null nor an empty array is a record to take over. If the form put such an answer in
// place of its own data, the typed reason would be lost.
test.each([[null], [[]]])('what was typed stays when a save is answered by %j in place of the record', async (data) => {
  await signIn('engineer')
  showPage('/pages/purchase/picking/index')
  await enter('领料事由', '补缺绑扎')
  await answerWith(api.inventoryPickingApply_addOrEdit, { answer: { data } })
  await userEvent.click(button('保存'))
  // The toast comes first, so the field is looked at after the odd answer was dealt with.
  await vi.waitFor(() => expect(ui.toast?.text).toBe('保存成功'))
  await expect.element(field('领料事由')).toHaveValue('补缺绑扎')
})

test('two people count different lines of a sheet at the same time: both counts are there when it is approved', async () => {
  const sheet = '/pages/purchase/inventory/detail'
  await handle('engineer', sheet, '仓储盘点', { type: 'handle' })
  // A saved line leaves the list of uncounted ones; waiting for that means the save is through
  // before the next step.
  const count = async (size: string, quantity: string) => {
    await userEvent.click(page.getByText(`规格：${size}`))
    await enter('盘点数量', quantity)
    await userEvent.click(inSheet('保存'))
    await expect.element(page.getByText(`规格：${size}`)).not.toBeInTheDocument()
  }
  // A count of 0 is a count. If it were taken for an empty field, two lines would be reported as
  // open further down.
  await count('Φ12', '0')

  // Meanwhile another one counts on a phone of their own.
  const { businessId } = (await waitingFor('仓储盘点'))[0]!
  await signIn('云材广')
  const { data } = await get<Sheet>(pathWithId(api.calculation_getInfo, businessId))
  const { calculationId, calculationListingList } = data
  // The whole list is sent with one line changed. The sheet that is open in the page has not been
  // loaded again and knows nothing of the 120.
  const others = calculationListingList.map((line) => (line.materialSpecification === 'Φ16' ? { ...line, calculationQuantity: 120 } : line))
  await post(api.calculation_addOrEditCalculationListing, { calculationId, calculationListingList: others, status: 0 })

  await signIn('engineer')
  await userEvent.click(page.getByRole('tab', { name: '已盘点' }))
  await userEvent.click(buttons('提交').first())
  await userEvent.click(button('确定'))
  // Of three lines Φ12 has its 0 and Φ16 the colleague's 120, which leaves Φ10. The page must have
  // fetched the other count to arrive at 1.
  await vi.waitFor(() => expect(ui.toast?.text).toBe('未盘点列表剩余1个未填项'))
  await userEvent.click(page.getByRole('tab', { name: '未盘点' }))
  await expect.element(page.getByText('流程信息')).not.toBeVisible()
  await count('Φ10', '51.62')
  await expect.element(page.getByText('已全部盘点')).toBeVisible()
  await agreeTo()

  const approved = (await get<Sheet>(pathWithId(api.calculation_getInfo, businessId))).data
  expect(approved.flowStatus).toBe('audit')
  // In the order Φ10, Φ12, Φ16. The variance is the count less the stock, so 0 against 40 gives
  // −40. The third line has none because the direct request set just its quantity.
  expect(approved.calculationListingList.map((line) => [line.calculationQuantity, line.varianceQuantity, line.usedQuantity])).toEqual([
    [51.62, -211.91, undefined],
    [0, -40, undefined],
    [120, undefined, undefined],
  ])
  await handle('manager', sheet, '仓储盘点', { type: 'handle' })
  await agreeTo()
})

test('a count whose photo can not go up leaves room for the next one, and its photo goes with the next try', async () => {
  const open = () => handle('engineer', '/pages/purchase/inventory/detail', '仓储盘点', { type: 'handle' })
  await open()
  // Two uploads fail and later ones get through: the photo is still missing when the count is
  // saved, yet can be sent by the retry at the end.
  await answerWith(api.uploadUrl, { answer: 500, times: 2 })
  await userEvent.click(page.getByText('规格：Φ12'))
  await enter('盘点数量', '12')
  await addPhoto('盘点图片')
  await expect.element(page.getByText('点按重试')).toBeVisible()
  await userEvent.click(inSheet('保存'))
  await vi.waitFor(() => expect(ui.toast?.text).toBe('保存成功，但有文件没有上传'))

  // It outlives a look at something else.
  restartAt('/pages/index/index')
  await open()
  await userEvent.click(page.getByText('规格：Φ10'))
  await enter('盘点数量', '10')
  await userEvent.click(inSheet('保存'))
  await expect.element(page.getByText('规格：Φ10')).not.toBeInTheDocument()
  // A locator is looked up anew at each use, so the same one serves for the click and for the
  // check that the button has gone. The one count it speaks of is that of Φ12.
  const again = button('1条盘点没有保存，点按重试')
  await userEvent.click(again)
  await expect.element(again).not.toBeInTheDocument()
  const { businessId } = (await waitingFor('仓储盘点'))[0]!
  const { data } = await get<Sheet>(pathWithId(api.calculation_getInfo, businessId))
  // The fileId shows that the photo has reached the server. The empty object leaves the third line
  // unchecked.
  expect(data.calculationListingList).toMatchObject([
    { calculationQuantity: 10 },
    { calculationQuantity: 12, fileInfoList: [{ fileId: expect.any(String) }] },
    {},
  ])
})

test('a sheet loses nothing by an answer without lines, and stays as a colleague has submitted it', async () => {
  await handle('engineer', '/pages/purchase/inventory/detail', '仓储盘点', { type: 'handle' })
  await userEvent.click(page.getByText('规格：Φ12'))
  await enter('盘点数量', '12')

  const { businessId } = (await waitingFor('仓储盘点'))[0]!
  const sheet = pathWithId(api.calculation_getInfo, businessId)
  // Saving reads the sheet again first. If it finds it submitted, it tells the user and sends
  // nothing, which is why the first stored request below is already that of the second try.
  await answerWith(sheet, { answer: { data: { flowStatus: 'audit', calculationListingList: [] } } })
  await userEvent.click(inSheet('保存'))
  await vi.waitFor(() => expect(ui.toast?.text).toBe('记录已有更新，请到列表查看'))
  // An answer without a record must not replace the lines on the page: all three are sent, with
  // the 12 that was typed.
  await answerWith(sheet, { answer: { data: null } })
  await userEvent.click(inSheet('保存'))
  await vi.waitFor(() => expect(ui.toast?.text).toBe('保存成功'))
  const [saved] = await requestsOf<Sheet>(api.calculation_addOrEditCalculationListing)
  expect(saved!.calculationListingList.map((line) => line.calculationQuantity)).toEqual([undefined, 12, undefined])
})

test('a count that the server did not take can be sent again from the sheet, also after the sign-in has run out and a colleague has counted', async () => {
  const sheet = '/pages/purchase/inventory/detail'
  await handle('engineer', sheet, '仓储盘点', { type: 'handle' })
  const { businessId } = (await waitingFor('仓储盘点'))[0]!
  // Fills in without saving, because the steps after it differ: one count is saved, the other is
  // closed, taken up again and then refused by the server.
  const count = async (size: string, quantity: string) => {
    await userEvent.click(page.getByText(`规格：${size}`))
    await userEvent.fill(field('盘点数量'), quantity)
  }
  await count('Φ10', '10')
  await userEvent.click(inSheet('保存'))
  await expect.element(page.getByText('规格：Φ10')).not.toBeInTheDocument()
  await count('Φ12', '12')
  // Closing with an unsaved count asks first, and 继续填写 leads back to the sheet with the 12 still
  // in it.
  await userEvent.click(inSheet('关闭'))
  await userEvent.click(button('继续填写'))
  // Meant for the next save alone; the colleague's request and the retry go to the same endpoint
  // and must get through.
  await answerWith(api.calculation_addOrEditCalculationListing, { answer: 500 })
  await userEvent.click(inSheet('保存'))
  await vi.waitFor(() => expect(ui.toast?.text).toBeTruthy())
  await userEvent.click(inSheet('关闭'))
  const again = button('1条盘点没有保存，点按重试')
  await expect.element(again).toBeVisible()

  // Emptying the user and starting at the login page stands for a sign-in that has run out. The
  // unsent count has to outlast this and another person's sign-in.
  keep('user', {})
  restartAt('/pages/login/login')
  await signIn('云材广')
  const { data } = await get<Sheet>(pathWithId(api.calculation_getInfo, businessId))
  data.calculationListingList[2]!.calculationQuantity = 16
  await post(api.calculation_addOrEditCalculationListing, { ...data, status: 0, processParam: undefined })

  await handle('engineer', sheet, '仓储盘点', { type: 'handle' })
  await userEvent.click(again)
  await expect.element(again).not.toBeInTheDocument()
  const saved = (await get<Sheet>(pathWithId(api.calculation_getInfo, businessId))).data
  // The retry must put its 12 into the sheet as it is now. Sending the lines as they were at the
  // failed save would wipe out the colleague's 16.
  expect(saved.calculationListingList.map((line) => line.calculationQuantity)).toEqual([10, 12, 16])
})

// 1.234 × 56.78 = 70.06652, rounded to 70.07, and 10 × 1.25 = 12.5; together 82.57.
test('scrap of 1.234 at 56.78 and 10 at 1.25 makes 82.57', async () => {
  await signIn('engineer')
  showPage('/pages/purchase/waste/index')
  const fillLine = async (place: number, quantity: string, price: string) => {
    for (const [label, value] of Object.entries({ 处理数量: quantity, 处理单价: price })) {
      await enter(label, value, place)
    }
  }
  await fillLine(0, '1.234', '56.78')
  await userEvent.click(page.getByText('添加明细'))
  await fillLine(1, '10', '1.25')
  await expect.element(page.getByText('82.57', { exact: true })).toBeVisible()
  await userEvent.click(button('保存'))
  await expect
    .poll(() => requestsOf(api.waste_add_update))
    .toMatchObject([{ status: 0, totalAmount: 82.57, wasteDetailList: [{ amount: 70.07 }, { amount: 12.5 }] }])

  // What is left is the line of 10 at 1.25, so 12.50 stands there twice: as its amount and as the
  // total.
  await removeCard()
  await expect.element(page.getByText('12.50', { exact: true })).toHaveLength(2)

  // In a new one stands nothing but its sum: nobody is asked.
  await userEvent.click(page.getByText('添加明细'))
  await expect.element(page.getByText('明细2')).toBeVisible()
  await userEvent.click(buttons('删除').nth(1))
  await expect.element(page.getByText('明细2')).not.toBeInTheDocument()
})
