/*
 * Follows deliveries in a browser from the supplier who sends them to the site that inspects,
 * receives and submits them, and on to the approvers. Most tests post a delivery with `ship`, sign
 * in as the engineer, and go from the page of the scan to the warehouse form. `requestsOf`,
 * `receiptsBy` and `receiptInHand` then tell what was sent, what is stored and what the open page
 * holds. Failing, held and lost answers are laid down before the action that meets them. What is
 * kept of a form outlives its page within a test.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import * as api from '@/api'
import { interruptWith, lastKept } from '@/common/interruptedForms'
import { EventBus } from '@/common/eventBus'
import { get, pathWithId, post, postFile } from '@/common/request'
import { unsentIn } from '@/common/unsentFiles'
import { photoOf } from '@/components/ScanCode/photoOf'
import { samplePhoto, willChoose } from '../../../../../../tests/sampleFiles'
import { truckInHand } from '@/form/materials/truck'
import { offerOperations, openPage, pages, pressBack, replacePage } from '@/platform/pages'
import { removeStorage } from '@/platform/storage'
import { loadings, ui } from '@/platform/ui'
import { keep, store, type DeliveryLine, type MaterialReceipt } from '@/store'
import type { Order } from '../../parts/orders'
import type { DeliveryNote } from '../../parts/notes'
import {
  agree,
  answerWith,
  button,
  chooseProject,
  chooseToday,
  enter,
  field,
  freshServer,
  openWaiting,
  release,
  requestsOf,
  showPage,
  signIn,
} from '../../../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  // Its deliveries have the same codes each time.
  removeStorage('keptForms')
})

/** What the topmost page that works on a truck has of it. */
const receiptInHand = () => truckInHand()?.receipt() ?? {}

/**
 * Finds the order by its number and reads it again by its id, which gives the lines that `ship`
 * needs. The supplier must be signed in by then.
 */
async function readOrder() {
  const query = { page: 1, limit: 12, orderType: '1', procurementMethodCode: '1', receiveStatusList: ['0', '1', '2'], appVagueSearch: 'CG-0018' }
  const { data } = await post<Order[]>(api.supplier_materialSet_listMaterialSet, query)
  return (await get<Order>(pathWithId(api.supplier_materialSet_getInfo, data[0]!.materialSetId))).data
}

/** The supplier ships 2 couplers and 5 t of reel rebar. */
async function ship() {
  // Leaves the supplier signed in, so a test that receives the delivery has to sign in the
  // engineer afterwards.
  await signIn('supplier')
  const { purchasePlanCategoryInfoList: lines, ...order } = await readOrder()
  const amounts: Record<string, number> = { 直螺纹套筒: 2, 热轧光圆钢筋: 5 }
  // The lines keep the order's sequence, not that of `amounts`: the rebar with 5 comes first, the
  // couplers with 2 second. Places 0 and 1 in the tests below rely on it.
  const deliveryManageDetailList = lines
    .filter(({ name }) => name in amounts)
    .map((line) => ({ ...line, purchasePlanCategoryInfoId: line.id, thisDeliveryNumber: amounts[line.name] }))
  // Status 1 sends the note at once, so the answer already has the receipt code that the site
  // types or scans.
  const note = { ...order, deliveryManageDetailList, licensePlateNumber: '浙A12345', deliveryTime: '2026-12-23 08:00', status: 1 }
  return (await post<DeliveryNote>(api.supplier_deliveryManage_addOrUpdate, note)).data
}

async function addPhotos(open: () => Promise<unknown>) {
  // The file is laid ready before the chooser opens, as the click on the album asks for it
  // straight away.
  willChoose(await samplePhoto())
  await open()
  await userEvent.click(page.getByText('从相册选图'))
  await expect.element(page.getByRole('button', { name: '查看照片1' }).last()).toBeVisible()
}

/** The photo is all that there is to do: nothing wants to be confirmed after it. */
async function addToCell(cell: string) {
  willChoose(await samplePhoto())
  await userEvent.click(button(cell))
  await userEvent.click(page.getByText('从相册选图'))
  // The cell shows nothing but the number of its photos once the upload is through; a failure
  // would show words instead.
  await expect.element(button(cell)).toHaveTextContent(/^\d$/)
  // What was just sent is not fetched back.
  expect(button(cell).element().querySelector('img')!.src).toMatch(/^blob:/)
  await expect.element(page.getByRole('button', { name: '确定' })).not.toBeInTheDocument()
}

/** Unless told otherwise, all of the first material is good, and some of the second isn't. */
async function inspect(...states: string[]) {
  // The states belong to the materials by place, so `inspect('全部同意收料')` suits a delivery with a
  // single line.
  if (!states.length) states = ['全部同意收料', '存在拒收']
  for (const cell of ['签字版送货单', '双人收料照片', '进出场照片']) await addToCell(cell)
  await userEvent.click(button('卸货照片'))
  for (const [place, status] of states.entries()) {
    await userEvent.click(field('收料情况').nth(place))
    await userEvent.click(page.getByText(status).last())
    // The materials' own photo fields begin at the second match, so the material at place 0 has
    // `nth(1)`.
    await addPhotos(() => userEvent.click(field('卸货照片').nth(place + 1)))
  }
  if (states.includes('存在拒收')) await addPhotos(() => userEvent.click(field('拒收照片')))
  await userEvent.click(button('提交'))
}
const answer = (label: string, option: '是' | '否', place: number) =>
  userEvent.click(page.getByRole('radiogroup', { name: label }).nth(place).getByRole('radio', { name: option }))
/** What an order's page tells of each line: sent, not yet sent, received, refused. */
const progress = () =>
  [...document.querySelectorAll('.order-detail-counts')].map((counts) => [...counts.querySelectorAll('dd')].map((dd) => Number(dd.textContent)))

/** The supplier sends some of what an order has, such as `{ 给水管: '60' }`, and gets the code for the site. */
async function send(quantities: Record<string, string>) {
  // The keys also give the place of each quantity field, so they have to stand in the order in
  // which the form lists the materials.
  const names = Object.keys(quantities)
  await signIn('supplier')
  showPage('/pages/supplier/orderMgmt/purchaseOrder/index')
  await userEvent.click(page.getByText('CG-0026'))
  for (const name of names) await userEvent.click(page.getByRole('checkbox', { name: `选择${name}` }))
  await userEvent.click(button('发货'))
  await userEvent.fill(field('车牌号'), '浙A12345')
  await chooseToday('发货时间')
  for (const [place, name] of names.entries()) await enter('本次发货数量', quantities[name]!, place)
  await userEvent.click(button('提交'))
  await agree()
  // That the list of orders is all that is left shows that the note was stored and its form
  // closed.
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/supplier/orderMgmt/purchaseOrder/index'])
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/index')
  await userEvent.click(page.getByText('列表', { exact: true }))
  // The card is found by the first material and its quantity, such as "给水管 60". A second delivery
  // of the same material needs another quantity to be told apart.
  const note = page.getByRole('article').filter({ hasText: `${names[0]} ${quantities[names[0]!]}` })
  await expect.element(note).toHaveTextContent('待收料')
  return /收货码：(\d{4})/.exec(note.element().textContent!)![1]!
}

/** The weighbridge tells the server what the truck has brought. */
async function weigh(code: string, weighQuantity: number) {
  // Uses the session of whoever is signed in, and looks for the note by its receipt code.
  const query = { page: 1, limit: 12, orderType: '0', vagueSearch: code }
  const { data } = await post<{ list: DeliveryNote[] }>(api.supplier_deliveryManage_appList, query)
  const note = data.list[0]!
  // Each line gets the same weight, and the rest of the note is sent back as it was read.
  const deliveryManageDetailList = note.deliveryManageDetailList!.map((line) => ({ ...line, weighQuantity }))
  await post(api.supplier_deliveryManage_addOrUpdate, { ...note, deliveryManageDetailList })
}

async function openCode(receiptNo: string) {
  await signIn('engineer')
  // The project is chosen before the code is typed: four digits are looked up within a project.
  await chooseProject('云湖花园一期')
  showPage('/pages/index/index')
  await userEvent.click(button('更多'))
  await userEvent.click(page.getByText('收货码'))
  await userEvent.fill(page.getByPlaceholder('请输入四位收货码'), receiptNo)
  await userEvent.keyboard('{Enter}')
}

async function submitReceipt(isAll: '是' | '否', lines = 1) {
  // `lines` is the number of received materials. Each has two questions of its own, which are
  // answered by place.
  for (let place = 0; place < lines; place++) {
    await answer('累计是否收齐', isAll, place)
    await answer('是否入库', '是', place)
  }
  await userEvent.click(button('提交'))
  await agree()
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/purchase/warehouse/index'])
}

/** What the receipt's page tells the site of the order's line. */
const siteReads = (total: string) => expect.poll(() => /已收数量[：:\s]*([\d.]+)/.exec(document.body.textContent!)?.[1]).toBe(total)

