import { fileURLToPath } from 'node:url'
import { createRunnableDevEnvironment, resolveConfig } from 'vite'
import { createNodeImportMeta, ModuleRunner } from 'vite/module-runner'

const pathOf = (relative: string) => fileURLToPath(new URL(relative, import.meta.url))

/** The server is TypeScript that looks for its areas, so it runs through Vite, apart from the app. */
export async function openSources() {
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
  const environment = createRunnableDevEnvironment('sample', config, { hot: false })
  await environment.init()
  const transport = { invoke: environment.hot.handleInvoke.bind(environment.hot) }

  return {
    /** Evaluates a module and all that it imports, with data of their own. */
    start: <Module>(file: string) =>
      new ModuleRunner({ transport, hmr: false, sourcemapInterceptor: 'node', createImportMeta: createNodeImportMeta }).import<Module>(pathOf(file)),
    /** After a change of the sources. */
    forget: () => environment.moduleGraph.invalidateAll(),
  }
}
