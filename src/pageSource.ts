import { defineAsyncComponent, type Component } from 'vue'
import { usePageSource, type PageWindow } from '@/platform/pages'
import PageFailed from './components/PageState/PageFailed.vue'
import PageLoading from './components/PageState/PageLoading.vue'
import { pageTable, type RoutePath } from './pageTable'

declare module '@/platform/pages' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface PageRoutes extends Record<RoutePath, true> {}
}

const isPage = (route: string): route is RoutePath => Object.hasOwn(pageTable, route)
const components = new Map<string, Component>()

/** A page's code is fetched when the page first opens; the files are found by their route paths. */
function component(route: string) {
  const known = components.get(route)
  if (known) return known
  const page = defineAsyncComponent({
    // The sign-in page doesn't wait for the list of all the others.
    loader: async () => (route === 'pages/login/login' ? import('./pages/login/login.vue') : (await import('./pageFiles')).loadPage(route)),
    loadingComponent: PageLoading,
    errorComponent: PageFailed,
    delay: 150,
    onError(_error, _retry, fail) {
      // The next opening tries again.
      components.delete(route)
      fail()
    },
  })
  components.set(route, page)
  return page
}

usePageSource({ isPage, component, window: (route): PageWindow => (isPage(route) ? pageTable[route] : {}) })
