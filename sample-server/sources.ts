import { fileURLToPath } from 'node:url'
import { createRunnableDevEnvironment, resolveConfig, type HotPayload } from 'vite'
import {
  createNodeImportMeta,
  ESModulesEvaluator,
  ModuleRunner,
  ssrDynamicImportKey,
  ssrExportAllKey,
  ssrExportNameKey,
  ssrImportKey,
  ssrImportMetaKey,
  ssrModuleExportsKey,
  type ModuleRunnerContext,
} from 'vite/module-runner'

type Run = (...given: unknown[]) => Promise<void>
const AsyncFunction = (async () => {}).constructor as new (...parts: string[]) => Run
const given = [ssrModuleExportsKey, ssrImportMetaKey, ssrImportKey, ssrDynamicImportKey, ssrExportAllKey, ssrExportNameKey] as const

const pathOf = (relative: string) => fileURLToPath(new URL(relative, import.meta.url))

/**
 * The server is TypeScript that looks for its areas, so it runs through Vite, apart from the app.
 * What has been read and compiled is kept: a test run starts the server hundreds of times.
 */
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

  const read = new Map<string, ReturnType<typeof environment.hot.handleInvoke>>()
  const compiled = new Map<string, Run>()

  const transport = {
    invoke(payload: HotPayload) {
      const key = JSON.stringify((payload as { data: { name: string; data: unknown } }).data, (name, value) => (name === 'id' ? undefined : value))
      const answer = read.get(key) ?? environment.hot.handleInvoke(payload)
      read.set(key, answer)
      return answer
    },
  }

  class Evaluator extends ESModulesEvaluator {
    override async runInlinedModule(context: ModuleRunnerContext, code: string) {
      const run = compiled.get(code) ?? new AsyncFunction(...given, `"use strict";\n${code}`)
      compiled.set(code, run)
      await run(...given.map((key) => context[key]))
    }
  }

  return {
    /** Evaluates a module and all that it imports, with data of their own. */
    start: <Module>(file: string) =>
      new ModuleRunner({ transport, hmr: false, sourcemapInterceptor: 'node', createImportMeta: createNodeImportMeta }, new Evaluator()).import<Module>(
        pathOf(file),
      ),
    /** After a change of the sources. */
    forget() {
      environment.moduleGraph.invalidateAll()
      read.clear()
      compiled.clear()
    },
  }
}
