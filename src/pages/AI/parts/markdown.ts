import MarkdownIt from 'markdown-it'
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
// Blanks are how a reply lines things up.
renderer.renderer.rules.text = (tokens, index) => escapeHtml(tokens[index]!.content).replace(/ {2}/g, ' \u00a0')
renderer.renderer.rules.fence = (tokens, index) => {
  const { info, content } = tokens[index]!
  return `<pre data-language="${escapeHtml(info.trim().split(/\s+/)[0] ?? '')}"><code>${escapeHtml(content)}</code></pre>`
}

/** A reply's markdown as HTML, which is still to be cleaned: the text may hold tags of its own. */
export const toHtml = (text: string) => renderer.render(text)

const comment = String.raw`/\*[\s\S]*?\*/|(?:^|\s)(?://|#|--\s).*|<!--[\s\S]*?-->`
const quoted = String.raw`"(?:\\.|[^"\\\n])*"|'(?:\\.|[^'\\\n])*'|${'`'}(?:\\.|[^${'`'}\\])*${'`'}`
const words =
  'and|as|async|await|break|case|catch|class|const|continue|def|delete|do|elif|else|enum|except|export|extends|false|final|finally|for|from|func|function|if|import|in|insert|interface|into|is|join|lambda|let|new|nil|none|not|null|or|private|protected|public|raise|return|select|set|static|struct|super|switch|table|then|this|throw|true|try|type|undefined|update|using|values|var|void|where|while|with|yield'
const parts = new RegExp(`(${comment})|(${quoted})|\\b(\\d[\\d.]*)\\b|\\b(${words})\\b`, 'gim')
const kinds = ['comment', 'text', 'number', 'word']

/** Colours what nearly every language has. Whoever works on a building site seldom meets code: a library for each language would be too much. */
function coloured(code: string) {
  let html = ''
  let end = 0
  for (const match of code.matchAll(parts)) {
    const kind = kinds[match.slice(1).findIndex((part) => part !== undefined)]
    html += `${escapeHtml(code.slice(end, match.index))}<span class="code-${kind}">${escapeHtml(match[0])}</span>`
    end = match.index + match[0].length
  }
  return html + escapeHtml(code.slice(end))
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
    block.innerHTML = `<header>${escapeHtml(language)}<button type="button">copy</button></header><i aria-hidden="true">${numbers}</i><code>${language ? coloured(code) : escapeHtml(code)}</code>`
  }
  return template.innerHTML
}
