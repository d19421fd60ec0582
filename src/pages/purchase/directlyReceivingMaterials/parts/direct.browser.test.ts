/*
 * Drives the form for directly received materials in a browser, mostly by clicking, and compares
 * what is on the screen with what the server was sent. Materials are handed over through the
 * page's selectMaterial operation, as the library page would do it, so the library itself is never
 * opened. The tests follow the lines of a receipt through changes of material, supply method and
 * project, through repeated saves and through an interruption. Most need the fresh server and the
 * signed-in engineer that are set up before them.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import type { Material } from '@/components/MaterialLibrary/materials'
import { addPhoto } from '../../../../../tests/inspections'
import { interruptWith } from '@/common/interruptedForms'
import { post } from '@/common/request'
import { pages, pressBack, type QueryInput } from '@/platform/pages'
import { ui } from '@/platform/ui'
import { store } from '@/store'
import { answerWith, button, chooseProject, field, freshServer, requestsOf, showPage, signIn } from '../../../../../tests/screen'

// The order matters: signing in first would leave the session with a server that is then replaced.
beforeEach(async () => {
  await freshServer()
  await signIn('engineer')
})

test('material from another project is received with its source; a removed photo goes once the receipt is stored without it', async () => {
  showPage('/pages/purchase/directlyReceivingMaterials/detail', { type: 'add' })
  await expect.element(page.getByText('云湖花园一期').last()).toBeVisible()
  await userEvent.click(page.getByRole('radio', { name: '调拨' }))
  for (const line of [1, 2]) {
    await userEvent.click(page.getByText('添加收料信息'))
    await expect.element(page.getByText(`工料机信息${line}`)).toBeVisible()
  }
  // The library hands them over for the first line, which they take the place of.
  const { data } = await post<Material[]>(api.right_library_page, { page: 1, limit: 2, vagueSearch: '热轧' })
  // Index "0" names the line that asked. It gives way to the two materials, so 2 lines become 2 -
  // 1 + 2 = 3, and the new ones stand at the end.
  pages.at(-1)!.operations.selectMaterial!({ list: data, params: { index: '0' } })
  await expect.element(page.getByText('工料机信息3')).toBeVisible()

  // The first card is the line's own material in another store.
  await userEvent.click(field('调出场所').last())
  // The cards are sorted by a distance of 2 for another material plus 1 for the receipt's own
  // project. The same material elsewhere scores 0 and comes first, before 1 for the own store.
  await userEvent.click(page.getByRole('dialog').getByRole('checkbox').first())
  await userEvent.click(button('确认'))
  await expect.element(field('调出场所').last()).toHaveTextContent('锦绣新城')

  await addPhoto('过磅单')
  await userEvent.click(page.getByLabelText('删除照片1'))
  // Removing only marks the photo, which can still be brought back. The file must stay on the
  // server until a receipt without it is stored.
  expect(await requestsOf(api.deleteByIds)).toEqual([])
  await userEvent.click(button('保存'))
  await expect.poll(() => ui.toast?.text).toBe('保存成功')
  await expect.poll(() => requestsOf<{ fileIds: string[] }>(api.deleteByIds)).toHaveLength(1)
  // Now it can't come back any more.
  await expect.element(page.getByText('撤销删除')).not.toBeInTheDocument()

  // A second save of the same form must update the stored receipt, so it has to carry the id that
  // the first one could not know.
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(api.materialReceive_directlyMaterialReceive)).toHaveLength(2)
  const [first, second] = await requestsOf<{ materialReceiveId?: string; materialRvIntoStorageList: object[] }>(api.materialReceive_directlyMaterialReceive)
  expect([first!.materialReceiveId, Boolean(second!.materialReceiveId)]).toEqual([undefined, true])
  expect(first).toMatchObject({
    // One line that has to be weighed is enough.
    isWeigh: '1',
    materialRvIntoStorageList: [
      {},
      { name: data[0]!.name, isDisabled: true },
      { projectDeptMaterialsEquipmentLibraryId: data[1]!.materialsEquipmentLibraryId },
    ],
  })
})

test('lines go with their supply method and come back with it, and are given up for no other project', async () => {
  showPage('/pages/purchase/directlyReceivingMaterials/detail', { type: 'add' })
  await userEvent.click(page.getByText('添加收料信息'))
  await userEvent.fill(field('收料数量'), '5')
  // Changing the project while a line is filled in must not drop it. The press on back stays on
  // the page, and after 取消 the 5 is still there.
  await chooseProject('锦绣')
  expect(pressBack()).toBe('stays')
  await userEvent.click(button('取消'))
  await userEvent.click(page.getByRole('radio', { name: '采购' }))
  await expect.element(field('收料数量')).toHaveValue('5')
  // A rented line is a different one, so the quantity disappears here and has to return with 采购.
  await userEvent.click(page.getByRole('radio', { name: '租赁' }))
  await expect.element(field('收料数量')).not.toBeInTheDocument()
  await userEvent.click(page.getByRole('radio', { name: '采购' }))
  await expect.element(field('收料数量')).toHaveValue('5')
})

test('what was entered in a line is there with its material, but no quantity in another unit', async () => {
  showPage('/pages/purchase/directlyReceivingMaterials/detail', { type: 'add' })
  await userEvent.click(page.getByText('添加收料信息'))
  await userEvent.fill(field('收料数量'), '5')
  await userEvent.fill(field('详细部位'), '三层')
  await addPhoto('卸货照片')
  await expect.element(page.getByLabelText('查看照片1')).toBeVisible()
  // Plays the part of the library: searches for the names at the same time and hands over the
  // first hit of each. Promise.all keeps the order of the names, on which the expected order of
  // the lines rests.
  const pickFor = async (index: number, ...materials: string[]) => {
    const found = await Promise.all(materials.map((vagueSearch) => post<Material[]>(api.right_library_page, { page: 1, limit: 1, vagueSearch })))
    pages.at(-1)!.operations.selectMaterial!({ list: found.map(({ data }) => data[0]!), params: { index: String(index) } })
    await expect.element(page.getByText(materials[0]!).last()).toBeVisible()
  }
  // Gives one array for each label, with the values in the order of the lines: ['5', ''] means
  // that the first line has 5 and the second nothing.
  const entered = () =>
    ['收料数量', '详细部位'].map((label) =>
      field(label)
        .elements()
        .map((input) => (input as HTMLInputElement).value),
    )
  // The line had no material yet, so the first one chosen takes over the entries and the second
  // starts empty.
  await pickFor(0, '热轧光圆钢筋', '热轧带肋钢筋')
  expect(entered()).toEqual([
    ['5', ''],
    ['三层', ''],
  ])
  // Chosen once more, the material keeps what is its own.
  await pickFor(0, '页岩多孔砖', '热轧光圆钢筋')
  expect(entered()).toEqual([
    ['', '', '5'],
    ['', '', '三层'],
  ])
  // The third line changes from steel to brick. The 5 was counted in the old unit and goes, while
  // the position 三层 is true of any material and stays.
  await pickFor(2, '页岩多孔砖')
  await expect.poll(entered).toEqual([
    ['', '', ''],
    ['', '', '三层'],
  ])
  // The photo belongs to the line like its position and has outlived the three choices, without
  // being copied to another line.
  expect(page.getByLabelText(/^查看照片/).elements()).toHaveLength(1)
})

test('a line is stored once, and whether it goes into the store can be corrected after a save', async () => {
  showPage('/pages/purchase/directlyReceivingMaterials/detail', { type: 'add' })
  await userEvent.click(page.getByText('添加收料信息'))
  const sent = () => requestsOf(api.materialReceive_directlyMaterialReceive)
  // A turn ends only when its request has arrived, so that the second answer can't slip into the
  // first save: index 0 waits for 1 request, index 1 for 2.
  for (const [index, answer] of ['是', '否'].entries()) {
    await userEvent.click(page.getByRole('radiogroup', { name: '是否入库' }).getByText(answer))
    await expect.element(button('保存')).toBeEnabled()
    await userEvent.click(button('保存'))
    await expect.poll(sent).toHaveLength(index + 1)
  }
  const [first, second] = await sent()
  expect(first).toMatchObject({ materialRvIntoStorageList: [{ isIntoStorage: '1' }] })
  // The id shows that the second save changes the stored line instead of adding another.
  expect(second).toMatchObject({ materialRvIntoStorageList: [{ isIntoStorage: '0', materialRvIntoStorageId: expect.any(String) }] })
})

test('a photo of a new line never gets into the one that somebody else has put in its place', async () => {
  const open = (query: QueryInput) => showPage('/pages/purchase/directlyReceivingMaterials/detail', query)
  open({ type: 'add' })
  const addLine = async (line: number) => {
    await userEvent.click(page.getByText('添加收料信息'))
    await userEvent.fill(field('详细部位').nth(line), `第${line}处`)
  }
  // The first line is saved, so the server has a receipt to which someone else can add. The second
  // line exists only in the form.
  await addLine(0)
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await addLine(1)
  // With the upload failing, the photo is left waiting for a retry at the second line when the
  // form is interrupted.
  await answerWith(api.uploadUrl, { answer: 500 })
  await addPhoto('卸货照片', 1)
  await expect.element(page.getByText('点按重试')).toBeVisible()
  await interruptWith('/pages/index/index')

  const project = { endStatus: 0, engineeringId: store.engineerInfo.engineeringId }
  const { data } = await post<{ materialReceiveId: string; materialRvIntoStorageList: object[] }[]>(api.materialReceive_getList, {
    ...project,
    isDirectlyReceive: '1',
  })
  const { materialRvIntoStorageList: lines, ...draft } = data[0]!
  // Someone else's line now takes the second place, the very position that the unsaved line with
  // the photo had.
  await post(api.materialReceive_directlyMaterialReceive, { ...draft, materialRvIntoStorageList: [...lines, { detailedPosition: '别处' }] })
  open({ type: 'add' })
  // The interrupted entries are given up rather than merged: by position alone the photo would
  // land at 别处. The user is told where it went.
  await expect.element(page.getByText('上次未保存的内容没有恢复，有1张照片已存入手机相册')).toBeVisible()
  await expect.element(field('详细部位').nth(1)).toHaveValue('别处')
  await expect.element(page.getByText('点按重试')).not.toBeInTheDocument()
})
