import { defineComponent, h, nextTick, ref } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import {
  EmbeddedPage,
  PageStack,
  closeOnBack,
  goBack,
  listenToBack,
  onBackPress,
  onPageHide,
  onPageShow,
  openPage,
  pageBelow,
  pages,
  pressBack,
  publishOperations,
  readAddress,
  replacePage,
  restartAt,
  usePage,
  usePageSource,
  type Route,
} from '.'

const log: string[] = []
const said = () => log.splice(0)
const route = (name: string) => `/${name}` as Route

/** A page that writes down its life and shows its query. */
const plain = (name: string, setup: () => void = () => {}) =>
  defineComponent(() => {
    const { query, embedded } = usePage()
    onPageShow(() => log.push(`${name} shown`))
    onPageHide(() => log.push(`${name} hidden`))
    setup()
    return () => h('p', `${name} ${JSON.stringify(query)}${embedded ? ' embedded' : ''}`)
  })

const form = plain('form')
const sources: Record<string, ReturnType<typeof plain>> = {
  home: plain('home'),
  list: plain('list', () => publishOperations({ getList: (page) => log.push(`list loads ${page}`) })),
  form,
  host: defineComponent(() => () => h(EmbeddedPage, { is: form, query: { id: 7 } })),
}

beforeEach(async () => {
  usePageSource({
    isPage: (name) => Object.hasOwn(sources, name),
    component: (name) => sources[name]!,
    window: () => ({}),
  })
  render(PageStack)
  restartAt(route('home'))
  await nextTick()
  said()
})
afterEach(() => void pages.splice(0))

test('pages are live layers that come and go', async () => {
  openPage(route('form'), { id: 1, title: 'a&b=c?', empty: undefined })
  await nextTick()
  expect(said()).toEqual(['home hidden', 'form shown'])
  expect(document.body.textContent).toContain('form {"id":"1","title":"a&b=c?"}')

  openPage(route('form'), { id: 2 })
  await nextTick()
  expect(document.querySelectorAll('[data-route=form]')).toHaveLength(2)

  replacePage(route('list'))
  await nextTick()
  expect(pages.map((page) => page.route)).toEqual(['home', 'form', 'list'])
  said()
  goBack(2)
  await nextTick()
  expect(said()).toEqual(['home shown'])
  goBack(5)
  expect(pages).toHaveLength(1)
})

test('the page above calls what the page below has published, as long as it lives', async () => {
  openPage(route('list'))
  await nextTick()
  openPage(route('form'))
  await nextTick()
  said()
  pageBelow()?.operations.getList?.(1)
  expect(said()).toEqual(['list loads 1'])

  const list = pageBelow()!
  restartAt(route('home'))
  await nextTick()
  expect(list.operations).toEqual({})
})

test('a second tap on the way back leaves no further page', async () => {
  sources.step = defineComponent(() => () => h('button', { onClick: () => goBack() }, 'back'))
  for (let step = 0; step < 3; step++) openPage(route('step'))
  const tap = () => (document.elementFromPoint(10, 10) as HTMLElement).click()
  const settled = () => new Promise((resolve) => setTimeout(resolve, 400))
  await settled()
  tap()
  await nextTick()
  tap()
  await new Promise((resolve) => setTimeout(resolve, 150))
  tap()
  expect(pages).toHaveLength(3)
  await settled()
  tap()
  expect(pages).toHaveLength(2)
})

test('a page works the same inside another page', async () => {
  openPage(route('host'))
  await nextTick()
  expect(document.body.textContent).toContain('form {"id":"7"} embedded')
  expect(said()).toEqual(['home hidden', 'form shown'])
})

test('a back press goes to the pop-up that opened last, then to the page, then back', async () => {
  const open = ref(['sheet'])
  let inside = true
  sources.picker = plain('picker', () => {
    for (const name of ['picker', 'sheet']) {
      closeOnBack(
        () => open.value.includes(name),
        () => (open.value = open.value.filter((other) => other !== name)),
      )
    }
    onBackPress(() => {
      const stays = inside
      inside = false
      return stays
    })
  })
  openPage(route('picker'))
  await nextTick()
  open.value = ['sheet', 'picker']
  expect([pressBack(), open.value]).toEqual(['stays', ['sheet']])
  expect([pressBack(), open.value, inside]).toEqual(['stays', [], true])
  expect([pressBack(), inside]).toEqual(['stays', false])
  expect(pressBack()).toBe('left page')
  expect(pressBack()).toBe('leave app')
})

test('a double tap on the back icon closes one page', async () => {
  openPage(route('list'))
  openPage(route('form'))
  await nextTick()
  const tapBack = () => document.elementFromPoint(20, 20)?.closest('.page-layer') && goBack()
  tapBack()
  await nextTick()
  tapBack()
  expect(pages).toHaveLength(2)
  await vi.waitFor(() => {
    tapBack()
    expect(pages).toHaveLength(1)
  })
})

test('an address as text leads to pages of the app only', () => {
  expect(readAddress('/form?id=1&name=a%26b')).toEqual({ route: '/form', query: { id: '1', name: 'a&b' } })
  expect(readAddress('form')).toEqual({ route: '/form', query: {} })
  expect(readAddress('https://form')).toBeUndefined()
  expect(readAddress('/toString')).toBeUndefined()
})

test("the browser's back button follows the stack, however pages were closed", async () => {
  listenToBack()
  openPage(route('list'))
  openPage(route('form'))
  openPage(route('form'))
  goBack()
  openPage(route('list'))
  // The step back and the one forward again take effect later than the stack.
  await new Promise((resolve) => setTimeout(resolve, 200))
  expect(history.state).toEqual({ depth: 4 })

  history.back()
  await vi.waitFor(() => expect(pages.map((page) => page.route)).toEqual(['home', 'list', 'form']))
  history.forward()
  await vi.waitFor(() => expect(history.state).toEqual({ depth: 3 }))
  expect(pages).toHaveLength(3)

  restartAt(route('home'))
  await vi.waitFor(() => expect(history.state).toEqual({ depth: 1 }))
})
