import { computed, shallowRef } from 'vue'
import { toggled } from '@/common/text/list'
import { getBlueTaxi } from '@/features/travel/order/blueTaxi'
import { carKindRow } from '@/features/travel/order/carKinds'
import { TAXI_GROUP } from '@/features/travel/order/order'
import { t } from '@/locale'
import { showActionSheet } from '@/shell/actionSheet'
import { onLoad } from '@/shell/lifecycle'
import { useStore } from '@/store'
import { offeredKinds } from './ride'

/** The choices from before a reload. */
type Chosen = { carKindId?: string; colours?: string }

/**
 * The colours and the kind of the taxis that may come. `onKind` is called at each choice of a kind, even of the same
 * one.
 */
export function useCar(tabIndex: number, chosen: Chosen, onKind: (carKindId: number) => void) {
  const store = useStore()
  const offeredColours = computed((): number[] =>
    store.hasBlueTaxi ? [TAXI_GROUP.red, TAXI_GROUP.blue] : [TAXI_GROUP.red],
  )
  const ticked = shallowRef(chosen.colours?.split(',').map(Number) ?? offeredColours.value)
  const colours = computed(() => ticked.value.filter((colour) => offeredColours.value.includes(colour)))
  const kind = shallowRef(carKindRow(tabIndex, chosen.carKindId))
  const carKindArray = computed(() => offeredKinds(tabIndex, colours.value))

  function checkboxChange(colour: number) {
    ticked.value = toggled(colours.value, colour)
    if (!carKindArray.value.includes(kind.value)) kind.value = carKindRow(tabIndex)
  }

  async function selectMode() {
    const rows = carKindArray.value
    const row = rows[await showActionSheet({ items: rows.map(({ i18n }) => t(i18n)) })]
    if (!row) return
    kind.value = row
    onKind(row.value)
  }

  // The home tab loads this too, but it hasn't been open after a reload or a link.
  onLoad(() => getBlueTaxi().catch(() => {}))

  return { offeredColours, colours, kind, checkboxChange, selectMode }
}
