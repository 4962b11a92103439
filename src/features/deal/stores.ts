import type { SaleStore } from '@/common/api/deals'
import type { LifeStore } from '@/common/api/purchase'
import { type MapDestination, goThirdAppMap } from '@/common/phone/mapApps'
import { t } from '@/locale'
import { navigateTo, pageUrl } from '@/shell/navigation'

const KILOMETRE = 1000

/** "距您350米" or "1.5 km from you". Empty if the distance isn't known. */
export function distanceText({ distance }: Pick<LifeStore, 'distance'>, gap = ''): string {
  if (!distance) return ''
  const length =
    distance < KILOMETRE
      ? `${distance}${t('life.common.meter')}`
      : `${(distance / KILOMETRE).toFixed(1)}${t('life.common.kilometre')}`
  return `${t('life.common.distance')}${gap}${length}`
}

export const openStore = ({ storeId }: SaleStore) =>
  navigateTo(pageUrl('/pages/life/purchase/storeDetail', { storeId }))

/** Opens a map app on the way to a store. The map app itself knows where the phone is. */
export const navigateToStore = (store: MapDestination) => goThirdAppMap(store)
