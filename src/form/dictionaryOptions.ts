import { shallowRef } from 'vue'
import { asOptions, getDataDictList } from '@/common/dictionaries'
import type { SelectOption } from './rows'

let isOpening = false

/** Reads what a select offers as it opens: a dictionary that failed is asked for again. */
export function readForOpening(read: () => unknown) {
  isOpening = true
  read()
  isOpening = false
}

/** What a row offers from a dictionary. */
export const dictionaryOptions = (category: string) => loadedOptions(async () => asOptions(await getDataDictList(category)))

/** What a row offers from the server. It is asked for when the row is first drawn. */
export function loadedOptions(load: () => Promise<SelectOption[]>) {
  const options = shallowRef<SelectOption[]>([])
  let state: 'idle' | 'asked' | 'failed' = 'idle'
  let failedAt = 0
  /** Drawing a row again, as at each key typed, mustn't bring the message of a failure each time. */
  const isDue = () => state === 'idle' || (state === 'failed' && (isOpening || Date.now() > failedAt + 30_000))
  return () => {
    if (isDue()) {
      state = 'asked'
      load().then(
        (loaded) => (options.value = loaded),
        () => {
          state = 'failed'
          failedAt = Date.now()
        },
      )
    }
    return options.value
  }
}