/** Both approvers read the order's total and let the receipt pass. */
async function approve(total: string) {
  // The sequence is fixed, as the second approver's task comes from the first one's consent. Their
  // buttons also have different names.
  for (const [approver, step] of [
    ['云材广', '同意'],
    ['周明远', '提交'],
  ] as const) {
    await openWaiting('给水管', approver)
    // The total is read before the consent: it must already include this receipt while that is
    // still being approved.
    await siteReads(total)
    await userEvent.click(button(step))
    await userEvent.click(button('确定'))
    await agree()
    await expect.poll(() => pages.length).toBe(1)
  }
}

/** What the supplier reads of the pipes: sent, not yet sent, received, refused. */
async function supplierReads(...counts: number[]) {
  await signIn('supplier')
  showPage('/pages/supplier/orderMgmt/purchaseOrder/index')
  await userEvent.click(page.getByText('CG-0026'))
  await expect.poll(() => progress()[0]).toEqual(counts)
}

// Counts in four figures: sent, not yet sent, received, refused. After the first delivery they go
// from 60, 40, 0, 0 to 60, 40, 55, 5 on approval. After the second they end at 100, 0, 94.5, 5.
test('an order of 100 comes in two deliveries, and its figures are right for everybody after each step', async () => {
  const first = await send({ 给水管: '60' })
  await supplierReads(60, 40, 0, 0)
  await openCode(first)
  await inspect('存在拒收')
  await userEvent.click(button('开始收料'))
  await enter('本次实收数量', '55')
  await enter('本次拒收数量', '5')
  await siteReads('55')
  await save()
  // The draft is the site's own affair.
  await supplierReads(60, 40, 0, 0)
  await openCode(first)
  // The code now finds a draft, and its receipt has to be picked by number before the receiving
  // goes on.
  await userEvent.click(page.getByText(/^SL-0/).last())
  await userEvent.click(button('确认'))
  await userEvent.click(button('开始收料'))
  // The refused quantity comes from the saved draft; nothing was typed since the code was entered
  // again.
  await expect.element(field('本次拒收数量')).toHaveValue('5')
  await submitReceipt('否')
  await approve('55')
  await supplierReads(60, 40, 55, 5)

  const second = await send({ 给水管: '40' })
  // The weight is stored before the site opens the code, so that the form can offer it. 39.5 of
  // the 40 that were sent have arrived by weight.
  await weigh(second, 39.5)
  await supplierReads(100, 0, 55, 5)
  await openCode(second)
  await inspect('全部同意收料')
  await userEvent.click(button('开始收料'))
  // Measuring by weight fills in the received quantity: 39.5 appears without being typed, and the
  // total becomes 55 + 39.5 = 94.5.
  await userEvent.click(page.getByRole('radio', { name: '按过磅' }))
  await expect.element(field('本次实收数量')).toHaveValue('39.5')
  await siteReads('94.5')
  await submitReceipt('是')
  await approve('94.5')
  // The missing 0.5 is neither received nor refused, so the last figure stays at the 5 from the
  // first delivery.
  await supplierReads(100, 0, 94.5, 5)
})

test('an order is sent in part, received in part, approved, and tells of it', async () => {
  // Of two materials the second is refused in part, so the form has two fields for what is
  // received and one for what is refused.
  await openCode(await send({ 给水管: '60', 铜芯电线: '200' }))
  await inspect()
  await userEvent.click(button('开始收料'))
  await enter('本次实收数量', '60')
  await enter('本次实收数量', '180', 1)
  await enter('本次拒收数量', '20')
  await submitReceipt('否', 2)
  await approve('60')

  await signIn('supplier')
  showPage('/pages/supplier/orderMgmt/purchaseOrder/index')
  await userEvent.click(page.getByRole('article').filter({ hasText: 'CG-0026' }).getByText('部分完成'))
  // All 200 of the wire count as sent although 20 were refused, and the third line was never part
  // of a delivery: its 150 are still to come.
  await expect.poll(progress).toEqual([
    [60, 40, 60, 0],
    [200, 0, 180, 20],
    [0, 150, 0, 0],
  ])
})

/** Receives what was begun before: both the form and the receipt, which is now saved once more, have all of it. */
async function goOn(saves: number) {
  // This click stores the receipt once more before the form opens, and `saves` counts that request
  // too. In the test below the first start is 1 and 浮窗 is 2, so the calls expect 3, 4 and 5.
  await userEvent.click(button('开始收料'))
  await expect.element(field('本次实收数量').first()).toHaveValue('4.9')
  await expect.element(field('本次实收数量').nth(1)).toHaveValue('1.5')
  await expect.element(field('本次拒收数量')).toHaveValue('0.5')
  await expect.poll(() => page.getByRole('button', { name: '查看照片1' }).elements()).toHaveLength(3)
  const saved = await requestsOf<MaterialReceipt>(api.materialReceive_addMaterialReceive)
  expect(saved).toHaveLength(saves)
  expect(saved.at(-1)).toMatchObject({
    materialReceiveId: expect.any(String),
    ...{ receipts: [{}], acceptancePhotos: [{}], outPhoto: [{}] },
    deliveryManageDetailList: [{ receiveStatus: '0' }, { receiveStatus: '1' }],
  })
}

test('a delivery is taken in by its receipt code, line by line, and goes on whole after "浮窗" and a second scan', async () => {
  const { receiptNo, engineeringId, deliveryManageId } = await ship()
  await signIn('engineer')
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { receiptNo, engineeringId })
  await userEvent.click(button('开始收料'))
  await expect.element(page.getByText('未上传签字版送货单')).toBeVisible()
  // The way back takes away the message about what is missing, while the page and the one below it
  // stay.
  expect([pressBack(), pages.length]).toEqual(['stays', 2])

  await inspect()
  await userEvent.click(button('开始收料'))
  await expect.poll(() => pages.at(-1)?.route).toBe('pages/purchase/warehouse/detail')
  await expect.poll(() => receiptInHand().materialRvIntoStorageList).toBeTruthy()
  // A material that is refused in part stands in both lists, with the whole delivered quantity in
  // each: the couplers appear twice with 2, the rebar once with 5.
  const { materialRvIntoStorageList: agreed, refusedMaterialRvIntoStorageList: refused } = receiptInHand()
  expect([agreed, refused].map((lines) => lines!.map(({ name, deliveryQuantity }) => [name, deliveryQuantity]))).toEqual([
    [
      ['热轧光圆钢筋', 5],
      ['直螺纹套筒', 2],
    ],
    [['直螺纹套筒', 2]],
  ])
  // Starting to receive has stored a draft already, with the delivery's id, before anything was
  // entered in the form.
  const [saved] = await requestsOf<MaterialReceipt>(api.materialReceive_addMaterialReceive)
  expect(saved).toMatchObject({ deliveryManageId, status: 0, hasDeliveryNos: '1', supplierName: '恒远建材有限公司' })

  await enter('本次实收数量', '4.9')
  await enter('本次实收数量', '1.5', 1)
  // The couplers are split, 1.5 taken in and 0.5 refused, which makes up the 2 that were
  // delivered.
  await userEvent.fill(field('本次拒收数量'), '0.5')
  // On an iPhone a tap on a button leaves the keyboard open.
  button('浮窗')
    .last()
    .element()
    .dispatchEvent(new MouseEvent('click', { bubbles: true }))
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/index/index'])
  await userEvent.click(button('暂存的收料单'))
  await userEvent.click(page.getByText('车牌号：浙A12345'))
  await goOn(3)

  // The same delivery is opened by its id now, and further down by its receipt code. Both ways
  // have to find the one receipt.
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id: deliveryManageId })
  await goOn(4)
  // As when the phone has ended the app meanwhile: the page opens by its code again.
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { receiptNo, engineeringId })
  await goOn(5)

  // What is added to the receipt after that outlives the app as well.
  pressBack()
  await expect.poll(() => pages.length).toBe(2)
  await addToCell('过磅单')
  await interruptWith('/pages/index/index')
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { receiptNo, engineeringId })
  await expect.poll(() => receiptInHand().weighingReceipts).toHaveLength(1)
})

test('photos that a company may want are not asked for where the server never tells', async () => {
  const { receiptNo, engineeringId } = await ship()
  await signIn('engineer')
  // The company's setting fails for both tries. Whether a second photo is required stays unknown,
  // and the page then asks just for the signed note, which is needed in any case.
  await answerWith(api.sysExSettings_getSysExSettingsByCode, { answer: 500, times: 2 })
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { receiptNo, engineeringId })
  await userEvent.click(button('开始收料'))
  await expect.element(page.getByText('未上传签字版送货单')).toBeVisible()
  await expect.element(page.getByText('未上传双人收料照片')).not.toBeInTheDocument()
})

/** The server stores the next receipt, and a gateway answers in its place. */
const loseAnswer = () => answerWith(api.materialReceive_addMaterialReceive, { answer: 'unheard' })
/**
 * Gives undefined for a delivery that has no receipt, which some tests expect and others catch
 * with `?? []`.
 */
async function receiptsBy({ receiptNo, engineeringId }: DeliveryNote) {
  const { data } = await get<{ materialReceiveVOList: MaterialReceipt[] }>(api.materialReceive_getByReceiptNo, { receiptNo, engineeringId })
  return data.materialReceiveVOList
}

