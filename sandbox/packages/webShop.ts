import type { Context } from 'hono'
import type { Calls } from '../business'
import { passengerByToken } from '../passengers'
import { worldOf } from '../world'
import { buyAndPay, refusalOf } from './purchases'
import { type Pack, packOf } from './shelf'

/** The page's address. It names the world, since a frame of another site gets no cookie. */
export function webShopOf(context: Context, { id }: Pack): string {
  const query = new URLSearchParams({ appTitle: '購買福利包', world: worldOf(context) ?? 'main' })
  return `http://operator.localhost:${new URL(context.req.url).port}/packageShop/${id}?${query}`
}

const page = ({ packageName, salePrice }: Pack, content: string) => `<!doctype html>
<html lang="zh-Hant">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>購買福利包</title>
    <link rel="stylesheet" href="/web-pages/page.css" />
  </head>
  <body><h1>${packageName}</h1><p>MOP ${salePrice}</p>${content}</body>
</html>`

const told = (text: string) => `<p role="status">${text}</p>`
const BUTTON = '<form method="post" class="buttons"><button>付款 · Pay</button></form>'

/** The page on which a package is bought and paid without the app's cashier. Its address tells who the passenger is. */
export const webShop: Calls = (api) => {
  api.on(['GET', 'POST'], '/packageShop/:id', (context) => {
    const pack = packOf(context.req.param('id'))
    if (!pack?.isOnWeb) return context.notFound()
    const passenger = passengerByToken(context.req.query('token') ?? '')
    if (!passenger) return context.html(page(pack, told('請先登錄')))
    const refusal = refusalOf(passenger, pack)
    if (refusal || context.req.method === 'GET') return context.html(page(pack, refusal ? told(refusal) : BUTTON))
    buyAndPay(passenger, pack)
    return context.html(page(pack, told('付款完成，請返回應用。 Paid. Please go back to the app.')))
  })
}
