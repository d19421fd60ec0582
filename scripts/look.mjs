// Opens a page of the running app and takes its picture, to see what a user sees.
//   node scripts/look.mjs /pages/car/index?id=1 [--as engineer] [--at http://127.0.0.1:5173] [--to picture.png]
//     [--size 360x640] [--tap 'text=列表' …] [--type 'selector=text' …] [--wait 800] [--offline] [--large]
import { chromium } from 'playwright-core'
import { findChromium } from './chromium.mjs'

const given = process.argv.slice(2)
const option = (name, fallback) => (given.includes(`--${name}`) ? given[given.indexOf(`--${name}`) + 1] : fallback)
const address = given[0]?.startsWith('/') ? given[0] : undefined
const origin = option('at', 'http://127.0.0.1:5173')
const [width, height] = option('size', '390x844').split('x').map(Number)

const browser = await chromium.launch({ executablePath: findChromium() })
const page = await browser.newPage({ viewport: { width, height }, hasTouch: true, isMobile: true, deviceScaleFactor: 2, reducedMotion: 'reduce' })
const told = new Set()
/** Each fault once, without the way to it. */
const tell = (text) => {
  const line = text.split('\n').slice(0, 2).join(' ').slice(0, 300)
  if (!told.has(line)) console.log(line)
  told.add(line)
}
page.on('console', (message) => ['error', 'warning'].includes(message.type()) && tell(message.text()))
page.on('pageerror', (error) => tell(error.stack ?? error.message))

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
await page.waitForTimeout(800)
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
  if (word === '--tap') await page.waitForTimeout(400)
}
await page.waitForTimeout(Number(option('wait', 500)))
const file = option('to', '/tmp/look.png')
await page.screenshot({ path: file })
console.log(file)
await browser.close()
