import { Capacitor } from '@capacitor/core'

/** The app names its keys and their types by declaration merging. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface StoredValues {}
type Key = Extract<keyof StoredValues, string>

/** Keys whose values rest in the phone's secure store. */
let secureKeys: readonly string[] = []
const onPhone = Capacitor.isNativePlatform()
const values = new Map<string, string>()

/** Takes every stored value into memory, so that pages can read and write without waiting. */
export async function loadStorage(secure: readonly Key[]) {
  secureKeys = secure
  if (!onPhone) return
  const [{ Preferences }, { KeychainAccess, SecureStorage }] = await Promise.all([
    import('@capacitor/preferences'),
    import('@aparajita/capacitor-secure-storage'),
  ])
  // Otherwise an iPhone set up as a copy of this one would have its sign-in, too.
  await SecureStorage.setDefaultKeychainAccess(KeychainAccess.whenUnlockedThisDeviceOnly)
  const { keys } = await Preferences.keys()
  // On iOS the secure store outlives the app: what an earlier installation left is not this one's.
  if (!keys.length) return secure.forEach(removeStorage)
  await Promise.all([
    ...keys.map(async (key) => keep(key, (await Preferences.get({ key })).value)),
    // A phone set up from a backup lacks the key to these values: its user signs in anew.
    ...secure.map(async (key) => keep(key, await SecureStorage.getItem(key).catch(() => null))),
  ])
}

/** Whether the value of a key rests in the phone's secure store, as it never does in a browser. */
export const isSecure = (key: Key) => onPhone && secureKeys.includes(key)

const keep = (key: string, text: string | null) => void (text === null ? values.delete(key) : values.set(key, text))
const read = (key: string) => (onPhone ? values.get(key) : localStorage.getItem(key)) ?? undefined

export function readStorage<K extends Key>(key: K): StoredValues[K] | undefined {
  const text = read(key)
  if (text === undefined) return undefined
  try {
    return JSON.parse(text) as StoredValues[K]
  } catch {
    // Written by something else than this app: as good as nothing.
    return undefined
  }
}

export function writeStorage<K extends Key>(key: K, value: StoredValues[K]) {
  const text = JSON.stringify(value) ?? 'null'
  if (!onPhone) return localStorage.setItem(key, text)
  values.set(key, text)
  void persist(key, text)
}

export function removeStorage(key: Key) {
  if (!onPhone) return localStorage.removeItem(key)
  values.delete(key)
  void persist(key, undefined)
}

let lastWrite = Promise.resolve()

/** Writes follow each other, so that the last value given is the one that stays. */
function persist(key: string, text: string | undefined) {
  lastWrite = lastWrite
    .then(async () => {
      if (isSecure(key as Key)) {
        const { SecureStorage } = await import('@aparajita/capacitor-secure-storage')
        await (text === undefined ? SecureStorage.removeItem(key) : SecureStorage.setItem(key, text))
      } else {
        const { Preferences } = await import('@capacitor/preferences')
        await (text === undefined ? Preferences.remove({ key }) : Preferences.set({ key, value: text }))
      }
    })
    .catch((error: unknown) => console.error('Storage', key, error))
  return lastWrite
}
