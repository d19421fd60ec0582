import { defineComponent, h, nextTick, ref, type Component } from 'vue'
import { afterEach, beforeEach, expect, test, vi, type Mock } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import AppShell from './AppShell.vue'
import ContentCustom from './components/ContentCustom/ContentCustom.vue'
import { hintSub } from './store/modal'
import { pressBack, restartAt, usePageSource, type Route } from './platform/pages'
import { previewImages } from './platform/photos'
import { scanCode } from './platform/scanner'
import { chooseAction, openDialog } from './platform/ui'

const behind = vi.fn()
const open = ref(false)
const isThere = ref(true)
let confirm = () => {}
const Form: Component = defineComponent(() => () => [
  h('button', { style: 'position: absolute; inset: 0; width: 100%', onClick: behind }, '提交'),
  isThere.value &&
    h(ContentCustom, { show: open.value, 'onUpdate:show': (now) => (open.value = now), confirmText: '选好了', onConfirm: () => confirm() }, () => '选项'),
])

beforeEach(async () => {
  document.documentElement.classList.remove('hurried')
  usePageSource({ isPage: () => true, component: () => Form, window: () => ({}) })
  restartAt('/form' as Route)
  render(AppShell, { global: { stubs: { transition: false, 'transition-group': false } } })
  // The page itself has just come.
  await wait(350)
  behind.mockClear()
})
afterEach(() => {
  // Whatever is still asked.
  pressBack()
  letTimeGo()
  document.documentElement.classList.add('hurried')
})

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))
/** A finger hits what lies on top, however little it is ready. */
const tapAt = (x: number, y: number) => (document.elementFromPoint(x, y) as HTMLElement | null)?.click()
const centreOf = (element: Element) => {
  const { x, y, width, height } = element.getBoundingClientRect()
  return [x + width / 2, y + height / 2] as const
}

const openSheet = (close: () => unknown) => () => {
  open.value = isThere.value = true
  return new Promise<void>((resolve) => {
    confirm = () => {
      close()
      resolve()
    }
  })
}

/** Makes time enough to tap too early, on a busy machine too. */
const holdTime = () => document.documentElement.style.setProperty('--settle', '60s')
const letTimeGo = () => document.documentElement.style.removeProperty('--settle')
const taken = async () => {
  for (let step = 0; step < 10; step++) await nextTick()
}
const find = (name: string) => vi.waitFor(() => page.getByRole('button', { name, exact: true }).element(), { interval: 5, timeout: 15_000 })

/** Taps what has come to rest there until that is the answer. */
const tapUntil = (answered: Mock, place: readonly [number, number]) =>
  vi.waitFor(async () => {
    tapAt(...place)
    await taken()
    expect(answered).toHaveBeenCalledTimes(1)
  })

test.each<[string, () => Promise<unknown>, string]>([
  ['question', () => openDialog({ content: '删除？' }), '确定'],
  ['choice of actions', () => chooseAction(['拍照', '从相册选图']), '拍照'],
  ['confirmation', () => hintSub({ title: '提交？' }), '确定'],
  ['sheet', openSheet(() => (open.value = false)), '选好了'],
  ['sheet that its page takes away at once', openSheet(() => (isThere.value = false)), '选好了'],
  ['scanner', () => scanCode(), '取消'],
])('a %s answers to no tap before it can have been read, nor while it closes', async (_, ask, name) => {
  const answered = vi.fn()
  holdTime()
  void ask().then(answered)
  const button = await find(name)
  tapAt(...centreOf(button))
  await wait(400)
  const place = centreOf(button)
  tapAt(...place)
  // Beside the sheet, where a tap would close it.
  tapAt(195, 20)
  await taken()
  expect(answered).not.toHaveBeenCalled()

  letTimeGo()
  await tapUntil(answered, place)
  tapAt(...place)
  expect(behind).not.toHaveBeenCalled()
  await vi.waitFor(() => {
    tapAt(...place)
    expect(behind).toHaveBeenCalled()
  })
})

test.each<[string, (title: string) => Promise<unknown>]>([
  ['question', (content) => openDialog({ content })],
  ['confirmation', (title) => hintSub({ title })],
])('a %s in place of another one is not answered by the tap for that one', async (_, ask) => {
  const saved = vi.fn(holdTime)
  const deleted = vi.fn()
  void ask('保存？').then(() => {
    saved()
    void ask('删除？').then(deleted)
  })
  const button = await find('确定')
  await wait(400)
  const place = centreOf(button)
  await tapUntil(saved, place)
  tapAt(...place)
  await wait(400)
  tapAt(...place)
  await taken()
  expect(deleted).not.toHaveBeenCalled()
})

test('a quick second tap on a photo leaves it open', async () => {
  const closed = vi.fn()
  holdTime()
  void previewImages(['/static/svg/photo.svg']).then(closed)
  await vi.waitFor(() => expect(document.querySelector('.van-image-preview')).not.toBeNull(), { interval: 5 })
  tapAt(195, 400)
  await wait(400)
  expect(closed).not.toHaveBeenCalled()
})

test('a tap that a busy phone deals with late is not for the sheet that has risen meanwhile', async () => {
  const chosen = vi.fn()
  const second = new MouseEvent('click', { bubbles: true, cancelable: true })
  void chooseAction(['拍照', '从相册选图']).then(chosen)
  const button = await find('拍照')
  await vi.waitFor(() => expect(getComputedStyle(button.closest('.van-popup')!, '::after').pointerEvents).toBe('none'), { interval: 20 })
  button.dispatchEvent(second)
  await taken()
  expect(chosen).not.toHaveBeenCalled()
  await tapUntil(chosen, centreOf(button))
})
