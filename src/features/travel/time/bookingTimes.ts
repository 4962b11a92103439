import type { AppConfig } from '@/common/api/config'
import type { AlternateTimes, FullyBookedTimes } from '@/common/api/taxi'
import { createNum } from '@/common/text/text'
import { dateFormat, generateDate, minuteOfDay, strToDate } from '@/common/time/date'

/** The period in which a booked ride may start, and whether full times have a waiting list. */
export type BookingWindow = Pick<AppConfig, 'earliestBookingTime' | 'latestBookingTime' | 'isEnableAlternate'>

/** The times that are fully booked, for one kind of car. */
export type Slots = { full?: Partial<FullyBookedTimes> | null; alternates?: Partial<AlternateTimes> | null }

export type Minute = {
  minute: string
  /** The time as an order contains it: "2026-06-15 11:05:00". */
  useTime: string
  isFull: boolean
  /** The places left on the waiting list of a full minute, if it has one. */
  alternates?: number
}
export type Hour = { hour: string; isFull: boolean; minutes: Minute[] }
export type Day = { dates: string; hours: Hour[] }

/**
 * The reason why a time can't be booked. Times before and after the period come with the operator's text about them.
 */
export type TimeRefusal =
  | { reason: 'canNotChooseTime' | 'canNotFullTime' | 'alternateTime'; limit?: undefined }
  | { reason: 'earliestBookingTime' | 'latestBookingTime'; limit: string }

/** Only keeps the list short. The operator's setting `latestBookingTime` says how far ahead one can book. */
const MOST_DAYS = 60
const HOURS = createNum(0, 23)
const MINUTES = createNum(0, 55, 5)
const LAST_MINUTE = 55

const dateOf = (text: unknown) => (typeof text === 'string' && text ? strToDate(text) : new Date(NaN))

/**
 * The minute after which the first day offers its times. If no time is left in that minute's own hour, the next full
 * hour itself isn't offered either: after 10:56 the first time is 11:05, not 11:00.
 */
function boundOf(earliest: Date): number {
  const minute = minuteOfDay(earliest)
  return minute % 60 >= LAST_MINUTE ? Math.ceil(minute / 60) * 60 : minute
}

function readMarks({ full, alternates }: Slots, { isEnableAlternate }: BookingWindow) {
  const waitingLists = (isEnableAlternate === '1' && alternates?.minutes?.minute) || []
  return {
    fullHours: new Set((full?.hours?.hour ?? []).map(String)),
    fullMinutes: new Set((full?.minutes?.minute ?? []).map(String)),
    // If a minute has several entries, the first one counts.
    places: new Map(
      waitingLists
        .filter(Boolean)
        .map(({ timeKey, num }) => [String(timeKey), Number(num) || 0] as const)
        .reverse(),
    ),
  }
}

/**
 * The days on offer, each with its hours and their minutes. None of the lists is empty. Without a period there are no
 * days.
 */
export function offeredDays(limits: BookingWindow, slots: Slots): Day[] {
  const [earliest, latest] = [dateOf(limits.earliestBookingTime), dateOf(limits.latestBookingTime)]
  if (!(earliest <= latest)) return []
  const { fullHours, fullMinutes, places } = readMarks(slots, limits)
  const days = generateDate(0, MOST_DAYS, earliest).filter(({ dates }) => strToDate(dates) < latest)
  const lastDay = dateFormat(latest)

  /**
   * Whether a minute is offered. If there is a single day it counts as the first one, and `checkTime` deals with its
   * end.
   */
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

/** The first reason why a time can't be booked. The period includes both its ends. */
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
