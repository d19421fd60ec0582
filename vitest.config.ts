import { availableParallelism } from 'node:os'
import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig, type ViteUserConfig } from 'vitest/config'
import { findChromium } from './scripts/chromium.mjs'
import viteConfig from './vite.config.ts'

// The tests have the sample server, also where `.env.local` names a real one.
process.env.APP_SERVER = ''

/** How many browsers run tests at the same time. Each has several processes, so there are fewer of them than processors. */
const browsers = Math.max(1, Math.floor(availableParallelism() / 2))

// How long a test waits for what it expects, in ms: long, because the machine is often busy with other
// things. PATIENCE=3000 has a failing test end sooner, while you look for the cause.
const patience = Number(process.env.PATIENCE ?? 15_000)
const patient = { expect: { poll: { timeout: patience } }, testTimeout: 120_000, hookTimeout: 60_000 }

export default defineConfig((env) =>
  mergeConfig(viteConfig(env) as ViteUserConfig, {
    test: {
      // As in the app: whoever made the request has been told, and what waited for it doesn't go on.
      onUnhandledError: (error: { name?: string }) => error.name !== 'RequestError',
      projects: [
        { extends: true, test: { name: 'logic', include: ['{src,sample-server,scripts}/**/*.test.ts'], exclude: ['**/*.browser.test.ts'] } },
        {
          extends: true,
          define: { 'import.meta.env.VITE_READING_TIME': process.env.PATIENCE ? 1 : 4 },
          test: {
            name: 'screen',
            include: ['src/**/*.browser.test.ts'],
            setupFiles: ['tests/patience.ts', 'tests/screenSetup.ts'],
            ...patient,
            maxWorkers: browsers,
            sequence: { groupOrder: 1 },
            browser: {
              enabled: true,
              headless: true,
              screenshotFailures: false,
              provider: playwright({
                launchOptions: { executablePath: findChromium() },
                // A page that slides out would stand beside the one that a test looks at.
                contextOptions: { reducedMotion: 'reduce' },
                actionTimeout: patience,
              }),
              instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
            },
          },
        },
        {
          extends: true,
          test: {
            name: 'journey',
            include: ['tests/**/*.test.ts'],
            globalSetup: 'tests/buildOnce.ts',
            setupFiles: ['tests/patience.ts'],
            maxWorkers: browsers,
            sequence: { groupOrder: 2 },
            ...patient,
          },
        },
      ],
    },
  }),
)
