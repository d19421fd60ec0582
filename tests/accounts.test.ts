/*
 * Drives the app in a phone page as four kinds of user, from sign-in to sign-out. Each test opens
 * its own page and goes by the texts on screen, waiting for one that proves a step is done before
 * it reads tabs or counts buttons. Network failures are set up just before the tap that has to
 * meet them.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { cutAt, enter, openPhone, signIn, start, tap, tell, useBuiltApp } from './builtApp'

useBuiltApp()

const small = { width: 360, height: 640 }
/**
 * Takes the tabs as they are at that moment, without waiting, so callers first wait for a sign of
 * the new page or poll.
 */
const tabs = (page: Page) => page.getByRole('tab').allInnerTexts()
const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).tap()
const header = (page: Page) => page.locator('.select-unit-product').innerText()

async function signOut(page: Page, { offline = false } = {}) {
  await openTab(page, '我的')
  await tap(page, '退出登录')
  await page.getByText('是否退出登录？').waitFor()
  // Switched only once the question is on screen, so just the confirmed sign-out meets the missing
  // network; the welcome text must appear all the same.
  await page.context().setOffline(offline)
  await tap(page, '确认')
  await page.getByText('欢迎登录').waitFor()
}

test('the manager chooses a unit, goes on in another, and leaves', async () => {
  const page = await openPhone()
  await enter(page, 'manager')
  await page.getByText('示例装饰有限公司').tap()
  await page.getByText('该企业服务已到期，请联系管理员！').waitFor()
  await page.getByText('示例建设集团有限公司').tap()
  await page.getByRole('tab', { name: '报表' }).waitFor()
  expect(await tabs(page)).toEqual(['工作台', '消息', '报表', '通讯录', '我的'])

  await page.getByText('示例建设集团有限公司').tap()
  await cutAt(page, '/switchUnitProduct')
  await page.getByText('供应链协同').tap()
  await page.getByText('请求失败').waitFor()
  // After the failed switch a fresh start must still show the former unit, which proves that the
  // choice was not kept halfway.
  await start(page)
  expect(await header(page)).toContain('示例建设集团有限公司')
  await page.getByRole('button', { name: '用车申请' }).waitFor()

  await page.getByText('示例建设集团有限公司').tap()
  await page.getByText('供应链协同').tap()
  // Polled because the five tabs of the former unit can still be there right after the tap.
  await expect.poll(() => tabs(page)).toEqual(['工作台', '我的'])
  expect(await header(page)).toContain('恒远建材有限公司')
  await signOut(page)
  expect(await page.getByPlaceholder('账号').inputValue()).toBe('manager')
})

test('the site engineer signs in again where the network failed, finds a colleague, and gets out without a network', async () => {
  const page = await openPhone(small)
  await page.context().setOffline(true)
  await enter(page, 'engineer')
  await page.getByText('您的设备没有联网').waitFor()
  await page.context().setOffline(false)
  await cutAt(page, '/appLogin')
  await tap(page, '登录')
  await page.getByText('请求失败').waitFor()
  await tap(page, '登录')
  await page.getByRole('tab', { name: '通讯录' }).waitFor()
  expect(await tabs(page)).toEqual(['工作台', '消息', '通讯录', '我的'])

  await openTab(page, '通讯录')
  // The initials of the colleague's name in pinyin are enough to find him.
  await page.getByPlaceholder('请输入搜索关键词').fill('zmy')
  await page.getByText('周明远').tap()
  await page.getByText('拨打电话').waitFor()
  await tap(page, '返回')

  await signOut(page, { offline: true })
})

test('a supplier has orders, and nothing of the group', async () => {
  const page = await openPhone(small)
  await signIn(page, 'supplier')
  expect(await tabs(page)).toEqual(['工作台', '我的'])
  await page.getByRole('button', { name: '采购订单' }).waitFor()
  // A count of zero would also hold on a page still loading, hence the wait for the orders button
  // before it.
  expect(await page.getByRole('button', { name: /AI助手|更多/ }).count()).toBe(0)
  await openTab(page, '我的')
  expect(await page.getByText('切换账号').count()).toBe(0)
  await signOut(page)
})

test('a weak password is warned of, and at the sixth sign-in it has to be changed', async () => {
  const page = await openPhone(small)
  await signIn(page, 'weak')
  await page.getByText('剩余登录次数为5次').waitFor()
  await signOut(page)
  // The sign-in above was the first and these four are the second to fifth, so the next one
  // through the page is the sixth.
  for (let times = 2; times < 6; times++) await tell('ivoracs/appLogin', { userName: 'weak', password: '123456' })

  await enter(page, 'weak')
  await page.getByText('登录次数已用完').waitFor()
  // Neither a restart nor a launch target may lead past the forced change, and there is no button
  // to go back.
  await start(page, '?launch={"type":"todo"}')
  await page.getByText('登录次数已用完').waitFor()
  expect(await page.getByRole('button', { name: '返回' }).count()).toBe(0)

  const fields = ['请输入旧密码', '请输入新密码', '请再次确认新密码'].map((text) => page.getByPlaceholder(text))
  for (const [index, text] of ['123456', 'Better@456', 'Better@456'].entries()) await fields[index]!.fill(text)
  await page.context().setOffline(true)
  await tap(page, '确认')
  await page.getByText('您的设备没有联网').waitFor()
  // The failed attempt must keep what was typed, as the second confirmation sends it without
  // filling the fields again.
  expect(await fields[1]!.inputValue()).toBe('Better@456')
  await page.context().setOffline(false)
  await tap(page, '确认')
  await page.getByText('欢迎登录').waitFor()

  await enter(page, 'weak')
  await page.getByText('账号或密码错误').waitFor()
  await signIn(page, 'weak', 'Better@456')
  await signOut(page)
})
