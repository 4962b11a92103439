import type { Id } from '@/common/api/call'
import { lifeStoreSelectByBusinessId } from '@/common/api/mall'
import type { Place } from '@/common/loading/useNearby'

/** The stores where a merchant's goods can be picked up. If the passenger's place is known, they have distances. */
export const getStoreList = async (businessId: Id, place: Place) =>
  (await lifeStoreSelectByBusinessId({ businessId, ...place })).data ?? []
