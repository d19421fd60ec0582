/*
 * Opens the team picker through its `show` method and checks whom it marks, what it asks the
 * server and what its promise resolves to. The picker is drawn anew for each test, with three
 * members as the answer until a test sets another. Marks are read from the checked rows on the
 * page.
 */
import '@/styles/base.css'
import { h, ref } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import * as api from '@/api'
import { post } from '@/common/request'
import { ui } from '@/platform/ui'
import SelectTeam from './SelectTeam.vue'

vi.mock('@/common/request', { spy: true })

const team = { supplierId: 's1', supplierName: '杭州众诚劳务有限公司', supplierType: '泥工班组' }
const members = [
  { id: '1', userId: 'u1', name: '罗大锤', type: '班组长', phone: '13957101001', ...team },
  { id: '2', userId: 'u2', name: '毕小砖', type: '组员', phone: '13957101002', ...team },
  { id: '3', userId: 'u3', name: '郝铁筋', type: '班组长', supplierId: 's2', supplierName: '宁波力行劳务有限公司' },
]
const picker = ref<InstanceType<typeof SelectTeam>>()
beforeEach(() => {
  // Gives the body, which is the container here, the full height of the window.
  document.body.style.height = '100vh'
  vi.mocked(post).mockReset().mockResolvedValue({ code: 0, data: members })
  render(() => h(SelectTeam, { ref: picker }), { container: document.body })
})
/**
 * Reads the page once without waiting, so callers either poll it or first wait for the rows.
 */
const marked = () => [...document.querySelectorAll('.k-rich-select-row:has([aria-checked=true])')].map((row) => row.textContent)

// Without a project there is nothing to choose from: the promise resolves to undefined at once and
// a toast says why.
test('a member of a team is found by team and name', async () => {
  expect(await picker.value!.show(undefined)).toBeUndefined()
  expect(ui.toast?.text).toBe('请先选择工程')

  // Not awaited here, since it resolves only after the confirmation at the end.
  const choice = picker.value!.show('p1', { onlyAccounts: true, chosen: { userId: 'u1' } })
  await expect.poll(marked).toHaveLength(1)
  vi.mocked(post).mockResolvedValue({ code: 0, data: [members[2]] })
  // The spaces around the team's name must be gone from the query, and Enter in the second field
  // sends both names.
  await userEvent.type(page.getByPlaceholder('班组名称'), ' 力行 ')
  await userEvent.type(page.getByPlaceholder('人员名称'), '郝{Enter}')
  const query = { noPage: true, engineeringId: 'p1', mark: '', type: '1', filterAccount: '1' }
  expect(post).toHaveBeenLastCalledWith(api.listTeamUserVo, { ...query, supplierName: '力行', name: '郝' })
  // Who was chosen before isn't among those that were found.
  await expect.poll(marked).toEqual([])
  // With nobody marked, confirming only brings a toast. The picker stays open and the promise
  // pending, so a choice can still follow.
  await userEvent.click(page.getByText('确认'))
  expect(ui.toast?.text).toBe('请选择！')
  await userEvent.click(page.getByText('郝铁筋'))
  await userEvent.click(page.getByText('确认'))
  expect(await choice).toEqual(members[2])
})

// A user id marks that one member. With a team alone, the mark falls on its leader: "s2" leads to
// the third member. With neither, nobody is marked.
test.each([
  [{ supplierId: 's1', userId: 'u2' }, ['毕小砖']],
  [{ supplierId: 's2', userId: undefined }, ['郝铁筋']],
  [{ supplierId: undefined }, []],
])('chosen before: %o', async (chosen, names) => {
  void picker.value!.show('p1', { chosen })
  // The first member is in the list in all three cases and expected as marked in none, so this
  // waits for the rows without anticipating the result.
  await expect.element(page.getByText('罗大锤')).toBeVisible()
  expect(marked()).toEqual(names.map((name) => expect.stringContaining(name)))
})
