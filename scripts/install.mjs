import { execSync, spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'

const run = (command) => execSync(command, { stdio: 'inherit' })

const packagesOf = (lock) => (existsSync(lock) ? JSON.parse(readFileSync(lock, 'utf8')).packages : {})

/** Installs the packages of the lock file, unless they are there. */
export function installPackages() {
  // npm writes this list when an installation has come to its end.
  const installed = packagesOf('node_modules/.package-lock.json')
  const isMissing = ([path, { version, optional }]) => path && !optional && installed[path]?.version !== version
  if (Object.entries(packagesOf('package-lock.json')).some(isMissing))
    run('npm ci --include=dev --no-fund --no-audit --loglevel=error')
}

/** The path of a Chromium: from CHROMIUM_PATH, from PATH, or installed on Debian. */
export function findBrowser() {
  const find = () =>
    process.env.CHROMIUM_PATH || ['chromium', 'chromium-browser', 'google-chrome'].map(which).find(Boolean)
  const found = find()
  const hasChinese = spawnSync('fc-list', [':lang=zh'], { encoding: 'utf8' }).stdout
  const isDebian = Boolean(which('apt-get'))
  if (isDebian && (!found || !hasChinese)) {
    const admin = process.getuid?.() === 0 ? '' : 'sudo '
    run(`${admin}apt-get update -qq && ${admin}apt-get install -y -qq --no-install-recommends chromium fonts-noto-cjk`)
  }
  const browser = find()
  if (!browser) throw new Error('The browser tests need Chromium: install it, or name its path in CHROMIUM_PATH.')
  return browser
}

function which(name) {
  return spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).stdout?.trim()
}
