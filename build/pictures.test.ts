import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { drawingOf } from './pictures'

const root = join(import.meta.dirname, '..')

function sources(folder: string): { file: string; code: string }[] {
  return readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(ts|vue|css|json)$/.test(file) && !file.endsWith('.test.ts'))
    .map((file) => ({ file: `${folder}/${file}`, code: readFileSync(join(root, folder, file), 'utf8') }))
}

it('has a drawing of every picture that is named', () => {
  const missing = [...sources('src'), ...sources('sandbox')].flatMap(({ file, code }) =>
    [...code.matchAll(/\/static\/[\w./-]+\.(?:png|jpe?g|svg)/g)].filter(([name]) => !drawingOf(join(root, 'pictures'), name)).map(([name]) => `${file}: ${name}`),
  )
  expect(missing).toEqual([])
})

it('finds names that are put together at run time in folders that a build takes whole', () => {
  const lost = sources('src').flatMap(({ file, code }) => [...code.matchAll(/(\/static\/[\w./-]*)\$\{/g)].filter(([, start]) => !start!.includes('_/')).map(([start]) => `${file}: ${start}`))
  expect(lost).toEqual([])
})
