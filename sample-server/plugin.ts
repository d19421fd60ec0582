import { buffer } from 'node:stream/consumers'
import { fileURLToPath } from 'node:url'
import { loadEnv, type Connect, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'
import { accounts } from './accounts.ts'
import type { SignIn } from './signIns.ts'
import { openSources } from './sources.ts'

type Server = typeof import('./index.ts')

/** Whoever has data of their own: the tests of one file by their cookie, and everybody else together. */
interface Visitor {
  server?: Promise<Server>
  /** They outlive the data, so that a change of a sample row signs nobody out. */
  signIns: Map<string, SignIn>
}

const pathOf = (relative: string) => fileURLToPath(new URL(relative, import.meta.url))
const ours = /^\/(ivoracs|sample|geocoder|v3\/weather|api\/weather)(?=[/?]|$)/

const nameOf = (cookies = '') => /\bsample=([^;]+)/.exec(cookies)?.[1] ?? ''

/** Answers the business server's paths from sample data, on the origin that serves the app. */
export function sampleServer(): Plugin {
  let isWanted = true
  let sources: ReturnType<typeof openSources> | undefined
  const visitors = new Map<string, Visitor>()

  function visitorOf(name: string) {
    const visitor: Visitor = visitors.get(name) ?? { signIns: new Map() }
    visitors.set(name, visitor)
    return visitor
  }

  /** Each evaluation of the modules has data of its own, so a new one is all that it takes to start anew. */
  async function start({ signIns }: Visitor) {
    const server = await (await (sources ??= openSources())).start<Server>('index.ts')
    server.keepSignIns(signIns)
    return server
  }

  const answer: Connect.NextHandleFunction = async (request, response, next) => {
    if (!ours.test(request.url!)) return next()
    try {
      const { method = 'GET', url, headers } = request
      const body = method === 'GET' || method === 'HEAD' ? undefined : new Uint8Array(await buffer(request))
      if (url === '/sample/reset') visitors.delete(nameOf(headers.cookie))
      const visitor = visitorOf(nameOf(headers.cookie))
      const { handle } = await (visitor.server ??= start(visitor))
      const reply = await handle(new Request(`http://localhost${url}`, { method, headers: headers as Record<string, string>, body }))
      // Breaks off within the answer: had nothing of it come, the browser would send the request once more by itself.
      if (!reply) return void response.write('{', () => request.socket.destroy())
      response.writeHead(reply.status, Object.fromEntries(reply.headers)).end(new Uint8Array(await reply.arrayBuffer()))
    } catch (error) {
      next(error)
    }
  }

  const listen = (host: ViteDevServer | PreviewServer) => {
    if (!isWanted) return
    host.middlewares.use(answer)
    const { printUrls } = host
    host.printUrls = () => {
      printUrls.call(host)
      const names = accounts.map(({ userName, password, about }) => `     ${userName} / ${password}  ${about}`)
      host.config.logger.info(['  ➜  Sample accounts:', ...names].join('\n'))
    }
  }

  return {
    name: 'sample-server',
    configResolved: ({ mode, root }) => void (isWanted = !loadEnv(mode, root, 'APP_SERVER').APP_SERVER),
    configureServer(host) {
      listen(host)
      const folders = [pathOf('.'), pathOf('../src/api')]
      host.watcher.on('all', (_event, file) => {
        if (!sources || !folders.some((folder) => file.startsWith(folder))) return
        void sources.then(({ forget }) => forget())
        for (const visitor of visitors.values()) visitor.server = undefined
      })
    },
    configurePreviewServer: listen,
  }
}
