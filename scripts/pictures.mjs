// Makes the pictures anew that are kept with the project: the README's, and the iPhone's icon.
//   node scripts/pictures.mjs
import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { findChromium } from './chromium.mjs'
import { signSquare } from './sign.mjs'

const screens = [
  ['/pages/index/index'],
  ['--todo', 'f_reimbursement_bill'],
  ['--todo', 'e_daily_inspect'],
  ['/pages/index/index', '--tap', 'text=报表', '--tap', 'text=资金投入与回收平衡表', '--tap', 'text=统计图分析', '--wait', '1500'],
].map((words) => {
  const file = join(tmpdir(), 'screen.png')
  execFileSync('node', ['scripts/look.mjs', ...words, '--size', '360x680', '--to', file], { stdio: 'inherit' })
  return `<img src="data:image/png;base64,${readFileSync(file, 'base64')}">`
})
const style = 'body { margin: 0; display: flex; gap: 16px } img { width: 0; flex: 1; border: 1px solid #b8c0cb; border-radius: 12px }'

const browser = await chromium.launch({ executablePath: findChromium() })
async function draw(path, width, height, deviceScaleFactor, content) {
  const page = await browser.newPage({ viewport: { width, height }, deviceScaleFactor })
  await page.setContent(`<style>${style}</style>${content}`)
  await page.screenshot({ path, omitBackground: true })
}
// As wide as GitHub shows it, and sharp on a fine screen.
await draw('docs/app.png', 836, 375, 2, screens.join(''))
await draw('scripts/icon.png', 1024, 1024, 1, signSquare(1024, 40))
await browser.close()
