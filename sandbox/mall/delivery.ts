import type { Calls } from '../business'
import { placeOf, shownStore, stores } from '../deal/stores'
import { lacking, ok, refuseLacking } from '../reply'
import { businessConfigOf } from './catalogue'

export const deliveryCalls: Calls = (api) => {
  api.get('/prod-api/app/bizLifeMaterialBusinessConfig/listByBusinessId', (context) => {
    const ids = context.req.query('businessIds')
    return ids ? ok(context, ids.split(',').map(Number).map(businessConfigOf)) : refuseLacking(context, 'businessIds')
  })

  // The nearest first; null for a merchant without a store.
  api.get('/prod-api/app/life/store/selectByBusinessId', (context) => {
    const query = context.req.query()
    if (lacking(query, ['businessId'])) return refuseLacking(context, 'businessId')
    const found = stores
      .filter(({ businessId }) => businessId === Number(query.businessId))
      .map((store) => shownStore(store, placeOf(query)))
      .sort((one, other) => (one.distance ?? 0) - (other.distance ?? 0))
    return ok(context, found.length > 0 ? found : null)
  })
}
