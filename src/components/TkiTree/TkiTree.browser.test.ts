/*
 * Runs the people picker in a real browser, with the spied `get` and `post` answering from one
 * table of replies by path. A test fills `replies`, draws the component, opens it through one of
 * its methods and keeps the promise that this returns, then clicks and types as a user would. What
 * is checked is the rows drawn, the requests sent, the events emitted and the value the promise
 * ends with. The replies, the mocks and the signed-in user are renewed before each test, and the
 * opened pages are emptied after it.
 */
import { h } from 'vue'
import { page } from 'vitest/browser'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import * as api from '@/api'
import { get, post, RequestError } from '@/common/request'
import { pages, pressBack, usePageSource } from '@/platform/pages'
import { store } from '@/store'
import { button, buttons } from '../../../tests/screen'
import type { Person } from '@/common/people'
import type { Department } from './people'
import TkiTree from './TkiTree.vue'

// With `spy` the real module stays in place and its functions are wrapped, so `RequestError`
// remains the real class while `get` and `post` can be given answers.
vi.mock('@/common/request', { spy: true })

/**
 * The department name made here, such as 部门d1, differs from the one in the tree, 工程管理中心, so a test
 * can tell which of the two is shown.
 */
const person = (userId: string, nickName: string, jobName: string, deptId = 'd1'): Person => ({
  userId,
  nickName,
  jobName,
  deptId,
  deptName: `部门${deptId}`,
  personId: `p${userId}`,
})
const zhou = person('1', '周明远', '工程总监')
const zhao = person('2', '赵铁柱', '安全员')
const shui = person('3', '水清源', '安全员', 'd2')
/**
 * 周明远 stands in both departments under one `userId` but with different jobs. The tree therefore
 * holds two nodes for one person, which the tests of ticking and joining rely on.
 */
const group: Department = {
  deptId: 'd0',
  deptName: '示例建设集团',
  childrenList: [
    { deptId: 'd1', deptName: '工程管理中心', userSimpleInfoVoList: [zhou, zhao] },
    { deptId: 'd2', deptName: '云湖花园项目部', userSimpleInfoVoList: [shui, { ...zhou, deptId: 'd2', deptName: '部门d2', jobName: '项目经理' }] },
  ],
}

/** What the server says, by path. */
let replies: Partial<Record<string, unknown>>
let signIns = 0
/**
 * Looks the path up when the request is made, so a test can change `replies` halfway. A reply may
 * be a promise that the test settles later. A missing or undefined one fails like a refused
 * request, whereas null counts as an answer.
 */
const answer = async (path: string) => {
  const data = await replies[path]
  if (data === undefined) throw new RequestError('请求失败')
  return { code: 0, data } as never
}
beforeEach(() => {
  replies = { [api.sysDeptList]: [group], [api.orgTree2]: [group], [api.listCommonContact]: [], [api.saveCommonContact]: null }
  vi.mocked(post).mockReset().mockImplementation(answer)
  vi.mocked(get).mockReset().mockImplementation(answer)
  document.documentElement.style.setProperty('--status-bar', '24px')
  store.user = { userId: 'me', token: `token${++signIns}` }
})
// Empties the array in place, because other modules hold the same one.
afterEach(() => void pages.splice(0))

type Picker = InstanceType<typeof TkiTree>

function draw(props: Partial<Picker['$props']> = {}) {
  // Filled by the `ref` function while the component mounts, which has to happen before `draw`
  // returns.
  let picker!: Picker
  // As in the app, a failed request that nobody catches ends silently.
  const errorHandler = (error: unknown) => {
    // Other errors are thrown on, so that a real mistake in the component isn't swallowed along
    // with the failed requests.
    if (!(error instanceof RequestError)) throw error
  }
  render(() => h(TkiTree, { ...props, ref: (drawn) => void (picker = drawn as Picker) }), { global: { config: { errorHandler } } })
  return picker
}

const rows = () =>
  page
    .getByRole('treeitem')
    .elements()
    .map((row) => row.textContent!.trim())
/**
 * Polls, since rows appear after replies and after the pause in searching. Names are cut at the
 * full-width bracket: 常用（自动保留10个…） is compared as 常用.
 */
const seen = (...names: string[]) => expect.poll(() => rows().map((row) => row.split('（')[0])).toEqual(names)

const whole = ['示例建设集团', '工程管理中心', '云湖花园项目部']

