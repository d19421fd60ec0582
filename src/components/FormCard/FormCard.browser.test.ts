/*
 * Draws cards from lists of rows and checks both what is seen and what ends up in the record. Most
 * tests put a `FormCard` into a `KForm`, whose `model` is the record that the card reads and
 * writes; for lists, `KFormsAdd` draws a card for each element and passes that element as
 * `record`. The form's `type` decides whether rows are fields or text. Rows are typed against the
 * record, so some mistakes are caught by the compiler alone. The later tests deal with long lists,
 * of which only the part near the screen is drawn.
 */
import { h, nextTick, reactive, ref } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { regionRow } from '@/form/commonRows'
import { loadedOptions } from '@/form/dictionaryOptions'
import type { Row, SelectOption } from '@/form/rows'
import { ui } from '@/platform/ui'
import { cancelModal, confirmModal, modalStore } from '@/store/modal'
import KForm from '../KForm/KForm.vue'
import KFormsAdd from '../KFormsAdd/KFormsAdd.vue'
import FormCard from './FormCard.vue'

interface Line {
  machine: string
  quantity: number | null
}
interface Lease {
  phase: string
  place: string
  note: string
  start: string
  end: string
  from: string
  provinceCode: string
  province: string
  cityCode: string
  city: string
  areaCode: string
  area: string
  bid: { name: string } | null
  lines: Line[]
}
/**
 * Copies made by spreading share the one `lines` array, so a test that changes lines brings its
 * own.
 */
const blank: Lease = {
  phase: '1',
  place: '',
  note: '',
  start: '',
  end: '',
  from: '',
  provinceCode: '',
  province: '',
  cityCode: '',
  city: '',
  areaCode: '',
  area: '',
  bid: null,
  lines: [],
}

// What can't work must not compile.
export const wrong: Row<Lease>[] = [
  // @ts-expect-error no such field
  { label: '部位', field: 'plaza' },
  // @ts-expect-error no such field in the nested record
  { label: '部位', field: 'bid.title' },
  // @ts-expect-error a value that is only read can't be cleared
  { label: '部位', field: 'place', clearable: true },
  // @ts-expect-error a text has no steps of minutes
  { label: '部位', field: 'place', control: 'input', minuteStep: 30 },
  // @ts-expect-error the form's record is not named
  { label: '部位', field: 'place', shown: (_, { form }) => form.phase === '1' },
]

/**
 * Returns the same reactive record that the form writes to, so a test can read results from it and
 * also change it while the form is drawn.
 */
function draw(rows: readonly Row<Lease>[], values: Partial<Lease> = {}, type = 'edit') {
  const lease = reactive({ ...blank, ...values })
  render(() => h(KForm, { model: lease, type }, () => h(FormCard<Lease>, { rows })), { container: document.body })
  return lease
}
/**
 * The match is exact, so a tap on "请选择" can't hit "请选择开始日期". Of several equal texts, the last in
 * the document is taken.
 */
const tap = (text: string) => userEvent.click(page.getByText(text, { exact: true }).last())

test('a region is stored level by level', async () => {
  const lease = draw([regionRow])
  // The first tap opens the choice, and each later one waits for the level that the tap before it
  // brought up.
  for (const text of ['请选择', '浙江省', '宁波市', '海曙区']) await tap(text)
  await expect.element(page.getByText('浙江省宁波市海曙区')).toBeVisible()
  expect(lease).toMatchObject({ provinceCode: '330000', province: '浙江省', cityCode: '330200', city: '宁波市', areaCode: '330203', area: '海曙区' })
})

