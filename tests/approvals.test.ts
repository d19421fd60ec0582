/*
 * Takes five items about 雨棚 from filing to withdrawal, on two phones that stay open against one
 * sample server. Four are filed by plain requests and the fifth through the pages; the manager
 * then deals with all five in one run, and the engineer urges one and withdraws another. The
 * waiting lists are read as data in between, so that they are judged by the server's records and
 * not by what a page shows. The steps are one chain: each begins on the page and with the records
 * that the one before has left.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import * as api from '@/api'
import type { ApiPath } from '@/common/request'
import { button, field, openPhone, signIn, tap, useBuiltApp } from './builtApp'

useBuiltApp()

/** Asks the server as one of the sample people, past the app on their phone. */
async function connect(phone: Page, userName: string) {
  // Empty for the sign-in itself. `ask` reads the variable at each call, so what is asked later
  // carries the token that the sign-in has returned.
  let token = ''
  async function ask(path: ApiPath, data: object) {
    // The leading slash drops the path and query of the page, so this works wherever the phone is.
    // The app must have been opened before, as a blank page is no base for a URL.
    const reply = await phone.request.post(new URL(`/ivoracs${path}`, phone.url()).href, { data, headers: { Authorization: `Bearer ${token}` } })
    const answer = await reply.json()
    expect(answer).toMatchObject({ code: 0 })
    return answer.data
  }
  token = (await ask(api.login, { userName, password: 'Sample@123' })).token
  return ask
}

/** What waits for someone, of all that is about 雨棚. */
async function waitingFor(phone: Page, userName: string) {
  const ask = await connect(phone, userName)
  const rows: { title: string }[] = await ask(api.WAITING_LIST, { page: 1, limit: 99, type: 0, vagueSearch: '雨棚' })
  return rows.map(({ title }) => title)
}

/** A row of a form or a menu: its name goes on with what it shows. */
const tapRow = (phone: Page, name: string) => button(phone, name, false).tap()

async function pick(phone: Page, row: string, person: string) {
  await tapRow(phone, row)
  // The sheet opens over a page that may hold the same names, hence the last match and the search
  // inside the dialog. The confirming button is matched by how its name begins, so the name may go
  // on.
  await phone.getByPlaceholder('输入姓名或岗位关键字').last().fill(person)
  await phone.getByRole('dialog').getByText(person).last().tap()
  await phone.getByRole('dialog').getByRole('button', { name: /^确认/ }).last().tap()
}

test('one files, the other works through the items one after the other; urged and withdrawn by whoever filed them', async () => {
  const engineer = await openPhone()
  const file = await connect(engineer, 'engineer')
  const sent = { status: 1, processParam: { processStartParams: {} } }
  await file(api.reimbursementBill_saveOrUpdateData, { ...sent, reimTitle: '雨棚五金', totalAmount: 120, reimCostOtherList: [] })
  await file(api.generalApproval_addOrEdit, { ...sent, typeCode: 'general_approval_type_07', title: '雨棚图纸用印', files: [] })
  await file(api.addOrEditCar, { ...sent, applyTypeCode: 'vehicle_apply_01', destination: '雨棚厂', vehicleTotal: 1 })
  // A photo that nothing is known of can't be drawn.
  await file(api.suggestionBox_addOrEdit, { ...sent, suggestion: '食堂门口加雨棚', isAnonymous: '0', isScanCode: '0', problemPhotoList: [null] })

  await signIn(engineer, 'engineer')
  await tapRow(engineer, '任务安排')
  await field(engineer, '任务描述').fill('拆除旧雨棚')
  await tapRow(engineer, '截止日期')
  await tap(engineer, '确定')
  await pick(engineer, '责任人', '赵铁柱')
  await pick(engineer, '确认人', '林国栋')
  await tap(engineer, '提交')
  await tap(engineer, '确定')
  await engineer.getByText('拆除旧雨棚').waitFor()

  const manager = await openPhone()
  await signIn(manager, 'manager')
  await tapRow(manager, '待办事项')
  await manager.getByPlaceholder('按标题搜索').fill('雨棚')
  await manager.getByPlaceholder('按标题搜索').press('Enter')
  // Waits for the result of the search. The item also stands in the whole list, but there others follow it.
  await manager.locator('.to-do-row').filter({ hasNotText: '雨棚' }).first().waitFor({ state: 'detached' })
  // From this item, filed last, 提交并下一条 leads back through the others in reverse order of filing:
  // suggestion, car, seal, reimbursement. The checks below rely on that order.
  await manager.getByText('任务安排：拆除旧雨棚').tap()

  const sheet = manager.getByRole('dialog').filter({ hasText: '审批：' })
  const opinion = sheet.getByLabel('处理意见')
  const sendAndGoOn = async () => {
    await sheet.getByRole('button', { name: '确定' }).tap()
    await tap(manager, '提交并下一条')
  }
  await tap(manager, '同意')
  await opinion.fill('今天下班前拆完')
  await sendAndGoOn()

  // The next form must be there before a button is tapped, or the tap could still reach the item
  // that has just been dealt with.
  await manager.locator('form').getByText('食堂门口加雨棚').waitFor()
  await manager.getByText('部分内容无法显示，请到PC端核对后再处理').waitFor()
  await tap(manager, '退回')
  await tapRow(manager, '退回节点')
  await manager.getByRole('dialog').getByText('发起人').last().tap()
  await tap(manager, '确定')
  await opinion.fill('请附照片')
  await sendAndGoOn()

  await manager.locator('form').getByText('雨棚厂').waitFor()
  await tapRow(manager, '更多')
  await tap(manager, '转交')
  await pick(manager, '转交人', '赵铁柱')
  await opinion.fill('请你安排')
  await sendAndGoOn()

  for (const title of ['雨棚图纸用印', '雨棚五金']) {
    await manager.locator('form').getByText(title).waitFor()
    await tap(manager, '同意')
    await sendAndGoOn()
  }
  await manager.getByText('已无下一条数据').waitFor()
  await tap(manager, '确定')
  await manager.getByRole('heading', { name: '待办事项' }).waitFor()
  expect(await waitingFor(manager, 'manager')).toEqual([])
  // `connect` signs in anew, so the manager's phone can ask for somebody else. The car was handed
  // over after the task had been agreed to, and stands first.
  expect(await waitingFor(manager, '赵铁柱')).toEqual(['李建军申请用车去雨棚厂', '任务安排：拆除旧雨棚'])

  await engineer.getByText('拆除旧雨棚').tap()
  await tap(engineer, '催办')
  await engineer.getByText('催办对象赵铁柱').waitFor()
  await tap(engineer, '确定')
  await tap(engineer, '确定')
  await engineer.getByText('提交成功').waitFor()
  await tapRow(engineer, '处理记录')
  await engineer.getByText('被催1次').waitFor()
  await tap(engineer, '关闭')
  await tap(engineer, '返回')
  await tap(engineer, '返回')

  await tapRow(engineer, '待办事项')
  // The suggestion was returned to its initiator, so it now waits for the engineer, who can
  // withdraw it from there.
  await engineer.getByText('意见：食堂门口加雨棚').tap()
  await engineer.getByText('流程信息').waitFor()
  await tapRow(engineer, '更多')
  await tap(engineer, '撤销')
  await tap(engineer, '确定')
  await engineer.getByText('撤销成功').waitFor()
  await engineer.getByText('意见：食堂门口加雨棚').waitFor({ state: 'detached' })
  expect(await waitingFor(engineer, 'engineer')).toEqual([])
})
