import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { afterAll, expect, it } from 'vitest'
import { completeTexts, flatten, keysIn } from './texts'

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

it('fills in traditional Chinese where a language has no text', () => {
  write('zh-Hant/login.json', { login: { both: '兩者', onlyHant: '只有繁體' } })
  write('en/login.json', { login: { both: 'Both' } })
  expect(completeTexts(folder, 'en')).toEqual({ 'login.both': 'Both', 'login.onlyHant': '只有繁體' })
})

it.each([
  ['a key', 't("order.pay")', ['order.pay']],
  ['a beginning', 't(`order.state.${state}`)', ['order.state.1', 'order.state.2']],
  ['a title', '{ text: "%tabbar.home%" }', ['tabbar.home']],
  ['fields and words', 'order.state; get("order")', []],
])('finds the texts that a program can show by %s', (_, code, found) => {
  expect(keysIn(code, ['order.pay', 'order.state.1', 'order.state.2', 'tabbar.home'])).toEqual(found)
})
