import type { Calls } from '../business'
import { findOrder } from '../order/book'
import { bodyOf, ok, refuse } from '../reply'
import { type Attempt, attemptOf, signatureOf, takeMoney } from './attempts'

const UNKNOWN = '找不到此支付'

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

const bill = ({ amount, orderId }: Attempt) => `<h2>MOP ${amount.toFixed(2)}</h2><p>${findOrder(orderId)!.number}</p>`
const BUTTON = '<form method="post"><div class="row"><button class="main">付款 · Pay</button></div></form>'
const DONE = '付款完成，請返回應用。 Paid. Please go back to the app.'

type Told = { operation: string; order: { payOrderString?: string; prepayid?: string; sign?: string } }

/** The banks' apps are handed a JSON text, the wallet a record. */
function papersOf({ payOrderString, prepayid, sign }: Told['order'] = {}): { prepayId?: string; sign?: string } {
  try {
    return payOrderString ? { ...JSON.parse(payOrderString) } : { prepayId: prepayid, sign }
  } catch {
    return {}
  }
}

/** The banks and the wallet: the page that a browser opens, and the ear for what the phone's apps have taken. */
export const bankCalls: Calls = (api) => {
  api.on(['GET', 'POST'], '/sandbox/bank/:id', (context) => {
    const attempt = attemptOf(context.req.param('id'))
    if (!attempt) return context.html(page(`<p>${UNKNOWN}</p>`), 404)
    const rest = context.req.method === 'GET' ? BUTTON : `<p role="status">${takeMoney(attempt) ?? DONE}</p>`
    return context.html(page(bill(attempt) + rest))
  })

  api.post('/sandbox/paid', async (context) => {
    const { operation, order } = await bodyOf<Told>(context)
    // Signing a contract moves no money.
    if (operation !== 'openPay' && operation !== 'requestPayment') return ok(context)
    const { prepayId, sign } = papersOf(order)
    const attempt = attemptOf(prepayId)
    const refusal = attempt && sign === signatureOf(attempt.id) ? takeMoney(attempt) : UNKNOWN
    return refusal ? refuse(context, refusal) : ok(context)
  })
}
