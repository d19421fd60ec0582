import { readFileSync, readdirSync } from 'node:fs'
import { pathToFileURL } from 'node:url'

/** Classes with a rule of their own (`.name { }`) in more than one file: styles hold in the whole app, so each restyles the other's. */
export function findShared(files) {
  const owners = new Map()
  for (const [file, text] of files) {
    const styles = file.endsWith('.vue') ? [...text.matchAll(/<style[^>]*>([^]*?)<\/style>/g)].map(([, style]) => style) : [text]
    const rules = styles
      .join('\n')
      .replace(/\/\*[^]*?\*\//g, '')
      .matchAll(/([^{};]+)\{/g)
    for (const [, selectors] of rules) {
      for (const selector of selectors.split(',').map((part) => part.trim())) {
        if (/^\.[\w-]+$/.test(selector)) owners.set(selector, (owners.get(selector) ?? new Set()).add(file))
      }
    }
  }
  return [...owners].filter(([, names]) => names.size > 1).map(([name, names]) => `${name} has rules in ${[...names].join(' and ')}`)
}

if (import.meta.url === pathToFileURL(process.argv[1]).href) {
  const names = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((name) => /\.(vue|css)$/.test(name))
  const shared = findShared(names.map((name) => [`src/${name}`, readFileSync(`src/${name}`, 'utf8')]))
  if (shared.length) {
    console.error(shared.join('\n'))
    process.exit(1)
  }
}
