import { afterEach, expect, it, vi } from 'vitest'
import { isInBackground } from '@/common/request'
import { setStorage } from '@/platform/storage'
import { inPage } from '../../../tests/in-page'
import { useRecord } from './useRecord'

const REFUSAL = { code: 500, msg: '訂單不存在' }
const SILENCE = { errMsg: 'request:fail timeout' }

afterEach(() => void vi.useRealTimers())

it.each([
  { answers: ['order'], state: 'here' },
  { answers: [null], state: 'empty' },
  { answers: [REFUSAL], state: 'failed', refusal: '訂單不存在' },
  { answers: [SILENCE], state: 'failed', refusal: '' },
  { answers: [REFUSAL, SILENCE], state: 'failed', refusal: '' },
  { answers: [SILENCE, 'order'], state: 'here' },
  { answers: ['order', SILENCE], state: 'here' },
  { answers: ['order', null], state: 'here' },
])('after $answers a record is $state', async ({ answers, state, refusal }) => {
  const coming = [...answers]
  const { result } = inPage(() =>
    useRecord(async () => {
      const answer = coming.shift()
      if (answer && typeof answer === 'object') throw answer
      return answer
    }),
  )
  expect(result.state.value).toBe('waiting')
  while (coming.length > 0) await result.load()
  expect(result.state.value).toBe(state)
  if (refusal !== undefined) expect(result.refusal.value).toBe(refusal)
  if (state === 'here') expect(result.record.value).toBe('order')
})

it.each([
  ['an answer', async () => 'order'],
  ['a failure', () => Promise.reject(SILENCE)],
])('after %s only a tap brings a load that tells its failure', async (_, answer) => {
  const quiet: boolean[] = []
  const { result } = inPage(() =>
    useRecord(() => {
      quiet.push(isInBackground())
      return answer()
    }),
  )
  await result.load()
  await result.load()
  await result.retry()
  expect(quiet).toEqual([false, true, false])
})

it('is an empty list by the back end’s word alone, and stays so while it loads anew', async () => {
  const coming = [[], ['row'], []]
  const { result } = inPage(() => useRecord(async () => coming.shift() ?? Promise.reject(SILENCE)))
  const states = []
  for (let load = 0; load < 4; load++) {
    const loaded = result.load()
    states.push(result.state.value)
    await loaded
    states.push(result.state.value)
  }
  expect(states).toEqual(['waiting', 'empty', 'empty', 'here', 'here', 'empty', 'empty', 'failed'])
})

it.each([
  { state: 'still shows', during: () => {}, record: 'new' },
  { state: 'is covered', during: (page: { hide: () => void }) => page.hide(), record: 'old' },
  { state: 'belongs to another passenger', during: () => void setStorage('token', 'T2'), record: 'old' },
])('a load that fails at a return comes once more if the page $state', async ({ during, record }) => {
  vi.useFakeTimers()
  setStorage('token', 'T1')
  const coming: (string | object)[] = ['old', SILENCE, 'new']
  const { result, page } = inPage(() =>
    useRecord(async () => {
      const answer = coming.shift()
      return typeof answer === 'string' ? answer : Promise.reject(answer)
    }),
  )
  await result.load()
  await result.load()
  expect(result.record.value).toBe('old')
  during(page)
  await vi.advanceTimersByTimeAsync(5000)
  expect(result.record.value).toBe(record)
})
