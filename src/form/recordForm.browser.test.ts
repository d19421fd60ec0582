/*
 * Drives whole forms in a browser against a prepared server, to check loading, saving, submitting
 * and what is kept of unsent work. The usual path is to open a record, set the next answers with
 * `answerWith`, act as a user would, then compare the screen with the requests that went out.
 * Answers that are `held` stay open until `release`, which lets a test act while a request is
 * under way. Requests that a test posts itself are counted by `requestsOf` too, so expected lists
 * often begin with one that no form has sent. Each test starts from a fresh server with the
 * manager signed in.
 */
import { clear, createStore, keys } from 'idb-keyval'
import { page, userEvent } from 'vitest/browser'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  addOrEditCar,
  addVoraTaskArrangement,
  flowDetail,
  getAllUserTaskVariable,
  getMaterialSetSporadicMachinery,
  getVoraTaskArrangement,
  listMaterialSetSporadicMachinery,
  listVoraTaskArrangement,
  materialUse_add,
  materialReceive_directlyMaterialReceive,
  materialReceive_getMaterialRvIntoStorage,
  orgUserList,
  qualityTrain_saveOrUpdateTrain,
  saveAppFoundationInspection,
  saveOrUpdateMaterialSetSporadicMachinery,
  saveOrUpdateDisclosure,
  supervisionRectification_getInfo,
  uploadUrl,
  temporaryWorkerManagementApply_addOrEdit,
} from '@/api'
import { interruptWith } from '@/common/interruptedForms'
import { loginOut } from '@/common/loginOut'
import { get, post } from '@/common/request'
import { samplePhoto, willChoose } from '../../tests/sampleFiles'
import { goBack, openPage, pages, pressBack, restartAt } from '@/platform/pages'
import { readStorage, removeStorage } from '@/platform/storage'
import { keep, store } from '@/store'
import type { FlowFields } from './recordForm'
import { addPhoto, photographed } from '../../tests/inspections'
import {
  answerWith,
  button,
  comeBack,
  buttons,
  choosePerson,
  chooseProject,
  field,
  freshServer,
  openWaiting,
  release,
  requestsOf,
  showPage,
  signIn,
} from '../../tests/screen'

/**
 * Just the fields that the tests read from a row of the list.
 */
interface Task {
  taskArrangementId: string
  description: string
  flowStatus: string
}
interface Lease {
  materialSetSporadicMachineryId: string
  flowStatus: string
}

// Kept forms lie in the browser's storage and would outlast a test, so they go first. Tests that
// need another user sign in again themselves.
beforeEach(async () => {
  removeStorage('keptForms')
  await freshServer()
  await signIn('manager')
})
// Runs after a failed test as well, so that a clock that was replaced does not reach into the next
// one.
afterEach(() => void vi.useRealTimers())

/**
 * Picks the first task in the given state and opens it as an item of the to-do list; '已处理' opens
 * the same form as one that is done with. The row is returned since many tests need its id or its
 * former description. Without a matching row it throws at the id.
 */
async function openTask(flowStatus: string, handleType = '待处理') {
  const { data } = await post<Task[]>(listVoraTaskArrangement, { noPage: true })
  const task = data.find((row) => row.flowStatus === flowStatus)!
  showPage('/pages/taskArrange/add', { id: task.taskArrangementId, handleType })
  return task
}

test('a form that could not load its record offers nothing but another try', async () => {
  // Set before the page is opened, because the form asks for its record at once. It holds for one
  // request, so the retry below gets the real record.
  await answerWith(getVoraTaskArrangement, { answer: 500 })
  await openTask('start')
  await expect.element(page.getByText('加载失败')).toBeVisible()
  expect(buttons('提交').elements()).toHaveLength(0)
  await userEvent.click(button('点按重试'))
  await expect.element(button('提交')).toBeVisible()
})

test('a save sends a copy and stays; a failed one keeps what was typed', async () => {
  const { taskArrangementId, description } = await openTask('start')
  const entry = field('任务描述')
  await expect.element(entry).toHaveValue(description)
  await userEvent.fill(entry, '重新整理')
  await choosePerson('责任人', '赵铁柱')
  // An answer with a message in place of a success: the form has to show the message and keep the
  // text, which the second tap then sends.
  await answerWith(addVoraTaskArrangement, { answer: { msg: '服务器忙' } })
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await expect.element(entry).toHaveValue('重新整理')
  // Two requests have gone out by now, and the second is the one that was stored.
  const sent = (await requestsOf(addVoraTaskArrangement)).at(-1)
  // The task goes on to whom it names by now.
  expect(sent).toMatchObject({ taskArrangementId, description: '重新整理', status: 0, nextUserId: sent!.responsibilityId })
  // The page below and the form: a save, unlike a submit, does not leave.
  expect(pages).toHaveLength(2)
})

test('who is asked to look into the list after a save without an answer finds it as it is now', async () => {
  const { data } = await post<Task[]>(listVoraTaskArrangement, { noPage: true })
  const { taskArrangementId: id, description } = data.find((row) => row.flowStatus === 'start')!
  // The second route lies below the form, so that going back really arrives at a list.
  showPage('/pages/taskArrange/add', { id, handleType: '待处理' }, '/pages/taskArrange/index')
  // On a busy machine the code of the page below may come last.
  await expect.poll(() => pages[0]!.operations.getList).toBeDefined()
  await answerWith(addVoraTaskArrangement, { answer: 'text' })
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('可能已保存，请先到列表查看')).toBeVisible()
  pressBack()
  await expect.element(page.getByText(description).first()).toBeVisible()
})

test('what is written on after a save without an answer is stored with the next one, unless somebody else has changed it', async () => {
  const { taskArrangementId } = await openTask('start')
  const save = async (text: string) => {
    await userEvent.fill(description(), text)
    await userEvent.click(button('保存'))
  }
  // Covers exactly the two saves of the form. The test's own post further down is answered
  // normally again.
  await answerWith(addVoraTaskArrangement, { answer: 'unheard', times: 2 })
  await save('清理')
  await expect.element(page.getByText('可能已保存，请先到列表查看')).toBeVisible()
  await save('清理、装车')
  await expect.poll(() => requestsOf(addVoraTaskArrangement)).toMatchObject([{ description: '清理' }, { description: '清理、装车' }])
  // Somebody else's change. The form last sent 清理、装车, but the server now has 不用清理了, so the third
  // save must not overwrite it: the stored text is shown instead of 清理、装车、运走.
  await post(addVoraTaskArrangement, { taskArrangementId, description: '不用清理了', status: 0 })
  await save('清理、装车、运走')
  await expect.element(page.getByText('记录已有更新，请核对')).toBeVisible()
  await expect.element(description()).toHaveValue('不用清理了')
})

