/*
 * Asks for a running flow to be cancelled, from the empty form to the body that reaches the
 * server. The flow is taken from the server's own list, the dialog is opened with its ids, and an
 * operation on the page below tells whether that page was informed.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { cancel_addOrUpdate, listVoraTaskArrangement } from '@/api'
import { post } from '@/common/request'
import { offerOperations, pages } from '@/platform/pages'
import { store } from '@/store'
import { button, freshServer, requestsOf, showPage, signIn } from '../../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
})

test('a flow is asked to be cancelled, and the page that asked is told', async () => {
  const { data } = await post<{ taskArrangementId: string; flowStatus: string }[]>(listVoraTaskArrangement, { noPage: true })
  // Only a flow that is still in audit serves here.
  const preBusinessId = data.find(({ flowStatus }) => flowStatus === 'audit')!.taskArrangementId
  const flows = { preBusinessId, preBusinessCode: 'vora_task_arrangement', businessId: '1', businessCode: 'vora_person_positive' }
  showPage('/components/toDo/cancelModel/CancelDialog', { ...flows, type: 'add', isProcess: '0', method: 'getDetail' })
  const getDetail = vi.fn()
  // The dialog was given the name "getDetail" as its `method`, and calls what the page below
  // offers under that name.
  offerOperations(pages[0]!, { getDetail } as object)

  await expect.element(page.getByRole('textbox').first()).toHaveValue('【撤销】任务安排：组织高支模专项方案论证')
  // Without a reason nothing is sent; the field's message comes instead.
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空')).toBeVisible()
  await userEvent.fill(page.getByRole('textbox').last(), '重复发起')
  await userEvent.click(button('提交'))
  await userEvent.click(button('确定'))
  await vi.waitFor(() => expect(getDetail).toHaveBeenCalledOnce())

  const [body] = await requestsOf(cancel_addOrUpdate)
  // Opened with isProcess "0", the request goes out with "1", as submitting starts the flow.
  expect(body).toMatchObject({ ...flows, reason: '重复发起', createBy: store.user.nickName, isProcess: '1', status: 1 })
  for (const field of ['createTime', 'cancelBusinessCode']) expect(body).not.toHaveProperty(field)
})
