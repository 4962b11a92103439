import { spawnSync } from 'node:child_process'
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

export function write(file: string, content: string | Buffer): void {
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, content)
}

/** `$&` in the new text is the old one. Fails when the project's template no longer has a place. */
export function edit(file: string, ...changes: [place: RegExp, text: string][]): void {
  let content = readFileSync(file, 'utf8')
  for (const [place, text] of changes) {
    if (content.search(place) < 0) throw new Error(`${file} has no ${place}`)
    content = content.replace(place, text)
  }
  writeFileSync(file, content)
}

/** Says nothing unless it fails. */
function run(program: string, ...words: string[]): void {
  const { status, stdout, stderr } = spawnSync(program, words, { encoding: 'utf8' })
  if (status !== 0) throw new Error(`${program} ${words.join(' ')} has failed:\n${stdout}${stderr}`)
}

/** Capacitor's own command refuses Node 20, but what it runs doesn't. */
export const capacitor = (...words: string[]) =>
  run(process.execPath, '-e', "require('@capacitor/cli').run()", 'capacitor', ...words)
