import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { drawingOf } from './pictures'

const root = join(import.meta.dirname, '..')
const drawings = join(root, 'pictures')

/** The texts in a folder's sources that the pattern's first group matches. */
function find(folder: string, pattern: RegExp): { file: string; name: string }[] {
  return readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(ts|vue|css|json)$/.test(file) && !file.endsWith('.test.ts'))
    .flatMap((file) =>
      [...readFileSync(join(root, folder, file), 'utf8').matchAll(pattern)].map((match) => ({
        file: `${folder}/${file}`,
        name: match[1]!,
      })),
    )
}

it('has a drawing of every picture that is named', () => {
  const address = /((?:\/pagesMall)?\/static\/[\w./-]+\.(?:png|jpe?g|svg))/g
  // The sandbox names its own pictures by folder and name: 'banner/ferry'.
  const groups = readdirSync(join(drawings, 'static/sandbox')).join('|')
  const ofSandbox = find('sandbox', new RegExp(`'((?:${groups})/[\\w-]+)'`, 'g')).map(({ file, name }) => ({
    file,
    name: `/static/sandbox/${name}.png`,
  }))
  const named = [...find('src', address), ...find('sandbox', address), ...ofSandbox]
  expect(named.length).toBeGreaterThan(0)
  expect(named.filter(({ name }) => !drawingOf(drawings, name))).toEqual([])
})

it('writes every name in full, so that a build finds it', () => {
  expect(find('src', /(\/static\/[\w./-]*)\$\{/g)).toEqual([])
})