test('a scanned delivery has one receipt, whatever answers are lost on the way to it', async () => {
  const note = await ship()
  const id = note.deliveryManageId
  await signIn('engineer')
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id })
  await expect.element(page.getByText('浙A12345')).toBeVisible()
  await loseAnswer()
  // Nothing was inspected here: a truck can be put aside before it has any photos.
  await userEvent.click(button('浮窗'))
  await expect.element(page.getByText('可能已保存，请先到列表查看')).toBeVisible()

  // As after the page was left: its code leads to the receipt that was made.
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id })
  // Though the answer was lost, the id is found by reading the delivery again. Saving without it
  // would make a second receipt.
  await expect.poll(() => receiptInHand().materialReceiveId).toBeTruthy()

  const next = await ship()
  await signIn('engineer')
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id: next.deliveryManageId })
  await inspect()
  // Mixes both ways of saving, since each has to recognise the receipt that an unanswered save has
  // left behind.
  for (const [earlier, way] of ['浮窗', '开始收料', '开始收料', '浮窗'].entries()) {
    await loseAnswer()
    await userEvent.click(button(way))
    // One save belongs to the truck before, so the first round here ends with 2 requests and the
    // last with 5.
    await expect.poll(() => requestsOf(api.materialReceive_addMaterialReceive)).toHaveLength(earlier + 2)
  }
  // Now the receipt is stored but its entry in the list of trucks put aside fails. The user is
  // told, and can still go on to receive.
  await answerWith(api.material_user_delivery_save, { answer: 500 })
  await userEvent.click(button('浮窗'))
  await expect.element(page.getByText('系统繁忙')).toBeVisible()
  await userEvent.click(button('开始收料'))
  await expect.poll(() => pages.at(-1)?.route).toBe('pages/purchase/warehouse/detail')
  for (const each of [note, next]) expect(await receiptsBy(each)).toHaveLength(1)
})

/** Begins to receive a delivery that has just been sent. */
async function beginReceiving() {
  const note = await ship()
  await signIn('engineer')
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id: note.deliveryManageId })
  await inspect()
  await userEvent.click(button('开始收料'))
  // This is typed and not saved. Up to here one request has stored the receipt, so the first 保存
  // after this function is the second.
  await enter('本次实收数量', '4.9')
  return note
}

test('quantities that were saved are there after a way back, though the receipt could not be read again', async () => {
  const note = await beginReceiving()
  await answerWith(api.materialReceive_addMaterialReceive, { held: true })
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(api.materialReceive_addMaterialReceive)).toHaveLength(2)
  // Laid down while the save is still held, so that it meets the reading that follows the save and
  // not an earlier one.
  await answerWith(api.materialReceive_delivery_getMaterialRvIntoStorage, { answer: 500 })
  await release()
  await expect.element(page.getByText('保存成功')).toBeVisible()
  // Pressed again and again, because the form doesn't let go until its work is done.
  await expect.poll(() => pressBack()).toBe('left page')
  await userEvent.click(button('开始收料'))
  await expect.element(field('本次实收数量').first()).toHaveValue('4.9')

  // Refused after all, they are no longer taken in. The field that was typed in last has the focus still.
  await userEvent.fill(field('本次拒收数量'), '0.4')
  // Leaving stores the 0.4 that was typed, though its field never lost the focus.
  await goBackBy(1)
  await userEvent.click(button('卸货照片'))
  await userEvent.click(field('收料情况').first())
  await userEvent.click(page.getByText('全部拒收').last())
  await addPhotos(() => userEvent.click(field('拒收照片').first()))
  await userEvent.click(button('提交'))
  await userEvent.click(button('浮窗'))
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/index/index'])
  const { materialRvIntoStorageList: agreed, refusedMaterialRvIntoStorageList: refused } = (await receiptsBy(note))[0]!
  // The rebar, refused as a whole, has moved from the taken lines to the refused ones, where the
  // couplers were already. No line is left on both sides by the change of state.
  expect([agreed, refused].map((lines) => lines!.map(({ name }) => name))).toEqual([['直螺纹套筒'], ['热轧光圆钢筋', '直螺纹套筒']])
  expect(Number(refused!.at(-1)!.receivingQuantity)).toBe(0.4)
})

test('after the phone has ended the app in the form, the page of the scan has nothing to bring back', async () => {
  const other = await ship()
  const { deliveryManageId: id } = await beginReceiving()
  // Keeps the address of the form, because the interruption below clears the stack.
  const { query } = pages.at(-1)!
  await interruptWith('/pages/index/index')
  // Nor does another truck take along what was typed for this one.
  scan(other.deliveryManageId)
  await inspect()
  await userEvent.click(button('开始收料'))
  await expect.element(field('本次实收数量').first()).toBeVisible()
  // Opened by its own address, the form brings back the 4.9, which had never been sent.
  showPage('/pages/purchase/warehouse/detail', query)
  await expect.element(field('本次实收数量').first()).toHaveValue('4.9')
  await save()
  const saved = (await requestsOf<MaterialReceipt>(api.materialReceive_addMaterialReceive)).at(-1)
  // The form that was brought back still knows that it came from a scan, and who received the
  // goods and when.
  expect(saved).toMatchObject({ isScan: '1', receivingBy: store.user.nickName, receivingDate: expect.any(String) })
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id })
  // Three photos: one of the unloading for each of the two materials, and one of what was refused.
  await expect.element(button('卸货照片')).toHaveTextContent('3')
  await expect.element(page.getByText(/记录已有更新/)).not.toBeInTheDocument()
})

test('once its receipt is stored, no start leads back to the page of the scan', async () => {
  // The app looks at `visibilityState` when it is put away, and a test can't really hide its
  // window.
  const hidden = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  // Acts as if the phone had put the app in the background, then tells the route at which a new
  // start would resume, or undefined if nothing is waiting.
  const nextStart = () => {
    document.dispatchEvent(new Event('visibilitychange'))
    return lastKept()?.page?.route
  }
  await beginReceiving()
  expect(nextStart()).toBe('pages/purchase/warehouse/detail')
  await save()
  // With everything stored there is nothing to resume, so a new start must not lead into a
  // finished form.
  expect(nextStart()).toBeUndefined()
  await expect.poll(() => pressBack()).toBe('left page')
  await expect.element(button('开始收料')).toBeVisible()
  expect(nextStart()).toBeUndefined()
  // What is added there afterwards isn't stored yet.
  await addToCell('过磅单')
  expect(nextStart()).toBe('pages/supplier/orderMgmt/deliveryMgmt/materialScan')
  // Later tests would find the document hidden if the spy stayed.
  hidden.mockRestore()
})

/** What another phone makes of a delivery that is open here as well. */
async function receiveElsewhere(note: DeliveryNote, status: 0 | 1) {
  // Reads the id of a receipt that may have been begun already. If there is one, the post goes on
  // with it; if not, it makes the first.
  const { data } = await get<{ materialReceiveId?: string }>(pathWithId(api.supplier_deliveryManage_unit_getInfo, note.deliveryManageId))
  // A submission starts the approval and needs these parameters; a draft is sent without them.
  const processParam = status ? { processStartParams: {} } : undefined
  await post(api.materialReceive_addMaterialReceive, { ...note, materialReceiveId: data.materialReceiveId, status, processParam, remark: '另一部手机' })
}

test('what another phone has submitted or begun is not saved over', async () => {
  const note = await ship()
  const { deliveryManageId: id } = note
  await signIn('engineer')
  // `saves` counts the posts of the pretended other phone as well, as `requestsOf` sees all that
  // reach the server.
  const isKept = async (saves: number, status: string) => {
    expect(await requestsOf(api.materialReceive_addMaterialReceive)).toHaveLength(saves)
    expect(await receiptsBy(note)).toMatchObject([{ status, remark: '另一部手机' }])
  }
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id })
  await inspect()
  // Happens after this phone has read the delivery, so the page here still believes that there is
  // no receipt.
  await receiveElsewhere(note, 0)
  // What was begun there goes on with the photos from here.
  await userEvent.click(button('浮窗'))
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/index/index'])
  // One request is from the other phone and one from 浮窗 here. The remark of the other phone has
  // survived it.
  await isKept(2, '0')
  expect(await receiptsBy(note)).toMatchObject([{ receipts: [{}], deliveryManageDetailList: [{ receiveStatus: '0' }, { receiveStatus: '1' }] }])

  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id })
  await userEvent.click(button('开始收料'))
  await enter('本次实收数量', '4.9')
  // The other phone submits while the form here is open with a quantity that isn't saved.
  await receiveElsewhere(note, 1)
  const isRefused = () => expect.element(page.getByText('该发货单的收料已提交，请到列表查看')).toBeVisible()
  await userEvent.click(button('保存'))
  await isRefused()
  await goBackBy(1)
  // The page of the scan makes way for what was submitted.
  await expect.element(page.getByText('记录已有更新，上次未保存的内容没有恢复')).toBeVisible()
  await expect.element(button('保存')).not.toBeInTheDocument()
  // The two from before, the start of the receiving here and the submission over there make 4.
  // Neither the refused save nor the way back has sent anything.
  await isKept(4, '1')
})

