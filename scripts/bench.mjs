// How much the sign-in page weighs and how soon it can be used on a slow phone,
// against a bare page with two fields and a button, measured in one run.
import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import { extname, join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright-core'
import { build } from 'vite'
import { findChromium } from './chromium.mjs'

const runs = 5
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

const median = (values) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]

async function measure(browser, folder) {
  const server = await serve(folder)
  const results = []
  for (let run = 0; run < runs; run++) results.push(await open(browser, `http://127.0.0.1:${server.address().port}`))
  server.close()
  return { bytes: median(results.map(({ bytes }) => bytes)), time: median(results.map(({ time }) => time)) }
}

const outDir = join(process.cwd(), 'node_modules/.bench')
await build({ configFile: false, root: 'scripts/bare', logLevel: 'error', build: { outDir: `${outDir}/bare`, emptyOutDir: true } })
await build({ logLevel: 'error', build: { outDir: `${outDir}/app`, emptyOutDir: true } })

const browser = await chromium.launch({ executablePath: findChromium() })
const bare = await measure(browser, `${outDir}/bare`)
const app = await measure(browser, `${outDir}/app`)
await browser.close()

const show = (name, { bytes, time }) => console.log(`${name.padEnd(14)} ${(bytes / 1024).toFixed(0).padStart(4)} KB  ${(time / 1000).toFixed(2)} s`)
show('Bare page', bare)
show('Sign-in page', app)
console.log(`Ratio          ${(app.bytes / bare.bytes).toFixed(2)}     ${(app.time / bare.time).toFixed(2)}     (aim: 1.5 or less)`)
