import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import * as api from '@/api'
import { post } from '@/common/request'
import { pages } from '@/platform/pages'
import { ui } from '@/platform/ui'
import { store } from '@/store'
import { agree, field, freshServer, requestsOf, showPage, signIn } from '../../../../tests/screen'

beforeEach(freshServer)

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
/** The open sheet's button; the page behind it has one of the same name. */
const inSheet = (name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true }).last()
const fill = async (label: string, value: string) => {
  await userEvent.fill(field(label), value)
  await userEvent.tab()
}
async function choose(label: string, option: string) {
  await userEvent.click(field(label))
  await userEvent.click(page.getByText(option, { exact: true }).last())
}
async function pickStock(...texts: string[]) {
  await userEvent.click(field('工料机名称').first())
  for (const text of texts) await userEvent.click(page.getByText(new RegExp(`型号：${text}$`)).last())
  await userEvent.click(inSheet('提交'))
}
async function pickBuilding(name: string) {
  await userEvent.click(field('楼栋/地下室'))
  await userEvent.click(page.getByText(name, { exact: true }).last())
  await userEvent.click(inSheet('确认'))
}
const submitted = () => vi.waitFor(() => expect(ui.toast?.text).toBe('提交成功'))

/** What waits for the user in a list, opened as from there. */
async function handle(user: string, path: typeof api.WAITING_LIST, route: Parameters<typeof showPage>[0], title: string) {
  await signIn(user)
  const { data } = await post<{ businessId: string; title: string }[]>(path, { page: 1, limit: 50, type: 0 })
  const row = data.find((each) => each.title.includes(title))!
  showPage(route, { id: row.businessId, handleType: '待处理' })
}

async function agreeTo() {
  await userEvent.click(button(/^(同意|提交)$/).first())
  await userEvent.click(button('确定').last())
  await agree()
  await vi.waitFor(() => expect(pages).toHaveLength(1), 5000)
}

test('0.3 of a stock of 1 is applied for, approved and handed out: 0.7 remains', async () => {
  await signIn('engineer')
  showPage('/pages/purchase/picking/index')
  await fill('领料事由', '补缺绑扎')
  await choose('领料班组', '云湖花园项目部')
  await pickStock('Φ8')
  await pickBuilding('2#楼')
  await fill('申请领用数量', '1.1')
  expect(ui.toast?.text).toBe('申请领用数量不能大于总库存数量')
  await expect.element(field('申请领用数量')).toHaveValue('')
  await fill('申请领用数量', '0.3')
  await userEvent.click(button('提交').last())
  await agree()
  await submitted()
  expect(await requestsOf(api.inventoryPickingApply_addOrEdit)).toMatchObject([
    { status: 1, teamName: '云湖花园项目部', inventoryPickingList: [{ inventoryQuantity: 1, applyPickingQuantity: 0.3, buildingBasement: '2#楼' }] },
  ])

  const { engineeringId } = store.engineerInfo
  const form = '/pages/purchase/picking/add'
  await handle('manager', api.WAITING_LIST, form, '领料')
  await agreeTo()
  await handle('云材广', api.WAITING_LIST, form, '领料')
  await fill('领料数量', '0.3')
  await expect.element(page.getByText('0.7', { exact: true })).toBeVisible()
  await agreeTo()
  expect(Object.keys((await requestsOf(api.inventoryPickingApply_pickingHandle)).at(-1)!).sort()).toEqual(
    ['inventoryPickingApplyId', 'inventoryPickingList', 'processInstanceId', 'processParam', 'status', 'transferTaskDto'].sort(),
  )
  const { data } = await post<{ inventoryNumber: number }[]>(api.inventoryManagement_getInventoryManagementList, {
    engineeringId,
    noPage: true,
  })
  expect(data[0]!.inventoryNumber).toBe(0.7)
})
