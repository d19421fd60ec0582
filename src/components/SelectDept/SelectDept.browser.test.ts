/*
 * Drives the department picker against a small server made of two variables, one for the recent
 * departments and one for the whole tree. The tests set these before or between openings, and the
 * mocked `post` reads them at each request, so a change shows in the next answer. Together they
 * cover choosing, searching, trying again and opening without a network.
 */
import { h } from 'vue'
import { page } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import * as api from '@/api'
import { post, RequestError } from '@/common/request'
import SelectDept from './SelectDept.vue'
import { button } from '../../../tests/screen'

vi.mock('@/common/request', { spy: true })

const safety = { deptId: 'd11', deptName: '安全部' }
const centre = { deptId: 'd1', deptName: '工程管理中心', childrenList: [safety, { deptId: 'd12', deptName: '技术部' }] }
const finance = { deptId: 'd2', deptName: '财务管理中心' }

/**
 * While this or `departments` is undefined, requests for it fail as they would without a network.
 */
let recent: object[] | undefined
let departments: object[] | undefined
type Picker = InstanceType<typeof SelectDept>

function draw(onSelectChange?: (departments: unknown) => void) {
  vi.mocked(post)
    .mockReset()
    .mockImplementation(async (path, body) => {
      // Saving a choice replaces the recent departments with the one whose id was sent: "d1"
      // leaves just `centre`. The next opening then shows it in the group.
      if (path === api.saveOrUpdateBusinessSundryContext)
        recent = [centre, finance, safety].filter(({ deptId }) => deptId === Reflect.get(body!, 'sundryContext'))
      // A path other than that of the department list gets the recent ones, and so does the save
      // itself.
      const data = path === api.sysDeptList ? departments : recent
      if (!data) throw new RequestError('请求失败')
      return { code: 0, data } as never
    })
  let picker!: Picker
  render(() => h(SelectDept, { onSelectChange, ref: (drawn) => void (picker = drawn as Picker) }))
  return picker
}
const rows = () =>
  page
    .getByRole('treeitem')
    .elements()
    .map((row) => row.textContent!.trim())
/**
 * The 10 belongs to the title; the 1 at the end counts the recent departments in the group.
 */
const group = '常用（自动保留10个最近选择的部门）（1）'

test('a chosen department stands among the recent ones at the next opening', async () => {
  recent = [safety]
  departments = [centre, finance]
  const chosen = vi.fn()
  const picker = draw(chosen)
  void picker._show()
  await expect.poll(rows).toEqual([group, '安全部', '工程管理中心（2）', '财务管理中心'])
  // The group is a heading in the tree, not a department, so it must not offer itself for choice.
  await expect.element(button('选择常用（自动保留10个最近选择的部门）')).not.toBeInTheDocument()
  // Two departments are tapped in turn, yet just the second is expected in the event: a later
  // choice replaces the earlier one.
  await page.getByText('财务管理中心').click()
  await button('选择工程管理中心').click()
  await button('确定').click()
  expect(chosen).toHaveBeenCalledExactlyOnceWith([{ deptId: 'd1', deptName: '工程管理中心', parents: [] }])
  expect(post).toHaveBeenCalledWith(api.saveOrUpdateBusinessSundryContext, { sundryContext: 'd1', businessCode: 'meetingPreRecord' })

  void picker._show()
  // The same department stands in the group and in the tree, each time with the count of its two
  // children.
  await expect.poll(rows).toEqual([group, '工程管理中心（2）', '工程管理中心（2）', '财务管理中心'])
  // The last choice is not carried over as a selection.
  expect(page.getByRole('treeitem', { selected: true }).elements()).toEqual([])
})

test('departments are found without the recent ones; when they are missing, it can be tried again', async () => {
  recent = undefined
  departments = undefined
  void draw()._show()
  await expect.element(button('点按重试')).toBeVisible()
  departments = [centre, finance]
  await button('点按重试').click()
  await expect.poll(rows).toEqual(['工程管理中心（2）', '财务管理中心'])
  // A hit is shown below its parent, which stays although its own name doesn't match.
  await page.getByRole('searchbox').fill('安全')
  await expect.poll(rows).toEqual(['工程管理中心（2）', '安全部'])
})

test('without a network the departments of the last opening are still there', async () => {
  recent = undefined
  departments = [centre, finance]
  const picker = draw()
  void picker._show()
  await page.getByText('财务管理中心').click()
  departments = undefined
  await button('确定').click()
  // The first request came with the opening, the second follows the choice and fails. Waiting for
  // it makes sure that the rows below come from what was kept.
  await expect.poll(() => vi.mocked(post).mock.calls.filter(([path]) => path === api.sysDeptList)).toHaveLength(2)
  void picker._show()
  await expect.poll(rows).toEqual(['工程管理中心（2）', '财务管理中心'])
})
