/*
 * Follows the receipt of a scanned delivery, from counting its bars to submitting it, and what
 * becomes of it when an answer is lost or the app ends halfway. `scanned` stores a draft by
 * requests alone and `openForm` opens it by its id, so the tests start where the page of the scan
 * would have left off. That first store goes to the same address as a later save or submit, which
 * matters wherever requests are counted or answers are replaced. The stack of pages is shared too,
 * and several tests check where it ends up.
 */
import { nextTick } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { cleanup } from 'vitest-browser-vue'
import * as api from '@/api'
import { EventBus } from '@/common/eventBus'
import { interruptWith } from '@/common/interruptedForms'
import { post } from '@/common/request'
import { samplePhoto, willChoose } from '../../../../../tests/sampleFiles'
import { offerOperations, openPage, pages, pressBack } from '@/platform/pages'
import { removeStorage } from '@/platform/storage'
import { store, type DeliveryLine, type MaterialReceipt, type ReceivingLine } from '@/store'
import { agree, answerWith, button, chooseProject, enter, field, freshServer, release, requestsOf, showPage, signIn } from '../../../../../tests/screen'

beforeEach(async () => {
  // The last test's form may still be saving its draft, and would keep it for the next one.
  cleanup()
  // Comes after the cleanup, or the old form could write the entry again.
  removeStorage('keptForms')
  await freshServer()
  await signIn('engineer')
})

const receive = async (quantity: string, place = 0) => {
  await enter('本次实收数量', quantity, place)
}

/** A delivery as its scan has stored it, with the lines that are taken in. */
async function scanned(deliveryNo: string): Promise<MaterialReceipt> {
  const { data } = await post<MaterialReceipt[]>(api.materialReceive_delivery_manage_list, {
    type: '2',
    engineeringId: '553000000000000001',
    noPage: true,
  })
  // The number is looked for on the lines of each delivery. If none has it, the `!` hides an
  // undefined and the next line throws.
  const delivery = data.find(({ deliveryManageDetailList: lines }) => lines!.some((line) => line.deliveryNo === deliveryNo))!
  const lines = delivery.deliveryManageDetailList as DeliveryLine[]
  const { data: received } = await post<ReceivingLine[]>(api.materialReceive_getMaterialList, { detailIdDtoList: lines, noPage: true })
  // Status 0 makes it a draft, which `useReceipt` opens for editing. `isScan` is left out, so the
  // form itself adds who received it and when.
  const receipt: MaterialReceipt = {
    ...delivery,
    status: 0,
    receivedType: '0',
    itemTypeCode: '6',
    itemType: '发货单',
    materialRvIntoStorageList: received.map((line) => ({ ...line, unloadingPhoto: [] })),
    refusedMaterialRvIntoStorageList: [],
  }
  // What is returned is the receipt as it was sent, plus its new id. Anything the server adds to
  // it has to be read from there.
  return { ...receipt, materialReceiveId: (await post<string>(api.materialReceive_addMaterialReceive, receipt)).data }
}

const openForm = ({ materialReceiveId: id }: MaterialReceipt) => showPage('/pages/purchase/warehouse/detail', { type: 'edit', source: 'scan', id })

