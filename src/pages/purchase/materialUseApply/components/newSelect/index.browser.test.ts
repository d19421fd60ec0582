/*
 * Exercises the page for choosing materials in a browser, from its tabs and categories to the list
 * handed back. The page beneath the picker offers a mocked selectMaterial, through which a
 * successful submit returns the choice together with the index of the asking line. Small helpers
 * open categories, tick rows and answer modals, and requestsOf shows what reached the server.
 * Several tests replace one of the server's answers to see how the picker behaves when replies are
 * late, refused or held back.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import * as api from '@/api'
import type { Material } from '@/components/MaterialLibrary/materials'
import { currentPage, offerOperations, openPage, pages, pressBack } from '@/platform/pages'
import { loadings } from '@/platform/ui'
import { confirmModal, modalStore } from '@/store/modal'
import { answerWith, button, buttons, freshServer, release, requestsOf, showPage, signIn } from '../../../../../../tests/screen'

const route = '/pages/purchase/materialUseApply/components/newSelect/index'
const take = vi.fn<(picked: { list: Material[]; params: { index: string } }) => void>()

// The mock is shared by the tests, so calls from an earlier one would satisfy the wait for the
// next submit.
beforeEach(async () => {
  take.mockClear()
  await freshServer()
  await signIn('manager')
})

/**
 * pages[0] is the page under the picker. It must offer the operation before a submit, since the
 * choice is handed to it.
 */
function open(query = {}) {
  showPage(route, { index: 2, engineeringId: 'p1', ...query })
  offerOperations(pages[0]!, { selectMaterial: take })
}

const tab = (name: string) => userEvent.click(page.getByRole('tab', { name, exact: true }))
const tap = (name: string | RegExp) => userEvent.click(button(name))
/** Opens categories; their codes stand before the names. */
async function walk(...names: string[]) {
  // The digit and space before the name keep 钢筋 from also matching 热轧带肋钢筋, which ends in the same
  // characters.
  for (const name of names) await tap(new RegExp(`\\d ${name}$`))
}
const row = (text: string) => page.getByRole('checkbox', { name: text })
const rows = () =>
  page
    .getByRole('checkbox')
    .elements()
    .map((each) => each.textContent)
/**
 * The modal may open a moment after the tap, so its state is awaited before it is answered.
 */
const confirm = async () => {
  await vi.waitFor(() => expect(modalStore.show).toBe(true))
  confirmModal(false)
}
const last = async (path: string) => (await requestsOf(path)).at(-1)

test('what is ticked in several places comes back in that order, to the line that asked', async () => {
  open()
  await walk('钢材', '钢筋', '热轧带肋钢筋')
  // On the second page.
  await userEvent.click(row('Φ20，HRB500E'))
  // Ticked after Φ20 although it stands on an earlier page, so the order of ticking and that of
  // the list can be told apart.
  await userEvent.click(row('Φ8，HRB400E'))
  await tab('立项大清单')
  await walk('钢材', '钢筋', '热轧带肋钢筋')
  // The same material, ticked in the standard library.
  await expect.element(row('Φ8，HRB400E')).toBeChecked()
  // Goes back up the path to the parent category, from where the sibling can be opened.
  await tap('钢筋')
  await walk('热轧光圆钢筋')
  await userEvent.click(row('Φ6，HPB300'))

  await tap(/已选材料\(3\)/)
  // Both ribbed bars have the same label. The first is Φ20, the one ticked first, which leaves Φ8
  // and Φ6 for the submit.
  await userEvent.click(page.getByLabelText('移除热轧带肋钢筋').first())
  await userEvent.click(button('提交'))
  await vi.waitFor(() => expect(take).toHaveBeenCalled())
  const [{ list, params }] = take.mock.lastCall!
  // The index was opened as the number 2 and comes back as text, as page parameters do.
  expect(params).toEqual({ index: '2' })
  expect(list.map(({ materialSpecification }) => materialSpecification)).toEqual(['Φ8', 'Φ6'])
  expect(currentPage()).toBe(pages[0])
  expect(await last(api.materialEquipment_save_batch)).toEqual({
    type: '0',
    materialsEquipmentLibraryIds: list.map((each) => each.materialsEquipmentLibraryId),
  })
})

