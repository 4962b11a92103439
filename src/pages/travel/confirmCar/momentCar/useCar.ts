import { computed, shallowRef } from 'vue'
import { carKindRow } from '@/features/travel/carKinds'
import { TAXI_GROUP } from '@/features/travel/order'
import { t } from '@/locale'
import { showActionSheet } from '@/shell/actionSheet'
import { useStore } from '@/store'
import { offeredKinds } from './ride'

/** Which taxis may come: their colours and their kind. `onKind` hears of each choice of a kind, also of the same. */
export function useCar(tabIndex: number, onKind: (carKindId: number) => void) {
  const offeredColours: number[] = useStore().hasBlueTaxi ? [TAXI_GROUP.red, TAXI_GROUP.blue] : [TAXI_GROUP.red]
  const colours = shallowRef(offeredColours)
  const kind = shallowRef(carKindRow(tabIndex))
  const carKindArray = computed(() => offeredKinds(tabIndex, colours.value))

  function checkboxChange(colour: number) {
    const others = colours.value.filter((ticked) => ticked !== colour)
    colours.value = others.length < colours.value.length ? others : [...others, colour]
    if (!carKindArray.value.includes(kind.value)) kind.value = carKindRow(tabIndex)
  }

  async function selectMode() {
    const rows = carKindArray.value
    const row = rows[await showActionSheet({ items: rows.map(({ i18n }) => t(i18n)) })]
    if (!row) return
    kind.value = row
    onKind(row.value)
  }

  return { offeredColours, colours, kind, checkboxChange, selectMode }
}