test('a period stands in two fields, and its end has to be chosen, not only confirmed', async () => {
  // One row writes two fields: `field` holds the beginning and `end` names the field for the other
  // side.
  const rows: Row<Lease>[] = [{ label: '计划租赁时间', field: 'start', end: 'end', control: 'period', type: 'datetime', required: true }]
  const lease = reactive({ ...blank, start: '2024-05-06 08:30:00' })
  const type = ref('edit')
  const form = ref<{ validate(): Promise<void> }>()
  render(() => h(KForm, { ref: form, model: lease, type: type.value }, () => h(FormCard<Lease>, { rows })), { container: document.body })
  // The end is still empty, and a required period needs both sides.
  await expect(form.value!.validate()).rejects.toThrow('表单字段未填完')
  await tap('结束时间')
  await tap('确定')
  // Confirmed untouched, the picker gives the start itself, without its seconds. That fills the
  // field, but the next check refuses an end that is not later than the start.
  await expect.poll(() => lease.end).toBe('2024-05-06 08:30')
  await expect(form.value!.validate()).rejects.toThrow('结束时间必须大于开始时间')
  lease.end = '2024-05-07 18:00'
  await form.value!.validate()
  type.value = 'detail'
  await expect.element(page.getByText('2024-05-06 08:30至 2024-05-07 18:00')).toBeVisible()
})

test('a closed field says what it waits for', async () => {
  const slot: Row<Lease> = {
    label: '开始时间',
    field: 'from',
    control: 'slot',
    // Of the times that the test looks for, 09:00 lies in this span and 10:00 does not.
    within: () => ['08:30 - 09:30'],
    // Condition and reason in one: with an empty `start` this gives the text to show, with a date
    // it gives false and the field opens.
    closed: ({ start }) => !start && '请选择开始日期',
  }
  const lease = draw([slot])
  await tap('请选择开始日期')
  expect(ui.toast?.text).toBe('请选择开始日期')
  lease.start = '2024-05-06'
  await tap('请选择')
  await expect.element(page.getByText('10:00')).not.toBeInTheDocument()
  await tap('09:00')
  expect(lease.from).toBe('09:00')
})

/**
 * A promise that never settles keeps these options on the way for as long as the test looks.
 */
const endless = loadedOptions<SelectOption>(() => new Promise(() => {}))
const lost = loadedOptions<SelectOption>(() => Promise.reject(new Error()))
// For `text`, undefined and '' differ: the first falls back to the field, the second is shown as
// it is. While a list of options is pending or has failed, `empty` must not appear, because the
// record does hold a value, '03'.
test.each<[string, Row<Lease>, Partial<Lease>, string]>([
  ['its field where the text is undefined', { label: '部位', field: 'place', text: () => undefined }, { place: '3号楼' }, '3号楼'],
  ['nothing where the text is', { label: '部位', field: 'place', text: () => '' }, { place: '3号楼' }, ''],
  ['what an empty value says', { label: '部位', field: 'place', empty: '/' }, {}, '/'],
  ['a field of a nested record', { label: '部位', field: 'bid.name' }, { bid: { name: '滨海花园' } }, '滨海花园'],
  ['nothing while that record is missing', { label: '部位', field: 'bid.name' }, {}, ''],
  [
    'a blank while the list of its options is on the way',
    { label: '部位', field: 'place', control: 'select', options: endless, empty: '/' },
    { place: '03' },
    ' ',
  ],
  ['that this list did not come', { label: '部位', field: 'place', control: 'select', options: lost, empty: '/' }, { place: '03' }, '加载失败'],
])('a row that is read shows %s', async (_, row, values, text) => {
  draw([row], values, 'detail')
  // The whole text is compared, so a single blank differs from nothing, and a row that was not
  // drawn at all does not pass for an empty one.
  await expect.poll(() => document.querySelector('.k-forms-item-text')?.textContent).toBe(text)
})

test('the star of a required row takes no room from its label', () => {
  const row = { label: '本期合同内产值支付比例(%)', field: 'place', control: 'input' } as const
  draw([row, { ...row, required: true }])
  const [free, required] = [...document.querySelectorAll<HTMLElement>('.k-forms-item-label')]
  // The label is long enough for a star that takes up room to push it onto a further line, which
  // would make it taller.
  expect(required!.offsetHeight).toBe(free!.offsetHeight)
})

