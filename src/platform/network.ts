import { Capacitor } from '@capacitor/core'

let phoneIsOnline: boolean | undefined

export const isOnline = () => phoneIsOnline ?? navigator.onLine

/** On phones the web view's own event comes while requests are still refused. */
const onlineEvent = Capacitor.isNativePlatform() ? 'phone-online' : 'online'

/** Runs each time the network is back, until the returned function is called. */
export function onOnlineAgain(run: () => unknown) {
  const listener = () => void run()
  addEventListener(onlineEvent, listener)
  return () => removeEventListener(onlineEvent, listener)
}

if (Capacitor.isNativePlatform()) {
  void followNetwork()
  heedSignals()
}

/** Web views are slow to notice that the network has gone or come back. */
async function followNetwork() {
  const { Network } = await import('@capacitor/network')
  // Not `connected`: that is false in a network without the internet behind it, where the server may well be.
  const take = ({ connectionType }: { connectionType: string }) => {
    const isBack = phoneIsOnline === false
    phoneIsOnline = connectionType !== 'none'
    if (isBack && phoneIsOnline) dispatchEvent(new Event(onlineEvent))
  }
  await Network.addListener('networkStatusChange', take)
  const ask = async () => take(await Network.getStatus())
  // An Android phone that wakes up may say that it has no network, and nothing more.
  setInterval(() => phoneIsOnline || document.hidden || void ask(), 2000)
  await ask()
}

/** Requests go out through the phone, which needs no CORS but takes no notice of a signal: one could hang for ever. */
function heedSignals() {
  const send = globalThis.fetch
  globalThis.fetch = async (resource, options) => {
    const signal = options?.signal
    if (!signal) return send(resource, options)
    if (signal.aborted) throw signal.reason
    return Promise.race([
      send(resource, options),
      new Promise<never>((_, reject) => signal.addEventListener('abort', () => reject(signal.reason), { once: true })),
    ])
  }
}
