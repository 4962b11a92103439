import type { Id } from '@/common/api/call'
import { lifeStoreSelectByBusinessId } from '@/common/api/mall'
import { getUserLocation } from '@/common/util/location'

/** Where a merchant's goods can be picked up; with their distances, if the phone tells where it is. */
export async function getStoreList(businessId: Id) {
  const { longitude, latitude } = await getUserLocation()
  return (await lifeStoreSelectByBusinessId({ businessId, longitude, latitude })).data ?? []
}