test('a card that is only read has room for long labels; above a field, what is read begins where its text does', () => {
  const read: Row<Lease> = { label: '要求编制完成日期', field: 'start', editable: false }
  const place: Row<Lease> = { label: '部位', field: 'place', required: true }
  const model = { ...blank, start: '2026-08-03', place: '3号楼' }
  render(() => h(KForm, { model, type: 'edit' }, () => [[read], [read, place]].map((rows) => h(FormCard<Lease>, { rows }))), { container: document.body })
  // The matches come in document order: the row of the first card, then the two of the second,
  // where `place` is a field.
  const [alone, above, field] = [...document.querySelectorAll('.k-forms-item-text, .k-input-text')].map((text) => {
    // A range around the contents measures the text itself; the box of the element would hide
    // differences in padding.
    const range = document.createRange()
    range.selectNodeContents(text)
    return range.getBoundingClientRect().left
  })
  expect(document.querySelector('label')!.offsetHeight).toBe(34)
  // With 0 digits the two may differ by less than half a pixel.
  expect(above).toBeCloseTo(field!, 0)
  expect(above).toBeLessThan(alone!)
})

test('a slot named after its field stands in place of the control', async () => {
  const lease = reactive({ ...blank, place: '3号楼' })
  // The key has to equal the `field` of the row that it replaces.
  const slots = { place: ({ record }: { record: Lease }) => h('button', { onClick: () => (record.place = '') }, `拆除${record.place}`) }
  const rows: Row<Lease>[] = [{ label: '部位', field: 'place' }]
  render(() => h(KForm, { model: lease, type: 'edit' }, () => h(FormCard<Lease>, { rows }, slots)), { container: document.body })
  await tap('拆除3号楼')
  expect(lease.place).toBe('')
})

test('the rows of a list look at the form’s record too; only some elements may go', async () => {
  const lease = reactive({
    ...blank,
    lines: [
      { machine: '塔吊', quantity: 1 },
      { machine: '挖掘机', quantity: 2 },
    ] as Line[],
  })
  // The second type parameter names the form's record; without it, `form` in the functions below
  // would have no known fields.
  const rows: Row<Line, Lease>[] = [
    {
      // A computed label is also the accessible name of the field, by which the test finds it
      // further down.
      label: ({ machine }) => `${machine}数量`,
      field: 'quantity',
      control: 'number',
      required: true,
      // The position is found by looking up `line` in the form's list, so `line` has to be an
      // element of that list. The second line with 5 gives "2: 5".
      change: (line, { form }) => (form.note = `${form.lines.indexOf(line) + 1}: ${line.quantity}`),
    },
    { label: '供应商', field: 'machine', shown: (_, { form }) => form.phase === '2' },
  ]
  render(
    () =>
      h(KForm, { model: lease, type: 'edit' }, () =>
        h(
          KFormsAdd<Line>,
          {
            value: lease.lines,
            'onUpdate:value': (lines) => (lease.lines = lines),
            title: ({ machine }: Line) => machine,
            // A quantity of 2 locks the second line, so there is one delete button at first. Once
            // the quantity is 5 that line may go too, which the last step relies on.
            isDelete: ({ quantity }: Line) => quantity !== 2,
            noWords: '无',
          },
          { default: ({ row }: { row: Line }) => h(FormCard<Line>, { rows, record: row }) },
        ),
      ),
    { container: document.body },
  )
  await expect.element(page.getByRole('heading', { name: '塔吊' })).toBeVisible()
  expect(document.querySelectorAll('[aria-label="删除"]')).toHaveLength(1)
  await userEvent.fill(page.getByLabelText('挖掘机数量'), '5')
  // Waits until the question is open before answering, since the answer goes to a store that all
  // questions share.
  const answer = async (choose: () => void) => {
    await userEvent.click(page.getByLabelText('删除').first())
    await expect.poll(() => modalStore.show).toBe(true)
    choose()
  }
  await answer(cancelModal)
  expect(lease.lines).toHaveLength(2)
  await answer(() => confirmModal(false))
  // Written while both lines were there, the note keeps the number 2 after the first line is gone.
  await expect.poll(() => lease.note).toBe('2: 5')
  await expect.element(page.getByRole('heading', { name: '塔吊' })).not.toBeInTheDocument()
  await expect.element(page.getByText('供应商')).not.toBeInTheDocument()
  // A change of the form's own record has to redraw the rows of the lines as well.
  lease.phase = '2'
  await expect.element(page.getByText('供应商')).toBeVisible()
  await answer(() => confirmModal(false))
  await expect.element(page.getByText('无', { exact: true })).toBeVisible()
})

