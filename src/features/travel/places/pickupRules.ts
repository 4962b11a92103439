import { metresBetween } from '../map/areas'
import type { Place, SiteResult, Whereabouts } from '../records'

const MINUTE = 60_000
/** Metres. Among high houses a phone that lies still errs by as much. */
const MOVED = 150

const isYounger = (at: number, minutes: number) => Date.now() - at < minutes * MINUTE

/** The one who has set the pin on the map, with the time: the phone, or else the passenger. */
export type PinSetter = { at: number; phone?: Whereabouts }

/** Whether the pin stays where it is when the passenger comes back to the map. Otherwise it follows the phone. */
export const staysOnMap = ({ at, phone }: PinSetter) => !phone && isYounger(at, 10)

/** Whether a position that was found at this time still counts without another look at the phone. */
export const isRecent = (at: number) => isYounger(at, 1)

/** Whether a taxi can be sent to a pick-up without another look at the phone. */
export const isFresh = ({ phone }: SiteResult) => !phone || isRecent(phone.at)

/** stands: a taxi may come here. moved: the phone is elsewhere. unsure: the passenger may be elsewhere. */
export type Verdict = 'stands' | 'moved' | 'unsure'

/** Compares a pick-up with the phone's position, or with its absence. */
export function verdictOn({ phone }: SiteResult, position?: Place): Verdict {
  if (!phone) return 'stands'
  if (position) return metresBetween(phone, position) > MOVED ? 'moved' : 'stands'
  return isYounger(phone.at, 10) ? 'stands' : 'unsure'
}
