/*
 * Drives the page stack through its own functions and checks what `PageStack` draws and what the
 * pages write into a log. Vue's watchers and drawing follow a change of the stack a tick later,
 * hence the `nextTick` between many steps and their checks. Stack, page source and log outlive a
 * test: the first two are set anew before each one, and the log is emptied. Tests that need a
 * special page add it to `sources`, where it is looked up when the page opens.
 */
import { defineComponent, h, nextTick, ref } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import {
  EmbeddedPage,
  PageStack,
  closeOnBack,
  goBack,
  hasPopup,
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
/**
 * Returns what was logged and empties the log, so each check sees only what came after the one
 * before.
 */
const said = () => log.splice(0)
/**
 * The cast lets tests use names that aren't declared as routes.
 */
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

/**
 * A constant of its own, since `host` embeds the same component that also opens as a page.
 */
const form = plain('form')
const sources: Record<string, ReturnType<typeof plain>> = {
  home: plain('home'),
  list: plain('list', () => publishOperations({ getList: (page) => log.push(`list loads ${page}`) })),
  form,
  host: defineComponent(() => () => h(EmbeddedPage, { is: form, query: { id: 7 } })),
}

beforeEach(async () => {
  // Has to come before `restartAt`, which throws without a source. No `home` is given, so a page
  // that is alone has nowhere to go back to.
  usePageSource({
    isPage: (name) => Object.hasOwn(sources, name),
    component: (name) => sources[name]!,
    window: () => ({}),
  })
  render(PageStack)
  restartAt(route('home'))
  await nextTick()
  // Drops the "home shown" of the start.
  said()
})
afterEach(() => void pages.splice(0))

test('pages are live layers that come and go', async () => {
  // Queries reach a page as text: 1 becomes "1", and `empty` is left out.
  openPage(route('form'), { id: 1, title: 'a&b=c?', empty: undefined })
  await nextTick()
  expect(said()).toEqual(['home hidden', 'form shown'])
  expect(document.body.textContent).toContain('form {"id":"1","title":"a&b=c?"}')

  openPage(route('form'), { id: 2 })
  await nextTick()
  // The same route twice makes two layers: the first form stays alive under the second.
  expect(document.querySelectorAll('[data-route=form]')).toHaveLength(2)

  replacePage(route('list'))
  await nextTick()
  // Only the upper form has given way to the list.
  expect(pages.map((page) => page.route)).toEqual(['home', 'form', 'list'])
  said()
  // Two of three pages go. The lower form was never in view in between, so it logs nothing.
  goBack(2)
  await nextTick()
  expect(said()).toEqual(['home shown'])
  // At most all but the first page are closed, so a count of 5 does nothing here.
  goBack(5)
  expect(pages).toHaveLength(1)
})

test('a web view that is too old for `inert` gets the same', async () => {
  const own = Object.getOwnPropertyDescriptor(HTMLElement.prototype, 'inert')!
  // Deleted before the import, since `oldPhones` looks for the property once, on loading.
  Reflect.deleteProperty(HTMLElement.prototype, 'inert')
  await import('../oldPhones')
  const works = ref(false)
  const { container } = await render(() => h('div', { inert: works.value }, h('input')))
  const [part, field] = [container.querySelector('div')!, container.querySelector('input')!]
  field.focus()
  expect([part.inert, part.matches('[inert]'), document.activeElement]).toEqual([false, false, field])
  works.value = true
  await nextTick()
  // The replacement also has to take the focus out of a part that becomes inert, as browsers do by
  // themselves.
  expect([part.inert, part.matches('[inert]'), document.activeElement]).toEqual([true, true, document.body])
  Object.defineProperty(HTMLElement.prototype, 'inert', own)
})

test('the page above calls what the page below has published, as long as it lives', async () => {
  openPage(route('list'))
  await nextTick()
  openPage(route('form'))
  await nextTick()
  said()
  pageBelow()?.operations.getList?.(1)
  expect(said()).toEqual(['list loads 1'])

  // Keeps the entry beyond the life of its page, to see that unmounting has withdrawn the
  // operations.
  const list = pageBelow()!
  restartAt(route('home'))
  await nextTick()
  expect(list.operations).toEqual({})
})

test('of a page and what it embeds, the latest publisher whose tab is open is called', async () => {
  const tabs = ref(['first', 'second'])
  const shown = ref('second')
  const publish = (name: string) => publishOperations({ getList: () => log.push(`${name} loads`) })
  const parts = new Map(['first', 'second'].map((name) => [name, defineComponent(() => (publish(name), () => h('p')))]))
  sources.tabs = defineComponent(() => {
    // The host publishes first, before its parts are set up, so an open tab's operation overrides
    // its own.
    publish('host')
    return () => tabs.value.map((name) => h(EmbeddedPage, { key: name, is: parts.get(name)!, active: shown.value === name }))
  })
  openPage(route('tabs'))
  openPage(route('form'))
  await nextTick()
  // The tick lets a changed tab reach the embedded parts before the call; `said()` then drops
  // whatever that has logged.
  const called = async () => {
    await nextTick()
    said()
    pageBelow()?.operations.getList?.()
    return said()
  }
  expect(await called()).toEqual(['second loads'])
  shown.value = 'first'
  expect(await called()).toEqual(['first loads'])
  // With both tabs closed their offers are passed over, though they are still there, and the
  // host's is left.
  shown.value = 'none'
  expect(await called()).toEqual(['host loads'])
  // Now the parts are unmounted and their offers gone. The host's must survive that.
  tabs.value = []
  expect(await called()).toEqual(['host loads'])
})

test.each<[string, string | undefined, 'left page' | 'leave app', string]>([
  ['form', 'home', 'left page', 'home'],
  ['home', 'home', 'leave app', 'home'],
  // There is no home while nobody is signed in, or the password must be changed first.
  ['form', undefined, 'leave app', 'form'],
])('back from %s alone on the stack, with %s as home', async (alone, home, result, end) => {
  // Replaces the source of `beforeEach`. With a window title the page has a bar with a back
  // button, which is clicked below.
  usePageSource({ isPage: () => true, component: (name) => sources[name]!, window: () => ({ title: '标题' }), home: () => (home ? route(home) : undefined) })
  restartAt(route(alone))
  await nextTick()
  expect(pressBack()).toBe(result)
  // Starts again, since the back press may have led home. The button must end on the same page,
  // but it can't close the app: where there is no way home, the page simply stays.
  restartAt(route(alone))
  await nextTick()
  await page.getByRole('button', { name: '返回' }).click()
  expect(pages.map((page) => page.route)).toEqual([end])
})

test('what lies behind a page that comes in late stays in view until then', async () => {
  // Every media query matches until `mockRestore`, so that the pages slide in.
  const moves = vi.spyOn(MediaQueryList.prototype, 'matches', 'get').mockReturnValue(true)
  const layer = (name: string) => document.querySelector<HTMLElement>(`[data-route=${name}]`)
  /** Opens a page and pauses it while it slides in. */
  async function holdBack(name: string, open: typeof openPage) {
    open(route(name))
    // `expect.fail()` throws while there is no animation yet, which makes `waitFor` try again.
    const movement = await vi.waitFor(() => layer(name)?.firstElementChild!.getAnimations()[0] ?? expect.fail())
    movement.pause()
    // A page below that was hidden after a short fixed time, and not at the end of the movement,
    // would be gone by now.
    await new Promise((resolve) => setTimeout(resolve, 400))
    return movement
  }
  const text = (name: string) => layer(name)!.querySelector('p')
  const list = await holdBack('list', openPage)
  await expect.element(text('home')).toBeVisible()
  list.finish()
  await expect.element(text('home')).not.toBeVisible()

  const form = await holdBack('form', replacePage)
  await expect.element(text('list')).toBeVisible()
  form.finish()
  await vi.waitFor(() => expect(layer('list')).toBeNull())

  await holdBack('list', replacePage)
  // The form has left the stack already, yet it is still drawn behind the list that replaces it.
  expect(layer('form')).not.toBeNull()
  // Going back in the middle of the movement must clear away both: the list and the form kept
  // behind it.
  goBack()
  await nextTick()
  expect(layer('form')).toBeNull()
  moves.mockRestore()
})

test('a page that is covered loses the focus at once', async () => {
  sources.field = defineComponent(() => () => h('input'))
  openPage(route('field'))
  await nextTick()
  document.querySelector('input')!.focus()
  openPage(route('form'))
  await nextTick()
  expect(document.activeElement).toBe(document.body)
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
    // The picker is registered first but opens last, so the test tells the order of opening from
    // that of registering.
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
  // No tick is needed before the back press: `closeOnBack` follows its pop-up synchronously.
  open.value = ['sheet', 'picker']
  expect([pressBack(), open.value]).toEqual(['stays', ['sheet']])
  // `inside` is still true, so the page wasn't asked while a pop-up took the press.
  expect([pressBack(), open.value, inside]).toEqual(['stays', [], true])
  expect([pressBack(), inside]).toEqual(['stays', false])
  // The page's handler now returns false, so the page closes. Then home is alone and the app may
  // close.
  expect(pressBack()).toBe('left page')
  expect(pressBack()).toBe('leave app')
})

test('a pop-up that a notice has covered is no reason to wait for its user', async () => {
  const open = ref(true)
  sources.picker = plain('picker', () =>
    closeOnBack(
      () => open.value,
      () => (open.value = false),
    ),
  )
  openPage(route('picker'))
  await nextTick()
  expect(hasPopup()).toBe(true)
  openPage(route('list'))
  // The pop-up is still open and registered, but its page is no longer on top. That counts at
  // once, without a tick.
  expect(hasPopup()).toBe(false)
  goBack()
  // The entries are evaluated from left to right: the pop-up counts again, takes the press and is
  // gone.
  expect([hasPopup(), pressBack(), hasPopup()]).toEqual([true, 'stays', false])
})

test('an address as text leads to pages of the app only', () => {
  // The query is split before it is decoded, so the `&` written as `%26` stays in the name.
  expect(readAddress('/form?id=1&name=a%26b')).toEqual({ route: '/form', query: { id: '1', name: 'a&b' } })
  expect(readAddress('form')).toEqual({ route: '/form', query: {} })
  expect(readAddress('https://form')).toBeUndefined()
  // Each object inherits a `toString`; a lookup that didn't ask for own keys would take it for a
  // page.
  expect(readAddress('/toString')).toBeUndefined()
})

test("the browser's back button follows the stack, however pages were closed", async () => {
  listenToBack()
  openPage(route('list'))
  openPage(route('form'))
  openPage(route('form'))
  goBack()
  openPage(route('list'))
  // The browser's history follows the page stack a little later.
  await new Promise((resolve) => setTimeout(resolve, 200))
  // Four pages were open, one was closed and one opened: the depth is 4 again.
  await vi.waitFor(() => expect(history.state).toEqual({ depth: 4 }))

  history.back()
  await vi.waitFor(() => expect(pages.map((page) => page.route)).toEqual(['home', 'list', 'form']))
  // Going forward can't bring back a closed page, so the history has to return to the depth of the
  // three that are left.
  history.forward()
  await vi.waitFor(() => expect(history.state).toEqual({ depth: 3 }))
  expect(pages).toHaveLength(3)

  restartAt(route('home'))
  await vi.waitFor(() => expect(history.state).toEqual({ depth: 1 }))
})
