/*
 * Renders the project bar in a browser against the real store, with `post` answering from fixed
 * lists, and reads the results from the store, the toast and the `change` spy. A test signs a user
 * in, may put a current project into the store, and then draws the bar, which settles the mode and
 * the project. Order matters: signIn empties the current project, so one that a test wants to
 * start from is kept after it.
 */
import { h, nextTick } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { getEngineerAppList, sProjectRecord_page } from '@/api'
import { loginOut } from '@/common/loginOut'
import { post, RequestError } from '@/common/request'
import '@/pageSource'
import { ui } from '@/platform/ui'
import { keep, store, type MenuNode } from '@/store'
import IndexEnginerr from './IndexEnginerr.vue'

// With `spy` the module keeps its real code, so RequestError stays the real class and `post` can
// be either replaced or let through.
vi.mock('@/common/request', { spy: true })

/**
 * A menu with only the first gives mode "0", one with only the second gives mode "1".
 */
const own: MenuNode = { menuName: '成本', perms: 'app:cost', children: [{ menuName: '预算', perms: 'app:cost:budget' }] }
const secondTier: MenuNode = { menuName: '二级', perms: 'app:secondary', children: [{ menuName: '开票', perms: 'app:secondary:invoicing' }] }
/**
 * The first is what a user without a project falls back to. Only the second has a company, a
 * building and a department, so a test can tell which one it got and whether those fields were
 * filled in.
 */
const projects = [
  { engineeringId: '1', engineeringName: '滨海花园一期' },
  {
    engineeringId: '2',
    engineeringName: '云湖大桥',
    companyName: '路桥公司',
    engineeringBuildingInfoList: [{ id: '21', buildingName: '引桥' }],
    assignDeptId: '3',
  },
]

/**
 * A new token for each sign-in, even of the same user: settleProject compares tokens to notice
 * that the session changed while its list was loading.
 */
let signIns = 0
function signIn(appMenuList: MenuNode[], engineerType = '', userId = '1') {
  keep('user', { token: `token${++signIns}`, userId, appMenuList })
  keep('engineerType', engineerType)
  keep('engineerInfo', {})
}

// The reset also drops the recorded calls, so each test counts its requests from zero. Any path
// but that of the user's own projects is answered with the single second-tier record.
beforeEach(() => {
  keep('btnPermissions', ['app:select:engineer'])
  vi.mocked(post)
    .mockReset()
    .mockImplementation(
      async (path) => ({ code: 0, data: path === getEngineerAppList ? projects : [{ id: 7, projectName: '二级工程', projectCode: 'B' }] }) as never,
    )
})
const change = vi.fn()
const draw = (props: InstanceType<typeof IndexEnginerr>['$props'] = {}) =>
  render(() => h(IndexEnginerr, { selectProject: true, canPick: true, onChange: change, ...props }), {
    // As in the app: the user has been told of a failed request.
    global: { config: { errorHandler: (error) => expect(error).toBeInstanceOf(RequestError) } },
  })

// A stored mode counts only if the menus have it: "0" gives way to "1" when only the second tier
// is there. With no menus at all, `modes` still holds "0". None of this may cost a request, as no
// project is selected here.
test.each([
  ['both, as stored', [own, secondTier], '1', '1'],
  ['both, nothing stored', [own, secondTier], '', '0'],
  ['the second tier only, whatever is stored', [secondTier], '0', '1'],
  ['none', [], '1', '0'],
])('the business mode follows the menus: %s', (_, menus, stored, expected) => {
  signIn(menus, stored)
  draw({ selectProject: false })
  expect(store.engineerType).toBe(expected)
  expect(post).not.toHaveBeenCalled()
})

test('who signs out finds the business mode again', async () => {
  signIn([own, secondTier], '1')
  draw({ selectProject: false })
  keep('user', {})
  await nextTick()
  expect(store.engineerType).toBe('1')
})

// signIn has emptied the current project, so what comes back is what loginOut noted or the first
// of the list. The last two cases have the same user as result, so the third shows that leaving by
// choice is enough to start afresh.
test('who is signed out goes on with his project; who leaves, or comes after somebody else, begins with the first one', async () => {
  signIn([own])
  for (const [isChosen, userId, expected] of [
    [false, '1', projects[1]],
    [false, '2', projects[0]],
    [true, '2', projects[0]],
  ] as const) {
    keep('engineerInfo', projects[1]!)
    await loginOut(isChosen)
    signIn([own], '', userId)
    draw()
    await vi.waitFor(() => expect(store.engineerInfo).toEqual(expected))
  }
})

