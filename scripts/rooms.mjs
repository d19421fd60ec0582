import { dirname, join, relative, resolve } from 'node:path'

/** Rooms of `src` from the ground up: none imports from one that stands after it. */
const rooms = [
  ['platform'],
  ['settings', 'api'],
  ['store'],
  ['common'],
  ['account', 'approval', 'todo'],
  ['form'],
  ['components'],
  ['app'],
  // The last two are pages that stand among the components.
  ['pages', 'pages-addressbook', 'components/toDo', 'components/toDoComponents'],
]
const src = resolve(import.meta.dirname, '../src')

const isIn = (path, room) => path === room || path.startsWith(`${room}/`) || path.startsWith(`${room}.`)
/** Entry files such as `main.ts` stand on none, and import from all. */
const floorOf = (path) => Math.max(...rooms.map((floor, index) => (floor.some((room) => isIn(path, room)) ? index : -1)))

/**
 * Why a file of `src` must not import another one; nothing when it may.
 * @returns {string | undefined}
 */
function refusal(from, to) {
  if (floorOf(from) >= 0 && floorOf(to) > floorOf(from)) return 'This room stands above the one that imports it.'
  if (isIn(from, 'approval/core') && !isIn(to, 'approval')) return 'The flow logic knows only its own types.'
  const owner = /^(.*\/)parts\//.exec(to)?.[1]
  if (owner && !from.startsWith(owner)) return `Only the pages in ${owner} know this part. What others need too belongs into the kit.`
}

/** ESLint rule: holds what docs/architecture.md says of rooms and pages, however a path is written. */
export const imports = {
  create(context) {
    const from = relative(src, context.filename)
    function look({ source }) {
      const path = source?.value
      if (typeof path !== 'string' || !/^(@\/|\.)/.test(path)) return
      const to = path.startsWith('@/') ? path.slice(2) : join(dirname(from), path)
      const message = !to.startsWith('..') && refusal(from, to)
      if (message) context.report({ node: source, message })
    }
    /** Where a template reads a path from the `api` of `@/app`, the build can't tell which ones it needs, and the page takes all of them along. */
    function lookAtPaths(node) {
      look(node)
      const api = node.source.value === '@/app' && node.specifiers.find(({ local }) => local.name === 'api')
      if (api && /<template>[^]*\bapi\./.test(context.sourceCode.text)) {
        context.report({ node: api, message: "For paths in a template: import * as api from '@/api'." })
      }
    }
    return { ImportDeclaration: lookAtPaths, ImportExpression: look, ExportNamedDeclaration: look, ExportAllDeclaration: look }
  },
}
