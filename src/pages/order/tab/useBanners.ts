import { shallowRef } from 'vue'
import { type AdvertRecord, advertList } from '@/common/api/advert'
import { ADVERT_VARIETY, ORDER_LIST_BANNER_POSITION, QUVA_ADVERT_TYPE } from '@/common/const'
import { rethrowBug } from '@/common/sending/rethrowBug'
import { LIST } from '@/features/order/lists'
import { onShow } from '@/shell/lifecycle'

const WITH_BANNER: string[] = [LIST.taxi, LIST.coach, LIST.deal]

const isTopBanner = ({ bannerPosition, type }: AdvertRecord) =>
  String(bannerPosition) === ORDER_LIST_BANNER_POSITION.top && String(type) === ADVERT_VARIETY.banner

/** The adverts over a business's rows. */
export function useBanners() {
  const banners = shallowRef<AdvertRecord[]>()
  onShow(() => {
    if (banners.value) return
    advertList({ adPage: QUVA_ADVERT_TYPE.ORDER_LIST }).then(
      ({ data }) => (banners.value = (data ?? []).filter(isTopBanner)),
      rethrowBug,
    )
  })
  return (business: string) => (WITH_BANNER.includes(business) && banners.value) || []
}