test('the current project is one of the list, which all bars share', async () => {
  signIn([own])
  draw()
  draw()
  await expect.element(page.getByText('滨海花园一期').first()).toBeVisible()
  // Two bars are drawn, yet their equal requests are answered by one.
  expect(post).toHaveBeenCalledTimes(1)

  // The id is in the list but the name is an old one: settleProject adds the building list and the
  // department to what is stored, and leaves the stored name alone.
  keep('engineerInfo', { engineeringId: '2', engineeringName: '云湖大桥（旧名）' })
  draw()
  await vi.waitFor(() => expect(document.querySelectorAll('.index-enginerr')).toHaveLength(3))
  expect(store.engineerInfo.engineeringName).toBe('云湖大桥（旧名）')
  // Set up since it was chosen.
  const { engineeringBuildingInfoList, assignDeptId } = projects[1]!
  await vi.waitFor(() => expect(store.engineerInfo).toMatchObject({ engineeringBuildingInfoList, assignDeptId }))

  change.mockClear()
  store.isProjectProposed = false
  // An id that the list lacks: the whole project is replaced by the first one, and the user is
  // told.
  keep('engineerInfo', { engineeringId: 'closed' })
  draw()
  await vi.waitFor(() => expect(store.engineerInfo).toEqual(projects[0]))
  expect(ui.toast?.text).toBe('工程已切换为滨海花园一期')
  // The page has asked for the records of the closed one.
  await vi.waitFor(() => expect(change).toHaveBeenCalledWith(projects[0]))
  // Picked on a page above.
  keep('engineerInfo', projects[1]!)
  await vi.waitFor(() => expect(change).toHaveBeenCalledWith(projects[1]))
})

test('another project is found by its company and picked', async () => {
  signIn([own])
  draw()
  await userEvent.click(page.getByText('滨海花园一期'))
  await expect.element(page.getByText('云湖大桥')).toBeVisible()
  // Settling the first project may already have called the spy; from here on only picks count.
  change.mockClear()
  await userEvent.fill(page.getByPlaceholder('请输入所属公司、工程名称'), '没有的公司')
  await userEvent.click(page.getByText('确认'))
  expect(ui.toast?.text).toBe('无数据')

  // "路桥" is in the company's name only, not in "云湖大桥". Confirming takes the project found, without
  // a click on it.
  await userEvent.fill(page.getByPlaceholder('请输入所属公司、工程名称'), '路桥')
  await userEvent.click(page.getByText('确认'))
  await vi.waitFor(() => expect(store.engineerInfo).toEqual(projects[1]))
  expect(change).toHaveBeenCalledExactlyOnceWith(projects[1])

  // The same again changes nothing, also after a search for another one.
  await userEvent.click(page.getByRole('button', { name: '云湖大桥' }).first())
  // This search hides the current project. The bar itself is the first button with that name, the
  // entry in the list the second, which is why the second has to go and come back.
  await userEvent.fill(page.getByPlaceholder('请输入所属公司、工程名称'), '滨海')
  await expect.element(page.getByRole('button', { name: '云湖大桥' }).nth(1)).not.toBeInTheDocument()
  await userEvent.fill(page.getByPlaceholder('请输入所属公司、工程名称'), '')
  await expect.element(page.getByRole('button', { name: '云湖大桥' }).nth(1)).toBeInTheDocument()
  await userEvent.click(page.getByText('确认'))
  expect(change).toHaveBeenCalledTimes(1)
})

test('on a weak network only who has no project yet reads that there are none', async () => {
  // Brings back the real `post`, which turns the failing fetch below into a RequestError.
  vi.mocked(post).mockReset()
  const lost = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('lost'))
  signIn([own])
  keep('engineerInfo', projects[0]!)
  ui.toast = undefined
  draw()
  // Waits for the failure first; otherwise the missing toast would prove nothing.
  await expect(vi.mocked(post).mock.results[0]!.value).rejects.toThrow(RequestError)
  expect(ui.toast).toBeUndefined()
  // Signing in again leaves no current project, and now the same failure has to be told.
  keep('user', {})
  await nextTick()
  signIn([own])
  await vi.waitFor(() => expect(ui.toast?.text).toBe('请求失败'))
  lost.mockRestore()
})

test('another business mode comes with its projects, or not at all, and who has only looked there is back on his own', async () => {
  signIn([own, secondTier], '0')
  keep('engineerInfo', projects[1]!)
  draw({ modelType: 'index' })
  await expect.element(page.getByText('云湖大桥')).toBeVisible()

  // Only the next request fails; later ones get the usual answers.
  vi.mocked(post).mockRejectedValueOnce(new RequestError('请求失败'))
  await userEvent.click(page.getByText('自营'))
  ui.actions!.answer(1)
  await vi.waitFor(() => expect(post).toHaveBeenLastCalledWith(sProjectRecord_page, expect.anything()))
  // Mode and project stay as they were, so the two never belong to different modes.
  expect([store.engineerType, store.engineerInfo.engineeringId]).toEqual(['0', '2'])

  await userEvent.click(page.getByText('自营'))
  ui.actions!.answer(1)
  // asEngineering copies each "project" field to its "engineering" name and takes the id from
  // `id`; the old names remain, as `projectCode` shows.
  await vi.waitFor(() => expect(store.engineerInfo).toMatchObject({ engineeringId: 7, engineeringName: '二级工程', engineeringCode: 'B', projectCode: 'B' }))
  expect(store.engineerType).toBe('1')

  // He has chosen neither there nor on the way back.
  await userEvent.click(page.getByRole('dialog').getByText('取消'))
  // Exact, because "二级工程" contains the word too.
  await userEvent.click(page.getByText('二级', { exact: true }))
  ui.actions!.answer(0)
  await vi.waitFor(() => expect(store.engineerInfo).toEqual(projects[1]))
})
