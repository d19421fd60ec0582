/*
 * Works the task form in a browser against a test server and checks that what wasn't stored turns
 * up again in one fitting place: the form, the draft opened from the list, or the page offered
 * after a new sign-in. Before each test the manager has the start page open with a text typed but
 * not saved. That text is also how the draft is found in the list later. Pages lie on top of each
 * other, so last() means the form on top.
 */
import { nextTick } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { addVoraTaskArrangement, getVoraTaskArrangement, listVoraTaskArrangement, uploadUrl } from '@/api'
import { post } from '@/common/request'
import { samplePhoto, willChoose } from '@/components/UploadImg/sampleFiles'
import { goBack, openPage, pages, pressBack } from '@/platform/pages'
import { interruptWith, lastKeptPage } from '@/common/keptWork'
import { loginOut } from '@/common/loginOut'
import { readStorage, removeStorage } from '@/platform/storage'
import { ui } from '@/platform/ui'
import { store } from '@/store'
import { answerWith, chooseProject, field, freshServer, release, requestsOf, showPage, signIn } from '../../tests/screen'

interface Task {
  taskArrangementId: string
  description: string
  imageFileInfoList?: object[]
}

const start = '/pages/taskArrange/index'
const button = (name: string) => page.getByRole('button', { name, exact: true })
const descriptions = () => field('任务描述')
const told = (text: string) => expect.element(page.getByText(text, { exact: false })).toBeVisible()
/**
 * Holds the saves in the order they were sent, so the length of an expected list also tells how
 * often the form was stored.
 */
const sent = () => requestsOf<Task>(addVoraTaskArrangement)

beforeEach(async () => {
  // Entries kept by an earlier test would otherwise be restored into the form that is opened
  // below.
  removeStorage('keptWork')
  await freshServer()
  await signIn('manager')
  showPage(start)
  await userEvent.fill(descriptions(), '先存着')
})

async function save() {
  // Without this the message of an earlier save could be taken for that of the new one.
  ui.toast = undefined
  await userEvent.click(button('保存').last())
  await told('保存成功')
}
async function addPhotoInDeadSpot() {
  const failed = page.getByText('点按重试')
  // A photo that failed before may still be on the screen, so one more than before is awaited, not
  // just one.
  const before = failed.elements().length
  await answerWith(uploadUrl, { answer: 500 })
  willChoose(await samplePhoto())
  await userEvent.click(field('图片列表').last())
  await userEvent.click(page.getByText('从相册选图'))
  await expect.poll(() => failed.elements()).toHaveLength(before + 1)
}
/** From the list below the form, or from that of a page that is opened anew. */
async function openFromList() {
  await userEvent.click(page.getByText('列表', { exact: true }))
  await userEvent.click(page.getByText('先存着').last())
  // Callers go on with the topmost page, so this returns only when the opened form is on the
  // stack.
  await vi.waitFor(() => expect(pages).toHaveLength(3))
}
async function expectNewRecord() {
  await expect.element(descriptions()).toHaveValue('')
  await expect.element(page.getByRole('status')).not.toBeInTheDocument()
  expect(page.getByText('点按重试').elements()).toHaveLength(0)
}

test.each([
  ['once its user has gone back', true],
  ['while its form is still open', false],
])('a photo that did not arrive is with its saved draft in the list %s, and with no new record', async (_, goesBack) => {
  await addPhotoInDeadSpot()
  await save()
  if (goesBack) {
    goBack()
    // Lets Vue update the screen after going back, before the start page is shown again.
    await nextTick()
    showPage(start)
    await expectNewRecord()
    // The next one can be begun without a network.
    expect(await requestsOf(getVoraTaskArrangement)).toEqual([])
  }
  await openFromList()
  await told('有1个文件上次未上传成功')
  await userEvent.click(page.getByText('点按重试').last())
  await expect.element(button('查看照片1')).toBeVisible()
  await save()
  // The empty object matches whatever the first save sent. Only the second has to carry the photo,
  // and there may be no third.
  expect(await sent()).toMatchObject([{}, { imageFileInfoList: [{}] }])
  goBack()
  await userEvent.click(page.getByText('发起', { exact: true }))
  await expectNewRecord()
  // With the photo stored, nothing may be left behind in the phone's storage.
  expect(readStorage('keptWork')).toBeUndefined()
})

