import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { endCountdown, remainder } from './countdown'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 4, 1, 10, 3, 30) }))
afterEach(() => void vi.useRealTimers())

const NOTHING = { countdown: '00:00:00', hours: 0, minutes: 0, seconds: 0, totalSeconds: 0 }

it.each([
  [
    () => remainder('2024-05-01 10:00:00', 12),
    { countdown: '00:08:30', hours: 0, minutes: 8, seconds: 30, totalSeconds: 510 },
  ],
  [
    () => remainder('2024-05-01 10:03:30', '1800'),
    { countdown: '30:00:00', hours: 30, minutes: 0, seconds: 0, totalSeconds: 108_000 },
  ],
  [
    () => endCountdown('2024-05-02 12:08:30'),
    { countdown: '02:05:00', hours: 2, minutes: 5, seconds: 0, totalSeconds: 7500 },
  ],
])('%s gives %o', (count, expected) => expect(count()).toEqual(expected))

it.each([
  ['over', () => remainder('2024-05-01 09:00:00', 12)],
  ['a month of one digit', () => remainder('2024-5-01 10:00:00', 12)],
  ['a day that no calendar has', () => remainder('2024-04-31 10:00:00', 2000)],
  ['half a minute', () => remainder('2024-05-01 10:00:00', 12.5)],
  ['no text', () => remainder(undefined as never, 12)],
  ['past its end', () => endCountdown('2024-05-01 10:03:30')],
  ['long past its end', () => endCountdown('2024-04-20 10:00:00')],
  ['an end without a time', () => endCountdown('2024-05-02')],
])('is zero: %s', (_case, count) => expect(count()).toEqual(NOTHING))
