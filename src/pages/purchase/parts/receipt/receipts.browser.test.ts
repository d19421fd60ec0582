/*
 * Works through the warehouse receipt form as a user does, by clicks and typed text, and checks
 * what the page shows next to what the requests carried. The steps before each test set up server,
 * user and project, and the form is opened on top of that. Lines repeat the same labels, so the
 * helpers take a place, counted from 0, to say which line is meant. Messages are read from the
 * shared `ui.toast` and not from the page, so an old message can still be there when the next one
 * is awaited.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import { get, pathWithId, postFile } from '@/common/request'
import { samplePhoto, willChoose } from '../../../../../tests/sampleFiles'
import { localFile } from '@/platform/files'
import { pressBack } from '@/platform/pages'
import { ui } from '@/platform/ui'
import { store, type MaterialReceipt, type ReceivingLine } from '@/store'
import {
  agree,
  answerWith,
  button,
  chooseProject,
  enter,
  field,
  formClosed,
  freshServer,
  release,
  requestsOf,
  showPage,
  signIn,
  takeStep,
  waitingFor,
} from '../../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('engineer')
  await chooseProject('云湖花园')
})
/**
 * Polls until the message is exactly this text. A message left from an earlier step passes at
 * once, so a test that expects the same words twice has to clear `ui.toast` in between.
 */
const told = (text: string) => expect.poll(() => ui.toast?.text).toBe(text)

/**
 * The file is laid ready before the click that asks for one. `place` counts the fields with this
 * label on the page, so a line's photo can be added without touching the same field of another
 * line.
 */
async function addPhoto(label: string, place = 0) {
  willChoose(await samplePhoto())
  const row = field(label).nth(place)
  await userEvent.click(row)
  await userEvent.click(page.getByText('从相册选图'))
  // Looked up anew at each poll, and within the field's own `.upload-img`, so that a photo of
  // another line can't pass for this one.
  const tile = () => row.element().closest('.upload-img')!.querySelector('.upload-img-view')
  await expect.poll(tile).toBeTruthy()
}

/**
 * Takes materials over from an order or a delivery and returns once the first agreed line is
 * shown. In the tests below, a further choice on the same form replaces its lines.
 */
async function choose(way: string, ...materials: string[]) {
  await expect.element(page.getByText('云湖花园一期').last()).toBeVisible()
  await userEvent.click(button(way))
  // The materials of a delivery are ticked below its 明细, so that is opened first; those of an
  // order are ticked directly.
  if (way === '通过发货单新增') await userEvent.click(page.getByLabelText('明细').first())
  for (const material of materials) await userEvent.click(page.getByLabelText(material).first())
  await userEvent.click(page.getByRole('dialog').getByRole('button', { name: '提交' }))
  await expect.element(page.getByText(/^同意收料信息/).first()).toBeVisible()
}
const answer = (label: string, option: '是' | '否', place = 0) =>
  userEvent.click(page.getByRole('radiogroup', { name: label }).nth(place).getByRole('radio', { name: option }))

