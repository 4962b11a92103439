import { alert } from '@/common/showing/toast'
import { t } from '@/locale'
import { navigateTo } from '@/shell/navigation'
import { bookingUrl, withDropOff } from '../bookingPages'
import type { Areas } from '../map/useAreas'
import type { AddressDetails } from '../records'
import type { TravelState } from '../state'
import { nextStep } from './call'
import type { useOrderReminder } from './useOrderReminder'
import type { useStopCall } from './useStopCall'

type Needs = { areas: Areas; stop: ReturnType<typeof useStopCall>; orders: ReturnType<typeof useOrderReminder> }

/** The call button. It refuses with a reason, or hands the ride over to the booking pages. */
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
    return isOpenGetOffAddress.value ? withDropOff(addressDetails.value, toAddressDetail.value) : addressDetails.value
  }

  function addressOf(path: string) {
    const booking = { tabIndex: tabIndex.value, addressDetails: ridePlaces(), ...origin() }
    const flight = { fightParam: JSON.stringify(fightParam.value), kestoNoCarJumpFlag: undefined }
    return bookingUrl(path, booking, isAtAirport.value ? flight : {})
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
    if (step.open) await navigateTo(addressOf(step.open))
  }

  return { goCar }
}
