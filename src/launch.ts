import { watch } from 'vue'
import { mustChangePassword } from '@/account/session'
import { returnToKept } from '@/common/currentProject'
import { EventBus } from '@/common/eventBus'
import { addressOf, forgetAllKept, interruptWith, ownerOf } from '@/common/interruptedForms'
import { loginOut } from '@/common/loginOut'
import { halfHour } from '@/common/present'
import { startPush } from '@/common/push'
import { onSignInEnded } from '@/common/request'
import { currentPage, openPage, pages, type Address, type Query } from '@/platform/pages'
import { deleteOldPhotos, pageOfRescuedPhoto, takeRescuedPhoto } from '@/platform/rescuedPhoto'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { appVersion, closeStartScreen, launchArguments, onForeground, onNewLaunchArguments, onStatusBarHeight, systemInfo } from '@/platform/system'
import { store, type User } from '@/store'
import { fetchQuestions, fetchShapes, loadPage } from './pageSource'

declare module '@/platform/storage' {
  interface StoredValues {
    /** What was open when the phone was put away. */
    lastSeen: { owner: string; at: number; pages: { route: string; query: Query }[] }
  }
}

/** What a home-screen shortcut or a link may ask for. */
const shortcuts = new Map<string, Address>([
  ['todo', { route: '/components/toDo/toDo', query: {} }],
  ['meets', { route: '/pages/meeting/preRecording/index', query: {} }],
  ['scanCode', { route: '/pages/index/index', query: { openScanCode: 'true' } }],
  ['receiptNo', { route: '/pages/index/index', query: { openReceiptNo: 'true' } }],
])

const home: Address = { route: '/pages/index/index', query: {} }
const toDo = shortcuts.get('todo')!

/**
 * The pages that a start opens: the login page without a sign-in, a form that the phone has ended, else what the launch
 * arguments name. Android repeats these when it starts the app again behind its camera, so the form goes first.
 */
export function firstPages({ token, weakPassword }: User, launchText: string | undefined, ...ended: Address[]): Address[] {
  if (!token) return [{ route: '/pages/login/login', query: {} }]
  if (mustChangePassword(weakPassword)) return [{ route: '/pages/passWord/passWord', query: {} }]
  if (ended.length) return [home, ...ended.filter(({ route }) => route !== home.route)]
  return [shortcuts.get(launchType(launchText)) ?? home]
}

/** The form that was open when the phone ended the app, if something of it is left. Else the record, unless the user has asked for something else. */
function endedPages(launchText: string | undefined): Address[] {
  const seen = lastSeen()
  const place = pageOfRescuedPhoto()
  const form = place ? addressOf(place) : returnToKept()
  if (!form) return launchText ? [] : seen
  return form.route === seen.at(-1)?.route ? [...seen.slice(0, -1), form] : [form]
}

/** Phones with little memory end the app behind the viewer of a record's attachment, or a chat about it. */
function lastSeen(): Address[] {
  const { owner, at = 0, pages = [] } = readStorage('lastSeen') ?? {}
  // A record that is too much for the phone isn't opened at each start.
  removeStorage('lastSeen')
  const isRecent = owner === ownerOf(store.user) && Date.now() - at < halfHour
  return isRecent ? pages.flatMap((page) => addressOf(page) ?? []) : []
}

/** Notes the open record, also below its contract, and the to-do centre that has led to it: whoever is through with an item goes on with the next one. */
function noteSeen() {
  if (document.visibilityState !== 'hidden') return
  const record = pages.findLast(({ query }) => query.id)
  const seen = record ? pages.filter((page) => page === record || `/${page.route}` === toDo.route) : []
  writeStorage('lastSeen', { owner: ownerOf(store.user), at: Date.now(), pages: seen.map(({ route, query }) => ({ route, query })) })
}

function launchType(text: string | undefined) {
  try {
    return String(JSON.parse(text ?? 'null')?.type)
  } catch {
    return ''
  }
}

/** Opens the first page; done when it is drawn. */
async function openFirst(launchText: string | undefined, ...ended: Address[]) {
  const [first, ...others] = firstPages(readStorage('user') ?? {}, launchText, ...ended)
  void interruptWith(first!.route, first!.query)
  for (const { route, query } of others) openPage(route, query)
  // A page whose code can't be fetched says so itself.
  await loadPage(currentPage()!.route).catch(() => {})
  // Lets the page be drawn. An animation frame would never come: under the start screen the phone draws none.
  await new Promise((resolve) => setTimeout(resolve))
}

/** Fetches the code of the questions, and at home what most forms share, but only once somebody is signed in: on a slow network it would hold that up. */
const fetchAhead = () =>
  watch(
    () => pages.at(-1)?.route,
    (route) => {
      if (!store.user.token) return
      // The page's own entries and counts come first.
      setTimeout(async () => {
        await fetchQuestions()
        if (route === 'pages/index/index') await fetchShapes()
      }, 1000)
    },
    { immediate: true },
  )

/** The steps of a start, once storage is in memory and the shell is drawn. */
export async function launch() {
  onSignInEnded(() => void loginOut(false))
  document.addEventListener('visibilitychange', noteSeen)
  onForeground(() => EventBus.emit('handleGetNewData'))
  onNewLaunchArguments((text) => void openFirst(text))
  onStatusBarHeight((height) => {
    writeStorage('statusBarHeight', height)
    store.tabBarHeight = height
  })
  // Every request names the version, also those of the first page.
  store.appVersion = await appVersion()
  const system = systemInfo()
  await takeRescuedPhoto()
  const launchText = await launchArguments()
  await Promise.allSettled([system, openFirst(launchText, ...endedPages(launchText))])
  await closeStartScreen()
  fetchAhead()
  forgetAllKept()
  // The first time there may be thousands.
  void deleteOldPhotos()
  await startPush(await system)
}
