import { sandbox } from '../sandbox/index'
import { type Customer, customerByPhone, newToken } from '../sandbox/passengers'

export const passengerWith = (phone: string) => customerByPhone({ phone, phoneAreaCode: '00853' })

/**
 * Calls the sandbox as the app of this passenger would, without a browser. A path is relative to the app's own unless
 * it begins with "/".
 */
export async function askAs(who: Customer, path: string, body?: object, method = body ? 'POST' : 'GET') {
  const headers = { authorization: newToken(who), 'content-type': 'application/json' }
  const address = path.startsWith('/') ? path : `/prod-api/app/${path}`
  return (await sandbox.request(address, { method, headers, body: JSON.stringify(body) })).json()
}
