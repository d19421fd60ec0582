import { computed, inject, onMounted, onUnmounted, provide, watch, type ComputedRef, type InjectionKey } from 'vue'
import { interceptBack, offerOperations, pages, queryText, type BackHandler, type PageEntry, type PageOperations, type Query, type QueryInput } from './stack'

/*
 * A page loads in its `setup`, where `usePage().query` is at hand, and unloads with `onUnmounted`.
 * The hooks below are what Vue has no word for.
 */

export interface PageContext {
  readonly entry: PageEntry
  readonly query: Query
  /** The page is on top and, when it is embedded, its tab is open. */
  readonly visible: ComputedRef<boolean>
  /** The same, though another page may lie above. */
  readonly open: () => boolean
  /** The component is a part of another page. */
  readonly embedded: boolean
  /** Changes the title of the native title bar, or tells an embedded page's own to the page around it. */
  readonly setTitle: (title: string) => void
}

const contextKey: InjectionKey<PageContext> = Symbol('page')

export function providePage(entry: PageEntry) {
  const visible = computed(() => pages.at(-1) === entry)
  const setTitle = (title: string) => void (entry.title = title)
  provide(contextKey, { entry, query: entry.query, visible, open: () => true, embedded: false, setTitle })
}

/** Lets a page component work as a part of the current page, with a query of its own. */
export function provideEmbeddedPage(query: QueryInput, active: () => boolean, setTitle: PageContext['setTitle']) {
  const host = usePage()
  const visible = computed(() => host.visible.value && active())
  provide(contextKey, { ...host, query: queryText(query), visible, open: () => host.open() && active(), embedded: true, setTitle })
}

/** For parts that also work outside of pages. */
export const findPage = () => inject(contextKey, undefined)

/** The page that the calling component belongs to. */
export function usePage(): PageContext {
  const context = findPage()
  if (!context) throw new Error('usePage() needs a page around it')
  return context
}

/** Runs once the page is drawn, and again each time a page above it has gone. */
export function onPageShow(run: () => unknown) {
  const { visible } = usePage()
  onMounted(() => watch(visible, (now) => now && void run(), { immediate: true }))
}

/** Runs when another page covers this one. */
export function onPageHide(run: () => unknown) {
  watch(usePage().visible, (now) => !now && void run())
}

/**
 * Runs at a back press that no pop-up took, and at a tap on the header's arrow; in a tab that isn't in view too. `true` keeps the page.
 * What comes later is asked first: a page before the form that it has made.
 */
export function onBackPress(take: BackHandler) {
  const { backHandlers } = usePage().entry
  backHandlers.unshift(take)
  onUnmounted(() => void backHandlers.splice(backHandlers.indexOf(take), 1))
}

/** An open pop-up takes the back press: it closes and the page stays. Works outside of pages too. */
export function closeOnBack(open: () => boolean, close: () => unknown) {
  const page = findPage()
  const isInSight = () => page?.visible.value ?? true
  const take = () => {
    const taken = open() && isInSight()
    if (taken) close()
    return taken
  }
  let release: (() => void) | undefined
  function follow(isOpen: boolean) {
    release?.()
    // In the order of opening: the last one lies on top.
    release = isOpen ? interceptBack(take, isInSight) : undefined
  }
  watch(open, follow, { immediate: true, flush: 'sync' })
  onUnmounted(() => follow(false))
}

/** Offers operations to the page that will lie above this one. */
export function publishOperations(operations: Partial<PageOperations>) {
  const { entry, open } = usePage()
  onUnmounted(offerOperations(entry, operations, open))
}
