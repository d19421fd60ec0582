import { chromium, type Browser, type Page } from 'playwright-core'
import { build, preview, type PreviewServer } from 'vite'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { findChromium } from '../scripts/chromium.mjs'

let server: PreviewServer
let browser: Browser
let page: Page
let address: string

beforeAll(async () => {
  const outDir = 'node_modules/.journey'
  await build({ logLevel: 'error', build: { outDir, emptyOutDir: true } })
  server = await preview({ logLevel: 'error', build: { outDir }, preview: { port: 0 } })
  address = server.resolvedUrls!.local[0]!
  browser = await chromium.launch({ executablePath: findChromium() })
}, 120_000)
afterAll(async () => {
  await browser?.close()
  await server?.close()
})

beforeEach(async () => {
  await fetch(`${address}sample/reset`, { method: 'POST' })
  page = await open()
})

async function open(launch = '') {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, reducedMotion: 'reduce' })
  const opened = await context.newPage()
  opened.setDefaultTimeout(10_000)
  await opened.goto(`${address}${launch}`)
  return opened
}

const tap = (name: string, on = page) => on.getByRole('button', { name, exact: true }).last().tap()

async function signIn(userName: string, on = page) {
  await on.getByPlaceholder('账号').fill(userName)
  await on.getByPlaceholder('登录密码').fill(userName === 'weak' ? '123456' : 'Sample@123')
  await on.getByRole('checkbox').check()
  await tap('登录', on)
  const unit = on.getByRole('dialog').getByText('示例建设集团有限公司')
  const home = on.getByText('工作台')
  await expect.poll(async () => (await unit.isVisible()) || (await home.isVisible())).toBe(true)
  if (await unit.isVisible()) await unit.tap()
  await home.waitFor()
}

test('signed out a start leads to the sign-in, signed in to where the launch points', async () => {
  await page.getByText('欢迎登录').waitFor()
  await signIn('engineer')
  await page.goto(`${address}?launch={"type":"todo"}`)
  await page.getByRole('heading', { name: '待办事项' }).waitFor()
  await page.reload()
  await page.goto(`${address}?launch=nonsense`)
  await page.getByText('工作台').waitFor()
})

test('one files a task, the other finds it, agrees and goes on to the next item', async () => {
  await signIn('engineer')
  await page.getByRole('button', { name: '任务安排' }).tap()
  await page.getByPlaceholder('请输入').fill('清理东侧塔吊基础积水')
  await page.getByRole('button', { name: '截止日期' }).tap()
  await tap('确定')
  for (const [field, name] of [['责任人', '赵铁柱'], ['确认人', '林国栋']] as const) {
    await page.getByRole('button', { name: field }).tap()
    await page.getByPlaceholder('输入姓名或岗位关键字').last().fill(name)
    await page.getByText(name).last().tap()
    await page.getByRole('button', { name: /^确认/ }).last().tap()
  }
  await tap('提交')
  await tap('确定')
  await page.getByText('清理东侧塔吊基础积水').waitFor()

  const other = await open()
  await signIn('manager', other)
  await other.getByRole('button', { name: /待办事项/ }).tap()
  await other.getByText('清理东侧塔吊基础积水').tap()
  await other.getByText('流程信息').waitFor()
  await tap('同意', other)
  await tap('确定', other)
  await tap('提交并下一条', other)
  await other.getByText('提交成功').waitFor()
  // In place of the form stands the next item's.
  await other.getByText('清理东侧塔吊基础积水', { exact: true }).waitFor({ state: 'hidden' })
})

test('without a network there is a message and nothing is lost', async () => {
  await signIn('engineer')
  await page.getByRole('button', { name: '任务安排' }).tap()
  await page.getByPlaceholder('请输入').fill('断网时写的内容')
  await page.context().setOffline(true)
  await tap('保存')
  await page.getByText('您的设备没有联网').waitFor()
  await page.context().setOffline(false)
  expect(await page.getByPlaceholder('请输入').inputValue()).toBe('断网时写的内容')
})

test('a sign-in that has ended leads back to the sign-in page, once', async () => {
  await signIn('engineer')
  await fetch(`${address}sample/answer`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ path: '/app/waitingProcessThing/appGetList', answer: 401 }),
  })
  await page.getByRole('button', { name: /待办事项/ }).tap()
  await page.getByText('用户认证失败，请重新登录！').waitFor()
  await page.getByText('欢迎登录').waitFor()
})
