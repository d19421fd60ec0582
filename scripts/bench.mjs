// On a slow phone: how much the sign-in page weighs and how soon it can be used, against a bare page
// with two fields and a button, measured in turns; and how soon a tap has drawn a form, and an order of 200 lines.
// Whatever else the machine does only ever adds time: of many runs the quickest counts.
import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import { extname, join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright-core'
import { build, preview } from 'vite'
import { findChromium } from './chromium.mjs'

// Also where `.env.local` names a real server: that gets no sample passwords.
process.env.APP_SERVER = ''

const runs = 8
const slow = { offline: false, latency: 150, downloadThroughput: (1.6 * 1024 * 1024) / 8, uploadThroughput: (0.75 * 1024 * 1024) / 8 }
const types = { '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css', '.svg': 'image/svg+xml' }

async function serve(folder) {
  const server = createServer((request, response) => {
    const path = new URL(request.url, 'http://localhost').pathname
    try {
      const file = join(folder, path === '/' ? 'index.html' : path)
      response.writeHead(200, { 'Content-Type': types[extname(file)] ?? 'application/octet-stream', 'Content-Encoding': 'gzip' })
      response.end(gzipSync(readFileSync(file)))
    } catch {
      response.writeHead(404).end()
    }
  })
  await new Promise((resolve) => server.listen(0, '127.0.0.1', resolve))
  return server
}

async function open(browser, origin) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  let bytes = 0
  devtools.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength))
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', slow)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const start = performance.now()
  await page.goto(origin, { waitUntil: 'commit' })
  await page.locator('input[type=password]').click()
  const time = performance.now() - start
  // What else comes after the page can be used still counts as its weight.
  await page.waitForLoadState('networkidle')
  await context.close()
  return { bytes, time }
}

const quickest = (times) => Math.min(...times)

/** Opens the pages of some folders in turns. */
async function measure(browser, folders) {
  const servers = await Promise.all(folders.map(serve))
  const results = folders.map(() => [])
  for (let run = 0; run < runs; run++) {
    for (const [index, server] of servers.entries()) results[index].push(await open(browser, `http://127.0.0.1:${server.address().port}`))
  }
  for (const server of servers) server.close()
  return results.map((opened) => ({ bytes: quickest(opened.map(({ bytes }) => bytes)), time: quickest(opened.map(({ time }) => time)) }))
}

/** A page on which somebody has signed in, on a phone that is slow from then on. */
async function signIn(browser, origin, name) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, reducedMotion: 'reduce' })
  const page = await context.newPage()
  await page.goto(origin)
  await page.getByPlaceholder('账号').fill(name)
  await page.getByPlaceholder('登录密码').fill('Sample@123')
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登录', exact: true }).tap()
  const entry = page.getByRole('button', { name: '任务安排' })
  await entry.or(page.getByRole('dialog').getByText('示例建设集团有限公司')).first().waitFor()
  if (!(await entry.isVisible())) await page.getByRole('dialog').getByText('示例建设集团有限公司').tap()
  await entry.waitFor()
  // A user has to look for an entry first. Meanwhile the page fetches the code that forms share.
  await page.waitForTimeout(4000)
  await (await context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return page
}

/** Opens a form from the home page again and again: milliseconds from each tap until the form is drawn. */
async function openForms(browser, origin) {
  const page = await signIn(browser, origin, 'engineer')
  const entry = page.getByRole('button', { name: '任务安排' })
  const times = []
  for (let run = 0; run <= runs; run++) {
    // The page itself tells when the form is drawn: asking it again and again would slow it down.
    const drawn = page.evaluate(
      () =>
        new Promise((done) => {
          let tapped
          document.addEventListener('pointerup', ({ timeStamp }) => (tapped = timeStamp), { capture: true, once: true })
          const observer = new MutationObserver(() => {
            if (!document.querySelector('.page-layer:not(.covered) textarea')) return
            observer.disconnect()
            // The next frame begins when this one is drawn. A timer would also wait for what the app leaves for later.
            requestAnimationFrame(() => requestAnimationFrame(() => done(performance.now() - tapped)))
          })
          observer.observe(document.body, { childList: true, subtree: true })
        }),
    )
    await entry.tap()
    times.push(await drawn)
    await page.waitForTimeout(1500)
    await page.getByRole('button', { name: '返回', exact: true }).last().tap()
    await page.waitForTimeout(1500)
  }
  await page.context().close()
  return { first: times[0], again: quickest(times.slice(1)) }
}

