import { shallowRef } from 'vue'
import { asOptions, getDataDictList } from '@/common/dictionaries'
import type { SelectOption } from './rows'

/**
 * What a row offers from a dictionary. It is asked for when the row is first drawn;
 * after a failure again, once the user has gone on.
 */
export function dictionaryOptions(category: string) {
  const options = shallowRef<SelectOption[]>([])
  let nextTry = 0
  return () => {
    if (Date.now() > nextTry) {
      nextTry = Infinity
      getDataDictList(category).then(
        (items) => (options.value = asOptions(items)),
        () => (nextTry = Date.now() + 3000),
      )
    }
    return options.value
  }
}
