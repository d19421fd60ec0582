import { ref, watch } from 'vue'

/** Takes scripts, event handlers and script links out of rich text that others wrote. */
export async function cleanHtml(markup: string | null | undefined) {
  if (!markup) return ''
  const { default: purifier } = await import('dompurify')
  return purifier.sanitize(markup)
}

/** Clean rich text for `v-html`; empty until the cleaner is there. */
export function useCleanHtml(markup: () => string | null | undefined) {
  const clean = ref('')
  watch(
    markup,
    async (text, _, onCleanup) => {
      let current = true
      onCleanup(() => (current = false))
      clean.value = ''
      const html = await cleanHtml(text)
      if (current) clean.value = html
    },
    { immediate: true },
  )
  return clean
}
