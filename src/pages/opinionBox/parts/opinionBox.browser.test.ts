/*
 * Sends opinions through the form and answers one that came through a scanned code, comparing the
 * screen with the requests and the server's records. Sign-in is left to each test, because one
 * acts as the writer and the other as the manager who answers.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { suggestionBox_addOrEdit, suggestionBox_getDataList } from '@/api'
import { post } from '@/common/request'
import { button, field, freshServer, requestsOf, showPage, signIn } from '../../../../tests/screen'

beforeEach(freshServer)

const choose = (name: string) => userEvent.click(page.getByRole('radio', { name, exact: true }))
/**
 * Earlier saves stay in the list, so the last one counts. Before any save this is undefined, which
 * fails the match and lets `waitFor` try again.
 */
const lastSent = async () => (await requestsOf(suggestionBox_addOrEdit)).at(-1)

test('an anonymous opinion goes without name and phone, and both come back', async () => {
  await signIn('engineer')
  showPage('/pages/opinionBox/index')
  await expect.element(page.getByText('李建军').first()).toBeVisible()
  await choose('是')
  expect(page.getByText('李建军').elements()).toHaveLength(0)
  await userEvent.click(button('保存'))
  // Anonymity clears the name and the phone, yet the department still goes along.
  await vi.waitFor(async () => expect(await lastSent()).toMatchObject({ createBy: '', phone: '', belongDeptName: '云湖花园项目部' }))
  await choose('否')
  await userEvent.click(button('保存'))
  await vi.waitFor(async () => expect(await lastSent()).toMatchObject({ createBy: '李建军', phone: expect.stringMatching(/^1\d{10}$/) }))
})

test('an opinion from a scanned code is refused on its card, and its flow ends', async () => {
  await signIn('manager')
  const rows = async () => (await post<Record<string, string>[]>(suggestionBox_getDataList, { isScanCode: '1' })).data
  const { suggestionBoxId: id } = (await rows())[0]!
  showPage('/pages/opinionBox/add', { id, handleType: '待处理' })
  await choose('已处理')
  // The form offers an approving text. After the choice to refuse, sending reports an empty field,
  // so a reason has to be written.
  await expect.element(field('处理意见')).toHaveValue('同意')
  await choose('拒绝')
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空')).toBeVisible()
  await userEvent.fill(field('处理意见'), '不属于本项目')
  await userEvent.click(button('提交'))
  await userEvent.click(button('确定'))
  // The list is requested anew at each try, as the end of the flow shows in the server's record
  // and not on this page.
  await vi.waitFor(async () => expect((await rows())[0]).toMatchObject({ flowStatus: 'over', endStatus: '3' }))
  expect(await lastSent()).toMatchObject({ processParam: { taskId: expect.any(String) } })
})
