import { computed, ref, watch } from 'vue'
import { type AdvertRecord, advertList } from '@/common/api/advert'
import { ADVERT_VARIETY } from '@/common/const/advert'
import { useExtra } from '@/common/loading/useExtra'
import type { UpperParts } from '@/common/loading/useUpperParts'

/** The banners and popups around a list of deals or goods. The popup shows once while the page is open. */
export function useListAdverts(
  adPage: string,
  upper: UpperParts,
  isPlaced: (advert: AdvertRecord) => boolean = () => true,
) {
  const isPopupShown = ref(false)
  const placed = useExtra(async () => ((await advertList({ adPage })).data ?? []).filter(isPlaced))
  const adverts = upper.hold(placed.record, placed)
  const ofKind = (kind: string) => computed(() => (adverts.value ?? []).filter(({ type }) => String(type) === kind))
  const [banners, popups] = [ofKind(ADVERT_VARIETY.banner), ofKind(ADVERT_VARIETY.popup)]
  watch(adverts, () => (isPopupShown.value = popups.value.length > 0))

  return { banners, popups, isPopupShown }
}
