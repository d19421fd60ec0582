/*
 * Walks through the start, the sign-in and the two ways in which saving can be cut short, by
 * network and by session, in the built app. Every test gets a newly opened phone that is signed
 * out, and signs in itself where it needs to. One test weighs what the sign-in page loads against
 * a minimal page that it builds on the spot.
 */
import { gzipSync } from 'node:zlib'
import type { Page } from 'playwright-core'
import { build, type Rolldown } from 'vite'
import { beforeEach, expect, test } from 'vitest'
import { addVoraTaskArrangement } from '@/api'
import { enter, field, openPhone, signIn, start, tap, tell, useBuiltApp } from './builtApp'

useBuiltApp()

/**
 * Each file is compressed by itself, as files travel one by one.
 */
const weigh = (files: (string | Uint8Array)[]) => files.reduce((sum, file) => sum + gzipSync(file).length, 0)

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

test('the sign-in page fetches hardly more than a bare page', async () => {
  const define = { 'process.env.NODE_ENV': '"production"' }
  const bare = await build({ configFile: false, root: 'scripts/bare', logLevel: 'error', define, build: { write: false } })
  const least = (bare as Rolldown.RolldownOutput).output.map((file) => (file.type === 'chunk' ? file.code : file.source))
  await page.waitForLoadState('networkidle')
  const fetched = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
  // Fetched once more from Node, which unpacks compressed replies, so both sides are weighed from
  // their plain bytes.
  const files = await Promise.all(fetched.map(async (url) => new Uint8Array(await (await fetch(url)).arrayBuffer())))
  // If the bare page weighs 100 kB, the sign-in page must stay below 120 kB.
  expect(weigh(files) / weigh(least)).toBeLessThan(1.2)
})

test('without a network there is a message and nothing is lost', async () => {
  await signIn(page, 'engineer')
  await page.getByRole('button', { name: '任务安排' }).tap()
  await field(page, '任务描述').fill('断网时写的内容')
  await page.context().setOffline(true)
  await tap(page, '保存')
  await page.getByText('您的设备没有联网').waitFor()
  await page.context().setOffline(false)
  expect(await field(page, '任务描述').inputValue()).toBe('断网时写的内容')
})

test('a sign-in that has ended leads back to the sign-in page, once, and that to the form with what was typed', async () => {
  await signIn(page, 'engineer')
  await page.getByRole('button', { name: '任务安排' }).tap()
  await field(page, '任务描述').tap()
  await field(page, '任务描述').fill('登录过期时写的内容')
  await tell('sample/answer', { path: addVoraTaskArrangement, answer: 401 })
  await tap(page, '保存')
  await page.getByText('用户认证失败，请重新登录！').waitFor()
  await page.getByText('欢迎登录').waitFor()

  // `signIn` would wait for the home page, but here the sign-in leads back to the form.
  await enter(page, 'engineer')
  await page.getByText('已恢复上次未保存的内容').waitFor()
  expect(await field(page, '任务描述').inputValue()).toBe('登录过期时写的内容')
})