test('who turns to the list before his first save is answered finds its photo there', async () => {
  await addPhotoInDeadSpot()
  // The save reaches the server but gets no answer until release, which leaves the form without
  // the id of its new record.
  await answerWith(addVoraTaskArrangement, { held: true })
  await userEvent.click(button('保存'))
  await expect.poll(sent).toHaveLength(1)
  await userEvent.click(page.getByText('列表', { exact: true }))
  // Nothing marks a change that doesn't happen, so the page gets some time to turn to the list too
  // early. The form has to be there still.
  await new Promise((resolve) => setTimeout(resolve, 200))
  await expect.element(descriptions()).toBeVisible()
  await release()
  await userEvent.click(page.getByText('先存着').last())
  await told('有1个文件上次未上传成功')
})

test('what was typed after a save is in the list too, and stays where it was while nobody stores it', async () => {
  await save()
  await userEvent.fill(descriptions(), '再写一点')
  await openFromList()
  await expect.element(descriptions().last()).toHaveValue('再写一点')
  goBack()
  await userEvent.click(page.getByText('发起', { exact: true }))
  await expect.element(descriptions()).toHaveValue('再写一点')

  // Once the form above has stored the text, the one below must no longer offer it and begins a
  // new record.
  await openFromList()
  await save()
  expect(await sent()).toMatchObject([{}, { description: '再写一点' }])
  goBack()
  await userEvent.click(page.getByText('发起', { exact: true }))
  await expectNewRecord()
})

test.each([
  ['goes on', { flowStatus: 'over' }, '有1张照片已存入手机相册'],
  ['is changed', { description: '别人改的' }, '有1个文件上次未上传成功'],
])('a photo that did not arrive is not lost when its draft %s elsewhere', async (_, change, notice) => {
  await addPhotoInDeadSpot()
  await save()
  await userEvent.fill(descriptions(), '再写一点')
  const { data } = await post<Task[]>(listVoraTaskArrangement, { noPage: true })
  const task = data.find(({ description }) => description === '先存着')
  // The list keeps the former description, because openFromList looks for it, while the record
  // itself comes with the change. The form thus learns of it only on opening.
  await answerWith(listVoraTaskArrangement, { answer: { data: [{ ...task, ...change, description: '先存着' }] } })
  await answerWith(getVoraTaskArrangement, { answer: { data: { ...task, ...change } } })
  await openFromList()
  await told(`上次未保存的内容没有恢复，${notice}`)
})

test('of a draft that is open twice the form on top is kept', async () => {
  await addPhotoInDeadSpot()
  await save()
  await userEvent.fill(descriptions(), '再写一点')
  await openFromList()
  await told('有1个文件上次未上传成功')
  await userEvent.fill(descriptions().last(), '写完了')
  await addPhotoInDeadSpot()
  // Noted now, since the page is gone by the time the kept one is compared with it.
  const above = pages.at(-1)!
  await loginOut(false)
  await signIn('manager')
  expect(lastKeptPage()).toMatchObject({ route: `/${above.route}`, query: above.query })

  showPage(start)
  await openFromList()
  // One photo failed in the form below and one in the form on top, and the draft has to have both.
  await told('有2个文件上次未上传成功')
  await expect.element(descriptions().last()).toHaveValue('写完了')
  // Who goes back doesn't give up what a dead spot has kept, and finds it in one place.
  goBack()
  await userEvent.click(page.getByText('发起', { exact: true }))
  await expectNewRecord()
  await openFromList()
  await told('有2个文件上次未上传成功')
})

test('who reads that the sign-in has ended and goes back to the list finds the latest', async () => {
  await save()
  await userEvent.fill(descriptions(), '再写一点')
  await openFromList()
  await expect.element(descriptions()).toHaveLength(2)
  await expect.element(descriptions().last()).toHaveValue('再写一点')
  await userEvent.fill(descriptions().last(), '写完了')
  const above = pages.at(-1)!
  await answerWith(addVoraTaskArrangement, { answer: 401 })
  await userEvent.click(button('保存').last())
  await told('请重新登录')
  // Presses back repeatedly until a page is left, as an earlier press may be used up otherwise.
  await expect.poll(pressBack).toBe('left page')
  await loginOut(false)
  await signIn('manager')
  // This name hides the imported page in the whole test, even above this line, so the screen is
  // reached only through the helpers here.
  const page = lastKeptPage()!
  expect(page).toMatchObject({ route: `/${above.route}`, query: above.query })
  showPage(page.route, page.query)
  await expect.element(descriptions()).toHaveValue('写完了')
})