test.each<{ name: string; open: (picker: Picker) => unknown; replies?: object; sent: unknown[]; shown: string[] }>([
  { name: 'the organisation', open: (picker) => picker.show(), sent: [[api.sysDeptList, { userFlag: 1 }]], shown: whole },
  {
    name: 'people above the organisation, one of them chosen',
    // 3 is ticked both above the organisation and in 云湖花园项目部, so that department stands open and
    // shows its people. 9 matches nobody and changes nothing.
    open: (picker) => picker.show({ unshiftList: [shui], list: '3,9' }),
    sent: [[api.sysDeptList, { userFlag: 1 }]],
    shown: ['水清源', ...whole, '水清源', '周明远'],
  },
  {
    name: 'departments of a type',
    // `isFilter` is judged first in `loadPeople`, so the `deptId` given beside it is not sent.
    open: (picker) => picker.show({ isFilter: true, type: 2, deptId: 'd1' }),
    replies: { [api.orgDeptUser]: [group] },
    sent: [[api.orgDeptUser, { type: 2 }]],
    shown: whole,
  },
  {
    name: 'what a department belongs to',
    open: (picker) => picker.show({ deptId: 'd1' }),
    replies: { [api.getDeptSuperiorByDeptId]: group.childrenList },
    sent: [[api.getDeptSuperiorByDeptId, { deptIdList: 'd1' }]],
    shown: ['工程管理中心', '云湖花园项目部'],
  },
  {
    name: 'departments by their ids',
    // 赵铁柱 is chosen, which opens his department; the other one stays closed.
    open: (picker) => picker._show('d1,d2', ['2']),
    replies: { [api.sysDeptByID]: group.childrenList },
    sent: [[api.sysDeptByID, { deptIds: 'd1,d2' }]],
    shown: ['工程管理中心', '周明远', '赵铁柱', '云湖花园项目部'],
  },
  { name: 'no department', open: (picker) => picker._show('null'), sent: [[api.sysDeptList, { userFlag: 1 }]], shown: whole },
  {
    name: 'people by their ids',
    open: (picker) => picker._showByList('1,2'),
    replies: { [api.getUserOption]: [zhou, zhao] },
    sent: [[api.getUserOption, { userIds: '1,2' }]],
    shown: ['周明远', '赵铁柱'],
  },
  { name: 'given people', open: (picker) => picker._showByList([zhou, shui]), sent: [], shown: ['周明远', '水清源'] },
  {
    name: "a node's candidates",
    open: (picker) => picker.showFlow({ params: { jobs: 'x' }, isDept: true }),
    replies: { [api.orgUserList]: [zhao] },
    sent: [[api.orgUserList, { jobs: 'x' }]],
    shown: ['赵铁柱'],
  },
  {
    name: 'handlers, those chosen last on top',
    // The recent people are asked for before the organisation, and their group starts open because
    // of its id.
    open: (picker) => picker.showFlow({ params: { type: 'user' } }),
    replies: { [api.listCommonContact]: [zhao] },
    sent: [
      [api.listCommonContact, { userId: 'me' }],
      [api.orgTree2, { type: 'user' }],
    ],
    shown: ['常用', '赵铁柱', '示例建设集团'],
  },
  {
    name: 'handlers without recent ones',
    // The undefined reply makes the request for recent people fail, and the organisation has to
    // appear all the same.
    open: (picker) => picker.showFlow({ params: {} }),
    replies: { [api.listCommonContact]: undefined },
    sent: [
      [api.listCommonContact, { userId: 'me' }],
      [api.orgTree2, {}],
    ],
    shown: whole,
  },
])('offers $name', async ({ open, replies: more, sent, shown }) => {
  Object.assign(replies, more)
  void open(draw())
  await seen(...shown)
  // Lists all posts before all gets, whatever order they were sent in, and compares just the path
  // and the body.
  expect([...vi.mocked(post).mock.calls, ...vi.mocked(get).mock.calls].map(([path, body]) => [path, body])).toEqual(sent)
})

