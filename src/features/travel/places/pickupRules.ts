import { isServed, mayBeServed } from '@/features/ride/served'
import { metresBetween } from '../map/areas'
import type { Place, SiteResult, Whereabouts } from '../records'

const MINUTE = 60_000
/** Metres. Among high houses a phone that lies still errs by as much. */
const MOVED = 150

/** A time that lies further ahead was noted before the phone's clock was set back, and counts as old. */
const isYounger = (at: number, minutes: number) => Math.abs(Date.now() - at) < minutes * MINUTE

/** The one who has set the pin on the map, with the time: the phone, or else the passenger. */
export type PinSetter = { at: number; phone?: Whereabouts }

/** Whether the pin stays where it is when the passenger comes back to the map. Otherwise it follows the phone. */
export const staysOnMap = ({ at, phone }: PinSetter) => !phone && isYounger(at, 10) && !isServed(at)

/** A position that the phone has found, and by how many metres it may be wrong. */
export type Found = Whereabouts & { accuracy: number }

/** Whether a position says too little to confirm a pick-up. Indoors a phone may know only its cell. */
export const isVague = ({ accuracy }: { accuracy: number }) => accuracy > MOVED

/** Whether the phone isn't at a place any more. A vague position can tell so only from afar. */
export const hasLeft = (place: Place, found: Found) =>
  metresBetween(place, found) > (isVague(found) ? 2 * found.accuracy : MOVED)

/** The phone's place as a pick-up keeps it. A vague one counts as old, so the passenger must look at it. */
export const whereaboutsOf = (found: Found): Whereabouts => ({
  lat: found.lat,
  lng: found.lng,
  at: isVague(found) ? 0 : found.at,
})

/** Whether a position that was found at this time still counts without another look at the phone. */
export const isRecent = (at: number) => isYounger(at, 1)

/** Makes a pick-up that the passenger has chosen count as one that the phone has set at this time. */
const heldByPhone = (site: SiteResult, at: number): SiteResult =>
  site.phone ? site : { ...site, phone: { lat: Number(site.location.lat), lng: Number(site.location.lng), at } }

/** A pick-up that has waited in the address search for too long is checked like the phone's. */
export const afterWaiting = (site: SiteResult, since: number) =>
  isYounger(since, 10) ? site : heldByPhone(site, since)

/** Whether a taxi can be sent to a pick-up without another look at the phone and at earlier taxis. */
export const isFresh = ({ phone, chosenAt = Infinity }: SiteResult) =>
  phone ? isRecent(phone.at) : !mayBeServed(chosenAt)

/** stands: a taxi may come here. moved: the phone is elsewhere. unsure: the passenger may be elsewhere. */
export type Verdict = 'stands' | 'moved' | 'unsure'

/** Judges a pick-up by what is known: the phone's position, if it was found, and the taxis that were called. */
export function verdictOn(site: SiteResult, found?: Found): Verdict {
  const { chosenAt = Infinity } = site
  const { phone } = isServed(chosenAt) ? heldByPhone(site, chosenAt) : site
  const isElsewhere = found && hasLeft(phone ?? site.location, found)
  if (isElsewhere && phone) return 'moved'
  if (found && !isElsewhere && !isVague(found) && isRecent(found.at)) return 'stands'
  const isOld = phone && !isYounger(phone.at, 10)
  return isOld || mayBeServed(phone?.at ?? chosenAt) ? 'unsure' : 'stands'
}