test('what an order brings is counted, received within its limit, and approved by others', async () => {
  const marks = { responseResult: '[]', roundNum: '1' }
  const photo = localFile(await samplePhoto(), 'a.jpg')
  // Two counted photos have to be stored before the form is opened: `countBars` later looks for
  // exactly these counts, 35 and 100.
  for (const reinforcingBarNum of ['35', '100']) await postFile(api.reinforcingBar_insert, photo, { ...marks, reinforcingBarNum })

  showPage('/pages/purchase/warehouse/detail', { type: 'add' })
  await choose('通过订单新增', '选择热轧带肋钢筋', '选择直螺纹套筒')
  // On a page above, the user looks at something of another project.
  await chooseProject('锦绣新城')

  // 1000 were ordered; 600 of them came before, and 100 were refused.
  const bricks = field('本次实收数量').nth(1)
  // The limit is 110% of 1000, so 1100. With 700 used up earlier, 400 just reaches it and passes
  // without a message, while 401 makes 1101 and is turned down.
  await enter('本次实收数量', '400', 1)
  expect(ui.toast).toBeUndefined()
  await enter('本次实收数量', '401', 1)
  await told('收料数量+拒收数量不能多于采购数量的110%，请重新填写！')
  // A quantity over the limit doesn't stay in the field. The 300 below does: 700 and 300 make the
  // 1000 ordered, which brings a notice and not a refusal.
  await expect.element(bricks).toHaveValue('')
  await enter('本次实收数量', '300', 1)
  await told('采购工料机收料数量+拒收数量等于采购数量，请确认是否收齐！')

  await userEvent.click(field('收货理计重量'))
  // A locator is looked up at each use, so this one also finds the dialog that the second user
  // opens near the end of the test.
  const sheet = page.getByRole('dialog')
  await expect.element(sheet.getByLabelText('直径(mm)')).toHaveValue('16')
  // Bars without a length weigh nothing.
  await userEvent.click(sheet.getByRole('button', { name: '提交' }))
  await expect.element(sheet.getByText('不能为空').first()).toBeVisible()
  await userEvent.click(sheet.getByRole('radio', { name: '9', exact: true }))
  await countBars(35)
  await userEvent.click(sheet.getByText('新增一行'))
  await userEvent.fill(sheet.getByLabelText('直径(mm)').nth(1), '25')
  await userEvent.click(sheet.getByRole('radio', { name: '12', exact: true }).nth(1))
  await countBars(100, 1)
  // A 16 mm bar weighs about 1.578 kg a metre, so 35 bars of 9 m make 0.497 t. At 25 mm it is
  // about 3.853 kg, and 100 bars of 12 m make 4.624 t. Together that is 5.121 t.
  await expect.element(sheet.getByText('理计重量(t): 5.121')).toBeVisible()
  await userEvent.click(sheet.getByRole('button', { name: '提交' }).last())
  await expect.element(field('收货理计重量')).toHaveTextContent('5.121')

  await enter('本次实收数量', '5.121')
  // Both lines need their own answers and their own photo; the three photos after the loop belong
  // to the receipt as a whole.
  for (const place of [0, 1]) {
    await answer('累计是否收齐', '否', place)
    await answer('是否入库', '是', place)
    await addPhoto('卸货照片', place)
  }
  for (const label of ['签字版送货单', '双人收料照片', '进出场照片']) await addPhoto(label)
  await userEvent.click(button('提交'))
  await agree()
  await told('提交成功')
  const [sent] = await requestsOf<MaterialReceipt>(api.materialReceive_addMaterialReceive)
  // The project is still the one that the receipt was begun in, although another was chosen
  // meanwhile: `ofProject` in `useReceipt` adds none once there are lines. `isWeigh` is '1' as
  // soon as one of the lines has it.
  expect(sent).toMatchObject({
    status: 1,
    isWeigh: '1',
    orderNumbers: 'CG-0018',
    deliveryNos: 'FH-0030',
    supplierName: '恒远建材有限公司',
    engineeringName: '云湖花园一期',
  })
  // On the page the weighed line stands first, with 5.121 at place 0 and 300 at place 1. The body
  // has them the other way round, type '0' before type '1'.
  expect(sent!.materialRvIntoStorageList!.map(({ type, receivingQuantity }) => [type, receivingQuantity])).toEqual([
    ['0', 300],
    ['1', 5.121],
  ])

  // The user may change only after the form has closed, since the next page is opened as someone
  // else.
  await formClosed()
  await signIn('云材广')
  const [row] = await waitingFor('恒远建材')
  showPage('/pages/purchase/warehouse/detail', { id: row!.businessId })
  await userEvent.click(page.getByText('5.121').first())
  await expect.element(sheet.getByText('理计重量(t): 5.121')).toBeVisible()
  // `elements()` looks once and doesn't wait. The weight awaited above shows that the sheet is
  // open, so an empty list does mean that there is nothing to type into.
  expect(sheet.getByRole('textbox').elements()).toEqual([])
  await userEvent.click(button('关闭'))
  await takeStep('同意')
  await formClosed()
})

