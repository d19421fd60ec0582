// Writes the types of the components that templates use by name: the kit's and the page stack's.
// Vant brings its own.
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { basename, join } from 'node:path'

const target = 'src/components.d.ts'
const pages = /^components\/toDo(Components)?\//

const files = ['components', 'platform/pages']
  .flatMap((folder) => readdirSync(join('src', folder), { recursive: true }).map((file) => join(folder, file)))
  .filter((file) => file.endsWith('.vue') && !pages.test(file))

const names = new Map()
for (const file of files) {
  // The folder plays no part: a/item.vue and b/Item.vue would both be Item, and the second stops
  // the script.
  const name = basename(file, '.vue').replace(/^./, (letter) => letter.toUpperCase())
  if (names.has(name)) throw new Error(`Two components are called ${name}: ${names.get(name)} and ${file}`)
  names.set(name, file)
}

/**
 * Sorted, so that the text doesn't depend on the order in which folders are read. The paths are
 * relative to src, where the target lies too.
 */
const rows = [...names].sort().map(([name, file]) => `    ${name}: typeof import('./${file}')['default']`)
const text = `// Written by scripts/kitTypes.mjs
export {}

declare module 'vue' {
  interface GlobalComponents {
${rows.join('\n')}
  }
}
`
/**
 * With `a+` a missing file is created and read as empty instead of throwing.
 */
const present = readFileSync(target, { encoding: 'utf8', flag: 'a+' })
if (text !== present) writeFileSync(target, text)
