import { markRaw, shallowReactive, type Component } from 'vue'

/** The app adds its routes and the operations that its pages publish by declaration merging. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PageRoutes {}
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PageOperations {}

/** A route path with its leading slash, as every navigation names it. */
export type Route = `/${Extract<keyof PageRoutes, string>}`
export type Query = Readonly<Record<string, string>>
export type QueryInput = Readonly<Record<string, string | number | boolean | null | undefined>>
export interface Address {
  readonly route: Route
  readonly query: Query
}

export interface PageWindow {
  /** Fixed title of the native title bar; without it the page draws its own header. */
  readonly title?: string
}

export interface PageEntry {
  readonly key: number
  /** Bare route path, without the leading slash. */
  readonly route: string
  readonly query: Query
  readonly component: Component
  readonly window: PageWindow
  title: string
  /** What the page above may call, and nothing else. */
  readonly operations: Readonly<Partial<PageOperations>>
  readonly offers: Offer[]
  readonly backHandlers: BackHandler[]
  /** How many works hold the page: nothing the user does leaves it before they have ended. */
  held: number
}

/** `true` keeps the page; whoever has asked the user first may still `leave` later. */
export type BackHandler = (leave: () => unknown) => boolean

interface Offer {
  operations: Partial<PageOperations>
  /** Whether the part of the page that offers them is in view. */
  open(): boolean
}

interface PageSource {
  isPage(route: string): boolean
  component(route: string): Component
  window(route: string): PageWindow
  /** Where the way back from a page without another one below leads, as long as the user may go there. */
  home?(): Route | undefined
}

/** Open pages, the visible one last. */
export const pages: PageEntry[] = shallowReactive([])

let source: PageSource | undefined
let lastKey = 0

/** Says where pages come from; the app does this once, before the first page opens. */
export const usePageSource = (given: PageSource) => void (source = given)

/** A query as its page reads it: texts only, absent values left out. */
export const queryText = (query: QueryInput): Query =>
  Object.fromEntries(Object.entries(query).flatMap(([key, value]) => (value == null ? [] : [[key, String(value)]])))

function createEntry(to: Route, query: QueryInput): PageEntry {
  if (!source) throw new Error('No page source')
  const route = to.slice(1)
  const window = source.window(route)
  const offers: Offer[] = []
  return shallowReactive<PageEntry>({
    key: ++lastKey,
    route,
    query: queryText(query),
    component: markRaw(source.component(route)),
    window,
    title: window.title ?? '',
    offers,
    // Of operations with the same name the latest counts: an embedded page's before its host's, as long as its tab is open.
    get operations(): PageEntry['operations'] {
      return Object.assign({}, ...offers.filter(({ open }) => open()).map(({ operations }) => operations))
    },
    backHandlers: [],
    held: 0,
  })
}

/** Opens a page on top of the current one. */
export function openPage(to: Route, query: QueryInput = {}) {
  pages.push(createEntry(to, query))
}

/** Opens a page in place of the current one, or of an earlier one and those above it. */
export function replacePage(to: Route, query: QueryInput = {}, place = pages.length - 1) {
  pages.splice(place, pages.length - place, createEntry(to, query))
}

/** Closes pages that others lie above, up to the one at `end`. */
export const closeCovered = (start: number, end: number) => void pages.splice(start, end - start)

/** Closes every page and starts anew at one. */
export function restartAt(to: Route, query: QueryInput = {}) {
  pages.splice(0, pages.length, createEntry(to, query))
}

/** Goes back by a number of pages, at most to the first one. A page that is alone, as a link or a notice opens it, leads home. */
export function goBack(count = 1) {
  const home = homeFromHere()
  if (home) restartAt(home)
  else pages.splice(Math.max(1, pages.length - count))
}

function homeFromHere() {
  const home = pages.length < 2 ? source?.home?.() : undefined
  return home?.slice(1) === currentPage()?.route ? undefined : home
}

/** Offers what the page above may call; the result takes it back. */
export function offerOperations(page: PageEntry, operations: Partial<PageOperations>, open = () => true) {
  const offer: Offer = { operations, open }
  page.offers.push(offer)
  return () => void page.offers.splice(page.offers.indexOf(offer), 1)
}

export const currentPage = () => pages.at(-1)

/** Keeps the user on the page on top while work runs that leaving would lose, such as a record on its way. */
export async function holdPage<T>(work: Promise<T>): Promise<T> {
  const page = currentPage()
  if (page) page.held++
  try {
    return await work
  } finally {
    if (page) page.held--
  }
}
export const pageBelow = () => pages.at(-2)

/**
 * Reads an address that comes as text (a menu entry, a scanned code, a routing table).
 * Nothing is returned for an address that names no page of the app.
 */
export function readAddress(address: string): Address | undefined {
  const cut = address.indexOf('?')
  const path = (cut < 0 ? address : address.slice(0, cut)).replace(/^\/?/, '/')
  if (!source?.isPage(path.slice(1))) return undefined
  const query = cut < 0 ? {} : Object.fromEntries(new URLSearchParams(address.slice(cut + 1)))
  return { route: path as Route, query }
}

interface Taker {
  take(): boolean
  isInSight(): boolean
}
const takers: Taker[] = []

/** Asks `take` at a back press, before those that came earlier and before the page; true means it took the press. */
export function interceptBack(take: () => boolean, isInSight = () => true) {
  const taker = { take, isInSight }
  takers.push(taker)
  return () => void takers.splice(takers.indexOf(taker), 1)
}

/** Whether a sheet, a picker or a question is open, in which somebody may be choosing. What a notice has left open on a page below doesn't count. */
export const hasPopup = () => takers.some(({ isInSight }) => isInSight())

/** Whether the page on top keeps its user, who is about to `leave` it. */
export const isKept = (leave: () => unknown) => Boolean(currentPage()?.backHandlers.some((handler) => handler(leave)))

/**
 * A back press of the system: hardware button, browser button or swipe from the edge.
 * An open pop-up takes it first, then the page may. The result tells whether the app should close.
 */
export function pressBack(): 'stays' | 'left page' | 'leave app' {
  if (currentPage()?.held || takers.findLast(({ take }) => take())) return 'stays'
  if (isKept(goBack)) return 'stays'
  if (pages.length < 2 && !homeFromHere()) return 'leave app'
  goBack()
  return 'left page'
}