test('who has changed the same as a colleague decides whose figures count', async () => {
  const note = await beginReceiving()
  await save()
  const [receipt] = await receiptsBy(note)
  // Works with the receipt as it was read above, so a colleague's save knows nothing of what was
  // typed here since. It puts the same quantity into each line.
  const colleagueEnters = (receivingQuantity: number) => {
    const materialRvIntoStorageList = receipt!.materialRvIntoStorageList!.map((line) => ({ ...line, receivingQuantity }))
    return post(api.materialReceive_addMaterialReceive, { ...receipt, materialRvIntoStorageList, remark: '夜班' })
  }
  // The saved figure was 4.9; now the form has 4.8 and the server 1.5. As both sides have changed
  // it, the save has to ask.
  await enter('本次实收数量', '4.8')
  await colleagueEnters(1.5)
  await userEvent.click(button('保存'))
  await userEvent.click(button('取消'))
  // Declining means that the colleague's figure is taken over, and the typed 4.8 is gone.
  await expect.element(field('本次实收数量').first()).toHaveValue('1.5')

  await enter('本次实收数量', '4.8')
  await colleagueEnters(1.6)
  await userEvent.click(button('保存'))
  await userEvent.click(button('以我的为准'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  // The user's form decides for both lines: 4.8 where he typed, and 1.5 in the other one, which he
  // had from the colleague's first save, rather than the later 1.6. The remark, which he never
  // changed, stays the colleague's.
  expect(await receiptsBy(note)).toMatchObject([{ remark: '夜班', materialRvIntoStorageList: [{ receivingQuantity: 1.5 }, { receivingQuantity: 4.8 }] }])
})

test('nobody is asked about a colleague because the truck was weighed while its photos were taken', async () => {
  const { deliveryManageId: id, receiptNo } = await ship()
  await signIn('engineer')
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id })
  await inspect()
  // The weighing changes the delivery on the server after the page has read it. It isn't a change
  // of the receipt, so the form opens without a question.
  await weigh(receiptNo!, 4.95)
  await userEvent.click(button('开始收料'))
  await expect.poll(() => pages.at(-1)!.route).toBe('pages/purchase/warehouse/detail')
})

test('what a notice took away comes back on each way to the receipt, and is not laid over what was saved since', async () => {
  const { deliveryManageId: id } = await beginReceiving()
  const { query } = pages.at(-1)!
  await interruptWith('/pages/index/index')
  // As from the list of receipts.
  openPage('/pages/purchase/warehouse/detail', { id: query.id })
  await expect.element(field('本次实收数量').first()).toHaveValue('4.9')
  await enter('本次实收数量', '4.7')
  await save()
  scan(id)
  await userEvent.click(button('开始收料'))
  await expect.element(field('本次实收数量').last()).toBeVisible()
  // Two forms of the same receipt lie on top of each other, each with two fields for received
  // quantities. Both show the saved 4.7 and an empty second line; the 4.9 that had been kept
  // earlier appears in neither.
  await expect
    .poll(() =>
      field('本次实收数量')
        .elements()
        .map((input) => (input as HTMLInputElement).value),
    )
    .toEqual(['4.7', '', '4.7', ''])

  // Nor does a photo come back that was deleted: there are three of the truck as a whole, and those of what was taken in.
  await userEvent.click(page.getByLabelText('删除照片1').last())
  await interruptWith('/pages/index/index')
  openPage('/pages/purchase/warehouse/detail', { id: query.id })
  await expect.element(page.getByText('已恢复上次未保存的内容')).toBeVisible()
  // One more would mean that the deleted photo had come back from the stored receipt, though the
  // kept form no longer had it.
  expect(page.getByLabelText('删除照片1').elements()).toHaveLength(5)
})

test('what the way back could not store comes back behind 开始收料, also with another photo of the unloading', async () => {
  const note = await beginReceiving()
  // The save that belongs to the way back fails. The form is left all the same, and its quantities
  // have to wait on this phone.
  await answerWith(api.materialReceive_addMaterialReceive, { answer: 500 })
  await goBackBy(1)
  await userEvent.click(button('卸货照片'))
  await addPhotos(() => userEvent.click(field('卸货照片').nth(1)))
  await userEvent.click(button('提交'))
  await userEvent.click(button('开始收料'))
  await expect.element(field('本次实收数量').first()).toHaveValue('4.9')
  await save()
  const [{ materialRvIntoStorageList: lines }] = (await receiptsBy(note)) as [MaterialReceipt]
  // The line with 4.9 has its first photo and the new one. The other was never filled in and has
  // the photo from the inspection. So the later change to the photos didn't replace the quantity,
  // nor the other way round.
  expect(lines!.map(({ receivingQuantity, unloadingPhoto }) => [receivingQuantity, unloadingPhoto!.length])).toEqual([
    [undefined, 1],
    [4.9, 2],
  ])
})

test('a page that was still loading when another truck was scanned can be used after the way back', async () => {
  const { deliveryManageId: other } = await ship()
  const { deliveryManageId: id } = await ship()
  await signIn('engineer')
  await answerWith(api.supplier_deliveryManage_unit_getInfo, { held: true })
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id })
  // The first request has to be under way before the second truck is opened, because the held
  // answer goes to whichever page asks first.
  const isAskedFor = (times: number) => expect.poll(() => requestsOf(api.supplier_deliveryManage_unit_getInfo)).toHaveLength(times)
  await isAskedFor(1)
  scan(other)
  await isAskedFor(2)
  await goBackBy(1)
  // Lets the page below take its place again before its answer arrives.
  await nextTick()
  await release()
  await expect.element(button('开始收料')).toBeVisible()
  // An inert page takes no input. It must not stay so when the answer comes after the page was
  // covered and seen again.
  expect(document.querySelector('main[inert]')).toBeNull()
})

test('a page that is seen again waits until it has read the truck, and offers another try', async () => {
  const note = await beginReceiving()
  await save()
  // A page reads its truck anew when it comes back into view, and this is the reading that fails.
  await answerWith(api.supplier_deliveryManage_unit_getInfo, { answer: 500 })
  await expect.poll(pressBack).toBe('left page')
  await expect.element(page.getByText('点按重试')).toBeVisible()
  // A code that can't be read has led home by then.
  await new Promise((resolve) => setTimeout(resolve, 2500))
  await userEvent.click(page.getByText('点按重试'))
  await expect.element(button('开始收料')).toBeVisible()
  // Loading again has led to the receipt that was there, and none was added.
  expect(await receiptsBy(note)).toHaveLength(1)
})

test('who goes back while his truck is being saved leaves once that is through', async () => {
  const note = await beginReceiving()
  const { length } = pages
  // Holds the reading that follows the save, so the saving isn't through when the user wants to
  // leave.
  await answerWith(api.materialReceive_delivery_getMaterialRvIntoStorage, { held: true })
  await userEvent.click(button('保存'))
  // Two readings are from before, so a third one shows that the held one has begun.
  await expect.poll(() => requestsOf(api.materialReceive_delivery_getMaterialRvIntoStorage).then((all) => all.length)).toBeGreaterThan(2)
  expect(pressBack()).toBe('stays')
  expect(pages).toHaveLength(length)
  await release()
  // Nobody presses again: the wish to leave is remembered and carried out once the answer is in.
  await expect.poll(() => pages).toHaveLength(length - 1)
  expect((await receiptsBy(note))[0]!.materialRvIntoStorageList!.map(({ receivingQuantity }) => Number(receivingQuantity ?? 0))).toContain(4.9)
})

test('what was typed after a save without an answer stays, and no line is stored twice', async () => {
  const note = await beginReceiving()
  // The server has the receipt with its lines, but the form never learns the ids they were given.
  await loseAnswer()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('可能已保存，请先到列表查看')).toBeVisible()
  await enter('本次实收数量', '4.7')
  // The way back gets no answer either, and the form comes back from where it was.
  await loseAnswer()
  await enter('本次拒收数量', '0.3')
  await goBackBy(1)
  await userEvent.click(button('开始收料'))
  await expect.element(field('本次实收数量').first()).toHaveValue('4.7')
  await expect.element(field('本次拒收数量')).toHaveValue('0.3')
  await save()
  const [{ materialRvIntoStorageList: agreed, refusedMaterialRvIntoStorageList: refused }] = (await receiptsBy(note)) as [MaterialReceipt]
  // Two taken lines and one refused is what the delivery has. Had the lines been sent without
  // recognising the stored ones, there would be more. The quantity that nobody entered counts as 0
  // here.
  expect([agreed, refused].map((lines) => lines!.map(({ receivingQuantity }) => Number(receivingQuantity ?? 0)))).toEqual([[0, 4.7], [0.3]])
})

