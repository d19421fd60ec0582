/*
 * Drives the lease page in a browser and compares what the screen shows with the requests that
 * were sent. Before each test the server is reset, a user signs in and the first waiting lease is
 * opened, so tests share only the id of that lease. Many tests make a chosen request fail and then
 * check that a retry neither loses nor doubles anything. Saves run in the background, so their
 * results are polled for.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { watch } from 'vue'
import * as api from '@/api'
import { get, post } from '@/common/request'
import { addPhoto } from '../../../../../tests/inspections'
import { ui } from '@/platform/ui'
import {
  agree,
  answerWith,
  button,
  buttons,
  chooseTime,
  field,
  freshServer,
  removeCard,
  requestsOf,
  showPage,
  signIn,
  waitingFor,
} from '../../../../../tests/screen'
import type { Lease } from './lease'
import type { Work } from './work'

interface Saved {
  equipmentName: string
  materialSetSporadicMachineryEquipmentId: string
  materialSetSporadicMachineryEquipmentDetailList: Work[]
}
/**
 * Bodies of the saves in the order they were sent, including those that were answered with an
 * error. Each holds the whole list of a machine's records, so the last one tells the present
 * state.
 */
const saves = () => requestsOf<Saved>(api.saveOrUpdateMaterialSetSporadicMachineryEquipment)

let id = ''
const openLease = () => showPage('/pages/purchase/miscellaneousMachinery/add', { id })
beforeEach(async () => {
  await freshServer()
  await signIn('云材广')
  id = (await waitingFor('零星机械'))[0]!.businessId!
  openLease()
})

/** Stands below the title of the same words. */
const adding = () => page.getByText('添加工作记录').nth(1)
const openRecords = () => userEvent.click(buttons('添加').first())
/**
 * A new record goes to the end of the list, so `place` has to be the number of records already
 * there.
 */
async function addWork(place: number, start: string, end: string) {
  await userEvent.click(adding())
  await chooseTime('工作开始时间', start, place)
  await chooseTime('工作结束时间', end, place)
}

// 4 and 5.5 hours make 9.5, and 9.5 / 8 = 1.1875 is rounded to 1.19. The third record overlaps the
// others, so it loses its times and adds no hours.
test('a machine that works from 08:00 to 12:00 and from 12:00 to 17:30 is charged 1.19 days', async () => {
  await openRecords()
  await addWork(0, '08:00', '12:00')
  await addWork(1, '12:00', '17:30')
  await addWork(2, '11:59', '13:00')
  await vi.waitFor(() => expect(ui.toast?.text).toBe('工作记录的起止时间不能冲突！'))
  const toldAfterwards: (string | undefined)[] = []
  // With a sync flush the watcher hears of each toast at once; by default, one that is quickly
  // replaced could go unnoticed.
  watch(
    () => ui.toast,
    (toast) => void toldAfterwards.push(toast?.text),
    { flush: 'sync' },
  )
  await addPhoto('工作开始照片', 0)
  await expect
    .poll(async () => (await saves()).at(-1)?.materialSetSporadicMachineryEquipmentDetailList)
    .toMatchObject([
      { detailStartTime: expect.stringMatching(/ 08:00:00$/), detailTotalTime: 4, workStartfileInfoList: [{}] },
      { detailEndTime: expect.stringMatching(/ 17:30:00$/), detailTotalTime: 5.5 },
      { detailStartTime: '', detailEndTime: '', detailTotalTime: null },
    ])
  const { materialSetSporadicMachineryEquipmentDetailList: works } = (await saves()).at(-1)!
  // Records without an id would all count as one undefined, and a shared id would also make the
  // set smaller than three.
  expect(new Set(works.map((work) => Reflect.get(work, 'materialSetSporadicMachineryEquipmentDetailId') as unknown)).size).toBe(3)
  // Only the first save had no machine: it made one.
  const machines = (await saves()).map((save) => save.materialSetSporadicMachineryEquipmentId)
  expect([machines[0], new Set(machines.slice(1)).size]).toEqual(['', 1])

  await userEvent.click(button('关闭'))
  // Closing the records saves the lease as well, with the new hours in the line they belong to.
  // The empty object lets the second line be anything.
  await expect
    .poll(async () => (await requestsOf(api.saveOrUpdateMaterialSetSporadicMachinery)).at(-1))
    .toMatchObject({
      status: 0,
      purchasePlanCategoryInfoList: [{ detailTotalTime: 9.5, machineryRentQuantity: 1.19, machineryRealRentQuantity: 1.19 }, {}],
    })
  expect((await requestsOf(api.saveOrUpdateMaterialSetSporadicMachinery)).some((lease) => 'processParam' in lease)).toBe(false)
  await openRecords()
  await expect.element(button('查看照片1')).toBeVisible()
  expect(toldAfterwards).not.toContain('保存成功')
})

