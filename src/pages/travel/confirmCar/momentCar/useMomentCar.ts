import { type InjectionKey, computed, inject, provide, ref, shallowRef } from 'vue'
import { useKeptInAddress } from '@/common/keeping/useKeptInAddress'
import { reloadQuietly } from '@/common/reloadQuietly'
import { TAB } from '@/features/ride/kinds'
import { isSite, readBooking } from '@/features/travel/bookingPages'
import { carKindOf } from '@/features/travel/order/carKinds'
import { type Look, lookFor } from '@/features/travel/order/looks'
import { useAccessibleNotice } from '@/features/travel/order/useAccessibleNotice'
import { useBookingStop } from '@/features/travel/order/useBookingStop'
import { useGroupAccount } from '@/features/travel/order/useGroupAccount'
import { useKeptRider } from '@/features/travel/order/useKeptRider'
import { useNotices } from '@/features/travel/order/useNotices'
import { useOrderSubmit } from '@/features/travel/order/useOrderSubmit'
import { useFollowedPhone } from '@/features/travel/places/useFollowedPhone'
import {
  firstRefusal,
  permittedPickup,
  usePickupCheck,
  whyForbidden,
  whyUnserved,
} from '@/features/travel/places/usePickupCheck'
import { usePlaceChoice } from '@/features/travel/places/usePlaceChoice'
import type { Booking, SiteResult } from '@/features/travel/records'
import { airportSite } from '@/features/travel/state'
import { timePickerOf } from '@/features/travel/time/timeNames'
import { useFlightChoice } from '@/features/travel/time/useFlightChoice'
import { t } from '@/locale'
import { onShow, usePage } from '@/shell/lifecycle'
import { useStore } from '@/store'
import { type Ride, checkRide, orderChoicesOf, readFlight, readLandingTime } from './ride'
import { useBookingTime } from './useBookingTime'
import { useCar } from './useCar'

const TITLES = ['travel.common.ImmediatelyUseVehicle', 'travel.common.bookingCar', 'travel.common.pickUpCar']

type MomentCar = ReturnType<typeof createMomentCar>
const momentCarKey: InjectionKey<MomentCar> = Symbol('momentCar')

function createMomentCar() {
  const page = usePage()
  const store = useStore()
  const opened = readBooking(page)
  const { tabIndex } = opened
  const pageFrom = opened.pageFrom || 'INDEX'

  const { result } = opened.addressDetails
  const pickup = shallowRef(tabIndex === TAB.airport && !isSite(result) ? airportSite(store.config) : result)
  const fightParam = shallowRef(tabIndex === TAB.airport ? readFlight(page) : null)
  const afterArrTime = ref(readLandingTime(page.query.afterArrTime))
  const rider = shallowRef(store.vicariouCall)
  const riderQuery = useKeptRider(rider)
  /** The account that pays, as the passenger chose it before a reload. A link can't choose it. */
  const chosenAccount = page.isFromOutside ? undefined : page.query.isGroupOrder
  const { group, look: lookAtAccount } = useGroupAccount(chosenAccount, () => store.getConfig(true))
  const { notice, showNoticeModal } = useNotices()
  const stop = useBookingStop(tabIndex, showNoticeModal)
  const accessible = useAccessibleNotice(tabIndex)

  const car = useCar(tabIndex, page.query, (carKindId) => {
    time.clear()
    accessible.showFor(carKindId)
  })
  const chosenTime = timePickerOf(opened.addressDetails.timePicker ?? {}).useTime
  const time = useBookingTime(() => car.kind.value.value, chosenTime)
  const checkPickup = usePickupCheck((site) => firstRefusal(whyUnserved(site), whyForbidden(site)))

  async function permitPickup() {
    const chosen = pickup.value
    const permitted = await permittedPickup(chosen)
    if (permitted !== chosen && pickup.value.location === chosen.location) pickup.value = permitted
  }

  const booking = (): Booking => ({ ...opened, pageFrom, addressDetails: { result: pickup.value } })

  async function setPickup(site: SiteResult) {
    pickup.value = site
    await permitPickup()
    await checkPickup(pickup.value)
  }

  const choosePlace = usePlaceChoice({
    booking,
    onChosen({ aim, site }) {
      if (aim === 'start' && tabIndex !== TAB.airport) void setPickup(site)
    },
  })
  const lookAtPhone = useFollowedPhone({
    pickup: () => pickup.value,
    onMoved: setPickup,
    hasRider: () => rider.value !== null,
    keep: tabIndex === TAB.booked ? (site) => (pickup.value = site) : undefined,
  })

  const ride = computed((): Ride => ({
    ...booking(),
    colours: car.colours.value,
    group,
    carKind: carKindOf(car.kind.value),
    rider: rider.value,
    useTime: time.useTime.value,
    flight: fightParam.value,
    afterArrTime: afterArrTime.value,
  }))

  /** An airport pick-up has its place for good, and the operator's stop doesn't count for it. */
  const looks = (): Look[] =>
    tabIndex === TAB.airport
      ? [lookAtAccount()]
      : [
          lookAtPhone(),
          lookFor(whyUnserved(pickup.value)),
          lookFor(whyForbidden(pickup.value)),
          { news: permitPickup() },
          stop.look(time.useTime.value),
          lookAtAccount(),
        ]

  /** `checkAppointment` checks the ride and calls the taxi. */
  const { isSending, handleSubOrder: checkAppointment } = useOrderSubmit({
    pageFrom,
    tabIndex,
    check: () => checkRide(ride.value),
    looks,
    choices: () => orderChoicesOf(ride.value),
    showNoticeModal,
  })

  useKeptInAddress(() => ({
    addressDetails: { result: pickup.value, timePicker: { useTime: time.useTime.value } },
    fightParam: fightParam.value,
    afterArrTime: afterArrTime.value,
    carKindId: car.kind.value.value,
    colours: car.colours.value.join(),
    isGroupOrder: group.show ? group.order : chosenAccount,
    ...riderQuery(),
  }))

  onShow(() => (page.title.value = t(TITLES[tabIndex]!)))
  onShow(() => void reloadQuietly(stop.tell))

  return {
    tabIndex,
    pickup,
    fightParam,
    afterArrTime,
    rider,
    group,
    car,
    time,
    accessible,
    stop,
    notice,
    isSending,
    goSelectSite: () => choosePlace('start'),
    flight: useFlightChoice((chosen) => (fightParam.value = chosen)),
    checkAppointment,
  }
}

/**
 * A ride without a drop-off, from its pick-up to its order. The components of the page find it by `useMomentCarHere`.
 */
export function useMomentCar(): MomentCar {
  const momentCar = createMomentCar()
  provide(momentCarKey, momentCar)
  return momentCar
}

export const useMomentCarHere = (): MomentCar => inject(momentCarKey)!
