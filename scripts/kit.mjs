// Lists the kit by what its parts are for, from their own comments.
//   npm run kit [-- WORD]
import { readdirSync, readFileSync } from 'node:fs'

const folder = 'src/components'
const groups = {
  'Controls, with `v-model:value`': [],
  'Asked through a function: pickers and sheets': [],
  'Frames, cards and all the rest': [],
}
const [controls, pickers, rest] = Object.values(groups)

/** A comment before everything, or on the part's props, says what it is for; otherwise it is the first that begins a line. */
function purposeOf(file) {
  const comments = [...file.matchAll(/^\/\*\*((?:(?!\*\/).)*)\*\/\n(.*?)^\s*$/gms)]
  const own = comments.find(([, , code]) => /defineProps|defineModel/.test(code)) ?? comments.find(([, , code]) => !/^(type|interface) /.test(code))
  return (/^<!--(.*?)-->/s.exec(file) ?? own)?.[1].replace(/\s*\n( \*)?\s*/g, ' ').trim()
}

function groupOf(file) {
  if (/defineModel.*'value'|'update:value'/.test(file)) return controls
  return /defineExpose\(\{\s*_?(show|open|pick|choose)/.test(file) ? pickers : rest
}

const silent = []
for (const name of readdirSync(folder)) {
  if (name.startsWith('toDo') || !readdirSync(`${folder}/${name}`).includes(`${name}.vue`)) continue
  const file = readFileSync(`${folder}/${name}/${name}.vue`, 'utf8')
  const purpose = purposeOf(file)
  if (purpose) groupOf(file).push(`${name.padEnd(19)} ${purpose}`)
  else silent.push(name)
}

const word = process.argv[2]?.toLowerCase() ?? ''
for (const [title, parts] of Object.entries(groups)) {
  const found = parts.filter((part) => part.toLowerCase().includes(word))
  if (found.length) console.log(`${title}\n\n${found.map((part) => `  ${part}`).join('\n')}\n`)
}
if (silent.length) {
  console.error(`Begin these with a comment that says what they are for: ${silent.join(', ')}`)
  process.exitCode = 1
}