test('a record whose lines could not be read after a save shows them at the next try, and stores them once', async () => {
  await signIn('engineer')
  showPage('/pages/purchase/directlyReceivingMaterials/detail', { type: 'add' })
  await userEvent.click(page.getByText('添加收料信息'))
  await userEvent.fill(field('收料数量'), '5')
  // The save itself succeeds; what fails is the reading that follows it. Until that is repeated
  // the form doesn't know the id that its new line was given.
  await answerWith(materialReceive_getMaterialRvIntoStorage, { answer: 500 })
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await userEvent.click(button('点按重试'))
  await userEvent.fill(field('收料数量'), '6')
  await userEvent.click(button('保存'))
  const stored = { materialRvIntoStorageId: expect.any(String), receivingQuantity: 6 }
  // The first request is of no interest, and `{}` matches whatever it holds. The second must carry
  // one line with an id and the quantity 6: without the id the server could not tell it from a new
  // line, and 5 and 6 would both be stored.
  await expect.poll(() => requestsOf(materialReceive_directlyMaterialReceive)).toMatchObject([{}, { materialRvIntoStorageList: [stored] }])
})

// The same course for two kinds of record, which differ in the request that saves them and in the
// name of their list.
test.each([
  { kind: '安全交底', whose: '水清源', save: saveOrUpdateDisclosure, list: 'disclosureContentList' },
  { kind: '质量培训', whose: '窦质优', save: qualityTrain_saveOrUpdateTrain, list: 'qualityTrainContentList' },
])('a photo that did not arrive stays with its line, which is stored once: $kind', async ({ kind, whose, save, list }) => {
  await openWaiting(`李建军的${kind}`, whose)
  await photographed(() => userEvent.click(page.getByText('添加问题')))
  // Set only after the line has its first photo, so the second is the one that fails.
  await answerWith(uploadUrl, { answer: 500 })
  await addPhoto('问题照片')
  await expect.element(page.getByText('点按重试')).toBeVisible()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功，但有文件没有上传')).toBeVisible()
  await userEvent.click(page.getByText('点按重试'))
  // Waits until the repeated upload is in; a save before that would again be one with a file
  // missing.
  await expect.element(page.getByLabelText('删除照片2')).toBeVisible()
  await userEvent.click(button('保存'))
  // Two saves, and in the second a single line that has its id and both photos. A line without
  // `contentId` would mean that the photo had come back to a copy that the server doesn't know.
  await expect.poll(() => requestsOf(save)).toMatchObject([{}, { [list]: [{ contentId: expect.any(String), problemPhotoList: [{}, {}] }] }])
})

test('a number that could not be read is not covered by the success of a save', async () => {
  showPage('/pages/car/index')
  const people = field('乘车人数')
  // A valid number comes first, so that there is an older value which a careless save could send
  // in place of the unreadable one.
  await userEvent.fill(people, '3')
  await userEvent.fill(people, '1234,56')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('请输入数字')).toBeVisible()
  expect(await requestsOf(addOrEditCar)).toEqual([])
  await userEvent.fill(people, '4')
  await userEvent.click(button('保存'))
  // The list has one entry, so the refused tap has sent nothing later either.
  await expect.poll(() => requestsOf(addOrEditCar)).toMatchObject([{ status: 0 }])
})

test('a submit marks what is missing and sends nothing', async () => {
  await openTask('start')
  // A blank, not an empty text: it has to count as missing too.
  await userEvent.fill(field('任务描述'), ' ')
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空')).toBeVisible()
  // Looked up after the mark is on the screen, when the check of the form has run.
  expect(await requestsOf(addVoraTaskArrangement)).toEqual([])
})

test('a handler agrees once, however often it is tapped, and the page leaves', async () => {
  await openTask('audit')
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  // Keeps the request under way for a while, so that the second tap of the double click falls into
  // it.
  await answerWith(addVoraTaskArrangement, { delay: 300 })
  const confirm = button('确定')
  await expect.element(page.getByText('确认提交吗？')).toBeVisible()
  await userEvent.dblClick(confirm)
  await expect.element(page.getByText('提交成功')).toBeVisible()
  // The form has gone and the page below is left.
  await vi.waitFor(() => expect(pages).toHaveLength(1))
  const [body, ...more] = await requestsOf(addVoraTaskArrangement)
  // `more` holds whatever was sent beyond the first request, so an empty list means that the
  // double click has submitted once.
  expect(more).toEqual([])
  expect(body).toMatchObject({ status: 1, processParam: { processHandlerParams: { action: 'agree', comment: { text: '同意' } } } })
})

test('a comment is not sent without the photo that failed to upload', async () => {
  await openTask('audit')
  await userEvent.click(button('同意'))
  // The upload fails while the approval sheet is open; the sheet has to refuse 确定 until the file
  // is in.
  await answerWith(uploadUrl, { answer: 500 })
  willChoose(await samplePhoto())
  await userEvent.click(page.getByText('上传附件'))
  await userEvent.click(page.getByText('从相册选图'))
  await expect.element(page.getByText('上传失败', { exact: true })).toBeVisible()
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('有文件没有上传')).toBeVisible()
  await userEvent.click(button('重试'))
  await expect.element(page.getByText('上传失败', { exact: true })).not.toBeInTheDocument()
  // The first tap confirms the sheet, the second the question whether to submit.
  await userEvent.click(button('确定'))
  await userEvent.click(button('确定'))
  await expect
    .poll(() => requestsOf(addVoraTaskArrangement))
    .toMatchObject([{ processParam: { processHandlerParams: { comment: { attachments: [{ name: 'photo.jpg' }] } } } }])
})

test('who has opened another page right after a submit comes back to a form that leaves', async () => {
  await openTask('audit')
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('提交成功')).toBeVisible()
  openPage('/pages/car/index')
  await expect.element(page.getByText('提交成功')).not.toBeInTheDocument()
  // The page below, the form that is about to leave, and the one opened over it. A single `goBack`
  // later leads from three pages to one, since the submitted form goes along with the page above
  // it.
  expect(pages).toHaveLength(3)
  // It is still there, but waits for nothing.
  expect(page.getByText(/耐心等待/).elements()).toEqual([])
  // Looks at the computed style, because the closed popup may still be in the document and would
  // be found there.
  await expect.poll(() => getComputedStyle(page.getByText('审批：同意').element().closest('.van-popup')!).display).toBe('none')
  goBack()
  await vi.waitFor(() => expect(pages).toHaveLength(1))
})

test('who goes back right after a withdrawal finds it in the list, and stays there', async () => {
  await signIn('engineer')
  showPage('/pages/car/index', { current: '1' })
  await userEvent.click(page.getByText('待审核'))
  await userEvent.click(page.getByText('更多', { exact: true }))
  await userEvent.click(button('撤销'))
  await expect.element(page.getByText('确认撤销吗？')).toBeVisible()
  await expect.element(page.getByText('如需修改，请用“撤回”')).toBeVisible()
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('撤销成功')).toBeVisible()
  // Pressed while the message of success still stands, before the list has to be up to date.
  pressBack()
  await expect.element(page.getByText('待审核')).not.toBeInTheDocument()
  await expect.element(page.getByText('撤销成功')).not.toBeInTheDocument()
  // Still the page below and this one: the press has not left the list.
  expect(pages).toHaveLength(2)
})

