import { computed, ref, shallowRef } from 'vue'
import type { AppConfig } from '@/common/api/config'
import { type PlatformWithdrawal, sysAppPlatformWithdrawal } from '@/common/api/notice'
import { type FlightInfo, queryFlightInfo } from '@/common/api/taxi'
import { STORE_HISTORY } from '@/common/const/common'
import { useReply } from '@/common/keeping/useReply'
import { inTime } from '@/common/loading/inTime'
import { useNewest } from '@/common/loading/useNewest'
import { alert } from '@/common/showing/toast'
import { useToday } from '@/common/time/useToday'
import { isFlight } from '@/features/travel/time/flight'
import { t } from '@/locale'
import { useStore } from '@/store'
import { useHistory } from '@/store/useHistory'
import { type FlightDay, flightDays } from './days'

/** Makes a call that the days can do without. Each search waits for the days. */
const soon = <Answer>(ask: () => Promise<Answer>) => inTime(ask, { isQuiet: true }).catch(() => null)

/** Finds the flight that a taxi is to meet, and hands it to the page that has asked. */
export function useFlightLookup() {
  const store = useStore()
  const [newest, answer] = [useNewest(), useReply()]
  const history = useHistory<string>(STORE_HISTORY.FLIGHT_HISTORY)

  const search = ref('')
  const today = useToday()
  /** Undefined until the back end has answered, or hasn't for too long. */
  const limits = shallowRef<{ config?: AppConfig | null; stop?: PlatformWithdrawal | null }>()
  const days = computed(() => {
    const { config, stop } = limits.value ?? {}
    return limits.value ? flightDays(today.value, config?.flightOrderTimeDelayMax, stop) : []
  })
  const chosenDate = ref<string>()
  /** The first day, until the passenger chooses one. Once that is over, none is chosen. */
  const day = computed(() =>
    chosenDate.value ? days.value.find(({ dates }) => dates === chosenDate.value) : days.value[0],
  )
  const isDayOver = computed(() => Boolean(chosenDate.value) && !day.value)
  const isSearching = ref(false)
  /** The flights of the last good search. They stay when the search for another day fails. */
  const answered = shallowRef<{ day?: FlightDay; flights: FlightInfo[] }>()
  const found = computed(() => {
    const isOver = answered.value?.day && answered.value.day.dates < today.value
    return isOver ? undefined : answered.value
  })

  async function loadDays() {
    const [stop, config] = await Promise.all([
      soon(() => sysAppPlatformWithdrawal({ type: 1, businessType: 'CALL_IMMEDIATELY' })),
      soon(store.getConfig),
    ])
    limits.value = { config, stop: stop?.data }
  }
  const daysAreKnown = loadDays()

  function clear() {
    newest.drop()
    isSearching.value = false
    answered.value = undefined
  }

  async function query() {
    const number = search.value
    if (!number) {
      clear()
      return alert(t('travel.pickUp_flightInfo.tip.flightInformation'))
    }
    if (isDayOver.value) return alert(t('travel.confirmCar_flight.flightTime'))
    isSearching.value = true
    await newest(daysAreKnown)
    const asked = day.value
    const answer = await newest(queryFlightInfo({ searchDate: asked?.dates ?? '', search: number })).catch(() => null)
    isSearching.value = false
    if (answer?.code !== 200) return
    const flights = (answer.data ?? []).filter(isFlight)
    answered.value = flights.length > 0 ? { day: asked, flights } : undefined
    if (!answered.value) alert(t('travel.pickUp_flightInfo.tip.noFlightInformation'))
  }

  function queryDay(chosen: FlightDay) {
    chosenDate.value = chosen.dates
    return query()
  }

  function queryNumber(number: string) {
    search.value = number
    return query()
  }

  function choose(flight: FlightInfo) {
    history.add(flight.flightNo)
    return answer('flightUpdate', { flight })
  }

  return { search, days, day, isDayOver, isSearching, found, history, query, queryDay, queryNumber, clear, choose }
}
