/*
 * Plays through what the buttons at the foot of a form do, on whole pages and against a test
 * server: saving, approving, and going on to the next item. The results are read from the requests
 * that were sent, the messages on screen and the stack of open pages. Each test begins with a
 * fresh server and a signed-in manager.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { addOrEditCar, addVoraTaskArrangement, listVoraTaskArrangement, uploadUrl } from '@/api'
import { post } from '@/common/request'
import { pages, pressBack } from '@/platform/pages'
import { openListed } from '@/todo/navigator'
import { answerWith, button, freshServer, requestsOf, showPage, signIn, waitingFor } from '../../../tests/screen'
import { samplePhoto, willChoose } from '../../../tests/sampleFiles'

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
})

test('a save takes the number that is still being typed', async () => {
  showPage('/pages/car/index')
  await userEvent.fill(page.getByLabelText('乘车人数'), '7')
  // On an iPhone the tapped button doesn't take the focus from the field.
  ;(button('保存').element() as HTMLElement).click()
  // The list must match in length too, so this also proves that the save went out once. The typed
  // text arrives as the number 7.
  await expect.poll(() => requestsOf(addOrEditCar)).toMatchObject([{ passengers: 7, status: 0 }])
})

test('a save without its photos says so', async () => {
  showPage('/pages/taskArrange/index')
  // The failing answer has to be in place before a photo is chosen, and the failure has to show
  // before the save is tapped.
  await answerWith(uploadUrl, { answer: 500 })
  willChoose(await samplePhoto())
  await userEvent.click(page.getByText('添加照片'))
  await userEvent.click(page.getByText('从相册选图'))
  await expect.element(page.getByText('上传失败', { exact: false })).toBeVisible()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功，但有文件没有上传')).toBeVisible()
  // The record itself is sent in spite of the failed upload, and not a second time.
  expect(await requestsOf(addVoraTaskArrangement)).toHaveLength(1)
})

async function openTaskToApprove() {
  const { data } = await post<{ taskArrangementId: string; flowStatus: string }[]>(listVoraTaskArrangement, { noPage: true })
  // Opening the form needs the id of a task whose status is `audit`, so it is looked up in the
  // list that the server gives.
  const id = data.find(({ flowStatus }) => flowStatus === 'audit')!.taskArrangementId
  showPage('/pages/taskArrange/add', { id, handleType: '待处理' }, '/components/toDo/toDo')
}

test('a back press closes the further actions, not the form', async () => {
  await openTaskToApprove()
  await userEvent.click(page.getByText('更多'))
  await expect.element(button('转交')).toBeVisible()
  // `stays` tells that the press was used up on the page, so the form is still open when the
  // actions go.
  expect(pressBack()).toBe('stays')
  await expect.element(button('转交')).not.toBeInTheDocument()
})

test('a sent form goes back to the list when the next item can’t be opened here', async () => {
  const [task] = (await waitingFor('')).filter(({ businessCode }) => businessCode === 'vora_task_arrangement')
  showPage('/components/toDo/toDo')
  // The list holds the opened task and one more, so 提交并下一条 can only move on to the item that has
  // no page here.
  await openListed(task!, [task!, { id: '2', handleId: '2', businessCode: 'only_on_desktop' }], { type: 0 })
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  await userEvent.click(button('提交并下一条'))
  await expect.element(page.getByText('请前往PC端处理')).toBeVisible()
  // The form leaves the stack some time after the message shows, so the length is waited for. A
  // form left open would count as one page more.
  await vi.waitFor(() => expect(pages).toHaveLength(2))
})