test('who turns to the list right after a submit finds an empty form at the first tab', async () => {
  await signIn('engineer')
  showPage('/pages/opinionBox/index')
  const opinion = field('意见')
  await userEvent.fill(opinion, '食堂门口加雨棚')
  await userEvent.click(page.getByText('否', { exact: true }))
  await userEvent.click(button('提交'))
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('提交成功')).toBeVisible()
  await userEvent.click(page.getByText('列表', { exact: true }))
  await expect.element(page.getByText('提交成功')).not.toBeInTheDocument()
  // A weak network would have had something to say about the flow of a form that nobody has opened.
  expect(await requestsOf(flowDetail)).toHaveLength(1)
  await userEvent.click(page.getByText('发起', { exact: true }))
  await expect.element(opinion).toHaveValue('')
})

test('an item that was handled is only read', async () => {
  await openTask('audit', '已处理')
  await expect.element(page.getByText('流程信息')).toBeVisible()
  // Checked after the flow is on the screen, since buttons that come with it would be missing
  // earlier in any case.
  expect(buttons('同意').elements()).toHaveLength(0)
})

test('a saved draft that is opened in the list goes on there, with what was typed since, and is not offered again as a new record', async () => {
  showPage('/pages/taskArrange/index')
  // From the moment the draft is opened in the list there are two such fields, as the form under
  // 发起 stays alive below. `first()` is then the lower form and `last()` the opened one.
  const entry = field('任务描述')
  await userEvent.fill(entry.first(), '先存着')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await userEvent.fill(entry.first(), '再写一点')
  await userEvent.click(page.getByText('列表', { exact: true }))
  await userEvent.click(page.getByText('先存着'))
  // The list shows the saved 先存着, but the text typed since has to come from the form below, which
  // has the same record.
  await expect.element(entry.last()).toHaveValue('再写一点')
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(addVoraTaskArrangement)).toHaveLength(2)
  goBack()
  await userEvent.click(page.getByText('发起', { exact: true }))
  // Once the form above has stored the work, the lower one begins anew. Otherwise the same draft
  // would be offered as a new record.
  await expect.element(entry.first()).toHaveValue('')
})

test('a saved draft goes along with the project in the header, like the new record that it was', async () => {
  // The draft changes its project twice: it is saved for 云湖花园, moved to 滨江 and saved there, and
  // moved back while that second save is open. The three requests are expected in this order.
  await chooseProject('云湖花园')
  showPage('/pages/purchase/materialUseApply/index')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await expect.element(button('保存')).toBeEnabled()
  await userEvent.fill(field('备注'), '急用')
  await chooseProject('滨江')
  await userEvent.click(button('移动草稿'))
  // Also when it is taken away from its user meanwhile.
  await interruptWith('/pages/index/index')
  showPage('/pages/purchase/materialUseApply/index')
  await expect.element(field('备注')).toHaveValue('急用')
  // Holds the second save, so that the project can be changed between the request and its answer.
  await answerWith(materialUse_add, { held: true })
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(materialUse_add)).toMatchObject([{}, { engineeringId: store.engineerInfo.engineeringId }])
  // Before the answer is in: the record that is read again then is still that of the former project.
  await chooseProject('云湖花园')
  await userEvent.click(button('移动草稿'))
  await release()
  await userEvent.click(button('保存'))
  // The record that is read after the second save still names 滨江. `take` in reading.ts sees
  // through `hasMoved` that the user has moved the form meanwhile, and gives the record the
  // header's project again. Without that the third request would go to 滨江.
  await expect.poll(() => requestsOf(materialUse_add)).toMatchObject([{}, {}, { engineeringId: store.engineerInfo.engineeringId }])
})

test('a new record is for the project in the header until it is begun, and stays with that while its user looks at another one', async () => {
  await chooseProject('滨江')
  showPage('/pages/purchase/materialUseApply/index')
  const turnTo = (name: string) => userEvent.click(page.getByRole('tab', { name }))
  await turnTo('列表')
  await chooseProject('云湖花园')
  // The project that the record should have from here on, whatever the header shows later.
  const { engineeringId } = store.engineerInfo
  await turnTo('发起')
  await userEvent.fill(field('备注'), '急用')
  await turnTo('列表')
  // The form now has 急用 and is out of sight, so it keeps its project instead of following the
  // header. Before anything was typed it did follow, from 滨江 to 云湖花园.
  await chooseProject('滨江')
  await turnTo('发起')
  await expect.element(page.getByText('工程已切换为云湖花园', { exact: false })).toBeVisible()
  // On a page above, from where a notice takes him away.
  openPage('/pages/index/components/QrCodeView')
  // Here the form is covered by another page when the project changes, and the app is restarted
  // before its user returns. The work must be kept under 云湖花园 all the same, which the empty form
  // for 滨江 then reports.
  await chooseProject('滨江')
  await interruptWith('/pages/index/index')
  showPage('/pages/purchase/materialUseApply/index')
  await expect.element(page.getByText('云湖花园一期有未提交的内容，切换到该工程后可继续')).toBeVisible()
  await expect.element(field('备注')).toHaveValue('')
  await chooseProject('云湖花园')
  await expect.element(field('备注')).toHaveValue('急用')
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(materialUse_add)).toMatchObject([{ engineeringId }])

  // What belongs to no project leaves the one in the header alone.
  showPage('/pages/car/index')
  await userEvent.fill(field('目的地'), '火车站')
  await turnTo('列表')
  await chooseProject('滨江')
  // Compared at the end: neither a return to this form nor its restored work may turn the header
  // to another project.
  const present = store.engineerInfo
  await turnTo('发起')
  await expect.element(field('目的地')).toHaveValue('火车站')
  await interruptWith('/pages/index/index')
  await chooseProject('云湖花园')
  await chooseProject('滨江')
  showPage('/pages/car/index')
  await expect.element(field('目的地')).toHaveValue('火车站')
  expect(store.engineerInfo).toEqual(present)
})

test('a saved draft stays as it is when another project is chosen over the list, for the next new record', async () => {
  await chooseProject('云湖花园')
  showPage('/pages/otherProject/handymanMgmt/index')
  // The answer comes when the user is already looking at the list; it may not bring him back to
  // the form.
  await answerWith(temporaryWorkerManagementApply_addOrEdit, { held: true })
  await userEvent.click(button('保存'))
  const list = page.getByRole('tab', { name: '列表' })
  await userEvent.click(list)
  await release()
  await expect.element(list).toHaveAttribute('aria-selected', 'true')
  // The form is out of sight and has a stored draft, so nobody is asked about a move. The draft
  // stays where it was saved.
  await chooseProject('滨江')
  await userEvent.click(page.getByText('发起', { exact: true }))
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(temporaryWorkerManagementApply_addOrEdit)).toHaveLength(2)
  // Without an id the second save makes a new record. With one it would have changed the draft of
  // the former project.
  expect((await requestsOf(temporaryWorkerManagementApply_addOrEdit))[1]).not.toHaveProperty('id')
})

