import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { inPage } from '../../../tests/in-page'
import { compareClocks } from './backEndClock'
import { useToday } from './useToday'

const DAY = 86_400_000
const EVENING = Date.parse('2026-06-15T23:59:50+08:00')

beforeEach(() => void vi.useFakeTimers({ now: EVENING }))
afterEach(() => void vi.useRealTimers())

test('changes at midnight, also if the phone has slept over it', async () => {
  const { result: today } = inPage(useToday)
  await vi.advanceTimersByTimeAsync(9000)
  expect(today.value).toBe('2026-06-15')
  await vi.advanceTimersByTimeAsync(1000)
  expect(today.value).toBe('2026-06-16')
  vi.setSystemTime(EVENING + 2 * DAY)
  await vi.advanceTimersToNextTimerAsync()
  expect(today.value).toBe('2026-06-17')
})

test('rests on a covered page until that shows again', async () => {
  const { result: today, page, close } = inPage(useToday)
  page.hide()
  expect(vi.getTimerCount()).toBe(0)
  vi.setSystemTime(EVENING + 3 * DAY)
  page.show()
  expect(today.value).toBe('2026-06-18')
  close()
  expect(vi.getTimerCount()).toBe(0)
})

test('is right soon after the first two answers, though the phone’s clock is a day ahead', async () => {
  const { result: today } = inPage(useToday)
  const answer = () => compareClocks(new Date(EVENING - DAY).toUTCString(), EVENING)
  answer()
  answer()
  await vi.advanceTimersByTimeAsync(1000)
  expect(today.value).toBe('2026-06-14')
  for (let count = 0; count < 2; count++) compareClocks(new Date().toUTCString(), Date.now())
})
