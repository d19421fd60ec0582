import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { openPhone, signIn, start, tap, tell, useBuiltApp } from './builtApp'

useBuiltApp()

let page: Page
beforeEach(async () => {
  page = await openPhone()
})

test('signed out a start leads to the sign-in, signed in to where the launch points', async () => {
  await page.getByText('欢迎登录').waitFor()
  await signIn(page, 'engineer')
  await start(page, '?launch={"type":"todo"}')
  await page.getByRole('heading', { name: '待办事项' }).waitFor()
  await page.reload()
  await start(page, '?launch=nonsense')
  await page.getByText('工作台').waitFor()
})

test('one files a task, the other finds it, agrees and goes on to the next item', async () => {
  await signIn(page, 'engineer')
  await page.getByRole('button', { name: '任务安排' }).tap()
  await page.getByPlaceholder('请输入').fill('清理东侧塔吊基础积水')
  await page.getByRole('button', { name: '截止日期' }).tap()
  await tap(page, '确定')
  for (const [field, name] of [['责任人', '赵铁柱'], ['确认人', '林国栋']] as const) {
    await page.getByRole('button', { name: field }).tap()
    await page.getByPlaceholder('输入姓名或岗位关键字').last().fill(name)
    await page.getByText(name).last().tap()
    await page.getByRole('button', { name: /^确认/ }).last().tap()
  }
  await tap(page, '提交')
  await tap(page, '确定')
  await page.getByText('清理东侧塔吊基础积水').waitFor()

  const other = await openPhone()
  await signIn(other, 'manager')
  await other.getByRole('button', { name: /待办事项/ }).tap()
  await other.getByText('清理东侧塔吊基础积水').tap()
  await other.getByText('流程信息').waitFor()
  await tap(other, '同意')
  await tap(other, '确定')
  await tap(other, '提交并下一条')
  await other.getByText('提交成功').waitFor()
  // In place of the form stands the next item's.
  await other.getByText('清理东侧塔吊基础积水', { exact: true }).waitFor({ state: 'hidden' })
})

test('without a network there is a message and nothing is lost', async () => {
  await signIn(page, 'engineer')
  await page.getByRole('button', { name: '任务安排' }).tap()
  await page.getByPlaceholder('请输入').fill('断网时写的内容')
  await page.context().setOffline(true)
  await tap(page, '保存')
  await page.getByText('您的设备没有联网').waitFor()
  await page.context().setOffline(false)
  expect(await page.getByPlaceholder('请输入').inputValue()).toBe('断网时写的内容')
})

test('a sign-in that has ended leads back to the sign-in page, once', async () => {
  await signIn(page, 'engineer')
  await tell('sample/answer', { path: '/app/waitingProcessThing/appGetList', answer: 401 })
  await page.getByRole('button', { name: /待办事项/ }).tap()
  await page.getByText('用户认证失败，请重新登录！').waitFor()
  await page.getByText('欢迎登录').waitFor()
})
