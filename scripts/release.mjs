import { installPackages } from './install.mjs'

installPackages()
// The mode: "web", "phone", or "projects", which only makes the phone projects around the last build.
const mode = process.argv[2]
const { build, runnerImport } = await import('vite')
const load = async (file) => (await runnerImport(file, { root: process.cwd(), logLevel: 'error' })).module

try {
  if (mode !== 'projects') await build({ mode, logLevel: 'warn' })
  if (mode !== 'web') (await load('/build/phones/index.ts')).makeProjects()
  else console.log(`The web app is in ${(await load('/build/releaseFolder.ts')).releaseFolder(mode)}.`)
} catch (failure) {
  console.error(`\n${failure.message}\n`)
  process.exitCode = 1
}
