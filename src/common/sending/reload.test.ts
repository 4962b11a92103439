import { afterEach, expect, it, vi } from 'vitest'
import { andReload, orReload } from './reload'

const { asked } = vi.hoisted(() => ({ asked: [] as string[] }))
vi.mock('@/common/request', () => ({
  inBackground(signal: AbortSignal, begin: () => unknown) {
    asked.push(signal instanceof AbortSignal ? 'quietly' : 'aloud')
    return begin()
  },
}))

const lost = { errMsg: 'request:fail timeout' }
const neverEnds = () => new Promise(() => {})
const fails = () => Promise.reject({ errMsg: 'request:fail 500', statusCode: 500 })

afterEach(() => void (asked.length = 0))

it.each([
  ['andReload', andReload, 1],
  ['orReload', orReload, 0],
])('%s gives what the step gives, and loads the true state without a word', async (_, withReload, afterGood) => {
  for (const reload of [neverEnds, fails]) {
    await expect(withReload(Promise.resolve('done'), reload)).resolves.toBe('done')
    expect(asked.splice(0)).toHaveLength(afterGood)
    await expect(withReload(Promise.reject(lost), reload)).rejects.toBe(lost)
    expect(asked.splice(0)).toEqual(['quietly'])
  }
})