test('"浮窗" saves nothing before the delivery is in: what the last one has left may have been submitted', async () => {
  const { receiptNo, engineeringId } = await ship()
  await signIn('engineer')
  // Without this answer the page knows neither the delivery nor its receipt, which is the moment
  // at which 浮窗 is pressed.
  await answerWith(api.materialReceive_getByReceiptNo, { held: true })
  showPage('/pages/index/components/QrCodeView')
  // The page below pretends to work on an earlier truck. If 浮窗 reached down to it to store or to
  // leave, the test would fail on the spot.
  offerOperations(pages.at(-1)!, {
    truck: () => ({ receipt: () => ({ materialReceiveId: 'last', engineeringId }), store: () => expect.fail(), leave: () => expect.fail() }),
  })
  openPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { receiptNo, engineeringId })
  await userEvent.click(button('浮窗'))
  await expect.element(page.getByText('请前往首页选择工程')).toBeVisible()
  await release()
  // Checked after the late answer too, which must not set off the save that was refused.
  expect(await requestsOf(api.materialReceive_addMaterialReceive)).toEqual([])
})

/**
 * Opens above the page that is there, as a scan does while a form is still open. `showPage` serves
 * where a test wants to begin at a page.
 */
const scan = (id: string) => openPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id })
const openNotice = () => openPage('/pages/index/components/QrCodeView')
/** A form stores first what was typed there. */
async function goBackBy(count: number) {
  // The goal is fixed before the first press. A form that is still storing doesn't close, so the
  // press is repeated, and the length is compared before and after each one so that no page too
  // many is left.
  const rest = pages.length - count
  const isBack = () => pages.length === rest || (pressBack(), pages.length === rest)
  await expect.poll(isBack).toBe(true)
}
async function save() {
  // The message of an earlier save would otherwise pass for this one's.
  ui.toast = undefined
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
}
/** A photo of the last line that is on its way until the test says `release`. */
async function beginPhoto() {
  // The upload hangs until `release`, which the caller has to call, and the progress bar shows
  // that it has begun.
  await answerWith(api.uploadUrl, { held: true })
  willChoose(await samplePhoto())
  await userEvent.click(field('卸货照片').last())
  await userEvent.click(page.getByText('从相册选图'))
  await expect.element(page.getByRole('progressbar')).toBeVisible()
}
/**
 * Looks at both the receipt and the address of the topmost page: while a new page loads, the
 * receipt in hand may still be that of the one below.
 */
const hasLoaded = (id: string) => expect.poll(() => [receiptInHand().deliveryManageId, pages.at(-1)!.query.id]).toEqual([id, id])

// Each case begins in the form with 4.9 typed but not saved, leads away by another path, and ends
// on a page of the first truck. `quantity` is what has to be stored in the end.
test.each([
  {
    name: 'another truck above a notice',
    quantity: 4.9,
    async leave({ other }: Record<'own' | 'other', string>) {
      openNotice()
      scan(other)
      await hasLoaded(other)
      await goBackBy(2)
    },
  },
  {
    name: 'another truck in place of the form, which was saved',
    quantity: 4.9,
    async leave({ other }: Record<'own' | 'other', string>) {
      await save()
      // The form gives its place to the other truck, so one step back leads to the page of the
      // scan and not to a form.
      replacePage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id: other })
      await hasLoaded(other)
      await goBackBy(1)
    },
  },
  {
    name: 'the same truck above a notice, where 3 is saved',
    quantity: 3,
    async leave({ own }: Record<'own' | 'other', string>) {
      openNotice()
      scan(own)
      await hasLoaded(own)
      await userEvent.click(button('开始收料'))
      // Below it the first form has two lines. What was typed there isn't stored.
      await expect.element(field('本次实收数量').nth(2)).toHaveValue('')
      // The fields of the covered form are still in the document and come first, so the upper
      // form's first one is at place 2.
      await enter('本次实收数量', '3', 2)
      await save()
      // Goes past the upper form, the page of the scan and the notice. The first form then shows
      // the 3 that was saved above it, not its own 4.9.
      await goBackBy(3)
    },
  },
  {
    name: 'the same truck above a notice, while a photo is on its way',
    quantity: 4.9,
    async leave({ own }: Record<'own' | 'other', string>) {
      await beginPhoto()
      openNotice()
      scan(own)
      await hasLoaded(own)
      await goBackBy(2)
      await release()
      await expect.element(page.getByRole('progressbar')).not.toBeInTheDocument()
    },
  },
  {
    name: 'one of the list, while a photo is on its way',
    quantity: 4.9,
    async leave({ own }: Record<'own' | 'other', string>) {
      // Puts an entry into the list whose receipt isn't one of this test's deliveries. Its page is
      // opened just to have something else above the form.
      await answerWith(api.material_user_delivery_list, { answer: { data: [{ id: 'd', materialReceiveId: 'm', receiptNo: '0417' }], total: 1 } })
      keep('showFloatReceipt', true)
      await beginPhoto()
      await userEvent.click(button('暂存的收料单'))
      await userEvent.click(page.getByText('0417'))
      await expect.poll(() => pages.at(-1)!.query).toEqual({ materialReceiveId: 'm' })
      await goBackBy(1)
      await release()
      scan(own)
      await hasLoaded(own)
    },
  },
])('after a look at $name, what was entered last for a truck is stored, and nothing of another one', async ({ quantity, leave }) => {
  const otherNote = await ship()
  const note = await beginReceiving()
  await leave({ own: note.deliveryManageId, other: otherNote.deliveryManageId })
  // Cases that come back to the form save there; those that end at the page of the scan have
  // nothing more to enter.
  if (pages.at(-1)!.route === 'pages/purchase/warehouse/detail') {
    await expect.element(field('本次实收数量').first()).toHaveValue(String(quantity))
    await save()
  }
  await userEvent.click(button('浮窗'))
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/index/index'])
  const [receipt, ...others] = await receiptsBy(note)
  expect(receipt!.materialRvIntoStorageList!.map(({ receivingQuantity }) => Number(receivingQuantity))).toContain(quantity)
  // There is one receipt for the truck and none for the other, though that one's page was open for
  // a while.
  expect([...others, ...((await receiptsBy(otherNote)) ?? [])]).toEqual([])
})

/** Leaves a truck for later, with all its photos. */
async function putTruckAside({ deliveryManageId: id }: DeliveryNote) {
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id })
  await inspect()
  await userEvent.click(button('浮窗'))
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/index/index'])
}
async function goOnWithTruck({ receiptNo, deliveryManageId }: DeliveryNote) {
  await userEvent.click(button('暂存的收料单'))
  await userEvent.click(page.getByText(receiptNo!))
  // The list opens the truck's page at once, while its delivery is still being read; what follows
  // needs the data.
  await expect.poll(() => receiptInHand().deliveryManageId).toBe(deliveryManageId)
}
const putAside = async () => {
  await userEvent.click(button('浮窗'))
}
/**
 * Completes the truck from `ship`: 5 of rebar taken, and of the 2 couplers 1 taken and 1 refused.
 * Two materials are received, hence the 2 in the last call.
 */
const submitReceived = async () => {
  await userEvent.click(button('开始收料'))
  await enter('本次实收数量', '5')
  await enter('本次实收数量', '1', 1)
  await enter('本次拒收数量', '1')
  await submitReceipt('是', 2)
}

test('a truck that was put aside goes on from the list of receipts too, with what was refused and its photos', async () => {
  const note = await ship()
  await signIn('engineer')
  await putTruckAside(note)
  const [receipt] = await receiptsBy(note)
  openPage('/pages/purchase/warehouse/detail', { id: receipt!.materialReceiveId })
  await userEvent.click(button('开始收料'))
  await expect.element(field('本次拒收数量')).toBeVisible()
  // The truck was put aside before any form was opened. The refused line with its photo therefore
  // comes from the inspection and not from lines that a form had saved.
  expect(receiptInHand()).toMatchObject({ refusedMaterialRvIntoStorageList: [{ name: '直螺纹套筒', unloadingPhoto: [{}] }] })

  // Once its receipt is about others, the truck is received anew: its lines had taken their place.
  await interruptWith('/pages/purchase/warehouse/index')
  openPage('/pages/purchase/warehouse/detail', { id: receipt!.materialReceiveId })
  await userEvent.click(button('通过发货单新增'))
  await userEvent.click(page.getByRole('dialog').getByText('FH-0029'))
  await userEvent.click(page.getByRole('dialog').getByRole('button', { name: '提交' }))
  // The receipt now belongs to the delivery that was chosen in the dialog, and the first truck has
  // none any more.
  await expect.poll(() => receiptsBy(note)).toBeUndefined()
})

const continueReceiving = () => userEvent.click(button('开始收料'))
/**
 * Serves the cases in which the first truck couldn't be stored completely: its last input waited
 * on the phone and returns with a message. Otherwise `continueReceiving` finds it in the receipt.
 */
