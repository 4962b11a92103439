/*
 * Checks the times that `hideNotices` stores, with the clock held still so that they can be
 * compared to the millisecond.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getStorage, setStorage } from '@/platform/storage'
import { NOTICE_TIMES_KEY, hideNotices } from './hiding'

const now = Date.parse('2026-03-20T09:00:00')
const notices = [
  { id: 1, openInterval: 30 },
  { id: 'b', openInterval: 1440 },
]

beforeEach(() => void vi.useFakeTimers({ now }))
afterEach(() => void vi.useRealTimers())

test('each notice is hidden for its own interval, beside those hidden before', () => {
  // This time is long past, yet the entry stays: new ones are only added behind those already
  // stored.
  setStorage(NOTICE_TIMES_KEY, [{ id: 7, time: 5 }])
  hideNotices(notices)
  expect(getStorage(NOTICE_TIMES_KEY)).toEqual([
    { id: 7, time: 5 },
    { id: 1, time: now + 30 * 60_000 },
    { id: 'b', time: now + 24 * 60 * 60_000 },
  ])
})

test('all are hidden for twenty years, also over a spoilt record', () => {
  // A string can be spread too, so without the array check "x" would end up as an entry of the
  // list.
  setStorage(NOTICE_TIMES_KEY, 'x')
  hideNotices(notices, true)
  const years = 20 * 365 * 24 * 60 * 60_000
  expect(getStorage(NOTICE_TIMES_KEY)).toEqual(notices.map(({ id }) => ({ id, time: now + years })))
})
