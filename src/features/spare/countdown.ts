import { type Countdown, countdownOf } from '@/common/time/countdown'
import { deadlineOf } from '@/common/time/date'

const DAY = 86_400_000

/** The time left until `minutes` minutes after `start`. */
export function remainder(start: string, minutes: number | string): Countdown {
  return countdownOf(deadlineOf(start, minutes) - Date.now())
}

/** The time left until `end`, without whole days. */
export function endCountdown(end: string): Countdown {
  return countdownOf(Math.max(0, deadlineOf(end, 0) - Date.now()) % DAY)
}
