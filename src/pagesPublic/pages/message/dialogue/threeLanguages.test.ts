import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { phoneFetch } from '@/platform/network'
import { inThreeLanguages } from './threeLanguages'

vi.mock('@/platform/network', () => ({ phoneFetch: vi.fn() }))
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const answers = (body: object, delay = 0) =>
  vi
    .mocked(phoneFetch)
    .mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, delay, Response.json(body))))
const translation = (...text: string[]) => ({ result: 1, text })

it.each([
  ['我在A门口等', translation('At ', 'door A'), 0, ['我在A門口等', '我在A门口等', 'At door A']],
  ['我在A门口等', { result: 0, text: ['error'] }, 0, ['我在A門口等', '我在A门口等', '我在A门口等']],
  ['我在A门口等', { result: 1, text: null }, 0, ['我在A門口等', '我在A门口等', '我在A门口等']],
  ['我在A门口等', translation('too late'), 3001, ['我在A門口等', '我在A门口等', '我在A門口等']],
  ['Gate 門 B', translation('Gate B'), 2999, ['Gate 門 B', 'Gate 门 B', 'Gate B']],
  ['Please wait', translation('请稍等'), 0, ['請稍等', '请稍等', 'Please wait']],
  ['Please wait', { result: 0 }, 0, ['Please wait', 'Please wait', 'Please wait']],
])('%s, answered with %j after %i ms', async (typed, answer, delay, [messageTw, messageCn, messageEn]) => {
  answers(answer, delay)
  const message = inThreeLanguages(typed)
  await vi.advanceTimersByTimeAsync(4000)
  expect(await message).toEqual({ messageTw, messageCn, messageEn, originalMessage: typed })
})

it('keeps two texts apart, each with its own three seconds', async () => {
  answers(translation('never'), 60_000)
  answers(translation('谢谢'), 2500)
  const first = inThreeLanguages('Hello')
  await vi.advanceTimersByTimeAsync(2000)
  const second = inThreeLanguages('Thank you')
  await vi.advanceTimersByTimeAsync(1000)
  expect(await first).toMatchObject({ messageCn: 'Hello', originalMessage: 'Hello' })
  await vi.advanceTimersByTimeAsync(1500)
  expect(await second).toMatchObject({ messageTw: '謝謝', originalMessage: 'Thank you' })
})