test('bars of a scanned delivery are counted line by line, and the counts are what is received', async () => {
  const receipt = await scanned('FH-0030')
  let told = 0
  // Counts how often a counted photo is announced. Of the two photos below, the first is kept and
  // the second given up, so the count must end at 1.
  const end = EventBus.on('handleMaterialSacnData', () => told++)
  store.checkNumberBlod = URL.createObjectURL(await samplePhoto('a.jpg', '#222'))
  const counting = ['/pages/purchase/rebarCount/model/checkNumber', { type: 'add', source: 'scan', materialScanData: 'true' }] as const
  showPage('/pages/index/components/QrCodeView')
  // The page of the scan has another record with each photo.
  offerOperations(pages.at(-1)!, { truck: () => ({ receipt: () => ({ ...receipt }), store: () => expect.fail(), leave: () => expect.fail() }) })
  openPage(...counting)
  await expect.element(page.getByText('本次钢筋根数：0，理计重量0.000t')).toBeVisible()
  await userEvent.click(field('点数钢筋'))
  await userEvent.click(page.getByText('Φ25，HRB400E，吨').last())
  await expect.element(field('直径(mm)')).toHaveValue('25')
  await userEvent.click(page.getByRole('radio', { name: '12', exact: true }))
  // Sends the pointer event straight to the element, at a point 80 pixels right of and below the
  // photo's corner. The corner is measured each time, as the layout may have moved.
  const tap = (type: string) => {
    const { left, top } = document.querySelector('.rebar-count-photo')!.getBoundingClientRect()
    document.querySelector('.rebar-count')!.dispatchEvent(new PointerEvent(type, { pointerId: 1, clientX: left + 80, clientY: top + 80, bubbles: true }))
  }
  tap('pointerdown')
  tap('pointerup')
  // One bar of 25 mm weighs about 3.853 kg a metre, so 12 m make 46.2 kg, shown as 0.046 t.
  await expect.element(page.getByText('本次钢筋根数：1，理计重量0.046t')).toBeVisible()
  willChoose(await samplePhoto('b.jpg', '#222'))
  await userEvent.click(button('继续点数'))
  await expect.element(page.getByText('本次钢筋根数：0，理计重量0.000t')).toBeVisible()
  // Going on keeps the first photo and begins a second round: the bars start from 0 again, while
  // the diameter stays.
  await expect.element(page.getByText('本规格材料第2次点数')).toBeVisible()
  await expect.element(field('直径(mm)')).toHaveValue('25')
  // A dispatched event doesn't wait for the page as a click of `userEvent` does, so the page has
  // to be ready before the tap.
  await expect.element(page.getByText('遮盖画笔')).toBeEnabled()
  tap('pointerdown')
  tap('pointerup')
  await expect.element(page.getByText('本次钢筋根数：1，理计重量0.046t')).toBeVisible()
  await userEvent.click(button('关闭'))
  await userEvent.click(button('放弃'))
  // The photo was given up with its bars, but not what was said about them.
  openPage(...counting)
  await expect.element(page.getByText('本次钢筋根数：0，理计重量0.000t')).toBeVisible()
  await expect.element(field('直径(mm)')).toHaveValue('25')
  // Still the second round and not a third, since the photo that was given up doesn't count as
  // one.
  await expect.element(page.getByText('本规格材料第2次点数')).toBeVisible()
  await userEvent.click(button('关闭'))
  expect(told).toBe(1)
  end()

  openForm(receipt)
  await expect.element(page.getByText('添加同意收料信息')).toBeVisible()
  await userEvent.click(field('收货理计重量').nth(1))
  await expect.element(page.getByRole('dialog')).toHaveTextContent('0.046')
  // Nothing is ticked yet.
  await userEvent.click(button('确定'))
  await userEvent.click(page.getByRole('checkbox', { name: '全选' }))
  // As after another photo that was counted from here.
  const photo = document.querySelector('.count-record-list-record')!
  EventBus.emit('handleMaterialSacnData')
  await expect.poll(() => photo.isConnected).toBe(false)
  await userEvent.click(button('确定'))
  await expect.element(field('收货理计重量').nth(1)).toHaveTextContent('0.046')
  await receive('0.046', 1)
  await answerWith(api.material_user_delivery_save, { answer: { code: 0 } })
  await userEvent.click(button('浮窗'))
  // Putting the receipt aside leaves only the home page on the stack; neither the form nor the
  // scan page stays below it.
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/index/index'])
  const sent = (await requestsOf<MaterialReceipt>(api.materialReceive_addMaterialReceive)).at(-1)!
  // The same id shows that the stored draft was updated and no second receipt was made for the
  // delivery.
  expect(sent.materialReceiveId).toBe(receipt.materialReceiveId)
  // The form stores its lines by their type.
  expect(sent.materialRvIntoStorageList![2]).toMatchObject({ receivingQuantity: 0.046, receivedQuantity: 0.046, countAgreedReceivingQuantity: 0.046 })
})

/**
 * Fills in what a submit needs and sends it. `told` replaces the server's answer and is set just
 * before the submit, because `scanned` posts to the same address and would use it up.
 */
async function submitScanned(told?: Parameters<typeof answerWith>[1]) {
  openForm(await scanned('FH-0029'))
  await receive('12')
  await userEvent.click(page.getByRole('radio', { name: '是' }).first())
  willChoose(await samplePhoto())
  await userEvent.click(field('卸货照片'))
  await userEvent.click(page.getByText('从相册选图'))
  await expect.element(page.getByLabelText('查看照片1')).toBeVisible()
  if (told) await answerWith(api.materialReceive_addMaterialReceive, told)
  await userEvent.click(button('提交'))
  await agree()
}

test('a scanned receipt that is submitted leads to the list of its site', async () => {
  // Another project than the delivery's. The list shows only what came to the current one, so the
  // receipt can be found there only if the submit also turned to its site.
  await chooseProject('锦绣新城')
  await submitScanned()
  await expect.poll(() => pages.map(({ route }) => route)).toEqual(['pages/purchase/warehouse/index'])
  await expect.element(page.getByRole('article').filter({ hasText: '普通混凝土' })).toHaveTextContent('待审核')
})

test('on a poor network a save asks for the receipt no more than once before and once after it', async () => {
  openForm(await scanned('FH-0029'))
  await expect.element(field('本次实收数量')).toBeVisible()
  const asked = async () => (await requestsOf(api.materialReceive_delivery_getMaterialRvIntoStorage)).length
  // Two rounds, so that the second save is held to the same number of requests as the first.
  for (const quantity of ['7', '8']) {
    const before = await asked()
    await receive(quantity)
    await userEvent.click(page.getByRole('button', { name: '保存' }))
    await expect.element(page.getByText('保存成功')).toBeVisible()
    // The message must be gone before the next round, which would otherwise take it for its own.
    await expect.element(page.getByText('保存成功')).not.toBeInTheDocument()
    expect(await asked()).toBe(before + 2)
  }
})

