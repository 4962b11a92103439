/*
 * Plays the banks and the wallet towards the passenger. A browser gets pages on which to pay or to
 * sign a contract, and the phone reports through one call what the banks' apps did. Either way the
 * id is looked up first, then `takeMoney` moves a payment on or `finish` settles a contract. The
 * state of a payment lives in its attempt, not here.
 */
import type { Calls } from '../business'
import { findOrder } from '../order/book'
import { bodyOf, ok, refuse } from '../reply'
import { type Attempt, attemptOf, signatureOf, takeMoney } from './attempts'
import { BANK, contractOf, finish } from './cards'

const UNKNOWN = '找不到此支付'
const NO_CONTRACT = '找不到此合約'

const page = (content: string) => `<!doctype html>
<html lang="zh-Hant">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>銀行 · Bank</title>
    <link rel="stylesheet" href="/sandbox/page.css" />
  </head>
  <body>
    <header><h1>銀行 · Bank</h1></header>
    <main><section>${content}</section></main>
  </body>
</html>`

/**
 * The amount always shows two decimals, so 48 reads MOP 48.00. The attempt's order must still
 * exist.
 */
const bill = ({ amount, orderId }: Attempt) => `<h2>MOP ${amount.toFixed(2)}</h2><p>${findOrder(orderId)!.number}</p>`
const button = (text: string) =>
  `<form method="post"><div class="row"><button class="main">${text}</button></div></form>`
const DONE = '付款完成，請返回應用。 Paid. Please go back to the app.'

const TERMS = `<h2>開通無感支付 · Pay without a tap</h2>
<p>授權 Quvano 在行程結束時從尾號 8821 的銀行卡扣款。<br />Let Quvano charge your card ending in 8821 as a ride ends.</p>`
const SIGNED = '簽約完成，請返回應用。 Signed. Please go back to the app.'

type Field = 'payOrderString' | 'prepayid' | 'sign' | 'preContractId' | 'ICBCParams' | 'tokenParams'
type Told = { operation: string; order: Partial<Record<Field, string>> }

/**
 * Text that isn't JSON gives an empty record instead of an error, and so does the text `null`,
 * since spreading null adds nothing. Callers can therefore take fields out at once and find them
 * undefined.
 */
function fieldsIn(text = ''): Record<string, string | undefined> {
  try {
    return { ...JSON.parse(text) }
  } catch {
    return {}
  }
}

/** The data with which a bank or the wallet was opened. The banks' apps get a JSON text, the wallet a record. */
const papersOf = ({ payOrderString, prepayid, sign }: Told['order'] = {}) =>
  payOrderString ? fieldsIn(payOrderString) : { prepayId: prepayid, sign }

/** The contract with which a bank's app was opened, if its data are right. */
function contractIn(operation: string, { preContractId = '', sign, ICBCParams, tokenParams }: Told['order'] = {}) {
  // This bank's data are plain fields, proved by a signature over the contract's id. The other
  // bank's come as JSON text, in `tokenParams` for `payMange` and in `ICBCParams` otherwise.
  if (operation === 'sendContract')
    return sign === signatureOf(preContractId) && contractOf(preContractId, BANK.taiFung)
  const { token, dse_locale } = fieldsIn(operation === 'payMange' ? tokenParams : ICBCParams)
  // Gives false for a wrong locale, which the caller treats like a contract that isn't found.
  return dse_locale === 'zh-CN' && contractOf(token, BANK.icbc)
}

/**
 * The banks and the wallet: the web page that a browser opens, and the call by which the phone reports what the banks'
 * apps have taken.
 */
export const bankCalls: Calls = (api) => {
  api.on(['GET', 'POST'], '/sandbox/bank/:id', (context) => {
    const attempt = attemptOf(context.req.param('id'))
    if (!attempt) return context.html(page(`<p>${UNKNOWN}</p>`), 404)
    // Opening the page only shows the bill; the form posts to the same address, and that takes the
    // money. `takeMoney` gives a text only if it refuses, so a second press shows its reason
    // instead of DONE. DONE doesn't prove a booking: a payment that is lost or that a partner's
    // switch ends shows it too.
    const rest =
      context.req.method === 'GET' ? button('付款 · Pay') : `<p role="status">${takeMoney(attempt) ?? DONE}</p>`
    return context.html(page(bill(attempt) + rest))
  })

  api.on(['GET', 'POST'], '/sandbox/bank/sign/:id', (context) => {
    const contract = contractOf(context.req.param('id'), BANK.china)
    if (!contract) return context.html(page(`<p>${NO_CONTRACT}</p>`), 404)
    // Reading the terms changes nothing; the contract is finished by the POST alone.
    if (context.req.method === 'GET') return context.html(page(TERMS + button('同意 · Agree')))
    finish(contract, true)
    return context.html(page(`${TERMS}<p role="status"><b>${SIGNED}</b></p>`))
  })

  api.post('/sandbox/paid', async (context) => {
    const { operation = '', order } = await bodyOf<Told>(context)
    // These two operations report a payment. Any other is taken to be about a contract and is
    // refused if its data lead to none.
    if (operation !== 'openPay' && operation !== 'requestPayment') {
      const contract = contractIn(operation, order)
      if (!contract) return refuse(context, NO_CONTRACT)
      // `payMange` passes false where the signing operations pass true.
      finish(contract, operation !== 'payMange')
      return ok(context)
    }
    const { prepayId, sign } = papersOf(order)
    const attempt = attemptOf(prepayId)
    // The attempt must be found before its signature can be worked out: for the id `ab12` the call
    // has to carry `signed-ab12`. An unknown id and a wrong signature get the same answer, and no
    // money is taken for either.
    const refusal = attempt && sign === signatureOf(attempt.id) ? takeMoney(attempt) : UNKNOWN
    return refusal ? refuse(context, refusal) : ok(context)
  })
}
