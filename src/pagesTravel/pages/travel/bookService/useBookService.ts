import { computed } from 'vue'
import { useKeptInAddress } from '@/common/keeping/useKeptInAddress'
import { reloadQuietly } from '@/common/reloadQuietly'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { TAB } from '@/features/ride/kinds'
import { BOOKING_PAGES, bookingUrl, dropOffOf, isSite, readBooking, withDropOff } from '@/features/travel/bookingPages'
import type { ChosenPlace } from '@/features/travel/handOver'
import { refusalAfter } from '@/features/travel/order/looks'
import { tellRefusal } from '@/features/travel/order/tellRefusal'
import { useBookingStop } from '@/features/travel/order/useBookingStop'
import { useFollowedPhone } from '@/features/travel/places/useFollowedPhone'
import { usePlaceChoice } from '@/features/travel/places/usePlaceChoice'
import type { Aim, Booking } from '@/features/travel/records'
import { useCarAndTime } from '@/features/travel/time/useCarAndTime'
import { useTravel } from '@/features/travel/useTravel'
import { onLoad, onShow, usePage } from '@/shell/lifecycle'
import { checkPickup, checkRideAhead } from './checks'

/** A booked ride between the choice of its places and the route plan, which orders it. */
export function useBookService() {
  const page = usePage()
  const opened = readBooking(page, TAB.booked)
  const onward = useOnward()
  // The taxi map gives this page the places, the areas, the notices, and a check of the pick-up every 10 s.
  const { addressDetails, areas, notices, pickup, places } = useTravel({ locates: false })
  const { showNoticeModal } = notices
  addressDetails.value = opened.addressDetails

  const dropOff = computed(() => dropOffOf(addressDetails.value))
  const choices = useCarAndTime(opened.tabIndex === TAB.now ? TAB.now : TAB.booked, {
    carKindId: page.query.carKindId,
    timePicker: opened.addressDetails.timePicker,
  })
  const stop = useBookingStop(choices.appointment, showNoticeModal)

  const booking = (): Booking => ({
    ...opened,
    tabIndex: TAB.booked,
    addressDetails: { ...addressDetails.value, timePicker: choices.timePicker.value },
  })

  function onChosen({ aim, site }: ChosenPlace) {
    if (aim === 'start') void places.adoptPickup(site)
    else addressDetails.value = withDropOff(addressDetails.value, site)
  }

  const lookAtPhone = useFollowedPhone({
    pickup: () => pickup.value,
    onMoved: places.adoptPickup,
    keep: (result) => (addressDetails.value = { ...addressDetails.value, result }),
  })
  const choosePlace = usePlaceChoice({ booking, point: () => areas.recommendPickUpPointData.value, onChosen })

  function goSelectSite(aim: Aim) {
    const refusal = aim === 'end' && checkPickup(pickup.value)
    return refusal ? tellRefusal(refusal, showNoticeModal) : choosePlace(aim)
  }

  const checkRide = () =>
    checkRideAhead({
      useTime: choices.timePicker.value.useTime,
      pickup: pickup.value,
      dropOff: dropOff.value,
      forbidden: areas.isShowForbiddenArea.value ? areas.messageForbiddenArea.value : undefined,
    })

  const { isSending: isWaiting, send: handleSubmit } = useSending(async () => {
    const refusal =
      checkRide() ?? (await refusalAfter(() => [lookAtPhone(), stop.look(choices.timePicker.value.useTime)]))
    if (!onward.isHere()) return
    if (refusal) return tellRefusal(refusal, showNoticeModal)
    const { peopleNum, carKindId } = choices.carKind.value
    return onward.navigateTo(bookingUrl(BOOKING_PAGES.plan, booking(), { peopleNum, carKindId }))
  })

  useKeptInAddress(() => ({ addressDetails: booking().addressDetails, carKindId: choices.carKind.value.carKindId }))

  onLoad(() => {
    choices.isTimePickerShow.value = !choices.timePicker.value.useTime
    if (isSite(pickup.value)) void areas.queryAreaCar()
  })
  // The stop only refuses rides here. The next page tells of it.
  onShow(() => void reloadQuietly(stop.ask))

  return { pickup, dropOff, choices, goSelectSite, isWaiting, handleSubmit }
}
