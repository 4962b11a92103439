import { ref, shallowRef } from 'vue'
import { type AdvertRecord, advertList } from '@/common/api/notice'
import { ADVERT_VARIETY, QUVA_ADVERT_TYPE } from '@/common/const/advert'
import { useOwed } from '@/common/use/useOwed'

const isBanner = ({ type, bannerPosition }: AdvertRecord) => type === ADVERT_VARIETY.banner && bannerPosition === '1'
/** Compared as numbers: an empty position counts as 0. */
const isPopup = ({ type, bannerPosition }: AdvertRecord) =>
  Number(type) === Number(ADVERT_VARIETY.popup) && Number(bannerPosition) === 0

/** The adverts around the deals. The popup shows once in a page's life. */
export function useAdverts() {
  const banners = shallowRef<AdvertRecord[]>([])
  const popups = shallowRef<AdvertRecord[]>([])
  const isPopupShown = ref(false)

  async function load() {
    const adverts = (await advertList({ adPage: QUVA_ADVERT_TYPE.LIFE })).data ?? []
    banners.value = adverts.filter(isBanner)
    popups.value = adverts.filter(isPopup)
    isPopupShown.value = popups.value.length > 0
  }

  useOwed([load])
  return { banners, popups, isPopupShown }
}
