/*
 * Tests the form together with its rows, cards, inputs and selects, since most of the rules lie in
 * how they work together. The helpers build rows around one reactive `car`: an input emits its new
 * value, the handler writes it to `car`, and the form checks it there. `check` runs the
 * validation, and `marked` reads from the page which rows failed. Tests of repeated cards and of
 * late or changing option lists hold their own data next to it.
 */
import { h, nextTick, reactive, ref } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { later } from '../../../tests/fakePorts'
import { loadedOptions } from '@/form/dictionaryOptions'
import UiHost from '@/platform/UiHost.vue'
import KFormsAdd from '../KFormsAdd/KFormsAdd.vue'
import KFormsItem from '../KFormsItem/KFormsItem.vue'
import KFormsView from '../KFormsView/KFormsView.vue'
import KInput from '../KInput/KInput.vue'
import KSelect from '../KSelect/KSelect.vue'
import KForm from './KForm.vue'

interface Car {
  use?: string
  driver?: string
  seats?: number | null
  kind?: string
  contract?: string
  remark?: string
}
/**
 * Replaced before each test. The helpers read it while they draw, so they get the new object and
 * not one from an earlier test.
 */
let car: Car
const form = ref<{ validate(names?: string[]): Promise<void>; clearValidate(): void }>()
/**
 * `validate` rejects when a row is wrong; this turns both outcomes into a boolean. Without names
 * the whole form is checked.
 */
const check = async (names?: string[]) =>
  form.value!.validate(names).then(
    () => true,
    () => false,
  )

type TextField = 'use' | 'driver' | 'remark'
const text = (name: TextField, label: string, props = {}) =>
  h(KFormsItem, { label, name, required: true, ...props }, () =>
    h(KInput<string | undefined>, { value: car[name], 'onUpdate:value': (value) => (car[name] = value) }),
  )
const seats = () =>
  h(KFormsItem, { label: '乘车人数', name: 'seats', rules: [{ pattern: /^[1-9]\d*$/, message: '请输入正整数' }] }, () =>
    h(KInput<number | null | undefined>, { type: 'digit', unit: '人', value: car.seats, 'onUpdate:value': (value) => (car.seats = value) }),
  )

const draw = (rows: () => unknown, type = 'add') => render(() => h(KForm, { ref: form, model: car, type }, rows), { container: document.body })
/**
 * The labels come in the order of the page, whichever row was checked first.
 */
const marked = () => [...document.querySelectorAll('.k-forms-item.failed')].map((row) => row.querySelector('label')!.textContent)

beforeEach(() => {
  car = reactive({ use: '', driver: '', contract: '粤建字2024第0158号滨海花园二期土建及水电安装工程施工总承包合同' })
})

test('a check marks what is wrong, and a mark goes as soon as its value is right', async () => {
  draw(() =>
    h(KFormsView, { title: '用车申请' }, () => [
      h(KFormsItem, { label: '合同名称', name: 'contract', type: 'detail' }),
      text('use', '用车事由'),
      seats(),
      text('driver', '司机'),
    ]),
  )
  // The row for `use` would fail as well, but a check by name leaves the others unmarked.
  expect(await check(['driver'])).toBe(false)
  expect(marked()).toEqual(['司机'])
  // `seats` has no value yet and passes: its pattern applies only to something that was entered,
  // as the row isn't required.
  expect(await check()).toBe(false)
  expect(marked()).toEqual(['用车事由', '司机'])

  // The label is a way to the field.
  await userEvent.click(page.getByText('用车事由'))
  await userEvent.keyboard('接')
  await expect.poll(marked).toEqual(['司机'])
  // Emptied again, the field is marked only by the next check.
  await userEvent.keyboard('{Backspace}')
  // Waits until the deletion has reached the model. Looking at the marks earlier would prove
  // nothing about the emptied field.
  await expect.poll(() => car.use).toBe('')
  expect(marked()).toEqual(['司机'])
  form.value!.clearValidate()
  await expect.poll(marked).toEqual([])
})

