import { ref, shallowRef } from 'vue'
import { type AdvertRecord, advertList } from '@/common/api/notice'
import { ADVERT_VARIETY } from '@/common/const/advert'
import { useOwed } from '@/common/use/useOwed'

/** The banners and popups around a list of deals or goods. The popup shows once in a page's life. */
export function useListAdverts(adPage: string, isPlaced: (advert: AdvertRecord) => boolean = () => true) {
  const banners = shallowRef<AdvertRecord[]>([])
  const popups = shallowRef<AdvertRecord[]>([])
  const isPopupShown = ref(false)

  async function load() {
    const adverts = ((await advertList({ adPage })).data ?? []).filter(isPlaced)
    const ofKind = (kind: string) => adverts.filter(({ type }) => String(type) === kind)
    banners.value = ofKind(ADVERT_VARIETY.banner)
    popups.value = ofKind(ADVERT_VARIETY.popup)
    isPopupShown.value = popups.value.length > 0
  }

  useOwed([load])
  return { banners, popups, isPopupShown }
}
