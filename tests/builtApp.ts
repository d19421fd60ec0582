import { chromium, type Browser, type Page } from 'playwright-core'
import { preview, type PreviewServer } from 'vite'
import { afterAll, afterEach, beforeAll, beforeEach, expect, inject } from 'vitest'
import { findChromium } from '../scripts/chromium.mjs'

let server: PreviewServer
let browser: Browser
/** Where the built app and the sample server are. */
export let address: string

/** Each test file has a sample server of its own; each test begins with fresh sample data. */
export function useBuiltApp() {
  beforeAll(async () => {
    server = await preview({ logLevel: 'error', build: { outDir: inject('build') }, preview: { port: 0 } })
    address = server.resolvedUrls!.local[0]!
    browser = await chromium.launch({ executablePath: findChromium() })
  }, 120_000)
  afterAll(async () => {
    await browser?.close()
    await server?.close()
  })
  beforeEach(() => tell('sample/reset'))
  afterEach(() => Promise.all(browser.contexts().map((context) => context.close())))
}

/** Asks the server itself, past the app. */
export const tell = async (path: string, body: object = {}) =>
  (await fetch(`${address}${path}`, { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(body) })).json()

/** The network breaks off at the next request of a path. */
export const cutAt = (page: Page, path: string) => page.route(`**/ivoracs${path}`, (route) => route.abort(), { times: 1 })

/** A browser with the screen of a phone. */
export async function openBrowser({ width = 390, height = 844 } = {}) {
  const context = await browser.newContext({ viewport: { width, height }, hasTouch: true, isMobile: true, reducedMotion: 'reduce' })
  // Tests tap faster than people read, but none of their taps is the second of two quick ones.
  await context.addInitScript(() => {
    let taps = 0
    for (const type of ['click', 'touchend']) addEventListener(type, (tap) => Object.defineProperty(tap, 'timeStamp', { value: ++taps * 1000 }), true)
  })
  return context
}

/** A phone that has just opened the app in its browser. `startPhone` has the packaged app. */
export async function openPhone(size?: { width: number; height: number }) {
  const page = await (await openBrowser(size)).newPage()
  page.setDefaultTimeout(30_000)
  await start(page)
  return page
}
export const start = (page: Page, launch = '') => page.goto(`${address}${launch}`)

/** The last button of that name on the page on top: what that covers is still there. */
export const button = (page: Page, name: string, exact = true) =>
  page.getByRole('button', { name, exact }).and(page.locator(':not([inert] *, .covered *)')).last()
export const tap = (page: Page, name: string) => button(page, name).tap()

/** The control of a form's row on the page on top, by the row's label. */
export const field = (page: Page, label: string) => page.getByLabel(label, { exact: true }).and(page.locator(':not([inert] *, .covered *)')).last()

/** Fills in the sign-in page and sends it off. */
export async function enter(page: Page, userName: string, password = userName === 'weak' ? '123456' : 'Sample@123') {
  await page.getByPlaceholder('账号').fill(userName)
  await page.getByPlaceholder('登录密码').fill(password)
  await page.getByRole('checkbox').check()
  await tap(page, '登录')
}

/** Signs in to the account's usual unit, as far as the home page. */
export async function signIn(page: Page, userName: string, password?: string) {
  await enter(page, userName, password)
  const unit = page.getByRole('dialog').getByText('示例建设集团有限公司')
  const home = page.getByText('工作台')
  await expect.poll(async () => (await unit.isVisible()) || (await home.isVisible()), { timeout: 30_000 }).toBe(true)
  if (await unit.isVisible()) await unit.tap()
  await home.waitFor()
}
