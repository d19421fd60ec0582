import { App } from '@capacitor/app'
import { Capacitor } from '@capacitor/core'
import { version } from '../../package.json'

export interface SystemInfo {
  platform: 'ios' | 'android' | 'web'
  /** Who made the phone, such as HUAWEI. */
  brand: string
  model: string
  /** Version of the system. */
  system: string
  /** How far the phone's status bar reaches into the page, in pixels. */
  statusBarHeight: number
  windowWidth: number
  windowHeight: number
}

const platform = Capacitor.getPlatform() as SystemInfo['platform']
const onPhone = platform !== 'web'

export async function systemInfo(): Promise<SystemInfo> {
  const { Device } = await import('@capacitor/device')
  const [{ manufacturer, model, osVersion }, height] = await Promise.all([Device.getInfo(), statusBarHeight()])
  return {
    platform,
    brand: manufacturer,
    model,
    system: osVersion,
    statusBarHeight: height,
    windowWidth: innerWidth,
    windowHeight: innerHeight,
  }
}

async function statusBarHeight() {
  if (platform === 'android') {
    // Its web view counts only the notch as an inset.
    const { StatusBar } = await import('@capacitor/status-bar')
    const { overlays, height } = await StatusBar.getInfo()
    return overlays ? height : 0
  }
  const probe = document.body.appendChild(document.createElement('div'))
  probe.style.cssText = 'position: fixed; height: env(safe-area-inset-top)'
  const { offsetHeight } = probe
  probe.remove()
  return offsetHeight
}

/** Time and battery in dark letters, for a page that is light up there; most have a blue header. */
export async function darkenStatusBar(dark: boolean) {
  if (!onPhone) return
  const { StatusBar, Style } = await import('@capacitor/status-bar')
  await StatusBar.setStyle({ style: dark ? Style.Light : Style.Dark })
}

/** Such as 3.0.081: the server's versions have three digits in their last place. */
export async function appVersion() {
  if (!onPhone) return version.replace(/\d+$/, (last) => last.padStart(3, '0'))
  return (await App.getInfo()).version
}

/** Runs each time the app is seen again, until the returned function is called. */
export function onForeground(run: () => unknown) {
  const listener = () => document.visibilityState === 'visible' && void run()
  document.addEventListener('visibilitychange', listener)
  return () => document.removeEventListener('visibilitychange', listener)
}

let startIsRead = false

/** What a home-screen shortcut or a link asks of the app that it starts: `tarvolenorv://launch?args=…`, or `?launch=…` in a browser. */
export async function launchArguments() {
  if (!onPhone) return new URLSearchParams(location.search).get('launch') ?? undefined
  const launch = await App.getLaunchUrl()
  startIsRead = true
  return launch && argumentsOf(launch.url)
}

/** On iOS a shortcut or a link can also ask something of the running app. */
export async function onNewLaunchArguments(run: (text: string) => unknown) {
  if (platform !== 'ios') return
  await App.addListener('appUrlOpen', ({ url }) => {
    const text = argumentsOf(url)
    // What started the app is reported here as well.
    if (text && startIsRead) void run(text)
  })
}

const argumentsOf = (url: string) => new URLSearchParams(url.split('?')[1]).get('args') ?? undefined

/** Takes away the picture that covers the app while it starts. */
export async function closeStartScreen() {
  if (!onPhone) return
  const { SplashScreen } = await import('@capacitor/splash-screen')
  await SplashScreen.hide()
}
