import { buffer } from 'node:stream/consumers'
import { fileURLToPath } from 'node:url'
import { createRunnableDevEnvironment, loadEnv, resolveConfig, type Connect, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'
import { accounts } from './accounts.ts'

type Server = typeof import('./index.ts')

const pathOf = (relative: string) => fileURLToPath(new URL(relative, import.meta.url))
const ours = /^\/(ivoracs|sample|geocoder|v3\/weather|api\/weather)(?=[/?]|$)/

/** Answers the business server's paths from sample data, on the origin that serves the app. */
export function sampleServer(): Plugin {
  let isWanted = true
  let sources: ReturnType<typeof openSources> | undefined
  let server: Promise<Server> | undefined

  /** Each evaluation of the modules has data of its own, so a new one is all that it takes to start anew. */
  async function evaluate(before = server) {
    await before?.catch(() => {})
    const { runner } = await (sources ??= openSources())
    runner.clearCache()
    return runner.import<Server>(pathOf('index.ts'))
  }

  const answer: Connect.NextHandleFunction = async (request, response, next) => {
    if (!ours.test(request.url!)) return next()
    try {
      const { method = 'GET', url, headers } = request
      const body = method === 'GET' || method === 'HEAD' ? undefined : new Uint8Array(await buffer(request))
      if (url === '/sample/reset') server = evaluate()
      const { handle } = await (server ??= evaluate())
      const reply = await handle(new Request(`http://localhost${url}`, { method, headers: headers as Record<string, string>, body }))
      if (!reply) return void request.socket.destroy()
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
        void sources.then(({ moduleGraph }) => moduleGraph.invalidateAll())
        server = undefined
      })
    },
    configurePreviewServer: listen,
  }
}

/** The server is TypeScript that looks for its areas, so it runs through Vite, apart from the app. */
async function openSources() {
  const config = await resolveConfig(
    {
      configFile: false,
      envDir: false,
      logLevel: 'error',
      resolve: { alias: { '@': pathOf('../src') } },
      environments: { sample: { consumer: 'server', dev: { moduleRunnerTransform: true }, resolve: { external: true } } },
    },
    'serve',
  )
  const environment = createRunnableDevEnvironment('sample', config, { hot: false, runnerOptions: { hmr: false } })
  await environment.init()
  return environment
}
