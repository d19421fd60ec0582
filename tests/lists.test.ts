/*
 * Opens the first record of each list that the sample users can reach from their home page, and
 * gathers the server's refusals on the way. The loop puts the entry's name into `list`, which the
 * opening steps and the response listener both read. Each round must end on the home page again,
 * since the next entry is tapped there.
 */
import { expect, test } from 'vitest'
import { openPhone, signIn, tap, useBuiltApp } from './builtApp'

useBuiltApp()

/** They lead to no list, to one without records, or to one whose rows are only ticked. */
const otherEntries = /^(请假申请|撤销申请|考勤打卡|工作标准|红线标准|..处罚|进场管理|直接收料|钢筋点数|归还管理|形象进度上报|零工派工|会议室预定)$/

// Many pages in one test: a busy machine takes minutes.
test.each([
  { userName: 'engineer', groups: /./ },
  { userName: 'manager', groups: /经营管理/ },
  { userName: 'manager', groups: /二级管理/, mode: '二级' },
  { userName: 'supplier', groups: /./ },
])('the first record of each list opens: $userName $groups', { timeout: 900_000 }, async ({ userName, groups, mode }) => {
  const page = await openPhone()
  await signIn(page, userName)
  if (mode) {
    await tap(page, '自营')
    await tap(page, mode)
    await tap(page, '确认')
  }
  const group = page.locator('.work-group').filter({ has: page.getByRole('heading', { name: groups }) })
  await group.first().waitFor()
  // Some wait for the project.
  await expect.poll(() => group.locator('.disabled').count()).toBe(0)

  let list = ''
  const refused: string[] = []
  page.on('response', async (response) => {
    const { pathname } = new URL(response.url())
    // Taken before the body is awaited: by then the loop may have gone on to another list, which
    // would get the blame.
    const from = list
    const { code, msg } = pathname.startsWith('/ivoracs/') ? await response.json().catch(() => ({})) : {}
    if (code) refused.push(`${from}: ${pathname} ${msg}`)
  })

  const top = page.locator('.page-layer').last()
  const listTab = top.getByRole('tab', { name: '列表', exact: true })
  const row = top.locator('.paged-rows-row:visible').first()
  async function openFirst() {
    if (/^(安全|质量)巡检$/.test(list)) await page.getByRole('link', { name: '巡检列表' }).tap()
    // Some entries begin with another tab than their list, so whichever shows first, tab or row,
    // tells how to go on.
    await listTab.or(row).first().waitFor()
    if (await listTab.isVisible()) await listTab.tap()
    await row.locator('article').tap()
    // Three layers: home, list and record. Once they are there, `top` means the record.
    await expect.poll(() => page.locator('.page-layer').count()).toBe(3)
    await top
      .locator('form')
      .or(top.getByText(/加载失败|记录不存在/))
      .first()
      .waitFor()
    expect(await top.getByText('部分内容无法显示').count()).toBe(0)
    await tap(page, '返回')
    await tap(page, '返回')
  }
  for (const entry of await group.getByRole('button').all()) {
    // The entry's name is the last line of its button, whatever stands above it.
    list = (await entry.innerText()).split('\n').at(-1)!
    if (otherEntries.test(list)) continue
    await entry.tap()
    await openFirst().catch((cause) => {
      throw new Error(`${list}: its first record does not open`, { cause })
    })
  }
  expect(refused).toEqual([])
})
