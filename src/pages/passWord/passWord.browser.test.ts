/*
 * Changes a password in the browser and checks what the page refuses, what it sends and where it
 * leads. Each test begins signed in on a fresh server. The page checks the entries itself first,
 * so a mistake in typing leaves no request behind, while a weak password is turned down with the
 * form kept as it was.
 */
import { page } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { loginOut, updatePassWord } from '@/api'
import { pages, pressBack } from '@/platform/pages'
import { keep, store } from '@/store'
import { button, freshServer, requestsOf, showPage, signIn } from '../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('engineer')
})

const route = '/pages/passWord/passWord'
const passwords = async (oldPassword: string, password: string, confirmPassword = password) => {
  await page.getByPlaceholder('请输入旧密码').fill(oldPassword)
  await page.getByPlaceholder('请输入新密码').fill(password)
  await page.getByPlaceholder('请再次确认新密码').fill(confirmPassword)
  await page.getByRole('button', { name: '确认', exact: true }).click()
}

// The three fields are first left empty, then filled with a confirmation that differs in its last
// character.
test('what was typed twice must be the same, and stays out of the log', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  showPage(route)
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expect.poll(() => page.getByText('不能为空').elements().length).toBe(3)
  await passwords('Sample@123', 'Better@123', 'Better@124')
  await expect.element(page.getByText('两次输入密码不一致!')).toBeVisible()
  // These characters occur in all three entries, so one search finds any of them in the warnings.
  expect(JSON.stringify(warn.mock.calls)).not.toContain('@12')
  expect(await requestsOf(updatePassWord)).toEqual([])
})

test('a refused password can be corrected; a new one ends the sign-in', async () => {
  const { userId } = store.user
  showPage(route)
  await passwords('Sample@123', 'weak')
  await expect.element(page.getByText('密码格式不正确')).toBeVisible()
  await expect.element(page.getByPlaceholder('请输入旧密码')).toHaveValue('Sample@123')

  // Full-width characters, as a Chinese keyboard types them, and blanks around the entry are
  // evened out before the two are compared and sent.
  await passwords(' Sample＠１２３ ', 'Better＃123 ', 'Better#123')
  await expect.element(page.getByText('修改成功，请用新密码重新登录')).toBeVisible()
  // The login page has to be the only one left, or a step back would lead into pages of the ended
  // sign-in.
  await vi.waitFor(() => expect(pages.map(({ route }) => route)).toEqual(['pages/login/login']))
  const sent = { oldPassword: 'Sample@123', password: 'Better#123', confirmPassword: 'Better#123', userId }
  expect((await requestsOf(updatePassWord)).at(-1)).toEqual(sent)
  expect(await requestsOf(loginOut)).toEqual([{ userId }])
})

test('without a sign-in left the only other way is out', async () => {
  keep('user', { ...store.user, weakPassword: 0 })
  showPage(route)
  // Takes away the lowest page, so that there is nothing to go back to: the page then shows no
  // arrow, and the back key leaves the app.
  pages.shift()
  await expect.element(page.getByText('请设置密码')).toBeVisible()
  expect(page.getByLabelText('返回').elements()).toHaveLength(0)
  expect(pressBack()).toBe('leave app')
  await page.getByRole('button', { name: '退出登录' }).click()
  await expect.element(page.getByText('是否退出登录？')).toBeVisible()
  await button('确认').click()
  await vi.waitFor(() => expect(pages.at(-1)!.route).toBe('pages/login/login'))
})
