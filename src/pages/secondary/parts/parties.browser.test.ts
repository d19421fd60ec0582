/*
 * Drives the pages for clients and heads in a real browser and then reads back the requests they
 * sent. Each test acts through visible labels, waits for a message or a field to show that the
 * page has caught up, and finally compares the request body or the number of requests. The waits
 * matter, since a later step acts on whatever the page shows at that moment.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import { get } from '@/common/request'
import { keep } from '@/store'
import { agree, button, field, freshServer, openWaiting, removeCard, requestsOf, showPage, signIn } from '../../../../tests/screen'

const tap = (name: string) => userEvent.click(button(name))

// The tests count requests and look records up by name, so they rely on this fresh start and
// sign-in before each one.
beforeEach(async () => {
  await freshServer()
  await signIn('manager')
})

test('a client is taken in with a score, blacklisted, and sent to review again', async () => {
  await openWaiting('磐安县交通投资集团')
  // Agreeing takes a score.
  await tap('提交')
  await expect.element(page.getByText('不能为空')).toBeVisible()
  await userEvent.fill(field('评审分数'), '88.5')
  await tap('提交')
  await tap('确定')
  await agree()
  await expect.element(page.getByText('提交成功')).toBeVisible()

  showPage('/pages/secondary/customerDatabase/index')
  // Locators are looked up anew at each use, so this one serves both the client list and the
  // blacklist tab later on.
  const name = page.getByRole('heading', { name: '磐安县交通投资集团有限公司' })
  const card = page.getByRole('article').filter({ has: name })
  await userEvent.click(card.getByText('编辑'))
  await tap('提交')
  await agree()
  await userEvent.click(card.getByText('拉黑'))
  await expect.element(page.getByText('是否将客户"磐安县交通投资集团有限公司"拉黑？')).toBeVisible()
  await tap('确定')
  await expect.element(name).not.toBeInTheDocument()

  await userEvent.click(page.getByRole('tab', { name: '黑名单客户库' }))
  await userEvent.click(page.getByText('重新评审'))
  await tap('确定')
  await expect.element(name).not.toBeInTheDocument()
  await openWaiting('磐安县交通投资集团')
  // The 88.5 from the first review must not be carried over; the new review starts with an empty
  // score.
  await expect.element(field('评审分数')).toHaveValue('')
  await userEvent.fill(field('评审分数'), '30')
  await tap('提交')
  await tap('确定')
  await agree()
  // Three submissions were made, but only two are expected at this address. Polling waits for the
  // second to be recorded before it is read.
  await expect.poll(() => requestsOf(api.customer_management_addOrUpdate)).toHaveLength(2)
  const [, again] = await requestsOf(api.customer_management_addOrUpdate)
  expect(again).not.toHaveProperty('workFlowFlag')
})

test('who refuses at the review sends no score', async () => {
  await openWaiting('磐安县交通投资集团')
  await userEvent.fill(field('评审分数'), '20')
  await tap('拒绝')
  await tap('确定')
  await agree()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  const [body] = await requestsOf(api.customer_management_addOrUpdate)
  // The 20 that was typed is replaced by null when the review is refused.
  expect(body).toMatchObject({ reviewScore: null, auditStatus: '-1', status: 1 })
})

test('contacts that were taken out are told to the server, and the last one stays', async () => {
  const { data } = await get<{ customerId: string }[]>(api.customer_management_page, { vagueSearch: '金华婺江置业' })
  showPage('/pages/secondary/customerInventory/add', { id: data[0]!.customerId, type: 'handle' })
  // Waiting for the second contact makes sure the loaded record is in the form before a card is
  // removed.
  await expect.element(field('联系人').nth(1)).toHaveValue('傅采薇')
  await removeCard(1)
  await expect.element(field('联系人').nth(1)).not.toBeInTheDocument()
  // Only one contact is left now, so this removal is answered with a message and the contact is
  // still in the saved list below.
  await removeCard()
  await expect.element(page.getByText('联系人信息不能为空')).toBeVisible()
  await tap('保存')
  await expect.element(page.getByText('保存成功')).toBeVisible()
  const [body] = await requestsOf(api.customer_management_addOrUpdate)
  // Arrays must match in length here, so exactly one contact is kept and exactly one id is
  // reported as deleted.
  expect(body).toMatchObject({ secondaryPersonList: [{ personName: '骆家明' }], secondaryPersonDeleteIds: [expect.any(String)] })
})

test('heads are taken in with a telephone number for each of their people', async () => {
  showPage('/pages/secondary/headInventory/index')
  await userEvent.fill(field('联系电话'), '13900000001')
  await userEvent.click(page.getByText('添加经办人信息'))
  await tap('保存')
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await userEvent.fill(field('联系电话').last(), '13900000001')
  await tap('保存')
  await expect.element(page.getByText('经办人手机号有重复，请重新填写')).toBeVisible()
  // The first save was sent; the one with the repeated number stopped in the form.
  expect(await requestsOf(api.head_management_addOrUpdate)).toHaveLength(1)
})

test('a library is changed without a flow, by whom its own tags let in', async () => {
  showPage('/pages/secondary/headDatabase/index')
  await userEvent.click(page.getByText('编辑').first())
  await userEvent.fill(field('保底利润(%)'), '12.345')
  await tap('提交')
  await agree()
  await expect.element(page.getByText('提交成功')).toBeVisible()
  const [body] = await requestsOf(api.head_management_update)
  // 12.345 arrives as 12.34: the third decimal is cut off, not rounded up.
  expect(body).toMatchObject({ minProfitRate: 12.34, workFlowFlag: '2', status: 1, personDeleteIds: [] })
  expect(body).not.toHaveProperty('processParam')

  // Even the broadest wildcard permission doesn't bring up the edit, blacklist and delete
  // controls.
  keep('btnPermissions', ['*:*:*'])
  showPage('/pages/secondary/headDatabase/index')
  // The row has to be there first, because the checks below read the page at once and would also
  // pass on an empty list.
  await expect.element(page.getByText('金华卓越建设管理有限公司')).toBeVisible()
  for (const name of ['编辑', '拉黑']) expect(page.getByText(name, { exact: true }).elements()).toEqual([])
  expect(page.getByLabelText('删除').elements()).toEqual([])
})
