import { store } from '@/store'

/** Whether a list of ids, or a text of them joined by commas, names the user. */
export function hasUserId(ids: unknown, userId = store.user.userId) {
  const list: unknown = typeof ids === 'string' ? ids.split(',') : ids
  return Boolean(userId) && Array.isArray(list) && list.includes(userId)
}

/** Copies a record with all that is in it; what it holds twice, the copy holds twice as well. */
export function deepCopy<T>(value: T, copies = new Map<unknown, unknown>()): T {
  if (typeof value !== 'object' || value === null) return value
  if (value instanceof Date) return new Date(value) as T
  if (value instanceof RegExp) return new RegExp(value) as T
  if (copies.has(value)) return copies.get(value) as T
  const copy = Array.isArray(value) ? [] : Object.create(Object.getPrototypeOf(value))
  copies.set(value, copy)
  for (const [key, field] of Object.entries(value)) copy[key] = deepCopy(field, copies)
  return copy
}

/** The label of a chosen value: "/" for none, nothing for one that isn't offered. */
export function formatOptions<T extends object>(value: unknown, options: readonly T[], idField = 'id', labelField = 'label') {
  if (!value) return '/'
  const option = options.findLast((entry) => Reflect.get(entry, idField) === value)
  return option && (Reflect.get(option, labelField) as string)
}

/** What a new choice adds to the old one and takes from it: the entries, or their field `key`. */
export function addDel<T>(before: readonly T[], after: readonly T[], key?: keyof T, wholeEntries = false) {
  const onlyIn = (list: readonly T[], other: readonly T[]) => {
    const entries = [...new Set(list)].filter((entry) => !other.includes(entry))
    return key === undefined || wholeEntries ? entries : entries.map((entry) => entry[key])
  }
  return { idDeleteList: onlyIn(before, after), idList: onlyIn(after, before) }
}

/** A random UUID. The browser's own maker is missing where the app is served without TLS. */
export const getUuid = () =>
  '10000000-1000-4000-8000-100000000000'.replace(/[018]/g, (digit) =>
    (Number(digit) ^ (crypto.getRandomValues(new Uint8Array(1))[0]! & (15 >> (Number(digit) / 4)))).toString(16),
  )

let waiting = false

/** Runs the first call of a burst when `wait` has passed, and drops the others, whoever they come from. */
export function throttle<A extends unknown[]>(run: (...args: A) => unknown, wait: number, args: A) {
  if (waiting) return
  waiting = true
  setTimeout(() => {
    waiting = false
    run(...args)
  }, wait)
}
