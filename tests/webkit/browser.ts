import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { writeFileSync } from 'node:fs'
import { test as base, expect } from '@playwright/test'
import { Builder, Capabilities, type WebDriver } from 'selenium-webdriver'
import { freePort } from '../ports'
import { beginInTheMorning } from '../sandbox'
import { type Network, openNetwork } from './network'

export { expect }

/** A screen that nobody sees. When it goes, so do the browsers on it. */
async function openScreen() {
  const size = ['-screen', '0', '800x1000x24']
  const screen = spawn('Xvfb', ['-displayfd', '3', '-nolisten', 'tcp', ...size], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  })
  const [number] = await once(screen.stdio[3]!, 'data')
  return { screen, display: `:${String(number).trim()}` }
}

type Walk = { world: string; network: Network; driver: WebDriver }

/** A test in the engine of iPhones, with back ends of its own. It fails when the app throws. */
export const test = base.extend<Walk, { driverAddress: string }>({
  world: async ({}, use) => use(crypto.randomUUID()),
  extraHTTPHeaders: async ({ world }, use) => use({ cookie: `world=${world}` }),

  network: async ({ baseURL, world, request }, use) => {
    await beginInTheMorning({ request })
    const network = await openNetwork(baseURL!, world)
    await use(network)
    network.close()
    expect(network.faults).toEqual([])
  },

  driverAddress: [
    async ({}, use) => {
      const { screen, display } = await openScreen()
      const port = await freePort()
      // Without a graphics card, layers drawn apart cost twice as much.
      const drawing = { DISPLAY: display, LIBGL_ALWAYS_SOFTWARE: '1', WEBKIT_DISABLE_COMPOSITING_MODE: '1' }
      const env = { ...process.env, ...drawing, LC_ALL: 'en_US.UTF-8' }
      const driver = spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore' })
      const address = `http://127.0.0.1:${port}`
      await expect(() => fetch(`${address}/status`)).toPass()
      await use(address)
      driver.kill()
      screen.kill()
    },
    { scope: 'worker' },
  ],

  driver: async ({ driverAddress }, use, walk) => {
    // Long enough for a busy machine; what passes waits no longer for it.
    walk.setTimeout(300_000)
    const browser = new Capabilities({ browserName: 'MiniBrowser' })
    const driver = await new Builder().usingServer(driverAddress).withCapabilities(browser).build()
    // Its own bar makes it no narrower.
    await driver.manage().window().setRect({ width: 447, height: 900 })
    await use(driver)
    if (walk.status !== walk.expectedStatus)
      writeFileSync(walk.outputPath('screen.png'), await driver.takeScreenshot(), 'base64')
    await driver.quit()
  },
})
