/*
 * Opens the borrowing page on a test server and checks which team it fills in for the current
 * project. The sign-in comes first, then a project is kept, and only then is the page shown.
 */
import { page } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import { post } from '@/common/request'
import { keep, store, type Engineering } from '@/store'
import { field, freshServer, showPage, signIn } from '../../../tests/screen'

beforeEach(freshServer)

test.each([
  ['罗大锤', ['杭州众诚劳务有限公司', '杭州众诚劳务有限公司', '杭州众诚劳务有限公司']],
  // The group's staff take material for the project's department, which they choose.
  ['engineer', ['请选择', '请选择', '请选择']],
])("%s finds the team of each project chosen, where it is the only one or the former project's", async (user, teams) => {
  await signIn(user)
  const { data: projects } = await post<Engineering[]>(api.engineeringInfo_info, { noPage: true })
  keep('engineerInfo', projects[0]!)
  showPage('/pages/purchase/borrowMgmt/index')
  // The page stays open while the project changes. Its code has to be on the screen before the
  // team is read, or the former project's team could pass for the new one.
  for (const [place, team] of teams.entries()) {
    keep('engineerInfo', projects[place]!)
    await expect.element(page.getByText(projects[place]!.engineeringCode!, { exact: true })).toBeVisible()
    await expect.element(field('借用班组')).toHaveTextContent(team)
  }
})

test('with two teams there is a choice to make', async () => {
  await signIn('罗大锤')
  const { data: projects } = await post<Engineering[]>(api.engineeringInfo_info, { noPage: true })
  keep('engineerInfo', projects[1]!)
  // The choice by index depends on the server's order, so the name is checked too.
  expect(store.engineerInfo.engineeringName).toBe('锦绣新城')
  showPage('/pages/purchase/borrowMgmt/index')
  await expect.element(field('借用班组')).toHaveTextContent('请选择')
})