// A setting of "0" takes away 标准库, and selectMaterialApproval "1" removes 立项大清单 as well, which
// leaves 自定义类 in front. A failed read hides nothing.
test.each([
  ['tells to hide it', { data: { exSettingsButton: '0' } }, {}, '立项大清单'],
  ['tells to hide it, and the form the next one', { data: { exSettingsButton: '0' } }, { selectMaterialApproval: '1' }, '自定义类'],
  ['cannot be read', 500, {}, '标准库'],
])('the page starts without the standard library when the setting %s', async (_, answer, query, first) => {
  await answerWith(api.sysExSettings_getSysExSettingsByCode, { answer })
  open(query)
  await expect.element(page.getByRole('tab').first()).toHaveTextContent(first)
  await expect.element(page.getByRole('tab', { name: first }).first()).toHaveAttribute('aria-selected', 'true')
  // Seeing a first category proves that the starting tab has also loaded its content, not just
  // been marked as selected.
  await expect.element(page.getByRole('button', { name: /^[AR]01 / })).toBeVisible()
})

test('categories that come late do not push out those of the source that is open now', async () => {
  await answerWith(api.materialType_list_dataTree, { delay: 600 })
  open()
  await tab('常用')
  const hint = page.getByText('提交过的工料机会出现在这里')
  await expect.element(hint).toBeVisible()
  // Waits 800 ms, longer than the 600 ms of the delayed answer, so that the late categories have
  // arrived before the hint is looked for again.
  await new Promise((resolve) => setTimeout(resolve, 800))
  await expect.element(hint).toBeVisible()
})

const leaf = { materialTypeId: '12', parentTypeId: '1', typeCode: 'A0109', name: '钢板', libraryCode: 'A', childrenType: [] }
test.each([
  ['that is the only one opens at once', [leaf], false],
  ['among others is chosen with a tap', [leaf, { ...leaf, materialTypeId: '13', name: '钢管' }], true],
])('a found category %s, also one of the second level', async (_, childrenType, asks) => {
  open()
  // The page's own first request must be over, or it would use up the answer that is prepared for
  // the search.
  await expect.element(button(/钢材$/)).toBeVisible()
  const top = { ...leaf, materialTypeId: '1', parentTypeId: '0', typeCode: 'A01', name: '钢材', childrenType }
  await answerWith(api.materialType_list_dataTree, { answer: { data: [{ libraryCode: 'A', materialTypeList: [top] }] } })
  await userEvent.fill(page.getByPlaceholder('如“钢筋”'), ' 钢 ')
  await userEvent.keyboard('{Enter}')
  // With two hits the user has to choose. With one, a tap here would look for a result that has
  // already been opened.
  if (asks) await tap('A0109钢板')
  const steps = () => [...document.querySelectorAll('.material-picker-path button')].map((step) => step.textContent?.trim())
  // The found category follows its library directly in the path, without the parent 钢材 between
  // them.
  await expect.poll(steps).toEqual(['土建材料', 'A0109钢板'])
  // The spaces typed around the word are not sent.
  expect(await last(api.materialType_list_dataTree)).toMatchObject({ vagueSearch: '钢' })
  await expect.poll(() => last(api.right_library_page)).toMatchObject({ materialTypeId: '12', libraryCode: 'A', engineeringId: 'p1', page: 1 })
})

test('a selection outlives a failed submit, and is not given up by a slip of the thumb', async () => {
  open()
  await tap('提交')
  await expect.element(page.getByText('请选择工料机')).toBeVisible()
  await walk('混凝土及水泥', '水泥')
  await userEvent.click(row('42.5'))
  await answerWith(api.materialEquipment_save_batch, { answer: 500 })
  await tap('提交')
  await expect.element(page.getByText('系统繁忙')).toBeVisible()
  // The first press leads back to the categories, the second one would leave.
  expect([pressBack(), pressBack()]).toEqual(['stays', 'stays'])
  // The second press has only asked whether to leave. Continuing keeps the ticked material for the
  // submits that follow.
  await tap('继续选择')
  // A notice is followed while the choice is sent.
  await answerWith(api.materialEquipment_save_batch, { held: true })
  await tap('提交')
  // Another page now lies over the picker while its request is still held.
  openPage('/pages/index/components/QrCodeView')
  await release()
  // The released submit has to be finished first; otherwise the check that nothing was handed over
  // would pass too early.
  await expect.poll(() => loadings).toEqual([])
  pressBack()
  // An answer that arrives while another page is open must not close anything or fill the line.
  // The user submits again from the picker.
  expect(take).not.toHaveBeenCalled()
  await tap('提交')
  await vi.waitFor(() => expect(take).toHaveBeenCalled())
})

test('a star is sent, and stays as it was when that fails', async () => {
  open()
  await walk('混凝土及水泥', '水泥')
  const star = page.getByLabelText('收藏普通硅酸盐水泥').first()
  await answerWith(api.materialEquipment_collect, { answer: { code: 500, msg: '收藏已满' } })
  await userEvent.click(star)
  await expect.element(page.getByText('收藏已满')).toBeVisible()
  await expect.element(star).toHaveAttribute('aria-pressed', 'false')
  // The refusal applied to one request only, so the same tap now gets through.
  await userEvent.click(star)
  await expect.element(star).toHaveAttribute('aria-pressed', 'true')
  // One category with one favourite: nothing is left to choose on the way there.
  await tab('收藏夹')
  await expect.poll(rows).toHaveLength(1)
})

