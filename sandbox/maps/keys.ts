import type { Calls } from '../business'
import { ok } from '../reply'
import { slice } from '../world'

/** The keys that the back end lends the app, by the kind of request. */
const MAP_KEYS: Record<string, { keyValue: string; mapType: string }[]> = {
  CALL_LBS: [
    { keyValue: 'sandbox-lbs-1', mapType: 'AMap' },
    { keyValue: 'sandbox-lbs-2', mapType: 'AMap' },
  ],
  CALL_SEARCH: [
    { keyValue: 'sandbox-search-1', mapType: 'AMap' },
    { keyValue: 'sandbox-search-2', mapType: 'Tencent' },
    { keyValue: 'sandbox-search-3', mapType: 'AMap' },
  ],
}

/** The key that signs Tencent requests: the configuration's `tencentMapkey`. */
export const SIGNING_KEY = 'sandbox-signing'
/** The keys that are accepted, among them the app's own one from its .env file. */
export const SIGNING_KEYS = [SIGNING_KEY, 'sandbox-signing-default']

/** The keys that are used up for today. */
export const spentMapKeys = slice<string[]>('spentMapKeys', () => [])

/** Lends the app keys for the two map services. */
export const keyCalls: Calls = (api) => {
  api.get('/prod-api/app/sysMapManage/list', (context) =>
    ok(context, MAP_KEYS[context.req.query('businessType') ?? ''] ?? []),
  )
  api.put('/sandbox/spent-map-keys', async (context) => {
    spentMapKeys().splice(0, Infinity, ...(await context.req.json<string[]>()))
    return ok(context)
  })
}
