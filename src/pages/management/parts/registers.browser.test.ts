/*
 * Fills in the management registers as a user would and checks both what is sent and what the
 * lists show afterwards. The long test builds up a chain: the client made first is chosen for the
 * project, and the project for the follow-up, so its parts can't be reordered. The shorter tests
 * cover who may edit or delete a record, and what becomes of a saved follow-up when its project
 * changes.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { customer_add, customer_detail, customerRev_add, followRec_add, mgtProject_add } from '@/api'
import type { Route } from '@/platform/pages'
import { store } from '@/store'
import {
  answerWith,
  button,
  chooseToday,
  field,
  freshServer,
  openWaiting,
  pick,
  requestsOf,
  showPage,
  signIn,
  submit,
  takeStep,
} from '../../../../tests/screen'

beforeEach(freshServer)

/**
 * A name can stand on several cards; the first one is taken.
 */
const card = (name: string) => page.getByRole('article').filter({ hasText: name }).first()
async function chooseRegion(...names: string[]) {
  await userEvent.click(field('所属省市'))
  // Each name is tapped in turn, from province downwards. The last match is taken, because a name
  // may also stand elsewhere in the dialog.
  for (const name of names) await userEvent.click(page.getByRole('dialog').getByText(name, { exact: true }).last())
}
const open = (route: Route) => showPage(route, {})

test('a client with two contacts gets a project, a follow-up and an approved visit', async () => {
  await signIn('engineer')
  open('/pages/management/clientInfo/index')
  await userEvent.fill(field('客户名称'), '嘉兴南湖文旅')
  // A name alone is enough to save a draft; the remaining fields are filled in before submitting.
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await pick('客户性质', '国有企业')
  await userEvent.click(page.getByRole('radio', { name: '重点客户' }))
  await pick('客户企业类型', '商贸流通')
  await chooseRegion('浙江省', '嘉兴市', '南湖区')
  // While there is a single contact there is nothing to delete.
  expect(page.getByRole('button', { name: '删除' }).elements()).toHaveLength(0)
  await userEvent.click(page.getByRole('button', { name: /添加联系人信息/ }))
  for (const [place, name] of ['许文旅', '金基建'].entries()) {
    await userEvent.fill(field('联系人').nth(place), name)
    // The place ends the number: the second contact, at place 1, gets 13957130001, which the
    // project must send later on.
    await userEvent.fill(field('联系电话').nth(place), `1395713000${place}`)
  }
  await submit()
  await expect.element(card('嘉兴南湖文旅')).toBeVisible()
  // The first request is the saved draft with status 0, the second the submission with status 1.
  // The submission carries a customerId, which the project refers to further down.
  const [draft, client] = await requestsOf(customer_add)
  expect(draft).toMatchObject({ status: 0, source: 1, projectList: [] })
  expect(client).toMatchObject({ customerId: expect.any(String), status: 1, areaCode: '330402', customerContactList: [{ name: '许文旅' }, { name: '金基建' }] })

  open('/pages/management/manageMgmt/index')
  await userEvent.fill(field('工程名称'), '南湖游客中心')
  await pick('工程类型', '建筑工程')
  await chooseRegion('浙江省', '嘉兴市')
  await userEvent.fill(field('详细地址'), '南溪路')
  await userEvent.fill(field('工程造价（万元）'), '12.5')
  // Contacts belong to a client, so without one the form asks for it instead of opening an empty
  // list.
  await userEvent.click(field('招标联系人'))
  await expect.element(page.getByText('请先选择招标人')).toBeVisible()
  await pick('招标人', '嘉兴南湖文旅')
  await pick('招标联系人', '金基建')
  await submit()
  await expect.element(card('南湖游客中心')).toBeVisible()
  expect((await requestsOf(mgtProject_add))[0]).toMatchObject({ biddingId: client!.customerId, biddingContactPhone: '13957130001', city: '嘉兴市' })

  open('/pages/management/followRecord/index')
  await pick('工程名称', '南湖游客中心')
  await chooseToday('跟进日期')
  await userEvent.fill(field('跟进情况'), '已领取招标文件')
  await submit()
  await expect.element(card('南湖游客中心')).toBeVisible()
  expect((await requestsOf(followRec_add))[0]).toMatchObject({ title: '经营管理', businessCode: 'm_project', projectCode: expect.stringContaining('XM-') })

  open('/pages/management/clientReview/index')
  await pick('客户名称', '嘉兴南湖文旅')
  await pick('客户联系人', '许文旅')
  // Another client is chosen after the contact, so the contact has to be picked again. The phone
  // number sent must be that of the second client.
  await pick('客户名称', '绍兴市人民医院')
  await expect.element(page.getByText('自动带出')).toBeVisible()
  await pick('客户联系人', '章基建')
  await chooseToday('回访日期')
  await submit()
  await expect.element(card('绍兴市人民医院')).toHaveTextContent('待审批')
  expect((await requestsOf(customerRev_add))[0]).toMatchObject({ customerName: '绍兴市人民医院', phone: '13957120201', taskHandledById: '' })
  // Unlike the other registers here, a visit waits for approval; the manager gives it before the
  // engineer looks again.
  await openWaiting('回访绍兴市人民医院', 'manager')
  await takeStep('同意')
  await signIn('engineer')
  showPage('/pages/management/clientReview/index', { current: '1' })
  await expect.element(card('绍兴市人民医院')).toHaveTextContent('审批通过')
})

