import { afterEach, beforeEach, expect, it, vi } from 'vitest'

beforeEach(() => {
  vi.resetModules()
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

const after = <Outcome>(seconds: number, end: () => Outcome | Promise<Outcome>) =>
  new Promise((resolve) => setTimeout(resolve, seconds * 1000)).then(end)
const answer = (seconds: number) => () => after(seconds, () => 'answer')
const silence = (seconds: number) => () => after(seconds, () => Promise.reject(new Error('given up')))

it.each([
  { name: 'nothing', calls: [], patience: 10 },
  { name: 'a quick answer', calls: [answer(0.2)], patience: 10 },
  { name: 'an answer after 12 s', calls: [answer(12)], patience: 24 },
  { name: 'an answer after 20 s', calls: [answer(20)], patience: 30 },
  { name: 'an answer after 40 s', calls: [answer(40)], patience: 30 },
  { name: 'a quick answer after a slow one', calls: [answer(12), answer(1)], patience: 10 },
  { name: 'a call given up after 10 s', calls: [silence(10)], patience: 20 },
  { name: 'two calls given up', calls: [silence(10), silence(20)], patience: 30 },
  { name: 'a slow answer and a call cancelled at once', calls: [answer(12), silence(0.1)], patience: 24 },
  { name: 'a call over a night’s sleep', calls: [answer(1), answer(8 * 3600)], patience: 10 },
])('after $name a step waits $patience s', async ({ calls, patience }) => {
  const { patienceNow, timed } = await import('./slowLine')
  for (const call of calls) {
    const ended = timed(call()).catch(() => {})
    await vi.runAllTimersAsync()
    await ended
  }
  expect(patienceNow()).toBeCloseTo(patience * 1000, -2)
  expect(patienceNow(60_000)).toBe(60_000)
})