test('of many lines those far from the screen are checked without being drawn, and what is wrong there is shown', async () => {
  const lines: Line[] = reactive(Array.from({ length: 150 }, (_, index) => ({ machine: `塔吊${index + 1}`, quantity: index + 1 })))
  const rows: Row<Line>[] = [
    { label: '设备', field: 'machine' },
    { label: '数量', field: 'quantity', control: 'number', required: true },
  ]
  const form = ref<{ validate(): Promise<void> }>()
  render(
    () =>
      h(KForm, { ref: form, model: { lines }, type: 'edit' }, () =>
        h(KFormsAdd<Line>, { value: lines }, { default: ({ row }: { row: Line }) => h(FormCard<Line>, { rows, record: row }) }),
      ),
    { container: document.body },
  )
  // Each line has two rows, so half the number of items is the number of lines drawn.
  const drawn = () => document.querySelectorAll('.k-forms-item').length / 2
  await expect.element(page.getByText('塔吊5', { exact: true })).toBeVisible()
  await form.value!.validate()
  expect(drawn()).toBeLessThan(50)

  // Index 148 is the line named 塔吊149, far below what is drawn at this point.
  lines[148]!.quantity = null
  await expect(form.value!.validate()).rejects.toThrow('表单字段未填完')
  await expect.element(page.getByRole('alert')).toBeInViewport()
  await expect.element(page.getByText('塔吊149', { exact: true })).toBeVisible()
  // Going to the faulty line must not cause all 150 to be drawn.
  expect(drawn()).toBeLessThan(100)
})

test('a project that a record holds is asked for its full name', async () => {
  const record = { project: { projectName: '二期', engineeringFullName: '滨海花园二期总承包工程' } }
  const rows: Row<typeof record>[] = [{ label: '工程名称', field: 'project.projectName', mark: 'project' }]
  // There is no `KForm` here: a card can also be read from the record it is given.
  render(() => h(FormCard<typeof record>, { rows, record }))
  await userEvent.click(page.getByLabelText('工程全称'))
  // The row shows the short `projectName`, while the dialog has to bring the other name of the
  // same nested record.
  expect(ui.dialog?.content).toBe('滨海花园二期总承包工程')
})

test('the row that a handler opens the form for is there at once, however far down: the form scrolls to it', async () => {
  const lines = Array.from({ length: 30 }, (_, index) => ({ machine: `塔吊${index + 1}`, photos: [] }))
  // Only the line named 塔吊25 can be edited, so it is the one place among 30 where `opensHere`
  // applies.
  const rows: Row<(typeof lines)[number]>[] = [
    { label: '设备', field: 'machine' },
    { label: '整改照片', field: 'photos', control: 'photos', editable: ({ machine }) => machine === '塔吊25', opensHere: true },
  ]
  render(() =>
    h(KForm, { model: { lines }, type: 'handle' }, () =>
      h(
        KFormsAdd<(typeof lines)[number]>,
        { value: lines },
        { default: ({ row }: { row: (typeof lines)[number] }) => h(FormCard<(typeof lines)[number]>, { rows, record: row }) },
      ),
    ),
  )
  await expect.element(page.getByText('塔吊25', { exact: true })).toBeInTheDocument()
  // Its neighbour is missing, which shows that the line was drawn on purpose and not because the
  // whole list was.
  await expect.element(page.getByText('塔吊24', { exact: true })).not.toBeInTheDocument()
})

