import { computed } from 'vue'
import { upToDate } from '@/common/loading/upToDate'
import { dropOffOf, isSite, withDropOff } from '@/features/travel/bookingPages'
import type { ChosenPlace } from '@/features/travel/handOver'
import { type Look, lookFor } from '@/features/travel/order/looks'
import { type Refusal, checkDistance } from '@/features/travel/order/orderChecks'
import { useFollowedPhone } from '@/features/travel/places/useFollowedPhone'
import { usePickupCheck, whyUnserved } from '@/features/travel/places/usePickupCheck'
import { usePlaceChoice } from '@/features/travel/places/usePlaceChoice'
import type { Booking } from '@/features/travel/records'
import type { Travel } from '@/features/travel/useTravel'
import { onLoad } from '@/shell/lifecycle'

/** The two ends of the ride. The passenger changes them on other pages, and the check of areas may move the pick-up. */
export function usePlaces({ addressDetails, areas, pickup, store, tips }: Omit<Travel, 'stop'>, booking: Booking) {
  const dropOff = computed(() => dropOffOf(addressDetails.value))
  const checkPickup = usePickupCheck(whyUnserved)
  const areaCheck = upToDate(areas.readAreas)
  addressDetails.value = booking.addressDetails

  const checkAreas = () => void (isSite(pickup.value) && areaCheck.ask())

  function onChosen({ aim, site }: ChosenPlace) {
    const details = addressDetails.value
    addressDetails.value = aim === 'end' ? withDropOff(details, site) : { ...details, result: site }
    if (aim === 'start') {
      void tips.getPointAddressTip(site.title)
      void checkPickup(site)
    }
    checkAreas()
  }

  const goSelectPoint = usePlaceChoice({
    booking: () => ({ ...booking, addressDetails: addressDetails.value }),
    point: () => areas.recommendPickUpPointData.value,
    onChosen,
  })

  const lookAtPhone = useFollowedPhone({
    pickup: () => pickup.value,
    onMoved: (site) => onChosen({ aim: 'start', site }),
    hasRider: () => store.vicariouCall !== null,
  })

  function check(): Refusal | undefined {
    if (!isSite(pickup.value)) return { tell: 'travel.travel.tip.fromAddress' }
    if (!isSite(dropOff.value)) return { tell: 'travel.travel.tip.toAddressEmpty' }
    return checkDistance(pickup.value.location, dropOff.value.location)
  }

  /** A quick press waits for the areas, which may move the pick-up. */
  function lookAtAreas(): Look {
    return {
      news: areaCheck.news(),
      judge: () =>
        areas.isShowForbiddenArea.value
          ? { tell: areas.messageForbiddenArea.value || 'travel.travel.carNumTop' }
          : undefined,
    }
  }

  const looks = () => [lookAtPhone(), lookFor(whyUnserved(pickup.value)), lookAtAreas()]

  onLoad(checkAreas)
  return { pickup, dropOff, goSelectPoint, check, looks }
}

export type Places = ReturnType<typeof usePlaces>