test.each([
  ['/pages/purchase/warehouse/detail', api.materialReceive_delivery_getMaterialRvIntoStorage],
  ['/pages/purchase/directlyReceivingMaterials/detail', api.materialReceive_getMaterialRvIntoStorage],
] as const)('%s asks before a submit for the photos that a company wants, and does without them while it isn’t told', async (route, detail) => {
  // The same photo fills the fields that are needed in any case, so what is found empty at the end
  // comes from the company's settings.
  const photos = [{ fileId: '1', fileName: '1.jpg', fileUrl: '/upload/1.jpg' }]
  const line = { type: '0', name: '页岩多孔砖', receivingQuantity: 3, isCollect: '0', isIntoStorage: '1', unloadingPhoto: photos }
  const people = { createById: store.user.userId, receivingBy: '李建军', receivingById: '1', receivingDate: '2024-05-06' }
  const paper = { itemTypeCode: '1', itemNo: '7', supplierName: '恒远建材有限公司', procurementMethodCode: '1', procurementMethod: '采购', receipts: photos }
  const data = { materialReceiveId: '1', flowStatus: 'start', ...people, ...paper, materialRvIntoStorageList: [line] }
  await answerWith(pathWithId(detail, '1'), { answer: { data } })
  // Two requests for the settings fail and the third is answered. The first submit therefore gets
  // as far as the question that is cancelled here; the second one knows the settings and stops at
  // two empty fields.
  await answerWith(api.sysExSettings_page, { answer: 500, times: 2 })
  showPage(route, { id: '1', handleType: '待处理' })
  await userEvent.click(button('提交'))
  await userEvent.click(button('取消'))
  await userEvent.click(button('提交'))
  await expect.poll(() => requestsOf(api.sysExSettings_page)).toHaveLength(3)
  await expect.element(page.getByText('不能为空')).toHaveLength(2)
})

/**
 * Opens the counted photos for one row of the weight sheet and takes the one whose label names
 * this count. It works only if a photo with that count was stored beforehand.
 */
async function countBars(count: number, place = 0) {
  await userEvent.click(page.getByLabelText('根数').nth(place))
  const photo = page.getByRole('button', { name: `查看照片，${count}根` })
  await expect.element(photo).toBeVisible()
  // Nothing is ticked yet: that must not count as no bars.
  await userEvent.click(button('确定'))
  await userEvent.click(photo)
  await userEvent.click(button('确定'))
  await expect.element(page.getByLabelText('根数').nth(place)).toHaveTextContent(String(count))
}

test('a receipt can be deleted until it is submitted for the first time', async () => {
  // Both records are the user's own and have the same `flowStatus`. They differ in `status` alone,
  // so that must decide which one gets the button.
  const own = { createById: store.user.userId, flowStatus: 'start' }
  const data = [
    { ...own, materialReceiveId: '1', applicationNo: 'SL-1', status: '0' },
    { ...own, materialReceiveId: '2', applicationNo: 'SL-2', status: '1' },
  ]
  await answerWith(api.materialReceive_getList, { answer: { data }, times: 2 })
  showPage('/pages/purchase/warehouse/index')
  // Awaited first because the buttons are counted once, without waiting. With the second row on
  // the page, a missing button is not just a late one.
  await expect.element(page.getByText('SL-2')).toBeVisible()
  const bins = page.getByRole('article').getByRole('button', { name: '删除' })
  expect(bins.elements()).toHaveLength(1)
})

test('photos are there again with a line that is chosen once more, unless they were deleted', async () => {
  showPage('/pages/purchase/warehouse/detail', { type: 'add' })
  await choose('通过发货单新增', '选择直螺纹套筒')
  await addPhoto('卸货照片')
  await userEvent.click(button('保存'))
  await told('保存成功')
  // Chooses anew and waits until there are as many photo fields as materials. Only then are the
  // photos counted, so those of the former lines are not among them.
  const photosAfter = async (...materials: string[]) => {
    await choose('通过发货单新增', ...materials)
    await expect.element(field('卸货照片')).toHaveLength(materials.length)
    return page.getByLabelText(/^查看照片/).elements().length
  }
  // Meant to be added to the first one.
  expect(await photosAfter('选择热轧带肋钢筋', '选择热轧光圆钢筋')).toBe(0)
  // The line with the photo was away for one choice and is back now, and its photo with it. The
  // choice before had 0, so the photo wasn't handed to another line.
  expect(await photosAfter('选择热轧带肋钢筋', '选择热轧光圆钢筋', '选择直螺纹套筒')).toBe(1)
  await userEvent.click(page.getByLabelText('删除照片1'))
  // The draft's former lines are gone on the server. Nobody can leave before it has the new ones.
  const { length } = await requestsOf(api.materialReceive_getMaterialList)
  await answerWith(api.materialReceive_getMaterialList, { held: true })
  // Not awaited yet: the choice can't finish while the answer is held. One request more than
  // before shows that it is under way, and only then is going back tried.
  const photos = photosAfter('选择直螺纹套筒')
  await expect.poll(() => requestsOf(api.materialReceive_getMaterialList)).toHaveLength(length + 1)
  expect(pressBack()).toBe('stays')
  await release()
  expect(await photos).toBe(0)
  // Nobody presses 保存 after this choice, so the form has to send the new line by itself. The check
  // polls because that may happen a little later.
  const saved = async () => (await requestsOf<MaterialReceipt>(api.materialReceive_addMaterialReceive)).at(-1)!.materialRvIntoStorageList
  await expect.poll(saved).toMatchObject([{ name: '直螺纹套筒' }])
})

