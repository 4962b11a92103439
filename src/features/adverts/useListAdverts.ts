import { computed, ref, shallowRef, watch } from 'vue'
import { type AdvertRecord, advertList } from '@/common/api/advert'
import { ADVERT_VARIETY } from '@/common/const/advert'
import { useOwed } from '@/common/use/useOwed'
import type { UpperParts } from '@/common/use/useUpperParts'

/** The banners and popups around a list of deals or goods. The popup shows once while the page is open. */
export function useListAdverts(
  adPage: string,
  upper: UpperParts,
  isPlaced: (advert: AdvertRecord) => boolean = () => true,
) {
  const placed = shallowRef<AdvertRecord[]>([])
  const isPopupShown = ref(false)

  async function load() {
    placed.value = ((await advertList({ adPage })).data ?? []).filter(isPlaced)
  }

  const adverts = upper.hold(placed, useOwed([load]))
  const ofKind = (kind: string) => computed(() => adverts.value.filter(({ type }) => String(type) === kind))
  const [banners, popups] = [ofKind(ADVERT_VARIETY.banner), ofKind(ADVERT_VARIETY.popup)]
  watch(adverts, () => (isPopupShown.value = popups.value.length > 0))

  return { banners, popups, isPopupShown }
}
