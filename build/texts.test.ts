import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { afterAll, expect, it } from 'vitest'
import { completeTexts, flatten } from './texts'

const folder = mkdtempSync(join(tmpdir(), 'texts-'))
afterAll(() => rmSync(folder, { recursive: true }))

function write(file: string, pack: object) {
  const path = join(folder, file)
  mkdirSync(dirname(path), { recursive: true })
  writeFileSync(path, JSON.stringify(pack))
}

it('turns groups and lists into dotted keys; empty groups have none', () => {
  const pack = { mall: { order: { 20: { title: 'a' } }, list: ['b', 'c'] as never, none: {} } }
  expect(flatten(pack)).toEqual({ 'mall.order.20.title': 'a', 'mall.list.0': 'b', 'mall.list.1': 'c' })
})

it('parts the texts and fills in traditional Chinese where a language has none', () => {
  write('zh-Hant/login.json', { login: { both: '兩者', onlyHant: '只有繁體' } })
  write('zh-Hant/index.json', { index: { a: '甲' } })
  write('en/login.json', { login: { both: 'Both' } })
  write('en/index.json', { index: { a: 'A' } })
  expect(completeTexts(folder, 'en', 'rest')).toEqual({ 'login.both': 'Both', 'login.onlyHant': '只有繁體' })
  expect(completeTexts(folder, 'en', 'start')).toEqual({ 'index.a': 'A' })
})
