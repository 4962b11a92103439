import { exec, spawnSync } from 'node:child_process'
import { writeFileSync } from 'node:fs'
import { findLeanBrowser, hasWebKit, installPackages } from './install.mjs'
import { findWalks } from './wanted.mjs'

// npm test [words in a test's path or in a page's route, like ride]
const words = process.argv.slice(2)

installPackages()
process.env.CHROMIUM_PATH = findLeanBrowser()
if (!hasWebKit()) process.env.WITHOUT_WEBKIT = 'yes'

function run(step) {
  console.log(`\n── ${step}`)
  const { status } = spawnSync(`npx ${step}`, { shell: true, stdio: 'inherit' })
  if (status !== 0) process.exit(status ?? 1)
}

/**
 * Runs steps side by side. The output of each comes in one piece, and a failure ends the run only after all of them.
 */
async function runTogether(steps) {
  const passes = (step) =>
    new Promise((resolve) =>
      exec(`npx ${step}`, { maxBuffer: Infinity }, (failure, output, complaints) => {
        console.log(`\n── ${step}\n${output}${complaints}`.trimEnd())
        resolve(!failure)
      }),
    )
  const results = await Promise.all(steps.map(passes))
  if (results.includes(false)) process.exit(1)
}

if (words.length > 0) {
  const walks = findWalks(words)
  const list = 'node_modules/.wanted-walks'
  writeFileSync(list, walks.join('\n'))
  await runTogether(['vue-tsc --noEmit', 'vite build --logLevel warn'])
  // All of them, since they also name what was forgotten elsewhere, such as a text in another language.
  run('vitest run')
  if (walks.length > 0) run(`playwright test --test-list ${list}`)
} else {
  await runTogether(['prettier --check --log-level warn .', 'vue-tsc --noEmit', 'eslint . --max-warnings 0'])
  run('vitest run')
  run('vite build --logLevel warn')
  run('playwright test')
}
