import { vi } from 'vitest'

/** What a plugin's method answers; a thrown error is a refusal. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Plugins = Record<string, Record<string, (options: any) => unknown>>

const mark = 'https://localhost/_capacitor_file_'

/**
 * A phone as the bridge shows it. It must be there before anything that asks which platform this is:
 * `const phone = await vi.hoisted(async () => (await import('./pretendPhone')).pretendPhone('ios', { … }))`.
 */
export function pretendPhone<P extends Plugins>(platform: 'android' | 'ios', plugins: P) {
  /** Hears each call, as `Plugin.method` with its options. */
  const asked = vi.fn()
  const listeners: Record<string, (event: unknown) => void> = {}
  const call = async (plugin: string, method: string, options: unknown) => {
    asked(`${plugin}.${method}`, options)
    return plugins[plugin]![method]!(options)
  }
  const send = window.fetch
  Object.assign(window, {
    ...(platform === 'android' ? { androidBridge: {} } : { webkit: { messageHandlers: { bridge: {} } } }),
    Capacitor: {
      PluginHeaders: Object.entries(plugins).map(([name, methods]) => ({
        name,
        methods: [
          ...Object.keys(methods).map((name) => ({ name, rtype: 'promise' })),
          ...['addListener', 'removeListener'].map((name) => ({ name, rtype: 'callback' })),
        ],
      })),
      nativePromise: call,
      nativeCallback: async (plugin: string, _method: string, _options: unknown, listener: (event: unknown) => void) => {
        listeners[plugin] = listener
        return 'id'
      },
      convertFileSrc: (uri: string) => uri.replace('file://', mark),
    },
    fetch: (url: string, options?: RequestInit) => {
      // The phone's own way to the network heeds no signal.
      if (url === 'https://server/slow') return new Promise(() => {})
      return url.startsWith(mark) ? new Response('photo') : send(url, options)
    },
  })
  const optionsOf = (method: string) => asked.mock.calls.filter(([name]) => name === method).map(([, options]) => options)
  return { plugins: plugins as Plugins, asked, listeners, optionsOf }
}
