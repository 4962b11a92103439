import { sysAppPlatformWithdrawal } from '@/common/api/notice'
import { useOnward } from '@/common/sending/useOnward'
import { alert } from '@/common/showing/toast'
import { TAB } from '@/features/ride/kinds'
import { BOOKING_PAGES, isSite, noCarFlag, takesPointBack, urlAfterDropOff } from '@/features/travel/bookingPages'
import { answerPoint, liesBelow, markPointBack, readPickupPointInfo } from '@/features/travel/handOver'
import { useDropOffRule } from '@/features/travel/places/useDropOffRule'
import { usePlaceChoice } from '@/features/travel/places/usePlaceChoice'
import type { Aim, Booking } from '@/features/travel/records'
import { useTravel } from '@/features/travel/useTravel'
import { t } from '@/locale'
import { onLoad, onUnload, usePage } from '@/shell/lifecycle'
import { navigateBack } from '@/shell/navigation'
import { outcomeOf } from './confirming'
import { useStartPoint } from './useStartPoint'

/**
 * The taxi map for choosing a place of another page's ride. Here "pick-up" is the place under the pin, even if it will
 * be the drop-off.
 */
export function useCommitPoint() {
  const info = readPickupPointInfo(usePage())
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
    addressDetails: aim === 'end' && info ? info.addressDetails : addressDetails.value,
    ...travel.origin(),
  })

  const isLocked = useStartPoint(travel, info)
  const goSelectSite = usePlaceChoice({ booking, onChosen: ({ site }) => travel.places.adoptPickup(site) })

  function toSearch() {
    return liesBelow(BOOKING_PAGES.search) ? navigateBack() : goSelectSite(aim)
  }

  function goToCar() {
    if (!onward.isHere()) return
    // The passenger confirms the place, so it doesn't follow the phone.
    const site = { ...pickup.value, phone: undefined }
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

  async function getBusinessStop() {
    const answer = await sysAppPlatformWithdrawal({ type: 1, businessType: 'CALL_IMMEDIATELY' }).catch(() => null)
    travel.stop.stopCalls(answer?.data ?? null)
  }

  onLoad(getBusinessStop)
  onUnload(markPointBack)

  return { travel, aim, isLocked, isWaiting, toSearch, confirm }
}
