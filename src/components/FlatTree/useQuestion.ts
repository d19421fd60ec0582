import { computed, onUnmounted, shallowRef } from 'vue'
import { closeOnBack } from '@/platform/pages'

/** A pop-up that asks the user: `ask` opens it and promises the answer, which is nothing when it was closed without one. */
export function useQuestion<Answer>() {
  const asked = shallowRef<(given?: Answer) => void>()
  const open = computed(() => Boolean(asked.value))

  function answer(given?: Answer) {
    const settle = asked.value
    asked.value = undefined
    settle?.(given)
  }
  function ask() {
    answer()
    return new Promise<Answer | undefined>((resolve) => (asked.value = resolve))
  }
  const close = () => answer()
  closeOnBack(() => open.value, close)
  onUnmounted(close)

  return { open, asked, ask, answer, close }
}
