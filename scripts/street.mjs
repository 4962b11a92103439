import { spawnSync } from 'node:child_process'
import { findBrowser, findLeanBrowser, installPackages } from './install.mjs'

// npm run street -- [seeds, like 17 or 201-400] [options of Playwright, like --headed or --workers=2]
const words = process.argv.slice(2)
const isSeeds = (word) => /^\d+(-\d+)?$/.test(word)
const options = words.filter((word) => !isSeeds(word))

installPackages()
const env = {
  ...process.env,
  CHROMIUM_PATH: options.includes('--headed') ? findBrowser() : findLeanBrowser(),
  STREET_SEEDS: words.filter(isSeeds).join(' ') || '1-200',
}

for (const step of ['vite build --logLevel warn', `playwright test --config tests/street ${options.join(' ')}`]) {
  const { status } = spawnSync(`npx ${step}`, { shell: true, stdio: 'inherit', env })
  if (status !== 0) process.exit(status ?? 1)
}
