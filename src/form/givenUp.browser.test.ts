/*
 * Taps on something that has to fetch before it can show a page or a sheet, and presses back while
 * the answer is held. Once the answer is released, neither may appear. Each case starts from a
 * fresh server, a sign-in and a chosen project, on which the helpers build their own way to the
 * page.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import { pages, pressBack } from '@/platform/pages'
import { loadings } from '@/platform/ui'
import { addProblem } from '../../tests/inspections'
import { answerWith, button, choose, chooseProject, field, freshServer, openWaiting, release, showPage, signIn, text, waitingFor } from '../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
  await chooseProject('云湖花园')
})

async function openPlan() {
  await signIn('周明远')
  const [row] = await waitingFor('人员配置策划')
  showPage('/components/toDoComponents/human/recruitPlan', { id: row!.businessId!, handleType: '已处理' })
}
async function openProblem() {
  await openWaiting('李建军的质量培训', '窦质优')
  await addProblem(0, '试块未标识', '罚款')
}
async function openOddJob() {
  showPage('/pages/otherProject/handymanMgmt/index')
  await choose('是否属于代工', '是')
}
async function openMaterial() {
  showPage('/pages/purchase/picking/select', { index: 0 })
  for (const name of ['热轧带肋钢筋', 'HRB400E Φ12']) await userEvent.click(button(name))
}

// Each row has the request to hold, the way to the page and the place to tap. The place can be
// named before its page is there, because a locator looks for its element when it is used.
test.each([
  [
    'the contract of a second-tier project',
    api.secondary_contractManagement_getInfoByContractCode,
    () => showPage('/pages/secondary/engineering/add', { id: '664000000000000001', type: 'detail' }),
    page.getByText(/^EJ-\d{4}-001$/),
  ],
  ['a contract by its code', api.voraContractManagement_getInfoByContractCode, () => openWaiting('结算重大节点', '周明远'), page.getByText(/^ZB-/)],
  ['the page that cancels a plan', api.pre_businessInfo_detail, openPlan, button('撤销')],
  ['the teams of a problem', api.listTeamUserVo, openProblem, field('责任班组')],
  ['the teams that pay for an odd job', api.listTeamUserVo, openOddJob, field('责任方')],
  ['the stock of a material', api.inventoryManagement_getInventoryManagementList, openMaterial, text('吨')],
  ['the teams that weld', api.listTeamUserVo, () => showPage('/pages/securityMgmt/useFire/index'), field('动火班组')],
])('%s keeps further taps away while it is fetched, and does not come once the user has gone back', async (_, path, open, place) => {
  await open()
  const { length } = pages
  // Held before the tap, or the answer could arrive before the press on back.
  await answerWith(path, { held: true })
  await userEvent.click(place)
  await expect.poll(() => loadings).toHaveLength(1)
  // The press gives up the fetch and leaves the page where it is.
  expect(pressBack()).toBe('stays')
  await release()
  await expect.poll(() => loadings).toEqual([])
  // A check that nothing has come would pass at once, so a late page or sheet gets time to show up
  // first.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(pages).toHaveLength(length)
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})
