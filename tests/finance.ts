import { page, userEvent } from 'vitest/browser'
import { expect } from 'vitest'
import { WAITING_LIST } from '@/api'
import { post, type ApiPath } from '@/common/request'
import { store, type TodoRow } from '@/store'
import { openRow } from '@/todo/navigator'
import { agree, button, field, pick, showPage, signIn } from './screen'

// What the tests of these pages do again and again.

export const waitingFor = async (title: string) => (await post<TodoRow[]>(WAITING_LIST, { type: 0, vagueSearch: title, noPage: true })).data

/** Opens what waits for the signed-in user, on the page that the to-do centre takes for it. */
export async function open(todo: string, title: string) {
  const [row] = await waitingFor(todo)
  showPage('/pages/index/components/QrCodeView')
  await openRow(row!, { tab: 0 })
  await expect.element(page.getByRole('heading', { name: title, exact: true })).toBeVisible()
  await expect.element(page.getByText('流程信息')).toBeVisible()
}

/** Goes through with an action that has a sheet of its own. */
export async function take(action: string) {
  await userEvent.click(button(action))
  await userEvent.click(button('确定'))
  await agree()
  await expect.element(page.getByText('提交成功')).toBeVisible()
}

/** Returns an item to whoever sent it. */
export async function giveBack() {
  await userEvent.click(button('退回'))
  await pick('退回节点', '发起人')
  await userEvent.click(button('确定'))
  await userEvent.fill(field('处理意见').last(), '请核对')
  await userEvent.click(button('确定'))
  await agree()
  await expect.element(page.getByText('提交成功')).toBeVisible()
}

/** Has the initiator change what has come back and send it once more, as he does on a PC. */
export async function sendAgain(save: ApiPath, changed: object, initiator = '李建军') {
  const handler = store.user.nickName!
  await signIn(initiator)
  await post(save, { ...changed, status: 1, processParam: { processHandlerParams: {} } })
  await signIn(handler)
}

/** Chooses in a sheet that is confirmed: a date, an account, a subject. */
export async function choose(label: string, option?: string, place = 0) {
  await userEvent.click(field(label).nth(place))
  if (option) await userEvent.click(page.getByRole('dialog').getByText(option, { exact: true }).last())
  await userEvent.click(button('确定'))
}

export async function enter(label: string, amount: string, place = 0) {
  await userEvent.fill(field(label).nth(place), amount)
  await userEvent.keyboard('{Tab}')
}
