import { sandbox } from '../sandbox/index'
import { type Customer, customerByPhone, newToken } from '../sandbox/passengers'

export const passengerWith = (phone: string) => customerByPhone({ phone, phoneAreaCode: '00853' })

/** Calls the sandbox as this passenger's app would, without a browser. A path is one under the app's own, unless it begins with "/". */
export async function askAs(who: Customer, path: string, body?: object, method = body ? 'POST' : 'GET') {
  const headers = { authorization: newToken(who), 'content-type': 'application/json' }
  const address = path.startsWith('/') ? path : `/prod-api/app/${path}`
  return (await sandbox.request(address, { method, headers, body: JSON.stringify(body) })).json()
}
