import { computed, ref, shallowRef } from 'vue'
import { type AdvertRecord, advertList as askAdverts } from '@/common/api/advert'
import { ADVERT_VARIETY, QUVA_ADVERT_TYPE, TRAVEL_BANNER_POSITION } from '@/common/const/advert'
import { popupAdverts } from '@/features/travel/map/popupAdverts'

/** The page's banner, and the adverts that open over the page. */
export function useAdverts() {
  const advertList = shallowRef<AdvertRecord[]>([])
  const advertVisible = ref(false)
  const banners = computed(() =>
    advertList.value.filter(
      ({ type, bannerPosition }) =>
        String(type) === ADVERT_VARIETY.banner && String(bannerPosition) === TRAVEL_BANNER_POSITION.top,
    ),
  )
  const advertShowList = computed(() => popupAdverts(advertList.value))

  /** Loads the adverts. Without an answer there are none, and the request layer has reported the failure. */
  async function getAdvert() {
    const answer = await askAdverts({ adPage: QUVA_ADVERT_TYPE.CALL }).catch(() => null)
    if (!answer) return
    advertList.value = answer.data ?? []
    if (advertShowList.value.length > 0) advertVisible.value = true
  }

  return { banners, advertShowList, advertVisible, getAdvert }
}
