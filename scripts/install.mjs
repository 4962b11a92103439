import { execSync, spawnSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'

const STAMP = 'node_modules/.installed-from'

const run = (command) => execSync(command, { stdio: 'inherit' })

/** Installs the packages of the lock file, unless they are there. */
export function installPackages() {
  const lock = readFileSync('package-lock.json', 'utf8')
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === lock) return
  run('npm ci --include=dev --no-fund --no-audit --loglevel=error')
  writeFileSync(STAMP, lock)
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
