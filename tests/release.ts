import { spawnSync } from 'node:child_process'
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { parseEnv } from 'node:util'
import type { Page, Route } from '@playwright/test'
import { expect, pressButton } from './sandbox'
import { button } from './screen'

/** The releases of the tests. The operator's own projects may lie in release/. */
export const FOLDER = 'node_modules/.release'
const API = 'https://api.quvano.test'
const SITE = 'https://operator.quvano.test'

export const SANDBOX_SETTINGS = parseEnv(readFileSync('.env', 'utf8')) as Record<string, string>

/**
 * The settings of an installation whose hosts exist only in these tests. `fromInternet` lets the sandbox answer for
 * them.
 */
export const REAL_SETTINGS = Object.fromEntries(
  Object.entries(SANDBOX_SETTINGS).map(([name, value]) => [
    name,
    value
      .replace(/^\//, `${API}/`)
      .replace(`${API}/sandbox/push`, `${API}/push`)
      .replace(/^http:\/\/(\w+)\.localhost/, 'https://$1.quvano.test')
      .replace(/^sandbox-/, 'real-')
      .replace(/\.example$/, '.test')
      .replace(/0000 ?0000/, '12345678'),
  ]),
)

function run(command: string, settings: Record<string, string>) {
  const env = { ...process.env, ...settings, RELEASE_DIR: FOLDER }
  const { status, stdout, stderr } = spawnSync(command, { shell: true, env, encoding: 'utf8' })
  return { status, said: stdout + stderr }
}

export const npmRun = (script: string, settings: Record<string, string>) => run(`npm run ${script}`, settings)

/** The second half of `build:phone`: makes the projects around an app that is built already. */
export const packAgain = (settings: Record<string, string>) => run('node scripts/release.mjs projects', settings)

/** The files of a built app that match a pattern. */
export const filesWith = (folder: string, pattern: RegExp): string[] =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(
    (file) => /\.(js|css|html|json)$/.test(file) && pattern.test(readFileSync(join(folder, file), 'utf8')),
  )

export const PLAYED = /stand-in|\/sandbox\/|sandbox-|\w\.localhost|Back to Quvano/

type Call = { method?: string; headers?: Record<string, string>; data?: string | Buffer }

export function fromInternet(page: Page, address: string, { headers, ...call }: Call = {}) {
  const { hostname, pathname, search } = new URL(address)
  const site = /^(operator|partner)\./.exec(hostname)?.[1]
  return page.request.fetch(pathname + search, {
    ...call,
    headers: { ...headers, ...(site && { host: `${site}.localhost` }) },
  })
}

/** Passes a request on. After the end of the test nothing is answered. */
export async function forward(page: Page, route: Route, address = route.request().url()) {
  const request = route.request()
  const call = { method: request.method(), headers: request.headers(), data: request.postDataBuffer() ?? undefined }
  await fromInternet(page, address, call)
    .then((response) => route.fulfill({ response }))
    .catch(() => route.abort().catch(() => {}))
}

/** Serves a built app as a web host would. Pictures that only the sandbox's records name come from the sandbox. */
export const host = (page: Page, origin: string, folder: string, headers?: Record<string, string>) =>
  page.route(`${origin}/**`, (route) => {
    const path = join(folder, new URL(route.request().url()).pathname.replace(/^\/$/, 'index.html'))
    return existsSync(path) ? route.fulfill({ path, headers }) : forward(page, route)
  })

export const openOver = (page: Page, address: string) => page.evaluate((hash) => void (location.hash = hash), address)

export const DEAL = '/pages/life/purchase/detail?id=100&marketType=group'

export async function shareDeal(page: Page) {
  await page.getByRole('button', { name: '消費須知' }).waitFor()
  await button(page, '分享').click()
  await button(page, /微信好友/).click()
}

/** Reads and closes the message that something isn't available. */
export async function isUnavailable(page: Page, what: string) {
  const dialog = page.getByRole('dialog', { name: `無法${what}` })
  await dialog.getByRole('button').click()
  await expect(dialog).toBeHidden()
}

/**
 * Tries all that needs the plugin, as a signed-in passenger without it. The cashier doesn't offer it. Each request of a
 * web page says that it isn't available, and leaves the page free for the next.
 */
export async function tryWhatNeedsThePlugin(page: Page, origin: string) {
  await page.goto(`${origin}/#${await pressButton(page, 'payment.taxi')}`)
  await expect(page.getByRole('radio')).toHaveText([/工銀澳門/])

  await openOver(page, `/pages/webview/webview?${new URLSearchParams({ url: SITE, needToken: 'true' })}`)
  const frame = page.frameLocator('.page-frame:visible iframe')
  const post = (request: object) => frame.locator('body').evaluate((_, data) => parent.postMessage(data, '*'), request)
  await frame.getByRole('button', { name: 'QVSScanCode', exact: true }).click()
  await isUnavailable(page, '使用掃碼')
  await post({ action: 'QVSToWxMini', params: { path: '/pages/index' } })
  await isUnavailable(page, '使用微信')
  await post({ action: 'QVSDeviceInfo' })
  await expect(frame.locator('#answers li').first()).toContainText('"sourceType":1')
}