const findAgain = async () => {
  await continueReceiving()
  await expect.element(page.getByText(/已恢复上次未保存的内容/)).toBeVisible()
}
// A row gives what happens before the change to the other truck, how that one is finished, and how
// the first is taken up again.
test.each([
  ['put aside', () => {}, putAside, continueReceiving],
  ['submitted', () => {}, submitReceived, continueReceiving],
  ['put aside above a notice', () => openPage('/components/toDo/toDo'), putAside, continueReceiving],
  ['put aside, though a photo of the first could not be sent', () => failPhoto(() => userEvent.click(field('卸货照片').last())), putAside, findAgain],
  ['put aside, though the first could not be stored', () => answerWith(api.materialReceive_addMaterialReceive, { answer: 500 }), putAside, findAgain],
])('what was typed last for a truck is there after another one was %s', async (_, interrupt, finish, goesOn) => {
  const other = await ship()
  const own = await ship()
  await signIn('engineer')
  await putTruckAside(other)
  await putTruckAside(own)
  await goOnWithTruck(own)
  await userEvent.click(button('开始收料'))
  await enter('本次实收数量', '4.9')
  await save()
  // Comes after the save, so nothing but the change to the other truck can store it.
  await enter('本次实收数量', '3.3')
  await interrupt()
  await goOnWithTruck(other)
  // Open twice, a truck would forget what waits for it.
  expect(pages).toHaveLength(2)
  await finish()
  await expect.poll(() => pages).toHaveLength(1)
  await goOnWithTruck(own)
  await goesOn()
  await expect.element(field('本次实收数量').first()).toHaveValue('3.3')
  // Changing between the trucks has given neither of them a second receipt.
  expect([await receiptsBy(own), await receiptsBy(other)].map(({ length }) => length)).toEqual([1, 1])
})

test('whoever a notice leads away while a truck is stored before another one stays there, and finds it on the way back', async () => {
  const other = await ship()
  const own = await ship()
  await signIn('engineer')
  await putTruckAside(other)
  await putTruckAside(own)
  await goOnWithTruck(own)
  await userEvent.click(button('开始收料'))
  await enter('本次实收数量', '4.9')
  const { length } = await requestsOf(api.materialReceive_addMaterialReceive)
  // Choosing the other truck stores the open one first. With that answer held, the change stops
  // half-way.
  await answerWith(api.materialReceive_addMaterialReceive, { held: true })
  await userEvent.click(button('暂存的收料单'))
  await userEvent.click(page.getByText(other.receiptNo!))
  await expect.poll(() => requestsOf(api.materialReceive_addMaterialReceive)).toHaveLength(length + 1)
  openNotice()
  await release()
  // When no loading is left, the interrupted change has ended, and it can be judged whether it
  // opened anything over the notice.
  await expect.poll(() => loadings).toEqual([])
  expect(pages.at(-1)!.route).toBe('pages/index/components/QrCodeView')
  await goBackBy(1)
  await expect.element(field('本次实收数量').first()).toHaveValue('4.9')
  await putAside()
  await expect.poll(() => pages).toHaveLength(1)
  // The save that ended under the notice and the one by 浮窗 belong to the same receipt.
  expect(await receiptsBy(own)).toHaveLength(1)
})

test('what a colleague has entered for a truck stays when that was only looked at here', async () => {
  const other = await ship()
  const own = await ship()
  await signIn('engineer')
  await putTruckAside(other)
  await putTruckAside(own)
  await goOnWithTruck(own)
  await userEvent.click(button('开始收料'))
  await expect.element(field('本次实收数量').first()).toBeVisible()
  const [receipt] = await receiptsBy(own)
  const materialRvIntoStorageList = receipt!.materialRvIntoStorageList!.map((line) => ({ ...line, receivingQuantity: 1.5 }))
  // Stands for a colleague who saves 1.5 in each line while the form here is open and untouched.
  await post(api.materialReceive_addMaterialReceive, { ...receipt, materialRvIntoStorageList })
  const { length } = await requestsOf(api.materialReceive_addMaterialReceive)
  await goOnWithTruck(other)
  // Nothing was typed, so the change to the other truck sends nothing. A save would have put the
  // old empty quantities over the colleague's.
  expect(await requestsOf(api.materialReceive_addMaterialReceive)).toHaveLength(length)
  expect(await receiptsBy(own)).toMatchObject([{ materialRvIntoStorageList: [{ receivingQuantity: 1.5 }, { receivingQuantity: 1.5 }] }])

  // Nor does he lose what he enters while its page is open.
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id: own.deliveryManageId })
  await hasLoaded(own.deliveryManageId)
  // The colleague goes on in the same lines after this page has read the truck; the start of the
  // receiving has to fetch them again.
  materialRvIntoStorageList[0]!.receivingQuantity = 4.7
  await post(api.materialReceive_addMaterialReceive, { ...receipt, materialRvIntoStorageList })
  await userEvent.click(button('开始收料'))
  await expect.element(field('本次实收数量').first()).toHaveValue('4.7')
})

test.each([
  ['put aside', putAside],
  ['submitted', submitReceived],
])('a half-filled form has all that was typed after a truck above it was %s', async (_, finish) => {
  const note = await ship()
  await signIn('engineer')
  await putTruckAside(note)
  // A form of quite another kind lies below the truck. Finishing the truck closes all pages down
  // to one, this form among them, so its text must have been kept before.
  openPage('/pages/management/clientInfo/add')
  await userEvent.fill(field('客户名称'), '云湖置业')
  await goOnWithTruck(note)
  await finish()
  await expect.poll(() => pages).toHaveLength(1)
  openPage('/pages/management/clientInfo/add')
  await expect.element(field('客户名称')).toHaveValue('云湖置业')
})

test('a receipt that a notice has covered while it was stored is gone on with', async () => {
  const note = await ship()
  await signIn('engineer')
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id: note.deliveryManageId })
  await inspect()
  await answerWith(api.materialReceive_addMaterialReceive, { held: true })
  await userEvent.click(button('开始收料'))
  // The notice may open only once the request is under way, so that the answer arrives at a
  // covered page.
  await expect.poll(() => requestsOf(api.materialReceive_addMaterialReceive)).toHaveLength(1)
  openNotice()
  await release()
  await expect.poll(() => loadings).toEqual([])
  await goBackBy(1)
  await userEvent.click(button('开始收料'))
  await expect.element(field('本次实收数量').first()).toBeVisible()
  // The page has taken the id from the answer it got while covered, and the second start goes on
  // with that receipt.
  expect(await receiptsBy(note)).toHaveLength(1)
})

test('a receipt that was deleted since it was saved for later leaves its user where he is', async () => {
  await beginReceiving()
  await userEvent.click(button('浮窗'))
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/index/index'])
  // The latest save carries the id that is needed to delete the receipt behind the list's back;
  // its entry is still offered there.
  const { materialReceiveId } = (await requestsOf<MaterialReceipt>(api.materialReceive_addMaterialReceive)).at(-1)!
  await get(pathWithId(api.materialReceive_del, materialReceiveId))
  await userEvent.click(button('暂存的收料单'))
  await userEvent.click(page.getByText('车牌号：浙A12345'))
  await expect.element(page.getByText('记录不存在')).toBeVisible()
  // A code that can't be read has led home by then, and what was typed below would be gone.
  await new Promise((resolve) => setTimeout(resolve, 2500))
  expect(pages.at(-1)!.route).toBe('pages/supplier/orderMgmt/deliveryMgmt/materialScan')
})

test('lines that are chosen from a delivery are received as they were sent, and go on as one receipt', async () => {
  const note = await ship()
  const { deliveryManageId: id, engineeringId, receiptNo } = note
  await signIn('engineer')
  await chooseProject('云湖花园一期')
  // Opens the list of lines anew, ticks the named ones and takes them to the form. What was ticked
  // before comes from the stored draft.
  async function choose(...names: string[]) {
    showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialList', { id, engineeringId, dataBelongUnitId: store.user.unitId })
    for (const name of names) await userEvent.click(page.getByRole('checkbox', { name: `选择${name}` }))
    await userEvent.click(button('同意收料'))
    await expect.element(field('本次实收数量').first()).toBeVisible()
  }
  // A line that the server has by now would be another one without its id.
  const linesSent = async () => (await requestsOf<MaterialReceipt>(api.materialReceive_addMaterialReceive)).at(-1)!.materialRvIntoStorageList
  // Matches a line that carries its own id, whatever that is. The server makes up the ids, and a
  // line sent with one is updated.
  const stored = { materialRvIntoStorageId: expect.any(String) as string }
  await choose('热轧光圆钢筋')
  // Lines chosen here count as received in full to begin with: 5 were sent, so 5 is already
  // entered, unlike after a scan, where the field is empty.
  expect(receiptInHand()).toMatchObject({
    receiptNo,
    licensePlateNumber: '浙A12345',
    materialRvIntoStorageList: [{ name: '热轧光圆钢筋', deliveryQuantity: 5, receivingQuantity: 5, countAgreedReceivingQuantity: 5 }],
  })
  await enter('本次实收数量', '4.5')
  await goBackBy(1)
  await userEvent.click(button('同意收料'))
  await expect.element(field('本次实收数量').first()).toHaveValue('4.5')
  // The draft exists already. What the lost answer leaves unknown is whether the lines were
  // stored, and the next save has to find that out.
  await loseAnswer()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('可能已保存，请先到列表查看')).toBeVisible()
  await save()
  expect(await linesSent()).toMatchObject([stored])
  // Nor does a way back forget what was saved. A notice that comes meanwhile stays in view.
  await goBackBy(1)
  await answerWith(api.materialReceive_addMaterialReceive, { held: true })
  await userEvent.click(button('同意收料'))
  // So far there were the first choice, the way back with 4.5, the second choice, the unanswered
  // save and its repetition. The way back after that had nothing to store, so this is the sixth.
  await expect.poll(() => requestsOf(api.materialReceive_addMaterialReceive)).toHaveLength(6)
  openNotice()
  await release()
  await expect.poll(() => loadings).toEqual([])
  expect(pages.at(-1)!.route).toBe('pages/index/components/QrCodeView')
  await goBackBy(1)
  await userEvent.click(button('同意收料'))
  await expect.element(field('本次实收数量').first()).toHaveValue('4.5')

  // Another line joins the first one, which is as it was entered.
  await choose('直螺纹套筒')
  await expect.element(field('本次实收数量').first()).toHaveValue('4.5')
  await enter('本次实收数量', '1', 1)
  await userEvent.click(button('浮窗'))
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/index/index'])
  // Both lines have ids by now, the second one from the save that came with its choice.
  expect(await linesSent()).toMatchObject([stored, stored])
  expect(await receiptsBy(note)).toHaveLength(1)
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id })
  // Lines that were taken from the list without a refusal read "0" at the page of the scan, as
  // after 全部同意收料.
  await expect
    .poll(() => receiptInHand().deliveryManageDetailList?.map(({ name, receiveStatus }) => [name, receiveStatus]))
    .toEqual([
      ['热轧光圆钢筋', '0'],
      ['直螺纹套筒', '0'],
    ])
})