test('several people are chosen, and come back with the tags of the opening', async () => {
  const events: unknown[] = []
  const picker = draw({
    onConfirm: (people) => events.push(people.map(({ nickName }) => nickName)),
    onConfirmObj: ({ user, ...tags }) => events.push([user.length, tags]),
    onGetUser: ({ user, ...tags }) => events.push([user.length, tags]),
  })
  const choice = picker.show({ index: 3, valueType: 'drivers' })
  await page.getByText('工程管理中心').click()
  await page.getByText('云湖花园项目部').click()
  await page.getByText('水清源').click()
  await page.getByText('周明远').first().click()
  await button('选择周明远').click()
  await page.getByText('赵铁柱').click()
  await button('移除赵铁柱').click()
  // Three places are ticked, but two people are counted: both nodes of 周明远 share one key.
  await button('确认（2）').click()
  expect(await choice).toMatchObject([{ nickName: '周明远', deptId: 'd1,d2', jobName: '工程总监,项目经理' }, { nickName: '水清源' }])
  expect(events).toEqual([
    ['周明远', '水清源'],
    [2, { index: 3 }],
    [2, { index: 3, valueType: 'drivers' }],
  ])

  // Opened again he is ticked at both of his posts, and unticked at both.
  const corrected = picker.show({ list: '1,3' })
  // Both ticks came from `list` and neither was made by hand, so one click clears them together.
  await button('选择周明远').click()
  await button('确认（1）').click()
  expect(await corrected).toMatchObject([{ nickName: '水清源' }])

  // Ticked at the wrong post, then at the right one, he stays there when the first is unticked.
  const moved = picker.show({ list: '2,3' })
  // Both of his places are ticked by hand here, and `drop` spares such places. Unticking the first
  // therefore leaves d2 alone, and he is the third person beside 赵铁柱 and 水清源.
  await buttons('选择周明远').first().click()
  await button('选择周明远').click()
  await buttons('选择周明远').first().click()
  await button('确认（3）').click()
  expect(await moved).toMatchObject([{ nickName: '赵铁柱' }, { nickName: '水清源' }, { nickName: '周明远', deptId: 'd2' }])

  // Nobody is an answer as well: a field can be emptied.
  const emptied = picker.show()
  await button('确认').click()
  // An empty array is an answer, unlike the undefined that cancelling gives.
  expect(await emptied).toEqual([])
})

test('who is chosen and no longer offered stays until he is removed', async () => {
  // 9 is nowhere in the tree and is put above it. 2 is in the tree, so his node there is used,
  // which is why the answer has a `deptId` that this record lacks.
  const known = [
    { userId: '9', nickName: '离职者' },
    { userId: '2', nickName: '赵铁柱' },
  ]
  const picker = draw()
  const kept = picker.show({ list: '9,2', known })
  await button('确认（2）').click()
  expect(await kept).toMatchObject([{ userId: '9' }, { userId: '2', deptId: 'd1' }])
  const removed = picker.show({ list: '9,2', known })
  await button('移除离职者').click()
  await button('确认（1）').click()
  expect(await removed).toMatchObject([{ userId: '2' }])
})

test('a single choice moves', async () => {
  // 赵铁柱 is chosen beforehand, so his department is open and 周明远 can be clicked straight away. The
  // answer must hold him alone.
  const choice = draw()._show1(1, 2, false, '2')
  await page.getByText('周明远').click()
  await button('确认').click()
  expect(await choice).toMatchObject([{ userId: '1', deptId: 'd1' }])
})

test('a department without anybody can’t be chosen in place of a person', async () => {
  // Without `isSelectDept` a department with nobody in it is still a branch, so a click opens it
  // on nothing and ticks nothing.
  replies[api.sysDeptList] = [{ ...group, childrenList: [{ deptId: 'd3', deptName: '新项目部' }] }]
  const choice = draw().show()
  await page.getByText('新项目部').click()
  await button('确认').click()
  expect(await choice).toEqual([])
})

test('cancelling and going back answer with nothing', async () => {
  const onCancel = vi.fn()
  const picker = draw({ onCancel })
  const first = picker.show()
  // The first press closes the picker and the page stays; with nothing open, the next one leaves
  // the page. Going back emits no `cancel`, in contrast to the button below.
  expect(pressBack()).toBe('stays')
  expect(await first).toBeUndefined()
  expect(pressBack()).toBe('left page')
  expect(onCancel).not.toHaveBeenCalled()

  const second = picker.show()
  await button('取消').click()
  expect(await second).toBeUndefined()
  expect(onCancel).toHaveBeenCalledExactlyOnceWith('')
})

test('people are searched by name and by job, and all that were found are chosen at once', async () => {
  const choice = draw().show()
  await seen(...whole)
  // No name contains 安全, so both people are found by their job, 安全员. Their departments are shown
  // as the way to them.
  await page.getByRole('searchbox').fill('安全')
  await seen('示例建设集团', '工程管理中心', '赵铁柱', '云湖花园项目部', '水清源')
  await page.getByRole('searchbox').fill('')
  await seen(...whole)

  // Several jobs widen the search: 周明远 is found just at d2, where he is 项目经理. Text typed as well
  // narrows it, so 清 leaves 水清源.
  await button(/^请选择岗位/).click()
  await page.getByText('项目经理').click()
  await page.getByText('安全员').click()
  await button('确定').click()
  await seen('示例建设集团', '工程管理中心', '赵铁柱', '云湖花园项目部', '水清源', '周明远')
  await page.getByRole('searchbox').fill('清')
  await seen('示例建设集团', '云湖花园项目部', '水清源')
  await button('清除岗位').click()
  // Ticks those found, not the whole organisation, hence the single person in the answer.
  await page.getByText('全选').click()
  await button('确认（1）').click()
  expect(await choice).toMatchObject([{ nickName: '水清源' }])
})

