import { spawnSync } from 'node:child_process'

function list(command) {
  const options = { shell: true, encoding: 'utf8', stdio: ['ignore', 'pipe', 'inherit'] }
  const { status, stdout } = spawnSync(`npx ${command}`, options)
  if (status !== 0) process.exit(status ?? 1)
  return stdout.split('\n').filter(Boolean)
}

/**
 * Reads a line such as `  pages.spec.ts:48:7 › nothing is wrong on › /pages/order/index`. Only the looks of pages end
 * in a route.
 */
function walkOf(line) {
  const [file] = line.trim().split(':')
  const [, route = ''] = line.match(/ › (\/\S+)$/) ?? []
  return { path: `tests/${file} ${route}`, walk: route ? line : file }
}

/** The walks with one of the words in their file's path, or in the route of the page that they look at. */
export function findWalks(words) {
  const units = list('vitest list --filesOnly').map((path) => ({ path }))
  const walks = list('playwright test --list').filter((line) => line.startsWith('  '))
  const tests = [...units, ...walks.map(walkOf)]

  const found = words.map((word) => tests.filter(({ path }) => path.toLowerCase().includes(word.toLowerCase())))
  const unknown = words.filter((_, index) => found[index].length === 0)
  if (unknown.length > 0) {
    console.error(`No test's path and no page's route contains: ${unknown.join(', ')}`)
    process.exit(1)
  }
  return [...new Set(found.flat().flatMap(({ walk }) => walk ?? []))]
}