test('work that could not be saved is sent again, and none is added to a list that is not in', async () => {
  // A prepared answer serves one request: the list fails here, and the retry below gets through.
  await answerWith(api.listMaterialSetSporadicMachineryEquipment, { answer: 500 })
  await openRecords()
  await expect.element(page.getByText('加载失败')).toBeVisible()
  await expect.element(adding()).not.toBeInTheDocument()
  await userEvent.click(button('点按重试'))
  await answerWith(api.saveOrUpdateMaterialSetSporadicMachineryEquipment, { answer: 500 })
  await userEvent.click(adding())
  await expect.element(button('工作记录没有保存，点按重试')).toBeVisible()
  await userEvent.click(button('关闭'))
  await userEvent.click(button('继续填写'))
  await userEvent.click(button('工作记录没有保存，点按重试'))
  // The second save is the retry. Closing and then choosing to go on filling in sent none of its
  // own.
  await expect.poll(async () => (await saves()).length).toBe(2)
  await expect.element(button('工作记录没有保存，点按重试')).not.toBeInTheDocument()

  // Here its user leaves before the answer comes.
  await answerWith(api.saveOrUpdateMaterialSetSporadicMachineryEquipment, { answer: 500, delay: 1000 })
  await chooseTime('工作开始时间', '08:00')
  // The failure is still a second away when the user closes, so closing has to wait for the save
  // to end before it can ask.
  await userEvent.click(button('关闭'))
  await expect.element(button('继续填写')).toBeVisible()
})

test('a machine and its work are stored once, also when the app could not learn of it', async () => {
  await openRecords()
  await expect.element(adding()).toBeVisible()
  // Set only after the list is in, so it hits the read that follows the first save. That save is
  // stored, yet counts as failed because the machine's id could not be fetched.
  await answerWith(api.listMaterialSetSporadicMachineryEquipment, { answer: 500 })
  await userEvent.click(adding())
  await userEvent.click(button('工作记录没有保存，点按重试'))
  const id = expect.stringMatching(/./) as string
  // The retry first looks up the machine and the record, then sends both ids. Without them the
  // server would store a second of each.
  await expect
    .poll(saves)
    .toMatchObject([
      { materialSetSporadicMachineryEquipmentId: '' },
      { materialSetSporadicMachineryEquipmentId: id, materialSetSporadicMachineryEquipmentDetailList: [{ materialSetSporadicMachineryEquipmentDetailId: id }] },
    ])
})

test('what is entered after a lost answer is stored, and a new record never stands for one whose deletion failed', async () => {
  await openRecords()
  await expect.element(adding()).toBeVisible()
  // Unlike a 500, this save is stored and only its answer is lost. The record's id therefore has
  // to be read back before the times are sent, or they would end up in a second record.
  await answerWith(api.saveOrUpdateMaterialSetSporadicMachineryEquipment, { answer: 'unheard' })
  await addWork(0, '08:00', '12:00')
  const works = async () => (await saves()).at(-1)?.materialSetSporadicMachineryEquipmentDetailList
  const id = expect.stringMatching(/./) as string
  await expect.poll(works).toMatchObject([{ materialSetSporadicMachineryEquipmentDetailId: id, detailTotalTime: 4 }])

  await answerWith(api.saveOrUpdateMaterialSetSporadicMachineryEquipment, { answer: 500 })
  await removeCard()
  await expect.element(button('工作记录没有保存，点按重试')).toBeVisible()
  await userEvent.click(adding())
  await expect.element(button('工作记录没有保存，点按重试')).not.toBeInTheDocument()
  // The server still has the record whose deletion failed. Its id was told before, so the new
  // record doesn't take it and is sent without one.
  expect((await works())?.map((work) => work.materialSetSporadicMachineryEquipmentDetailId)).toEqual([undefined])
})

test('a machine keeps the name that it was given', async () => {
  await openRecords()
  await userEvent.click(adding())
  await userEvent.click(button('设备名称修改'))
  await userEvent.fill(field('设备1'), '浙B挖-01')
  await userEvent.click(button('确认'))
  await expect.element(page.getByRole('tab', { name: '浙B挖-01' })).toBeVisible()
  await userEvent.click(adding())
  // Two records pick out the save that came after the renaming; it sends the machine's name along
  // with them.
  await expect.poll(async () => (await saves()).at(-1)).toMatchObject({ equipmentName: '浙B挖-01', materialSetSporadicMachineryEquipmentDetailList: [{}, {}] })
})