test('a group of 5,000 opens at once and is searched as one types', async () => {
  const crowd = Array.from({ length: 5000 }, (_, index) => person(`c${index}`, `工人${index}`, '工人'))
  replies[api.sysDeptList] = [{ ...group, userSimpleInfoVoList: crowd }]
  void draw().show()
  await expect.element(page.getByText('工人0')).toBeVisible()
  const tree = page.getByRole('tree').element()
  // The largest number of rows drawn at any moment. The observer catches short peaks that polling
  // would miss.
  let most = rows().length
  const observer = new MutationObserver(() => (most = Math.max(most, rows().length)))
  observer.observe(tree, { childList: true })

  // The height of the tree covers all its rows, so this scrolls to the very end.
  tree.parentElement!.scrollTo({ top: tree.clientHeight })
  await expect.element(page.getByText('工人4999')).toBeVisible()
  await page.getByRole('searchbox').fill('工人12')
  await expect.element(page.getByText('工人1200')).toBeVisible()
  await page.getByRole('searchbox').fill('工人123')
  // 工人123 and 工人1230 to 工人1239 make 11 people, and the group above them is the twelfth row.
  await expect.poll(rows).toHaveLength(12)
  observer.disconnect()
  expect(most).toBeLessThan(60)
})

test('a failed load can be tried again, and a late reply to an earlier opening is dropped', async () => {
  let reply = (_: Department[]) => {}
  // The first opening waits on this promise, while the second fails at once because its reply is
  // deleted.
  replies[api.sysDeptByID] = new Promise((resolve) => (reply = resolve))
  delete replies[api.sysDeptList]
  const picker = draw()
  void picker.show({ deptIds: 'd1' })
  void picker.show()
  await expect.element(button('点按重试')).toBeVisible()
  await expect.element(button('确认')).toBeDisabled()
  reply(group.childrenList!)
  // Lets everything waiting on the late reply run first; otherwise the check for no rows would
  // pass before the reply could do harm.
  await new Promise((resolve) => setTimeout(resolve))
  expect(rows()).toEqual([])

  replies[api.sysDeptList] = [group]
  await button('点按重试').click()
  await seen(...whole)
})

test('the handlers of a form are remembered, and have the departments of today', async () => {
  const onConfirm = vi.fn()
  const picker = draw({ formCode: 'car', nodeId: 'n1', onConfirm })
  const choice = picker.showFlow({ prop: 'n1', params: {}, selected: '2' })
  await seen('示例建设集团', '工程管理中心', '周明远', '赵铁柱', '云湖花园项目部')
  // The departments can't be had: the choice stays open.
  await button('确认').click()
  // The contacts are saved without being waited for, so they are sent although the request for
  // departments fails.
  expect(post).toHaveBeenCalledWith(api.saveCommonContact, [{ businessCode: 'car', nodeId: 'n1', createById: 'me', userId: '2' }])
  // The tree says d1 and the server now says d9; the answer must carry the latter.
  replies[api.listUserDeptInfo] = [{ userId: '2', deptId: 'd9', deptName: '安全部' }]
  await button('确认').click()
  expect(await choice).toMatchObject([{ userId: '2', deptId: 'd9', deptName: '安全部' }])
  expect(onConfirm).toHaveBeenCalledOnce()

  // Who cancels while they are fetched has chosen nobody.
  let reply = (_: object[]) => {}
  replies[api.listUserDeptInfo] = new Promise((resolve) => (reply = resolve))
  replies[api.listCommonContact] = [zhao]
  const cancelled = picker.showFlow({ params: {}, selected: '2' })
  // Another 赵铁柱 may do the same job elsewhere.
  await expect.element(page.getByText('安全员 · 部门d1')).toBeVisible()
  await button('确认').click()
  await button('取消').click()
  // An empty reply would leave 赵铁柱 as he is and could still confirm him, so it must come to
  // nothing after the cancelling.
  reply([])
  expect(await cancelled).toBeUndefined()
  expect(onConfirm).toHaveBeenCalledOnce()
})

test('the chart opens the cards of people and chooses nobody', async () => {
  // Accepts any route as a page, so that opening a card just adds an entry to `pages`.
  usePageSource({ isPage: () => true, component: () => ({}), window: () => ({}) })
  draw({ isSelect: false }).getList()
  await page.getByText('工程管理中心').click()
  await page.getByText('赵铁柱').click()
  expect(pages.map(({ route, query }) => [route, query])).toEqual([['pages-addressbook/pages/personalDetail/index', { personId: 'p2' }]])
  await expect.element(button('选择赵铁柱')).not.toBeInTheDocument()
})