test('a saved draft keeps what it has of its project when its user is back there', async () => {
  await signIn('engineer')
  await chooseProject('滨江')
  const lease = '/pages/purchase/miscellaneousMachinery/index'
  showPage(lease)
  await userEvent.click(page.getByText('是', { exact: true }))
  await userEvent.click(field('责任方'))
  // Any team will do; its name is read from the field below, so the test depends on none.
  await userEvent.click(page.getByRole('dialog').getByRole('checkbox').first())
  await userEvent.click(button('确认'))
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await userEvent.fill(field('用工事由'), '吊装钢梁')
  const team = field('责任方').element().textContent!
  endSignIn()
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage(lease)
  // The other project gets an empty form, though work is kept for 滨江.
  await expect.element(field('用工事由')).toHaveValue('')
  await chooseProject('滨江')
  // Text typed after the save and the team chosen before it must both be back: taking over the
  // project anew would have emptied the team.
  await expect.element(field('用工事由')).toHaveValue('吊装钢梁')
  await expect.element(field('责任方')).toHaveTextContent(team)
  // A lease that is the project's own after all is charged to no team.
  for (const answer of ['否', '是']) await userEvent.click(page.getByText(answer, { exact: true }))
  await expect.element(field('责任方')).toHaveTextContent('请选择')
})

// The header shows the draft's own project, another one, or none. In no case may a mere reading
// move the draft.
test.each(['云湖花园', '锦绣', 'nothing'])('a draft that is read again after a save keeps its project and its team, with %s in the header', async (header) => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  const { engineeringId } = store.engineerInfo
  const { data } = await post<Lease[]>(listMaterialSetSporadicMachinery, { engineeringId, noPage: true })
  const { materialSetSporadicMachineryId: id } = data.find(({ flowStatus }) => flowStatus === 'start')!
  // Gives the draft a team to lose. This post is the first request that is counted, so the two
  // saves of the form make it 2 and 3.
  await post(saveOrUpdateMaterialSetSporadicMachinery, { materialSetSporadicMachineryId: id, supplierId: '7', status: 0 })
  header === 'nothing' ? keep('engineerInfo', {}) : await chooseProject(header)
  showPage('/pages/purchase/miscellaneousMachinery/add', { id, handleType: '待处理' })
  // Saves twice, because the record is read again after the first save. Only the second shows what
  // that reading has left of project and team.
  for (const times of [2, 3]) {
    await userEvent.click(button('保存'))
    await expect.poll(() => requestsOf(saveOrUpdateMaterialSetSporadicMachinery)).toHaveLength(times)
  }
  expect((await requestsOf(saveOrUpdateMaterialSetSporadicMachinery)).at(-1)).toMatchObject({ engineeringId, supplierId: '7' })
})

/**
 * A locator is looked up again at each use, so this one serves for whatever page is open.
 * `first()` is needed where two forms with this field are open.
 */
const description = () => field('任务描述').first()
const start = '/pages/taskArrange/index'
/** As when the server no longer knows the sign-in. */
function endSignIn() {
  keep('user', {})
  restartAt('/pages/login/login')
}

test('what was typed when the sign-in ended is there again, for the same user only', async () => {
  showPage(start)
  await userEvent.fill(description(), '写到一半')
  endSignIn()
  // Another user on the same phone sees nothing of the text, and his visit may not use it up
  // either: the manager signs in after him and still finds it.
  await signIn('engineer')
  showPage(start)
  await expect.element(description()).toHaveValue('')
  await signIn('manager')
  showPage(start)
  await expect.element(page.getByText('已恢复上次未保存的内容')).toBeVisible()
  await expect.element(description()).toHaveValue('写到一半')
  // Going back has discarded what was typed.
  goBack()
  await vi.waitFor(() => expect(pages).toHaveLength(1))
  showPage(start)
  await expect.element(description()).toHaveValue('')
})

test('photos that had not been sent when the sign-in ended are there again, or missed', async () => {
  showPage(start)
  // As from a keyboard that speaks or pastes, without a touch of the page.
  await userEvent.fill(description(), '写到一半')
  // One failure for each of the two photos.
  await answerWith(uploadUrl, { answer: 500, times: 2 })
  willChoose(await samplePhoto('a.jpg'), await samplePhoto('b.jpg'))
  await userEvent.click(field('图片列表'))
  await userEvent.click(page.getByText('从相册选图'))
  await expect.poll(() => page.getByText('点按重试').elements()).toHaveLength(2)
  endSignIn()
  await signIn('manager')
  showPage(start)
  await expect.element(page.getByText('有2个文件上次未上传成功')).toBeVisible()
  await expect.element(description()).toHaveValue('写到一半')
  // One tap sends both again.
  await answerWith(uploadUrl, { answer: 500 })
  await userEvent.click(page.getByText('点按重试').first())
  const sent = page.getByRole('button', { name: /^查看照片/ })
  await expect.element(sent).toBeVisible()

  endSignIn()
  // As when the phone had no room for it.
  const kept = createStore('unsent', 'files')
  // The form is open again only after the file that is still missing has been written. Clearing
  // the store earlier would let it be written afterwards, and nothing would be lost.
  await expect.poll(() => keys(kept)).toHaveLength(1)
  await clear(kept)
  await signIn('manager')
  showPage(start)
  // The kept form still counts one file that the store no longer has, so it has to say so. The
  // photo that the server took is not affected.
  await expect.element(page.getByText('有1个文件没能恢复，请重新添加')).toBeVisible()
  await expect.element(sent).toBeVisible()
})

test('the user writes on while photos go up, only what needs them waits, and a way back keeps all', async () => {
  showPage(start)
  const add = async () => {
    // The upload stays open until `release`, so the progress bar can be waited for and the form
    // used meanwhile.
    await answerWith(uploadUrl, { held: true })
    await addPhoto('图片列表')
    await expect.element(page.getByRole('progressbar')).toBeVisible()
  }
  await add()
  await userEvent.fill(description(), '写到一半')
  const wait = page.getByRole('status').filter({ hasText: '上传中...' })
  await userEvent.click(button('保存'))
  await expect.element(wait).toBeVisible()
  // The way out: nothing is saved, and the photo goes on.
  expect(pressBack()).toBe('stays')
  await expect.element(wait).not.toBeInTheDocument()
  await userEvent.click(button('保存'))
  await expect.element(wait).toBeVisible()
  expect(await requestsOf(addVoraTaskArrangement)).toEqual([])
  await release()
  await expect.element(page.getByText('保存成功')).toBeVisible()
  // One request, with the photo in it: the save that was given up does not come after all.
  expect(await requestsOf(addVoraTaskArrangement)).toMatchObject([{ description: '写到一半', imageFileInfoList: [{}] }])

  await add()
  await userEvent.fill(description(), '写完了')
  // Asked repeatedly, since a press may first be used up by something else that is still closing.
  // The upload of the second photo is open at this point, so leaving keeps the form.
  await expect.poll(pressBack).toBe('left page')
  showPage(start)
  await expect.element(page.getByText('已恢复上次未保存的内容', { exact: true })).toBeVisible()
  await expect.element(description()).toHaveValue('写完了')
  // It has gone on up meanwhile, and goes up once.
  await expect.element(page.getByRole('progressbar')).toBeVisible()
  await release()
  await expect.element(page.getByRole('progressbar')).not.toBeInTheDocument()
  await expect.element(page.getByRole('button', { name: '查看照片2' })).toBeVisible()
  // One request for each photo. A third would mean that the restored form had sent again what was
  // still on its way.
  expect(await requestsOf(uploadUrl)).toHaveLength(2)
  // All of it is with the server or on the screen, so the next way back discards it.
  await userEvent.click(page.getByLabelText('返回').last())
  await userEvent.click(button('放弃'))
  await expect.element(description()).not.toBeInTheDocument()
})

