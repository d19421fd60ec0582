import { execFileSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  interface ProvidedContext {
    /** The folder of the built app. */
    build: string
  }
}

/** All journeys go through one build, made as for a release: in a process of its own, which knows nothing of the tests. */
export default function buildOnce({ provide }: TestProject) {
  const folder = mkdtempSync(join(tmpdir(), 'journeys-'))
  const options = { stdio: 'inherit', env: { ...process.env, NODE_ENV: 'production' } } as const
  execFileSync(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--outDir', folder, '--emptyOutDir', '--logLevel', 'error'], options)
  provide('build', folder)
  return () => rmSync(folder, { recursive: true })
}
