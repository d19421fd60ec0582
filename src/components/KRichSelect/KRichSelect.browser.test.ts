/*
 * Drives KRichSelect through its `show` method, whose promise gives the chosen rows, or undefined
 * after a back press. `open` renders the picker when there is none yet and otherwise uses it
 * again, so two openings within a test share one component and whatever state it keeps. Messages
 * to the user are read from `ui.toast`, which is emptied after each test.
 */
import { h, ref } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { pressBack } from '@/platform/pages'
import { ui } from '@/platform/ui'
import KRichSelect, { type RichSelectOptions } from './KRichSelect.vue'

interface Team {
  id: string | number
  name: string
  people?: number
  disabled?: boolean
}
/**
 * The ids 5 and '5' differ in type alone: a comparison that converts them would mark two rows
 * instead of one.
 */
const teams: Team[] = [
  { id: 5, name: '钢筋班', people: 0 },
  { id: '5', name: '木工班', people: 8 },
  { id: 'old', name: '已撤场班组', disabled: true },
]

const picker = ref<InstanceType<typeof KRichSelect>>()
function open(options: Partial<RichSelectOptions<Team>> = {}) {
  if (!picker.value) render(() => h(KRichSelect, { ref: picker }))
  const layout = { content: { list: [{ valueProp: 'name' }, { label: '人数', valueProp: 'people' }] } } as const
  return picker.value!.show<Team>({ title: '选择班组', list: teams, layout, ...options })
}
const row = (name: string) => page.getByText(name)
const marked = () => [...document.querySelectorAll('.k-rich-select-row:has([aria-checked=true]) p:first-child')].map((name) => name.textContent)
const confirm = () => userEvent.click(page.getByRole('button', { name: '确认' }))

beforeEach(() => void (document.body.style.height = '100vh'))
afterEach(() => void (ui.toast = undefined))

test('one row is chosen, by a key of the same type', async () => {
  const answer = open({ selectList: [{ id: '5' }] })
  await expect.element(row('钢筋班')).toBeVisible()
  expect(marked()).toEqual(['木工班'])
  // This team has 0 people, and the 0 is drawn as '/'.
  expect(document.querySelector('.k-card')?.textContent).toBe('钢筋班人数：/')

  await userEvent.click(row('已撤场班组'))
  expect(ui.toast?.text).toBe('该数据无法选择')
  // A tap on the row that is already chosen takes the choice back, so confirming finds nothing and
  // asks for a row.
  await userEvent.click(row('木工班'))
  await confirm()
  expect(ui.toast?.text).toBe('请选择！')
  await userEvent.click(row('木工班'))
  await userEvent.click(row('钢筋班'))
  await confirm()

  const chosen = await answer
  expect(chosen).toEqual([teams[0]])
  // The answer equals the row but is another object: setting a field of it leaves the list as it
  // was.
  expect(chosen![0]).not.toBe(teams[0])
})

test('a search keeps what was chosen before it', async () => {
  // Each reply is made of new objects, so a row that was chosen before can't be found again by
  // identity, only by its id.
  const list = vi.fn(async ({ name = '' }) => ({ data: teams.filter((team) => team.name.includes(name)).map((team) => ({ ...team })) }))
  const answer = open({ isMultiple: true, list, search: { name: '班组名称' }, selectList: [{ id: 5 }, { id: '5' }] })
  await userEvent.click(row('钢筋班'))
  // The spaces around the word are gone by the time it is sent: ' 钢筋 ' is asked for as '钢筋'.
  await userEvent.type(page.getByPlaceholder('班组名称'), ' 钢筋 {Enter}')
  await expect.element(row('木工班')).not.toBeInTheDocument()
  expect(list).toHaveBeenLastCalledWith({ name: '钢筋' })
  expect(marked()).toEqual([])
  await userEvent.click(row('钢筋班'))
  await confirm()
  // The first tap took 5 out and left '5'; the tap after the search added 5 again. So 木工班 comes
  // first, though the rows of the search don't include it.
  expect((await answer)?.map(({ name }) => name)).toEqual(['木工班', '钢筋班'])
})

test('a search before the list has come keeps what was chosen earlier', async () => {
  let come = () => {}
  const whole = new Promise<void>((resolve) => (come = resolve))
  // Only a request without a name waits for `whole`; a search is answered at once.
  const list = vi.fn(async ({ name = '' }) => (name || (await whole), { data: teams.filter((team) => team.name.includes(name)) }))
  // Just an id is handed in, yet the answer has a name. It can't come from the search for 钢筋, only
  // from a reply to the request without a name.
  const answer = open({ isMultiple: true, list, search: { name: '班组名称' }, selectList: [{ id: '5' }] })
  await userEvent.type(page.getByPlaceholder('班组名称'), '钢筋{Enter}')
  come()
  await expect.poll(() => list).toHaveBeenLastCalledWith({ name: '钢筋' })
  await userEvent.click(row('钢筋班'))
  await confirm()
  expect((await answer)?.map(({ name }) => name)).toEqual(['木工班', '钢筋班'])
})

test('a server that answers only the first rows is asked once', async () => {
  // The total of 30 promises more than the three rows that come. A picker that went by the total
  // would ask a second time.
  const list = vi.fn(async () => ({ data: teams, total: 30 }))
  void open({ list })
  await expect.element(page.getByText('没有更多了')).toBeVisible()
  expect(list).toHaveBeenCalledOnce()
})

test('rows are also found by a choice, and what was chosen by its own fields', async () => {
  const list = vi.fn(async (_: object) => ({ data: teams }))
  const kinds = [
    { label: '班组', value: '1' },
    { label: '项目人员', value: '2' },
  ]
  void open({ list, search: { userType: kinds, supplierName: '班组名称', name: '人员名称' }, selectList: [{ name: '木工班', people: 8 }] })
  // The entry has no id, so it is matched by the fields that it does have, name and people.
  await expect.poll(marked).toEqual(['木工班'])
  await userEvent.type(page.getByPlaceholder('班组名称'), '木艺')
  // A choice searches at once, without Enter, and takes along the text typed before it; the field
  // that was left alone goes as ''.
  await userEvent.click(page.getByText('项目人员'))
  expect(list).toHaveBeenLastCalledWith({ userType: '2', supplierName: '木艺', name: '' })
})

test('a back press closes the list without a choice, and the next opening starts empty', async () => {
  const answer = open({ selectList: [{ id: 5 }] })
  await expect.element(row('钢筋班')).toBeVisible()
  expect(pressBack()).toBe('stays')
  expect(await answer).toBeUndefined()

  // This request is never answered, which holds the picker in the state before its first reply.
  // The cards of the earlier opening must be gone, and so must its choice of 5, or confirming
  // would succeed.
  void open({ list: () => new Promise(() => {}) })
  await expect.element(page.getByLabelText('加载中')).toBeInTheDocument()
  expect(document.querySelectorAll('.k-card')).toHaveLength(0)
  await confirm()
  expect(ui.toast?.text).toBe('请选择！')
})
