import { shallowRef } from 'vue'
import { type AdvertRecord, advertList } from '@/common/api/advert'
import { ADVERT_VARIETY, PAY_SUCCESS_BANNER_POSITION, QUVA_ADVERT_TYPE } from '@/common/const/advert'

const isBanner = ({ type, bannerPosition }: AdvertRecord) =>
  String(type) === ADVERT_VARIETY.banner && String(bannerPosition) === PAY_SUCCESS_BANNER_POSITION.bottom

/** The banners under "Payment success". */
export function useSuccessAdverts() {
  const adverts = shallowRef<AdvertRecord[]>([])

  async function load() {
    const answer = await advertList({ adPage: QUVA_ADVERT_TYPE.PAY_SUCCESS }).catch(() => null)
    adverts.value = (answer?.data ?? []).filter(isBanner)
  }

  return { adverts, load }
}
