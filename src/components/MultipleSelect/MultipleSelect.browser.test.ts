/*
 * Drives the building picker in a real browser: `show` opens it with an earlier choice, taps
 * change the ticks, and the confirmed choice comes back both from the promise and through
 * `onChange`. The request for buildings is answered by a mock.
 */
import '@/styles/base.css'
import { h } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import * as api from '@/api'
import { get } from '@/common/request'
import { ui } from '@/platform/ui'
import { store } from '@/store'
import MultipleSelect from './MultipleSelect.vue'

// Spying keeps the module's real functions, so only `get` is replaced below.
vi.mock('@/common/request', { spy: true })

const change = vi.fn()
function draw() {
  let picker!: InstanceType<typeof MultipleSelect>
  // The ref is the only way to the exposed `show`, which the tests call as a page would.
  render(() => h(MultipleSelect, { onChange: change, ref: (drawn) => void (picker = drawn as typeof picker) }), { container: document.body })
  return picker
}
const tap = (name: string) => userEvent.click(page.getByText(name, { exact: true }))
const marked = () => [...document.querySelectorAll('.k-rich-select-row:has([aria-checked=true])')].map((row) => row.textContent)

beforeEach(() => {
  document.body.style.height = '100vh'
  vi.mocked(get).mockResolvedValue({
    code: 0,
    data: [
      { id: '1', name: '1#楼', area: 900 },
      { id: '2', name: '2#楼' },
    ],
  })
})

test('without a project there is nothing to choose from', async () => {
  store.engineerInfo = {}
  expect(await draw().show()).toBeUndefined()
  expect(ui.toast?.text).toBe('请前往首页选择工程！')
  expect(get).not.toHaveBeenCalled()
})

test('buildings of the current project are added to the earlier choice and taken from it', async () => {
  const picker = draw()
  // The user has changed the project since the page was opened.
  store.engineerInfo = { engineeringId: 'p1' }
  // Not awaited yet, since the choice is only confirmed by the taps below.
  const choice = picker.show('zonghe,9', '综合,拆除的临时楼', { row: 4 })
  // Neither is among the two buildings of the reply: these rows can only come from the ids and
  // names passed in.
  await expect.poll(marked).toEqual(['综合', '拆除的临时楼'])
  expect(get).toHaveBeenCalledWith(`${api.materialUse_base}p1`)
  await tap('拆除的临时楼')
  await tap('2#楼')
  await tap('1#楼')
  await tap('确认')
  const chosen = [
    { id: 'zonghe', name: '综合' },
    { id: '2', name: '2#楼' },
    { id: '1', name: '1#楼' },
  ]
  // What was kept comes first, then the new ones in the order of tapping, 2 before 1. They carry
  // id and name only, without the `area` of the reply.
  expect(await choice).toEqual(chosen)
  expect(change).toHaveBeenCalledExactlyOnceWith(chosen, { row: 4 })
})
