import type { Steering } from '../../src/platform/stand-in/phone'
import { type Place, SECOND } from './plan'

export const MINUTE = 60 * SECOND
const METRES_A_DEGREE = 111_000
/** Milliseconds that a press on the call button waits for the phone's position. */
export const PATIENCE = 5 * SECOND
/** A position that may be off by more metres says too little to set a pick-up. */
const GOOD = 150

/**
 * A way of the phone to find its position: the milliseconds that it takes, the metres by which it may be off, or no
 * permission.
 */
export type Locating = { delay?: number; accuracy?: number; isRefused?: boolean }

export const LOCATINGS: Locating[] = [
  {},
  {},
  {},
  { delay: 3 * SECOND },
  { delay: 8 * SECOND },
  { delay: 60 * MINUTE },
  { isRefused: true },
  { accuracy: 200 },
  { accuracy: 200 },
  { accuracy: 200 },
  { accuracy: 600 },
  { accuracy: 2500 },
]

/** Whether the phone knows exactly where it is, in the time that a press waits for it. */
export const isFound = ({ delay = 0, accuracy = 0, isRefused }: Locating) =>
  !isRefused && delay < PATIENCE && accuracy <= GOOD

/** The position that the phone reports at a place. A vague one lies to the south, still within its accuracy. */
function reported({ latitude, longitude }: Place, accuracy = 0) {
  return { latitude: latitude - (0.7 * accuracy) / METRES_A_DEGREE, longitude, ...(accuracy && { accuracy }) }
}

export const phoneAt = (place: Place, { delay = 0, accuracy, isRefused }: Locating): Steering => ({
  position: reported(place, accuracy),
  positionDelay: delay,
  permissions: { location: isRefused ? 'denied' : 'authorized' },
})

export type Point = Pick<Place, 'latitude' | 'longitude'>

/** A degree of longitude is shorter than one of latitude. */
export const metresBetween = (one: Point, other: Point) =>
  Math.hypot(one.latitude - other.latitude, (one.longitude - other.longitude) * 0.926) * METRES_A_DEGREE

/** Whether a vague position, reported from one place, proves that the phone isn't at another. */
export const rulesOut = ({ accuracy }: Locating, here: Place, other: Place) =>
  accuracy !== undefined && metresBetween(reported(here, accuracy), other) > 2 * accuracy
