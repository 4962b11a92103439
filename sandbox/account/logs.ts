import type { Calls } from '../business'
import { ok } from '../reply'

/** The app's reports on its use. No screen reads them, so nothing is kept. */
export const logCalls: Calls = (api) => {
  api.post('/prod-api/app/customerLog/add', (context) => ok(context))
  api.post('/prod-api/app/bizLifeMaterialDistributorOpenLog/add', (context) => ok(context))
}
