import { shallowRef } from 'vue'
import { type AdvertQuery, type AdvertRecord, advertList } from '@/common/api/advert'
import { TRAVEL_BANNER_POSITION } from '@/common/const/advert'
import { isSite } from '@/features/travel/bookingPages'
import { onLoad } from '@/shell/lifecycle'
import type { Places } from './usePlaces'

/** The adverts for the places with which the page was opened. */
export function useAdverts({ pickup, dropOff }: Places) {
  const [start, end] = [pickup.value, dropOff.value].map((site) => (isSite(site) ? site.location : undefined))
  const advertParams: AdvertQuery = {
    adPage: 'call_confirm',
    startLongitude: start?.lng,
    startLatitude: start?.lat,
    endLongitude: end?.lng,
    endLatitude: end?.lat,
  }
  const middleAdvertList = shallowRef<AdvertRecord[]>([])

  onLoad(async () => {
    const answer = await advertList(advertParams).catch(() => null)
    const rows = answer?.data ?? []
    middleAdvertList.value = rows.filter(({ bannerPosition }) => String(bannerPosition) === TRAVEL_BANNER_POSITION.map)
  })

  return { advertParams, middleAdvertList }
}
