/*
 * Opens the editor for a material through its `show` method, with the requests answered by mocks,
 * and looks at what it saves or offers. The first test follows a record from loading to the saved
 * event or the refusal, the second a list of units whose first request fails.
 */
import { h } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { get, post, RequestError } from '@/common/request'
import { confirmModal, modalStore } from '@/store/modal'
import RightRowAdd from './RightRowAdd.vue'

vi.mock('@/common/request', { spy: true })

function draw(onConfirm?: () => void) {
  // Filled by the function ref while `render` mounts the component, so it is set by the time it is
  // returned.
  let editor!: InstanceType<typeof RightRowAdd>
  render(() => h(RightRowAdd, { libraryCode: 'R', libraryName: '自定义类', onConfirm, ref: (drawn) => void (editor = drawn as typeof editor) }))
  return editor
}

// The first case has four ids, but its names split at the slashes into five parts, as the last
// name is itself "螺栓/螺母". The depth of a category therefore can't be read from its names.
test.each([
  ['of a category with a slash in its name is saved', '0,1,2,3', '自定义类/五金/紧固件/螺栓/螺母', 1],
  ['that stands in no category of the third level is not', '0,1,2', '自定义类/五金/紧固件', 0],
])('a material %s', async (_, materialTypeIds, materialTypeNames, saves) => {
  const data = { materialsEquipmentLibraryId: 'm1', name: '螺栓', materialModel: 'M12', materialUnit: '个', materialTypeIds, materialTypeNames }
  vi.mocked(get).mockResolvedValue({ code: 0, data })
  vi.mocked(post).mockReset().mockResolvedValue({ code: 0, data: [] })
  const saved = vi.fn()
  void draw(saved).show('m1')
  await userEvent.click(page.getByRole('button', { name: '确认' }))
  // Gives true once the modal is open and the alert's text otherwise, so one wait serves both
  // outcomes.
  await vi.waitFor(() => expect(modalStore.show || document.querySelector('[role="alert"]')?.textContent).toBe(saves ? true : '不能为空'))
  confirmModal(false)
  await vi.waitFor(() => expect(saved).toHaveBeenCalledTimes(saves))
  if (saves) expect(saved.mock.lastCall![0]).toEqual({ ...data, status: '1', libraryCode: 'R', libraryName: '自定义类' })
})

test('units that could not be had at first come when they are wanted', async () => {
  vi.mocked(get).mockResolvedValue({ code: 0, data: { name: '螺栓' } })
  // Since the first request is refused, the unit can only come from a later one.
  vi.mocked(post)
    .mockReset()
    .mockRejectedValueOnce(new RequestError('请求失败'))
    .mockResolvedValue({ code: 0, data: [{ serialNumber: '06', dictName: '个' }] })
  void draw().show('m1')
  await userEvent.click(page.getByText('请选择'))
  await expect.element(page.getByRole('button', { name: '个' })).toBeVisible()
})
