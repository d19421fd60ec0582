import { cleanup, render } from 'vitest-browser-vue'
import { expect, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import AppShell from '@/AppShell.vue'
// The confirmation dialog. The shell would fetch it with the first question, and a test would tap what lies behind meanwhile.
import '@/components/ShowModal/ShowModal.vue'
import '@/pageSource'
import { startSession } from '@/account/session'
import { getEngineerAppList, WAITING_LIST } from '@/api'
import { setProject } from '@/common/currentProject'
import { post, RequestError, type ApiPath } from '@/common/request'
import { openPage, pages, restartAt, type QueryInput, type Route } from '@/platform/pages'
import { ui } from '@/platform/ui'
import { store, type Engineering, type TodoRow, type User } from '@/store'
import { openRow } from '@/todo/navigator'
import { willChoose } from './sampleFiles'

const tell = (path: string, body: object = {}) =>
  fetch(`/sample/${path}`, { method: 'POST', body: JSON.stringify(body), headers: { 'Content-Type': 'application/json' } })

/** The sample server as it starts. */
export const freshServer = () => tell('reset')

/** What the next answers of a path are: a code, "text" for a page of HTML, "lost", or fields of the envelope; or how late. */
export const answerWith = (path: string, told: { answer?: number | string | object; delay?: number; held?: boolean; times?: number }) =>
  tell('answer', { path, ...told })

/** Lets the answers go that were `held`: what is to happen before them does so on a slow machine too. */
export const release = () => tell('release')

/** The bodies that a path has received. */
export const requestsOf = async <Body = Record<string, unknown>>(path: string) =>
  (await fetch(`/sample/requests?path=${path}`).then((reply) => reply.json())) as Body[]

/** The control of a form's row, by the row's label. */
export const field = (label: string) => page.getByLabelText(label, { exact: true })

export const buttons = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
/** A sheet has buttons of the same names as the page behind it, and stands after it. */
export const button = (name: string | RegExp) => buttons(name).last()

export const text = (words: string) => page.getByText(words, { exact: true }).last()
export const heading = (name: string) => page.getByRole('heading', { name, exact: true })

/** Fills a form's row and leaves it: what is worked out from it stands there then. */
export async function enter(label: string, value: string, place = 0) {
  await userEvent.fill(field(label).nth(place), value)
  await userEvent.tab()
}

/** Chooses in the sheet that a form's row opens. What is chosen may be read behind it as well. */
export async function pick(label: string, option: string, place = 0) {
  await userEvent.click(field(label).nth(place))
  await userEvent.click(page.getByRole('dialog').getByText(option, { exact: true }).last())
}

/** As `pick`, in a sheet that takes more than one tap: it is confirmed. */
export async function pickAndConfirm(label: string, option: string, place = 0) {
  await pick(label, option, place)
  await userEvent.click(button(/^(确定|确认)/))
}

/** Takes the day that the calendar proposes. */
export async function chooseToday(label: string, place = 0) {
  await userEvent.click(field(label).nth(place))
  await userEvent.click(button('确定'))
}

/** Turns the wheels to a time, such as "17:30". */
export async function chooseTime(label: string, time: string, place = 0) {
  await userEvent.click(field(label).nth(place))
  await expect.element(button('确定')).toBeVisible()
  const wheels = [...document.querySelectorAll('.van-picker-column')].slice(-2)
  time.split(':').forEach((part, index) => {
    const items = [...wheels[index]!.querySelectorAll<HTMLElement>('.van-picker-column__item')]
    items.find(({ textContent }) => parseInt(textContent!) === Number(part))!.click()
  })
  await userEvent.click(button('确定'))
}

/** Chooses between the options that stand in a form's row. */
export const choose = (label: string, option: string, place = 0) =>
  userEvent.click(page.getByRole('radiogroup', { name: label }).nth(place).getByText(option, { exact: true }))

/** Chooses somebody in a form's row. */
export async function choosePerson(label: string, nickName: string) {
  await userEvent.click(field(label))
  await userEvent.fill(page.getByPlaceholder('输入姓名或岗位关键字').last(), nickName)
  await userEvent.click(page.getByRole('dialog').getByText(nickName).last())
  await userEvent.click(button(/^确认/))
}

/** Adds a file from the phone. */
export async function attach(name: string, row = page.getByText('上传附件').last()) {
  willChoose(new File(['1'], name))
  await userEvent.click(row)
  await userEvent.click(page.getByText('从文件夹选择'))
  await expect.element(page.getByText(name)).toBeVisible()
}

/** Agrees to the question before a submit. The sheet below it has a button of the same name, and is there a moment earlier. */
export const agree = async () => {
  await expect.element(page.getByText('确认提交吗？')).toBeVisible()
  await userEvent.click(button('确定'))
}

/** Takes out a card of a form, whose user is asked where something stands in it. The last one is at -1. */
export async function removeCard(place = 0) {
  await userEvent.click(buttons('删除').nth(place))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
}

/** Sends a form whose button has no sheet: a new record, or one that has come back to its author. */
export async function submit(action = '提交') {
  await userEvent.click(button(action))
  await agree()
  await expect.element(page.getByText('提交成功')).toBeVisible()
}

/** Takes a step of a flow. Its sheet asks for an opinion, and sometimes for more. */
export async function takeStep(action: string, fillIn?: string | (() => Promise<unknown>)) {
  await userEvent.click(button(action))
  if (typeof fillIn === 'string') await userEvent.fill(field('处理意见').last(), fillIn)
  else await fillIn?.()
  await userEvent.click(button('确定'))
  await agree()
  await expect.element(page.getByText('提交成功')).toBeVisible()
}

/** The form has closed, once the user could read that it is stored. Only the page below is left. */
export const formClosed = () => expect.poll(() => pages).toHaveLength(1)

/** Sends a record back to an earlier step. */
export const sendBack = (opinion: string, to = '发起人') =>
  takeStep('退回', async () => {
    await pick('退回节点', to)
    await userEvent.click(button('确定'))
    await userEvent.fill(field('处理意见').last(), opinion)
  })

/** Passes a record on to a colleague. */
export async function passOn(nickName: string, opinion: string) {
  await userEvent.click(text('更多'))
  await takeStep('转交', async () => {
    await choosePerson('转交人', nickName)
    await userEvent.fill(field('处理意见').last(), opinion)
  })
}

/** The app has been put away, and is seen again later: on another day, if the test says `vi.setSystemTime` before. It ends that with `vi.useRealTimers`. */
export const seeAgain = () => document.dispatchEvent(new Event('visibilitychange'))

/** The phone has been put away for a while. The test ends that with `vi.useRealTimers`. */
export function comeBack(hours = 0.5) {
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  seeAgain()
  hidden.mockRestore()
  vi.setSystemTime(Date.now() + hours * 3_600_000)
  seeAgain()
}

/** One of the sample accounts, or anybody of the sample data by name. */
export async function signIn(userName: string) {
  const { data } = await post<User>('/appLogin', { userName, password: 'Sample@123' })
  startSession(data, data.unitBelongType, [])
}

/** Has the initiator change what has come back and send it once more, as he does on a PC. */
export async function sendAgain(save: ApiPath, changed: object, initiator = '李建军') {
  const handler = store.user.nickName!
  await signIn(initiator)
  await post(save, { ...changed, status: 1, processParam: { processHandlerParams: {} } })
  await signIn(handler)
}

/** Makes a project the current one, by its name, as a tap in the header does. */
export async function chooseProject(vagueSearch: string) {
  const { data } = await post<Engineering[]>(getEngineerAppList, { vagueSearch })
  setProject(data[0]!)
}

/** A failed request is no fault of the page: the user has been told of it. */
function errorHandler(error: unknown) {
  if (!(error instanceof RequestError)) throw error
}

/** Draws the app with one page. What was drawn before goes. */
function showApp(route: Route) {
  cleanup()
  ui.toast = undefined
  ui.dialog?.answer(false)
  restartAt(route)
  return render(AppShell, { global: { config: { errorHandler } } })
}

/** Draws a page as the app does, above another one. */
export function showPage(route: Route, query: QueryInput = {}, below: Route = '/pages/index/components/QrCodeView') {
  const shown = showApp(below)
  openPage(route, query)
  return shown
}

/** What waits for the signed-in user, by its title. */
export const waitingFor = async (title: string) => (await post<TodoRow[]>(WAITING_LIST, { type: 0, vagueSearch: title, noPage: true })).data

/** Opens an item by its title, as a tap in the to-do centre does. It waits for the signed-in user, or for whom the test names. */
export async function openWaiting(title: string, userName?: string) {
  if (userName) await signIn(userName)
  const [row] = await waitingFor(title)
  if (!row) throw new Error(`Nothing about ${title} waits for ${store.user.nickName}`)
  // The page below has no list, whose rows would be found beside the form's own texts.
  showApp('/pages/index/components/QrCodeView')
  await openRow(row, { tab: 0 })
  await expect.element(page.getByText('流程信息').last()).toBeVisible()
}

/** The same, where one page has forms of several kinds: their titles tell them apart. */
export async function openTitled(todo: string, title: string, userName?: string) {
  await openWaiting(todo, userName)
  await expect.element(heading(title)).toBeVisible()
}
