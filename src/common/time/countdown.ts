/** A time that is left; `countdown` is its text, "01:05:09". Hours go on past 24. */
export type Countdown = { countdown: string; hours: number; minutes: number; seconds: number; totalSeconds: number }

export const twoDigits = (count: number) => String(count).padStart(2, '0')

/** Minutes go on beyond the hour: "75:03". */
export const clockText = (seconds: number) => `${twoDigits(Math.floor(seconds / 60))}:${twoDigits(seconds % 60)}`

/** No time is left where the milliseconds are negative or unknown. */
export function countdownOf(milliseconds: number): Countdown {
  const totalSeconds = Math.floor(Math.max(0, milliseconds || 0) / 1000)
  const [hours, minutes, seconds] = [
    Math.floor(totalSeconds / 3600),
    Math.floor(totalSeconds / 60) % 60,
    totalSeconds % 60,
  ]
  const countdown = [hours, minutes, seconds].map(twoDigits).join(':')
  return { countdown, hours, minutes, seconds, totalSeconds }
}

/** Fills DD, HH and mm of a pattern such as "DD天HH時mm分" with the days, the hours beyond them and the minutes. */
export function withDays({ hours, minutes }: Countdown, pattern: string): string {
  const parts: Record<string, number> = { DD: Math.floor(hours / 24), HH: hours % 24, mm: minutes }
  return pattern.replace(/DD|HH|mm/g, (part) => twoDigits(parts[part]!))
}
