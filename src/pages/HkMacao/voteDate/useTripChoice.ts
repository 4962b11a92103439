import { computed, ref, shallowRef, watch } from 'vue'
import { sysExpressTrains } from '@/common/api/coach'
import { useKeptInAddress } from '@/common/keeping/useKeptInAddress'
import { onReturn } from '@/common/loading/onReturn'
import { useExtra } from '@/common/loading/useExtra'
import { signInUrl } from '@/common/opening/openPages'
import { useSecondTap } from '@/common/sending/useSecondTap'
import { laterOf, within } from '@/features/coach/days'
import { type Booking, type Journey, ROUND_TRIP, type Way } from '@/features/coach/journey'
import { logView } from '@/features/coach/logView'
import { useDaysOnSale } from '@/features/coach/useDaysOnSale'
import { onLoad, usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { useStore } from '@/store'
import { type Offer, isShortStay } from './trips'
import { useLeg } from './useLeg'

/** The choice of a trip, or of a trip out and then a trip back. */
export function useTripChoice({ orderType, citys, startTime, returnCitys, returnTime }: Journey) {
  const store = useStore()
  const page = usePage()
  const isSecondTap = useSecondTap()
  const stationList = useExtra(async () => (await sysExpressTrains()).data)
  const allDays = useDaysOnSale()

  const out = useLeg(citys, within(allDays.value, startTime), stationList.record)
  const back =
    orderType === ROUND_TRIP
      ? useLeg(returnCitys!, within(allDays.value, laterOf(returnTime!, startTime)), stationList.record)
      : undefined
  const way = ref<Way>('go')
  const goData = shallowRef<Offer>()
  const returnData = shallowRef<Offer>()
  const showTips = ref(false)

  const leg = computed(() => (way.value === 'return' ? back! : out))
  const days = computed(() => allDays.value.filter(({ date }) => way.value === 'go' || date >= out.date.value))

  // The sign-in returns to this page. Without the path it would end on the home tab, and the journey would be lost.
  const signIn = () => navigateTo(signInUrl(page.path))

  function continueSubmit() {
    showTips.value = false
    if (!store.isLogin) return signIn()
    const data: Booking = {
      goData: goData.value!,
      citys: out.ends.value,
      orderType,
      useDate: out.date.value,
      carType: out.carType.value,
      returnData: returnData.value,
      returnCitys: back?.ends.value,
    }
    return navigateTo(pageUrl('/pages/HkMacao/submitOrder', { data }))
  }

  function turnTo(next: Way) {
    way.value = next
    page.scroller?.scrollTo({ top: 0 })
  }

  function bookOut(trip: Offer) {
    goData.value = trip
    if (!back) return continueSubmit()
    turnTo('return')
    void back.search()
  }

  function bookBack(trip: Offer) {
    returnData.value = trip
    showTips.value = isShortStay(
      { date: out.date.value, time: goData.value!.upStationTime },
      { date: back!.date.value, time: trip.upStationTime },
    )
    if (!showTips.value) return continueSubmit()
  }

  // After the first tap the cards of the way back lie under the finger, so the second half of a double tap must be
  // ignored.
  function book(trip: Offer) {
    if (isSecondTap() || !leg.value.trips.record.value.includes(trip)) return
    if (!store.isLogin) return signIn()
    return way.value === 'go' ? bookOut(trip) : bookBack(trip)
  }

  /** Loads the trips again, since fares and seats may have changed while the form lay over this page. */
  async function renew() {
    if (way.value === 'return') void back!.search({ renews: true })
    await out.search({ renews: true })
    if (way.value === 'go') return
    const isChosen = ({ bookingCode, validNumber }: Offer) =>
      bookingCode === goData.value!.bookingCode && validNumber > 0
    const trip = out.trips.record.value.find(isChosen)
    if (trip) goData.value = trip
    else turnTo('go')
  }

  const editGo = () => isSecondTap() || turnTo('go')

  if (back) watch(out.date, (date) => (back.date.value = laterOf(back.date.value, date)))
  // After midnight yesterday's trip can't be booked any more, nor a return that belongs to it.
  watch(allDays, (days) => {
    const date = within(days, out.date.value)
    if (date === out.date.value) return
    showTips.value = false
    turnTo('go')
    out.setDate(date)
  })
  useKeptInAddress(() => ({
    data: {
      citys: out.ends.value,
      returnCitys: back?.ends.value,
      startTime: out.date.value,
      returnTime: back?.date.value,
      orderType,
    } satisfies Journey,
  }))
  onLoad(() => {
    logView(`HKMACAO_VOTEDATE_${orderType}`)
    void out.search()
  })
  onReturn(renew)

  return { way, out, leg, days, goData, showTips, book, editGo, continueSubmit }
}
