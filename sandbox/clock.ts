import dayjs from 'dayjs'
import { slice } from './world'

export const SECOND = 1000
export const MINUTE = 60 * SECOND
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

/** The time at which the clock was last set, the time that it showed then, and its speed since. */
const clock = slice('clock', () => ({ setAt: 0, read: 0, speed: 1, withPhone: false }))

function readingAt(time: number): number {
  const { setAt, read, speed } = clock()
  return read + (time - setAt) * speed
}

/** Milliseconds by which the world's clock is ahead of the phone's. */
const ahead = (time = Date.now()) => (clock().withPhone ? 0 : readingAt(time) - time)

/** The world's time in milliseconds. All events in the sandbox happen by this clock. */
export function now(): number {
  return readingAt(Date.now())
}

export type ClockChange = {
  /** How many times faster the world's clock runs. */
  speed?: number
  /** Milliseconds by which the clock jumps ahead. */
  jump?: number
  /** The phone's clock is a played one and reads this; whoever plays it moves both alike from now on. */
  phoneReads?: number
}

export function setClock({ speed = clock().speed, jump = 0, phoneReads }: ClockChange) {
  Object.assign(clock(), { read: (phoneReads ?? now()) + jump, setAt: Date.now(), speed })
  if (phoneReads) clock().withPhone = true
}

export const clockState = () => ({ speed: clock().speed, ahead: ahead() })

/**
 * A moment of the world on the phone's clock, which never jumps. It is as long ago, or as far ahead, as on the world's
 * clock.
 */
export const phoneTime = (moment = now()) => moment - ahead()

/** The server's form of a moment: "2025-06-01 09:00:00". */
export const timeText = (moment = now(), form = 'YYYY-MM-DD HH:mm:ss') => dayjs(phoneTime(moment)).format(form)

/** The moment of the world for a time of the phone's clock. */
export const momentOf = (time: string) => dayjs(time).valueOf() + ahead()
