import { ref, watch } from 'vue'

/**
 * Takes out of rich text that others wrote what could act, ask for a password, or restyle and cover the page around it:
 * scripts, forms, style sheets, classes and positions.
 */
export async function cleanHtml(markup: string | null | undefined) {
  if (!markup) return ''
  const { default: purifier } = await import('dompurify')
  const body = purifier.sanitize(markup, {
    RETURN_DOM: true,
    FORBID_TAGS: ['style', 'dialog', 'form', 'input', 'textarea', 'select', 'button'],
    FORBID_ATTR: ['class', 'id', 'popover'],
  })
  for (const element of body?.querySelectorAll<HTMLElement>('[style]') ?? []) element.style.removeProperty('position')
  return body?.innerHTML ?? ''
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

/** The words of rich text in their lines, for a field that takes only text. */
export function wordsOf(markup: string) {
  const { body } = new DOMParser().parseFromString(markup.replace(/>\s*\n\s*</g, '><').replaceAll('\n', ' '), 'text/html')
  // The numbers of a list are part of its look.
  for (const list of body.querySelectorAll('ol')) [...list.children].forEach((item, place) => item.prepend(`${place + 1}. `))
  // A break that ends its paragraph only gives an empty one its height.
  for (const lineEnd of body.querySelectorAll('br')) lineEnd.replaceWith(lineEnd.nextSibling ? '\n' : '')
  for (const block of body.querySelectorAll('p, div, ul, ol, li, blockquote, h1, h2, h3, h4, h5, h6')) if (block.previousSibling) block.before('\n')
  return body.textContent
}

/** A text as rich text, of which `wordsOf` makes the same again. */
export const markUp = (text: string) =>
  text
    .split('\n')
    .map((line) => `<p>${line.replaceAll('&', '&amp;').replaceAll('<', '&lt;') || '<br>'}</p>`)
    .join('')
