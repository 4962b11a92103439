import { alert } from '@/common/showing/toast'
import { useDelay } from '@/common/time/useDelay'
import { TAB } from '@/features/ride/kinds'
import { t } from '@/locale'
import { isMapPage } from '../bookingPages'
import { openPoints, openSearch, takeCommitPoint, takePointBack } from '../handOver'
import type { Areas } from '../map/useAreas'
import type { Pin } from '../map/usePin'
import { scopeTip } from '../order/call'
import type { useStopCall } from '../order/useStopCall'
import { type Aim, type ShowNotice, type SiteResult, noSite } from '../records'
import type { TravelState } from '../state'

const TO_GO_ON = 300

type Needs = {
  pin: Pin
  areas: Areas
  stop: ReturnType<typeof useStopCall>
  showNoticeModal: ShowNotice
  showPickup: () => void
  goCar: () => Promise<void>
}

/** Takes over the places that the passenger chooses on other pages, by address or among an area's points. */
export function useChosenPlaces(state: TravelState, { pin, areas, stop, showNoticeModal, showPickup, goCar }: Needs) {
  const {
    addressDetails,
    hasAddress,
    isAtAirport,
    isOpenGetOffAddress,
    origin,
    page,
    pickup,
    tabIndex,
    toAddressDetail,
  } = state
  const delay = useDelay()

  /** Moves the map to a pick-up that was chosen by its address, now or earlier. */
  async function handleSetStartPoint(chosenAt?: number) {
    pin.choosePickup(addressDetails.value.result, chosenAt)
    showPickup()
    if (!isOpenGetOffAddress.value || !toAddressDetail.value.title || !isMapPage(page.path)) return
    await delay(TO_GO_ON)
    await goCar()
  }

  function adoptPickup(result: SiteResult, chosenAt?: number) {
    addressDetails.value = { ...addressDetails.value, result }
    return handleSetStartPoint(chosenAt)
  }

  function whyNoDropOff(): string {
    if (!hasAddress.value) return t('travel.travel.tip.fromAddress')
    return pickup.value.scope ? '' : t(scopeTip('start'))
  }

  function takeAnswer(aim: Aim, result: SiteResult) {
    if (aim === 'end') {
      // The operator may have stopped asking for a drop-off while the passenger chose it.
      if (isOpenGetOffAddress.value) toAddressDetail.value = result
      return
    }
    addressDetails.value = { result }
    void handleSetStartPoint()
  }

  async function goSelectSite(aim: Aim) {
    if (isAtAirport.value) return
    if (aim === 'end' && isOpenGetOffAddress.value) {
      const reason = whyNoDropOff()
      if (reason) return alert(reason)
      if (tabIndex.value === TAB.now && stop.isStopCall.value)
        return showNoticeModal(stop.stopRealService.value, 'withdrawal')
    }
    const booking = { tabIndex: tabIndex.value, addressDetails: addressDetails.value, ...origin() }
    const standsAtPoint = aim === 'start' && hasAddress.value && areas.recommendPickUpPointData.value
    if (standsAtPoint) await openPoints(page, booking)
    else await openSearch(page, aim, booking, (site) => takeAnswer(aim, site))
  }

  /** Called when the page shows: takes the answers of the choosing pages. */
  function takeChosenPlaces() {
    const wasOpen = isOpenGetOffAddress.value && takePointBack()
    if (!wasOpen) toAddressDetail.value = noSite()
    const chosen = takeCommitPoint()
    if (chosen?.aim === 'start') {
      // The search for the phone must not take the pin away before the map follows.
      pin.choosePickup(chosen.site)
      void delay(TO_GO_ON).then(() => adoptPickup(chosen.site))
    }
    if (chosen?.aim === 'end') toAddressDetail.value = chosen.site
  }

  return { handleSetStartPoint, adoptPickup, goSelectSite, takeChosenPlaces }
}
