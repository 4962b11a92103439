import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from '@playwright/test'
import type { StandInEvent } from '../../src/platform/stand-in/phone'
import { setClock } from '../sandbox'
import type { Trouble } from './plan'
import type { Control } from './sight'

/** A call of the app to a back end, as it leaves the phone. */
export type Call = { path: string; body?: string }

declare global {
  interface Window {
    troubleOf: (call: Call) => Promise<Trouble | undefined>
    /** Moves the animations on, and resolves when the app has dealt with all answers that are due. */
    comeToRest: (milliseconds: number) => Promise<void>
  }
}

/** Runs in the page, before the app. Delays go by the page's played clock, so that a minute of silence costs nothing. */
function wire() {
  if (window.top !== window) return
  const [send, requestFrame] = [fetch, requestAnimationFrame]
  const frame = () => new Promise((resolve) => requestFrame(resolve))
  const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))
  const jobs = new Set<Promise<unknown>>()

  function work<Result>(job: Promise<Result>) {
    jobs.add(job)
    return job.finally(() => jobs.delete(job))
  }

  async function carryOut(...call: Parameters<typeof fetch>) {
    const answer = await send(...call)
    return new Response(await answer.blob(), answer)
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
      await frame()
    } while (jobs.size > 0)
  }
}

/** Runs in the page, and resolves when the app has heard it: it has listened for longer than the witness. */
function announce(event: StandInEvent) {
  const [speaker, witness] = [new BroadcastChannel('stand-in'), new BroadcastChannel('stand-in')]
  speaker.postMessage(event)
  speaker.close()
  return new Promise((heard) => (witness.onmessage = () => heard(witness.close())))
}

/**
 * Gives the page a network of the street, and stops all clocks: the phone's, its animations' and the sandbox's.
 * They move together by `pass`, and never while an answer or a file is on its way. So a busy machine changes no ride.
 */
export async function playPhone(page: Page, troubleOf: Window['troubleOf']) {
  await page.exposeFunction('troubleOf', troubleOf)
  // Ahead of the played clock, which would take the real frames away.
  await page.context().addInitScript(wire)
  const begin = Math.ceil(Date.now() / 60_000) * 60_000
  await page.clock.pauseAt(begin)
  await setClock(page, { speed: 0, phoneReads: begin })

  const browser = await page.context().newCDPSession(page)
  await browser.send('Animation.setPlaybackRate', { playbackRate: 0 })
  // Drawing the base map would cost more than all the rest of a ride.
  await browser.send('Network.enable')
  await browser.send('Network.setBlockedURLs', { urls: ['*/tiles/*'] })

  const files = new Set<unknown>()
  page.on('request', (request) => /\.(js|css)$/.test(request.url()) && files.add(request))
  page.on('requestfinished', (request) => files.delete(request))
  page.on('requestfailed', (request) => files.delete(request))
  page.on('domcontentloaded', () => files.clear())

  async function rest(milliseconds = 0) {
    await page.evaluate((passed) => window.comeToRest(passed), milliseconds)
    if (files.size === 0) return
    while (files.size > 0) await sleep(10)
    await rest()
  }

  let elapsed = 0
  return {
    /** Milliseconds since the ride began. */
    now: () => elapsed,
    rest,
    tap: ({ x, y }: Control) => page.touchscreen.tap(x, y).then(() => rest()),
    tell: (event: StandInEvent) => page.evaluate(announce, event).then(() => rest()),
    async type(text: string) {
      await page.getByRole('searchbox').clear()
      await page.keyboard.insertText(text)
    },
    /** By a reload, or by the button with which the phone opens an app that has ended. */
    async startAnew(button?: Control) {
      await Promise.all([page.waitForEvent('load'), button ? page.touchscreen.tap(button.x, button.y) : page.reload()])
      await rest()
    },
    async pass(milliseconds: number) {
      elapsed += milliseconds
      await setClock(page, { jump: milliseconds })
      await page.clock.fastForward(milliseconds)
      await rest(milliseconds)
    },
  }
}
