/*
 * Drives whole pages against the test server, to show what becomes of a record when a save, a
 * submit or an upload is interrupted. `answerWith` sets how the next request fares: "unheard" is
 * stored but its answer never arrives, "lost" never reaches the server, and `held` keeps it open
 * until `release`. The tests then compare what the user reads with the requests that were counted.
 * Those counts run from the start of a test, as `beforeEach` begins with a fresh server.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import {
  addVoraTaskArrangement,
  followRec_add,
  listVoraTaskArrangement,
  manageMgt_list,
  materialReceive_directlyMaterialReceive as save,
  supervisionRectification_saveOrUpdateData as saveOrder,
  uploadUrl,
} from '@/api'
import { post } from '@/common/request'
import { openPage, pressBack } from '@/platform/pages'
import { addPhoto, photographed } from '../../tests/inspections'
import {
  agree,
  answerWith,
  attach,
  button,
  chooseProject,
  field,
  freshServer,
  pick,
  release,
  removeCard,
  requestsOf,
  showPage,
  signIn,
  submit,
} from '../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('engineer')
  await chooseProject('云湖花园')
})

const told = (text: string) => expect.element(page.getByText(text)).toBeVisible()

const openReceipt = () => showPage('/pages/purchase/directlyReceivingMaterials/detail', { type: 'add' })
/**
 * The card is appended, so the count of fields before the tap is the index of the new one.
 */
async function addLine(place: string) {
  const before = field('详细部位').elements().length
  await userEvent.click(page.getByText('添加收料信息'))
  await userEvent.fill(field('详细部位').nth(before), place)
}
/**
 * `times` is the total of saves in the test so far, not how many this tap adds.
 */
async function saveAs(times: number) {
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(save)).toHaveLength(times)
}
/** The lines as they were sent: whether each was known to the server. */
const sentLines = async () => {
  const sent = await requestsOf<{ materialRvIntoStorageList: { detailedPosition: string; materialRvIntoStorageId?: string }[] }>(save)
  // Looks at the latest save only. A line with an id is updated by the server, one without is
  // stored as new.
  return sent.at(-1)!.materialRvIntoStorageList.map((line) => `${line.detailedPosition} ${line.materialRvIntoStorageId ? 'known' : 'new'}`)
}

test('a line whose save got no answer is not stored twice: the next tap shows what has become of it', async () => {
  openReceipt()
  await addLine('一层')
  await saveAs(1)
  await told('保存成功')
  await addLine('二层')
  // The user looks at another app.
  document.dispatchEvent(new Event('visibilitychange'))
  await answerWith(save, { answer: 'unheard' })
  await saveAs(2)
  await told('可能已保存，请先到列表查看')
  // This tap sends nothing: the form looks at the server first, finds the second line there and
  // shows it with its id. So the count below is still 2, and only the next tap makes it 3.
  await userEvent.click(button('保存'))
  await told('记录已有更新，请核对')
  // Nothing was left out.
  await expect.element(page.getByRole('status')).not.toBeInTheDocument()
  expect(await requestsOf(save)).toHaveLength(2)
  await saveAs(3)
  expect(await sentLines()).toEqual(['一层 known', '二层 known'])
})

test('a new record whose save got no answer is not made twice without a question', async () => {
  openReceipt()
  await addLine('一层')
  await answerWith(save, { answer: 'unheard' })
  await saveAs(1)
  await told('可能已保存，请先到列表查看')
  // Without an id the form can't look the record up, so it asks. Declining leaves the count at 1,
  // agreeing makes it 2.
  for (const [answer, times] of [
    ['取消', 1],
    ['确定', 2],
  ] as const) {
    await userEvent.click(button('保存'))
    await told('确认保存吗？')
    await userEvent.click(button(answer))
    await expect.poll(() => requestsOf(save)).toHaveLength(times)
  }
})

test('the first line of a saved draft is not stored twice where its save got no answer and the form was left', async () => {
  const orders = () => requestsOf<{ contentList: { contentId?: string }[] }>(saveOrder)
  const open = () => showPage('/pages/otherProject/superviseRect/index')
  open()
  await userEvent.fill(field('整改单编号'), 'JL-7')
  // Gives the record its id before the line is added. Unlike a wholly new record, it can be read
  // again after the lost answer.
  await userEvent.click(button('保存'))
  await told('保存成功')
  await photographed(() => userEvent.click(page.getByText('添加问题').last()))
  await answerWith(saveOrder, { answer: 'unheard' })
  await userEvent.click(button('保存'))
  await told('可能已保存，请先到列表查看')
  pressBack()
  // The form comes back with the work that was kept when it was left, and compares it with the
  // server without a tap.
  open()
  await told('记录已有更新，请核对')
  await userEvent.click(button('保存'))
  // Only the third save matters here: its line must carry the id that the unheard second one was
  // given.
  await expect.poll(orders).toMatchObject([{}, {}, { contentList: [{ contentId: expect.any(String) }] }])
})

test('a new line does not take the id of a removed one where the save has not arrived', async () => {
  openReceipt()
  await addLine('一层')
  await addLine('二层')
  await saveAs(1)
  await told('保存成功')
  // Takes away the first line. The server still has 一层 and 二层 while the form has 二层 and 三层, so
  // matching by position would give 三层 the id of 二层.
  await removeCard()
  await addLine('三层')
  await answerWith(save, { answer: 'lost' })
  await saveAs(2)
  await told('可能已保存，请先到列表查看')
  await saveAs(3)
  expect(await sentLines()).toEqual(['二层 known', '三层 new'])
})

