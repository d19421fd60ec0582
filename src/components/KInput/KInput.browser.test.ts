/*
 * Drives a mounted input with real typing, clipboard and focus, and compares what its parent was
 * told with what the field shows. The parent is played by module-level refs that draw resets and
 * binds, so each test calls draw before it types. A numeric entry reaches value only when the user
 * leaves the field, and waits holds a save back until then; a text reaches value with each input.
 * In both, told records the changes reported at the end of an entry.
 */
import { h, ref, watch } from 'vue'
import { cdp, page, userEvent } from 'vitest/browser'
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { ui } from '@/platform/ui'
import KInput from './KInput.vue'

type Value = string | number | null
const value = ref<Value>(null)
const waits = ref(false)
/**
 * Every onChange in order, so an empty list proves that no change was reported.
 */
let told: Value[]

function draw(props: object, stored: Value = null) {
  value.value = stored
  waits.value = false
  told = []
  // The toast is shared by the whole app; one left from an earlier test would pass for this one's.
  ui.toast = undefined
  render(() =>
    h(KInput<Value>, {
      ...props,
      value: value.value,
      'onUpdate:value': (now) => (value.value = now),
      saveDisabled: waits.value,
      'onUpdate:saveDisabled': (now) => (waits.value = Boolean(now)),
      onChange: (now) => told.push(now),
    }),
  )
  return page.getByRole('textbox')
}

test.each<[string, object, Value, Value[], string]>([
  ['12.345', { precision: 2 }, 12.34, [12.34], '12.34'],
  ['1.50', { precision: 2 }, 1.5, [1.5], '1.5'],
  ['150', { max: 100 }, 100, [100], '100'],
  ['', {}, null, [null], ''],
  // No number is in it: the record keeps its own, and a save may go on.
  ['-', {}, 7, [], '7'],
])('"%s" typed over 7 within %j leaves %s', async (typed, limits, stored, changes, shown) => {
  // The record starts at 7, so an entry without a number can be told from one that empties the
  // field: "-" keeps 7 without a change, while an empty text stores null and reports it.
  const input = draw({ type: 'digit', ...limits }, 7)
  await userEvent.fill(input, typed)
  // Still typing: the record has its old number and a save has to wait.
  expect([value.value, waits.value]).toEqual([7, true])
  await userEvent.tab()
  expect([value.value, told, waits.value]).toEqual([stored, changes, false])
  await expect.element(input).toHaveValue(shown)
})

test('a 0 makes room for a number, and is there again when none was typed', async () => {
  const input = draw({ type: 'digit' }, 0)
  // The first only moves the caret, the second types a digit and takes it back. Neither counts as
  // a change.
  for (const typed of ['{Home}', '5{Backspace}']) {
    await userEvent.click(input)
    await userEvent.keyboard(typed)
    await userEvent.tab()
    await expect.element(input).toHaveValue('0')
    expect([told, waits.value]).toEqual([[], false])
  }
  await userEvent.click(input)
  // Had the 0 stayed in the field, 500 typed in front of it would have become 5000.
  await userEvent.keyboard('{Home}500')
  await userEvent.tab()
  expect([value.value, told]).toEqual([500, [500]])
})

test('what is typed stays while the user looks something up in another app', async () => {
  const input = draw({ type: 'digit' }, 800)
  await userEvent.fill(input, '1,200')
  // The field keeps the focus, but is told of both ways.
  for (const way of ['blur', 'focus']) input.element().dispatchEvent(new FocusEvent(way))
  await userEvent.tab()
  expect([value.value, waits.value]).toEqual([1200, false])
})

// Two cells hold two numbers, so nothing is filled in rather than 45385. One cell may end in a
// line break and have a blank between its thousands.
test.each([
  ['45\r\n385\r\n', ''],
  ['1 385\n', '1385'],
  ['91330106MA27\r\n', '91330106MA27', 'text'],
])('%j is copied from a sheet', async (copied, shown, type = 'digit') => {
  const source = document.createElement('textarea')
  document.body.append(source)
  source.value = copied
  source.select()
  await userEvent.copy()
  // Removed before the field is drawn: a textarea is a textbox too, and the locator must find just
  // one.
  source.remove()
  const input = draw({ type })
  await userEvent.click(input)
  await userEvent.paste()
  await userEvent.tab()
  await expect.element(input).toHaveValue(shown)
})