test('the screen stays while a photo has not arrived', async () => {
  await openRecords()
  await userEvent.click(adding())
  await answerWith(api.uploadUrl, { answer: 500 })
  await addPhoto('工作开始照片')
  await expect.element(page.getByText('上传失败')).toBeVisible()
  // Adding a record saves the list again, and the failed photo must still hold the screen open
  // after that.
  await userEvent.click(adding())
  await userEvent.click(button('关闭'))
  await vi.waitFor(() => expect(ui.toast?.text).toBe('有文件没有上传'))
  await userEvent.click(button('不再上传'))
  await userEvent.click(button('关闭'))
  await expect.element(adding()).not.toBeInTheDocument()
})

async function submit() {
  await userEvent.click(button('提交'))
  await userEvent.click(button('确定'))
}

// Each line is stored with 12 hours of work but a quantity of 1, so the lease is behind its
// records when it is opened.
test('a lease never goes on with a quantity that leaves out the hours worked last', async () => {
  const { data: lease } = await get<Lease>(api.getMaterialSetSporadicMachinery, { id })
  for (const line of lease.purchasePlanCategoryInfoList) {
    Object.assign(line, { machinerySupplierName: '设备公司', machineryRentQuantity: 1, machineryRealRentQuantity: 1 })
    const materialSetSporadicMachineryEquipmentDetailList = [{ detailTotalTime: 12, status: '1' }]
    await post(api.saveOrUpdateMaterialSetSporadicMachineryEquipment, { purchasePlanCategoryInfoId: line.id, materialSetSporadicMachineryEquipmentDetailList })
  }
  await post(api.saveOrUpdateMaterialSetSporadicMachinery, { ...lease, status: 0 })
  openLease()
  // The first attempt can't learn the hours and stops at the error. The second learns them, puts
  // 1.5 (12 / 8) in place of 1 and stops too, so that the user sees the change.
  await answerWith(api.getMaterialSetSporadicMachineryEquipmentDetailTotalTime, { answer: { msg: '服务器忙' } })
  await submit()
  await vi.waitFor(() => expect(ui.toast?.text).toBe('服务器忙'))
  await submit()
  await vi.waitFor(() => expect(ui.toast?.text).toMatch('工作时长已更新'))
  await expect.element(field('实际计租数量').first()).toHaveValue('1.5')
  // The hours are the same at the third attempt, so the typed 1.4 stays.
  await userEvent.fill(field('实际计租数量').first(), '1.4')
  await submit()
  await agree()
  // The first save is the one this test made itself. Exactly one may follow, which shows that the
  // two stopped attempts saved nothing.
  await expect
    .poll(async () => (await requestsOf(api.saveOrUpdateMaterialSetSporadicMachinery)).slice(1))
    .toMatchObject([{ status: 1, purchasePlanCategoryInfoList: [{ machineryRealRentQuantity: 1.4 }, { machineryRealRentQuantity: 1.5 }] }])
})

test('whoever reads a lease sees the work of each machine, day by day', async () => {
  const { data: lease } = await get<Lease>(api.getMaterialSetSporadicMachinery, { id })
  const purchasePlanCategoryInfoId = lease.purchasePlanCategoryInfoList[0]!.id
  // The first entry is the machine's name, the others are its days. The index of a day gives its
  // hours: 3 on the first, 4 on the second.
  for (const [equipmentName, ...days] of [
    ['挖机一', '2024-05-06', '2024-05-07'],
    ['挖机二', '2024-05-07'],
  ]) {
    const materialSetSporadicMachineryEquipmentDetailList = days.map((day, hours) => ({ detailStartTime: `${day} 08:00:00`, detailTotalTime: hours + 3 }))
    await post(api.saveOrUpdateMaterialSetSporadicMachineryEquipment, {
      purchasePlanCategoryInfoId,
      equipmentName,
      materialSetSporadicMachineryEquipmentDetailList,
    })
  }
  showPage('/pages/purchase/miscellaneousMachinery/add', { id, type: 'detail' })
  await userEvent.click(buttons('查看').first())
  const hours = page.getByText('工作时长(h)：')
  await expect.element(hours).toHaveTextContent('3')
  // The read for the second day fails. After the retry 4 is shown and not 3, so the chosen day was
  // kept.
  await answerWith(api.listMaterialSetSporadicMachineryEquipmentDetail, { answer: 500 })
  await userEvent.click(button('2024-05-07'))
  await userEvent.click(button('点按重试'))
  await expect.element(hours).toHaveTextContent('4')
  await userEvent.click(page.getByRole('tab', { name: '挖机二' }))
  await expect.element(hours).toHaveTextContent('3')
  // The second machine worked on one day, so no day of the first may be left over.
  expect(buttons(/^2024/).elements()).toHaveLength(1)
})
