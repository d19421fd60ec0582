/*
 * Draws the shell with small pages of its own and taps one spot twice, to check that a quick
 * second tap neither reaches what a closing layer uncovers nor answers what has just opened. A tap
 * goes to whatever lies on top at that moment, and its `detail` of 1 or 2 tells the first from the
 * second. The pages read the refs and mocks below, through which a test decides what opens and how
 * it closes. The last test holds the opposite: where nothing moves, both taps count.
 */
import { Checkbox } from 'vant/es'
import { defineComponent, h, nextTick, ref } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import AppShell from './AppShell.vue'
import ContentCustom from './components/ContentCustom/ContentCustom.vue'
import { hintSub } from './store/modal'
import { goBack, openPage, pages, pressBack, restartAt, usePageSource, type Route } from './platform/pages'
import { previewImages } from './platform/photos'
import { scanCode } from './platform/scanner'
import { chooseAction, openDialog } from './platform/ui'
import { button } from '../tests/screen'

const behind = vi.fn()
const open = ref(false)
const isThere = ref(true)
const checked = ref(false)
/**
 * The form calls this through a closure, so a test can exchange it while the page is already
 * drawn.
 */
let confirm = () => {}
const sources = {
  form: defineComponent(() => () => [
    h('button', { style: 'position: absolute; inset: 0; width: 100%', onClick: behind }, '提交'),
    isThere.value &&
      h(
        ContentCustom,
        { stays: true, show: open.value, 'onUpdate:show': (now) => (open.value = now), confirmText: '选好了', onConfirm: () => confirm() },
        () => '选项',
      ),
  ]),
  step: defineComponent(() => () => h('button', { style: 'height: 100%; width: 100%', onClick: () => goBack() }, '上一步')),
  choice: defineComponent(() => () => h(Checkbox, { modelValue: checked.value, 'onUpdate:modelValue': (now) => (checked.value = now) }, () => '夜间施工')),
}
const route = (name: keyof typeof sources) => `/${name}` as Route

beforeEach(() => {
  usePageSource({ isPage: () => true, component: (name) => sources[name as keyof typeof sources], window: () => ({}) })
  restartAt(route('form'))
  // Vue's test tools replace transitions with stubs unless told otherwise. Then nothing would
  // linger while it closes, and `placeOf` would have no entry to wait for.
  render(AppShell, { global: { stubs: { transition: false, 'transition-group': false } } })
  behind.mockReset()
})
// Closes a question that is still open.
afterEach(() => void pressBack())

type Place = readonly [x: number, y: number]
const centre: Place = [195, 400]

/** Taps what lies on top at once, as a finger does. Playwright would wait until it stands still. */
function tapAt([clientX, clientY]: Place, isQuick = false) {
  // A browser counts quick clicks in `detail`. An event made by hand needs the count set.
  const tap = new MouseEvent('click', { bubbles: true, cancelable: true, clientX, clientY, detail: isQuick ? 2 : 1 })
  document.elementFromPoint(clientX, clientY)!.dispatchEvent(tap)
}
/** The second of two taps, before anything has moved. */
const tapAgain = (place: Place) => tapAt(place, true)

/**
 * Sets both refs again because the rows close the sheet in different ways: one hides it, the other
 * removes it from the page while `open` stays true.
 */
const openSheet = (close: () => unknown) => (answered: () => void) => {
  open.value = isThere.value = true
  confirm = () => {
    close()
    answered()
  }
}
/**
 * Ticks are microtasks: promises and redraws follow one another, but no timer or frame runs in
 * between. The next tap thus comes before an animation has moved on.
 */
const taken = async () => {
  for (let step = 0; step < 10; step++) await nextTick()
}
/** Where a button has come to rest. */
async function placeOf(name: string): Promise<Place> {
  const found = await vi.waitFor(() => button(name).element())
  // Vue keeps these classes on an element while it enters. Measured earlier, the button could
  // still be on its way.
  await vi.waitFor(() => expect(found.closest('[class*="-enter-"]')).toBeNull())
  const { x, y, width, height } = found.getBoundingClientRect()
  return [x + width / 2, y + height / 2]
}

