// Installs the packages when they are missing or have changed, so that one command is enough on a new machine.
import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'

const installed = 'node_modules/.package-lock.json'
if (!existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs) {
  // After Ctrl+C npm still tidies up. A start meanwhile would fail, so this waits for it.
  process.on('SIGINT', () => {})
  const { status } = spawnSync('npm ci --no-audit --no-fund --prefer-offline --loglevel=error', { stdio: 'inherit', shell: true })
  process.exitCode = status ?? 1
}
