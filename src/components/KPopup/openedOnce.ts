import { computed } from 'vue'

/** True from the first opening on. A form has dozens of sheets and pickers: each is made when it is first wanted. */
export function useOpenedOnce(open: () => boolean | undefined) {
  return computed<boolean>((before) => before || Boolean(open()))
}
