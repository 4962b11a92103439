/*
 * Lets the app read a partner's transaction and check a partner's code, and offers buttons that
 * open a transaction and lead to its payment page.
 */
import type { Business, Calls } from '../business'
import { bodyOf, lacking, ok, refuseLacking } from '../reply'
import { deadline, openTransaction, result, shownTransaction, transactions } from './transactions'

const calls: Calls = (api) => {
  api.get('/prod-api/app/sysThirdPartyOrder/getTransactionInfo/:id', transactions.answer(shownTransaction))
  // Only the presence of both fields is checked; any `appId` with any `code` passes.
  api.post('/prod-api/app/config/checkAppCode', async (context) => {
    const missing = lacking(await bodyOf(context), ['appId', 'code'])
    return missing ? refuseLacking(context, missing) : ok(context)
  })
}

export default {
  title: 'Partners’ payments',
  calls,
  switches: [result, deadline],
  buttons: [
    { name: 'partner.noodles', title: 'Noodles for MOP 48', press: (who) => openTransaction(who, 'NOODLES', 48) },
    { name: 'partner.taxi', title: 'An ordinary taxi’s fare', press: (who) => openTransaction(who, 'KESTO', 52.5) },
  ],
} satisfies Business