test('a number that is still being typed is checked as well', async () => {
  draw(() => [seats()])
  // `fill` leaves the focus in the field, so no blur has handed the number over when the check
  // begins.
  await userEvent.fill(page.getByLabelText('乘车人数'), '0')
  expect(await check()).toBe(false)
  await expect.element(page.getByText('请输入正整数')).toBeVisible()
  // The check itself brings the typed number into the model, even one that the pattern refuses for
  // not beginning with 1 to 9.
  expect(car.seats).toBe(0)

  await userEvent.fill(page.getByLabelText('乘车人数'), '4')
  expect(await check()).toBe(true)
  // What can't be read as one isn't passed over with the number before.
  await userEvent.fill(page.getByLabelText('乘车人数'), '280,5')
  expect(await check()).toBe(false)
})

test('the first wrong row comes into sight, though it was drawn last and its card is folded', async () => {
  const late = ref(false)
  // The upper row is drawn only once `late` is set, so it joins the form after the driver's row
  // although it stands above it. The tall block keeps the two from being in sight together.
  draw(() => [
    h(KFormsView, { title: '基本信息', collapse: true }, () => (late.value ? text('use', '用车事由') : [])),
    h('div', { style: 'height: 200vh' }),
    text('driver', '司机'),
  ])
  late.value = true
  await userEvent.click(page.getByLabelText('收起'))
  scrollTo(0, 9999)
  // Both rows fail. The page is scrolled to its end, so the upper row comes into view only if the
  // form goes by position on the page, unfolds the card and scrolls up.
  expect(await check()).toBe(false)
  await expect.element(page.getByText('用车事由')).toBeInViewport()
})

test('a row outside the add and edit modes is text, whatever its rules, and is not checked', async () => {
  // The first row is required and has an input in its slot, yet must draw neither input nor mark.
  // The second takes the long contract name from the model and cuts it to one line, which the
  // height below 30 pixels confirms.
  draw(() => [text('use', '用车事由', { type: 'handle' }), h(KFormsItem, { label: '合同名称', name: 'contract', type: 'detail', clamp: 1 })])
  expect(await check()).toBe(true)
  expect(document.querySelector('textarea')).toBeNull()
  expect(document.querySelector('.k-forms-item-text.clamped')!.clientHeight).toBeLessThan(30)
})

test('a removed card takes its own fields along and not those of the next', async () => {
  const trips = ref([{ to: '深圳' }, { to: '广州' }])
  draw(() => [
    h(UiHost),
    h(
      KFormsAdd<{ to: string }>,
      { value: trips.value, 'onUpdate:value': (rows) => (trips.value = rows), title: '行程{n}', create: () => ({ to: '珠海' }) },
      {
        // The field's name carries the index, so after a removal the same card goes by another
        // name: 广州 moves from `trips.1.to` to `trips.0.to`.
        default: ({ row, index }: { row: { to: string }; index: number }) =>
          h(KFormsItem, { label: '目的地', name: `trips.${index}.to` }, () =>
            h(KInput<string>, { value: row.to, 'onUpdate:value': (value) => (row.to = value) }),
          ),
      },
    ),
  ])
  // Kept to compare the element itself later on, not just its text.
  const second = document.querySelectorAll('textarea')[1]
  await userEvent.click(page.getByText('添加行'))
  // The next card moves up under the finger.
  await userEvent.dblClick(page.getByLabelText('删除').first())
  // Both clicks land on the same spot, but only 深圳 may go. If the second one counted too, 珠海 would
  // be left alone.
  await expect.poll(() => trips.value).toEqual([{ to: '广州' }, { to: '珠海' }])
  // The remaining card keeps its DOM element. Cards matched by index would have reused the first
  // field and dropped this one.
  expect(document.querySelector('textarea')).toBe(second)
  await expect.element(page.getByText('行程1')).toBeVisible()
})

const kinds = [
  { value: '1', label: '商务车（含司机）' },
  { value: '2', label: '轿车' },
]
const yesNo = [
  { value: '1', label: '是' },
  { value: '0', label: '否' },
]

