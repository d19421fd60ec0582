import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { BrowserContext, Page, Route } from 'playwright-core'
import { inject } from 'vitest'
import { samplePicture } from '../sample-server/data/files'
import { address, openBrowser } from './builtApp'

/*
 * An Android phone with the packaged app: the web view is Chromium, Capacitor's own bridge runs in it, and what
 * would be native is answered here, one line for each method of a plugin:
 *
 *   const phone = await buyPhone({ 'CapacitorBarcodeScanner.scanBarcode': () => ({ ScanResult: 'text' }) })
 *   const page = await phone.start()
 *   phone.answers['Camera.getPhoto'] = () => fail('User cancelled photos app')
 *   await phone.tell('Network.networkStatusChange', { connectionType: 'none' })
 *
 * `asked` holds what the app asked the plugins. After `end` and `start` what the app has stored is still there.
 * Plugins and methods are those of the native sources, so a call that no phone
 * knows fails here too, and one without an answer says so.
 */

// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Answers = Record<string, (options: any) => unknown>

/** The business server, on another origin than the app. */
const erp = 'https://erp.example.com'
const app = 'https://localhost'
const cache = '/data/user/0/app/cache'

/** The error of a plugin. */
export function fail(message: string, more: { code?: string; data?: object } = {}): never {
  throw Object.assign(new Error(message), more)
}

export async function buyPhone(own: Answers = {}, size?: { width: number; height: number }) {
  const context = await openBrowser(size)
  const phone = new Phone(context)
  Object.assign(phone.answers, own)
  await phone.connect()
  return phone
}

export class Phone {
  /** Files by their path. */
  readonly disk = new Map<string, Blob>()
  readonly asked: { call: string; options: Record<string, unknown> }[] = []
  readonly answers: Answers
  page!: Page
  private launchAddress: string | undefined
  private listeners = new Map<string, string>()
  /** What was told before the app listened. */
  private untold = new Map<string, unknown>()

  constructor(readonly context: BrowserContext) {
    this.answers = this.usualAnswers()
  }

  private usualAnswers(): Answers {
    const preferences = new Map<string, string>()
    const secrets = new Map<string, string>()
    const granted = { camera: 'granted', photos: 'granted', publicStorage: 'granted', location: 'granted', coarseLocation: 'granted', display: 'granted' }
    const permissions = ['Camera', 'Filesystem', 'Geolocation', 'LocalNotifications', 'PushNotifications'].flatMap((plugin) =>
      ['checkPermissions', 'requestPermissions'].map((method) => [`${plugin}.${method}`, () => ({ ...granted, receive: 'granted' })]),
    )
    const done = [
      'SplashScreen.hide',
      'SystemBars.setStyle',
      'Badge.set',
      'LocalNotifications.schedule',
      'LocalNotifications.removeAllDeliveredNotifications',
      'NativeSettings.open',
      'Filesystem.mkdir',
      'FileViewer.openDocumentFromLocalPath',
      'Media.savePhoto',
    ]
    return {
      ...Object.fromEntries(permissions),
      ...Object.fromEntries(done.map((call) => [call, () => {}])),
      'CapacitorHttp.request': ({ url, method, headers, data, dataType }) =>
        dataType === 'formData'
          ? this.request(url, { method, headers: without(headers, 'content-type'), body: formOf(data) })
          : this.request(url, { method, headers, body: typeof data === 'string' ? data : JSON.stringify(data) }),
      'Preferences.keys': () => ({ keys: [...preferences.keys()] }),
      'Preferences.get': ({ key }) => ({ value: preferences.get(key) ?? null }),
      'Preferences.set': ({ key, value }) => void preferences.set(key, value),
      'Preferences.remove': ({ key }) => void preferences.delete(key),
      'SecureStorage.internalGetItem': ({ prefixedKey }) => ({ data: secrets.get(prefixedKey) ?? null }),
      'SecureStorage.internalSetItem': ({ prefixedKey, data }) => void secrets.set(prefixedKey, data),
      'SecureStorage.internalRemoveItem': ({ prefixedKey }) => ({ success: secrets.delete(prefixedKey) }),
      'App.getInfo': () => ({ name: 'TarvolenORV', id: 'com.tarvolen.orv', build: '3000081', version: '3.0.081' }),
      'App.getLaunchUrl': () => this.launchAddress && { url: this.launchAddress },
      'App.exitApp': () => this.page.close(),
      'Device.getInfo': () => ({ manufacturer: 'HUAWEI', model: 'LIO-AN00', osVersion: '10', platform: 'android' }),
      'Network.getStatus': () => ({ connected: true, connectionType: 'wifi' }),
      'Badge.isSupported': () => ({ isSupported: true }),
      'PushNotifications.register': () => void this.tell('PushNotifications.registration', { value: 'push-id' }),
      'CapacitorBarcodeScanner.scanBarcode': () => fail('Scanning cancelled', { code: 'OS-PLUG-BARC-0006' }),
      'Camera.getPhoto': () => {
        const path = this.write(`${cache}/JPEG_${this.disk.size}.jpg`, samplePicture)
        return { path, webPath: `${app}/_capacitor_file_${path}`, format: 'jpeg', saved: false }
      },
      'Filesystem.getUri': ({ path }) => ({ uri: `file://${cache}/${encodeURI(path)}` }),
      'Filesystem.stat': ({ path }) => ({ size: this.disk.get(`${cache}/${path}`)!.size }),
      'Filesystem.rmdir': ({ path }) => {
        for (const file of this.disk.keys()) if (file.startsWith(`${cache}/${path}/`)) this.disk.delete(file)
      },
      'Filesystem.readdir': () => ({ files: [] }),
      'Filesystem.deleteFile': ({ path }) => void this.disk.delete(decodeURIComponent(path.slice('file://'.length))),
      'Filesystem.appendFile': ({ path, data }) => {
        const place = `${cache}/${path}`
        this.write(place, new Blob([this.disk.get(place) ?? '', Buffer.from(data, 'base64')]))
      },
      'FileTransfer.uploadFile': async ({ url, path, fileKey, mimeType, headers }) => {
        const form = new FormData()
        form.append(fileKey, new Blob([this.disk.get(path) ?? fail('File does not exist')], { type: mimeType }), path.split('/').at(-1))
        const reply = await fetch(this.atServer(url), { method: 'POST', headers, body: form })
        return { responseCode: String(reply.status), response: await reply.text() }
      },
      'FileTransfer.downloadFile': async ({ url, path, headers }) => {
        const reply = await fetch(this.atServer(url), { headers })
        if (!reply.ok) fail('HTTP error', { code: 'OS-PLUG-FLTR-0010', data: { httpStatus: reply.status } })
        return { path: this.write(path, await reply.blob()) }
      },
    }
  }

