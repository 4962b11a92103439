import { execSync, spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'

const run = (command) => execSync(command, { stdio: 'inherit' })

const packagesOf = (lock) => (existsSync(lock) ? JSON.parse(readFileSync(lock, 'utf8')).packages : {})

/** npm leaves out Vite's program on versions of Node that Vite doesn't support. */
function checkNode() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major > 22 || (major === 22 && minor >= 12) || (major === 20 && minor >= 19)) return
  console.error(`Quvano runs on Node 20.19 or later, except 21.0 to 22.11. This is ${process.version}.`)
  process.exit(1)
}

/** Tells whether npm installs a package on this machine. Some are programs for one kind of machine. */
function machineCheck() {
  const libc = process.report.getReport().header.glibcVersionRuntime ? 'glibc' : 'musl'
  const fits = (kinds, here) => !kinds || kinds.includes(here)
  return (entry) => fits(entry.os, process.platform) && fits(entry.cpu, process.arch) && fits(entry.libc, libc)
}

/** Installs the packages of the lock file, unless they are there. */
export function installPackages() {
  checkNode()
  const isForHere = machineCheck()
  // npm writes this list when an installation has come to its end.
  const installed = packagesOf('node_modules/.package-lock.json')
  const isMissing = ([path, entry]) => path && isForHere(entry) && installed[path]?.version !== entry.version
  if (Object.entries(packagesOf('package-lock.json')).some(isMissing))
    run('npm ci --include=dev --include=optional --no-fund --no-audit --loglevel=error')
}

/** The path of a Chromium: from CHROMIUM_PATH, from PATH, or installed on Debian. */
export function findBrowser() {
  const find = () =>
    process.env.CHROMIUM_PATH || ['chromium', 'chromium-browser', 'google-chrome'].map(which).find(Boolean)
  const hasChinese = spawnSync('fc-list', [':lang=zh'], { encoding: 'utf8' }).stdout
  if (!find()) installOnDebian('chromium')
  if (!hasChinese) installOnDebian('fonts-noto-cjk')
  const browser = find()
  if (!browser) throw new Error('The browser tests need Chromium: install it, or name its path in CHROMIUM_PATH.')
  return browser
}

/** The path of a Chromium without windows, which opens a page in half the time. If there is none, the whole browser. */
export function findLeanBrowser() {
  const LEAN = 'chromium-headless-shell'
  const whole = findBrowser()
  if (process.env.CHROMIUM_PATH) return whole
  return canHave([LEAN], LEAN) ? which(LEAN) : whole
}

/**
 * Whether this machine has the engine of iPhones, whose driver brings the browser along, and a virtual screen for it.
 */
export function hasWebKit() {
  const isThere = canHave(['WebKitWebDriver', 'Xvfb'], 'webkit2gtk-driver xvfb')
  if (!isThere) console.log('Without WebKitWebDriver and Xvfb, the walks in WebKit are left out.')
  return isThere
}

/** Whether these programs are there. On Debian they are installed first if necessary. */
function canHave(programs, packages) {
  const areThere = () => programs.every(which)
  if (!areThere()) installOnDebian(packages)
  return areThere()
}

function installOnDebian(packages) {
  if (!which('apt-get')) return
  const admin = process.getuid?.() === 0 ? '' : 'sudo '
  try {
    run(`${admin}apt-get update -qq && ${admin}apt-get install -y -qq --no-install-recommends ${packages}`)
  } catch {
    // The installer has printed the reason. Ubuntu, for example, has no package of Chromium.
  }
}

function which(name) {
  return spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).stdout?.trim()
}
