/*
 * Sends the passenger to the pages where places are chosen and takes the choice back, by an event
 * from the search page or through storage at the next show. Either way a new pick-up ends in
 * handleSetStartPoint, which moves the map, looks up the areas and may go on to the call. Storage
 * also carries the ride to the choosing pages, so it has to be written before they open.
 */
import { useDelay } from '@/common/use/useDelay'
import { alert } from '@/common/util/toast'
import { t } from '@/locale'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { scopeTip } from './call'
import { type AddressDetails, type NoticeType, type SiteResult, noSite } from './records'
import { AIRPORT_TAB, type TravelState } from './state'
import type { useAreas } from './useAreas'
import type { useStopCall } from './useStopCall'

/** From these a ride goes on by itself once both its places are chosen. */
const MAP_PAGES = [homePath, '/pages/travel/macao']
const TO_GO_ON = 300

type Aim = 'start' | 'end'
type Neighbours = {
  areas: ReturnType<typeof useAreas>
  stop: ReturnType<typeof useStopCall>
  showNoticeModal: (text: string, type: NoticeType) => void
  showPickup: () => void
  goCar: () => Promise<void>
}

/** Places that the passenger chooses on other pages: by address, or among an area's points. */
export function useChosenPlaces(state: TravelState, { areas, stop, showNoticeModal, showPickup, goCar }: Neighbours) {
  const { addressDetails, isOpenGetOffAddress, map, origin, page, tabIndex, toAddressDetail, turns } = state
  const delay = useDelay()

  /** The pick-up was chosen by its address: the map follows. */
  async function handleSetStartPoint() {
    const { location } = addressDetails.value.result
    // The turn begins before queryAreaCar takes its ticket; the other way round, the look-up would
    // count as outdated at once. Remembering the place spares a request for the name that is
    // already known.
    turns.begin()
    state.remember(location)
    state.moveBack(location)
    map.moving = false
    showPickup()
    void areas.queryAreaCar()
    // Without a required drop-off nothing goes on by itself, as the passenger may still want to
    // look at the map.
    if (!isOpenGetOffAddress.value || !toAddressDetail.value.title || !MAP_PAGES.includes(page.path)) return
    await delay(TO_GO_ON)
    await goCar()
  }

  // An empty answer means that the drop-off may be chosen: the pick-up has a name and lies within
  // the service.
  function whyNoDropOff(): string {
    const { title, scope } = addressDetails.value.result
    if (!title) return t('travel.travel.tip.fromAddress')
    return scope ? '' : t(scopeTip('start'))
  }

  async function searchSite(aim: Aim) {
    const { channel } = await navigateTo(pageUrl('/pages/travel/siteSelect/siteSelect', { aimType: aim, pRoute: page.path }))
    channel.on<{ address: AddressDetails }>('addressUpdate', ({ address }) => {
      // A required drop-off is kept apart until the call; any other choice replaces the whole of
      // addressDetails and counts as the pick-up.
      if (aim === 'end' && isOpenGetOffAddress.value) return void (toAddressDetail.value = address.result)
      addressDetails.value = address
      void handleSetStartPoint()
    })
  }

  async function goSelectSite(aim: Aim) {
    if (tabIndex.value === AIRPORT_TAB) return
    if (aim === 'end' && isOpenGetOffAddress.value) {
      const reason = whyNoDropOff()
      if (reason) return alert(reason)
      // A stop of service bars only taxis called now; on the booking tab the drop-off can still be
      // chosen.
      if (tabIndex.value === 0 && stop.isStopCall.value) return showNoticeModal(stop.stopRealService.value, 'withdrawal')
    }
    const ride = { tabIndex: tabIndex.value, addressDetails: addressDetails.value, ...origin(), pRoute: page.path }
    const { isOnLimitArea, pickupPointAdCode, pickupPointInfo, pickupPointSearch, recommendPickUpPointData } = areas
    const standsOnPoint = isOnLimitArea.value && recommendPickUpPointData.value !== null
    // Only a pick-up that was moved onto a recommended point in a limit area is changed among that
    // area's points; any other goes through the address search.
    const choosesPoint = aim === 'start' && standsOnPoint && pickupPointSearch.value
    // The next pages read from it which ride they serve.
    setStorage('pickupPointInfo', choosesPoint ? { ...pickupPointInfo.value, ...ride } : ride)
    if (choosesPoint) await navigateTo(pageUrl('/pagesPublic/pages/travel/commitPoint', { adCode: pickupPointAdCode.value, aimType: 'start' }))
    else await searchSite(aim)
  }

  async function adoptPoint(result: SiteResult) {
    await delay(TO_GO_ON)
    removeStorage('commitPointData')
    // Only the result is replaced, so other details of the ride survive.
    addressDetails.value = { ...addressDetails.value, result }
    await handleSetStartPoint()
  }

  /** At a show: takes what the choosing pages have left, and tells whether one was just open. They leave it where a drop-off is required. */
  function takeChosenPlaces(): boolean {
    if (!isOpenGetOffAddress.value) return false
    // Read and removed together, so that the mark counts for a single show. Without it the
    // passenger comes from elsewhere, and the old drop-off is forgotten.
    const wasOpen = getStorage('isPointBack') === '1'
    removeStorage('isPointBack')
    if (!wasOpen) toAddressDetail.value = noSite()
    const { aimType, ...site } = getStorage<SiteResult & { aimType: string }>('commitPointData') ?? { ...noSite(), aimType: '' }
    // The stored point is removed by adoptPoint after its pause, not here; for a drop-off it is
    // removed at once.
    if (aimType === 'start') void adoptPoint(site)
    if (aimType === 'end') {
      toAddressDetail.value = site
      removeStorage('commitPointData')
    }
    return wasOpen
  }

  return { handleSetStartPoint, goSelectSite, takeChosenPlaces }
}
