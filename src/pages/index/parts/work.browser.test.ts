/*
 * Checks the home page as a manager sees it: which page a menu entry opens for the project at
 * hand, and when counts, logo, date and app version are asked for again. The tests change the
 * store or the menu directly, send the events the page listens to, and then count requests or look
 * at the page stack. Where a request is counted before an event is sent, that wait matters:
 * otherwise the first load could be mistaken for the reaction to the event.
 */
import { nextTick } from 'vue'
import { page } from 'vitest/browser'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getAppInfo, getIndex, getLatestWaitAndUrgeTotal, getUnitInfo } from '@/api'
import { EventBus } from '@/common/eventBus'
import { openPage, pages, restartAt } from '@/platform/pages'
import { keep, store } from '@/store'
import { answerWith, freshServer, release, requestsOf, showPage, signIn } from '../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
  // Without the project bar nobody chooses a project for the user.
  keep('btnPermissions', [])
  showPage('/pages/index/index')
})
// Some tests move the clock; the next one must start from the real time.
afterEach(() => void vi.useRealTimers())

const entry = (name: string) => page.getByRole('button', { name })

// Each row gives the project, the engineerType and one outcome for each of the two entries, in the
// order they are tapped. An outcome that begins with 请 is a message; any other is the route that
// opens.
test.each([
  ['no project', {}, '0', '请选择工程!', '请选择工程!'],
  ["a project of the group's", { engineeringId: '1' }, '0', 'pages/purchase/warehouse/index', '请切换经营方式!'],
  ['a second-tier project', { engineeringId: '1' }, '1', '请切换经营方式!', 'pages/secondary/invoicing/index'],
])('with %s the menu opens what works with it', async (_, project, mode, ...outcomes: string[]) => {
  keep('engineerInfo', project)
  keep('engineerType', mode)
  for (const [index, name] of ['收料入库', '开票管理'].entries()) {
    await entry(name).click()
    // An opened page is popped at once, so that the next entry is tapped on the home page again.
    if (outcomes[index]!.startsWith('请')) await expect.element(page.getByText(outcomes[index]!)).toBeVisible()
    else expect(pages.pop()!.route).toBe(outcomes[index])
  }
})

test('safety and quality share pages, which are told whose entry was tapped', async () => {
  keep('engineerInfo', { engineeringId: '1' })
  keep('engineerType', '0')
  const quality = store.user.appMenuList!.find(({ perms }) => perms === 'app:qualityMgmt')!
  // The quality entry is pointed at the safety page, so only the query can tell the two apart.
  quality.children!.find(({ perms }) => perms === 'app:qualityMgmt:liftBrand')!.path = '/pages/securityMgmt/liftBrand/index'
  // The name can stand on more than one button; the last one is taken for quality, which dataType
  // 1 confirms.
  await entry('举牌验收').last().click()
  expect(pages.pop()).toMatchObject({ route: 'pages/securityMgmt/liftBrand/index', query: { dataType: '1' } })
  await entry('质量巡检').click()
  await page.getByText('巡检列表').click()
  expect(pages.at(-1)!.query).toEqual({ dataType: '1' })
})

test('what only a newer version has says so', async () => {
  // The path leads to a page this app does not have, as a menu from a newer server might.
  store.user.appMenuList!.flatMap(({ children }) => children!).find(({ perms }) => perms === 'app:car')!.path = '/pages/drone/index?type=1'
  await entry('用车申请').click()
  await expect.element(page.getByText('当前版本没有此功能，请更新应用')).toBeVisible()
})

test('new items are asked for only where their cards can be seen: a failure would read as that of the form above', async () => {
  await expect.poll(() => requestsOf(getLatestWaitAndUrgeTotal)).toHaveLength(1)
  openPage('/pages/opinionBox/index')
  // The other page has to cover the home page before the event comes, hence the tick in between.
  await nextTick()
  EventBus.emit('handleGetNewData')
  pages.pop()
  // What was due meanwhile is asked for on the way back, once.
  await expect.poll(() => requestsOf(getLatestWaitAndUrgeTotal)).toHaveLength(2)
})

test('a logo that comes once the unit has changed is not taken for the present one', async () => {
  await expect.poll(() => requestsOf(getUnitInfo)).toHaveLength(1)
  // The second request is held with the former logo and the third is set to fail. No good answer
  // follows, so a logo other than the default could only have come from the late one.
  await answerWith(getUnitInfo, { answer: { data: { unitLogoWhiteFile: [{ fileUrl: '/former.svg' }] } }, held: true })
  restartAt('/pages/index/index')
  await expect.poll(() => requestsOf(getUnitInfo)).toHaveLength(2)
  await answerWith(getUnitInfo, { answer: 500 })
  restartAt('/pages/index/index')
  await nextTick()
  await release()
  // The browser asks the same only once at a time.
  await expect.poll(() => requestsOf(getUnitInfo)).toHaveLength(3)
  expect(store.cameraLogo).toBe('/static/img/logo-white.svg')
})

test('after a night in the background date and counts are those of the new day', async () => {
  // The answer about the home page draws the date, too.
  await expect.poll(() => document.querySelector('.van-notice-bar__content')?.textContent).toBeTruthy()
  // Without fake timers this moves only the date; real timers go on, so polling still works.
  vi.setSystemTime('2030-01-02T08:00')
  document.dispatchEvent(new Event('visibilitychange'))
  await expect.element(page.getByText('日期：2030年01月02日 星期三')).toBeVisible()

  await answerWith(getIndex, { answer: { data: { waitDnoTotal: 77 } } })
  EventBus.emit('handleGetNewData')
  await expect.element(entry('待办事项')).toHaveTextContent('77')
})

test('a new version is looked for on each day, again where the phone woke up before its network', async () => {
  await expect.poll(() => requestsOf(getAppInfo)).toHaveLength(1)
  vi.setSystemTime('2030-01-02T08:00')
  // The first look of the new day gets no answer. The online event then causes the third request,
  // and no failure is shown to the user.
  await answerWith(getAppInfo, { answer: 'lost' })
  EventBus.emit('handleGetNewData')
  await expect.poll(() => requestsOf(getAppInfo)).toHaveLength(2)
  await answerWith(getAppInfo, { answer: { data: { versions: '99.0.0' } } })
  dispatchEvent(new Event('online'))
  await expect.element(page.getByText('发现新版本')).toBeVisible()
  expect(page.getByText('请求失败').elements()).toEqual([])
  EventBus.emit('handleGetNewData')
  // The fourth request for the home page shows that the last event has been handled; only then
  // does an unchanged count of version requests mean anything.
  await expect.poll(() => requestsOf(getIndex)).toHaveLength(4)
  expect(await requestsOf(getAppInfo)).toHaveLength(3)
})
