/*
 * Follows a forgotten password from the picture code through the text message to the new password,
 * and then signs in with it. The server's answers are set before each button is pressed, so that
 * the refused picture and the slow text message come at the right step.
 */
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { forgetPassword, generatorImageCaptchaCode, listLoginUnitList, sendVerificationCode } from '@/api'
import { answerWith, button, freshServer, release, requestsOf, showPage } from '../../../../tests/screen'

async function fill(values: Record<string, string>) {
  for (const [placeholder, value] of Object.entries(values)) await page.getByPlaceholder(placeholder).fill(value)
}

test('a password is new only when the server says so, and signs in as it was typed; a refused picture gives way to another', async () => {
  await freshServer()
  showPage('/pages/login/login')
  await button('忘记密码？').click()
  await expect.element(page.getByAltText('图片验证码')).toBeVisible()
  // The spaces in the phone number must be gone when it is sent, as the request for the new
  // password shows.
  await fill({ 请输入手机号: ' 138 1003 1676 ', 请输入右侧验证码: '1111' })
  // The answer for the next picture has to be ready before the refusal, which makes the form fetch
  // it.
  await answerWith(generatorImageCaptchaCode, { answer: { data: null, msg: 'data:,next' } })
  await button('获取验证码').click()
  await expect.element(page.getByText('图片验证码错误')).toBeVisible()
  await expect.element(page.getByAltText('图片验证码')).toHaveAttribute('src', 'data:,next')

  // The text message is often there before the answer.
  await answerWith(sendVerificationCode, { held: true })
  await fill({ 请输入右侧验证码: '2468' })
  await button('获取验证码').click()
  // The two entries differ in a full-width exclamation mark and a trailing space, yet count as
  // equal and are sent as Better!123.
  await fill({ 请输入短信验证码: '123456', 请重设密码: 'Better！123 ', 请确认密码: 'Better!123' })
  // The text message request is still held, so finishing is refused and no new password may be
  // sent yet.
  await button('完成').click()
  await expect.element(page.getByText('请勿重复请求')).toBeVisible()
  await release()
  await expect.element(button(/^\d+ 秒后重试$/)).toBeDisabled()
  expect(await requestsOf(forgetPassword)).toEqual([])

  await button('完成').click()
  await expect.element(page.getByText('修改成功')).toBeVisible()
  await expect.element(page.getByText('欢迎登录')).toBeVisible()
  expect(await requestsOf(forgetPassword)).toMatchObject([{ phoneNumber: '13810031676', password: 'Better!123' }])

  // Full-width digits here must be normalised in the same way as when the password was set, or the
  // user could not sign in.
  await fill({ 账号: '13810031676', 登录密码: 'Better！１２３' })
  await page.getByRole('checkbox').click()
  await button('登录').click()
  await expect.poll(() => requestsOf(listLoginUnitList)).toMatchObject([{ password: 'Better!123' }])
})
