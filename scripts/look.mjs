// Opens a page and takes its picture, to see what a user sees.
//   node scripts/look.mjs /pages/car/index?id=1 [--as engineer] [--to picture.png] [--size 360x640]
//     [--tap 'text=列表' …] [--type 'selector=text' …] [--wait 800] [--offline] [--large]
//   node scripts/look.mjs --todo leave_apply [--as 赵铁柱] …   what waits for the user, by its flow code or a part of its title
// Each run has a server and sample data of its own, so several can look side by side.
// With --at http://127.0.0.1:5173 it looks at an app that runs already, and at what was done there.
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { createServer } from 'vite'
import { findChromium } from './chromium.mjs'

// Also where `.env.local` names a real server: that gets no sample passwords.
process.env.APP_SERVER = ''

const given = process.argv.slice(2)
const option = (name, fallback) => (given.includes(`--${name}`) ? given[given.indexOf(`--${name}`) + 1] : fallback)
const address = given[0]?.startsWith('/') ? given[0] : undefined
const [width, height] = option('size', '390x844').split('x').map(Number)

// Nothing is watched: whoever changes a file meanwhile looks again.
const server = given.includes('--at') ? undefined : await createServer({ logLevel: 'error', server: { port: 0, hmr: false, watch: null } })
await server?.listen()
const origin = option('at', server?.resolvedUrls.local[0])

const browser = await chromium.launch({ executablePath: findChromium() })
const page = await browser.newPage({ viewport: { width, height }, hasTouch: true, isMobile: true, deviceScaleFactor: 2, reducedMotion: 'reduce' })
const told = new Set()
/** Prints each fault once, without its stack. */
const tell = (text) => {
  const line = text.split('\n').slice(0, 2).join(' ').slice(0, 300)
  if (!told.has(line)) console.log(line)
  told.add(line)
}
page.on('console', (message) => ['error', 'warning'].includes(message.type()) && tell(message.text()))
page.on('pageerror', (error) => tell(error.stack ?? error.message))

const underWay = new Set()
let lastStir = 0
for (const event of ['request', 'requestfinished', 'requestfailed']) {
  page.on(event, (request) => {
    underWay[event === 'request' ? 'add' : 'delete'](request)
    lastStir = Date.now()
  })
}
/** Waits until every request of the page has its answer, and a moment longer for the drawing. */
async function settle() {
  const start = Date.now()
  do await page.waitForTimeout(100)
  while (Date.now() - start < 20_000 && (underWay.size || Date.now() - Math.max(start, lastStir) < 400))
}

await page.goto(origin)
await page.waitForSelector('.page-layer')
// As a phone whose user has set larger type.
if (given.includes('--large')) await page.addStyleTag({ content: 'html { text-size-adjust: 130% !important }' })
const account = option('as', 'manager')
if (account !== 'nobody') {
  await page.evaluate(async (userName) => {
    const [{ post }, { startSession }, { restartAt }] = await Promise.all([
      import('/src/common/request.ts'),
      import('/src/account/session.ts'),
      import('/src/platform/pages/index.ts'),
    ])
    const password = userName === 'weak' ? '123456' : 'Sample@123'
    const { data } = await post('/appLogin', { userName, password })
    const { data: units } = await post('/listLoginUnitList', { userName })
    startSession(data, data.unitBelongType, units)
    restartAt('/pages/index/index')
  }, account)
}
if (address) {
  await page.evaluate(async (text) => {
    const { openPage, readAddress } = await import('/src/platform/pages/index.ts')
    const to = readAddress(text)
    if (!to) throw new Error(`No page ${text}`)
    openPage(to.route, to.query)
  }, address)
}
const wanted = option('todo')
if (wanted) {
  const others = await page.evaluate(async (text) => {
    const [{ WAITING_LIST }, { post }, { openListed }] = await Promise.all([
      import('/src/api/index.ts'),
      import('/src/common/request.ts'),
      import('/src/todo/navigator.ts'),
    ])
    const query = { type: 0, noPage: true }
    const { data: rows } = await post(WAITING_LIST, query)
    const row = rows.find(({ businessCode }) => businessCode === text) ?? rows.find(({ title }) => title.includes(text))
    if (!row) return rows.map(({ businessCode, title }) => `${businessCode}  ${title}`)
    await openListed(row, rows, query)
  }, wanted)
  if (others) {
    console.error([`Nothing of ${wanted} waits for ${account}, but:`, ...others].join('\n  '))
    process.exit(1)
  }
}
await settle()
// What a user does, in the order given.
for (const [index, word] of given.entries()) {
  const value = given[index + 1]
  if (word === '--offline') await page.context().setOffline(true)
  if (word === '--tap') await page.locator(value).last().tap({ timeout: 5000 })
  if (word === '--type')
    await page
      .locator(value.slice(0, value.lastIndexOf('=')))
      .last()
      .fill(value.slice(value.lastIndexOf('=') + 1))
  if (word === '--tap') await settle()
}
await page.waitForTimeout(Number(option('wait', 100)))
const file = option('to', join(tmpdir(), `look-${process.pid}.png`))
await page.screenshot({ path: file })
console.log(file)
await browser.close()
await server?.close()
