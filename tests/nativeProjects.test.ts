/*
 * Generates the Android and iOS projects in a temporary copy of the repository, has a browser
 * parse their XML, and generates them again over a manifest whose attributes have changed places.
 * The texts read after the first run are the measure for the second. Working on a copy leaves the
 * developer's own native folders alone.
 */
import { execFile } from 'node:child_process'
import { cpSync, mkdtempSync, readdirSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { promisify } from 'node:util'
import { expect, onTestFinished, test } from 'vitest'
import { openBrowser, useBuiltApp } from './builtApp'

useBuiltApp()

/** Files of the native projects that can be read as XML, by their path. */
const readProjects = (folder: string) =>
  ['android', 'ios']
    .flatMap((project) => readdirSync(join(folder, project), { recursive: true, encoding: 'utf8' }).map((file) => join(project, file)))
    .filter((file) => /\.(xml|plist|entitlements|xcprivacy)$/.test(file))
    .map((file) => [file, readFileSync(join(folder, file), 'utf8')] as const)

// The app is built twice, and where Node is older than 22 the phones' tool first gets a newer one.
test('the native projects can be read, and made once more after somebody has moved what stands there', { timeout: 600_000 }, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'native-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  // The pattern is anchored at both ends, so it leaves out `android` at the top, but not a folder
  // of that name further down.
  cpSync('.', folder, { recursive: true, filter: (path) => !/^(node_modules|\.git|\.env\.local|dist|android|ios)$/.test(path) })
  symlinkSync(resolve('node_modules'), join(folder, 'node_modules'))
  const env = { ...process.env, NODE_ENV: 'production', APP_SERVER: 'https://erp.example.com' }
  const make = () => promisify(execFile)(process.execPath, ['scripts/phone.mjs'], { cwd: folder, env })

  await make()
  const files = readProjects(folder)
  const page = await (await openBrowser()).newPage()
  // A browser's parser doesn't throw on bad XML but returns a document with a `parsererror`
  // element.
  const faults = await page.evaluate(
    (all) =>
      all.flatMap(([file, text]) =>
        [...new DOMParser().parseFromString(text, 'text/xml').querySelectorAll('parsererror')].map((fault) => `${file}: ${fault.textContent}`),
      ),
    files,
  )
  expect(faults).toEqual([])

  const manifest = join(folder, 'android/app/src/main/AndroidManifest.xml')
  const text = readFileSync(manifest, 'utf8')
  // Moves the first attribute to the end: `<activity a="1" b="2">` becomes `<activity b="2"
  // a="1">`, which means the same in XML.
  const moved = text.replace(/<(manifest|application|activity) (\S+)([^>]*)>/g, '<$1$3 $2>')
  // Had the pattern matched nothing, the second run would prove nothing.
  expect(moved).not.toBe(text)
  writeFileSync(manifest, moved)
  await make()
  expect(readProjects(folder)).toEqual(files)
})
