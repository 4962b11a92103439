import { spawnSync } from 'node:child_process'
import { findLeanBrowser, installPackages } from './install.mjs'

installPackages()
const CHROMIUM_PATH = findLeanBrowser()

const steps = [
  'prettier --check --log-level warn .',
  'vue-tsc --noEmit',
  'eslint . --max-warnings 0',
  'vitest run',
  'vite build --logLevel warn',
  'playwright test',
]
for (const step of steps) {
  console.log(`\n── ${step}`)
  const { status } = spawnSync(`npx ${step}`, { shell: true, stdio: 'inherit', env: { ...process.env, CHROMIUM_PATH } })
  if (status !== 0) process.exit(status ?? 1)
}
