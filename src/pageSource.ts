import { defineAsyncComponent, type Component } from 'vue'
import { mustChangePassword } from '@/account/session'
import { usePageSource, type PageWindow } from '@/platform/pages'
import { store } from '@/store'
import PageFailed from './components/PageState/PageFailed.vue'
import PageLoading from './components/PageState/PageLoading.vue'
import { pageTable, type RoutePath } from './pageTable'

declare module '@/platform/pages' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface PageRoutes extends Record<RoutePath, true> {}
}

const isPage = (route: string): route is RoutePath => Object.hasOwn(pageTable, route)
const components = new Map<string, Component>()

/** The pages that the app starts with. They don't wait for the list of all the others. */
const firstPages: Partial<Record<string, () => Promise<{ default: Component }>>> = {
  'pages/login/login': () => import('./pages/login/login.vue'),
  'pages/index/index': () => import('./pages/index/index.vue'),
}

/** The code of a page. */
export const loadPage = async (route: string): Promise<Component> => (await firstPages[route]?.())?.default ?? (await import('./pageFiles')).loadPage(route)

/** A page's code is fetched when the page first opens; the files are found by their route paths. */
function component(route: string) {
  const known = components.get(route)
  if (known) return known
  const page = defineAsyncComponent({
    loader: () => loadPage(route),
    loadingComponent: PageLoading,
    errorComponent: PageFailed,
    delay: 250,
    onError(_error, _retry, fail) {
      // The next opening tries again.
      components.delete(route)
      fail()
    },
  })
  components.set(route, page)
  return page
}

usePageSource({
  isPage,
  component,
  window: (route): PageWindow => (isPage(route) ? pageTable[route] : {}),
  home: () => (store.user.token && !mustChangePassword(store.user.weakPassword) ? '/pages/index/index' : undefined),
})

/** The code of the questions that the app asks: a form that was sent without a network would otherwise just stand there. */
export async function fetchQuestions() {
  await rest()
  await Promise.allSettled([import('./components/ShowModal/ShowModal.vue'), import('./platform/UiQuestions.vue')])
}

/** Nearly all forms and lists share their code: whoever has one of each has most of any other. */
const shapes = ['pages/taskArrange/index', 'pages/taskArrange/add', 'components/toDo/toDo']

const rest = () => new Promise<unknown>((done) => ('requestIdleCallback' in window ? requestIdleCallback(done) : setTimeout(done, 500)))

/** Fetches that code while the home page rests, so that the first form opens as fast as the next ones. */
export async function fetchShapes() {
  for (const route of shapes) {
    await rest()
    // If this fails, the user hears of it only when he opens such a page.
    await loadPage(route).catch(() => {})
  }
}
