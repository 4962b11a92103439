import type { Id } from '@/common/api/call'
import { lifeStoreSelectByBusinessId } from '@/common/api/mall'
import type { Place } from '@/common/use/useNearby'

/** Where a merchant's goods can be picked up; with their distances from a place that is known. */
export const getStoreList = async (businessId: Id, place: Place) =>
  (await lifeStoreSelectByBusinessId({ businessId, ...place })).data ?? []
