import { spawnSync } from 'node:child_process'
import { expect, it } from 'vitest'

/** Each line is the body of a function. Those before the empty line are refused, the others aren't. */
const SAMPLES = `
await save(); navigateTo(next)
if (isNew) await save(); await navigateBack()
try { await save() } catch { return } redirectTo(next)
save().then(() => switchTab(home))
navigateTo(pageUrl(path, await ask()))
if (isHere()) await save(); navigateTo(next)
const items = await load(); await showActionSheet({ items })

await navigateTo(next); done()
if (isNew) return save(await ask()); navigateTo(next)
await save(); await onward.navigateTo(next)
await save(); if (isHere()) navigateTo(next)
await save(); if (!onward.isHere()) return; navigateTo(next)
await load(); if ((await showDialog(question)).confirm) navigateTo(next)
await load(); button.onclick = () => navigateTo(next)
`
  .trim()
  .split('\n')

type Complaint = { ruleId: string; line: number }

it('no page or sheet opens, and no page closes, after an `await` before a look at whether the passenger is still there', () => {
  const input = SAMPLES.map((body) => `export const f = async () => { ${body} }`).join('\n')
  // The tests' runner can't load ESLint itself.
  const how = ['--stdin', '--stdin-filename', 'src/sample.ts', '--format', 'json']
  const { stdout } = spawnSync('node_modules/.bin/eslint', how, { input, encoding: 'utf8' })
  const [{ messages }] = JSON.parse(stdout) as [{ messages: Complaint[] }]
  const refused = messages.filter(({ ruleId }) => ruleId === 'quvano/late-opening').map(({ line }) => SAMPLES[line - 1])
  expect(refused).toEqual(SAMPLES.slice(0, SAMPLES.indexOf('')))
})
