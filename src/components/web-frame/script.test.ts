import { expect, it, vi } from 'vitest'
import { callScript } from './script'

/** Runs a script as a page at `origin` that has the function `getScanCode`. */
function run(script: string, origin: string) {
  const getScanCode = vi.fn()
  new Function('location', 'getScanCode', script)({ origin }, getScanCode)
  return getScanCode.mock.calls
}

const nasty = `'"\\\n\u2028</script>\`\${alert(1)}`

it.each([nasty, { result: nasty, ['__proto__']: 1 }, JSON.parse('{"__proto__":{"code":200}}'), null])(
  'data arrives as it was: %j',
  (argument) => {
    const script = callScript('https://m.partner.test', 'getScanCode', argument)
    expect(run(script, 'https://m.partner.test')).toEqual([[argument]])
    expect(script).not.toContain('</')
  },
)

it('a page that has moved on, or lacks the function, is left alone', () => {
  expect(run(callScript('https://m.partner.test', 'getScanCode', 1), 'https://evil.test')).toEqual([])
  expect(run(callScript('https://m.partner.test', 'getLogin', 1), 'https://m.partner.test')).toEqual([])
})
