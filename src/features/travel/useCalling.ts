import { alert } from '@/common/util/toast'
import { t } from '@/locale'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { nextStep } from './call'
import type { AddressDetails } from './records'
import type { TravelState } from './state'
import type { Areas } from './useAreas'
import type { useOrderReminder } from './useOrderReminder'
import type { useStopCall } from './useStopCall'

type Needs = { areas: Areas; stop: ReturnType<typeof useStopCall>; orders: ReturnType<typeof useOrderReminder> }

/** The call button: it refuses with a reason, or hands the ride over to the booking pages. */
export function useCalling(state: TravelState, { areas, stop, orders }: Needs) {
  const {
    addressDetails,
    aimType,
    fightParam,
    flightAddress,
    hasAddress,
    isAtAirport,
    isOpenGetOffAddress,
    origin,
    tabIndex,
    toAddressDetail,
  } = state

  function whyForbidden(): string {
    return areas.isShowForbiddenArea.value ? areas.messageForbiddenArea.value || 'travel.travel.carNumTop' : ''
  }

  function ridePlaces(): AddressDetails {
    if (isAtAirport.value) return flightAddress.value
    if (!isOpenGetOffAddress.value) return addressDetails.value
    const { title, location, scope } = toAddressDetail.value
    return { ...addressDetails.value, toAddress: title, toLat: location.lat, toLon: location.lng, scope }
  }

  function rideQuery() {
    const { pageFrom, kestoNoCarJumpFlag } = origin()
    const query = { appointment: tabIndex.value, addressDetails: JSON.stringify(ridePlaces()), pageFrom }
    return isAtAirport.value
      ? { ...query, fightParam: JSON.stringify(fightParam.value) }
      : { ...query, kestoNoCarJumpFlag }
  }

  async function goCar() {
    const step = nextStep({
      tabIndex: tabIndex.value,
      pickup: addressDetails.value.result,
      isNamed: hasAddress.value,
      isStopCall: stop.isStopCall.value,
      hasOrder: orders.noProgressinfo.value !== null,
      hasFlight: fightParam.value !== null,
      forbidden: whyForbidden(),
      dropOff: isOpenGetOffAddress.value ? toAddressDetail.value.title : undefined,
      aimType: aimType.value,
    })
    if (step.remind) orders.modalvisibles.value = true
    if (step.tell) alert(t(step.tell))
    if (step.open) await navigateTo(pageUrl(step.open, rideQuery()))
  }

  return { goCar }
}
