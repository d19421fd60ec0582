import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'

/** The Chromium to test with: `CHROMIUM`, the test tool's own, or one on the PATH. */
export function findChromium() {
  // Not `chromium-browser`: on Ubuntu that only says where to get the real one.
  const names = ['chromium', 'google-chrome', 'google-chrome-stable']
  const onPath = (process.env.PATH ?? '').split(delimiter).flatMap((folder) => names.map((name) => join(folder, name)))
  return [process.env.CHROMIUM ?? '', chromium.executablePath(), ...onPath].find((file) => file && existsSync(file))
}
