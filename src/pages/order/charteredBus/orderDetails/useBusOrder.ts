import { computed, ref, shallowRef, watch } from 'vue'
import { answerOf } from '@/common/answerOf'
import { type CharterBusOrder, charteredBus, getConfigByKey } from '@/common/api/bus'
import type { Id } from '@/common/api/call'
import { type Load, useLoadState } from '@/common/loading/loadState'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useExtra } from '@/common/loading/useExtra'
import { type Ask, usePolling } from '@/common/loading/usePolling'
import { deadlineOf, strToDate } from '@/common/time/date'
import { useCountdown } from '@/common/time/useCountdown'
import { stateOf } from '@/features/bus/states'

/** Milliseconds before each load, for the back end to catch up, and between two loads that wait for a payment. */
const BEFORE_LOAD = 800
const BETWEEN_LOADS = 1000

const interval = (asked: number) => BEFORE_LOAD + (asked > 0 ? BETWEEN_LOADS : 0)

/** The order and its countdown. It is loaded at each show, and only while the page shows. */
export function useBusOrder(id: Id) {
  const details = shallowRef<CharterBusOrder>()
  const { state: loadState, refusal, begin, end, endFailed } = useLoadState(() => details.value !== undefined)
  /** The passenger has changed the order, and the page still shows its old state. */
  const isOutdated = ref(false)
  const state = computed(() => details.value && stateOf(details.value))
  const payTimeLimit = useExtra(
    async () => (await answerOf(getConfigByKey({ searchKey: 'payTimeLimit' }))).data,
    computed(() => state.value?.isUnpaid ?? false),
  )
  let awaitsPayment = false
  let hasDeparted = false

  async function step(ask: Ask) {
    const { data } = await ask(() => answerOf(charteredBus({ id })))
    if (!data) end()
    if (!data) return details.value !== undefined
    details.value = data
    isOutdated.value = false
    if (!state.value?.isUnpaid) awaitsPayment = false
    return awaitsPayment
  }

  // An existing order is loaded until it comes. Otherwise the page would offer steps that are over.
  const again = usePolling(step, { interval })
  const first = usePolling(
    async (ask) => {
      if (await step(ask)) again.start({ isLater: true })
      return false
    },
    { interval, stopsOnFailure: true, onFailure: endFailed },
  )

  function load({ isQuiet = false } = {}) {
    begin()
    ;(details.value ? again : first).start({ isLater: true, isQuiet })
  }

  const deadline = computed(() => {
    const [order, minutes] = [details.value, payTimeLimit.record.value]
    if (state.value?.isArranged && order?.useTime) return strToDate(order.useTime).getTime()
    return state.value?.isUnpaid ? deadlineOf(order!.createTime, String(minutes)) : NaN
  })
  const clock = useCountdown(
    () => deadline.value,
    () => {
      // At the pick-up the order is loaded once. The hire may then go on for days, so nothing more is loaded by itself.
      if (state.value?.isArranged && hasDeparted) return
      hasDeparted = !!state.value?.isArranged
      load()
    },
  )
  const countdown = computed(() => (Number.isNaN(deadline.value) ? '' : clock.left.value.countdown))

  watch([details, deadline], () => (Number.isNaN(deadline.value) ? clock.stop() : clock.start()))
  // After the first load, a failure matters only if the passenger has changed the order.
  onShowOrChange(() => load({ isQuiet: loadState.value !== 'waiting' && !isOutdated.value && !awaitsPayment }))

  return {
    details,
    state,
    loading: { state: loadState, refusal, retry: () => load() } satisfies Load,
    isOutdated,
    countdown,
    load: () => load(),
    loadChanged() {
      isOutdated.value = true
      load()
    },
    /** Makes the next load, and that of each return to the page, repeat until the order is no longer unpaid. */
    awaitPayment: () => void (awaitsPayment = true),
  }
}

export type BusOrder = ReturnType<typeof useBusOrder>