test('a scanned receipt stays submitted when "浮窗" follows on a lost answer', async () => {
  await submitScanned({ answer: 'unheard' })
  await expect.element(page.getByText('可能已提交，请先到列表查看')).toBeVisible()
  await userEvent.click(button('浮窗'))
  await expect.element(page.getByText('该发货单的收料已提交，请到列表查看')).toBeVisible()
  // One request is from `scanned` and one from the submit. A third would be a save by 浮窗, which
  // could turn the submitted receipt back into a draft.
  expect(await requestsOf(api.materialReceive_addMaterialReceive)).toHaveLength(2)
})

test('a scanned receipt stays submitted when the phone has ended the app before the answer', async () => {
  const receipt = await scanned('FH-0029')
  openForm(receipt)
  await receive('12')
  await interruptWith('/pages/index/index')
  // Plays the submit that reached the server although the app ended before the answer. What was
  // typed is older than this, so it is not put back and the form can't be saved any more.
  await post(api.materialReceive_addMaterialReceive, { ...receipt, status: 1, processParam: { processStartParams: {} } })
  openForm(receipt)
  await expect.element(page.getByText('记录已有更新，上次未保存的内容没有恢复')).toBeVisible()
  await expect.element(button('保存')).not.toBeInTheDocument()
})

test('quantities of a scanned receipt come back after the phone has ended the app, and never in the next delivery', async () => {
  const open = async (receipt: MaterialReceipt) => {
    openForm(receipt)
    await expect.element(field('本次实收数量').first()).toBeVisible()
    return receipt
  }
  const first = await open(await scanned('FH-0029'))
  await receive('7')
  await interruptWith('/pages/index/index')
  const [{ purchasePlanCategoryInfoId }] = first.materialRvIntoStorageList as [ReceivingLine]
  // Another receipt takes 100 against the same line of the plan while the first one is put aside.
  await post(api.materialReceive_addMaterialReceive, { status: 0, materialRvIntoStorageList: [{ purchasePlanCategoryInfoId, receivingQuantity: 100 }] })

  await open(await scanned('FH-0030'))
  await expect.element(field('本次实收数量').first()).toHaveValue('')

  // Nor does a notice take them away that is read while the receipt is loading.
  const { length } = await requestsOf(api.materialReceive_delivery_getMaterialRvIntoStorage)
  await answerWith(api.materialReceive_delivery_getMaterialRvIntoStorage, { held: true })
  openForm(first)
  // The request must be on its way before another page is opened, so that the form is covered and
  // shown again while it still waits for the receipt.
  await expect.poll(() => requestsOf(api.materialReceive_delivery_getMaterialRvIntoStorage)).toHaveLength(length + 1)
  openPage('/pages/index/components/QrCodeView')
  await nextTick()
  pressBack()
  await nextTick()
  await release()
  // The typed 7 is joined to the lines just read, and the total is counted again from both: 100
  // from the other receipt and 7 from here make 107.
  await expect.element(field('本次实收数量')).toHaveValue('7')
  // What another truck has brought meanwhile counts against the order.
  await expect.element(page.getByText('107', { exact: true })).toBeVisible()
})

/**
 * The last dialog is the one on top, in case another is still open below it.
 */
const sheet = () => page.getByRole('dialog').last()
async function add(side: '同意' | '拒绝') {
  await userEvent.click(page.getByText(`添加${side}收料信息`))
  await userEvent.click(sheet().getByText('普通混凝土'))
  await userEvent.click(sheet().getByRole('button', { name: '提交' }))
}

test('of a delivery whose lines do not name it, nothing is received twice, but what has all may be refused', async () => {
  const { materialRvIntoStorageList, ...receipt } = await scanned('FH-0029')
  // An undefined field is dropped from the JSON, so the stored lines don't say which delivery they
  // belong to. The form has to recognise them in another way.
  const lines = materialRvIntoStorageList!.map((line) => ({ ...line, deliveryManageId: undefined }))
  await post(api.materialReceive_addMaterialReceive, { ...receipt, materialRvIntoStorageList: lines })
  openForm(receipt)
  await userEvent.click(page.getByText('添加同意收料信息'))
  await userEvent.click(sheet().getByText('普通混凝土'))
  await expect.element(page.getByText('该数据无法选择')).toBeVisible()
  await userEvent.click(sheet().getByRole('button', { name: '关闭' }))
  await userEvent.click(page.getByRole('radiogroup', { name: '累计是否收齐' }).getByRole('radio', { name: '是' }))
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  // Refusing stays possible although the line is answered as complete; only a second receipt of it
  // was turned down above.
  await add('拒绝')
  await expect.element(field('本次拒收数量')).toBeVisible()
})

test('what was taken off one side can go to the other, and back', async () => {
  openForm(await scanned('FH-0029'))
  // The delivery has a single line, so 删除 is unambiguous. The first round moves it from agreed to
  // refused, and the second starts from there and moves it back.
  for (const [side, label] of [
    ['拒绝', '本次拒收数量'],
    ['同意', '本次实收数量'],
  ] as const) {
    await userEvent.click(button('删除'))
    await userEvent.click(button('确定'))
    await add(side)
    await expect.element(field(label)).toBeVisible()
  }
})
