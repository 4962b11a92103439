import { type Page, test as base, expect } from '@playwright/test'
import dayjs from 'dayjs'
import type { ClockChange } from '../sandbox/clock'
import type { Fault } from '../sandbox/faults'

export { expect }

/** The time at which each walk begins for the back ends, and so for the app, whatever the machine's clock says. */
export const MORNING = dayjs().startOf('day').hour(10).minute(30)

export const day = (ahead: number, form = 'YYYY-MM-DD') => MORNING.add(ahead, 'day').format(form)

/** Runs in the page. Gives the consent that the app asks for at its first start. */
function consent() {
  if (location.hostname === 'localhost') localStorage.setItem('quvano:new_quva_agreement', '"true"')
}

/**
 * A test with back ends of its own, on a phone that has started the app before. It fails when the app throws, or asks for
 * a file that isn't there.
 */
export const test = base.extend<{ isFirstRun: boolean; other: Page }>({
  /** With `test.use({ isFirstRun: true })` the app starts for the first time, and asks for the consent. */
  isFirstRun: [false, { option: true }],
  page: async ({ page, context, isFirstRun }, use) => {
    const value = crypto.randomUUID()
    const hosts = ['localhost', 'operator.localhost', 'backend.localhost', 'partner.localhost']
    await context.addCookies(
      hosts.map((domain) => ({ name: 'world', value, domain, path: '/', sameSite: 'None', secure: true })),
    )
    if (!isFirstRun) await context.addInitScript(consent)
    await beginInTheMorning(page)
    // Adverts over the maps are the harder case. This call also wakes the sandbox, for which the launch screen wouldn't
    // wait.
    await setSwitch(page, 'adverts.places', 'over the maps too')
    const errors: string[] = []
    page.on('pageerror', (error) => errors.push(error.message))
    page.on('response', (answer) => {
      const isOurs = /^http:\/\/localhost:\d+\/(assets|static|pagesMall)\//.test(answer.url())
      if (isOurs && answer.status() === 404) errors.push(`${answer.url()} isn't there`)
    })
    await use(page)
    // A held or delayed call may still be on its way when the test ends.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
    expect(errors).toEqual([])
  },
  /** Another phone with the same back ends. Sign the passenger in there too. */
  other: async ({ page, browser }, use) => {
    const context = await browser.newContext()
    await context.addCookies(await page.context().cookies())
    await context.addInitScript(consent)
    await use(await context.newPage())
    await context.close()
  },
})

/** A page, or a test that uses another browser. */
type Caller = Pick<Page, 'request'>

async function steer<Answer>(page: Caller, method: string, path: string, data?: object): Promise<Answer> {
  const answer = await (await page.request.fetch(`/sandbox/${path}`, { method, data })).json()
  if (answer.code !== 200) throw new Error(`${path}: ${answer.msg}`)
  return answer.data
}

export const setSwitch = (page: Caller, name: string, label: string) =>
  steer(page, 'PUT', `switches/${name}`, { label })

/**
 * Presses a button of the steering page for the passenger who signed in last. Gives the address that the button would
 * open.
 */
export const pressButton = (page: Caller, name: string, data: object = {}) =>
  steer<string>(page, 'POST', `buttons/${name}`, data)

/** The lines of a list on the steering page. */
export async function listed(page: Caller, name: string): Promise<string[]> {
  return (await steer<{ text: string }[]>(page, 'GET', `lists/${name}`)).map(({ text }) => text)
}

export const setConfig = (page: Caller, changes: object) => steer(page, 'PUT', 'app-config', changes)
export const setClock = (page: Caller, change: ClockChange) => steer(page, 'PUT', 'clock', change)
export const beginInTheMorning = (page: Caller) => setClock(page, { reads: MORNING.valueOf() })

/** Lets time pass for the back ends and for the phone. The walk must have installed the phone's clock. */
export async function pass(page: Page, milliseconds: number): Promise<void> {
  await setClock(page, { pass: milliseconds })
  await page.clock.fastForward(milliseconds)
}

export const addFault = (page: Caller, fault: Fault) => steer(page, 'POST', 'faults', fault)
export const clearFaults = (page: Caller) => steer(page, 'DELETE', 'faults')

/** Holds back the calls whose address contains `path`, until the function that it gives is called. */
export async function holdCalls(page: Page, path: string): Promise<() => void> {
  let release = () => {}
  const held = new Promise<void>((resolve) => (release = resolve))
  await page.route(
    ({ href }) => href.includes(path),
    (route) => held.then(() => route.continue()),
  )
  return release
}

/** Changes the back end's answer to the calls whose address contains `path`. */
export const changeAnswer = <Data>(page: Page, path: string, change: (data: Data) => void) =>
  page.route(
    ({ href }) => href.includes(path),
    async (route) => {
      const json = await (await route.fetch()).json()
      change(json.data)
      await route.fulfill({ json })
    },
  )

/** The addresses of all further calls. */
export function callsTo(page: Page, path: RegExp): string[] {
  const calls: string[] = []
  page.on('request', (request) => path.test(request.url()) && calls.push(request.url()))
  return calls
}