test('a draft that is gone on with from the list of its lines keeps what was refused, its photos and how it is measured', async () => {
  const { deliveryManageId: id, engineeringId } = await beginReceiving()
  await chooseProject('云湖花园一期')
  await enter('本次拒收数量', '0.5')
  await userEvent.click(page.getByRole('radio', { name: '按过磅' }))
  await save()
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialList', { id, engineeringId, dataBelongUnitId: store.user.unitId })
  // Both materials are in the draft, so the list opens with all of them ticked. The refused part
  // must survive, although this page offers just 同意收料.
  await expect.element(page.getByRole('checkbox', { name: '全选' })).toBeChecked()
  await userEvent.click(button('同意收料'))
  await expect.element(field('本次拒收数量')).toHaveValue('0.5')

  // Left without a save, it goes on with the code.
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id })
  await userEvent.click(button('开始收料'))
  await expect.element(field('本次拒收数量')).toHaveValue('0.5')
  await expect.element(field('本次实收数量').first()).toHaveValue('4.9')
  // The way of measuring is stored with the receipt and comes back by the code as well.
  await expect.element(page.getByRole('radio', { name: '按过磅' })).toBeChecked()
})

test('a code with several receipts leads to the one that is not submitted', async () => {
  const { deliveryManageId, engineeringId, receiptNo, deliveryManageDetailList: lines } = await ship()
  await signIn('engineer')
  // Within this test the name hides the imported `store`: here it posts a receipt for a single
  // line of the delivery.
  const store = (line: object | undefined, more: object) =>
    post<string>(api.materialReceive_addMaterialReceive, { engineeringId, materialRvIntoStorageList: [{ ...line, deliveryManageId }], ...more })
  // This receipt is submitted and the next one isn't. The code has to pass over the first, where
  // nothing can be entered any more.
  await store(lines![0], { status: 1, processParam: { processStartParams: {} } })
  const { data: id } = await store(lines![1], { status: 0 })
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { receiptNo, engineeringId })
  // It was begun in the list, and has its own form.
  const isThere = () => expect.poll(() => pages.at(-1)).toMatchObject({ route: 'pages/purchase/warehouse/detail', query: { id } })
  await isThere()

  // That doesn't take the place of a notice.
  await answerWith(api.materialReceive_delivery_getMaterialRvIntoStorage, { held: true })
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { receiptNo, engineeringId })
  // One reading is from the first visit. The second is the held one, so the notice below opens
  // while the page is still finding its way.
  await expect.poll(() => requestsOf(api.materialReceive_delivery_getMaterialRvIntoStorage)).toHaveLength(2)
  openNotice()
  await release()
  // The receipt is ready underneath while the notice stays on top; the way back then leads to its
  // form.
  await expect.poll(() => receiptInHand().materialReceiveId).toBe(id)
  expect(pages.at(-1)!.route).toBe('pages/index/components/QrCodeView')
  await goBackBy(1)
  await isThere()
})

test('photos of bars are known when the page opens, and after more were counted above it', async () => {
  await signIn('engineer')
  const { data } = await get<{ deliveryManageVo: MaterialReceipt }>(api.materialReceive_getByReceiptNo, {
    receiptNo: '3171',
    engineeringId: '553000000000000001',
  })
  const { deliveryManageId: id, deliveryManageDetailList } = data.deliveryManageVo
  const [first, second] = deliveryManageDetailList!
  // Stores a photo with three counted bars for a line, as the camera would. The details go as a
  // JSON string, since they travel beside a file.
  const countBars = async ({ deliveryManageDetailId }: DeliveryLine) =>
    postFile(
      api.material_into_storage_receipt_save,
      { path: URL.createObjectURL(await samplePhoto()), name: 'a.jpg', size: 0, type: 'image/jpeg' },
      { materialRvIntoStorageReceipt: JSON.stringify({ deliveryManageDetailId, treeNumber: 3 }) },
    )
  await countBars(first!)
  // Some servers answer for the whole delivery, whatever line is asked about.
  const { materialsEquipmentLibraryId } = first!
  // Names the library id of the first line alone, so the page has to assign the photos by that id
  // and not by the line it asked about.
  const answer = { data: [{ materialsEquipmentLibraryId, materialRvIntoStorageReceiptList: [{}] }] }
  await answerWith(api.material_into_storage_receipt_list, { answer, times: 2 })
  // On a poor network they are asked for once more before anybody is told that they are missing.
  await answerWith(api.material_into_storage_receipt_count, { answer: 500 })
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id })
  await expect.element(page.getByText('系统繁忙')).toBeVisible()
  await userEvent.click(button('开始收料'))
  // Just the line without counted bars is named, which shows that the second try has brought the
  // count of the first.
  await expect.element(page.getByText(/未点数/)).toHaveTextContent('Φ25')
  await userEvent.click(button('确认'))
  await expect.element(page.getByText('1', { exact: true })).toBeVisible()

  await userEvent.click(button('查看记录'))
  await countBars(second!)
  // Announces new photos in the way the page listens for, while the records are open above it.
  EventBus.emit('handleMaterialSacnData')
  // These are the request that failed, its repetition and the one after the event.
  await expect.poll(() => requestsOf(api.material_into_storage_receipt_count)).toHaveLength(3)
  pressBack()
  await expect.element(page.getByText('2', { exact: true })).toBeVisible()
  // Nor is the truck read again: after each photo from the camera its user would wait.
  expect(await requestsOf(api.supplier_deliveryManage_unit_getInfo)).toHaveLength(1)
  // They are stored, and nothing else was done here.
  expect(pressBack()).toBe('left page')
})

test('what a submitted receipt has left of a delivery can be saved again after a failure', async () => {
  const note = await ship()
  const { deliveryManageId: id, engineeringId } = note
  await signIn('engineer')
  await chooseProject('云湖花园一期')
  const submitted = { status: 1, processParam: { processStartParams: {} } }
  // A submitted receipt is there before the list is opened, so the remaining lines need a receipt
  // of their own and may not go on with this one.
  await post(api.materialReceive_addMaterialReceive, { deliveryManageId: id, engineeringId, materialRvIntoStorageList: [], ...submitted })
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialList', { id, engineeringId, dataBelongUnitId: store.user.unitId })
  await userEvent.click(page.getByRole('checkbox', { name: '选择热轧光圆钢筋' }))
  await userEvent.click(button('同意收料'))
  await enter('本次实收数量', '4.5')
  // An answer that can't be read leaves it open whether the save has worked, and the form says so.
  await answerWith(api.materialReceive_addMaterialReceive, { answer: 'text' })
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('可能已保存，请先到列表查看')).toBeVisible()
  await save()
  // The submitted receipt and one for the rest. Two saves after the failure have not made a third.
  expect(await receiptsBy(note)).toHaveLength(2)
})

/**
 * One upload is refused, so a second try of the same photo succeeds. The page keeps the photo and
 * marks it as not sent.
 */
async function failPhoto(open: () => Promise<unknown>) {
  await answerWith(api.uploadUrl, { answer: 500 })
  willChoose(await samplePhoto())
  await open()
  await userEvent.click(page.getByText('从相册选图'))
  await expect.element(page.getByText('上传失败').last()).toBeVisible()
}

