import dayjs from 'dayjs'
import { slice } from './world'

export const SECOND = 1000
export const MINUTE = 60 * SECOND
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

/** The time at which the clock was last set, the time that it showed then, and its speed since. */
const clock = slice('clock', () => ({ setAt: 0, read: 0, speed: 1, withPhone: false }))

/**
 * The clock that passengers see runs as fast as their own. `ahead` is its difference from this machine's clock in
 * milliseconds.
 */
const told = slice('told clock', () => ({ ahead: 0 }))

function readingAt(time: number): number {
  const { setAt, read, speed } = clock()
  return read + (time - setAt) * speed
}

/** The difference in milliseconds between the world's clock and the one that passengers see. */
const ahead = (time = Date.now()) => (clock().withPhone ? 0 : readingAt(time) - time - told().ahead)

/** The world's time in milliseconds. All events in the sandbox happen by this clock. */
export function now(): number {
  return readingAt(Date.now())
}

export type ClockChange = {
  /** How many times faster the world's clock runs. */
  speed?: number
  /** Milliseconds by which only the world's clock jumps, as if everything had happened earlier. */
  jump?: number
  /** Milliseconds that pass on both clocks. */
  pass?: number
  /** The time that both clocks show from now on. */
  reads?: number
  /**
   * The time that the phone's clock shows, if a test plays that clock. From then on the test moves both clocks by the
   * same steps.
   */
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

/**
 * A moment of the world on the clock that passengers see. It is as long ago, or as far ahead, as on the world's clock.
 */
export const toldTime = (moment = now()) => moment - ahead()

/** The server's form of a moment: "2025-06-01 09:00:00". */
export const timeText = (moment = now(), form = 'YYYY-MM-DD HH:mm:ss') => dayjs(toldTime(moment)).format(form)

/** The moment of the world for a time that passengers see. */
export const momentOf = (time: string) => dayjs(time).valueOf() + ahead()