test('the screen stands still when far lines are drawn, and when a save brings new ones', async () => {
  // Each call makes new objects with equal contents, as when a save loads the list again. The long
  // remarks make the lines tall, so most are far from the screen.
  const stored = () => Array.from({ length: 100 }, (_, index) => ({ machine: `塔吊${index + 1}`, remark: '很长的备注\n'.repeat(12) }))
  type Stored = ReturnType<typeof stored>[number]
  const lines = ref(stored())
  const rows: Row<Stored>[] = [
    { label: '设备', field: 'machine' },
    { label: '备注', field: 'remark' },
  ]
  const list = () => h(KFormsAdd<Stored>, { value: lines.value }, { default: ({ row }: { row: Stored }) => h(FormCard<Stored>, { rows, record: row }) })
  render(() => h('div', { id: 'scroller', style: 'height: 600px; overflow: auto' }, h(KForm, { model: {}, type: 'detail' }, list)))
  await expect.element(page.getByText('塔吊4', { exact: true })).toBeInTheDocument()
  const scroller = document.querySelector('#scroller')!
  const height = scroller.scrollHeight
  const middle = Math.round(height / 2)
  const here = page.getByText('塔吊51', { exact: true })

  scroller.scrollTop = middle
  await expect.element(here).toBeInTheDocument()
  lines.value = stored()
  // Lets the new lines be drawn before position and height are compared.
  await nextTick()
  await expect.element(here).toBeInTheDocument()
  // The total height must stay the same too: if lines above fell back to a guessed height, the
  // content would shift although `scrollTop` had not changed.
  expect([scroller.scrollTop, scroller.scrollHeight]).toEqual([middle, height])
})

test('where the browser lets what is read move, the screen stands still too while far lines above it are drawn', async () => {
  // Whatever feature is asked about is now reported as unsupported, whichever browser runs the
  // test.
  vi.spyOn(CSS, 'supports').mockReturnValue(false)
  // Only the first four remarks are short, so the heights at the top are a poor guide to those
  // further down.
  const lines = Array.from({ length: 60 }, (_, index) => ({ machine: `塔吊${index + 1}`, remark: '很长的备注\n'.repeat(index < 4 ? 1 : 20) }))
  type Remarked = (typeof lines)[number]
  const rows: Row<Remarked>[] = [
    { label: '设备', field: 'machine' },
    { label: '备注', field: 'remark' },
  ]
  const list = () => h(KFormsAdd<Remarked>, { value: lines }, { default: ({ row }: { row: Remarked }) => h(FormCard<Remarked>, { rows, record: row }) })
  // Turns off the browser's own scroll anchoring, so that it can't hold the position in place of
  // the code under test.
  render(() => h('div', { id: 'scroller', style: 'height: 600px; overflow: auto; overflow-anchor: none' }, h(KForm, { model: {}, type: 'detail' }, list)))
  // Index 29 is the place of 塔吊30; it exists before its contents are drawn.
  const here = document.querySelectorAll('#scroller .k-form > .k-forms-view')[29]!
  here.scrollIntoView()
  const { top } = here.getBoundingClientRect()
  // Waits for the line above as well, since it is that one's growth that would push this one down.
  for (const machine of ['塔吊29', '塔吊30']) await expect.element(page.getByText(machine, { exact: true })).toBeInTheDocument()
  expect(here.getBoundingClientRect().top).toBe(top)
  // `CSS` is a global object, so the replaced method has to be put back for whatever runs
  // afterwards.
  vi.restoreAllMocks()
})
