import type { Business, Calls } from '../business'
import { deadline, openTransaction, result, shownTransaction, transactions } from './transactions'

const calls: Calls = (api) => {
  api.get('/prod-api/app/sysThirdPartyOrder/getTransactionInfo/:id', transactions.answer(shownTransaction))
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
