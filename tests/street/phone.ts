import { setTimeout as sleep } from 'node:timers/promises'
import type { Page, Request } from '@playwright/test'
import type { StandInEvent } from '../../src/platform/stand-in/phone'
import { MORNING, setClock } from '../sandbox'
import type { Trouble } from './plan'
import type { Control } from './sight'

/** A call of the app to a back end, as the phone sends it. */
export type Call = { path: string; body?: string }

declare global {
  interface Window {
    troubleOf: (call: Call) => Promise<Trouble | undefined>
    /** Moves the animations on. Resolves when the app has dealt with all answers that are due. */
    comeToRest: (milliseconds: number) => Promise<void>
  }
}

/**
 * Runs in the page, before the app. Delays follow the page's played clock, so that a minute of silence takes no time.
 */
function wire() {
  if (window.top !== window) return
  const [send, requestFrame, setRealTimeout] = [fetch, requestAnimationFrame, window.setTimeout]
  // Observers of sizes and visibility are called only after a frame.
  const frame = () => new Promise((resolve) => requestFrame(() => setRealTimeout(resolve)))
  const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))
  const jobs = new Set<Promise<unknown>>()
  let hasNewJobs = false

  function work<Result>(job: Promise<Result>) {
    jobs.add(job)
    hasNewJobs = true
    return job.finally(() => jobs.delete(job))
  }

  // The phone's events reach only the browser's tab in front.
  const onMessage = Object.getOwnPropertyDescriptor(BroadcastChannel.prototype, 'onmessage')!
  Object.defineProperty(BroadcastChannel.prototype, 'onmessage', {
    set(this: BroadcastChannel, hear: (message: MessageEvent) => void) {
      onMessage.set!.call(this, (message: MessageEvent) => {
        if (!document.hidden || 'set' in message.data) hear(message)
      })
    },
  })

  const readJson = Response.prototype.json
  Response.prototype.json = function () {
    return work(readJson.call(this))
  }

  async function carryOut(...call: Parameters<typeof fetch>) {
    const answer = await send(...call)
    return new Response(await answer.arrayBuffer(), answer)
  }

  window.fetch = async (address, options) => {
    const path = new URL(String(address), location.href).pathname
    const trouble = /^\/\w+-api\//.test(path) && (await work(window.troubleOf({ path, body: options?.body as string })))
    if (!trouble) return work(carryOut(address, options))
    if ('delay' in trouble) {
      if (trouble.kind === 'slow call') await wait(trouble.delay)
      const answer = await work(carryOut(address, options))
      if (trouble.kind === 'late answer') await wait(trouble.delay)
      return answer
    }
    if (trouble.kind === 'lost answer') await work(carryOut(address, options))
    if (trouble.ending === 'gateway') return Response.json({ msg: 'fault' }, { status: 504 })
    if (trouble.ending === 'broken line') throw new TypeError('Failed to fetch')
    return new Promise(() => {})
  }

  window.comeToRest = async (milliseconds) => {
    for (const animation of document.getAnimations()) {
      const [time, end] = [animation.currentTime, animation.effect!.getComputedTiming().endTime].map(Number)
      if (time! + milliseconds >= end!) animation.finish()
      else if (end !== Infinity) animation.currentTime = time! + milliseconds
    }
    // An answer that has just come may lead to the next call.
    do {
      while (jobs.size > 0) await Promise.allSettled(jobs)
      hasNewJobs = false
      await frame()
    } while (hasNewJobs)
  }
}

/**
 * Runs in the page. Sends an event, and resolves when the app has heard it, since the app has listened for longer than
 * this function.
 */
function announce(event: StandInEvent) {
  const [speaker, witness] = [new BroadcastChannel('stand-in'), new BroadcastChannel('stand-in')]
  speaker.postMessage(event)
  speaker.close()
  return new Promise((heard) => (witness.onmessage = () => heard(witness.close())))
}

/** Runs in the page. A tested browser takes all of its tabs for visible. */
function showTab(isVisible: boolean) {
  Object.defineProperty(document, 'hidden', { value: !isVisible, configurable: true })
  document.dispatchEvent(new Event('visibilitychange'))
}

/**
 * Gives the page a bad network, and stops all clocks: the phone's, the animations' and the sandbox's. `pass` moves them
 * together, but never while an answer or a file is on its way. So a busy machine makes no call late.
 */
export async function playPhone(page: Page, troubleOf: Window['troubleOf']) {
  const context = page.context()
  await context.exposeFunction('troubleOf', troubleOf)
  // This script must come before the played clock, which would replace the real frames.
  await context.addInitScript(wire)
  const begin = MORNING.valueOf()
  await page.clock.install({ time: begin - 60_000 })
  await page.clock.pauseAt(begin)
  await setClock(page, { speed: 0, phoneReads: begin })

  const files = new Set<Request>()
  let hasNewFiles = false

  async function prepare(tab: Page) {
    const browser = await context.newCDPSession(tab)
    await browser.send('Animation.setPlaybackRate', { playbackRate: 0 })
    // Drawing the base map would take longer than all the rest of a ride.
    await browser.send('Network.enable')
    await browser.send('Network.setBlockedURLs', { urls: ['*/tiles/*'] })
    tab.on('request', (request) => {
      // Requests of the last page may never end.
      if (request.isNavigationRequest() && request.frame() === tab.mainFrame()) files.clear()
      if (!/\.(js|css)$|\/tiles\//.test(request.url())) return
      files.add(request)
      hasNewFiles = true
    })
    tab.on('requestfinished', (request) => files.delete(request))
    tab.on('requestfailed', (request) => files.delete(request))
    return tab
  }

  /** The browser's tab in front, and the one behind it. */
  let tab = await prepare(page)
  let otherTab: Page | undefined

  async function rest(milliseconds = 0) {
    await tab.evaluate((passed) => window.comeToRest(passed), milliseconds)
    if (!hasNewFiles) return
    hasNewFiles = false
    // A program that has come still has to be compiled, and no event reports the end of that.
    do await sleep(30)
    while (files.size > 0)
    await rest()
  }

  let elapsed = 0
  return {
    get tab() {
      return tab
    },
    /** Turns to the browser's other tab. The first time it opens at an address. */
    async changeTab(address: string) {
      await tab.evaluate(showTab, false)
      const next = otherTab ?? (await prepare(await context.newPage()))
      if (!otherTab) await next.goto(address)
      ;[tab, otherTab] = [next, tab]
      await tab.evaluate(showTab, true)
      await rest()
    },
    /** Milliseconds since the ride began. */
    now: () => elapsed,
    rest,
    tap: ({ x, y }: Control) => tab.touchscreen.tap(x, y).then(() => rest()),
    tell: (event: StandInEvent) => tab.evaluate(announce, event).then(() => rest()),
    async type(text: string) {
      await tab.getByRole('searchbox').clear()
      await tab.keyboard.insertText(text)
    },
    /** Starts the app anew: by a reload, or by the button with which the phone opens an app that has ended. */
    async startAnew(button?: Control) {
      await Promise.all([tab.waitForEvent('load'), button ? tab.touchscreen.tap(button.x, button.y) : tab.reload()])
      await rest()
    },
    /** Ends the app. */
    close: () => tab.goto('about:blank'),
    open: (address: string) => tab.goto(address).then(() => rest()),
    async pass(milliseconds: number) {
      elapsed += milliseconds
      await setClock(page, { jump: milliseconds })
      await page.clock.fastForward(milliseconds)
      await rest(milliseconds)
    },
  }
}
