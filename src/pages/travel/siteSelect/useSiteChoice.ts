import { queryEmptyVehicleList } from '@/common/api/taxi'
import { STORE_HISTORY } from '@/common/const/common'
import { inTime } from '@/common/loading/inTime'
import { getAppLocation, judgeAppLocation } from '@/common/phone/location'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { BOOKING_PAGES, isSite, searchHandsOn, urlAfterDropOff } from '@/features/travel/bookingPages'
import { answerSearch, liesBelow, markPointBack, readRide } from '@/features/travel/handOver'
import { scopeTip, taxisAt } from '@/features/travel/order/call'
import { isVague } from '@/features/travel/places/pickupRules'
import { inBookingRegion } from '@/features/travel/places/sites'
import type { Aim, SiteResult } from '@/features/travel/records'
import { CITY_CENTRE } from '@/features/travel/state'
import { t } from '@/locale'
import { onReady, onShow, onUnload, usePage } from '@/shell/lifecycle'
import { navigateBack, pageUrl } from '@/shell/navigation'
import { useStore } from '@/store'

/** The two ways out of the search: with a place, or to the map. */
export function useSiteChoice(aim: Aim, pRoute = '') {
  const page = usePage()
  const store = useStore()
  const onward = useOnward()
  /**
   * The phone's place. While it is empty, the map looks for the phone itself. If the phone knows only its cell, this is
   * undefined, and the map begins at the pick-up.
   */
  let fromLocat: string | undefined = ''
  let hasLooked = false

  async function isServed(site: SiteResult): Promise<boolean> {
    const { data, msg } = await inTime(() => queryEmptyVehicleList(taxisAt(site)))
    if (!data?.scope && onward.isHere()) alert(data ? t(scopeTip('end')) : msg)
    return Boolean(data?.scope)
  }

  const { isSending: isChoosing, send: selectAddress } = useSending(async (chosen: SiteResult) => {
    const site = inBookingRegion(chosen)
    // After a reload the configuration may still be loading. A drop-off is only asked for if the operator requires one.
    const isDropOff = aim === 'end' && (!store.config || Number(store.config.isOpenGetOffAddress) === 1)
    if ((isDropOff && !(await isServed(site))) || !onward.isHere()) return
    store.updateHistory({ history: site, operType: 0, objType: STORE_HISTORY.ADDRESS_SEARCH_HISTORY })
    const booking = readRide(page)
    const goesOn = isDropOff && searchHandsOn(pRoute) && booking && isSite(booking.addressDetails?.result)
    await (goesOn ? onward.redirectTo(urlAfterDropOff(booking, site)) : answerSearch(page, { aim, site }))
  })

  async function goMapSelect() {
    if (liesBelow(BOOKING_PAGES.point)) return void navigateBack()
    await onward.navigateTo(pageUrl(BOOKING_PAGES.point, { aimType: aim, fromLocat, pRoute, ride: readRide(page) }))
  }

  async function findPhone() {
    hasLooked = true
    fromLocat = ''
    const { code, data } = await getAppLocation()
    const { lng, lat } = code === 1 ? { lng: data.longitude, lat: data.latitude } : CITY_CENTRE
    fromLocat = code === 1 && isVague(data) ? undefined : `${lng},${lat}`
  }

  onReady(findPhone)
  // The phone may be elsewhere by now. Only the first look asks for the permission.
  onShow(() => void (hasLooked && judgeAppLocation() && findPhone()))
  onUnload(markPointBack)

  return { isChoosing, selectAddress, goMapSelect }
}