test('a supplier in the field is looked for among the deliveries of another method too', async () => {
  showPage('/pages/purchase/warehouse/detail', { type: 'add' })
  await userEvent.click(button('通过订单新增'))
  await userEvent.fill(page.getByPlaceholder('请输入供应商名称'), '恒远')
  await userEvent.click(page.getByText('租赁', { exact: true }))
  // The lists must have the same length, so exactly two requests are allowed: one on opening, and
  // one for the other method that carries the typed name along.
  await expect.poll(() => requestsOf(api.materialReceive_delivery_manage_list)).toMatchObject([{}, { procurementMethodCode: '2', supplierName: '恒远' }])
})

test('a draft with a refused line gets another one, and both are stored with all that belongs to them', async () => {
  showPage('/pages/purchase/warehouse/detail', { type: 'add' })
  await choose('通过发货单新增', '选择直螺纹套筒', '选择热轧光圆钢筋')
  // `list` picks the link as well as the quantity field that must appear. That works while each
  // list before it has one refused line. The message is cleared at the end, so that the next 保存成功
  // is a new one.
  const refuse = async (list: number, ...materials: string[]) => {
    await userEvent.click(page.getByText('添加拒绝收料信息').nth(list))
    for (const material of materials) await userEvent.click(page.getByRole('dialog').getByText(material))
    await userEvent.click(page.getByRole('dialog').getByRole('button', { name: '提交' }))
    await told('保存成功')
    await expect.element(field('本次拒收数量').nth(list)).toBeVisible()
    ui.toast = undefined
  }
  // The save that follows must not take the answer for one that was given elsewhere.
  await answer('是否入库', '否')
  await refuse(0, '热轧光圆钢筋')
  // Can still be changed after the save, because `useReceipt` remembers by their keys the lines
  // whose answer was open and opens them again when the receipt comes back.
  await answer('是否入库', '是')
  await enter('本次拒收数量', '0.2')
  await addPhoto('拒收照片')
  await userEvent.click(button('保存'))
  await told('保存成功')
  // Taken from the last request: the save after the refusal gave the draft its id, and this later
  // one sends it along.
  const id = (await requestsOf<MaterialReceipt>(api.materialReceive_addMaterialReceive)).at(-1)!.materialReceiveId!

  showPage('/pages/purchase/warehouse/detail', { id })
  await expect.element(field('本次拒收数量')).toHaveValue('0.2')
  // The first one stands in a list of its own, and isn't ticked here.
  await refuse(1, '直螺纹套筒', '热轧光圆钢筋')
  // Whether all of it has come is one answer for what is received and what is refused.
  await answer('累计是否收齐', '是')
  // Only the first group was clicked, yet both show 是.
  await expect.element(page.getByRole('radiogroup', { name: '累计是否收齐' }).getByRole('radio', { name: '是', checked: true })).toHaveLength(2)
  await enter('本次拒收数量', '1', 1)
  await addPhoto('拒收照片', 1)
  await userEvent.click(button('保存'))
  await told('保存成功')
  // Asks the server and not the form, so quantities and photos count only if they were really
  // stored.
  const stored = async () => {
    const { data } = await get<MaterialReceipt>(pathWithId(api.materialReceive_delivery_getMaterialRvIntoStorage, id))
    return data.refusedMaterialRvIntoStorageList!.map(({ name, receivingQuantity, unloadingPhoto }: ReceivingLine) => [
      name,
      receivingQuantity,
      unloadingPhoto?.length,
    ])
  }
  await expect.poll(stored).toEqual([
    ['直螺纹套筒', 1, 1],
    ['热轧光圆钢筋', 0.2, 1],
  ])

  // Another choice replaces all lines. Refused once more, one has its photo again.
  await choose('通过发货单新增', '选择直螺纹套筒')
  await refuse(0, '直螺纹套筒')
  await expect.element(page.getByLabelText('查看照片1')).toHaveLength(1)
})
