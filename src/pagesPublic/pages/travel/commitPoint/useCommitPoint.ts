import { onReturn } from '@/common/loading/onReturn'
import { reloadQuietly } from '@/common/reloadQuietly'
import { useOnward } from '@/common/sending/useOnward'
import { alert } from '@/common/showing/toast'
import { TAB } from '@/features/ride/kinds'
import { BOOKING_PAGES, isSite, noCarFlag, takesPointBack, urlAfterDropOff } from '@/features/travel/bookingPages'
import { answerPoint, liesBelow, markPointBack, readRide } from '@/features/travel/handOver'
import { useDropOffRule } from '@/features/travel/places/useDropOffRule'
import { usePlaceChoice } from '@/features/travel/places/usePlaceChoice'
import type { Aim, Booking } from '@/features/travel/records'
import { useTravel } from '@/features/travel/useTravel'
import { t } from '@/locale'
import { onShow, onUnload, usePage } from '@/shell/lifecycle'
import { navigateBack } from '@/shell/navigation'
import { outcomeOf } from './confirming'
import { useStartPoint } from './useStartPoint'

/**
 * The taxi map for choosing a place of another page's ride. Here "pick-up" is the place under the pin, even if it will
 * be the drop-off.
 */
export function useCommitPoint() {
  const info = readRide(usePage())
  const travel = useTravel({ pageFrom: info?.pageFrom })
  const { page, pickup, addressDetails, hasAddress, tabIndex } = travel
  const onward = useOnward()

  const aim: Aim = page.query.aimType === 'end' ? 'end' : 'start'
  const pRoute = page.query.pRoute || BOOKING_PAGES.home
  travel.aimType.value = aim
  tabIndex.value = info?.tabIndex === TAB.booked ? TAB.booked : TAB.now
  travel.kestoNoCarJumpFlag.value = noCarFlag(info?.kestoNoCarJumpFlag)

  const booking = (): Booking => ({
    tabIndex: tabIndex.value,
    addressDetails: (aim === 'end' && readRide(page)?.addressDetails) || addressDetails.value,
    ...travel.origin(),
  })

  const isLocked = useStartPoint(travel, info)
  const goSelectSite = usePlaceChoice({ booking, onChosen: ({ site }) => travel.places.adoptPickup(site) })

  /** The time of the last return to this page. */
  let returnedAt = 0

  function toSearch() {
    return liesBelow(BOOKING_PAGES.search) ? navigateBack() : goSelectSite(aim)
  }

  function goToCar() {
    if (!onward.isHere()) return
    // The passenger confirms the place, so it doesn't follow the phone. One that the phone has set before the last
    // return may be out of date, so the next pages still check it.
    const { phone } = pickup.value
    const checked = phone && phone.at < returnedAt ? phone : undefined
    const site = { ...pickup.value, phone: checked, chosenAt: Date.now() }
    const outcome = outcomeOf({
      aim,
      site,
      isNamed: hasAddress.value,
      hasPointData: Boolean(info) || travel.areas.hasPointData.value,
      needsDropOff: travel.isOpenGetOffAddress.value,
      hasPickup: isSite(info?.addressDetails?.result),
      pRoute,
    })
    if ('tell' in outcome) return alert(t(outcome.tell))
    if (outcome.go === 'call') {
      addressDetails.value = { result: site }
      return travel.goCar()
    }
    if (outcome.go === 'onward') return onward.navigateTo(urlAfterDropOff(booking(), site))
    return answerPoint({ aim, site }, pRoute)
  }

  const { isWaiting, press } = useDropOffRule(goToCar)
  /**
   * Confirms the point. If it is an answer to another page, the operator's rule about drop-offs makes no difference.
   */
  const confirm = () => (takesPointBack(pRoute) ? goToCar() : press())

  onShow(() => void reloadQuietly(travel.stop.ask))
  onReturn(() => {
    if (aim === 'end') return
    returnedAt = Date.now()
    // A planned route keeps its chosen pick-up for good, and checks the phone's itself.
    if (!takesPointBack(pRoute)) void travel.locating.follow()
  })
  onUnload(markPointBack)

  return { travel, aim, isLocked, isWaiting, toSearch, confirm }
}