test('who goes back from a photo that did not arrive finds it the next time, until it has been sent or taken out', async () => {
  showPage(start)
  await answerWith(uploadUrl, { answer: 500 })
  await addPhoto('图片列表')
  await expect.element(page.getByText('点按重试')).toBeVisible()
  await userEvent.click(page.getByLabelText('返回').last())
  await expect.element(page.getByText('点按重试')).not.toBeInTheDocument()

  showPage(start)
  await expect.element(page.getByText('有1个文件上次未上传成功')).toBeVisible()
  // Takes the file out by choice. From then on nothing is unsent, so the next way back leaves no
  // notice and no file.
  await userEvent.click(page.getByLabelText('不再上传'))
  await userEvent.click(page.getByLabelText('返回').last())
  await expect.element(page.getByText('图片列表')).not.toBeInTheDocument()
  showPage(start)
  await expect.element(field('图片列表')).toBeVisible()
  await expect.element(page.getByRole('status')).not.toBeInTheDocument()
})

test('a number is kept as well while its field still has the focus', async () => {
  showPage('/pages/car/index')
  // Nothing takes the focus from the field before the sign-in ends. The number has to be kept from
  // what stands in the field, without waiting for it to be left.
  await userEvent.fill(field('乘车人数'), '3')
  endSignIn()
  await signIn('manager')
  showPage('/pages/car/index')
  await expect.element(field('乘车人数')).toHaveValue('3')
})

test('a number that was typed after a save is there again after a look at the list', async () => {
  showPage('/pages/car/index')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await userEvent.fill(field('乘车人数'), '3')
  // On an iPhone a tap on a button leaves the field focused.
  for (const name of ['列表', '发起']) (page.getByRole('tab', { name }).element() as HTMLElement).click()
  await expect.element(field('乘车人数')).toHaveValue('3')
})

test('what was typed into a new draft after it was saved goes on with that draft, until somebody stores it', async () => {
  const saved = async (times: number) => {
    // The number is that of all saves so far, so waiting for it also tells this save from the one
    // before.
    await userEvent.click(button('保存'))
    await expect.poll(() => requestsOf(addVoraTaskArrangement)).toHaveLength(times)
    await expect.element(page.getByText('保存成功')).toBeVisible()
  }
  const interrupt = async (text: string) => {
    await userEvent.fill(description(), text)
    endSignIn()
    await signIn('manager')
  }
  showPage(start)
  await userEvent.fill(description(), '先存着')
  await saved(1)
  await interrupt('再写一点')
  showPage(start)
  await expect.element(description()).toHaveValue('再写一点')
  await saved(2)
  const { data } = await post<Task[]>(listVoraTaskArrangement, { noPage: true })
  // Looks for both texts. Had the second save made a record of its own, the one with 先存着 would be
  // left in `others`.
  const [task, ...others] = data.filter(({ description }) => /先存着|再写一点/.test(description))
  expect([task!.description, others]).toEqual(['再写一点', []])
})

test('what is typed while a save is on its way is not stored with it', async () => {
  const { taskArrangementId } = await openTask('start')
  await userEvent.fill(description(), '先存着')
  // The save has 先存着 in it and stays open, while the field goes on to 还没存.
  await answerWith(addVoraTaskArrangement, { held: true })
  await userEvent.click(button('保存'))
  await userEvent.fill(description(), '还没存')
  await release()
  await expect.element(page.getByText('保存成功')).toBeVisible()
  endSignIn()
  await signIn('manager')
  showPage('/pages/taskArrange/add', { id: taskArrangementId, handleType: '待处理' })
  // The server stored the earlier text, so this one can come only from what was kept. It would be
  // missing if the success of the save had counted for everything on the screen.
  await expect.element(description()).toHaveValue('还没存')
})

/** The manager has a task for himself go on at his PC, up to his own approval. */
async function submitElsewhere(taskArrangementId: string, description: string) {
  const { userId, nickName } = store.user
  // He is named for both roles, so that the submitted task comes back to the same user, now as its
  // approver.
  const people = { responsibilityId: userId, responsibilityName: nickName, confirmId: userId, confirmName: nickName }
  const processParam = { processStartParams: { processUsers: [] } }
  await post(addVoraTaskArrangement, { taskArrangementId, description, deadlineDate: '2030-01-01', ...people, status: 1, processParam })
}

test.each(['发起', '列表'])('what was typed into a draft under “%s” is nothing for its approver, who is the same', async (from) => {
  showPage(start)
  await userEvent.fill(description(), '先存着')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  const { data } = await post<Task[]>(listVoraTaskArrangement, { noPage: true })
  const { taskArrangementId } = data.find(({ description }) => description === '先存着')!
  // The draft is reached in two ways: by the start page, which finds it among the kept forms, or
  // by its id as from the list.
  const openAgain = () => (from === '发起' ? showPage(start) : showPage('/pages/taskArrange/add', { id: taskArrangementId, handleType: '待处理' }))
  if (from === '列表') openAgain()
  await expect.element(description()).toHaveValue('先存着')
  await userEvent.fill(description(), '再写一点')
  endSignIn()
  await signIn('manager')
  // The draft is submitted between the interruption and the return. 再写一点 was meant for a draft and
  // has no place in a record that waits for approval.
  await submitElsewhere(taskArrangementId, '先存着')
  openAgain()
  await expect.element(page.getByText('上次未保存的内容没有恢复', { exact: false })).toBeVisible()
  expect(page.getByText('再写一点').elements()).toHaveLength(0)
  // The start page has nothing to go on with any more and begins a new record, whereas the other
  // way shows the submitted one.
  if (from === '发起') await expect.element(description()).toHaveValue('')
})

test('a new record whose save got no answer comes back with a word of that, until the user gives it up', async () => {
  showPage(start)
  await userEvent.fill(description(), '写到一半')
  await answerWith(addVoraTaskArrangement, { answer: 'unheard' })
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('可能已保存，请先到列表查看')).toBeVisible()
  pressBack()
  showPage(start)
  // The form does not simply go on: the server may have the record already, and sending it again
  // would make a second one. So the user is asked, and choosing to go on brings the warning along.
  await userEvent.click(button('恢复'))
  await expect.element(page.getByText('可能已保存或提交，请先到列表查看', { exact: false })).toBeVisible()
  await expect.element(description()).toHaveValue('写到一半')
  pressBack()
  showPage(start)
  // Giving up is what finally removes the kept text; leaving with back, as above, does not.
  await userEvent.click(button('放弃'))
  await expect.element(description()).toHaveValue('')
})