// The engineer can still submit the first client, while the second is only read. Both can be
// deleted from the list by the engineer, and the manager can do neither.
test.each([
  { as: 'engineer', name: '义乌市交通运输局', offers: ['提交'], removes: true },
  { as: 'engineer', name: '绍兴市人民医院', offers: [], removes: true },
  { as: 'manager', name: '义乌市交通运输局', offers: [], removes: false },
])('$as may do with $name: $offers', async ({ as, name, offers, removes }) => {
  await signIn(as)
  showPage('/pages/management/clientInfo/index', { current: '1' })
  await expect.element(card(name)).toBeVisible()
  expect(card(name).getByRole('button', { name: '删除' }).elements()).toHaveLength(removes ? 1 : 0)
  await userEvent.click(card(name))
  // The buttons are counted only once the record is drawn; before that, a missing button would
  // prove nothing.
  await expect.element(page.getByText('所属省市').last()).toBeVisible()
  const shown = ['保存', '提交'].filter((action) => page.getByRole('button', { name: action, exact: true }).elements().length)
  expect(shown).toEqual(offers)
})

test('a client whose server says no status can only be read, also by who has registered it', async () => {
  await signIn('engineer')
  // The user's own id is given as the creator, so the missing status is the only reason left for
  // the form to be read-only.
  await answerWith(customer_detail, { answer: { data: { customerId: '1', customerName: '绍兴水务', createById: store.user.userId } } })
  showPage('/pages/management/clientInfo/add', { id: '1' })
  await expect.element(page.getByText('绍兴水务')).toBeVisible()
  expect(button('提交').query()).toBeNull()
})

test('another project above a saved follow-up takes its place, or begins the next one', async () => {
  await signIn('engineer')
  open('/pages/management/followRecord/index')
  // The count is the total of requests so far, not of this save alone. The message must be gone
  // before the next step, or the next save could be taken for finished too early.
  const save = async (situation: string, count: number) => {
    await userEvent.fill(field('跟进情况'), situation)
    await userEvent.click(button('保存'))
    await expect.poll(() => requestsOf(followRec_add)).toHaveLength(count)
    await expect.element(page.getByText('保存成功')).not.toBeInTheDocument()
  }
  await pick('工程名称', '云湖商业中心')
  await save('下月挂网', 1)
  await pick('工程名称', '云湖住宅小区')
  // Changing the project keeps the record: the second request has the id of the saved follow-up
  // and the new project name.
  await userEvent.click(button('更换工程'))
  await save('下月挂网招标', 2)
  await pick('工程名称', '聚贤园区支路')
  // Beginning another record empties the form, and the third request has no id, so the saved
  // follow-up stays as it was.
  await userEvent.click(button('新建一份跟进记录'))
  await expect.element(field('跟进情况')).toHaveValue('')
  await save('已踏勘', 3)
  const [, changed, next] = await requestsOf(followRec_add)
  expect(changed).toMatchObject({ followUpRecordsId: expect.any(String), projectName: '云湖住宅小区' })
  expect(next).toMatchObject({ projectName: '聚贤园区支路', followUpSituation: '已踏勘' })
  expect(next).not.toHaveProperty('followUpRecordsId')
})
