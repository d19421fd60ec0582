/*
 * Follows pages that hold a form and a list through what happens to them over days: mornings that
 * pass, other pages on top, a sign-in that ends, a change of project and a deleted draft. Each
 * test works through the screen and then compares what is shown with the requests that the server
 * got. Whether a save carries an id tells if it went on with a draft or began a new one.
 */
import { nextTick } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { addInspectLog, addVoraTaskArrangement, listVoraTaskArrangement } from '@/api'
import { currentTime, fun_date } from '@/common/time'
import { openPage, pageBelow, pressBack, restartAt } from '@/platform/pages'
import { store } from '@/store'
import { button, chooseProject, field, freshServer, pick, requestsOf, seeAgain, showPage, signIn, text } from '../../../tests/screen'

// Requests are counted from the start and by position below, so each test needs a server without
// those of the test before.
beforeEach(async () => {
  await freshServer()
  await signIn('manager')
})
afterEach(() => void vi.useRealTimers())

/**
 * Moves just the date, as no fake timers are on, and then has the page seen again. The next day is
 * worked out from the clock as it stands, so repeated calls go on day by day.
 */
function nextMorning() {
  vi.setSystemTime(`${fun_date(1)} 07:00`)
  seeAgain()
}

/**
 * Waits until the message has gone as well. Otherwise a second save could take the message of the
 * first for its own.
 */
async function save() {
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await expect.element(page.getByText('保存成功')).not.toBeInTheDocument()
}

test('a form that was opened yesterday proposes today, unless something was entered; what was saved there waits in the list', async () => {
  showPage('/pages/qualityMgmt/securityLog/index')
  const day = field('施工日期')
  await expect.element(day).toHaveTextContent(currentTime())
  nextMorning()
  await expect.element(day).toHaveTextContent(currentTime())
  await pick('天气', '晴')
  // Kept as text before the clock moves, since the form must hold on to this day once the weather
  // has been entered.
  const begun = currentTime()
  nextMorning()
  await expect.element(field('天气')).toHaveTextContent('晴')
  await expect.element(day).toHaveTextContent(begun)
  await save()
  // After the save nothing unsaved is left in the form, so it may propose the new day again.
  nextMorning()
  await expect.element(day).toHaveTextContent(currentTime())
  await save()
  const sent = await requestsOf<{ constructionDate: string; logId?: string }>(addInspectLog)
  // Neither carries an id: the second save is a log of its own and doesn't overwrite the first.
  expect(sent.map(({ constructionDate, logId }) => [constructionDate, logId])).toEqual([
    [begun, undefined],
    [currentTime(), undefined],
  ])
})

test('a list that was left open is read once it is seen, neither below another page nor behind the form', async () => {
  showPage('/pages/taskArrange/index', { current: '1' })
  await expect.element(page.getByRole('article').first()).toBeVisible()
  // Counts all reads of the list so far. Opening makes 1, the return from the other page 2, the
  // call from above 3 and the tap on the list 4, so a read in the background would spoil a later
  // count.
  const isRead = (times: number) => expect.poll(() => requestsOf(listVoraTaskArrangement)).toHaveLength(times)
  openPage('/pages/index/components/QrCodeView')
  // Lets the other page be drawn before the morning comes, so that the list is really below it.
  await nextTick()
  nextMorning()
  pressBack()
  await isRead(2)
  openPage('/pages/index/components/QrCodeView')
  await nextTick()
  nextMorning()
  // What the page above has sent is in the list by now.
  pageBelow()!.operations.getList!(1)
  await isRead(3)
  pressBack()
  await userEvent.click(text('发起'))
  nextMorning()
  await userEvent.click(text('列表'))
  await isRead(4)
})

test('a start that leads back to what was typed shows it, also where the page had begun with its list', async () => {
  // Opens with the list in front, so the second opening has a reason to show the form only in what
  // was typed.
  const open = () => showPage('/pages/taskArrange/index', { current: '1' })
  open()
  await userEvent.click(text('发起'))
  await userEvent.fill(field('任务描述'), '清理雨棚')
  // Its sign-in ends.
  store.user = {}
  // The app begins again at the sign-in, and the same user returns to the page.
  restartAt('/pages/login/login')
  await signIn('manager')
  open()
  await expect.element(field('任务描述')).toHaveValue('清理雨棚')
  // A field behind the list would have its value too, so it must also be seen.
  await expect.element(field('任务描述')).toBeVisible()
  await userEvent.click(text('列表'))
})

test('a saved draft stays with its site where its writer goes on with the next one', async () => {
  const log = '/pages/qualityMgmt/securityLog/index'
  await chooseProject('云湖花园')
  showPage(log)
  await save()
  // Read now, because choosing another project changes the store.
  const { engineeringId } = store.engineerInfo
  await chooseProject('滨江')
  // Begins a new log for the second project and leaves the draft with the first.
  await userEvent.click(button('新建一份'))
  await save()
  const next = store.engineerInfo.engineeringId
  await chooseProject('锦绣')
  // Takes the draft along to the third project instead, so this save must carry its id.
  await userEvent.click(button('移动草稿'))
  await save()
  const sent = await requestsOf<{ logId?: string }>(addInspectLog)
  expect(sent).toMatchObject([{ engineeringId }, { engineeringId: next }, { engineeringId: store.engineerInfo.engineeringId }])
  // Two new logs, then one that is saved again under the project it was moved to.
  expect(sent.map(({ logId }) => Boolean(logId))).toEqual([false, false, true])
})

test('of a saved draft that belongs to no project nobody is asked where it goes', async () => {
  await chooseProject('云湖花园')
  showPage('/pages/taskArrange/index')
  await userEvent.fill(field('任务描述'), '清理雨棚')
  await save()
  await chooseProject('滨江')
  // The new project's name has to be there first: the check for a dialog below doesn't wait and
  // would pass too early.
  await expect.element(page.getByText('滨江大道改造')).toBeVisible()
  expect(page.getByRole('alertdialog').elements()).toHaveLength(0)
  await expect.element(field('任务描述')).toHaveValue('清理雨棚')
})

test('a draft that is deleted in the list is no longer there to be written on', async () => {
  showPage('/pages/taskArrange/index')
  await userEvent.fill(field('任务描述'), '先存着')
  await save()
  // Typed after the save, so the form differs from the draft in the list. Deleting that draft must
  // empty the form all the same.
  await userEvent.fill(field('任务描述'), '再写一点')
  await userEvent.click(text('列表'))
  await userEvent.click(page.getByRole('article').filter({ hasText: '先存着' }).getByRole('button', { name: '删除' }))
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('删除成功')).toBeVisible()
  await userEvent.click(text('发起'))
  await expect.element(field('任务描述')).toHaveValue('')
  await save()
  // The first request made the deleted draft. An id in the second would write to something that is
  // gone.
  expect((await requestsOf(addVoraTaskArrangement))[1]).not.toHaveProperty('taskArrangementId')
})
