/*
 * Runs the pages for switching, ending and forgetting accounts in a browser, against a sample
 * server that starts afresh before each test. Each test begins signed in as one user whose account
 * the phone remembers. Answers are scripted or held back where a refusal or a moment of waiting
 * matters, and the outcome is read from the requests, the open pages, the store and the storage.
 */
import { page } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { appSwitchAccount, clientAccoun_delete, logOff, loginOut } from '@/api'
import { rememberAccount, rememberedAccount } from '@/account/rememberedAccount'
import { pages, pressBack } from '@/platform/pages'
import { readStorage, writeStorage } from '@/platform/storage'
import { keep, store } from '@/store'
import { answerWith, button, freshServer, release, requestsOf, showPage, signIn } from '../../../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('engineer')
  // The id that the request for switching is expected to carry later on.
  keep('systemInfo', { cid: 'this phone', platform: 'android' })
  rememberAccount('engineer', 'Sample@123')
})

const cell = (name: string) => page.getByText(name, { exact: true })
const openRoutes = () => pages.map(({ route }) => route)
/**
 * Goes from a name to the row around it, so that a click meets the button of that person. The name
 * has to be on the page already, since element() doesn't wait.
 */
const rowOf = (name: string) => page.elementLocator(cell(name).element().closest('.van-cell')!)

test('another account of this phone is signed in without its password', async () => {
  showPage('/pages/index/model/Me/model/SwitchAccount')
  await expect.element(cell('当前登录')).toBeVisible()
  await answerWith(appSwitchAccount, { answer: { code: 500, msg: '账号已停用' } })
  await rowOf('孙小弱').getByRole('button').click()
  await expect.element(page.getByText('账号已停用')).toBeVisible()
  expect(store.user.nickName).toBe('李建军')

  // While the answer is held, the switch is under way, and pressing back must not leave the page.
  await answerWith(appSwitchAccount, { held: true })
  await rowOf('孙小弱').getByRole('button').click()
  // The refused try counts too, so the second request is the held one.
  await expect.poll(() => requestsOf(appSwitchAccount)).toHaveLength(2)
  expect(pressBack()).toBe('stays')
  await release()
  await vi.waitFor(() => expect(openRoutes()).toEqual(['pages/index/index']))
  expect(store.user.nickName).toBe('孙小弱')
  const sent = (await requestsOf(appSwitchAccount)).at(-1)!
  expect(sent).toMatchObject({ userName: 'weak', ignorePassword: true, cid: 'this phone', unitId: '1001' })
  expect(sent).not.toHaveProperty('password')
})

test("an account with suppliers' units only can't be switched to", async () => {
  showPage('/pages/index/model/Me/model/SwitchAccount')
  await expect.element(cell('钱多福')).toBeVisible()
  await rowOf('钱多福').getByRole('button').click()
  await expect.element(page.getByText('无企业！')).toBeVisible()
  expect(store.user.nickName).toBe('李建军')
})

test('deleting the record of the present account signs it out, that of another does not', async () => {
  showPage('/pages/index/model/Me/model/SwitchAccount')
  await button('账号管理').click()
  // With signing out held, the page stays open for both rounds. Two open pages after each deletion
  // show that nobody has been sent to the login page yet; that follows the release.
  await answerWith(loginOut, { held: true })
  for (const name of ['孙小弱', '李建军']) {
    await rowOf(name).getByRole('button').click()
    await button('确定').click()
    await expect.element(cell(name)).not.toBeInTheDocument()
    expect(openRoutes()).toHaveLength(2)
  }
  await release()
  await vi.waitFor(() => expect(openRoutes()).toEqual(['pages/login/login']))
  expect(await requestsOf(clientAccoun_delete)).toHaveLength(2)
})

test('an account ends after its agreement and a question, and the phone forgets it', async () => {
  const { userId } = store.user
  showPage('/pages/index/model/Me/model/LogOff')
  await button('注销').click()
  await button('同意').click()
  await expect.element(page.getByRole('checkbox')).toBeChecked()
  // Agreeing ticks the box but sends nothing yet.
  expect(await requestsOf(logOff)).toEqual([])

  // The refusal serves the first round only. The second asks again and succeeds, which makes two
  // equal requests.
  await answerWith(logOff, { answer: { code: 500, msg: '还有未结束的流程' } })
  for (const outcome of ['还有未结束的流程', '已注销']) {
    await button('注销').click()
    await button('确定').click()
    await expect.element(page.getByText(outcome, { exact: true })).toBeVisible()
  }
  await vi.waitFor(() => expect(openRoutes()).toEqual(['pages/login/login']))
  expect(await requestsOf(logOff)).toEqual([
    { id: userId, status: '1' },
    { id: userId, status: '1' },
  ])
  // Ending an account doesn't also send a request to sign out.
  expect(await requestsOf(loginOut)).toEqual([])
  expect([rememberedAccount().userName, readStorage('user')]).toEqual(['', undefined])
})

test('clearing the cache forgets the account and the side of the confirming button, and nothing else', async () => {
  // Set to the other side first, so that the return to the right can be seen.
  writeStorage('confirmType', 'left')
  showPage('/pages/index/model/Me/model/Setting')
  await cell('清除缓存').click()
  await button('确认').click()
  await vi.waitFor(() => expect(rememberedAccount().userName).toBe(''))
  expect([readStorage('confirmType'), readStorage('user')?.nickName]).toEqual(['right', '李建军'])
})