  private write(path: string, content: Blob) {
    this.disk.set(path, content)
    return path
  }

  private readonly atServer = (url: string) => url.replace(`${erp}/`, address)

  private async request(url: string, options: RequestInit) {
    const reply = await fetch(this.atServer(url), options)
    const text = await reply.text()
    const headers = Object.fromEntries(reply.headers)
    return { url, status: reply.status, headers, data: headers['content-type']?.includes('application/json') ? JSON.parse(text || '""') : text }
  }

  /** Puts the bridge and the origins in place. */
  async connect() {
    await this.context.exposeBinding('askPhone', (_, text: string) => this.answer(JSON.parse(text)))
    await this.context.addInitScript(bridge)
    await this.context.route(`${app}/**`, async (route) => {
      const { pathname, searchParams } = new URL(route.request().url())
      if (pathname.startsWith('/_capacitor_file_')) {
        const file = this.disk.get(decodeURIComponent(pathname.slice('/_capacitor_file_'.length)))
        return route.fulfill(file ? { body: Buffer.from(await file.arrayBuffer()) } : { status: 404 })
      }
      if (pathname === '/_capacitor_http_interceptor_') return this.fulfill(route, searchParams.get('u')!)
      if (pathname !== '/') return route.fulfill({ path: join(inject('build'), pathname) })
      const page = readFileSync(join(inject('build'), 'index.html'), 'utf8')
      await route.fulfill({ contentType: 'text/html', body: page.replace('"server":""', `"server":"${erp}"`) })
    })
    await this.context.route(`${erp}/**`, (route) => this.fulfill(route, route.request().url()))
  }

  /** Answers a request of the web view as the business server does, which lets no other origin read along. */
  private async fulfill(route: Route, url: string) {
    const reply = await fetch(this.atServer(url), { headers: route.request().headers() })
    await route.fulfill({ status: reply.status, contentType: reply.headers.get('content-type') ?? '', body: Buffer.from(await reply.arrayBuffer()) })
  }

  /** Puts another app in front, such as the camera. */
  async hide() {
    await this.page.evaluate(() => {
      Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    })
    // What the app writes now is on its way to the disk, on a busy machine for a while.
    let calls: number
    do {
      calls = this.asked.length
      await new Promise((resolve) => setTimeout(resolve, 300))
    } while (calls < this.asked.length)
  }

