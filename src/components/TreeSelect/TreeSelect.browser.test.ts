/*
 * Drives the tree sheet as its callers do: a test draws it, opens it with _show, and works it by
 * its visible texts and buttons. What comes out is checked in two ways, by the promise of _show
 * and by the events. The items are two branches deep in one place, so that rules for parents,
 * grandparents and leaves give different results.
 */
import { h, ref } from 'vue'
import { page } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import type { DictItem } from '@/common/dictionaries'
import TreeSelect from './TreeSelect.vue'
import { button } from '../../../tests/screen'

type Item = DictItem & { checked?: boolean }
const subjects: Item[] = [
  {
    serialNumber: '1',
    dictName: '差旅费',
    children: [
      { serialNumber: '11', dictName: '交通费', children: [{ serialNumber: '111', dictName: '高铁、动车及城际铁路二等座车票（含退改签手续费）' }] },
      { serialNumber: '12', dictName: '住宿费' },
    ],
  },
  { serialNumber: '2', dictName: '办公费', children: [] },
]

/**
 * The function given as ref must have filled `sheet` by the time of the return, which hands out
 * its value and not the variable.
 */
function draw(props: object = {}) {
  let sheet!: { _show(own?: string): Promise<unknown> }
  const localdata = ref(subjects)
  const events = { onSelectChange: vi.fn(), onSelectChangeOther: vi.fn(), onTreeItemSelect: vi.fn(), onCancel: vi.fn() }
  // Reading localdata.value while drawing lets a test exchange the items later. The props come
  // last, so a localdata among them takes the place of the shared one.
  render(() => h(TreeSelect<Item>, { localdata: localdata.value, ...events, ...props, ref: (drawn: unknown) => void (sheet = drawn as typeof sheet) }))
  return { sheet, localdata, ...events }
}
const rows = () =>
  page
    .getByRole('treeitem')
    .elements()
    .map((row) => row.textContent!.trim())
const marked = () =>
  page
    .getByRole('treeitem', { selected: true })
    .elements()
    .map((row) => row.textContent!.trim())

test('the chosen item comes with those above it, and stays chosen for the next opening', async () => {
  const { sheet, onSelectChange, onCancel } = draw({ showCount: true })
  // Not awaited yet: the promise settles only once the sheet is confirmed or cancelled further
  // down.
  const choice = sheet._show()
  await page.getByText('差旅费（2）').click()
  await button('选择交通费').click()
  // Without `multiple` this choice replaces 交通费, so only 住宿费 is in the answer.
  await page.getByText('住宿费').click()
  await button('确定').click()
  const chosen = [{ serialNumber: '12', dictName: '住宿费', parents: [{ serialNumber: '1', dictName: '差旅费' }] }]
  expect(await choice).toEqual(chosen)
  expect(onSelectChange).toHaveBeenCalledExactlyOnceWith(chosen)

  const again = sheet._show()
  await expect.poll(marked).toEqual(['住宿费'])
  await button('取消').click()
  expect(await again).toBeUndefined()
  expect(onCancel).toHaveBeenCalledExactlyOnceWith('')
})

test('the next opening has forgotten the search, and shows what was found by it', async () => {
  const { sheet } = draw({ searchable: true })
  void sheet._show()
  await page.getByRole('searchbox').fill('住宿')
  await button('选择住宿费').click()
  await button('确定').click()
  void sheet._show()
  // 差旅费 is open because the chosen 住宿费 lies in it; 高铁 stays folded away under 交通费.
  await expect.poll(rows).toEqual(['差旅费', '交通费', '住宿费', '办公费'])
  expect(marked()).toEqual(['住宿费'])
})

test('nothing chosen is told apart from a choice', async () => {
  const { sheet, onSelectChange, onSelectChangeOther } = draw({ footerBtn: true })
  void sheet._show()
  await button('确定').click()
  expect(onSelectChange).not.toHaveBeenCalled()
  expect(onSelectChangeOther).toHaveBeenCalledExactlyOnceWith([])
})

// Without selectParent only leaves remain, and 办公费 is one, as its list of children is empty.
// notSelectGrand lets 交通费 back in, whose children have none of their own, but not 差旅费, which has
// grandchildren.
test.each([
  { props: {}, marks: ['差旅费', '交通费', '高铁', '住宿费', '办公费'] },
  { props: { selectParent: false }, marks: ['高铁', '住宿费', '办公费'] },
  { props: { selectParent: false, notSelectGrand: true }, marks: ['交通费', '高铁', '住宿费', '办公费'] },
])('$marks can be chosen with $props', async ({ props, marks }) => {
  void draw({ isAllOpen: true, ...props }).sheet._show()
  // The label without its 选择, up to the first 、, is enough to name a row: the long ticket name
  // becomes 高铁.
  await expect
    .poll(() =>
      page
        .getByRole('button', { name: /^选择/ })
        .elements()
        .map((check) => check.ariaLabel!.slice(2).split('、')[0]),
    )
    .toEqual(marks)
})

test('a caller that writes ticks into its items can filter them without losing any', async () => {
  const { sheet, localdata } = draw({
    multiple: true,
    isAllOpen: true,
    // The caller answers a tick with a new, shorter list of copied items, so the sheet loses the
    // objects it was drawn from while it is open.
    onTreeItemSelect: ({ id, checked }: { id: string; checked: boolean }) =>
      (localdata.value = localdata.value.filter(({ serialNumber }) => serialNumber === id).map((item) => ({ ...item, checked }))),
  })
  void sheet._show()
  await page.getByText('办公费').click()
  await expect.poll(rows).toEqual(['办公费'])
  expect(marked()).toEqual(['办公费'])
})

test('a long list opens on what is chosen, each time, or on what the asking field has', async () => {
  const localdata = Array.from({ length: 500 }, (_, index) => ({ serialNumber: `${index}`, dictName: `第${index}项`, checked: index === 400 }))
  const { sheet } = draw({ localdata })
  // Two openings without an own value both land on the ticked 400; "10" and "200" go before that
  // tick.
  for (const own of [undefined, undefined, '10', '200']) {
    void sheet._show(own)
    await expect.element(page.getByText(`第${own ?? 400}项`)).toBeInViewport()
    expect(marked()).toEqual([`第${own ?? 400}项`])
    await button('取消').click()
    // The old sheet has to be gone, or the next round could find its rows instead of the new ones.
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  }
})
