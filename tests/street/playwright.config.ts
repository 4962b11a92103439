import { defineConfig } from '@playwright/test'
import usual from '../../playwright.config'

const [builtApp] = [usual.webServer!].flat()

/** The rides alone, with their figures. A failure is a finding, so none is tried again. */
export default defineConfig({
  ...usual,
  testDir: '..',
  testMatch: 'street.spec.ts',
  outputDir: '../../test-results',
  retries: 0,
  reporter: [['dot'], ['./figures.ts']],
  webServer: process.env.APP_URL ? undefined : { ...builtApp!, cwd: '../..' },
})
