import dayjs from 'dayjs'
import { slice } from './world'

export const SECOND = 1000
export const MINUTE = 60 * SECOND
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

/** When the clock was last set, what it read then, and how fast it has run since. */
const clock = slice('clock', () => ({ setAt: 0, read: 0, speed: 1, withPhone: false }))

/** The clock that passengers are told always runs as fast as theirs. It is so many milliseconds ahead of this machine's. */
const told = slice('told clock', () => ({ ahead: 0 }))

function readingAt(time: number): number {
  const { setAt, read, speed } = clock()
  return read + (time - setAt) * speed
}

/** Milliseconds by which the world's clock is ahead of the told one. */
const ahead = (time = Date.now()) => (clock().withPhone ? 0 : readingAt(time) - time - told().ahead)

/** The world's time in milliseconds. All that happens by itself goes by it. */
export function now(): number {
  return readingAt(Date.now())
}

export type ClockChange = {
  /** How many times faster the world's clock runs. */
  speed?: number
  /** Milliseconds that pass at once, as if everything had happened earlier: the told clock doesn't move. */
  jump?: number
  /** Milliseconds that pass on the told clock too. */
  pass?: number
  /** What both clocks read now. */
  reads?: number
  /** The phone's clock is a played one and reads this; whoever plays it moves both alike from now on. */
  phoneReads?: number
}

export function setClock({ speed = clock().speed, jump = 0, pass = 0, phoneReads, reads = phoneReads }: ClockChange) {
  const setAt = Date.now()
  Object.assign(clock(), { read: (reads ?? readingAt(setAt)) + jump + pass, setAt, speed })
  if (reads !== undefined) told().ahead = reads - setAt
  told().ahead += pass
  if (phoneReads) clock().withPhone = true
}

export const clockState = () => ({ speed: clock().speed, ahead: ahead() })

/** A moment of the world as passengers are told it: as long ago, or as far ahead, as it is here. */
export const toldTime = (moment = now()) => moment - ahead()

/** The server's form of a moment: "2025-06-01 09:00:00". */
export const timeText = (moment = now(), form = 'YYYY-MM-DD HH:mm:ss') => dayjs(toldTime(moment)).format(form)

/** The moment of the world that a told time means. */
export const momentOf = (time: string) => dayjs(time).valueOf() + ahead()
