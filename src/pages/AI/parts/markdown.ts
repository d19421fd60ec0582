import type { HLJSApi } from 'highlight.js'
import MarkdownIt from 'markdown-it'
import { shallowRef } from 'vue'
import { Domain } from '@/settings'

const renderer = new MarkdownIt({ html: true, linkify: true, typographer: true, breaks: true, quotes: '“”‘’' })
const { escapeHtml } = renderer.utils
// `openLink` refuses mail addresses.
renderer.linkify.set({ fuzzyEmail: false })
// A sentence goes on without a blank behind an address: what is Chinese ends it, or the link would lead to another host.
renderer.linkify.re.get_text_separators = () => /[><\uff5c\u3400-\u9fff]/
// Not by `fuzzyLink`, which takes a file's name such as readme.md for an address too.
renderer.linkify.add('www.', {
  validate: (text, at, linkify) => Math.max(0, linkify.testSchemaAt(`//${text.slice(at)}`, 'http:', 0) - 2),
  normalize: (match) => void (match.url = `http://${match.url}`),
})
// A size such as 240*115*53 would lose its stars, and read as one number.
renderer.inline.ruler.before('emphasis', 'size', (state, silent) => {
  if (!/^\*\d/.test(state.src.slice(state.pos, state.pos + 2))) return false
  if (!silent) state.pending += '*'
  state.pos++
  return true
})
// Blanks are how a reply lines things up.
renderer.renderer.rules.text = (tokens, index) => escapeHtml(tokens[index]!.content).replace(/ {2}/g, ' \u00a0')
renderer.renderer.rules.fence = (tokens, index) => {
  const { info, content } = tokens[index]!
  return `<pre data-language="${escapeHtml(info.trim().split(/\s+/)[0] ?? '')}"><code>${escapeHtml(content)}</code></pre>`
}

/** A reply's markdown as HTML, which is still to be cleaned: the text may hold tags of its own. */
export const toHtml = (text: string) => renderer.render(text)

/** Comes with the first block of code: most answers have none. */
const highlighter = shallowRef<HLJSApi>()
const fetchHighlighter = async () => void (highlighter.value = (await import('highlight.js/lib/common')).default)

/** What the highlighter doesn't know stays plain, and so does all code until it is there. */
function coloured(code: string, language: string) {
  // On a poor network it may fail to come.
  if (!highlighter.value) fetchHighlighter().catch(() => {})
  return highlighter.value?.getLanguage(language) ? highlighter.value.highlight(code, { language, ignoreIllegals: true }).value : escapeHtml(code)
}

/** In the address of a picture an answer could carry off what it was asked: nothing is fetched from other servers. */
function keepAtHome(content: DocumentFragment) {
  for (const element of content.querySelectorAll(`svg, video, audio, img:not([src^="${Domain}/"])`)) element.replaceWith(element.getAttribute('alt') ?? '')
  for (const element of content.querySelectorAll('[srcset], [background], [style*="("]'))
    for (const name of ['srcset', 'background', 'style']) element.removeAttribute(name)
}

/** Clean HTML as it is shown: each block of code with its language, a button that copies it, line numbers and colours. */
export function dress(html: string) {
  const template = document.createElement('template')
  template.innerHTML = html
  keepAtHome(template.content)
  for (const block of template.content.querySelectorAll<HTMLElement>('pre[data-language]')) {
    const code = block.textContent
    const lines = code.split('\n').length - 1
    const numbers = Array.from({ length: lines }, (_, index) => index + 1).join('\n')
    const { language = '' } = block.dataset
    block.innerHTML = `<header>${escapeHtml(language)}<button type="button">copy</button></header><i aria-hidden="true">${numbers}</i><code>${coloured(code, language)}</code>`
  }
  return template.innerHTML
}