test('a form from the list has what was stored above it, as from the to-do centre that a notice opened', async () => {
  await save()
  await openFromList()
  await expect.poll(() => descriptions().elements()).toHaveLength(2)
  await userEvent.click(descriptions().last())
  await userEvent.fill(descriptions().last(), '再写一点')
  // Opens the same record a third time, with a query that differs by its businessCode. What is
  // stored there has to appear in the form beneath it.
  openPage('/pages/taskArrange/add', { ...pages.at(-1)!.query, businessCode: 'vora_task_arrangement' })
  await expect.poll(() => descriptions().elements()).toHaveLength(3)
  await expect.element(descriptions().last()).toHaveValue('再写一点')
  await userEvent.fill(descriptions().last(), '写完了')
  await save()
  goBack()
  await expect.element(descriptions().last()).toHaveValue('写完了')
})

test('a draft that was deleted in a list which calls its id by another name is not offered once more', async () => {
  showPage('/pages/qualityMgmt/hide/index')
  const place = field('详细部位')
  await userEvent.fill(place, '三层梁板')
  await save()
  await userEvent.click(page.getByText('列表', { exact: true }))
  await userEvent.click(page.getByLabelText('删除').first())
  await userEvent.click(button('确定').last())
  await told('删除成功')
  // The form still had the saved text when its record was deleted. Shown again, it could be stored
  // as a draft that no longer exists.
  await userEvent.click(page.getByText('发起', { exact: true }))
  await expect.element(place).toHaveValue('')
})

test('what is typed on after a save is kept, though the form below has begun with the same record', async () => {
  await signIn('engineer')
  await chooseProject('锦绣新城')
  showPage('/pages/projectMgmt/endingRemove/index')
  // A plan of two items, in each of the two forms.
  const items = field('销项内容')
  await expect.poll(() => items.elements()).toHaveLength(2)
  openPage('/pages/projectMgmt/endingRemove/add', { id: store.engineerInfo.engineeringId, type: 'edit', model: 'list' })
  await expect.poll(() => items.elements()).toHaveLength(4)
  await userEvent.fill(items.last(), '先存着')
  await save()
  // Of the four fields, 0 and 1 belong to the form below and 2 and 3 to the one above. Index 1 is
  // thus the counterpart of the last one.
  await expect.element(items.nth(1)).toHaveValue('先存着')
  await userEvent.fill(items.last(), '再写一点')
  await loginOut(false)
  await signIn('engineer')
  const { route, query } = lastKeptPage()!
  showPage(route, query)
  await expect.element(items.last()).toHaveValue('再写一点')
})

test.each([
  ['a photo that did not arrive', true],
  ['what is typed while a save is on its way', false],
])('%s is kept, though the answer comes after a notice has taken the page away', async (_, isPhoto) => {
  if (isPhoto) await addPhotoInDeadSpot()
  await answerWith(addVoraTaskArrangement, { held: true })
  await userEvent.click(button('保存'))
  // The save has to be on its way before more is typed, or the new text would go along with it.
  await expect.poll(sent).toHaveLength(1)
  if (!isPhoto) await userEvent.fill(descriptions(), '再写一点')
  // Takes the page away while the answer is still held, so the answer finds the form closed.
  await interruptWith({ route: '/pages/index/index', query: {} })
  await release()
  await told('保存成功')
  showPage(start)
  await told(isPhoto ? '有1个文件上次未上传成功' : '已恢复上次未保存的内容')
  await expect.element(descriptions()).toHaveValue(isPhoto ? '先存着' : '再写一点')
  await save()
  // The second save has to name the record that the late answer told of. Without the id a second
  // record would be made.
  expect(await sent()).toMatchObject([{}, { taskArrangementId: expect.any(String) }])
})
