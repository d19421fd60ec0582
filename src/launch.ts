import { watch } from 'vue'
import { mustChangePassword } from '@/account/session'
import { loginOut } from '@/common/loginOut'
import { EventBus } from '@/common/eventBus'
import { startPush } from '@/common/push'
import { onSignInEnded } from '@/common/request'
import { pages, restartAt, type Query, type Route } from '@/platform/pages'
import { readStorage, writeStorage } from '@/platform/storage'
import { appVersion, closeStartScreen, launchArguments, onForeground, onNewLaunchArguments, systemInfo } from '@/platform/system'
import { store, type User } from '@/store'
import { fetchShapes, loadPage } from './pageSource'

/** What a home-screen shortcut or a link may ask for. */
const shortcuts = new Map<string, { route: Route; query?: Query }>([
  ['todo', { route: '/components/toDo/toDo' }],
  ['meets', { route: '/pages/meeting/preRecording/index' }],
  ['scanCode', { route: '/pages/index/index', query: { openScanCode: 'true' } }],
  ['receiptNo', { route: '/pages/index/index', query: { openReceiptNo: 'true' } }],
])

/** The page that a start opens: the login page without a sign-in, else what the launch arguments name. */
export function firstPage({ token, weakPassword }: User, launchText: string | undefined): { route: Route; query?: Query } {
  if (!token) return { route: '/pages/login/login' }
  if (mustChangePassword(weakPassword)) return { route: '/pages/passWord/passWord' }
  return shortcuts.get(launchType(launchText)) ?? { route: '/pages/index/index' }
}

function launchType(text: string | undefined) {
  try {
    return String(JSON.parse(text ?? 'null')?.type)
  } catch {
    return ''
  }
}

/** Opens the first page; done when it is drawn. */
async function openFirst(launchText: string | undefined) {
  const { route, query } = firstPage(readStorage('user') ?? {}, launchText)
  restartAt(route, query)
  // Without its code the page says so.
  await loadPage(route.slice(1)).catch(() => {})
  // Not by an animation frame: under the start screen the phone draws none.
  await new Promise((resolve) => setTimeout(resolve))
}

/** Not at the sign-in page: who waits for it on a slow network needs nothing else yet. */
const fetchShapesAtHome = () =>
  watch(
    () => pages.at(-1)?.route,
    // The home page's own entries and counts come first.
    (route) => void (route === 'pages/index/index' && setTimeout(fetchShapes, 1000)),
    { immediate: true },
  )

async function readSystem() {
  const info = await systemInfo()
  writeStorage('statusBarHeight', info.statusBarHeight)
  store.tabBarHeight = info.statusBarHeight
  return info
}

/** The steps of a start, once storage is in memory and the shell is drawn. */
export async function launch() {
  onSignInEnded(() => void loginOut(false))
  onForeground(() => EventBus.emit('handleGetNewData'))
  onNewLaunchArguments((text) => void openFirst(text))
  // The first page's requests name it.
  store.appVersion = await appVersion()
  const system = readSystem()
  await Promise.allSettled([system, openFirst(await launchArguments())])
  await closeStartScreen()
  fetchShapesAtHome()
  await startPush(await system)
}
