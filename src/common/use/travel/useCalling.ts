/*
 * Decides what a press on the call button does. goCar gathers the state of the ride, the areas,
 * the stop of service and the open order into one question to nextStep, then carries out the
 * answer: show the reminder, tell a reason, open a page. The opened page gets the ride as JSON in
 * its address.
 */
import { alert } from '@/common/util/toast'
import { t } from '@/locale'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { nextStep } from './call'
import { AIRPORT_TAB, type TravelState } from './state'
import type { useAreas } from './useAreas'
import type { useOrderReminder } from './useOrderReminder'
import type { useStopCall } from './useStopCall'

type Neighbours = { areas: ReturnType<typeof useAreas>; stop: ReturnType<typeof useStopCall>; orders: ReturnType<typeof useOrderReminder> }

/** The call button: it refuses with a reason, or hands the ride over to the booking pages. */
export function useCalling(state: TravelState, { areas, stop, orders }: Neighbours) {
  const { addressDetails, aimType, fightParam, flightAddress, hasAddress, isOpenGetOffAddress, map, origin, tabIndex, toAddressDetail } = state

  function whyForbidden(): string {
    // An empty string means not forbidden, so an area without a description needs the fallback
    // key; otherwise it would let the ride pass.
    return areas.isShowForbiddenArea.value ? areas.messageForbiddenArea.value || 'travel.travel.carNumTop' : ''
  }

  function addressOf(path: string): string {
    const appointment = tabIndex.value
    if (appointment === AIRPORT_TAB) {
      const { pageFrom } = origin()
      // The airport stands in for the pick-up here, whatever addressDetails holds.
      return pageUrl(path, { appointment, fightParam: JSON.stringify(fightParam.value), addressDetails: JSON.stringify(flightAddress.value), pageFrom })
    }
    return pageUrl(path, { appointment, addressDetails: JSON.stringify(addressDetails.value), ...origin() })
  }

  function addDropOff() {
    const { title, location, scope } = toAddressDetail.value
    // This outer scope is the drop-off's; the pick-up keeps its own in result.
    addressDetails.value = { ...addressDetails.value, toAddress: title, toLat: location.lat, toLon: location.lng, scope }
  }

  async function goCar() {
    // An undefined dropOff means that none is required, while an empty title means that one is
    // still to be chosen.
    const step = nextStep({
      tabIndex: tabIndex.value,
      pickup: addressDetails.value.result,
      isNamed: hasAddress.value && !map.moving,
      isStopCall: stop.isStopCall.value,
      hasOrder: orders.noProgressinfo.value !== null,
      hasFlight: fightParam.value !== null,
      forbidden: whyForbidden(),
      dropOff: isOpenGetOffAddress.value ? toAddressDetail.value.title : undefined,
      aimType: aimType.value,
    })
    if (step.remind) orders.modalvisibles.value = true
    if (step.tell) alert(t(step.tell))
    if (!step.open) return
    // Must come before addressOf, which writes addressDetails into the page's address.
    if (isOpenGetOffAddress.value && tabIndex.value !== AIRPORT_TAB) addDropOff()
    await navigateTo(addressOf(step.open))
  }

  return { goCar }
}
