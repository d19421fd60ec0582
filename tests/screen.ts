import { cleanup, render } from 'vitest-browser-vue'
import { expect } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import AppShell from '@/AppShell.vue'
// The shell fetches it with the first question, and a test would tap what lies behind meanwhile.
import '@/components/ShowModal/ShowModal.vue'
import '@/pageSource'
import { startSession } from '@/account/session'
import { getEngineerAppList, WAITING_LIST } from '@/api'
import { post, RequestError } from '@/common/request'
import { openPage, restartAt, type QueryInput, type Route } from '@/platform/pages'
import { ui } from '@/platform/ui'
import { keep, store, type Engineering, type TodoRow, type User } from '@/store'
import { forms } from '@/todo/routes'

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

/** Chooses in the sheet that a form's row opens. What is chosen may be read behind it as well. */
export async function pick(label: string, option: string, place = 0) {
  await userEvent.click(field(label).nth(place))
  await userEvent.click(page.getByRole('dialog').getByText(option, { exact: true }).last())
}

/** Agrees to the question before a submit. The sheet below it has a button of the same name, and is there a moment earlier. */
export const agree = async () => {
  await expect.element(page.getByText('确认提交吗？')).toBeVisible()
  await userEvent.click(button('确定'))
}

/** One of the sample accounts, or anybody of the sample data by name. */
export async function signIn(userName: string) {
  const { data } = await post<User>('/appLogin', { userName, password: 'Sample@123' })
  startSession(data, data.unitBelongType, [])
}

/** Makes a project the current one, by its name, as a tap in the header does. */
export async function chooseProject(vagueSearch: string) {
  const { data } = await post<Engineering[]>(getEngineerAppList, { vagueSearch })
  store.isProjectProposed = false
  keep('engineerInfo', data[0]!)
}

/** As the app: the user has been told of a refusal. */
function errorHandler(error: unknown) {
  if (!(error instanceof RequestError)) throw error
}

/** Draws a page as the app does, above another one. What was drawn before goes. */
export function showPage(route: Route, query: QueryInput = {}, below: Route = '/pages/index/components/QrCodeView') {
  cleanup()
  ui.toast = undefined
  restartAt(below)
  openPage(route, query)
  return render(AppShell, { global: { config: { errorHandler } } })
}

/** Opens an item that waits for the signed-in user, by its title, as the to-do centre does. */
export async function openWaiting(title: string) {
  const { data } = await post<TodoRow[]>(WAITING_LIST, { type: 0, vagueSearch: title, noPage: true })
  const { businessId: id, businessCode = '', transactionName = '' } = data[0] ?? {}
  const form = forms[businessCode]
  if (!form) throw new Error(`Nothing about ${title} waits for ${store.user.nickName}`)
  showPage(form.route, { id, ...form.query, handleType: '待处理', businessCode, transactionName })
  await expect.element(page.getByText('流程信息')).toBeVisible()
}

/** Chooses somebody in a form's row. */
export async function choosePerson(label: string, nickName: string) {
  await userEvent.click(field(label))
  await userEvent.fill(page.getByPlaceholder('输入姓名或岗位关键字').last(), nickName)
  await userEvent.click(page.getByRole('dialog').getByText(nickName).last())
  await userEvent.click(button(/^确认/))
}
