import { computed, shallowRef } from 'vue'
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
export function loadedOptions<Option extends SelectOption>(load: () => Promise<Option[]>) {
  const options = shallowRef<Option[]>([])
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

/** The same for each project, or whatever else the options belong to; without one there are none. */
export function loadedFor<Option extends SelectOption>(key: () => string | undefined, load: (key: string) => Promise<Option[]>) {
  const owner = computed(key)
  const offered = computed(() => {
    const { value } = owner
    return value ? loadedOptions(() => load(value)) : () => []
  })
  return () => offered.value()
}
