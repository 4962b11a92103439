import { getUserLocation } from '@/common/phone/location'
import { useDelay } from '@/common/time/useDelay'
import { learnOfTaxis } from '@/features/ride/served'
import { t } from '@/locale'
import { onShow } from '@/shell/lifecycle'
import { nearestPlace } from '../map/naming'
import { askTwice } from '../map/usePin'
import type { Refusal } from '../order/orderChecks'
import type { SiteResult } from '../records'
import { type Verdict, isFresh, isRecent, isVague, verdictOn } from './pickupRules'

/** Milliseconds that a press waits for the phone's position. */
const PATIENCE = 5000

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
 * with this page open, or have come here before the map knew the phone's new place. Gives a check for the call button.
 */
export function useFollowedPhone({ pickup, onMoved, hasRider = () => false, keep }: Needs) {
  const delay = useDelay()
  /** The newest look at the phone. It counts for a minute, or until the page shows again. */
  let newest = { at: 0, verdict: Promise.resolve<Verdict>('stands') }
  /** The pick-up that the passenger was asked to look at. With the next press it counts as confirmed. */
  let asked: SiteResult | undefined
  /**
   * Whether the pick-up was checked before the passenger named a rider. After a reload the rider is there from the start,
   * and the pick-up counts as checked.
   */
  let wasRight = true
  const staysForRider = () => hasRider() && wasRight

  async function look(): Promise<Verdict> {
    const seen = pickup()
    const isWanted = () => pickup().phone === seen.phone && pickup().chosenAt === seen.chosenAt && !staysForRider()
    const [found] = await Promise.all([getUserLocation(), learnOfTaxis()])
    if (!isWanted()) return 'stands'
    if (found.code !== 1 || isVague(found)) return verdictOn(seen)
    const phone = { lat: found.latitude, lng: found.longitude, at: Date.now() }
    // A press that needs the name tells the passenger itself.
    const quiet = new AbortController().signal
    const verdict = verdictOn(seen, phone)
    if (verdict !== 'moved') return verdict
    const place = nearestPlace((await askTwice(phone, quiet))?.regeocode ?? null)
    if (!place) return 'unsure'
    if (isWanted()) onMoved({ ...place, scope: true, phone: keep ? undefined : phone })
    return 'moved'
  }

  function verdict(): Promise<Verdict> {
    if (staysForRider() || isFresh(pickup())) return Promise.resolve('stands')
    if (!isRecent(newest.at)) newest = { at: Date.now(), verdict: look() }
    return newest.verdict
  }

  function settle() {
    const { phone, chosenAt } = pickup()
    if (phone || chosenAt) keep?.({ ...pickup(), phone: undefined, chosenAt: undefined })
  }

  async function check(): Promise<Refusal | undefined> {
    const seen = asked ?? pickup()
    const inTime = delay(PATIENCE).then(() => verdictOn(pickup()))
    const isUnsure = !asked && (await Promise.race([verdict(), inTime])) === 'unsure'
    const place = pickup().title
    if (pickup().location !== seen.location) {
      asked = undefined
      return { tip: t('booking.plan.pickupMoved', { place }) }
    }
    if (isUnsure) {
      asked = seen
      return { tip: t('booking.plan.pickupUnsure', { place }) }
    }
    settle()
  }

  onShow(async () => {
    newest.at = 0
    asked = undefined
    if (!hasRider()) wasRight = false
    if ((await verdict()) === 'unsure') return
    wasRight = true
    settle()
  })

  return check
}
