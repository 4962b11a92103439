import { shallowRef } from 'vue'
import { type AdvertRecord, advertList } from '@/common/api/advert'
import { ADVERT_VARIETY, ORDER_LIST_BANNER_POSITION, QUVA_ADVERT_TYPE } from '@/common/const'
import { reloadQuietly } from '@/common/reloadQuietly'
import { LIST } from '@/features/order/lists'
import { onShow } from '@/shell/lifecycle'

const WITH_BANNER: string[] = [LIST.taxi, LIST.coach, LIST.deal]

const isTopBanner = ({ bannerPosition, type }: AdvertRecord) =>
  String(bannerPosition) === ORDER_LIST_BANNER_POSITION.top && String(type) === ADVERT_VARIETY.banner

/**
 * The adverts over a business's rows. They are only asked for when the tab shows: any later, they would push the rows away
 * under the finger.
 */
export function useBanners() {
  const banners = shallowRef<AdvertRecord[]>()

  async function load() {
    const { data } = await advertList({ adPage: QUVA_ADVERT_TYPE.ORDER_LIST })
    banners.value = (data ?? []).filter(isTopBanner)
  }

  onShow(() => void (banners.value ?? reloadQuietly(load)))
  return (business: string) => (WITH_BANNER.includes(business) && banners.value) || []
}
