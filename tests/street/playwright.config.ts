import { defineConfig } from '@playwright/test'
import usual from '../../playwright.config'

const [builtApp] = [usual.webServer!].flat()

/** Runs only the rides, and prints their figures. Failures aren't retried, since each one is a finding. */
export default defineConfig({
  ...usual,
  testDir: '..',
  testMatch: 'street.spec.ts',
  outputDir: '../../test-results',
  retries: 0,
  reporter: [['dot'], ['./figures.ts']],
  webServer: process.env.APP_URL ? undefined : { ...builtApp!, cwd: '../..' },
})
