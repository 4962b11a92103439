import { type Ref, readonly, ref, watch } from 'vue'
import { type DispatchSearchResult, scheduleSearch, tolvikOrderSearch } from '@/common/api/dispatch'
import { usePolling } from '@/common/loading/usePolling'
import { isOrdinaryTaxi, isTaken, namesCar } from './dispatch'
import type { Phase } from './states'
import type { NoCar } from './useNoCar'
import type { Order } from './useOrder'
import type { OrdinaryTaxi } from './useOrdinaryTaxi'

type Parts = { order: Order; phase: Readonly<Ref<Phase | undefined>>; noCar: NoCar; ordinaryTaxi: OrdinaryTaxi }

/** Asks the dispatch whether a car has taken the order: often for a ride now, less often for a booked one. */
export function useSearch({ order, phase, noCar, ordinaryTaxi }: Parts) {
  const key = () => ({ orderId: order.telecallOrderNo.value })
  /** The last plate that the dispatch has named for this order. An answer without a plate doesn't remove it. */
  const plate = ref<string>()

  function takeCar(result: DispatchSearchResult): boolean {
    const isFound = isTaken(result)
    noCar.noteCar(isFound)
    if (!isFound) return false
    if (isOrdinaryTaxi(result)) ordinaryTaxi.followRide(result.id)
    else order.refresh()
    return true
  }

  const forNow = usePolling(
    async (ask) => {
      takeCar((await ask(() => tolvikOrderSearch(key()))).data)
      return phase.value === 'finding'
    },
    { interval: 2000, whileHidden: true },
  )

  const forLater = usePolling(
    async (ask) => {
      const { data } = await ask(() => scheduleSearch(key()))
      if (!namesCar(data)) return
      plate.value = data.carList?.[0]?.carNum || plate.value
      order.refresh()
    },
    { interval: 5000, whileHidden: true },
  )

  watch([phase, order.telecallOrderNo], ([now, number], [before, earlierNumber]) => {
    if (number !== earlierNumber) plate.value = undefined
    // The order has ended, perhaps because an ordinary taxi has taken it over. One more question tells.
    const mayBeTakenOver = now === 'final' && (before === 'finding' || noCar.isAlsoCalled.value)
    if (now === 'finding' || mayBeTakenOver) forNow.start()
    else forNow.stop()
    if (now === 'booked') forLater.start()
    else forLater.stop()
  })

  return {
    plate: readonly(plate),
    /** Asks once, now, whether a car has taken the ride. */
    findsCar: async () => takeCar((await tolvikOrderSearch(key())).data),
  }
}

export type Search = ReturnType<typeof useSearch>