test('a photo that could not be sent holds the receipt back, and those of one truck never go to the next', async () => {
  const { receiptNo, engineeringId } = await ship()
  const { receiptNo: next } = await ship()
  await signIn('engineer')
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { receiptNo, engineeringId })
  await addToCell('签字版送货单')
  // The cell has one photo that was sent and one that wasn't. The second is enough to hold the
  // receipt back.
  await failPhoto(() => userEvent.click(button('签字版送货单')))
  await userEvent.click(button('开始收料'))
  await expect.element(page.getByText('有文件没有上传')).toBeVisible()
  // The cell tells that it is the one, and leads to the photo.
  await expect.element(button('签字版送货单')).toHaveTextContent('未上传')
  await userEvent.click(button('签字版送货单'))
  // The refusal was meant for one upload, so this try goes through and the sheet closes by itself.
  await userEvent.click(page.getByText('点按重试'))
  // Sent, it leaves nothing to confirm.
  await expect.element(button('确定')).not.toBeInTheDocument()

  await interruptWith('/pages/index/index')
  // The first truck's photos were left unsaved when the app ended. The next truck comes to the
  // same page and has to begin without them.
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { receiptNo: next, engineeringId })
  await expect.poll(() => receiptInHand().receiptNo).toBe(next)
  expect(receiptInHand().receipts ?? []).toEqual([])
})

test('a photo that is missing from a saved receipt is there when the receiving goes on', async () => {
  await beginReceiving()
  await failPhoto(() => userEvent.click(field('卸货照片').last()))
  await userEvent.click(button('保存'))
  // The form saves in spite of the missing photo and says so, whereas the page of the scan doesn't
  // go on until it is sent.
  await expect.element(page.getByText('保存成功，但有文件没有上传')).toBeVisible()
  await expect.poll(() => pressBack()).toBe('left page')
  await userEvent.click(button('开始收料'))
  await expect.element(page.getByText('点按重试')).toBeVisible()
})

// Two photos fail here, one in the form and one in the inspection, before the rebar is refused as
// a whole.
test('steel that was refused stays so where the truck had been scanned before, with a photo that could not be sent', async () => {
  const note = await beginReceiving()
  await failPhoto(() => userEvent.click(field('卸货照片').last()))
  await expect.poll(() => pressBack()).toBe('left page')
  await interruptWith('/pages/index/index')
  const [receipt] = await receiptsBy(note)
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { materialReceiveId: receipt!.materialReceiveId })
  await userEvent.click(button('卸货照片'))
  await failPhoto(() => userEvent.click(field('卸货照片').nth(1)))
  await userEvent.click(field('收料情况').first())
  await userEvent.click(page.getByText('全部拒收').last())
  // On the side that isn't chosen any more it can still be deleted.
  await userEvent.click(page.getByLabelText('不再上传').last())
  await addPhotos(() => userEvent.click(field('拒收照片').first()))
  await userEvent.click(button('提交'))
  await userEvent.click(button('浮窗'))
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/index/index'])
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id: note.deliveryManageId })
  await hasLoaded(note.deliveryManageId)
  // "2" stands for a line that was refused as a whole and "1" for one refused in part; "0", seen
  // in other tests, is one that was taken in whole.
  expect(receiptInHand().deliveryManageDetailList).toMatchObject([{ receiveStatus: '2' }, { receiveStatus: '1' }])
})

test('a draft that was begun at a PC keeps its lines when a photo is added here', async () => {
  const note = await ship()
  const { deliveryManageId, engineeringId, deliveryManageDetailList } = note
  // The line has a quantity but no photo or state from an inspection, so the page of the scan
  // knows it from the receipt alone.
  const materialRvIntoStorageList = [{ ...deliveryManageDetailList![0], deliveryManageId, receivingQuantity: 4.9 }]
  await signIn('engineer')
  await post(api.materialReceive_addMaterialReceive, { deliveryManageId, engineeringId, deliveryManageDetailList, materialRvIntoStorageList, status: 0 })
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id: deliveryManageId })
  await addToCell('过磅单')
  await userEvent.click(button('浮窗'))
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/index/index'])
  // The added photo was saved together with the line. Had the page built the lines from an
  // inspection that never took place, the 4.9 would be lost.
  expect(await receiptsBy(note)).toMatchObject([{ weighingReceipts: [{}], materialRvIntoStorageList: [{ receivingQuantity: 4.9 }] }])
})

async function beginWithLine() {
  const { deliveryManageId: id, engineeringId } = await ship()
  await signIn('engineer')
  await chooseProject('云湖花园一期')
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialList', { id, engineeringId, dataBelongUnitId: store.user.unitId })
  await userEvent.click(page.getByRole('checkbox', { name: '选择热轧光圆钢筋' }))
  await userEvent.click(button('同意收料'))
  await enter('本次实收数量', '4.9')
}

// The last column is the number of the late photo: after a scan the line already has one from the
// inspection, so it becomes the second; a line chosen from the list has none.
test.each([
  ['scanned', beginReceiving, '开始收料', 2],
  ['of chosen lines', beginWithLine, '同意收料', 1],
])('a photo that arrives after its form was left is there when the receiving goes on, once: %s', async (_, begin, goesOn, photos) => {
  await begin()
  await beginPhoto()
  await goBackBy(1)
  await release()
  // Waits until no photo of the receipt is on its way. The form that began the upload is closed by
  // now, so the receipt itself has to take the photo.
  await expect.poll(() => unsentIn(receiptInHand())).toEqual([])
  await userEvent.click(button(goesOn))
  await expect.element(field('本次实收数量').first()).toHaveValue('4.9')
  // The late photo is there exactly once; a further one would mean that both the kept form and the
  // receipt had added it.
  await expect.poll(() => page.getByRole('button', { name: `查看照片${photos}` }).elements()).toHaveLength(1)
  await expect.element(page.getByRole('button', { name: `查看照片${photos + 1}` })).not.toBeInTheDocument()
})

test('a photo of the unloading that could not be sent holds the receipt back too, though its sheet was closed', async () => {
  const { receiptNo, engineeringId } = await ship()
  await signIn('engineer')
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { receiptNo, engineeringId })
  await userEvent.click(button('卸货照片'))
  await userEvent.click(field('收料情况').first())
  await userEvent.click(page.getByText('全部同意收料').last())
  // The upload is held and will then fail, so that the failure comes when the sheet with the photo
  // is no longer open.
  await answerWith(api.uploadUrl, { answer: 500, held: true })
  willChoose(await samplePhoto())
  await userEvent.click(field('卸货照片').last())
  await userEvent.click(page.getByText('从相册选图'))
  await expect.element(page.getByRole('progressbar')).toBeVisible()
  // The sheet needn't wait for it.
  await userEvent.click(button('提交'))
  await expect.element(button('提交')).not.toBeInTheDocument()
  await release()
  // With the sheet closed, the cell has to carry the news of the failure.
  await expect.element(button('卸货照片')).toHaveTextContent('未上传')
  await userEvent.click(button('浮窗'))
  await expect.element(page.getByText('有文件没有上传')).toBeVisible()
  expect(await requestsOf(api.materialReceive_addMaterialReceive)).toEqual([])
  // Leads to the photo itself, where another try is offered.
  await userEvent.click(button('开始收料'))
  await expect.element(page.getByText('上传失败').last()).toBeVisible()
})

test('the codes that a supplier shows lead the scanner to his delivery', async () => {
  const { deliveryManageId, receiptNo } = await ship()
  // Needs no sign-in, because `ship` has left the supplier signed in.
  showPage('/pages/supplier/orderMgmt/deliveryMgmt/index')
  await userEvent.click(page.getByText('列表', { exact: true }))
  await userEvent.click(
    page
      .getByRole('article')
      .filter({ hasText: `收货码：${receiptNo}` })
      .getByRole('button', { name: '扫码收料' }),
  )
  // The codes are drawn after the sheet has opened, and a picture taken earlier would be empty.
  await expect.poll(() => document.querySelector('.note-codes svg rect')).not.toBeNull()
  const bar = document.querySelector<SVGElement>('.note-codes svg')!
  // The bar code is an SVG. It is turned into an image by way of a data address, and has to be
  // decoded before it can be drawn.
  const picture = new Image()
  picture.src = `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(bar))}`
  await picture.decode()
  // Makes files of both codes, as if they had been photographed: the square one with black around
  // it, the bars at three times their size.
  const codes = [await photoOf(document.querySelector<HTMLCanvasElement>('.note-codes canvas')!, { around: '#000' }), await photoOf(picture, { scale: 3 })]

  await signIn('engineer')
  for (const code of codes) {
    showPage('/pages/index/index')
    await userEvent.click(button('更多'))
    await userEvent.click(page.getByText('扫一扫'))
    willChoose(code)
    await userEvent.click(button('选择图片'))
    // Both codes lead to the same address, whose id is a text, hence `String`.
    await expect
      .poll(() => pages.at(-1))
      .toMatchObject({ route: 'pages/supplier/orderMgmt/deliveryMgmt/materialScan', query: { id: String(deliveryManageId) } })
  }
})
