/*
 * Runs sheets above a form in a real browser and checks what becomes of their input when the page
 * is lost halfway. A test opens a form, types into a sheet, ends the sign-in with
 * `loginOut(false)` or is taken away by `interruptWith`, then opens the form again and reads the
 * notice and the fields. That second opening goes through `provideOpenSheets`, which holds kept
 * input back until the same sheet is opened. `handle` leaves the record's id in the module's `id`,
 * so answers for that record can be set only after it has run.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import { interruptWith } from '@/common/keptWork'
import { loginOut } from '@/common/loginOut'
import { get, pathWithId, post } from '@/common/request'
import { samplePhoto, willChoose } from '@/components/UploadImg/sampleFiles'
import type { Route } from '@/platform/pages'
import { readStorage, removeStorage } from '@/platform/storage'
import { answerWith, field, freshServer, requestsOf, showPage, signIn } from '../../tests/screen'

/**
 * Exact, because a name such as '1条盘点没有保存，点按重试' contains 保存 as well.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
const notice = () => page.getByRole('status')
const unfinished = '没填完的明细请重新打开继续填写'

beforeEach(async () => {
  removeStorage('keptWork')
  await freshServer()
})

let id = ''
/** Opens what waits for the user, by a word of its title. */
async function handle(user: string, route: Route, title: string, query = {}) {
  await signIn(user)
  const { data } = await post<{ businessId: string; title: string }[]>(api.WAITING_LIST, { page: 1, limit: 50, type: 0 })
  // Throws when nothing with that title waits for the user, so a test stops here and not at a page
  // without a record.
  id = data.find((each) => each.title.includes(title))!.businessId
  showPage(route, { id, handleType: '待处理', ...query })
}
const openStockTaking = () => handle('engineer', '/pages/purchase/inventory/detail', '仓储盘点', { type: 'handle' })
const openLine = () => userEvent.click(page.getByText('型号：Φ12'))

test('the work of a leased machine, which is stored at once, does not stand in the sheet of the next line', async () => {
  const openLease = () => handle('云材广', '/pages/purchase/miscellaneousMachinery/add', '零星机械')
  const openWork = (line: number) => userEvent.click(button('添加').nth(line))
  const adding = page.getByText('添加工作记录').nth(1)
  await openLease()
  await openWork(0)
  await userEvent.click(adding)
  // The request must be out before the sign-in ends, or the work would still be unsaved input of
  // the sheet.
  await expect.poll(() => requestsOf(api.saveOrUpdateMaterialSetSporadicMachineryEquipment)).toHaveLength(1)
  await loginOut(false)
  await openLease()
  await openWork(1)
  await expect.element(adding).toBeVisible()
  // Absence counts only because the line above has waited for the sheet; before it is drawn there
  // are no fields either.
  expect(field('工作开始时间').elements()).toHaveLength(0)
  expect(notice().elements()).toHaveLength(0)
})

test('a confirmed count that the server did not take is no longer one to be typed', async () => {
  await openStockTaking()
  await openLine()
  await userEvent.fill(field('盘点数量'), '12')
  await answerWith(api.calculation_addOrEditCalculationListing, { answer: 401 })
  await userEvent.click(button('保存').last())
  await expect.element(page.getByText('请重新登录', { exact: false })).toBeVisible()
  await loginOut(false)
  await openStockTaking()
  // Anchored at both ends: a plain string would match as a part, and a notice that goes on about
  // unfinished sheets would pass.
  await expect.element(notice()).toHaveTextContent(/^已恢复上次未保存的内容$/)
  await expect.element(button('1条盘点没有保存，点按重试')).toBeVisible()
})

test('a photo that a sheet has sent is there again, one that did not arrive is in the album', async () => {
  const addPhoto = async (label: string) => {
    willChoose(await samplePhoto())
    await userEvent.click(field(label))
    await userEvent.click(page.getByText('从相册选图'))
  }
  await openStockTaking()
  await openLine()
  await addPhoto('盘点图片')
  await expect.element(button('查看照片1')).toBeVisible()
  await answerWith(api.uploadUrl, { answer: 500 })
  await addPhoto('料单图片')
  await expect.element(page.getByText('点按重试')).toBeVisible()
  await loginOut(false)
  await signIn('engineer')
  // Somebody else has saved a count meanwhile.
  const path = pathWithId(api.calculation_getInfo, id)
  const { data } = await get<{ calculationListingList: object[] }>(path)
  // The new time makes the line differ from what the sheet began with, so `isSame` fails. The
  // sheet has to be found by `isOfLine`: by the line's ids and the former values of the changed
  // fields.
  const calculationListingList = data.calculationListingList.map((line) => ({ ...line, updateTime: '2026-12-24 10:00:00' }))
  await answerWith(path, { answer: { data: { ...data, calculationListingList } } })
  await openStockTaking()
  await expect.element(notice()).toHaveTextContent(`${unfinished}，有1张照片已存入手机相册`)
  await openLine()
  await expect.element(button('查看照片1')).toBeVisible()
})

test('who typed into a sheet reads that its record has gone on without it', async () => {
  await openStockTaking()
  await openLine()
  await userEvent.fill(field('盘点数量'), '12')
  await loginOut(false)
  // With no lines left there is no sheet to open again, so the notice has to come with the form
  // itself.
  await answerWith(pathWithId(api.calculation_getInfo, id), { answer: { data: { calculationId: id, flowStatus: 'over', calculationListingList: [] } } })
  await openStockTaking()
  await expect.element(notice()).toHaveTextContent('记录已有更新，上次未保存的内容没有恢复')
})

test('an expense is offered again until it is confirmed', async () => {
  const begin = () => showPage('/pages/financeMgmt/costReimMgt/index')
  /** As a notice that is tapped. */
  const leave = () => interruptWith({ route: '/pages/index/index', query: {} })
  const add = () => userEvent.click(page.getByText('添加分项'))
  // Expects an entry in the storage even where no sheet was kept: without one `Object.values`
  // throws.
  const keptSheets = () => Object.values(readStorage('keptWork')!).flatMap(({ sheets }) => sheets)
  await signIn('engineer')
  begin()
  await userEvent.click(page.getByText('费用报销单', { exact: true }))
  await add()
  await expect.element(field('摘要')).toBeVisible()
  await leave()
  // The sheet was open but unchanged: `differing` finds nothing, so it adds nothing to `all()`.
  expect(keptSheets()).toEqual([])

  begin()
  await add()
  for (const [label, value] of Object.entries({ 摘要: '打车', 金额: '12.5', 附单据数: '1' })) await userEvent.fill(field(label), value)
  await leave()
  begin()
  await expect.element(notice()).toHaveTextContent(unfinished)
  await add()
  await expect.element(field('金额')).toHaveValue('12.5')
  await expect.element(notice()).toHaveTextContent(/^已恢复上次未保存的内容$/)
  await userEvent.click(button('提交并结束'))
  // The sheet is still on its way out.
  await leave()
  // The confirmed item is in the record by now. Were the closing sheet kept too, the next one
  // opened would be filled with 打车 again.
  expect(keptSheets()).toEqual([])
  begin()
  await expect.element(page.getByText('打车')).toBeVisible()
  await add()
  await expect.element(field('摘要')).toHaveValue('')
})
