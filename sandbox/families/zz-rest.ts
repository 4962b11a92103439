import type { Family } from '../index'
import { account } from '../rest/account'
import type { Answers } from '../rest/answers'
import { campaigns } from '../rest/campaigns'
import { coach } from '../rest/coach'
import { deals } from '../rest/deals'
import { mall } from '../rest/mall'
import { messages } from '../rest/messages'
import { payments } from '../rest/payment'
import { purchase } from '../rest/purchase'
import { rides } from '../rest/rides'

const families: Answers[] = [account, campaigns, coach, deals, mall, messages, payments, purchase, rides]

/** "/order/payConfig" comes before "/order/:id", which would answer it too. */
const specificFirst = ([one]: [string, unknown], [other]: [string, unknown]) =>
  one.replaceAll(':', '~') < other.replaceAll(':', '~') ? -1 : 1

/** Plain answers, always the same, for calls that have no life yet. Whoever gives them one takes the plain answer away. */
const rest: Family = (api) => {
  for (const [line, answer] of families.flatMap((family) => Object.entries(family)).sort(specificFirst)) {
    const [method, path] = line.split(' ') as [string, string]
    api.on(method, `/prod-api${path}`, answer)
  }
}

export default rest
