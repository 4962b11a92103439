import { availableParallelism } from 'node:os'
import { defineConfig } from '@playwright/test'
import { appPort, sourcePort, sourceServer } from './tests/ports'

/** The walks reckon as the back ends do; the phone that they hold is abroad. */
process.env.TZ = 'Asia/Macau'
/** The tests' servers run on this machine, so no proxy may stand before them. */
process.env.no_proxy = ['localhost', '127.0.0.1', process.env.no_proxy ?? process.env.NO_PROXY ?? []].flat().join()

/** The tests walk through the built app; set APP_URL to try them on a running server. */
const address = process.env.APP_URL ?? `http://localhost:${appPort}`

export default defineConfig({
  testDir: 'tests',
  testMatch: '**/*.spec.ts',
  testIgnore: process.env.WITHOUT_WEBKIT ? 'webkit/**' : [],
  fullyParallel: true,
  workers: Math.ceil(availableParallelism() * 0.75),
  retries: process.env.CI ? 1 : 0,
  // Long enough for a busy machine; what passes waits no longer for it.
  timeout: 60_000,
  expect: { timeout: 15_000 },
  reporter: [['list']],
  use: {
    baseURL: address,
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    locale: 'zh-HK',
    timezoneId: 'Asia/Tokyo',
    launchOptions: { executablePath: process.env.CHROMIUM_PATH ?? '/usr/bin/chromium' },
  },
  webServer: [
    ...(process.env.APP_URL
      ? []
      : [
          {
            command: `npx vite preview --bypass-lock --port ${appPort} --strictPort`,
            url: address,
          },
        ]),
    // Serves the pages that only tests open.
    {
      command: `npx vite --bypass-lock --mode walk --port ${sourcePort} --strictPort`,
      url: `${sourceServer}/tests/shell/index.html`,
    },
  ],
})