test('users keep their own library: materials', async () => {
  open()
  await tab('自定义类')
  await walk('自采材料', '零星材料', '劳保用品')
  await userEvent.click(row('安全帽'))
  await userEvent.click(row('反光背心'))

  // The edited material is one of the two ticked ones. Its new name has to show up in the row
  // without the tick being lost.
  await userEvent.click(buttons(/修改$/).first())
  const name = page.getByLabelText('工料机名称')
  await expect.element(name).toHaveValue('劳保用品')
  await userEvent.fill(name, '安全防护用品')
  await tap('确认')
  await confirm()
  await expect.element(row('安全防护用品')).toBeChecked()
  await userEvent.click(button(/删除$/))
  await confirm()
  await expect.poll(rows).toHaveLength(1)
  // A deleted material also leaves the selection, so 2 chosen become 1; otherwise something that
  // no longer exists would be submitted.
  await expect.element(button(/已选材料\(1\)/)).toBeVisible()

  await tap('新增工料机')
  await userEvent.fill(name, '手套')
  await tap('确认')
  await expect.element(page.getByText('请至少填写“规格”或“型号”其中一个').last()).toBeVisible()
  await userEvent.fill(page.getByLabelText('型号'), '加厚')
  await userEvent.click(page.getByLabelText('单位'))
  await tap('个')
  await tap('确认')
  await confirm()
  // The slash stands for the specification, which was left empty; the model alone is enough to be
  // accepted.
  await expect.element(row('手套')).toHaveTextContent('/，加厚，个')
  const { materialTypeId, materialTypeIds, ...sent } = (await last(api.right_library_save))!
  // The ids depend on the server's data, so only their pattern is checked: 0 for the library, two
  // ancestors, then the category itself. This matches the four names in materialTypeNames.
  expect(String(materialTypeIds)).toMatch(new RegExp(`^0,\\d+,\\d+,${materialTypeId}$`))
  const library = { libraryCode: 'R', libraryName: '自定义类' }
  expect(sent).toEqual({
    materialTypeName: '劳保用品',
    materialTypeNames: '自定义类/自采材料/零星材料/劳保用品',
    status: '1',
    ...library,
    materialEquipmentLibraryInfoList: [{ name: '手套', materialModel: '加厚', materialUnit: '个', materialUnitCode: '06', ...library }],
  })
})

test('users keep their own library: categories', async () => {
  open()
  await tab('自定义类')
  await walk('自采材料', '零星材料')
  await tap('新增类别')
  // The category that is open is suggested as the parent.
  await expect.element(page.getByLabelText('类别父节点')).toHaveTextContent('零星材料')
  await userEvent.fill(page.getByLabelText('类别名称'), '五金')
  // A reply that can't be understood leaves open whether the category was stored, so the user is
  // told to look at the list before trying again.
  await answerWith(api.materialType_saveOrUpdateTypeData, { answer: 'text' })
  await tap('确认')
  await confirm()
  await expect.element(page.getByText('可能已提交，请先到列表查看')).toBeVisible()
  // Counted before going back, because leaving the form must cause exactly one more request: the
  // category may have been stored after all.
  const { length } = await requestsOf(api.materialType_list_dataTree)
  pressBack()
  await expect.poll(() => requestsOf(api.materialType_list_dataTree)).toHaveLength(length + 1)

  await tap('新增类别')
  await userEvent.fill(page.getByLabelText('类别名称'), '五金')
  await tap('确认')
  await confirm()
  // What was open stays open.
  await tap('删除五金')
  await confirm()
  await expect.element(button('删除五金')).not.toBeInTheDocument()
  // 劳保用品 is a child of 零星材料, so seeing it shows that adding and deleting have not thrown the user
  // back to the top.
  await expect.element(buttons(/劳保用品$/).first()).toBeVisible()

  await tap('新增类别')
  await userEvent.click(page.getByLabelText('类别父节点'))
  // Choosing the library itself makes a category of the first level, which is sent with "0" as its
  // parent.
  await tap('选择自定义类')
  await tap('确定')
  await userEvent.fill(page.getByLabelText('类别名称'), '周转工具')
  await tap('确认')
  await confirm()
  await tap(/周转工具$/)
  expect(await last(api.materialType_saveOrUpdateTypeData)).toEqual({
    parentTypeId: '0',
    parentTypeName: '自定义类',
    name: '周转工具',
    status: '1',
    libraryBelongCode: '0',
    libraryCode: 'R',
    libraryName: '自定义类',
  })
})
