/*
 * Prepares packages and a browser, then runs the TypeScript benchmark through Vite.
 */
import { findBrowser, installPackages } from './install.mjs'

installPackages()
process.env.CHROMIUM_PATH = findBrowser()
/**
 * Imported only now, since a static import would be resolved before `installPackages` has run.
 */
const { runnerImport } = await import('vite')
const { module } = await runnerImport('/scripts/bench/index.ts', { root: process.cwd(), logLevel: 'error' })
await module.bench()
process.exit()
