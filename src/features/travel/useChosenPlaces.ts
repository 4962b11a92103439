import { useDelay } from '@/common/use/useDelay'
import { alert } from '@/common/util/toast'
import { t } from '@/locale'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { scopeTip } from './call'
import { type AddressDetails, type NoticeType, type SiteResult, noSite } from './records'
import type { TravelState } from './state'
import type { Areas } from './useAreas'
import type { Pin } from './usePin'
import type { useStopCall } from './useStopCall'

/** From these a ride goes on by itself once both its places are chosen. */
const MAP_PAGES = [homePath, '/pages/travel/macao']
const TO_GO_ON = 300

type Aim = 'start' | 'end'
type Needs = {
  pin: Pin
  areas: Areas
  stop: ReturnType<typeof useStopCall>
  showNoticeModal: (text: string, type: NoticeType) => void
  showPickup: () => void
  goCar: () => Promise<void>
}

/** Places that the passenger chooses on other pages: by address, or among an area's points. */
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
  /** Another page has just chosen the pick-up. */
  let isChosen = false

  /** The pick-up was chosen by its address: the map follows. */
  async function handleSetStartPoint() {
    isChosen = !page.visible.value
    pin.choosePickup(addressDetails.value.result)
    showPickup()
    if (!isOpenGetOffAddress.value || !toAddressDetail.value.title || !MAP_PAGES.includes(page.path)) return
    await delay(TO_GO_ON)
    await goCar()
  }

  function whyNoDropOff(): string {
    if (!hasAddress.value) return t('travel.travel.tip.fromAddress')
    return pickup.value.scope ? '' : t(scopeTip('start'))
  }

  async function searchSite(aim: Aim) {
    const { channel } = await navigateTo(
      pageUrl('/pages/travel/siteSelect/siteSelect', { aimType: aim, pRoute: page.path }),
    )
    channel.on<{ address: AddressDetails }>('addressUpdate', ({ address }) => {
      if (aim === 'end' && isOpenGetOffAddress.value) return void (toAddressDetail.value = address.result)
      addressDetails.value = address
      void handleSetStartPoint()
    })
  }

  async function goSelectSite(aim: Aim) {
    if (isAtAirport.value) return
    if (aim === 'end' && isOpenGetOffAddress.value) {
      const reason = whyNoDropOff()
      if (reason) return alert(reason)
      if (tabIndex.value === 0 && stop.isStopCall.value)
        return showNoticeModal(stop.stopRealService.value, 'withdrawal')
    }
    const ride = { tabIndex: tabIndex.value, addressDetails: addressDetails.value, ...origin(), pRoute: page.path }
    const point =
      aim === 'start' && hasAddress.value && areas.pickupPointSearch.value && areas.recommendPickUpPointData.value
    // The next pages read from it which ride they serve.
    setStorage('pickupPointInfo', point ? { ...point, guideContent: Boolean(point.guideContent), ...ride } : ride)
    if (point)
      await navigateTo(
        pageUrl('/pagesPublic/pages/travel/commitPoint', { adCode: pickup.value.adCode, aimType: 'start' }),
      )
    else await searchSite(aim)
  }

  async function adoptPoint(result: SiteResult) {
    await delay(TO_GO_ON)
    removeStorage('commitPointData')
    addressDetails.value = { ...addressDetails.value, result }
    await handleSetStartPoint()
  }

  /** At a show: takes what the choosing pages have left, and tells whether the passenger comes from choosing a place. */
  function takeChosenPlaces(): boolean {
    const wasChosen = isChosen
    isChosen = false
    if (!isOpenGetOffAddress.value) return wasChosen
    const wasOpen = getStorage('isPointBack') === '1'
    removeStorage('isPointBack')
    if (!wasOpen) toAddressDetail.value = noSite()
    const { aimType, ...site } = getStorage<SiteResult & { aimType: string }>('commitPointData') ?? {
      ...noSite(),
      aimType: '',
    }
    if (aimType === 'start') void adoptPoint(site)
    if (aimType === 'end') {
      toAddressDetail.value = site
      removeStorage('commitPointData')
    }
    return wasChosen || wasOpen
  }

  return { handleSetStartPoint, goSelectSite, takeChosenPlaces }
}
