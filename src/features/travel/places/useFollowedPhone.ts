import { getUserLocation } from '@/common/phone/location'
import { wait } from '@/common/time/wait'
import { learnOfTaxis } from '@/features/ride/served'
import { t } from '@/locale'
import { onShow } from '@/shell/lifecycle'
import { nearestPlace } from '../map/naming'
import { askTwice } from '../map/usePin'
import type { Look } from '../order/looks'
import type { SiteResult } from '../records'
import { type Found, isFresh, isRecent, isVague, verdictOn, whereaboutsOf } from './pickupRules'

/** Milliseconds that a press waits for the phone alone at most, even on a slow line. */
const PATIENCE = 5000

async function findPhone(): Promise<Found | undefined> {
  const answer = await getUserLocation()
  if (answer.code !== 1) return
  const { latitude: lat, longitude: lng, accuracy } = answer
  return { lat, lng, accuracy, at: Date.now() }
}

type Needs = {
  pickup: () => SiteResult
  /** Called with the new pick-up when the phone has moved. */
  onMoved: (site: SiteResult) => unknown
  /** Whether somebody else will ride. The pick-up then stays where it was when the passenger said so. */
  hasRider?: () => boolean
  /** Only for a ride for later: takes the pick-up once it was checked. From then on it no longer follows the phone. */
  keep?: (site: SiteResult) => void
}

/**
 * Keeps the pick-up of a planned ride where the phone is, if the phone has set it. The passenger may have left the app
 * with this page open, or have come here before the map knew the phone's new place. Gives the look of a press.
 */
export function useFollowedPhone({ pickup, onMoved, hasRider = () => false, keep }: Needs) {
  /** The newest look at the phone. It counts for a minute, or until the page shows again. */
  let newest = { at: 0, look: Promise.resolve() }
  /** The phone's last known position. */
  let found: Found | undefined
  /** The pick-up that the passenger was asked to look at. With the next press it counts as confirmed. */
  let asked: SiteResult | undefined
  /**
   * Whether the pick-up was checked before the passenger named a rider. After a reload the rider is there from the start,
   * and the pick-up counts as checked.
   */
  let wasChecked = true
  const staysForRider = () => hasRider() && wasChecked

  /** Whether a taxi may be sent to the pick-up, by all that is known now. */
  const isSure = () => staysForRider() || isFresh(pickup()) || verdictOn(pickup(), found) === 'stands'

  async function look(): Promise<void> {
    const seen = pickup()
    const isWanted = () => pickup().phone === seen.phone && pickup().chosenAt === seen.chosenAt && !staysForRider()
    const learnt = learnOfTaxis()
    if (isFresh(seen)) return
    found = (await findPhone()) ?? found
    // An earlier taxi matters only if the position leaves a doubt.
    if (verdictOn(seen, found) === 'unsure') await learnt
    if (!found || !isWanted() || verdictOn(seen, found) !== 'moved') return
    const phone = whereaboutsOf(found)
    const isChecked = !isVague(found)
    // A press that needs the name tells the passenger itself.
    const quiet = new AbortController().signal
    const place = nearestPlace((await askTwice(phone, quiet))?.regeocode ?? null)
    if (place && isWanted()) onMoved({ ...place, scope: true, phone: keep && isChecked ? undefined : phone })
  }

  /** Looks at the phone, unless that is needless. */
  async function lookAtPhone(): Promise<void> {
    if (staysForRider() || (!pickup().chosenAt && isFresh(pickup()))) return
    if (!isRecent(newest.at)) newest = { at: Date.now(), look: look() }
    await newest.look
  }

  function settle() {
    const { phone, chosenAt } = pickup()
    if (phone || chosenAt) keep?.({ ...pickup(), phone: undefined, chosenAt: undefined })
  }

  /** Looks at the phone at a press. Also refuses if the pick-up has moved meanwhile for another reason. */
  function lookForPress(): Look {
    const seen = asked ?? pickup()
    return {
      news: asked ? undefined : Promise.race([lookAtPhone(), wait(PATIENCE)]),
      judge() {
        const hasMoved = pickup().location !== seen.location
        if (!hasMoved && (asked || isSure())) return void settle()
        asked = isSure() ? undefined : pickup()
        const place = pickup().title
        return { tip: hasMoved ? t('booking.plan.pickupMoved', { place }) : t('booking.plan.pickupUnsure', { place }) }
      },
    }
  }

  onShow(async () => {
    newest.at = 0
    asked = found = undefined
    if (!hasRider()) wasChecked = false
    await lookAtPhone()
    if (!isSure()) return
    wasChecked = true
    settle()
  })

  return lookForPress
}
