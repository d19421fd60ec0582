import { App } from '@capacitor/app'
import { Capacitor, SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core'
import { version } from '../../package.json'

export interface SystemInfo {
  platform: 'ios' | 'android' | 'web'
  /** Who made the phone, such as HUAWEI. */
  brand: string
  model: string
  /** Version of the system. */
  system: string
  windowWidth: number
  windowHeight: number
}

const platform = Capacitor.getPlatform() as SystemInfo['platform']
const onPhone = platform !== 'web'

export async function systemInfo(): Promise<SystemInfo> {
  const { Device } = await import('@capacitor/device')
  const { manufacturer, model, osVersion } = await Device.getInfo()
  return {
    platform,
    brand: manufacturer,
    model,
    system: osVersion,
    windowWidth: innerWidth,
    windowHeight: innerHeight,
  }
}

/** Runs with how far the phone's status bar reaches into the page, in pixels: a web view hears of it only after a while. */
export function onStatusBarHeight(run: (height: number) => unknown) {
  const probe = document.body.appendChild(document.createElement('div'))
  probe.style.cssText = 'position: fixed; height: env(safe-area-inset-top)'
  new ResizeObserver(() => void run(probe.offsetHeight)).observe(probe)
}

/** Time and battery in dark letters, for a page that is light up there; most have a blue header. */
export async function darkenStatusBar(dark: boolean) {
  if (onPhone) await SystemBars.setStyle({ bar: SystemBarType.StatusBar, style: dark ? SystemBarsStyle.Light : SystemBarsStyle.Dark })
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
