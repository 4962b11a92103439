import type { Calls } from '../business'
import { ok } from '../reply'

/** What the app reports of its use. No screen reads it again, so nothing is kept. */
export const logCalls: Calls = (api) => {
  api.post('/prod-api/app/customerLog/add', (context) => ok(context))
  api.post('/prod-api/app/bizLifeMaterialDistributorOpenLog/add', (context) => ok(context))
}