test('nothing is saved over a record whose submit arrived without an answer', async () => {
  await signIn('manager')
  const { data } = await post<{ taskArrangementId: string; flowStatus: string }[]>(listVoraTaskArrangement, { noPage: true })
  showPage('/pages/taskArrange/add', { id: data.find(({ flowStatus }) => flowStatus === 'start')!.taskArrangementId, handleType: '待处理' })
  await userEvent.fill(field('任务描述'), '清理雨棚')
  await answerWith(addVoraTaskArrangement, { answer: 'unheard' })
  await userEvent.click(button('提交'))
  await agree()
  await told('可能已提交，请先到列表查看')
  await userEvent.click(button('保存'))
  await told('记录已提交，请到列表查看')
  // The save looked at the server first and found the record submitted, so the submit remains the
  // only request.
  expect(await requestsOf(addVoraTaskArrangement)).toHaveLength(1)
})

test('what a new choice leaves without a value is emptied on the server, once', async () => {
  const projects = [
    { projectId: '8', projectName: '城西学校', projectCode: 'XM-8' },
    { projectId: '9', projectName: '城东学校' },
  ]
  // Each of the two picks loads the list once.
  await answerWith(manageMgt_list, { answer: { data: projects, total: 2 }, times: 2 })
  showPage('/pages/management/followRecord/add')
  for (const name of ['城西学校', '城东学校']) {
    await pick('工程名称', name)
    await userEvent.click(button('保存'))
    await told('保存成功')
  }
  await userEvent.click(button('保存'))
  // The second project has no code, so the first one's "XM-8" has to be cleared with an empty
  // text. After that save the form knows the field as empty and leaves it out.
  await expect.poll(() => requestsOf(followRec_add)).toMatchObject([{ projectCode: 'XM-8' }, { projectName: '城东学校', projectCode: '' }, {}])
  // Somebody may have entered a code meanwhile.
  expect((await requestsOf(followRec_add)).at(-1)).not.toHaveProperty('projectCode')
})

/** Opens a task with a photo on its way, as its initiator or as the one who approves it, with a file of his own. */
async function openOnTheWay(flowStatus: 'start' | 'audit') {
  await signIn('manager')
  const { data } = await post<{ taskArrangementId: string; flowStatus: string }[]>(listVoraTaskArrangement, { noPage: true })
  showPage('/pages/taskArrange/add', { id: data.find((task) => task.flowStatus === flowStatus)!.taskArrangementId, handleType: '待处理' })
}
/**
 * Ends with the question still open; the tests answer it with `agree`.
 */
const submitWithPhoto = async () => {
  await openOnTheWay('start')
  await addPhoto('图片列表')
  await userEvent.click(button('提交'))
}
/**
 * The last tap closes the approver's own dialog; the question before the submit follows and is
 * left to the test.
 */
const agreeWithFile = async () => {
  await openOnTheWay('audit')
  await userEvent.click(button('同意'))
  await attach('意见.pdf')
  await userEvent.click(button('确定'))
}

test.each([
  ['a photo', submitWithPhoto, { imageFileInfoList: [{ fileId: expect.stringMatching(/^\d+$/) }] }],
  [
    'a file of the approver',
    agreeWithFile,
    {
      processParam: {
        processHandlerParams: {
          comment: { attachments: [{ id: expect.stringMatching(/^\d+$/) }] },
          flowFileList: [{ fileId: expect.stringMatching(/^\d+$/) }],
        },
      },
    },
  ],
])('whoever submits while %s goes up is asked at once, and the record goes by itself once that is in', async (_, submits, body) => {
  // Must come before the file is chosen, as its upload starts ahead of the submit.
  await answerWith(uploadUrl, { held: true })
  await submits()
  await agree()
  await expect.element(page.getByRole('status').filter({ hasText: '上传中...' })).toBeVisible()
  // The user has already agreed, yet the request waits for the file, whose id belongs in the body.
  expect(await requestsOf(addVoraTaskArrangement)).toEqual([])
  await release()
  await told('提交成功')
  expect(await requestsOf(addVoraTaskArrangement)).toMatchObject([body])
})

test('whoever opens a notice while his photo goes up reads that the record was not sent', async () => {
  await answerWith(uploadUrl, { held: true })
  await submitWithPhoto()
  await agree()
  await expect.element(page.getByRole('status').filter({ hasText: '上传中...' })).toBeVisible()
  // Leaving the form while it waits for the upload cancels the submit.
  openPage('/pages/index/components/QrCodeView')
  await told('文件没有传完，刚才的操作已取消')
  await release()
  pressBack()
  await submit()
  // One request after the second submit proves that the cancelled one didn't go out when its photo
  // arrived.
  expect(await requestsOf(addVoraTaskArrangement)).toHaveLength(1)
})

test.each([
  ['a photo', submitWithPhoto],
  ['a file of the approver', agreeWithFile],
])('nothing is sent where %s fails after the answer, and whoever has put the phone away reads of it later', async (_, submits) => {
  // The failure is held back too, so that it comes only after the user has agreed.
  await answerWith(uploadUrl, { answer: 500, held: true })
  await submits()
  await agree()
  // `submit` reads `document.hidden` when the error arrives. Only then does it open a dialog,
  // which stays until it is confirmed, unlike a passing message.
  const away = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  await release()
  await expect.element(page.getByRole('dialog').filter({ hasText: '提交遇到问题' })).toHaveTextContent('有文件没有上传')
  away.mockRestore()
  await userEvent.click(button('知道了'))
  expect(await requestsOf(addVoraTaskArrangement)).toEqual([])
})
