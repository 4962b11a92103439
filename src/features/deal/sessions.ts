import type { FlashSession } from '@/common/api/deals'
import { addDate, strToDate } from '@/common/time/date'

const MINUTE = 60_000

export const isUnderway = ({ boothStatus }: FlashSession) => Number(boothStatus) === 1

/** The moment at which a session begins or ends; NaN if it is over. */
function changeOf({ boothStatus, sessionTime, sessionEndTime }: FlashSession): number {
  const time = [sessionTime, sessionEndTime][Number(boothStatus)]
  return time ? strToDate(time).getTime() : NaN
}

/**
 * The moment at which sessions that were loaded at `askedAt` have to be loaded again: when one begins or ends, and at
 * midnight. If the answer came too early to know of such a change, it is used for a minute.
 */
export const renewalOf = (sessions: readonly FlashSession[], askedAt: number): number =>
  Math.min(
    strToDate(addDate(1, undefined, askedAt)).getTime(),
    ...sessions
      .map(changeOf)
      .filter((moment) => !Number.isNaN(moment))
      .map((moment) => (moment > askedAt ? moment : askedAt + MINUTE)),
  )
