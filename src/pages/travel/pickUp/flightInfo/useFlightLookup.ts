import { ref, shallowRef } from 'vue'
import { sysAppPlatformWithdrawal } from '@/common/api/notice'
import { type FlightInfo, queryFlightInfo } from '@/common/api/taxi'
import { STORE_HISTORY } from '@/common/const/common'
import { inTime } from '@/common/use/inTime'
import { useNewest } from '@/common/use/useNewest'
import { useReply } from '@/common/use/useReply'
import { alert } from '@/common/util/toast'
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
  const days = shallowRef<FlightDay[]>([])
  const day = shallowRef<FlightDay>()
  const isSearching = ref(false)
  /** The flights with their date. They stay when the search for another day fails. */
  const found = shallowRef<{ date?: string; flights: FlightInfo[] }>()

  async function loadDays() {
    const [stop, config] = await Promise.all([
      soon(() => sysAppPlatformWithdrawal({ type: 1, businessType: 'CALL_IMMEDIATELY' })),
      soon(store.getConfig),
    ])
    days.value = flightDays(config?.flightOrderTimeDelayMax, stop?.data)
    day.value = days.value[0]
  }
  const daysAreKnown = loadDays()

  function clear() {
    newest.drop()
    isSearching.value = false
    found.value = undefined
  }

  async function query() {
    const number = search.value
    if (!number) {
      clear()
      return alert(t('travel.pickUp_flightInfo.tip.flightInformation'))
    }
    isSearching.value = true
    await newest(daysAreKnown)
    const { dates: searchDate = '', date } = day.value ?? {}
    const answer = await newest(queryFlightInfo({ searchDate, search: number })).catch(() => null)
    isSearching.value = false
    if (answer?.code !== 200) return
    const flights = (answer.data ?? []).filter(isFlight)
    found.value = flights.length > 0 ? { date, flights } : undefined
    if (!found.value) alert(t('travel.pickUp_flightInfo.tip.noFlightInformation'))
  }

  function queryDay(chosen: FlightDay) {
    day.value = chosen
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

  return { search, days, day, isSearching, found, history, query, queryDay, queryNumber, clear, choose }
}
