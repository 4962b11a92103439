import { type Ref, computed, readonly, ref, watch } from 'vue'
import type { Id } from '@/common/api/call'
import type { AppConfig } from '@/common/api/config'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { strToDate } from '@/common/time/date'
import { ownKey } from '@/common/token'
import { getStorage, setStorage } from '@/platform/storage'
import { onHide, onShow, usePage } from '@/shell/lifecycle'
import { type NoCarType, noCarDue } from './noCar'
import { phaseOf } from './states'
import type { Order } from './useOrder'
import { useStopwatch } from './useStopwatch'

/** The search clock of a ride for now, and the popup that it raises when no car is found. */
export function useNoCar({ record }: Order, appConfig: Readonly<Ref<AppConfig>>) {
  const page = usePage()
  const type = ref<NoCarType>(0)
  const alsoCalledKey = ownKey('alsoCalledRide')
  /**
   * The order beside which an ordinary taxi was called. It is stored, so that a second one isn't offered when the page
   * opens again.
   */
  const alsoCalledId = ref(getStorage(alsoCalledKey))
  const isAlsoCalled = computed(() => !!record.value && alsoCalledId.value === String(record.value.id))
  let isCarFound = false
  let isEnding = false
  /** The passenger left the page during the search and hasn't seen the search since. */
  let wasAway = false
  const calledAt = ref<number>()

  const isFinding = computed(() => !!record.value && phaseOf(record.value) === 'finding')
  const { seconds, read } = useStopwatch(() => (isFinding.value ? calledAt.value : undefined))

  function raise(before: number) {
    if (!isFinding.value || isCarFound || isEnding || record.value!.isShare) return
    const tick = { before, seconds: seconds.value, cameBack: wasAway, isAlsoCalled: isAlsoCalled.value }
    type.value = noCarDue(appConfig.value, tick) || type.value
  }

  function close() {
    type.value = 0
    wasAway = !page.visible.value
  }

  /** Notes that the search is over before the order says so, so that no popup comes in between. */
  function noteCar(isFound: boolean) {
    isCarFound = isFound
    if (isFound) close()
  }

  /**
   * Runs a step that ends the search. The popup closes, and none comes during the step. If the step fails and the search
   * goes on, the popup returns, so that the passenger can choose again.
   */
  async function whileEnding(step: () => Promise<unknown>) {
    const [shown, id] = [type.value, record.value?.id]
    close()
    isEnding = true
    try {
      await step()
    } catch (failure) {
      if (isFinding.value && !isCarFound && record.value?.id === id) type.value = shown
      throw failure
    } finally {
      isEnding = false
    }
  }

  function noteAlsoCalled(id: Id) {
    alsoCalledId.value = String(id)
    setStorage(alsoCalledKey, alsoCalledId.value)
  }

  watch(record, (order, earlier) => {
    const isAnother = order!.id !== earlier?.id
    if (isAnother || !isFinding.value) close()
    // A passenger who opens the page during the search may have missed the last notice.
    if (!earlier) wasAway = true
    // On a phone whose clock is behind, the call would lie ahead: the count then begins now, and never goes back.
    const times = [strToDate(order!.createTime).getTime(), isAnother ? NaN : calledAt.value!, Date.now()]
    calledAt.value = Math.min(...times.filter(Number.isFinite))
  })
  watch(seconds, (_, before) => raise(before))

  onHide(() => (wasAway ||= record.value?.status === ORDER_STATUS.submitSuccess))
  onShow(() => {
    read()
    raise(seconds.value)
    wasAway = false
  })

  return { seconds, type: readonly(type), isAlsoCalled, noteAlsoCalled, noteCar, whileEnding, close }
}

export type NoCar = ReturnType<typeof useNoCar>
