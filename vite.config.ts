import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { existsSync, readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { defineConfig, loadEnv, normalizePath, type Plugin } from 'vite'
import { sampleServer } from './sample-server/plugin.ts'

/**
 * Writes the deployment settings into the start page. In development that names no business server: browsers
 * block calls to another origin, so they go to the one that serves the app, and are handed on from there.
 */
function settings(mode: string, isServed: boolean): Plugin {
  const env = loadEnv(mode, process.cwd(), 'APP_')
  const values = {
    server: isServed ? '' : env.APP_SERVER,
    geocoder: env.APP_GEOCODER,
    weather: env.APP_WEATHER,
    weatherKey: env.APP_WEATHER_KEY,
    cityWeather: env.APP_CITY_WEATHER,
    appStore: { host: env.APP_STORE_HOST, id: env.APP_STORE_ID },
    filingNumber: env.APP_FILING_NUMBER,
    operator: {
      name: env.APP_OPERATOR_NAME,
      address: env.APP_OPERATOR_ADDRESS,
      phone: env.APP_OPERATOR_PHONE,
      email: env.APP_OPERATOR_EMAIL,
    },
  }
  const text = JSON.stringify(values).replaceAll('<', '\\u003c')
  return {
    name: 'settings',
    config() {
      if (!isServed || !env.APP_SERVER) return
      const { origin } = new URL(env.APP_SERVER)
      // Some servers refuse calls that name another origin than their own.
      const headers = { Domain: origin, Origin: origin }
      return { server: { proxy: { '^/(ivoracs|geocoder|v3/weather|api/weather)': { target: origin, changeOrigin: true, headers } } } }
    },
    transformIndexHtml: (html) => html.replace('%SETTINGS%', () => text),
  }
}

/**
 * The steps of the way to most pages, each with all that it imports in one chunk:
 * on a slow network each further request costs more than its bytes.
 */
const steps = {
  start: ['main.ts', 'pages/login/login.vue'],
  home: ['pages/index/index.vue'],
  // What nearly all forms and lists share; see `fetchShapes`.
  shapes: ['pages/taskArrange/index.vue', 'pages/taskArrange/add.vue', 'components/toDo/toDo.vue'],
}

function chunkOf([name, files]: [string, string[]]) {
  const known = new Map(files.map((file) => [normalizePath(fileURLToPath(new URL(`src/${file}`, import.meta.url))), true]))
  return {
    debugName: name,
    name(id: string, graph: { getModuleInfo(id: string): { importers: readonly string[] } | null }) {
      const isNeeded = (module: string): boolean => {
        if (!known.has(module)) {
          // Two modules may import each other.
          known.set(module, false)
          known.set(module, Boolean(graph.getModuleInfo(module)?.importers.some(isNeeded)))
        }
        return known.get(module)!
      }
      return isNeeded(id) ? name : null
    },
  }
}

/**
 * Packages that are known from the start: one found later makes the page reload, in the middle of a form or a test.
 * The kit is used without imports, so its own aren't found from the pages.
 */
const optimizeDeps = {
  entries: ['src/**/*.vue'],
  include: [
    'vant/es',
    '@vant/area-data',
    'pinyin-pro',
    'html5-qrcode',
    'konva/lib/Core',
    ...['Ellipse', 'Image', 'Line', 'Rect', 'Text'].map((shape) => `konva/lib/shapes/${shape}`),
    ...readdirSync('node_modules/vant/es')
      .filter((name) => existsSync(`node_modules/vant/es/${name}/style/index.mjs`))
      .map((name) => `vant/es/${name}/style/index`),
  ],
}

export default defineConfig(({ mode, command }) => ({
  plugins: [
    vue(),
    // The kit and Vant are used by their names, and each page fetches only the parts that it uses.
    components({
      dirs: ['src/components', 'src/platform/pages'],
      globsExclude: ['src/components/toDo/**', 'src/components/toDoComponents/**'],
      dts: false,
      resolvers: [VantResolver()],
    }),
    settings(mode, command === 'serve'),
    sampleServer(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  optimizeDeps,
  server: { host: '127.0.0.1' },
  preview: { host: '127.0.0.1' },
  build: {
    target: ['chrome92', 'safari15.4'],
    reportCompressedSize: false,
    rolldownOptions: {
      // The server's paths stand in the pages that use them, not in a list of all.
      optimization: { inlineConst: { mode: 'all' } },
      output: { codeSplitting: { groups: Object.entries(steps).map(chunkOf) } },
    },
  },
}))
