import { type InjectionKey, computed, inject, provide, shallowRef } from 'vue'
import type { AppConfig } from '@/common/api/config'
import { useKeptInAddress } from '@/common/keeping/useKeptInAddress'
import { onReturn } from '@/common/loading/onReturn'
import { TAB } from '@/features/ride/kinds'
import { readBooking } from '@/features/travel/bookingPages'
import { type OrderChoices, TAXI_GROUP } from '@/features/travel/order/order'
import { checkGroup, checkTimeChosen } from '@/features/travel/order/orderChecks'
import { useBookingStop } from '@/features/travel/order/useBookingStop'
import { useGroupAccount } from '@/features/travel/order/useGroupAccount'
import { useKeptRider } from '@/features/travel/order/useKeptRider'
import { useOrderSubmit } from '@/features/travel/order/useOrderSubmit'
import { useCarAndTime } from '@/features/travel/time/useCarAndTime'
import { useTravel } from '@/features/travel/useTravel'
import { onLoad, usePage } from '@/shell/lifecycle'
import { usePlaces } from './usePlaces'
import { useRoad } from './useRoad'

/** The settings until the operator's configuration has loaded, or if it never does. */
const USUAL_CONFIG: AppConfig = { isOpenGetOffAddress: 1, isOpenEstimatePrice: 0 }

type LinePlan = ReturnType<typeof createLinePlan>
const planKey: InjectionKey<LinePlan> = Symbol('linePlan')

function createLinePlan() {
  const page = usePage()
  const opened = readBooking(page)
  // An airport pick-up has a page of its own, so it counts as a ride for now here.
  const booking = { ...opened, tabIndex: opened.tabIndex === TAB.booked ? TAB.booked : TAB.now }
  const appointment = booking.tabIndex
  // The taxi map gives this page the places, the areas, the notices, and a check of the pick-up every 10 s.
  const travel = useTravel({ locates: false })
  const { notices, store } = travel
  const { notice, showNoticeModal } = notices
  const config = shallowRef(USUAL_CONFIG)

  const places = usePlaces(travel, booking)
  const road = useRoad(places, () => Number(config.value.isOpenEstimatePrice) === 1)
  const choices = useCarAndTime(appointment, {
    carKindId: page.query.carKindId,
    timePicker: booking.addressDetails.timePicker,
  })
  const { group, look: lookAtAccount } = useGroupAccount(page.query.isGroupOrder, async () => {
    config.value = (await store.getConfig(true)) ?? USUAL_CONFIG
    return config.value
  })
  const rider = computed({ get: () => store.vicariouCall, set: store.updateVicariouCall })
  const riderQuery = useKeptRider(rider)
  const stop = useBookingStop(appointment, showNoticeModal)

  const useTime = () => choices.timePicker.value.useTime
  const check = () =>
    checkGroup(group) ?? places.check() ?? (appointment === TAB.booked ? checkTimeChosen(useTime()) : undefined)
  const looks = () => [...places.looks(), stop.look(useTime()), lookAtAccount()]

  function orderChoices(): OrderChoices {
    const { title: toAddress, location } = places.dropOff.value
    const isOpenGetOffAddress = config.value.isOpenGetOffAddress ?? 0
    return {
      ...booking,
      pickup: places.pickup.value,
      dropOff: { toLat: location.lat, toLon: location.lng, toAddress, isOpenGetOffAddress },
      road: road.planData.value,
      isGroupOrder: group.order,
      groupId: TAXI_GROUP.red,
      carKind: choices.carKind.value,
      rider: rider.value,
      useTime: useTime(),
    }
  }

  const { isSending, handleSubOrder } = useOrderSubmit({
    ...booking,
    check,
    looks,
    choices: orderChoices,
    showNoticeModal,
  })

  useKeptInAddress(() => ({
    addressDetails: {
      ...travel.addressDetails.value,
      timePicker: appointment === TAB.booked ? choices.timePicker.value : undefined,
    },
    carKindId: choices.carKind.value.carKindId,
    isGroupOrder: group.show ? group.order : page.query.isGroupOrder,
    ...riderQuery(),
  }))

  onLoad(() => void stop.tell())
  onReturn(stop.ask)

  return { appointment, places, road, choices, group, stop, notice, isSending, handleSubOrder }
}

/**
 * The ride of the route plan, from its two places to its order. The components of the page find it by
 * `useLinePlanHere`.
 */
export function useLinePlan(): LinePlan {
  const plan = createLinePlan()
  provide(planKey, plan)
  return plan
}

export const useLinePlanHere = (): LinePlan => inject(planKey)!
