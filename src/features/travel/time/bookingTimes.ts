import type { AppConfig } from '@/common/api/config'
import type { AlternateTimes, FullyBookedTimes } from '@/common/api/taxi'
import { dateFormat, generateDate, minuteOfDay, strToDate } from '@/common/util/date'
import { createNum } from '@/common/util/text'

/** When a booked ride may start, and whether a full time has a waiting list. */
export type BookingWindow = Pick<AppConfig, 'earliestBookingTime' | 'latestBookingTime' | 'isEnableAlternate'>

/** What is taken already, for one kind of car. */
export type Slots = { full?: Partial<FullyBookedTimes> | null; alternates?: Partial<AlternateTimes> | null }

export type Minute = {
  minute: string
  /** As an order carries it: "2026-06-15 11:05:00". */
  useTime: string
  isFull: boolean
  /** Places left on the waiting list, where a full minute has one. */
  alternates?: number
}
export type Hour = { hour: string; isFull: boolean; minutes: Minute[] }
export type Day = { dates: string; hours: Hour[] }

/** What speaks against a time; the two ends of the window come with the operator's text of them. */
export type TimeRefusal =
  | { reason: 'canNotChooseTime' | 'canNotFullTime' | 'alternateTime'; limit?: undefined }
  | { reason: 'earliestBookingTime' | 'latestBookingTime'; limit: string }

const MOST_DAYS = 60
const HOURS = createNum(0, 23)
const MINUTES = createNum(0, 55, 5)
const LAST_MINUTE = 55

const dateOf = (text: unknown) => (typeof text === 'string' && text ? strToDate(text) : new Date(NaN))

/** The first day offers what lies behind this minute. Too late for its own hour, it also passes over the next full one. */
function boundOf(earliest: Date): number {
  const minute = minuteOfDay(earliest)
  return minute % 60 >= LAST_MINUTE ? Math.ceil(minute / 60) * 60 : minute
}

function readMarks({ full, alternates }: Slots, { isEnableAlternate }: BookingWindow) {
  const waitingLists = (isEnableAlternate === '1' && alternates?.minutes?.minute) || []
  return {
    fullHours: new Set((full?.hours?.hour ?? []).map(String)),
    fullMinutes: new Set((full?.minutes?.minute ?? []).map(String)),
    // Of several entries for a minute the first counts.
    places: new Map(
      waitingLists
        .filter(Boolean)
        .map(({ timeKey, num }) => [String(timeKey), Number(num) || 0] as const)
        .reverse(),
    ),
  }
}

/** The days on offer, each with its hours and their minutes. None of the lists is empty; without a window there are no days. */
export function offeredDays(limits: BookingWindow, slots: Slots): Day[] {
  const [earliest, latest] = [dateOf(limits.earliestBookingTime), dateOf(limits.latestBookingTime)]
  if (!(earliest <= latest)) return []
  const { fullHours, fullMinutes, places } = readMarks(slots, limits)
  const days = generateDate(0, MOST_DAYS, earliest).filter(({ dates }) => strToDate(dates) < latest)
  const lastDay = dateFormat(latest)

  /** A single day counts as the first: its end is left to the check. */
  function isOffered(dates: string, minute: number): boolean {
    if (dates === days[0]!.dates) return minute > boundOf(earliest)
    return dates !== lastDay || minute < minuteOfDay(latest)
  }

  function hourOf(dates: string, hour: string): Hour {
    const key = dates.replaceAll('-', '') + hour
    const minutes = MINUTES.filter((minute) => isOffered(dates, Number(hour) * 60 + Number(minute))).map((minute) => {
      const isFull = fullHours.has(key) || fullMinutes.has(key + minute)
      const alternates = isFull ? places.get(key + minute) : undefined
      return { minute, useTime: `${dates} ${hour}:${minute}:00`, isFull, alternates }
    })
    return { hour, isFull: fullHours.has(key), minutes }
  }

  return days
    .map(({ dates }) => ({
      dates,
      hours: HOURS.map((hour) => hourOf(dates, hour)).filter(({ minutes }) => minutes.length > 0),
    }))
    .filter(({ hours }) => hours.length > 0)
}

/** The first thing in the way decides. Both ends belong to the window. */
export function checkTime({ useTime, isFull, alternates }: Minute, limits: BookingWindow): TimeRefusal | undefined {
  const { earliestBookingTime: earliest = '', latestBookingTime: latest = '' } = limits
  const time = strToDate(useTime)
  if (time < new Date()) return { reason: 'canNotChooseTime' }
  if (time < dateOf(earliest)) return { reason: 'earliestBookingTime', limit: earliest }
  if (time > dateOf(latest)) return { reason: 'latestBookingTime', limit: latest }
  if (!isFull) return undefined
  if (alternates === undefined) return { reason: 'canNotFullTime' }
  if (alternates <= 0) return { reason: 'alternateTime' }
}
