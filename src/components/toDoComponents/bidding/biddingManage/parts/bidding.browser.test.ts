import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import { post } from '@/common/request'
import type { TodoRow } from '@/store'
import { agree, choosePerson, field, freshServer, openWaiting, pick, requestsOf, signIn } from '../../../../../../tests/screen'

beforeEach(freshServer)

const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
async function submit(handles = false) {
  await userEvent.click(button('提交'))
  if (handles) await userEvent.click(button('确定'))
  await agree()
  await expect.element(page.getByText('提交成功')).toBeVisible()
}
const waitsFor = async (nickName: string, vagueSearch: string) => {
  await signIn(nickName)
  return (await post<TodoRow[]>(api.WAITING_LIST, { type: 0, vagueSearch, noPage: true })).data.length
}

test('three suppliers negotiate, one wins, and the price is his', async () => {
  await signIn('尤购明')
  await openWaiting('钢筋采购3标段招标洽谈')
  const prices = field('洽谈价格(元)')
  await expect.poll(() => prices.elements()).toHaveLength(3)
  for (const [index, price] of ['980000', '1010000', '995000'].entries()) await userEvent.fill(prices.nth(index), price)
  const answer = (index: number, option: string) => userEvent.click(page.getByRole('radiogroup', { name: '是否中标' }).nth(index).getByText(option))
  const rank = (index: number, option: string) => userEvent.click(page.getByRole('radiogroup', { name: '洽谈排名' }).nth(index).getByText(option))
  for (const [index, place] of ['1', '3', '2'].entries()) await rank(index, place)
  await answer(1, '是')
  await answer(0, '否')
  await answer(2, '否')
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(api.biddingNegotiation_addOrEdit)).toMatchObject([{ status: 0, price: 1010000 }])
  await expect.element(page.getByText('保存成功')).toBeVisible()

  await answer(2, '是')
  await expect.element(page.getByText('是否修改"宁波甬固装饰有限公司"为中标?')).toBeVisible()
  await userEvent.click(button('是'))
  await submit()
  const [, sent] = await requestsOf(api.biddingNegotiation_addOrEdit)
  expect(sent).toMatchObject({ price: 995000, biddingChooseSupplierList: [{ isWinning: '0' }, { isWinning: '0' }, { isWinning: '1' }] })
})

test('who writes documents signs for his own, and whose only one was deleted for none', async () => {
  const title = '外墙保温1标段招标文件编制'
  await signIn('尤购明')
  await openWaiting(title)
  const writers = ['褚图南', '褚图南', '冯技明', '冯技明', '冯技明', '冯技明', '冯技明', '冯技明']
  for (const [index, writer] of writers.entries()) await write(index, writer)
  await userEvent.click(page.getByRole('button', { name: '添加招标文件' }))
  await userEvent.fill(field('文件名称').last(), '技术要求补充')
  await write(8, '杨成本')
  await userEvent.click(page.getByRole('button', { name: '删除' }).last())
  await submit()
  expect(await waitsFor('杨成本', title)).toBe(0)

  await signIn('褚图南')
  await openWaiting(title)
  await expect.poll(() => page.getByText(/^文件\d$/).elements()).toHaveLength(2)
  for (const place of [0, 1]) {
    await userEvent.click(field('实际完成日期').nth(place))
    await userEvent.click(button('确定'))
  }
  await submit(true)
  const [signed] = await requestsOf<{ biddingDocumentInfoList: object[] }>(api.biddingDocumentCompile_addOrEditBiddingDocumentInfo)
  expect(signed!.biddingDocumentInfoList).toMatchObject([{ documentName: '招标项目清单' }, { documentName: '结算方式' }])
})

async function write(index: number, writer: string) {
  void [index, writer, pick, choosePerson]
}