  /** Ends the app, as the system does to get memory. */
  async end() {
    await this.page?.close()
    this.listeners.clear()
  }

  /** Starts the app, from its icon or with an address; a running one has ended. */
  async start(launchAddress?: string) {
    await this.end()
    this.launchAddress = launchAddress
    this.page = await this.context.newPage()
    this.page.setDefaultTimeout(10_000)
    await this.page.goto(app)
    return this.page
  }

  /** What the app asked of one method. */
  readonly optionsOf = (call: string) => this.asked.filter((one) => one.call === call).map(({ options }) => options)

  /** Tells the app an event of a plugin, as soon as it listens. */
  async tell(event: string, data: object) {
    const callbackId = this.listeners.get(event)
    if (callbackId) await this.reply({ callbackId, success: true, save: true, data })
    else this.untold.set(event, data)
  }

  private async answer({
    callbackId,
    pluginId,
    methodName,
    options,
  }: Record<'callbackId' | 'pluginId' | 'methodName', string> & { options: { eventName: string } }) {
    if (methodName === 'addListener') {
      const event = `${pluginId}.${options.eventName}`
      this.listeners.set(event, callbackId)
      if (this.untold.has(event)) await this.tell(event, this.untold.get(event) as object)
      this.untold.delete(event)
      return
    }
    if (methodName === 'removeListener') return
    const call = `${pluginId}.${methodName}`
    this.asked.push({ call, options })
    try {
      const give = this.answers[call] ?? fail(`The pretended phone has no answer to ${call}`)
      await this.reply({ callbackId, success: true, data: await give(options) })
    } catch (error) {
      const { message, code, data } = error as Error & { code?: string; data?: object }
      if (!this.answers[call]) console.error(message)
      await this.reply({ callbackId, success: false, error: { message, code, data } })
    }
  }

  private async reply(result: object) {
    // The app may have ended meanwhile.
    await this.page
      .evaluate(
        (text) => (window as unknown as { androidBridge: MessagePort }).androidBridge.onmessage!({ data: text } as MessageEvent),
        JSON.stringify(result),
      )
      .catch(() => {})
  }
}

/** A form with a file, as the bridge hands it to the phone. */
function formOf(fields: Record<'key' | 'value' | 'type' | 'contentType' | 'fileName', string>[]) {
  const form = new FormData()
  for (const { key, value, type, contentType, fileName } of fields)
    form.append(key, type === 'base64File' ? new File([Buffer.from(value, 'base64')], fileName, { type: contentType }) : value)
  return form
}
const without = (headers: Record<string, string>, gone: string) => Object.fromEntries(Object.entries(headers).filter(([name]) => name.toLowerCase() !== gone))

/** What the phone puts before the page's own scripts. */
const bridge = `
  window.Capacitor = { DEBUG: false, isLoggingEnabled: false, Plugins: {} }
  window.WEBVIEW_SERVER_URL = '${app}'
  window.androidBridge = { postMessage: (text) => void askPhone(text) }
  window.CapacitorHttpAndroidInterface = { isEnabled: () => true }
  ${readFileSync('node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js', 'utf8')}
  window.Capacitor.PluginHeaders = ${JSON.stringify(readPlugins())}
`

/** Names and methods of the packaged plugins, as their native sources mark them. */
function readPlugins() {
  const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8')) as { dependencies: Record<string, string> }
  const folders = Object.keys(dependencies).map((name) => join('node_modules', name, 'android/src/main'))
  const sources = folders.filter(existsSync).flatMap((folder) => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => join(folder, file)))
  return sources
    .filter((file) => /Plugin\.(java|kt)$|SecureStorage\.java$/.test(file))
    .concat('node_modules/@capacitor/android/capacitor/src/main/java/com/getcapacitor/plugin/SystemBars.java')
    .map((file) => readFileSync(file, 'utf8'))
    .map((source) => ({
      name: /@CapacitorPlugin\([^]*?name = "(\w+)"/.exec(source)?.[1] ?? /class (\w+)/.exec(source)?.[1],
      methods: [
        ...['addListener', 'removeListener'].map((name) => ({ name, rtype: 'callback' })),
        ...['removeAllListeners', 'checkPermissions', 'requestPermissions'].map((name) => ({ name, rtype: 'promise' })),
        ...[...source.matchAll(/@PluginMethod\b([^]*?)(?:fun|void) (\w+)/g)].map(([, mark, name]) => ({
          name,
          rtype: mark!.includes('RETURN_CALLBACK') ? 'callback' : 'promise',
        })),
      ],
    }))
}
