import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { addVoraTaskArrangement, listVoraTaskArrangement, materialReceive_directlyMaterialReceive as save, waste_add_update, waste_detail } from '@/api'
import { post } from '@/common/request'
import { goBack, pages } from '@/platform/pages'
import { agree, answerWith, chooseProject, field, freshServer, requestsOf, showPage, signIn } from '../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('engineer')
  await chooseProject('云湖花园')
})

const button = (name: string) => page.getByRole('button', { name, exact: true })
const told = (text: string) => expect.element(page.getByText(text)).toBeVisible()

const openReceipt = () => showPage('/pages/purchase/directlyReceivingMaterials/detail', { type: 'add' })
async function addLine(place: string) {
  const before = field('详细部位').elements().length
  await userEvent.click(page.getByText('添加收料信息'))
  await userEvent.fill(field('详细部位').nth(before), place)
}
async function saveAs(times: number) {
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(save)).toHaveLength(times)
}
/** The lines as they were sent: whether each was known to the server. */
const sentLines = async () => {
  const sent = await requestsOf<{ materialRvIntoStorageList: { detailedPosition: string; materialRvIntoStorageId?: string }[] }>(save)
  return sent.at(-1)!.materialRvIntoStorageList.map((line) => `${line.detailedPosition} ${line.materialRvIntoStorageId ? 'known' : 'new'}`)
}

test('a line whose save got no answer is not stored twice, also when the form was left meanwhile', async () => {
  openReceipt()
  await addLine('一层')
  await saveAs(1)
  await told('保存成功')
  await addLine('二层')
  await answerWith(save, { answer: 'unheard' })
  await saveAs(2)
  await told('可能已保存，请先到列表查看')
  await saveAs(3)
  expect(await sentLines()).toEqual(['一层 known', '二层 known'])

  await told('保存成功')
  await addLine('三层')
  await answerWith(save, { answer: 'unheard' })
  await saveAs(4)
  await told('可能已保存，请先到列表查看')
  goBack()
  await vi.waitFor(() => expect(pages).toHaveLength(1))
  // As from the list, into which the user was asked to look.
  const sent = await requestsOf<{ materialReceiveId: string }>(save)
  showPage('/pages/purchase/directlyReceivingMaterials/detail', { id: sent.at(-1)!.materialReceiveId })
  await told('已恢复上次未保存的内容')
  await saveAs(5)
  expect(await sentLines()).toEqual(['一层 known', '二层 known', '三层 known'])
})

test('a new line does not take the id of a removed one where the save has not arrived', async () => {
  openReceipt()
  await addLine('一层')
  await addLine('二层')
  await saveAs(1)
  await told('保存成功')
  await userEvent.click(page.getByRole('button', { name: '删除' }).first())
  await addLine('三层')
  await answerWith(save, { answer: 'text' })
  await saveAs(2)
  await told('可能已保存，请先到列表查看')
  await saveAs(3)
  expect(await sentLines()).toEqual(['二层 known', '三层 new'])
})

test('a form that shows what was stored keeps what was typed where the server can’t tell it', async () => {
  showPage('/pages/purchase/waste/add', { type: 'add' })
  const name = field('材设名称')
  await userEvent.fill(name, '废钢筋')
  await answerWith(waste_add_update, { answer: { data: '880' } })
  await answerWith(waste_add_update, { answer: { data: {} } })
  await answerWith(waste_detail, { answer: 500, times: 2 })
  for (const text of ['废钢筋头', '废钢管']) {
    await userEvent.fill(name, text)
    await userEvent.click(button('保存'))
    await told('保存成功')
    await expect.element(page.getByText('保存成功')).not.toBeInTheDocument()
    await expect.element(name).toHaveValue(text)
  }
  expect(await requestsOf(waste_add_update)).toMatchObject([{}, { wasteId: '880' }])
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
  expect(await requestsOf(addVoraTaskArrangement)).toHaveLength(1)
})
