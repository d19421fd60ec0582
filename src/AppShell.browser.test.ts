import { defineComponent, h, nextTick, ref, type Component } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import AppShell from './AppShell.vue'
import ContentCustom from './components/ContentCustom/ContentCustom.vue'
import { hintSub } from './store/modal'
import { restartAt, usePageSource, type Route } from './platform/pages'
import { previewImages } from './platform/photos'
import { scanCode } from './platform/scanner'
import { chooseAction, openDialog } from './platform/ui'

const behind = vi.fn()
const open = ref(false)
let confirm = () => {}
const Form: Component = defineComponent(() => () => [
  h('button', { style: 'position: absolute; inset: 0; width: 100%', onClick: behind }, '提交'),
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
afterEach(() => document.documentElement.classList.add('hurried'))

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))
/** A finger hits what lies on top, however little it is ready. */
const tapAt = (x: number, y: number) => (document.elementFromPoint(x, y) as HTMLElement | null)?.click()
const centreOf = (element: Element) => {
  const { x, y, width, height } = element.getBoundingClientRect()
  return [x + width / 2, y + height / 2] as const
}

function openSheet() {
  open.value = true
  return new Promise<void>((resolve) => {
    confirm = () => {
      open.value = false
      resolve()
    }
  })
}

test.each<[string, () => Promise<unknown>, string]>([
  ['question', () => openDialog({ content: '删除？' }), '确定'],
  ['choice of actions', () => chooseAction(['拍照', '从相册选图']), '拍照'],
  ['confirmation', () => hintSub({ title: '提交？' }), '确定'],
  ['sheet', openSheet, '选好了'],
  ['scanner', () => scanCode(), '取消'],
])('a %s answers to no tap before it can have been read, nor while it closes', async (_, ask, name) => {
  const answered = vi.fn()
  void ask().then(answered)
  const button = await vi.waitFor(() => page.getByRole('button', { name, exact: true }).element(), { interval: 5, timeout: 8000 })
  tapAt(...centreOf(button))
  // Beside the sheet, where a tap would close it.
  tapAt(195, 20)
  await wait(150)
  tapAt(...centreOf(button))
  tapAt(195, 20)
  await nextTick()
  expect(answered).not.toHaveBeenCalled()

  await wait(400)
  const place = centreOf(button)
  tapAt(...place)
  await vi.waitFor(() => expect(answered).toHaveBeenCalledTimes(1), { interval: 5, timeout: 8000 })
  tapAt(...place)
  await wait(100)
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
  const answered = vi.fn()
  void ask('保存？').then(() => ask('删除？').then(answered))
  const button = () => page.getByRole('button', { name: '确定', exact: true }).element()
  await vi.waitFor(button, { interval: 5, timeout: 8000 })
  await wait(500)
  const place = centreOf(button())
  tapAt(...place)
  await vi.waitFor(() => expect(page.getByText('删除？').elements()).not.toHaveLength(0), { interval: 5 })
  tapAt(...place)
  await wait(150)
  tapAt(...place)
  await nextTick()
  expect(answered).not.toHaveBeenCalled()
})

test('a quick second tap on a photo leaves it open', async () => {
  const closed = vi.fn()
  void previewImages(['/static/svg/photo.svg']).then(closed)
  await vi.waitFor(() => expect(document.querySelector('.van-image-preview')).not.toBeNull(), { interval: 5, timeout: 8000 })
  tapAt(195, 400)
  await wait(300)
  expect(closed).not.toHaveBeenCalled()
})
