import { expect, test } from 'vitest'
import { signIn, useBuiltApp } from './builtApp'
import { buyPhone } from './phone'

useBuiltApp()

test('the packaged app starts, and its user stays signed in', async () => {
  const phone = await buyPhone()
  await signIn(await phone.start(), 'engineer')
  expect(phone.optionsOf('SplashScreen.hide')).toHaveLength(1)
  const page = await phone.start()
  await page.getByText('工作台').waitFor()
})

test('a phone whose web view is too old says what to update', async () => {
  const phone = await buyPhone()
  await phone.context.addInitScript(() => Reflect.deleteProperty(Array.prototype, 'at'))
  const page = await phone.start()
  await page.getByText('请先更新手机').waitFor()
  await expect.poll(() => phone.optionsOf('SplashScreen.hide')).toHaveLength(1)
})