test('a keyboard inserts two cells of a sheet without a paste', async () => {
  const input = draw({ type: 'digit' })
  await userEvent.click(input)
  // Inserts the text as an input method does, without key presses and without a paste event, so
  // handling pastes alone would not catch the line break.
  await cdp().send('Input.insertText', { text: '45\n385' })
  await userEvent.tab()
  expect([value.value, ui.toast?.text]).toEqual([null, '请输入数字'])
})

test('a number that the form refuses goes from the field as well', async () => {
  const input = draw({ type: 'digit' })
  // With a sync flush the ref goes from null to 12 and back before anything renders. The field's
  // value prop therefore looks unchanged, and the field can't wait for a new one to drop the 12.
  const stop = watch(value, () => (value.value = null), { flush: 'sync' })
  await userEvent.fill(input, '12')
  await userEvent.tab()
  // The ref outlives the test, and so would a watcher that empties it.
  stop()
  await expect.element(input).toHaveValue('')
})

test('a save waits only for an entry that changes the number', async () => {
  const input = draw({ type: 'digit' }, 12)
  // "12." still reads as 12, so there is nothing to wait for; "12.3" is another number.
  await userEvent.type(input, '.')
  expect(waits.value).toBe(false)
  await userEvent.type(input, '3')
  expect(waits.value).toBe(true)
  await userEvent.type(input, '{Backspace}')
  expect(waits.value).toBe(false)
})

test('a number beyond its bound is told while it is typed', async () => {
  const input = draw({ type: 'digit', max: 100 })
  await userEvent.type(input, '15')
  expect(ui.toast).toBeUndefined()
  // 15 is within the bound, 150 is not, and no further digit could bring it back below 100.
  await userEvent.type(input, '0')
  expect(ui.toast?.text).toBe('请输入小于等于100的数字')
})

test('a text is the record’s at once and is seen whole; Enter ends it', async () => {
  const input = draw({ type: 'text' })
  const long = '接送监理单位到滨海花园二期施工现场验收地下室顶板钢筋隐蔽工程'.repeat(2)
  await userEvent.fill(input, long)
  expect([value.value, told]).toEqual([long, []])
  const field = input.element() as HTMLTextAreaElement
  // Nothing is left to scroll to, so the field has grown with its text.
  expect(field.scrollHeight).toBeLessThanOrEqual(field.clientHeight)
  await userEvent.keyboard('{Enter}')
  expect(told).toEqual([long])
  // Enter has taken the focus away, which is what ended the entry and reported the change.
  expect(document.activeElement).toBe(document.body)
})

test('the blank that a keyboard puts behind a word goes when the user has finished', async () => {
  const input = draw({ type: 'text' })
  await userEvent.type(input, 'li@site.cn ')
  // A look into another app: the field keeps the focus.
  input.element().dispatchEvent(new Event('change'))
  // A change event alone trims nothing: the user may be about to type the next word.
  expect(value.value).toBe('li@site.cn ')
  await userEvent.type(input, ' ')
  await userEvent.tab()
  expect([value.value, told.at(-1)]).toEqual(['li@site.cn', 'li@site.cn'])
})

test('who enters more than a field takes is told', async () => {
  const input = draw({ maxlength: 4 })
  await userEvent.type(input, '建筑工程')
  expect(ui.toast).toBeUndefined()
  // The fifth character is dropped, and the message says so; the first four stay.
  await userEvent.type(input, '设')
  expect([value.value, ui.toast?.text]).toEqual(['建筑工程', '最多4个字，其余的没有填入'])
})

test('a disabled field says why', async () => {
  draw({ disabled: true, disabledTips: '请先选择合同', placeholder: '合同金额' })
  await userEvent.click(page.getByText('合同金额'))
  expect(ui.toast?.text).toBe('请先选择合同')
})
