import type { FlashSession } from '@/common/api/deals'
import { addDate, strToDate } from '@/common/util/date'

const MINUTE = 60_000

export const isUnderway = ({ boothStatus }: FlashSession) => Number(boothStatus) === 1

/** When a session begins or ends; NaN for one that is over. */
function changeOf({ boothStatus, sessionTime, sessionEndTime }: FlashSession): number {
  const time = [sessionTime, sessionEndTime][Number(boothStatus)]
  return time ? strToDate(time).getTime() : NaN
}

/**
 * When sessions that were asked for at `askedAt` are to be asked for again: when one begins or ends, and at midnight. An
 * answer that hadn't noticed yet holds for a minute.
 */
export const renewalOf = (sessions: readonly FlashSession[], askedAt: number): number =>
  Math.min(
    strToDate(addDate(1, undefined, askedAt)).getTime(),
    ...sessions
      .map(changeOf)
      .filter((moment) => !Number.isNaN(moment))
      .map((moment) => (moment > askedAt ? moment : askedAt + MINUTE)),
  )
