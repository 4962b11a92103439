import { expect, it, vi } from 'vitest'
import { systemOf } from './identity'
import { openAddress } from './otherApps'
import { pickFiles } from './pictures'

it.each([
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 17_5_1 like Mac OS X)', 'ios', '17.5.1'],
  ['Mozilla/5.0 (iPad; CPU OS 16_1 like Mac OS X)', 'ios', '16.1'],
  ['Mozilla/5.0 (Linux; Android 12; M1; wv)', 'android', '12'],
  ['Mozilla/5.0 (Phone; OpenHarmony 5.0)', 'harmonyos', '5.0'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)', 'android', ''],
])('%s is %s %s', (userAgent, os, osVersion) => expect(systemOf(userAgent)).toEqual({ os, osVersion }))

it.each([
  ['tel:66280066', true],
  ['quvanoDriver://webview?url=x', true],
  ['https://bank.test/pay', true],
  [' Java\nScript:alert(1)', false],
  ['data:text/html,x', false],
  ['com.tencent.mm', false],
])('where no tab opens, the window goes to %j: %s', (url, isOpened) => {
  vi.spyOn(window, 'open').mockReturnValue(null)
  const assign = vi.spyOn(location, 'assign').mockImplementation(() => {})
  expect(openAddress(url)).toBe(isOpened)
  expect(assign.mock.calls).toEqual(isOpened ? [[url]] : [])
})

it.each([
  ['change', ['blob:me']],
  ['cancel', []],
])('the input for pictures stands in the document until its %s', async (end, pictures) => {
  vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:me')
  const picking = pickFiles('album', 1)
  const input = document.querySelector('input')!
  vi.spyOn(input, 'files', 'get').mockReturnValue([new File([], 'me.png')] as unknown as FileList)
  input.dispatchEvent(new Event(end))
  expect(await picking).toEqual(pictures)
  expect(document.querySelector('input')).toBeNull()
})