// An unreadable answer may be a matter of the moment: another try brings the draft with 再写一点. A
// refusal leaves only the choice to give up, and the form begins empty. In neither case is the
// text dropped unasked.
test.each([
  { what: 'could not be read just now', answer: 'text', goesOn: '点按重试', text: '再写一点' },
  { what: 'the server refuses', answer: 500, goesOn: '放弃', text: '' },
])('what was typed into a saved draft that $what is given up by its user alone', async ({ answer, goesOn, text }) => {
  showPage(start)
  await userEvent.fill(description(), '先存着')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await userEvent.fill(description(), '再写一点')
  await interruptWith('/pages/index/index')
  await answerWith(getVoraTaskArrangement, { answer })
  showPage(start)
  await userEvent.click(button(goesOn))
  await expect.element(description()).toHaveValue(text)
})

test('what was begun for a site waits there while its user writes for the next one', async () => {
  await signIn('engineer')
  await chooseProject('滨江')
  showPage('/pages/purchase/materialUseApply/index')
  const remark = field('备注')
  const waits = (name: string) => expect.element(page.getByText(`${name}有未提交的内容，切换到该工程后可继续`)).toBeVisible()
  await userEvent.fill(remark, '滨江的')
  await chooseProject('云湖花园')
  // Declining the move puts the work for 滨江 aside under its own key and opens a fresh form for
  // 云湖花园.
  await userEvent.click(button('新建一份'))
  await waits('滨江大道改造')
  await expect.element(remark).toHaveValue('')
  await userEvent.fill(remark, '云湖的')
  // Both have something: nothing is left to ask.
  await chooseProject('滨江')
  await waits('云湖花园一期')
  await expect.element(remark).toHaveValue('滨江的')
  await chooseProject('云湖花园')
  await expect.element(remark).toHaveValue('云湖的')
  // He goes on before the answer to a save is in. What it has stored doesn't wait any more.
  await answerWith(materialUse_add, { held: true })
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(materialUse_add)).toMatchObject([{ remark: '云湖的', engineeringName: '云湖花园一期' }])
  await chooseProject('滨江')
  await release()
  await expect.element(remark).toHaveValue('滨江的')
  await expect.element(page.getByText('有未提交的内容', { exact: false })).not.toBeInTheDocument()
})

test('who reads that the sign-in has ended and goes back finds his work again', async () => {
  showPage(start)
  await userEvent.click(description())
  await userEvent.fill(description(), '写到一半')
  // The save fails because the sign-in is over. Back at that point is no wish to discard, unlike
  // an ordinary way back.
  await answerWith(addVoraTaskArrangement, { answer: 401 })
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('请重新登录', { exact: false })).toBeVisible()
  pressBack()
  await signIn('manager')
  showPage(start)
  await expect.element(description()).toHaveValue('写到一半')
})

test('who signs out by choice leaves nothing, whatever is open', async () => {
  showPage(start)
  await userEvent.fill(description(), '写到一半')
  await loginOut()
  // The whole entry is gone, not just this form's part. `loginOut()` without an argument stands
  // for the user's own choice here.
  expect(readStorage('keptForms')).toBeUndefined()
})

test('nothing is typed into a record on its way, nor kept of it, where the page leaves after the save', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  // The office assigns it once its people have chosen the new site.
  const { assignDeptId } = store.engineerInfo
  // The page is opened while the project has no department. The record has to get it later, before
  // it is sent, which the check of the request below shows.
  keep('engineerInfo', { ...store.engineerInfo, assignDeptId: undefined })
  showPage('/pages/securityMgmt/foundationTrench/index')
  await photographed(() => userEvent.click(page.getByText('添加问题').last()))
  // Without an id it would look like a new record still.
  await answerWith(saveAppFoundationInspection, { answer: { data: '操作成功' }, held: true })
  await userEvent.click(button('保存'))
  // Inside an `inert` element nothing can be focused or typed. This form leaves after its save, so
  // later input would be lost.
  await expect.poll(() => field('问题描述').element().closest('[inert]')).not.toBeNull()
  await release()
  await expect.element(page.getByText('保存成功')).toBeVisible()
  expect(await requestsOf(saveAppFoundationInspection)).toMatchObject([{ assignDeptId }])
  // Going out of sight is a moment at which forms are kept. The saved one must not be among them,
  // though without an id it looks unsaved.
  document.dispatchEvent(new Event('visibilitychange'))
  expect(Object.keys(readStorage('keptForms') ?? {}).filter((key) => key.includes('foundationTrench'))).toEqual([])
})

test.each(['a new record', 'a draft that was saved'])('a notice that restarts the app leaves what was typed into %s', async (what) => {
  showPage(start)
  // After this save the form has a stored record, and the text typed next is a change to it and no
  // longer a new record.
  if (what !== 'a new record') {
    await userEvent.click(button('保存'))
    await expect.element(page.getByText('保存成功')).toBeVisible()
  }
  await userEvent.fill(description(), '写到一半')
  await interruptWith('/pages/index/index')
  showPage(start)
  await expect.element(description()).toHaveValue('写到一半')
})

test('a stored record takes its changes back only while the server still has what they changed', async () => {
  const { taskArrangementId } = await openTask('start')
  await userEvent.fill(description(), '改过的描述')
  endSignIn()
  await signIn('manager')
  // The kept change was made to the former description. As the server now has 别人改的 there, putting
  // 改过的描述 back would silently undo somebody's work.
  await post(addVoraTaskArrangement, { taskArrangementId, description: '别人改的', status: 0 })
  showPage('/pages/taskArrange/add', { id: taskArrangementId, handleType: '待处理' })
  await expect.element(page.getByText('记录已有更新', { exact: false })).toBeVisible()
  await expect.element(description()).toHaveValue('别人改的')
})

test.each([
  ['shows nothing that was never sent', false],
  ['says nothing where only the answer was lost', true],
])('a record that can only be read by now %s', async (_, isStored) => {
  const task = await openTask('start')
  const { taskArrangementId, description: before } = task
  await userEvent.fill(description(), '改过的描述')
  endSignIn()
  await signIn('manager')
  // The record is closed in both cases. It has either the former description, so the change was
  // lost, or the changed one, so it had arrived and only its answer was missing.
  const stored = { ...task, flowStatus: 'over', description: isStored ? '改过的描述' : before }
  await answerWith(getVoraTaskArrangement, { answer: { data: stored } })
  showPage('/pages/taskArrange/add', { id: taskArrangementId, handleType: '待处理' })
  await expect.element(page.getByText(isStored ? '改过的描述' : before)).toBeVisible()
  // One notice for the change that was lost, none for the one that the server has.
  expect(page.getByText('上次未保存的内容没有恢复').elements()).toHaveLength(isStored ? 0 : 1)
})