// The last entry of a row opens the sheet. It is missing for 是 and 否, which stand in the row
// itself and need no opening.
test.each([
  ['from a sheet', kinds, '轿车', '2', async () => userEvent.click(page.getByText('请选择'))],
  ['with one tap where the options are few and short', yesNo, '否', '0', undefined],
] as const)('an option is chosen %s, and the change finds the record as it has become', async (_, data, label, value, open) => {
  const seen: unknown[] = []
  const names = ref('')
  draw(() => [
    h(KSelect<{ value: string; label: string }, string | undefined, string>, {
      data,
      value: car.kind,
      'onUpdate:value': (kind) => (car.kind = kind),
      'onUpdate:name': (name) => (names.value = name),
      // Reads the model and the name at the moment of the call, so both updates must have been
      // emitted before `onChange`. The expected list has one entry, so the change is reported
      // once.
      onChange: (option) => seen.push([option?.label, car.kind, names.value]),
    }),
  ])
  await open?.()
  await userEvent.click(page.getByText(label))
  expect(seen).toEqual([[label, value, label]])
})

test('a select that is tapped before its list is in waits for it, and tries again after a failure', async () => {
  // One promise for each attempt, settled by hand, so the test decides how long loading lasts and
  // how it ends.
  const answers = [later<typeof yesNo>(), later<typeof yesNo>()]
  let asked = 0
  const options = loadedOptions(() => answers[asked++]!.promise)
  draw(() => [
    h(KSelect<{ value: string; label: string }, string | undefined, string>, { data: options, value: car.kind, 'onUpdate:value': (kind) => (car.kind = kind) }),
  ])
  await userEvent.click(page.getByText('请选择').first())
  await expect.element(page.getByText('加载中...')).toBeVisible()
  await expect.element(page.getByText('暂无数据')).not.toBeInTheDocument()
  // The sheet stays open through the failure, and a tap on 点按重试 calls the loader again, which then
  // gets the second promise.
  answers[0]!.fail(new Error('offline'))
  await userEvent.click(page.getByText('点按重试'))
  await expect.element(page.getByText('加载中...')).toBeVisible()
  answers[1]!.answer(yesNo)
  // Two short options would stand in the row itself, but the user has opened the sheet for them.
  await userEvent.click(page.getByRole('dialog').getByText('否'))
  expect(car.kind).toBe('0')
  // With the sheet done, the two options are drawn in the row as radio buttons, and the chosen one
  // is set.
  await expect.element(page.getByRole('radio', { name: '否' })).toBeChecked()
})

test('a newer list moves nothing under a finger: the next sheet offers it', async () => {
  const offered = ref(kinds)
  draw(() => [
    h(KSelect<{ value: string; label: string }, string | undefined, string>, {
      data: offered.value,
      value: car.kind,
      'onUpdate:value': (kind) => (car.kind = kind),
    }),
  ])
  await userEvent.click(page.getByText('请选择'))
  // Counts the options in the sheet by the 车 that all their labels share: two in `kinds`, three
  // once 货车 is added.
  const options = () => page.getByRole('dialog').getByRole('button', { name: /车/ }).elements().length
  expect(options()).toBe(2)
  offered.value = [{ value: '0', label: '货车' }, ...kinds]
  // Gives the new list time to reach the select. Otherwise a count of two could just mean that
  // nothing had been drawn again yet.
  await nextTick()
  expect(options()).toBe(2)
  await userEvent.click(page.getByText('轿车'))
  // The tap before chose the option and closed the sheet. This one hits the row, which now shows
  // 轿车, and opens a new sheet.
  await userEvent.click(page.getByText('轿车'))
  await expect.poll(options).toBe(3)
})

// A given name comes before the list. Without one, the number 2 finds the record with the text
// '2', and 3, which no record has, is shown as it is. A name without a value counts for nothing.
test.each([
  [3, '市内', '市内'],
  [3, undefined, '3'],
  [2, undefined, '轿车'],
  ['0', undefined, '请选择'],
  [undefined, '市内', '请选择'],
])('a value %j with the name %s shows as %s', async (value, name, text) => {
  draw(() => [
    h(KSelect<{ value: string; label: string }, string | number | undefined, string | undefined>, { data: kinds, value: value === '0' ? '' : value, name }),
  ])
  await expect.element(page.getByRole('button')).toHaveTextContent(text)
})
