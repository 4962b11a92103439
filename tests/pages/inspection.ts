import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { type Page, type Request, type Response, expect } from '@playwright/test'
import type axe from 'axe-core'
import { PACKS } from './looks'

const BACK_END = /^\/\w+-api\//

const nameOf = (request: Request) => `${request.method()} ${new URL(request.url()).pathname}`

async function faultOf(response: Response): Promise<string | undefined> {
  const request = response.request()
  const type = response.headers()['content-type'] ?? ''
  if (response.status() >= 300 && response.status() < 400) return
  // In place of a file that it lacks, the server sends the app's own page.
  if (request.resourceType() === 'image')
    return response.ok() && type.startsWith('image/') ? undefined : `missing picture: ${nameOf(request)}`
  if (!response.ok()) return `unanswered call: ${nameOf(request)} (${response.status()})`
  if (!BACK_END.test(new URL(request.url()).pathname)) return
  const { code = 200, msg } = await response.json().catch(() => ({}))
  if (Number(code) !== 200) return `refused call: ${nameOf(request)} (${msg})`
}

/** What went wrong behind the screen, and the calls that are still out. */
function watchTraffic(page: Page) {
  const faults: string[] = []
  const out = new Set<Request>()
  page.on('pageerror', (error) => faults.push(`page error: ${error.message}`))
  page.on('request', (request) => {
    // What the last document left on its way never reports back.
    if (request.isNavigationRequest() && request.frame() === page.mainFrame()) out.clear()
    if (request.resourceType() !== 'media') out.add(request)
  })
  page.on('requestfinished', async (request) => {
    const fault = await request.response().then(
      (response) => faultOf(response!),
      () => {},
    )
    if (fault) faults.push(fault)
    out.delete(request)
  })
  page.on('requestfailed', (request) => {
    const isCalledOff = request.failure()?.errorText === 'net::ERR_ABORTED'
    if (!isCalledOff) faults.push(`unanswered call: ${nameOf(request)}`)
    out.delete(request)
  })
  return { faults, out }
}

/** Runs in the page: whatever still loads or moves, two frames from now. */
async function unrest(): Promise<string[]> {
  await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)))
  const ends = (animation: Animation) => animation.effect?.getComputedTiming().endTime !== Infinity
  const isMoving = document.getAnimations().some((animation) => animation.playState === 'running' && ends(animation))
  const isLoading = document.querySelector('.toast-layer .spinner')
  return [isMoving && 'a movement', isLoading && 'the loading indicator'].filter((what) => typeof what === 'string')
}

/** Runs in the page: what can be seen to be wrong. */
function visibleFaults(packs: string[]): string[] {
  const seen = (selector: string) =>
    [...document.querySelectorAll<HTMLElement>(selector)].filter((element) => element.checkVisibility())
  const spoken = ['aria-label', 'alt', 'placeholder', 'title'].flatMap((name) =>
    seen(`[${name}]`).map((element) => element.getAttribute(name)),
  )
  const typed = seen('input, textarea').map((field) => (field as HTMLInputElement).value)
  const text = [document.body.innerText, ...spoken, ...typed].join('\n')
  const found = (what: string, pattern: RegExp) => (text.match(pattern) ?? []).map((words) => `${what}: ${words}`)

  const isBroken = (picture: HTMLImageElement) => picture.complete && picture.naturalWidth === 0
  const pictures = seen('img, .qv-image.failed').filter((box) => !(box instanceof HTMLImageElement) || isBroken(box))

  // A strip of tabs or cards may scroll sideways; what fills the screen may not, nor cut off what is too wide.
  const scrolls = (box: Element) => /auto|scroll/.test(getComputedStyle(box).overflow)
  const pages = seen('*').filter((box) => box.clientHeight > innerHeight / 2 && scrolls(box))
  const tooWide = [document.documentElement, ...pages].filter((box) => box.scrollWidth > box.clientWidth + 1)

  const isCutShort = (box: Element) => getComputedStyle(box).textOverflow === 'ellipsis'
  const tooLow = seen('*').filter((box) => box.innerText && box.scrollHeight > box.clientHeight && isCutShort(box))

  return [
    ...found('raw text key', new RegExp(`\\b(${packs.join('|')})(\\.[A-Za-z_]\\w*)+|\\{\\w+\\}`, 'g')),
    ...found('no value', /undefined|NaN|\bnull\b|\[object \w+\]|Invalid Date/g),
    ...pictures.map((box) => `missing picture: ${box.outerHTML.slice(0, 160)}`),
    ...tooWide.map((box) => `scrolls sideways: .${box.className} by ${box.scrollWidth - box.clientWidth} px`),
    ...tooLow.map((box) => `tails of letters are cut: ${box.outerHTML.slice(0, 160)}`),
  ]
}

const axeFile = readFileSync(new URL('../../node_modules/axe-core/axe.min.js', import.meta.url))

/** Loading axe from an address, and later from the cache, is far quicker than handing it to each document. */
const axeServer = createServer((_, response) => {
  response.writeHead(200, { 'content-type': 'text/javascript', 'cache-control': 'max-age=3600' }).end(axeFile)
})
axeServer.listen(0, 'localhost').unref()

async function addAxe(page: Page) {
  if (await page.evaluate(() => 'axe' in window)) return
  const { port } = axeServer.address() as AddressInfo
  await page.addScriptTag({ url: `http://localhost:${port}/axe.js` })
}

async function barriers(page: Page): Promise<string[]> {
  await addAxe(page)
  return page.evaluate(async () => {
    const engine = (window as unknown as { axe: typeof axe }).axe
    // The toasts' empty layer lies over everything, and axe judges no colour under another box.
    const layer = document.querySelector<HTMLElement>('.toast-layer')!
    layer.style.display = 'none'
    // The web pages in frames are the operator's and the partners'.
    const { violations } = await engine.run({ iframes: false, preload: false, resultTypes: ['violations'] })
    layer.style.display = ''
    return violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .flatMap(({ id, nodes }) => nodes.map((node) => `axe ${id}: ${node.html.slice(0, 160)} ${node.failureSummary}`))
  })
}

/** Axe judges only colours that are in sight, so the phone grows as long as its page, to four screens at most. */
async function unroll(page: Page) {
  const { width, height } = page.viewportSize()!
  const unseen = await page.evaluate(() => {
    const boxes = [...document.querySelectorAll('*')].filter((box) =>
      /auto|scroll/.test(getComputedStyle(box).overflowY),
    )
    return Math.max(0, ...boxes.map((box) => box.scrollHeight - box.clientHeight))
  })
  if (unseen > 0) await page.setViewportSize({ width, height: Math.min(height + unseen, 4 * height) })
}

/** Watches a page from now on. `patience`: milliseconds after which a call counts as unanswered. */
export function inspect(page: Page, patience = 20_000) {
  const { faults, out } = watchTraffic(page)

  /** Waits until nothing loads or moves any more. */
  async function rest() {
    const restless = async () => [...out, ...(await page.evaluate(unrest)), ...out]
    const named = async () => (await restless()).map((what) => (typeof what === 'string' ? what : nameOf(what)))
    await expect.poll(named, { message: 'unanswered call', timeout: patience, intervals: [50] }).toEqual([])
  }

  /** All that is wrong on the screen, and what has gone wrong behind it since the last time. Leaves the page unrolled. */
  async function findings(): Promise<string[]> {
    await rest()
    const visible = await page.evaluate(visibleFaults, PACKS)
    await unroll(page)
    await rest()
    const onScreen = [...visible, ...(await barriers(page))]
    return [...new Set([...faults.splice(0), ...onScreen])]
  }

  return { rest, findings }
}