/** Opens an order of 200 lines again and again: milliseconds from the tap to the last change on the screen, and the longest in which no tap would be answered. */
async function openOrder(browser, origin) {
  const page = await signIn(browser, origin, '许材良')
  await page.route('**/materialSet/getInfo/*', async (route) => {
    const response = await route.fetch()
    const answer = await response.json()
    const [line] = answer.data.purchasePlanCategoryInfoList
    answer.data.purchasePlanCategoryInfoList = Array.from({ length: 200 }, (_, index) => ({ ...line, id: String(index) }))
    await route.fulfill({ response, json: answer })
  })
  await page.getByRole('button', { name: '待办事项' }).tap()
  const order = page.getByText('工料机采购').first()
  const opened = []
  for (let run = 0; run < runs; run++) {
    await order.waitFor()
    await page.waitForTimeout(1500)
    const drawn = page.evaluate(
      () =>
        new Promise((done) => {
          let tapped
          let last
          const tasks = []
          document.addEventListener('pointerup', ({ timeStamp }) => (tapped = timeStamp), { capture: true, once: true })
          new PerformanceObserver((list) => tasks.push(...list.getEntries())).observe({ type: 'longtask' })
          new MutationObserver(() => requestAnimationFrame(() => requestAnimationFrame((now) => (last = now)))).observe(document.body, {
            childList: true,
            subtree: true,
          })
          setTimeout(
            () => done({ time: last - tapped, frozen: Math.max(...tasks.filter(({ startTime }) => startTime > tapped).map(({ duration }) => duration)) }),
            5000,
          )
        }),
    )
    await order.tap()
    opened.push(await drawn)
    await page.getByRole('button', { name: '返回', exact: true }).last().tap()
  }
  await page.context().close()
  return { time: quickest(opened.map(({ time }) => time)), frozen: quickest(opened.map(({ frozen }) => frozen)) }
}

const outDir = join(process.cwd(), 'node_modules/.bench')
await build({ configFile: false, root: 'scripts/bare', logLevel: 'error', build: { outDir: `${outDir}/bare`, emptyOutDir: true } })
await build({ logLevel: 'error', build: { outDir: `${outDir}/app`, emptyOutDir: true } })

const browser = await chromium.launch({ executablePath: findChromium() })
const [bare, app] = await measure(browser, [`${outDir}/bare`, `${outDir}/app`])
const server = await preview({ logLevel: 'error', build: { outDir: `${outDir}/app` }, preview: { port: 0 } })
const [origin] = server.resolvedUrls.local
const forms = await openForms(browser, origin)
const order = await openOrder(browser, origin)
await server.close()
await browser.close()

const show = (name, { bytes, time }) => console.log(`${name.padEnd(14)} ${(bytes / 1024).toFixed(0).padStart(4)} KB  ${(time / 1000).toFixed(2)} s`)
show('Bare page', bare)
show('Sign-in page', app)
console.log(`Ratio          ${(app.bytes / bare.bytes).toFixed(2)}     ${(app.time / bare.time).toFixed(2)}     (aim: 1.2 or less)`)
console.log(`A form         ${forms.first.toFixed(0)} ms at first, ${forms.again.toFixed(0)} ms again     (aim: 300 and 100 or less)`)
console.log(`200 lines      ${order.time.toFixed(0)} ms, frozen for ${order.frozen.toFixed(0)} ms     (aim: 1000 and 300 or less)`)