test('a comment and the people chosen for the flow come back too', async () => {
  const { taskArrangementId, description } = await openTask('audit')
  await userEvent.click(button('同意'))
  await userEvent.fill(page.getByRole('textbox', { name: '处理意见' }), '周五前必须完成')
  endSignIn()
  await signIn('manager')
  // Who just looks it up leaves alone what he was typing into it.
  showPage('/pages/taskArrange/add', { id: taskArrangementId, type: 'detail' })
  await expect.element(page.getByText('流程信息')).toBeVisible()
  const open = () => showPage('/pages/taskArrange/add', { id: taskArrangementId, handleType: '待处理' })
  // The next time that the sign-in ends, the flow isn't there yet.
  await answerWith(flowDetail, { held: true })
  open()
  await expect.element(page.getByText('已恢复上次未保存的内容')).toBeVisible()
  endSignIn()
  await release()
  await signIn('manager')
  open()
  await userEvent.click(button('同意'))
  const comment = page.getByRole('textbox', { name: '处理意见' })
  await expect.element(comment).toHaveValue('周五前必须完成')
  // Nor does it matter whether he comes from the to-do centre or from the list.
  for (const comeBack of [() => openWaiting(description), open]) {
    endSignIn()
    await signIn('manager')
    await comeBack()
    await userEvent.click(button('同意'))
    await expect.element(comment).toHaveValue('周五前必须完成')
  }
  // It was meant for this step, and not for the next approval of the same phase.
  endSignIn()
  await signIn('manager')
  const { data } = await get<Task & FlowFields>(getVoraTaskArrangement, { id: taskArrangementId })
  // All is as before except `taskId`. The comment has to be tied to that: status and phase would
  // still match.
  await answerWith(getVoraTaskArrangement, { answer: { data: { ...data, processParam: { ...data.processParam, taskId: '9' } } } })
  open()
  await expect.element(page.getByText('上次未保存的内容没有恢复', { exact: false })).toBeVisible()
})

const holders = { answer: { data: ['甲经理', '乙经理'].map((nickName) => ({ userId: nickName, nickName })) } }
const approver = page.getByRole('button', { name: /审批/ })
/** Opens a form whose flow asks for an approver, and names one. */
async function nameApprover(open: () => Promise<unknown>) {
  // For the form, and for the sheet that offers them.
  await answerWith(orgUserList, { ...holders, times: 2 })
  // A flow with one approver who has to be picked from the people of a department.
  const chosen = { id: 'a', type: 'APPROVAL', name: '审批', props: { assignedType: 'ASSIGN_LEADER', assignedDept: [{ id: 'p' }] } }
  const process = { id: 'root', type: 'ROOT', name: '发起', children: chosen }
  await answerWith(flowDetail, { answer: { data: { formId: 'f', processDefId: 'd', process } }, times: 2 })
  await open()
  await userEvent.click(approver)
  await userEvent.click(page.getByRole('dialog').getByText('甲经理'))
  await userEvent.click(button(/^确认/))
  await expect.element(approver).toHaveTextContent('甲经理')
}

// The project changes in two ways: by the header, after which the user agrees to move the draft,
// or by a field of the record itself.
test.each([
  {
    form: 'an inspection',
    open: async () => {
      showPage('/pages/otherProject/superviseRect/index')
      await photographed(() => userEvent.click(page.getByText('添加问题').last()))
    },
    change: async () => {
      await chooseProject('锦绣')
      await userEvent.click(button('移动草稿'))
    },
  },
  {
    form: 'a plan that has its own project',
    open: () => openWaiting('人员配置策划', '周明远'),
    change: async () => {
      await userEvent.click(field('工程名称'))
      await userEvent.fill(page.getByPlaceholder('请输入所属公司、工程名称'), '锦绣')
      await userEvent.click(button('确认'))
    },
  },
])('who was named for a project in $form is not named once more for the next one, chosen while the flow loads', async ({ open, change }) => {
  await chooseProject('云湖花园')
  await nameApprover(open)
  // Holds what is asked from now on. After the save the flow loads again and asks for people the
  // third time; the change of project makes it ask a fourth time while the third is still open.
  await answerWith(orgUserList, { ...holders, times: 9, held: true })
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  const areAsked = (times: number) => expect.poll(() => requestsOf(orgUserList)).toHaveLength(times)
  await areAsked(3)
  await change()
  await areAsked(4)
  await release()
  // Both answers contain 甲经理 again. He must not be put back on the strength of that, as he was
  // chosen for the former project.
  await expect.element(approver).toHaveTextContent('请选择')
})

/** The phone is put away. Other test files keep their forms in the same browser. */
function keptTasks() {
  // Has the open forms write what they hold at once, so the keys can be read in the next line.
  document.dispatchEvent(new Event('visibilitychange'))
  return Object.keys(readStorage('keptForms') ?? {}).filter((key) => key.includes('taskArrange'))
}

test('an approval sheet in which nothing was typed leaves nothing to find again', async () => {
  const { taskArrangementId } = await openTask('audit')
  const comment = page.getByRole('textbox', { name: '处理意见' })
  await userEvent.click(button('同意'))
  // The sheet proposes 同意 itself. A proposal is no work, so nothing may be kept for it.
  await expect.element(comment).toHaveValue('同意')
  expect(keptTasks()).toEqual([])
  pressBack()
  await expect.element(comment).not.toBeInTheDocument()
  expect(keptTasks()).toEqual([])
  // Nor does a flow that comes after the first tap, with people who were named earlier.
  const { data } = await get<FlowFields>(getVoraTaskArrangement, { id: taskArrangementId })
  const { nodeId } = data.processParam!
  // Held until the user has tapped the page, so that the names arrive after his first touch. They
  // change the form at a time when changes could be taken for his own, and still nothing may be
  // kept.
  await answerWith(getAllUserTaskVariable, { answer: { data: [{ [nodeId!]: [{ id: '7', name: '甲经理', submitNodeId: nodeId }] }] }, held: true })
  await openTask('audit')
  await userEvent.click(page.getByText('任务描述'))
  await release()
  await expect.element(page.getByText('甲经理')).toBeVisible()
  expect(keptTasks()).toEqual([])
})