test.each<[string, (answered: () => void) => unknown, string]>([
  ['question', (answered) => openDialog({ content: '删除？' }).then(answered), '确定'],
  ['choice of actions', (answered) => chooseAction(['拍照', '从相册选图']).then(answered), '拍照'],
  ['confirmation', (answered) => hintSub({ title: '提交？' }).then(answered), '确定'],
  ['sheet', openSheet(() => (open.value = false)), '选好了'],
  ['sheet that its page takes away at once', openSheet(() => (isThere.value = false)), '选好了'],
  ['scanner', (answered) => scanCode().then(answered), '取消'],
])('a %s takes no second tap that was meant for what it covers, nor leaves its own to that', async (_, ask, name) => {
  const answered = vi.fn()
  // The form's button fills the page, so a tap that falls through anywhere counts here and asks
  // anew.
  behind.mockImplementation(() => void ask(answered))
  void ask(answered)
  const place = await placeOf(name)
  tapAt(place)
  await taken()
  tapAgain(place)
  await taken()
  // One answer, and nothing for the page: the second tap was swallowed while the layer was
  // closing.
  expect([answered.mock.calls.length, behind.mock.calls.length]).toEqual([1, 0])

  await expect.element(button(name)).not.toBeInTheDocument()
  tapAt(place)
  expect(behind).toHaveBeenCalledOnce()
  await placeOf(name)
  // Now the layer is new and the quick tap belongs to the one that opened it, so the count stays
  // at 1 until a first tap follows.
  tapAgain(place)
  await taken()
  expect(answered).toHaveBeenCalledOnce()
  tapAt(place)
  await taken()
  expect(answered).toHaveBeenCalledTimes(2)
})

test.each<[string, (title: string) => Promise<unknown>]>([
  ['question', (content) => openDialog({ content })],
  ['confirmation', (title) => hintSub({ title })],
])('a %s in place of another one is not answered by the second tap for that one', async (_, ask) => {
  const deleted = vi.fn()
  void ask('保存？').then(() => void ask('删除？').then(deleted))
  const place = await placeOf('确定')
  tapAt(place)
  await expect.element(page.getByText('保存？')).not.toBeInTheDocument()
  await placeOf('确定')
  // Uses the place measured in the first question. The test proves something only as long as both
  // questions have their button there.
  tapAgain(place)
  await taken()
  expect(deleted).not.toHaveBeenCalled()
})

test('a second tap on a small photo leaves the large one open', async () => {
  const closed = vi.fn()
  behind.mockImplementation(() => void previewImages(['/static/svg/photo.svg']).then(closed))
  tapAt(centre)
  const photo = await vi.waitFor(() => document.querySelector('.van-image-preview__image') ?? expect.fail())
  const [clientX, clientY] = centre
  const touch = new Touch({ identifier: 1, target: photo, clientX, clientY })
  photo.dispatchEvent(new TouchEvent('touchstart', { bubbles: true, touches: [touch] }))
  // A finger that has left is listed only in `changedTouches`. The 2 marks this touch as the
  // second tap.
  photo.dispatchEvent(new TouchEvent('touchend', { bubbles: true, cancelable: true, changedTouches: [touch], detail: 2 }))
  // Vant's viewer closes only after this time, in which a second touch would enlarge the photo.
  await new Promise((resolve) => setTimeout(resolve, 400))
  expect(closed).not.toHaveBeenCalled()
  // It doesn't hide the page that a notice opens.
  openPage(route('step'))
  await expect.poll(() => closed).toHaveBeenCalled()
})

test('a second tap on the way back leaves no further page', async () => {
  for (let step = 0; step < 3; step++) openPage(route('step'))
  await placeOf('上一步')
  tapAt(centre)
  // The form and three steps make four pages, and the first tap leaves three. The button of the
  // next step lies at the same spot, yet quick taps must not go back further.
  for (const wanted of [3, 3]) {
    await taken()
    tapAgain(centre)
    expect(pages).toHaveLength(wanted)
  }
  tapAt(centre)
  expect(pages).toHaveLength(2)
})

test('two quick taps on what stays are two', async () => {
  openPage(route('choice'))
  await userEvent.dblClick(page.getByText('夜间施工'))
  // Two changes lead from false to true and back. A swallowed second tap would leave true; the
  // single click below shows that the box reacts at all.
  expect(checked.value).toBe(false)
  await userEvent.click(page.getByText('夜间施工'))
  expect(checked.value).toBe(true)
})
