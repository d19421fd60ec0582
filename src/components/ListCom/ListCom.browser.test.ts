/*
 * Draws ListCom with a mocked `post` and follows what it writes into `query`. The library's items
 * become `query.list`, and the ticked ones are kept in a list whose name depends on the plan type,
 * such as `ppurchaseFivePlanList` for code_03. `draw` passes a reactive query, so a test can read
 * these lists and also change the first day under the component. A due date is the first day plus
 * the item's time limit, if it has one.
 */
import '@/styles/base.css'
import { h, reactive, ref } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import * as api from '@/api'
import { post, RequestError } from '@/common/request'
import ListCom from './ListCom.vue'
import { button, buttons } from '../../../tests/screen'
import type { PlanRecord } from './planItems'

vi.mock('@/common/request', { spy: true })

/**
 * The time limit comes in three forms: the number 3, the text '15天' and an empty text. The last
 * item also lacks a department.
 */
const library = [
  {
    standardLibraryId: '1',
    project: '项目部组建',
    timeLimit: 3,
    responsibilityDept: '工程管理中心',
    responsibilityDeptId: 'd1',
    nodeRequirements: '完成项目班子任命',
  },
  {
    standardLibraryId: '2',
    project: '施工组织设计编制',
    timeLimit: '15天',
    responsibilityDept: '技术部',
    responsibilityDeptId: 'd2',
    nodeRequirements: '经集团总工程师审批，并报监理单位签字盖章后交底到每个班组',
  },
  { standardLibraryId: '3', project: '项目策划书', timeLimit: '' },
]
/**
 * A saved item points to its library item by `referenceId`. Its day, 2023-01-01, is on purpose not
 * the one that the first day and the limit would give.
 */
const saved = [{ ...library[1]!, standardLibraryId: undefined, referenceId: '2', completionTime: '2023-01-01', deptUserName: '周明远', deptUserId: 'u1' }]
const staff = [
  {
    deptId: 'd0',
    deptName: '集团',
    userSimpleInfoVoList: [
      { userId: 'u1', nickName: '周明远' },
      { userId: 'u2', nickName: '赵铁柱' },
    ],
  },
]

beforeEach(() => {
  document.body.style.height = '100vh'
  // One mock serves both requests: the staff for the department path, the library for any other.
  vi.mocked(post)
    .mockReset()
    .mockImplementation(async (path) => ({ code: 0, data: path === api.sysDeptList ? staff : library }) as never)
})

function draw(planType: string, record: PlanRecord = {}, type = 'edit') {
  const query = reactive<PlanRecord>({ calculateDate: '2024-03-01', ...record })
  const checkedAll = ref(false)
  let plan!: InstanceType<typeof ListCom>
  render(
    () =>
      h(ListCom, {
        query,
        planType,
        type,
        checkedAll: checkedAll.value,
        'onUpdate:checkedAll': (now: boolean) => (checkedAll.value = now),
        ref: (drawn: unknown) => void (plan = drawn as typeof plan),
      }),
    { container: document.body },
  )
  // `render` mounts at once and fills the ref on the way, so `plan` is set by now.
  return { query, checkedAll, plan }
}
const tap = (text: string | RegExp) => userEvent.click(page.getByText(text))

test('a saved plan opens with its items ticked, and holds what the screen shows', async () => {
  const { query, checkedAll, plan } = draw('code_03', { ppurchaseFivePlanList: saved })
  expect(post).toHaveBeenCalledWith(api.listFastPlanStandardLibrary, { type: 'code_03', noPage: true })
  await expect.element(page.getByText('项目部组建-3天-工程管理中心')).toBeVisible()
  const kept = () => query.ppurchaseFivePlanList!.map(({ referenceId, completionTime, deptUserId }) => [referenceId, completionTime, deptUserId])
  // The saved day gives way to a counted one: 2024-03-01 plus 15 days is 2024-03-16.
  expect(kept()).toEqual([['2', '2024-03-16', 'u1']])

  // One whose person comes after the tick, and one without a department to take a person from.
  await tap(/^项目部组建/)
  await tap('请选择')
  await tap('赵铁柱')
  await userEvent.click(button('确认'))
  // 2024-03-01 plus 3 days is 2024-03-04. Item 1 was ticked later but stands first, as in the
  // library.
  await expect.poll(kept).toEqual([
    ['1', '2024-03-04', 'u2'],
    ['2', '2024-03-16', 'u1'],
  ])
  // Two buttons for three items: the one without a department has nobody to choose from.
  expect(buttons(/责任人/).elements()).toHaveLength(2)
  expect(checkedAll.value).toBe(false)

  await tap('全选')
  expect(checkedAll.value).toBe(true)
  expect(kept()).toHaveLength(3)
  // Unticking a single item is enough to take `checkedAll` back.
  await tap(/^项目策划书/)
  expect(checkedAll.value).toBe(false)
  plan.checkAll(false)
  expect(kept()).toEqual([])
})

test('a saved plan survives a failed load; the next try keeps what was changed since', async () => {
  vi.mocked(post).mockRejectedValueOnce(new RequestError('请求失败'))
  const { query } = draw('code_01', { engineeringFivePlanList: [...saved, { referenceId: '1', project: '项目部组建' }] })
  // The saved items are on the screen although the library isn't. This tap unticks item 1, and the
  // retry must not tick it again from what was saved, so 2 alone is left.
  await tap('项目部组建')
  await userEvent.click(button('点按重试'))
  await expect.poll(() => query.list!.map(({ checked }) => checked)).toEqual([false, true, false])
  expect(query.engineeringFivePlanList!.map(({ referenceId }) => referenceId)).toEqual(['2'])
})

test('another first day moves what is due, and keeps the ticks, also before the library answers', async () => {
  const { query, plan } = draw('code_05')
  await expect.poll(() => query.list).toHaveLength(3)
  plan.checkAll(true)
  // The next request stays open for good, so the new days can only be counted from the items that
  // are already here.
  vi.mocked(post).mockReturnValueOnce(new Promise(() => {}))
  query.calculateDate = '2024-04-01'
  // 3 and 15 days after 2024-04-01; the item without a limit gets no day.
  await expect.poll(() => query.fastPlanDetailList!.map(({ completionTime }) => completionTime)).toEqual(['2024-04-04', '2024-04-16', undefined])
})

test('a plan that is only read has nothing to tap, shows nothing of the library, and keeps its days', async () => {
  draw('code_05', { fastPlanDetailList: [...saved, { project: '项目策划书' }] }, 'detail')
  await expect.element(page.getByText('责任人：周明远')).toBeVisible()
  // When only read, the plan shows the saved day and not the 2024-03-16 that editing would count.
  await expect.element(page.getByText('要求完成日期：2023-01-01')).toBeVisible()
  // The tap must not tick anything, which the next check confirms along with the absence of
  // buttons.
  await tap('项目策划书')
  expect(document.querySelectorAll('.list-com button, [role=checkbox], [aria-checked=true]')).toHaveLength(0)
  expect(post).not.toHaveBeenCalled()
})