test('what its writer has changed at a PC stands in the draft that he left open, also where the network comes late', async () => {
  await signIn('engineer')
  await chooseProject('滨江')
  // The draft will be moved to this project at the PC, while the header stays with 云湖花园.
  const other = store.engineerInfo.engineeringId
  await chooseProject('云湖花园')
  const { engineeringId } = store.engineerInfo
  const { data } = await post<Lease[]>(listMaterialSetSporadicMachinery, { engineeringId, noPage: true })
  const { materialSetSporadicMachineryId: id } = data.find(({ flowStatus }) => flowStatus === 'start')!
  showPage('/pages/purchase/miscellaneousMachinery/add', { id, handleType: '待处理' })
  await expect.element(field('用工事由')).toBeVisible()
  const reason = field('用工事由').element() as HTMLTextAreaElement
  const changed = { materialSetSporadicMachineryId: id, engineeringId: other, reasonsEmployment: '吊装钢梁' }
  await post(saveOrUpdateMaterialSetSporadicMachinery, { ...changed, status: 0 })
  // The first reading after the return fails, so the change can appear only through a further try.
  await answerWith(getMaterialSetSporadicMachinery, { answer: 'lost' })
  comeBack()
  await expect
    .poll(() => {
      // Sent again at each turn: a single event might come before the failed reading has ended and
      // start nothing.
      dispatchEvent(new Event('online'))
      return reason.value
    })
    .toBe('吊装钢梁')
  // The form was there all the time.
  expect(field('用工事由').element()).toBe(reason)
  await userEvent.click(button('保存'))
  // The first entry is the post made above. The second is the form's own save, which must carry
  // the other project and the new reason instead of what it first loaded.
  await expect.poll(() => requestsOf(saveOrUpdateMaterialSetSporadicMachinery)).toMatchObject([{}, changed])
  // The footer is free again only when the save is through; the next reading is to begin after
  // that.
  await expect.poll(() => document.querySelector('.k-footer-busy')).toBeNull()

  // A save that waits for the next reading takes along the number that is typed meanwhile: the stored record takes its place.
  await answerWith(getMaterialSetSporadicMachinery, { held: true })
  comeBack()
  await userEvent.fill(field('用工事由'), '吊装')
  await userEvent.click(button('保存'))
  await userEvent.fill(field('机械数量（台）').first(), '35')
  await release()
  // 35 was typed after the tap on 保存, while the save still waited for the reading. The form shows
  // the stored record afterwards, so a number left out here would vanish.
  const typed = { reasonsEmployment: '吊装', purchasePlanCategoryInfoList: [{ machineryQuantity: 35 }] }
  await expect.poll(() => requestsOf(saveOrUpdateMaterialSetSporadicMachinery)).toMatchObject([{}, changed, typed])
})

test('who saves a draft before it could be read again sees first what he has written at a PC', async () => {
  const { taskArrangementId } = await openTask('start')
  await expect.element(description()).toBeVisible()
  const changed = { taskArrangementId, description: '在电脑上写完' }
  await post(addVoraTaskArrangement, { ...changed, status: 0 })
  // The form knows nothing yet of the change when 保存 is tapped; the tap has to wait for this
  // reading.
  await answerWith(getVoraTaskArrangement, { held: true })
  comeBack()
  await userEvent.click(button('保存'))
  await release()
  await expect.element(page.getByText('记录已有更新，请核对')).toBeVisible()
  await expect.element(description()).toHaveValue('在电脑上写完')
  await userEvent.click(button('保存'))
  // One entry is the test's own post, the other the second tap. So the first tap has sent nothing
  // and only shown the new text.
  await expect.poll(() => requestsOf(addVoraTaskArrangement)).toMatchObject([changed, changed])
  // Nobody has changed it since.
  await expect.poll(() => document.querySelector('.k-footer-busy')).toBeNull()
  await answerWith(getVoraTaskArrangement, { held: true })
  comeBack()
  await userEvent.click(description())
  await release()
  await userEvent.fill(description(), '第二天补充')
  await userEvent.click(button('保存'))
  // The reading found no change this time, so the text goes out at the first tap, without a
  // request to check it.
  await expect.poll(() => requestsOf(addVoraTaskArrangement)).toMatchObject([changed, changed, { description: '第二天补充' }])
})

test('who was named for a draft stays when its writer has changed it at a PC', async () => {
  let id: string
  // The id is set inside the callback, where the compiler cannot follow it; hence the `!` in the
  // next line.
  await nameApprover(async () => ({ taskArrangementId: id } = await openTask('start')))
  await post(addVoraTaskArrangement, { taskArrangementId: id!, description: '在电脑上写完', status: 0 })
  await answerWith(orgUserList, holders)
  comeBack()
  await expect.element(description()).toHaveValue('在电脑上写完')
  // Two requests came from naming him, the third from the flow that loads again. Only after that
  // does the name in the field say anything: the project is the same, so the choice stands.
  await expect.poll(() => requestsOf(orgUserList)).toHaveLength(3)
  await expect.element(approver).toHaveTextContent('甲经理')
})

test('an item that has come back to its approver overnight goes out with its present step', async () => {
  const { taskArrangementId } = await openTask('audit')
  await expect.element(button('同意')).toBeVisible()
  const { data } = await get<Task & FlowFields>(getVoraTaskArrangement, { id: taskArrangementId })
  // The same task with another step and another text; the text makes it visible when the new
  // reading has arrived.
  const present = { ...data, description: '重新整理', processParam: { ...data.processParam, taskId: '9' } }
  await answerWith(getVoraTaskArrangement, { answer: { data: present } })
  comeBack(24)
  await expect.element(page.getByText('重新整理')).toBeVisible()
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  await userEvent.click(button('确定'))
  // One request, with the step that was read last and not the one the page was opened with.
  await expect.poll(() => requestsOf(addVoraTaskArrangement)).toMatchObject([{ processParam: { taskId: '9' } }])
})

test('a photo that is taken while its record is read again finds its line', async () => {
  await openWaiting('监督（监理）整改-问题整改', '郝铁筋')
  await answerWith(supervisionRectification_getInfo, { held: true })
  comeBack(24)
  await photographed(async () => {
    await userEvent.click(field('整改照片'))
    await userEvent.click(page.getByText('拍照'))
    await expect.element(page.getByText('完成')).toBeVisible()
    // The answer arrives between the tap on the field and the end of the photo. The record and its
    // lines are then new objects, and the photo must go to the present line, not to the one that
    // was tapped.
    await release()
  })
})

test('a record that is gone says so, and back works', async () => {
  // A successful answer without a record. `take` in reading.ts turns that into 'gone' and not into
  // an error, so there is no retry, just a way back.
  await answerWith(getVoraTaskArrangement, { answer: { code: 0, data: null } })
  await openTask('start')
  await expect.element(page.getByText('记录不存在')).toBeVisible()
  await userEvent.click(button('返回'))
  await vi.waitFor(() => expect(pages).toHaveLength(1))
})

test('nothing leaves the page while its record is on the way', async () => {
  await openTask('start')
  await expect.element(button('保存')).toBeVisible()
  await answerWith(addVoraTaskArrangement, { held: true })
  await userEvent.click(button('保存'))
  await userEvent.click(button('返回'))
  // The entries are evaluated from left to right, so the pages are counted after the press.
  // Neither the button nor the press has left the form.
  expect([pressBack(), pages.length]).toEqual(['stays', 2])
  await release()
  await expect.element(page.getByText('保存成功')).toBeVisible()
  // With the answer in, the same press leaves: it was held up by the request alone.
  expect(pressBack()).toBe('left page')
})
